using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;

namespace Hitline.Game.Hud;

/// <summary>Shows the game's version and frame rate, if the player wants to see them.</summary>
public sealed class FpsCounter : Component
{
    const float RefreshSeconds = 1;

    /// <summary>Added before rounding down, because 1/60 s as a float is slightly longer and would give 59.</summary>
    const float Rounding = 0.01f;

    public Label text = null!;
    /// <summary>
    /// Seconds until the next update. It doesn't start at 0, as the first frame of a scene seems too short: it doesn't include
    /// the time in which the scene was built.
    /// </summary>
    float untilRefresh = 0.1f;

    public static FpsCounter Build(Node parent)
    {
        var text = parent.Text("frame rate", 18, Theme.Cream.Fade(0.4f), Align.Right);
        text.Node.Sized(300, 24).TopRight(8, 1);
        return parent.Add(new FpsCounter { text = text });
    }

    public void ShowFPS(bool show) => text.Node.Active = show;

    protected override void OnFrame()
    {
        if (!text.Node.Active || GameTime.RealDelta <= 0) return;
        untilRefresh -= GameTime.RealDelta;
        if (untilRefresh > 0) return;
        untilRefresh = RefreshSeconds;
        text.SetText($"v{GameConfig.GAME_VERSION_STR} FPS: {(int)(1 / GameTime.RealDelta + Rounding)}");
    }
}
