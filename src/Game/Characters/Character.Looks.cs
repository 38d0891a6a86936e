using System.Globalization;
using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;

namespace Hitline.Game.Characters;

// Where the character stands and what it looks like.
public sealed partial class Character
{
    const int HighestOrder = 1000;

    readonly List<SpriteView> renderers = [];
    Color shown = Color.White, from, to;
    Motion fade;
    Vector2 low, high;
    double tintedAt;

    /// <summary>Heads for the health bar, as it goes for the character. Of one that moves all pictures take their turn.</summary>
    public Sprite[] icon = [], iconDie = [], iconFull = [];

    /// <summary>Of all its parts.</summary>
    public Color color = Color.White;
    /// <summary>Tint of a missed note.</summary>
    public Color colorChangeWhenMiss = Color.White;

    /// <summary>The point at which the camera looks in place of the character itself.</summary>
    public Node? focusCameraTranform;

    /// <summary>Mirrored for the side on which it stands: its outer lanes trade places.</summary>
    public bool isSwapCharacter { get; private set; }

    /// <summary>Drawn for the player's side. All characters face right.</summary>
    public bool isPlayerTemplate { get; init; } = true;

    /// <summary>Tells the character on which side it stands.</summary>
    public void SetSwapDirection(CharacterType side) =>
        isSwapCharacter = side switch { CharacterType.Opponent => isPlayerTemplate, CharacterType.Player => !isPlayerTemplate, _ => false };

    /// <summary>Which part a text of a chart's event means: a word, a number, or else the player.</summary>
    public static CharacterType GetCharacterType(string text) => GetCharacterName(text) switch
    {
        "gf" or "girlfriend" or "companion" => CharacterType.Companion,
        "dad" or "opponent" => CharacterType.Opponent,
        var name => int.TryParse(name, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number)
            ? (CharacterType)number : CharacterType.Player,
    };

    public static string GetCharacterName(string text) => text.Trim().ToLowerInvariant();

    /// <summary>Where the feet are.</summary>
    public Vector2 GetFootPosition() => Node.Position;

    public Vector2 GetCenterPosition() => Node.ToWorld((low + high) / 2);

    public Vector2 GetTopPosition() => Node.ToWorld(new((low.X + high.X) / 2, high.Y));

    public Vector2 GetBottomPosition() => Node.ToWorld(new((low.X + high.X) / 2, low.Y));

    /// <summary>Points beside the character for the camera to look at.</summary>
    public Vector2 GetLeftPosition() => GetCenterPosition() - new Vector2(Record.offsetShowCam, 0);

    public Vector2 GetRightPosition() => GetCenterPosition() + new Vector2(Record.offsetShowCam, 0);

    /// <summary>Puts the feet there.</summary>
    public void SetPosition(Vector2 position) => Node.Position = position;

    public void SetPosition(Character other) => SetPosition(other.GetFootPosition());

    public int GetSortingOrder() => Math.Clamp(LowestOrder, 0, HighestOrder);

    /// <summary>Shifts all parts, so that the lowest takes this order.</summary>
    public void SetSortingOrder(int order)
    {
        var shift = order - LowestOrder;
        foreach (var renderer in renderers) renderer.Order += shift;
    }

    /// <summary>Finds the pictures of the character, and how much room they take as it is drawn.</summary>
    public void LoadSpriteRenderer()
    {
        renderers.Clear();
        renderers.AddRange(Node.FindAll<SpriteView>(withHidden: true));
        (low, high) = (Vector2.Zero, Vector2.Zero);
        foreach (var renderer in renderers)
        {
            renderer.Enabled = GameConfig.IS_SHOW_CHARACTER > 0;
            var (min, max) = renderer.Bounds;
            (min, max) = (Node.ToLocal(min), Node.ToLocal(max));
            (low, high) = (Vector2.Min(low, Vector2.Min(min, max)), Vector2.Max(high, Vector2.Max(min, max)));
        }
    }

    /// <summary>Colours all parts at once.</summary>
    public void SetColor(Color colour)
    {
        fade.Stop();
        Paint(colour);
    }

    /// <summary>Goes over to a new normal colour, as the light of the stage changes.</summary>
    public void SetColor(Color colour, float seconds)
    {
        (color, tintedAt) = (colour, GameTime.Now + seconds);
        FadeTo(color, seconds);
    }

    /// <summary>The tint of a miss goes, but the light of the stage changes on.</summary>
    void ShowColor()
    {
        if (GameTime.Now >= tintedAt) SetColor(color);
    }

    /// <summary>Hides a part such as a hat. Who has none stays as they are.</summary>
    public void TakeOff(string part) => renderers.Find(renderer => renderer.Node.Name == part)?.Node.Active = false;

    public float GetAlpha() => shown.A;

    public void SetAlpha(float alpha) => SetColor(shown.Fade(alpha));

    int LowestOrder => renderers.Count == 0 ? 0 : renderers.Min(renderer => renderer.Order);

    void FadeTo(Color colour, float seconds, Ease ease = Ease.OutQuad)
    {
        fade.Stop();
        (from, to) = (shown, colour);
        fade = Tweens.Number(this, 0, 1, seconds, static (character, share) =>
            character.Paint(Color.Lerp(character.from, character.to, share))).With(ease);
    }

    void Paint(Color colour)
    {
        if (colour == shown) return;
        shown = colour;
        foreach (var renderer in renderers) renderer.Color = colour;
    }
}
