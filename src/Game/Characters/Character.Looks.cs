using System.Globalization;
using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;

namespace Hitline.Game.Characters;

// Position and appearance.
public sealed partial class Character
{
    const int HighestOrder = 1000;

    readonly List<SpriteView> renderers = [];
    Color shown = Color.White, from, to;
    Tween fade;
    Vector2 low, high;
    double tintedAt;

    /// <summary>
    /// Portraits for the health bar: normal, losing and winning. Several sprites are the frames of an animation.
    /// </summary>
    public Sprite[] icon = [], iconDie = [], iconFull = [];

    /// <summary>The normal colour of all parts, without the tint of a missed note.</summary>
    public Color color = Color.White;
    /// <summary>Tint of the character after a missed note.</summary>
    public Color colorChangeWhenMiss = Color.White;

    /// <summary>Where the camera looks when it focuses on the character; null for the character itself.</summary>
    public Node? focusCameraTranform;

    /// <summary>
    /// Whether the character is mirrored to suit its side of the stage. Its left and right lanes are swapped then.
    /// </summary>
    public bool isSwapCharacter { get; private set; }

    /// <summary>Whether the character is drawn for the player's side. All characters are drawn facing right.</summary>
    public bool isPlayerTemplate { get; init; } = true;

    /// <summary>Sets the side of the stage on which the character stands.</summary>
    public void SetSwapDirection(CharacterType side) => isSwapCharacter = side switch
    {
        CharacterType.Opponent => isPlayerTemplate,
        CharacterType.Player => !isPlayerTemplate,
        _ => false,
    };

    /// <summary>Reads a role from a chart event: a name or a number. Anything else means the player.</summary>
    public static CharacterType GetCharacterType(string text) => GetCharacterName(text) switch
    {
        "gf" or "girlfriend" or "companion" => CharacterType.Companion,
        "dad" or "opponent" => CharacterType.Opponent,
        var name => int.TryParse(name, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number)
            ? (CharacterType)number : CharacterType.Player,
    };

    public static string GetCharacterName(string text) => text.Trim().ToLowerInvariant();

    public Vector2 GetFootPosition() => Node.Position;

    public Vector2 GetCenterPosition() => Node.ToWorld((low + high) / 2);

    public Vector2 GetTopPosition() => Node.ToWorld(new((low.X + high.X) / 2, high.Y));

    public Vector2 GetBottomPosition() => Node.ToWorld(new((low.X + high.X) / 2, low.Y));

    /// <summary>Returns a point to the left of the character for the camera to look at.</summary>
    public Vector2 GetLeftPosition() => GetCenterPosition() - new Vector2(Record.offsetShowCam, 0);

    public Vector2 GetRightPosition() => GetCenterPosition() + new Vector2(Record.offsetShowCam, 0);

    /// <summary>Moves the character so that its feet are at the given position.</summary>
    public void SetPosition(Vector2 position) => Node.Position = position;

    public void SetPosition(Character other) => SetPosition(other.GetFootPosition());

    public int GetSortingOrder() => Math.Clamp(LowestOrder, 0, HighestOrder);

    /// <summary>Shifts the order of all parts, so that the lowest part gets the given one.</summary>
    public void SetSortingOrder(int order)
    {
        var shift = order - LowestOrder;
        foreach (var renderer in renderers) renderer.Order += shift;
    }

    /// <summary>Collects the character's sprites and measures their bounds.</summary>
    public void LoadSpriteRenderer()
    {
        renderers.Clear();
        renderers.AddRange(Node.FindAll<SpriteView>(withHidden: true));
        low = high = Vector2.Zero;
        foreach (var renderer in renderers)
        {
            renderer.Enabled = GameConfig.IS_SHOW_CHARACTER > 0;
            var (min, max) = renderer.Bounds;
            (min, max) = (Node.ToLocal(min), Node.ToLocal(max));
            low = Vector2.Min(low, Vector2.Min(min, max));
            high = Vector2.Max(high, Vector2.Max(min, max));
        }
    }

    /// <summary>Tints all parts immediately.</summary>
    public void SetColor(Color colour)
    {
        fade.Stop();
        Paint(colour);
    }

    /// <summary>Fades to a new normal colour when the light of the stage changes.</summary>
    public void SetColor(Color colour, float seconds)
    {
        color = colour;
        tintedAt = GameTime.Now + seconds;
        FadeTo(color, seconds);
    }

    /// <summary>Removes the tint of a missed note, unless a change of the stage's light is still fading.</summary>
    void ShowColor()
    {
        if (GameTime.Now >= tintedAt) SetColor(color);
    }

    /// <summary>Hides a part such as a hat, if the character has it.</summary>
    public void HidePart(string part) => renderers.Find(renderer => renderer.Node.Name == part)?.Node.Active = false;

    public float GetAlpha() => shown.A;

    public void SetAlpha(float alpha) => SetColor(shown.Fade(alpha));

    int LowestOrder => renderers.Count == 0 ? 0 : renderers.Min(renderer => renderer.Order);

    void FadeTo(Color colour, float seconds, Ease ease = Ease.OutQuad)
    {
        fade.Stop();
        (from, to) = (shown, colour);
        fade = Tweens.Number(this, 0, 1, seconds, static (character, progress) =>
            character.Paint(Color.Lerp(character.from, character.to, progress))).With(ease);
    }

    void Paint(Color colour)
    {
        if (colour == shown) return;
        shown = colour;
        foreach (var renderer in renderers) renderer.Color = colour;
    }
}
