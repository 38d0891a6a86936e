using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Hud;
using Hitline.Game.UI;
using Hitline.Rules.Challenges;

namespace Hitline.Game.Modes;

/// <summary>Shows the progress towards the goal during a run, and checks the goal after every event.</summary>
sealed class GoalText : TextTranslatorUI
{
    readonly ChallengeAchievement goal = ChallengeRoadMap.Instance.Playing;
    int? shownHash;

    public required GameUI Ui { get; init; }

    public static void AddTo(GameUI ui)
    {
        var plate = ui.underBars.Box("goal").Row(align: 0.5f).Plate("plate", "toast");
        plate.Add(new Row { FitsWidth = true, Padding = new(12, 24, 14, 24) });
        plate.Add(new GoalText { Ui = ui, textUI = plate.TextBlock("text", "", 34, Theme.Cream) });
    }

    protected override void OnCreate()
    {
        var watch = ((ChallengeEnding)Ui.controller.Ending).Watch;
        Ui.controller.RunEventRaised += _ => watch.Check();
    }

    protected override void OnLateFrame()
    {
        var play = Ui.controller.CurrentRun.Tally.Result;
        var hash = goal.ResultHash(play);
        if (hash == shownHash) return;
        shownHash = hash;
        textUI!.Text = goal.DescribeResult(play);
        Node.Get<Image>()!.Color = textUI.Text.Length > 0 ? Color.White : Color.Clear;
    }

    public override void OnUpdateTextLandguage() => shownHash = null;
}
