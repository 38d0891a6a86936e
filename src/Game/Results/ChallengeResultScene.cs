using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Characters;
using Hitline.Game.Economy;
using Hitline.Game.UI;
using Hitline.Rules.Achievements;
using Hitline.Rules.Challenges;
using Hitline.Rules.Characters;
using Hitline.Rules.Net;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Settings;

namespace Hitline.Game.Results;

/// <summary>The result screen of a challenge: whether the goal was reached, its conditions, and what to do next.</summary>
static class ChallengeResultScene
{
    const float PanelTop = ResultScene.StageHeight + 16;

    public static void Build(Node scene)
    {
        var outcome = DataTransaction.Instance;
        var goal = ChallengeRoadMap.Instance.Playing;
        var stage = outcome.Setup?.Stage ?? StageRecord.Load(goal.Song?.id ?? "", "");
        MenuStage.Build(scene, stage, ResultScene.StageHeight, tune: outcome.IsWin ? Tune.Perfect : Tune.Poor);
        if (outcome.IsWin) Podium.AddTo(scene.Find<MapData>()!);
        var canvas = scene.Canvas("result");
        canvas.Add(new FadeTransition(canvas));
        var panel = canvas.Add<GameResultPanel>();
        canvas.Add(new BackKey { Press = panel.OnClickBtnHome });
        if (outcome.gameResult == RunResult.CHALLENGE_BROKEN) canvas.Headline("Goal missed", Theme.Coral);
        else canvas.Outcome(outcome.IsWin);

        var page = canvas.Box("page").Sized(Kit.PageWidth, 0).Top(PanelTop).Column(gap: 24);
        var board = page.Section("goal", gap: 18, padding: new(28, 32, 34, 32));
        board.TextBlock("title", goal.Title, 52, align: Align.Center, font: Theme.Title);
        board.TextBlock("song", $"{goal.Song?.singer} - {goal.Song?.songName}", TextSize.Medium, Theme.Muted, Align.Center);
        var conditions = board.Plate("conditions", "well-dark").Column(padding: new(26, 30, 30, 30));
        panel.lines.Add(conditions);
        conditions.TextBlock("conditions", Conditions(goal, outcome), 40, Theme.Cream);
        if (outcome.coinBonus > 0) board.AddCoins(panel, outcome, GachaController.Build(scene, opensByItself: false));
        AddButtons(page, panel, goal, outcome.IsWin);
        scene.Add(new GameResultSceneController { gGameResult = canvas });
        CommonPopup.Build(scene);
    }

    /// <summary>The conditions of the goal, with the result for each condition that depends on this run.</summary>
    static string Conditions(ChallengeAchievement goal, DataTransaction outcome)
    {
        var result = outcome.gameResult == RunResult.CHALLENGE_BROKEN
            ? goal.DescribeResult(outcome.matchRecorder)
            : goal.DescribeContext(new PlayResultContext(outcome.matchRecorder));
        var lost = outcome.gameResult == RunResult.LOSE && !outcome.IsSung
            ? $"<color=#FF6A45>{TextTranslator.Translate("The song wasn't sung to its end.")}</color>"
            : "";
        return CombinedFilter.Lines([lost, goal.Content, result.Length > 0 ? result : goal.Description]);
    }

    static void AddButtons(Node page, GameResultPanel panel, ChallengeAchievement goal, bool isReached)
    {
        if (isReached)
        {
            page.Button("Continue", "main", TextSize.ExtraLarge, panel.OnClickBtnHome, "next")
                .Node.Tall(ResultScene.LargeButtonHeight);
            return;
        }
        page.Button("Play again", "main", TextSize.ExtraLarge, panel.OnClickBtnReplay, "replay")
            .Node.Tall(ResultScene.LargeButtonHeight);
        if (goal.Stop is { IsPassed: false, nextChallenges.Count: > 0 })
        {
            page.Button("Watch an ad to pass", "second", TextSize.Large, () => PassByAd(panel, goal), "advert")
                .Node.Tall(ResultScene.SmallButtonHeight);
        }
        page.Button("Challenges", "dusk", TextSize.Medium, panel.OnClickBtnHome, "challenges")
            .Node.Tall(ResultScene.SmallButtonHeight);
    }

    static void PassByAd(GameResultPanel panel, ChallengeAchievement goal) => Reward.ForAd(() =>
    {
        goal.MarkPassed(byAd: true);
        AnalyticsEvents.OnWatchAdsToGetOver(goal.Stop.id, goal.id);
        panel.OnClickBtnHome(); // back to the challenges, where the next ones are open now
    });
}
