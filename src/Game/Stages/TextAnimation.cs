using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;

namespace Hitline.Game.Stages;

/// <summary>Shows a short text, at once or letter by letter, and clears it after a while. A new text replaces it.</summary>
public sealed class TextAnimation : Component
{
    const float SecondsPerLetter = 0.05f;

    /// <summary>Seconds that a player needs to read a letter during a song.</summary>
    const float ReadSecondsPerLetter = 0.08f;

    /// <summary>Number of letters that a Chinese, Japanese or Korean character counts as.</summary>
    const float EastAsian = 2.5f;
    const char FirstEastAsian = '\u2E80';

    public required Label textUI { get; init; }
    public required Font font { get; init; }
    public bool isPlayAnimation = true, autoHideWhenFinish = true;

    /// <summary>Least seconds for which the complete text stays; long texts stay longer. 0 clears the text at once.</summary>
    public int timeDisplayBeforeHide;

    public void Play(string text)
    {
        Node.Active = true;
        if (Node.FindAbove<MapData>()?.Texts is { } words && !words.Contains(textUI)) words.Add(textUI);
        Tweens.Stop(this);
        textUI.Font = Theme.ForLanguage(font);
        textUI.Text = text;
        textUI.ShownCount = int.MaxValue;
        if (!isPlayAnimation)
        {
            OnRevealComplete();
            return;
        }
        var letters = textUI.Letters;
        textUI.ShownCount = 0;
        Tweens.Number(this, 0, letters, SecondsPerLetter * text.Length, static (one, shown) => one.textUI.ShownCount = (int)shown)
            .With(Ease.Linear).Then(OnRevealComplete);
    }

    void OnRevealComplete()
    {
        if (!autoHideWhenFinish) return;
        if (timeDisplayBeforeHide == 0) ClearText();
        else Tweens.After(this, Math.Max(timeDisplayBeforeHide, LettersToRead() * ReadSecondsPerLetter), ClearText);
    }

    float LettersToRead() => textUI.Letters + (EastAsian - 1) * textUI.Text.Count(letter => letter >= FirstEastAsian);

    void ClearText() => textUI.Text = "";
}
