using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Play;

namespace Hitline.Game.Hud;

/// <summary>
/// The bar between two players: how the points are divided among them, and what each has. The texts of the upper player
/// turn with the upper half.
/// </summary>
public sealed class TwoRumblerHealthBar : Component
{
    /// <summary>So that the border between the parts stays inside.</summary>
    const float LeastShare = 0.012f;
    const float Inset = 30;

    readonly Label[] scores = new Label[2], ratios = new Label[2];
    readonly int[] shown = [-1, -1];
    bool isTurned;

    public required GameController controller { get; init; }
    public required HealthBar bar { get; init; }

    /// <summary>The first player's part of the points, in place of health.</summary>
    public Health Share { get; } = new(1);

    RumblerMatchResult Match => controller.CurrentRun.Match!;
    Side Upper => controller.Layout.MirrorOf(Side.Player) < 0 ? Side.Player : Side.Opponent;

    public static TwoRumblerHealthBar Build(Node band, HealthBar bar, GameController controller)
    {
        bar.txtHealth.Node.Active = false;
        var own = new TwoRumblerHealthBar { controller = controller, bar = bar };
        foreach (var side in controller.Layout.Sides)
        {
            var isUpper = controller.Layout.MirrorOf(side) < 0;
            var score = bar.Node.Box("score").Sized(240, 60);
            var ratio = band.Box("ratio").Sized(420, 56);
            if (isUpper)
            {
                score.Right(Inset);
                ratio.TopRight(2 * Inset, 14);
            }
            else
            {
                score.Left(Inset);
                ratio.BottomLeft(2 * Inset, 14);
            }
            own.scores[(int)side] = Text(score, 42, Look.Ink, Look.Title, isUpper);
            own.ratios[(int)side] = Text(ratio, 34, Look.Cream, Look.Text, isUpper);
        }
        return band.Add(own);

        static Label Text(Node place, float size, Color color, Font font, bool isUpper)
        {
            var label = place.Line("text", size, color, isUpper ? Align.Right : Align.Left, font);
            label.Node.Stretch();
            return label;
        }
    }

    protected override void OnStart()
    {
        if (Upper == Side.Player) bar.Mirror();
        for (var side = Side.Player; side <= Side.Opponent; side++)
        {
            var ratio = ratios[(int)side];
            ratio.ShowTranslated("Score");
            ratio.Text += $" x{Match[side].ScoreRatio:0.##}";
        }
    }

    protected override void OnLateFrame()
    {
        if (controller.Layout.IsTurned(Upper) != isTurned) Turn();
        var isNew = false;
        for (var side = Side.Player; side <= Side.Opponent; side++)
        {
            var score = Match[side].Score;
            if (score == shown[(int)side]) continue;
            isNew = true;
            shown[(int)side] = score;
            scores[(int)side].Write($"{score:#,##0}");
        }
        if (!isNew) return;
        Share.Set(Math.Clamp(Match.ScoreShare, LeastShare, 1 - LeastShare));
        bar.UpdateBar();
    }

    void Turn()
    {
        isTurned = !isTurned;
        foreach (var label in (Label[])[scores[(int)Upper], ratios[(int)Upper]])
            (label.Node.LocalRotation, label.Align) = isTurned ? (180, Align.Left) : (0, Align.Right);
    }
}
