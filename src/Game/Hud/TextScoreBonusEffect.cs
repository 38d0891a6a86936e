using System.Globalization;
using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;

namespace Hitline.Game.Hud;

/// <summary>
/// A judged touch: its word, the combo in drawn digits, and how early or late it came. It rises, fades and goes back to
/// its pool. A template without a container shows the word and the combo as plain text.
/// </summary>
public sealed class TextScoreBonusEffect : PoolItem
{
    const float Lifetime = 1, PopTime = 0.12f, SimplePopTime = 0.1f, SimpleFadeFrom = 0.6f;

    /// <summary>Height of a line of text in the world: its size is in pixels.</summary>
    const float TextScale = 1 / Measures.PixelsPerUnit;

    /// <summary>Digits stand this much closer than their pictures, whose dark edges may meet.</summary>
    const float DigitOverlap = 18;

    static readonly string[] words = ["perfect", "good", "cool", "bad"];

    float age = Lifetime;
    Node? shownWord;
    Vector2 ratingPlace, comboPlace;

    /// <summary>Colours of the plain text, by judgement.</summary>
    public Color colorEffectPerfect = Color.White, colorEffectGood = Color.White, colorEffectCool = Color.White, colorEffectBad = Color.White;

    /// <summary>Everything that fades together.</summary>
    public Group? container;

    /// <summary>Holds the words, one for each judgement.</summary>
    public Node ratingContainer = null!;
    public SpriteView[] ratings = [];

    /// <summary>Holds the places for digits, the leftmost first.</summary>
    public Node comboContainer = null!;
    public SpriteView[] numSprites = [];
    public Sprite[] numSpritesSource = [];

    public Label mainText = null!;

    bool IsPlaying => age < Lifetime;

    /// <summary>Describes an effect with the words and digits of an atlas, around the middle of the word.</summary>
    public static void Build(Node node, string atlas = "run")
    {
        var pictures = Atlas.Get(atlas);
        var container = new Node("container", node);
        var rating = new Node("rating", container) { LocalRotation = 3 };
        var combo = new Node("combo", container) { LocalPosition = new(0, -0.52f), LocalScale = new(0.85f) };
        var text = new Node("text", container) { LocalScale = new(TextScale) };
        text.Sized(600, 90);
        node.Add(new TextScoreBonusEffect
        {
            container = container.Add<Group>(),
            ratingContainer = rating,
            ratings = [.. words.Select(word => new Node(word, rating).Add(new SpriteView { Sprite = pictures[word] }))],
            comboContainer = combo,
            numSprites = [.. Enumerable.Range(0, 4).Select(i => new Node($"digit {i}", combo).Add<SpriteView>())],
            numSpritesSource = [.. Enumerable.Range(0, 10).Select(digit => pictures[$"digit-{digit}"])],
            mainText = text.Add(new Label(Look.Text, 46) { Color = Look.Mist, Align = Align.Center, Outline = 5, OutlineColor = Look.Deep }), // it can lie on the stage
        });
        container.Active = false;
    }

    /// <param name="combo">0 shows no digits.</param>
    /// <param name="infoText">Further letters below; they are copied.</param>
    /// <param name="sortingOrder">Later ones are given higher orders, to lie above the earlier.</param>
    public void PlayEffectByState(JudgementKind state, int combo, ReadOnlySpan<char> infoText, int sortingOrder)
    {
        if (!Enum.IsDefined(state)) return;
        Rest();
        age = 0;
        for (var i = 0; i < ratings.Length; i++) ratings[i].Node.Active = i == (int)state;
        ratings[(int)state].Order = mainText.Order = sortingOrder;
        shownWord = ratings[(int)state].Node;
        if (container is null) ShowSimply(state, combo);
        else Show(combo, infoText, sortingOrder);
        Move();
    }

    /// <summary>A newer one takes its place: nothing of it is seen any more, but it keeps its time.</summary>
    public void StepBack()
    {
        if (container is not null) container.Node.Active = false;
    }

