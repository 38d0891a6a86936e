using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;

namespace Hitline.Game.Results;

/// <summary>The result screen of a match between two players: who has won, and the figures of both.</summary>
static class TwoRumblerResultScene
{
    const float PanelTop = ResultScene.StageHeight + 16, LineWait = 0.5f;

    public static void Build(Node scene)
    {
        var outcome = DataTransaction.Instance;
        var match = outcome.twoRumblerGamePlay ?? new(0, 0, firstIsPlayer1: true);
        var song = LevelController.ins.Choice.Song;
        var hasFirstWon = match.Outcome == MatchOutcome.FirstPlayerWin;
        var hasSecondWon = match.Outcome == MatchOutcome.SecondPlayerWin;
        var isDraw = match.Outcome == MatchOutcome.Draw;
        var backdrop = outcome.Setup?.Stage ?? StageRecord.Load(song.id, "");
        MenuStage.Build(scene, backdrop, ResultScene.StageHeight, sings: !isDraw, isDraw ? Tune.Normal : Tune.Perfect);
        var stage = scene.Find<MapData>()!;
        var canvas = scene.Canvas("result");
        canvas.Add(new FadeTransition(canvas));
        var panel = canvas.Add(new GameResultPanel
        {
            FirstWait = 0, LineWait = LineWait, Sound = "clickText", Applause = isDraw ? "" : "cheeringppl",
        });
        canvas.Add(new BackKey { Press = panel.OnClickBtnHome });

        var winner = hasFirstWon ? match.FirstPlayer : match.SecondPlayer;
        panel.lines.Add(isDraw
            ? canvas.Headline("DRAW", Theme.Brass)
            : canvas.Headline("WIN", Theme.Brass, $": {winner.Tag}"));

        var page = canvas.Box("page").Sized(Kit.PageWidth, 0).Top(PanelTop).Column(gap: 24);
        var players = page.Box("players").Row(gap: 20);
        panel.lines.Add(players.AddPlayer(match.FirstPlayer, match.SecondPlayer, stage.myPlayer, isBeaten: hasSecondWon));
        panel.lines.Add(players.AddPlayer(match.SecondPlayer, match.FirstPlayer, stage.opPlayer, isBeaten: hasFirstWon));
        panel.lines.Add(page.AddButtons(panel, ResultOffers.Now(isWin: false), isWin: false));
        scene.Add(new GameResultSceneController { gGameResult = canvas });
        CommonPopup.Build(scene);
    }

    static Node AddPlayer(this Node row, RumblerStats player, RumblerStats other, Character? singer, bool isBeaten)
    {
        var block = row.Section(player.Tag, gap: 10, padding: new(28, 32, 34, 32)).Flex();
        var head = block.Box("head").Row(gap: 24, minHeight: 190);
        var portrait = Portrait.Add(head, 180);
        portrait.Show($"portraits/{singer?.Id}");
        if (isBeaten) portrait.Node.Plate("shade", "tile", new(0, 0, 0, 0.5f)).Stretch();
        head.Text("tag", 84, font: Theme.Title).Text = player.Tag;
        block.AddFigure("Score", player.Score, player.Score > other.Score, $" x{player.ScoreRatio:0.##}");
        block.AddFigure("Perfect", player.PerfectCount, player.PerfectCount > other.PerfectCount);
        block.AddFigure("Good", player.GoodCount);
        block.AddFigure("Cool", player.CoolCount);
        block.AddFigure("Bad", player.BadCount);
        block.AddFigure("Miss", player.MissCount, player.MissCount < other.MissCount);
        return block;
    }

    static void AddFigure(this Node block, string english, int count, bool isBetter = false, string addition = "")
    {
        var line = block.Box(english).Row(gap: 14, minHeight: 58);
        var caption = line.Text("caption", TextSize.Medium, Theme.Muted);
        caption.ShowTranslated(english, finish: text => text + addition);
        line.Space().Flex();
        var color = isBetter ? Theme.Leaf : Theme.Ink;
        var number = line.Text("count", TextSize.Large, color, Align.Right, Theme.Title);
        number.Text = count.ToString("#,##0", CultureInfo.CurrentCulture);
    }
}
