using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Game.Characters;
using Hitline.Game.Economy;
using Hitline.Game.Story;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Results;

/// <summary>The screen after a run. What it offers depends on the outcome, so that is known before it is built.</summary>
static class ResultScene
{
    const float Margin = 36, PanelTop = 790, RowHeight = 130;

    public static void Build(Node scene)
    {
        var outcome = DataTransaction.Instance;
        if (outcome.IsDefault || outcome.matchRecorder is null) outcome.InitDataForTestCase();
        var song = LevelController.ins.GetCurrentSong();
        MenuStage.Place(scene, outcome.stage ?? StageRecord.Load(song?.id ?? "", ""), PanelTop - 16, sings: outcome.IsWin, Music(outcome));
        if (LevelController.ins.isSwapCharacter) scene.Find<MapData>()!.SwapCharacter();
        var canvas = scene.Canvas("result");
        canvas.Add(new Arrival(canvas)); // who still taps the lanes or the way out of the run must not start another
        var panel = canvas.Add<GameResultPanel>();
        canvas.Picture("headline", Atlas.Get("titles")[outcome.IsWin ? "victory" : "lose"], 0.85f).Node.Top(36);
        canvas.AddFigures(panel, outcome);
        canvas.AddWaysOn(panel, ResultOffers.Now(outcome.IsWin), outcome.IsWin);
        var controller = scene.Add(new GameResultSceneController { gGameResult = canvas });
        if (Recommendations.Build(canvas, PanelTop + 928, song, controller.PlayRecommended) is { } more) panel.lines.Add(more);
        controller.gWeekClear = WeekClearPanel.Build(scene, controller.OnBtnClearWeekClick);
        CommonPopup.Place(scene);
    }

    static Tune Music(DataTransaction outcome) => !outcome.IsWin || outcome.matchRecorder!.accuracy < 50 ? new("result-poor", 98)
        : outcome.matchRecorder.accuracy >= 90 ? new("result-perfect", 138) : new("result-normal", 108);

    static void AddFigures(this Node canvas, GameResultPanel panel, DataTransaction outcome)
    {
        var board = canvas.Plate("figures", "panel").Sized(1008, 584).Top(PanelTop);
        var level = LevelController.ins;
        var song = level.GetCurrentSong();
        var strip = board.Box("song").TopBar(56, 20, 60);
        strip.Add<Window>();
        var name = strip.Line("name", 36, Look.Muted);
        name.Text = $"{song?.singer} - {song?.songName} - ";
        name.Node.Sized(900, 56).Left(0);
        name.Node.Add(new TextScroller { uiText = name, speed = 0.6f, moveRight = false });

        var score = level.currentScore.ToString(CultureInfo.InvariantCulture);
        var figure = board.Line("score", 84, font: Look.Title);
        figure.Text = $"<color=#D9C48F>{new string('0', Math.Max(0, 10 - score.Length))}</color>{score}";
        figure.Node.Sized(660, 120).TopLeft(36, 84);
        if (level.currentScore >= level.GetHighScore(level.currentScore, song?.id ?? "") && level.currentScore > 0) board.NewBest();

        (string Word, int Count, Color Color)[] counts =
        [
            ("Perfect", outcome.perfectCount, Look.Brass), ("Good", outcome.goodCount, Color.Hex("#6FE0E2")),
            ("Cool", outcome.coolCount, Color.Hex("#A98BFF")), ("Bad", outcome.badCount, Look.Coral), ("Missed", outcome.missCount, Color.Hex("#8FA3B5")),
        ];
        for (var i = 0; i < counts.Length; i++) panel.lines.Add(board.Count(counts[i], 28 + i * 192));

        var result = board.Line("accuracy", 42, font: Look.Title);
        result.Text = string.Create(CultureInfo.InvariantCulture, $"{outcome.gameAccuracy}%   {outcome.ratingFC}");
        result.Node.Sized(560, 60).TopLeft(36, 394);
        panel.lines.Add(result.Node);
        if (level.IsPracticeMode()) panel.lines.Insert(0, board.Note("PRACTICE MODE"));
        else if (outcome.topPercent <= 90) panel.lines.Add(board.Note("Better than {0}% of players", 100 - outcome.topPercent));
        PlayerInfo.Build(board).BottomRight(28, 34);
        if (outcome.coinBonus > 0) panel.lines.Add(board.Coins(outcome.coinBonus));
    }

