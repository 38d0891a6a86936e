using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Play;

namespace Hitline.Game.Hud;

/// <summary>
/// The bar between two players, which shows how the points are divided between them, and the score of each beside it. The texts
/// of the upper player turn with the upper half.
/// </summary>
public sealed class TwoRumblerHealthBar : Component
{
    /// <summary>The smallest share that is shown, so that the border between the parts stays inside the bar.</summary>
    const float MinShare = 0.012f;
    const float InsetX = 60, InsetY = 14;

    readonly Label[] scores = new Label[2], ratios = new Label[2];
    Row upper = null!;
    readonly int[] shown = [-1, -1];
    bool isTurned;

    public required GameController controller { get; init; }
    public required HealthBar bar { get; init; }

    /// <summary>The first player's share of the points, which the bar shows instead of health.</summary>
    public Health ScoreShare { get; } = new(1);

    RumblerMatchResult Match => controller.CurrentRun.Match!;
    Side Upper => controller.Layout.MirrorSign(Side.Player) < 0 ? Side.Player : Side.Opponent;

    public static TwoRumblerHealthBar Build(Node band, HealthBar bar, GameController controller)
    {
        bar.txtHealth.Node.Active = false;
        var scoreBar = new TwoRumblerHealthBar { controller = controller, bar = bar };
        foreach (var side in controller.Layout.Sides)
        {
            var isUpper = controller.Layout.MirrorSign(side) < 0;
            var box = band.Box("points").Sized(430, 60);
            var points = box.Box("row").Stretch().Row(gap: 28, align: isUpper ? 1 : 0);
            if (isUpper)
            {
                box.TopRight(InsetX, InsetY);
                scoreBar.upper = points.Get<Row>()!;
            }
            else box.BottomLeft(InsetX, InsetY);
            scoreBar.scores[(int)side] = points.Text("score", TextSize.Large, Theme.Cream, font: Theme.Title);
            scoreBar.ratios[(int)side] = points.Text("ratio", TextSize.Small, Theme.Mist);
        }
        return band.Add(scoreBar);
    }

    protected override void OnStart()
    {
        if (Upper == Side.Player) bar.Mirror();
        for (var side = Side.Player; side <= Side.Opponent; side++)
        {
            var ratio = Match[side].ScoreRatio;
            ratios[(int)side].ShowTranslated("Score", finish: text => $"{text} x{ratio:0.##}");
        }
    }

    protected override void OnLateFrame()
    {
        if (controller.Layout.IsUpsideDown(Upper) != isTurned) Turn();
        var isNew = false;
        for (var side = Side.Player; side <= Side.Opponent; side++)
        {
            var score = Match[side].Score;
            if (score == shown[(int)side]) continue;
            isNew = true;
            shown[(int)side] = score;
            scores[(int)side].SetText($"{score:#,##0}");
        }
        if (!isNew) return;
        ScoreShare.Set(Math.Clamp(Match.ScoreShare, MinShare, 1 - MinShare));
        bar.UpdateBar();
    }

    void Turn()
    {
        isTurned = !isTurned;
        upper.Node.LocalRotation = isTurned ? 180 : 0;
        upper.Alignment = isTurned ? 0 : 1;
    }
}