    protected override void OnCreate()
    {
        if (container is not null) (ratingPlace, comboPlace) = (ratingContainer.LocalPosition, comboContainer.LocalPosition);
    }

    protected override void OnFrame()
    {
        if (!IsPlaying) return;
        age += GameTime.Delta;
        if (IsPlaying) Move();
        else End();
    }

    void Show(int combo, ReadOnlySpan<char> infoText, int order)
    {
        container!.Node.Active = true;
        ratingContainer.Active = SettingController.IsShowRatingStatus;
        comboContainer.Active = SettingController.IsShowComboStatus;
        mainText.Node.Active = SettingController.IsShowHUD;
        mainText.Write(infoText);
        ShowDigits(combo, order);
    }

    void ShowSimply(JudgementKind state, int combo)
    {
        Span<char> text = stackalloc char[16];
        text.TryWrite(CultureInfo.InvariantCulture, $"x{combo}", out var length);
        mainText.Write(text[..length]);
        mainText.Color = state switch
        {
            JudgementKind.PERFECT => colorEffectPerfect,
            JudgementKind.GOOD => colorEffectGood,
            JudgementKind.COOL => colorEffectCool,
            _ => colorEffectBad,
        };
    }

    /// <summary>At least three digits: 7 shows as 007. What finds no place is left out on the right.</summary>
    void ShowDigits(int combo, int order)
    {
        Span<char> digits = stackalloc char[12];
        combo.TryFormat(digits, out var length, "000", CultureInfo.InvariantCulture);
        if (combo <= 0) length = 0;
        for (var i = 0; i < numSprites.Length; i++)
        {
            if (i < length) SetDigit(i, digits[i] - '0', order);
            else numSprites[i].Node.Active = false;
        }
        CenterDigits(Math.Min(length, numSprites.Length));
    }

    void SetDigit(int place, int digit, int order)
    {
        var view = numSprites[place];
        (view.Sprite, view.Order, view.Node.Active) = (numSpritesSource[digit], order, true);
    }

    void CenterDigits(int count)
    {
        var width = 0f;
        for (var i = 0; i < count; i++) width += Width(i);
        var x = -width / 2;
        for (var i = 0; i < count; i++)
        {
            numSprites[i].Node.LocalPosition = new(x + Width(i) / 2, 0);
            x += Width(i);
        }
    }

    float Width(int place) => (numSprites[place].Sprite!.Size.X - DigitOverlap) / numSprites[place].Sprite!.PixelsPerUnit;

    // Everything follows from the age, so that a new play never begins half-way up.
    void Move()
    {
        if (container is null)
        {
            mainText.Node.LocalScale = new Vector2(0.5f + 0.5f * Share(0, SimplePopTime)) * TextScale;
            mainText.Color = mainText.Color.Fade(1 - Share(SimpleFadeFrom, Lifetime));
            return;
        }
        var pop = age < PopTime ? 0.7f + 0.38f * Share(0, PopTime * 0.7f) - 0.08f * Share(PopTime * 0.7f, PopTime) : 1;
        ratingContainer.LocalScale = new(pop);
        var sinking = 0.1f * Share(0.5f, 0.8f);
        ratingContainer.LocalPosition = ratingPlace + new Vector2(0, 0.3f * Share(0, 0.5f) - sinking);
        comboContainer.LocalPosition = comboPlace + new Vector2(0, 0.3f * Share(0, 0.2f) - sinking);
        mainText.Node.LocalPosition = comboContainer.LocalPosition + new Vector2(0, -0.38f);
        container.Color = Color.White.Fade(1 - Share(0.5f, Lifetime));
    }

    float Share(float from, float to) => Ease.OutQuad.At(Math.Clamp((age - from) / (to - from), 0, 1));

    void End()
    {
        Rest();
        if (container is not null) container.Node.Active = false;
        else if (shownWord.Exists()) shownWord.Active = false;
        pool?.Release(Node);
    }

    void Rest()
    {
        if (container is null) return;
        (ratingContainer.LocalPosition, comboContainer.LocalPosition) = (ratingPlace, comboPlace);
        container.Color = Color.White;
    }
}