    static void NewBest(this Node board)
    {
        var mark = board.Plate("new best", "news").Sized(250, 84).TopRight(28, 96);
        mark.LocalRotation = -4;
        mark.Words("New best", 36, align: Align.Center).Node.Stretch(12, 0, 12);
    }

    static Node Count(this Node board, (string Word, int Count, Color Color) count, float x)
    {
        var cell = board.Plate(count.Word, "well").Sized(180, 150).TopLeft(x, 226);
        cell.Plate("stripe", "", count.Color).BottomBar(12, margin: 14);
        var number = cell.Line("count", 46, align: Align.Center, font: Look.Title);
        number.Text = count.Count.ToString(CultureInfo.InvariantCulture);
        number.Node.TopBar(66, 14, 8);
        cell.Words(count.Word, 32, align: Align.Center).Node.TopBar(46, 82, 8);
        return cell;
    }

    static Node Note(this Node board, string english, int value = 0)
    {
        var note = board.Line("note", 32, Look.Muted, Align.Right);
        note.ShowTranslated(string.Format(CultureInfo.InvariantCulture, TextTranslator.Translate(english), value));
        note.Node.Sized(480, 60).TopRight(36, 396);
        return note.Node;
    }

    static Node Coins(this Node board, int coins)
    {
        var row = board.Plate("won coins", "well").Sized(250, 88).BottomLeft(28, 34);
        row.Icon("coin", 54).Left(26);
        var text = row.Line("count", 42, align: Align.Right, font: Look.Title);
        text.Text = $"+{coins}";
        text.Node.Stretch(left: 90, right: 30);
        return row;
    }

    static void AddWaysOn(this Node canvas, GameResultPanel panel, ResultOffers offers, bool isWin)
    {
        var first = new List<Button>();
        var second = new List<Button>();
        var main = isWin ? "dusk" : "main";
        if (offers.Next) first.Add(canvas.Button("Next song", "main", 54, panel.OnClickBtnNext, "next"));
        if (offers.NextByCoin) first.Add(canvas.Priced("Unlock next song", "main", $"{offers.CoinsForNext}", "coin", panel.OnClickButtonUnlockByCoinAndNext));
        if (offers.NextByAds) first.Add(canvas.Priced("Unlock next song", offers.NextByCoin ? "second" : "main", $"x{offers.AdsForNext}", "advert", panel.OnClickBtnUnlockAndNext));
        if (offers.Replay) (isWin ? second : first).Add(canvas.Button("Play again", main, isWin ? 36 : 54, panel.OnClickBtnReplay, "replay"));
        if (offers.ReplayByAds) second.Add(canvas.Priced("Unlock and play again", isWin ? "second" : "main", $"x{offers.AdsForCurrent}", "advert", panel.OnClickBtnUnlockAndReplay));
        if (offers.Practice) second.Add(canvas.Button("Practice", "dusk", 36, panel.OnClickBtnReplayPractice, "practice"));
        if (offers.Home) second.Add(canvas.Button("Home", "dusk", 36, panel.OnClickBtnHome, "home"));
        Spread(first, PanelTop + 616, RowHeight + 24);
        Spread(second, PanelTop + 616 + (first.Count > 0 ? RowHeight + 48 : 0), RowHeight);
    }

    static Button Priced(this Node canvas, string english, string kind, string price, string icon, Action click)
    {
        var button = canvas.Button(english, kind, click);
        button.Content!.Words(english, 36, align: Align.Center).Node.TopBar(50, 16, 16);
        button.Content!.Icon(icon, 46, icon == "coin" ? null : Look.Ink).Bottom(12, -50);
        var text = button.Content!.Line("price", 42, font: Look.Title);
        text.Text = price;
        text.Node.Sized(140, 56).Bottom(8, 54);
        return button;
    }

    // Buttons of a row share its width.
    static void Spread(List<Button> buttons, float top, float height)
    {
        var width = (1080 - 2 * Margin - (buttons.Count - 1) * 18) / Math.Max(1, buttons.Count);
        for (var i = 0; i < buttons.Count; i++) buttons[i].Node.Sized(width, height).TopLeft(Margin + i * (width + 18), top);
    }
}
