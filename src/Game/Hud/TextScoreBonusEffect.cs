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
/// The display of a judged hit: its word, the combo, and how early or late it was. It rises, fades out and returns to its pool. A
/// template without a container shows the word and the combo as plain text.
/// </summary>
public sealed class TextScoreBonusEffect : PoolItem
{
    const float Lifetime = 1, PopTime = 0.12f, SimplePopTime = 0.1f, SimpleFadeFrom = 0.6f;

    /// <summary>Scale of text in the world, as font sizes are in pixels.</summary>
    const float TextScale = 1 / Metrics.PixelsPerUnit;

    /// <summary>How much neighbouring digits overlap, in pixels of their sprites, so that their dark edges meet.</summary>
    const float DigitOverlap = 18;

    static readonly string[] words = ["perfect", "good", "cool", "bad"];

    float age = Lifetime;
    Node? shownWord;
    Vector2 ratingPosition, comboPosition;

    /// <summary>Colours of the plain text, by judgement.</summary>
    public Color colorEffectPerfect = Color.White, colorEffectGood = Color.White,
        colorEffectCool = Color.White, colorEffectBad = Color.White;

    /// <summary>Everything that fades together; null for plain text.</summary>
    public Fader? container;

    /// <summary>Holds the words, one for each judgement.</summary>
    public Node ratingContainer = null!;
    public SpriteView[] ratings = [];

    /// <summary>Holds the sprites of the digits, from left to right.</summary>
    public Node comboContainer = null!;
    public SpriteView[] numSprites = [];
    public Sprite[] numSpritesSource = [];

    public Label mainText = null!;

    bool IsPlaying => age < Lifetime;

    /// <summary>Builds an effect with the words and digits of an atlas, centred on the word.</summary>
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
            container = container.Add<Fader>(),
            ratingContainer = rating,
            ratings = [.. words.Select(word => new Node(word, rating).Add(new SpriteView { Sprite = pictures[word] }))],
            comboContainer = combo,
            numSprites = [.. Enumerable.Range(0, 4).Select(i => new Node($"digit {i}", combo).Add<SpriteView>())],
            numSpritesSource = [.. Enumerable.Range(0, 10).Select(digit => pictures[$"digit-{digit}"])],
            // Has an outline, as it can be in front of the stage
            mainText = text.Add(new Label(Theme.Text, 46)
            {
                Color = Theme.Mist, Align = Align.Center, Outline = 5, OutlineColor = Theme.Deep,
            }),
        });
        container.Active = false;
    }

    /// <param name="combo">At 0 no digits are shown.</param>
    /// <param name="infoText">More text, which is shown below the combo. It is copied.</param>
    /// <param name="sortingOrder">Has to be higher for later effects, so that they are drawn in front of earlier ones.</param>
    public void PlayEffectByState(JudgementKind state, int combo, ReadOnlySpan<char> infoText, int sortingOrder)
    {
        if (!Enum.IsDefined(state)) return;
        ResetPositions();
        age = 0;
        for (var i = 0; i < ratings.Length; i++) ratings[i].Node.Active = i == (int)state;
        ratings[(int)state].Order = mainText.Order = sortingOrder;
        shownWord = ratings[(int)state].Node;
        if (container is null) ShowSimply(state, combo);
        else Show(combo, infoText, sortingOrder);
        Move();
    }

    /// <summary>Hides the effect, as a newer one replaces it. It still returns to its pool at the usual time.</summary>
    public void HideText()
    {
        if (container is not null) container.Node.Active = false;
    }

    protected override void OnCreate()
    {
        if (container is null) return;
        ratingPosition = ratingContainer.LocalPosition;
        comboPosition = comboContainer.LocalPosition;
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
        mainText.SetText(infoText);
        ShowDigits(combo, order);
    }

    void ShowSimply(JudgementKind state, int combo)
    {
        Span<char> text = stackalloc char[16];
        text.TryWrite(CultureInfo.InvariantCulture, $"x{combo}", out var length);
        mainText.SetText(text[..length]);
        mainText.Color = state switch
        {
            JudgementKind.PERFECT => colorEffectPerfect,
            JudgementKind.GOOD => colorEffectGood,
            JudgementKind.COOL => colorEffectCool,
            _ => colorEffectBad,
        };
    }

    /// <summary>Shows at least three digits, such as 007 for 7. Those that don't fit are left out on the right.</summary>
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

    void SetDigit(int index, int digit, int order)
    {
        var view = numSprites[index];
        view.Sprite = numSpritesSource[digit];
        view.Order = order;
        view.Node.Active = true;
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

    float Width(int index) => (numSprites[index].Sprite!.Size.X - DigitOverlap) / numSprites[index].Sprite!.PixelsPerUnit;

    // Everything is calculated from the age, so that a reused effect always starts from the beginning.
    void Move()
    {
        if (container is null)
        {
            mainText.Node.LocalScale = new Vector2(0.5f + 0.5f * Progress(0, SimplePopTime)) * TextScale;
            mainText.Color = mainText.Color.Fade(1 - Progress(SimpleFadeFrom, Lifetime));
            return;
        }
        var pop = age < PopTime
            ? 0.7f + 0.38f * Progress(0, PopTime * 0.7f) - 0.08f * Progress(PopTime * 0.7f, PopTime)
            : 1;
        ratingContainer.LocalScale = new(pop);
        var sinking = 0.1f * Progress(0.5f, 0.8f);
        ratingContainer.LocalPosition = ratingPosition + new Vector2(0, 0.3f * Progress(0, 0.5f) - sinking);
        comboContainer.LocalPosition = comboPosition + new Vector2(0, 0.3f * Progress(0, 0.2f) - sinking);
        mainText.Node.LocalPosition = comboContainer.LocalPosition + new Vector2(0, -0.38f);
        container.Color = Color.White.Fade(1 - Progress(0.5f, Lifetime));
    }

    float Progress(float from, float to) => Ease.OutQuad.At(Math.Clamp((age - from) / (to - from), 0, 1));

    void End()
    {
        ResetPositions();
        if (container is not null) container.Node.Active = false;
        else if (shownWord.Exists()) shownWord.Active = false;
        pool?.Release(Node);
    }

    void ResetPositions()
    {
        if (container is null) return;
        ratingContainer.LocalPosition = ratingPosition;
        comboContainer.LocalPosition = comboPosition;
        container.Color = Color.White;
    }
}
