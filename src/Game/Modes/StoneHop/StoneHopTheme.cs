using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Modes;

/// <summary>The colour of everything around the platforms, which changes between four colours during the song.</summary>
sealed class StoneHopTheme
{
    const float ChangeSeconds = 2;

    static readonly Color[] colors = [Color.Hex("#216F6A"), Color.Hex("#5D23DE"), Color.Hex("#0440FF"), Color.Hex("#B32739")];

    int current;
    float age = ChangeSeconds;
    Color from;

    public StoneHopTheme() => from = colors[current];

    public Color Color => Color.Lerp(from, colors[current], age / ChangeSeconds);

    /// <summary>Returns a dark colour with the given amount of the theme's colour.</summary>
    public Color Shade(float amount) => Color.Lerp(Theme.Deep, Color.Lerp(Color, Theme.Mist, 0.1f), amount);

    /// <summary>Fades to another colour.</summary>
    /// <param name="atOnce">Whether to change without a fade, as nothing has been visible yet.</param>
    public void Change(bool atOnce = false)
    {
        from = Color;
        current = (current + Dice.Shared.Int(1, colors.Length)) % colors.Length;
        age = atOnce ? ChangeSeconds : 0;
    }

    public void Advance() => age = Math.Min(ChangeSeconds, age + GameTime.Delta);
}
