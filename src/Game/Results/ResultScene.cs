using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Economy;
using Hitline.Game.Leaderboards;
using Hitline.Game.Songs;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Characters;
using Hitline.Rules.Economy;
using Hitline.Rules.Results;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Results;

/// <summary>The screen after a run. It is built when the outcome is known, as its content depends on that.</summary>
static class ResultScene
{
    public const float StageHeight = 774;
    const float PanelTop = StageHeight - 26; // the panel covers the edge of the deck

    /// <summary>Height of the buttons in the first row, and of those below.</summary>
    public const float LargeButtonHeight = 142, SmallButtonHeight = 114;

    public static void Build(Node scene)
    {
        var outcome = DataTransaction.Instance;
        var song = LevelController.ins.Choice.Song;
        MenuStage.Build(scene, outcome.Setup?.Stage ?? StageRecord.Load(song.id, ""), StageHeight, tune: Music(outcome));
        var stage = scene.Find<MapData>()!;
        if (outcome.Setup?.Choice.isSwapCharacter == true) stage.SwapCharacter();
        if (outcome.IsWin) Podium.AddTo(stage);
        var canvas = scene.Canvas("result");
        canvas.Add(new FadeTransition(canvas)); // ignores touches at first: the player may still be tapping lanes
        var panel = canvas.Add<GameResultPanel>();
        canvas.Add(new BackKey { Press = panel.OnClickBtnHome });
        var isPractice = LevelController.ins.Choice.Mode.IsPractice;
        if (isPractice && !outcome.IsWin) canvas.Headline("PRACTICE MODE", Theme.Brass); // practice can't be lost
        else canvas.Outcome(outcome.IsWin);
        var page = canvas.Box("page").Sized(Kit.PageWidth, 0).Top(PanelTop).Column(gap: 18);
        page.AddFigures(panel, outcome, GachaController.Build(scene, opensByItself: false));
        if (isPractice) panel.lines.Clear(); // shows everything at once
        if (!outcome.IsWin && LevelController.ins.Choice.Mode.LetsChooseDifficulty) page.AddDifficulty();
        var boostOffer = outcome.IsWin ? null : BoostOffer.Build(scene, panel.OnClickBtnReplay);
        page.AddButtons(panel, ResultOffers.Now(outcome.IsWin), outcome.IsWin, boostOffer);
        var controller = scene.Add(new GameResultSceneController { gGameResult = canvas, page = page.Add(new ShrinkToFit()) });
        panel.Shown = controller.AskForReview;
        Action<Song> play = controller.PlayRecommended;
        if (LevelController.ins.Choice.Mode.IsWide)
        {
            var layouts = SelectTapAreaControlMode.Build(canvas);
            play = recommended => layouts.Show(() => controller.PlayRecommended(recommended));
        }
        if (Recommendations.Build(page, song, play) is { } more) panel.lines.Add(more);
        if (LevelController.ins.Weeks.NameOf(song.weekId) is { Length: > 0 } name) AddBanner(page, BannerAds.OfWeek + name);
        if (outcome.Week is { } week)
        {
            controller.gWeekClear =
                WeekClearPanel.Build(scene, week, controller.OnBtnClearWeekClick, controller.OnBtnHomeClick);
        }
        CommonPopup.Build(scene);
    }

    // Only adds a banner that is loaded already, as a later one would move the buttons.
    static void AddBanner(Node page, string placement)
    {
        if (BannerAds.For(placement) is { Count: > 0 }) BannerView.BuildBar(page, placement);
    }

    public static void Outcome(this Node canvas, bool isWin) =>
        canvas.Headline(isWin ? "VICTORY" : "LOSE", isWin ? Theme.Brass : Theme.Coral);

    static Tune Music(DataTransaction outcome)
    {
        if (!outcome.IsWin || outcome.matchRecorder.accuracy < 50) return Tune.Poor;
        return outcome.matchRecorder.accuracy >= 90 ? Tune.Perfect : Tune.Normal;
    }

    static void AddFigures(this Node page, GameResultPanel panel, DataTransaction outcome, Action openDip)
    {
        var level = LevelController.ins;
        var board = page.Section("figures", gap: 14, padding: new(20, 28, 28, 28));
        board.AddSong(outcome.Setup?.Song ?? level.Choice.Song);

        if (!level.Choice.Mode.IsPractice) board.AddScores(outcome);

        var counts = board.Box("counts").Row(gap: 12);
        panel.lines.Add(counts.Count("Perfect", outcome.matchRecorder.perfectCount, Theme.Brass));
        panel.lines.Add(counts.Count("Good", outcome.matchRecorder.goodCount, Color.Hex("#6FE0E2")));
        panel.lines.Add(counts.Count("Cool", outcome.matchRecorder.coolCount, Color.Hex("#A98BFF")));
        panel.lines.Add(counts.Count("Bad", outcome.badCount, Theme.Coral));
        panel.lines.Add(counts.Count("Miss", outcome.matchRecorder.missCount, Color.Hex("#8FA3B5")));

        var rating = board.Box("rating").Row(gap: 20, minHeight: 60, padding: new(0, 8, 0, 8));
        var accuracy = rating.Text("accuracy", TextSize.Large, font: Theme.Title);
        var percent = TextTranslator.Translate("{0}%").Replace("{0}", $"{outcome.matchRecorder.accuracy}");
        if (outcome.IsWin) accuracy.Text = $"{percent}   {TextTranslator.Translate(outcome.ratingFC)}";
        else accuracy.Text = outcome.matchRecorder.accuracy < 100 ? percent : ""; // 100% would look odd after a loss
        panel.lines.Add(accuracy.Node);
        rating.Space().Flex();
        if (level.Choice.Mode.IsPractice && outcome.IsWin) rating.Note("PRACTICE MODE");
        else if (outcome is { IsWin: true, matchRecorder.topPercent: <= 90 })
            panel.lines.Add(rating.Note("{0}% of the audience won over", 100 - outcome.matchRecorder.topPercent));

        board.AddCoins(panel, outcome, openDip);
    }

    /// <summary>Adds the score of the song; in story mode, also the total of the songs sung in a row.</summary>
    static void AddScores(this Node board, DataTransaction outcome)
    {
        var figures = board.Box("score").Row(gap: 20, minHeight: 120, padding: new(0, 0, 0, 8));
        var score = outcome.matchRecorder.score.ToString(CultureInfo.InvariantCulture);
        var zeros = new string('0', Math.Max(0, 10 - score.Length));
        figures.Text("score", 84, font: Theme.Title).Text = $"<color=#F0E2C2>{zeros}</color>{score}";
        if (outcome.IsBest) figures.AddNewBestMark();
        if (!LevelController.ins.Choice.Mode.IsStory || outcome.currentScore == outcome.matchRecorder.score) return;
        var story = board.Box("story").Row(gap: 20, minHeight: 60);
        story.Caption("Story streak", TextSize.Medium, Theme.Muted);
        story.Text("total", TextSize.Large, font: Theme.Title).Text = TextFormat.FormatScore(outcome.currentScore);
        if (!outcome.IsStoryBest) return;
        story.Space().Flex();
        story.Caption("New best", TextSize.Medium, Theme.Amber);
    }

    /// <summary>Adds the coins and tickets that the run has earned, and the player's balance.</summary>
    public static void AddCoins(this Node board, GameResultPanel panel, DataTransaction outcome, Action openDip)
    {
        Node rewardRow;
        if (outcome.coinBonus > 0)
        {
            var reward = CoinRewardInfo.Build(board, outcome.coinBonus);
            panel.lines.Add(reward.Node);
            rewardRow = reward.Row;
        }
        else rewardRow = board.Box("coins").Row(minHeight: PlayerInfo.Height);
        foreach (var tickets in outcome.listGachaItemRewards) rewardRow.AddTickets(tickets, openDip);
        rewardRow.Space().Flex();
        PlayerInfo.Build(rewardRow, outcome.coinBonus, outcome.Week?.Coins ?? 0);
    }

    static void AddSong(this Node board, Song song)
    {
        var line = board.Box("song").Row(gap: 16);
        var name = line.Box("name").Tall(56).Flex();
        Marquee.Add(name, TextSize.Medium, Theme.Muted, align: Align.Center).Text = $"{song.singer} - {song.songName}";
        if (SongLeaderboardController.IsFor(LevelController.ins.Choice.gameMode, song)) line.AddRanksButton(song, 56);
    }

    static void AddNewBestMark(this Node row)
    {
        row.Space().Flex();
        var mark = row.Plate("new best", "news").Sized(250, 84);
        mark.LocalRotation = -4;
        mark.Caption("New best", TextSize.Medium, align: Align.Center).Node.Stretch(left: 12, right: 12);
    }

    static Node Count(this Node row, string word, int count, Color color)
    {
        var cell = row.Plate(word, "well").Flex().Column(padding: new(14, 8, 20, 8), minHeight: 150);
        cell.Plate("stripe", "", color).BottomBar(12, margin: 14).Floating();
        cell.Text("count", 46, align: Align.Center, font: Theme.Title).Text = count.ToString(CultureInfo.InvariantCulture);
        cell.Caption(word, TextSize.Small, align: Align.Center);
        return cell;
    }

    static Node Note(this Node row, string english, int value = 0)
    {
        var note = row.Text("note", TextSize.Small, Theme.Muted, Align.Right);
        note.ShowTranslated(string.Format(CultureInfo.InvariantCulture, TextTranslator.Translate(english), value));
        return note.Node;
    }

    /// <summary>Adds a button that shows the tickets earned by the song and opens the lucky dip.</summary>
    static void AddTickets(this Node row, GachaItemData tickets, Action openDip)
    {
        var button = row.Button("lucky dip", "sand", openDip);
        button.Node.Sized(CoinRewardInfo.CellWidth, CoinRewardInfo.ButtonHeight);
        button.Node.WithTooltip("Lucky dip", below: true).Add<ButtonSound>();
        var content = button.Content!.Box("row").Stretch().Row(gap: 12, align: 0.5f);
        content.Icon(tickets.Icon, 54, Theme.Ink);
        var count = content.Text("count", TextSize.Large, font: Theme.Title);
        count.Text = string.Create(CultureInfo.InvariantCulture, $"+{tickets.Num}");
    }

    /// <summary>Lets the player choose another difficulty for the next try.</summary>
    static void AddDifficulty(this Node page) => DifficultyStrip.Build(page, 96).Get<SelectMode>()!.onValueChanged = () =>
        LevelController.ins.Choose(LevelController.ins.Choice with { gameDifficultMode = LevelController.ins.gameDifficultMode });

    public static Node AddButtons(
        this Node page, GameResultPanel panel, ResultOffers offers, bool isWin, BoostOffer? boostOffer = null)
    {
        var ways = page.Box("ways").Column(gap: 24);
        var (first, second) = (ways.Box("first").Row(gap: 18), ways.Box("second").Row(gap: 18));
        var main = isWin && offers.Next ? "dusk" : "main"; // Return presses the main button, which must not have a price
        if (offers.Next)
        {
            var caption = offers.EndsWeek ? "Continue" : "Next song";
            first.Button(caption, "main", TextSize.ExtraLarge, panel.OnClickBtnNext, "next");
        }
        if (offers.NextByCoin)
        {
            first.AddPricedButton("Unlock next song", offers.UnlockModeText, offers.LockedNext,
                $"{offers.CoinsForNext}", "coin", panel.OnClickButtonUnlockByCoinAndNext);
        }
        if (offers.NextByAds)
        {
            first.AddPricedButton("Unlock next song", offers.UnlockModeText, offers.LockedNext,
                $"x{offers.AdsForNext}", "advert", panel.OnClickBtnUnlockAndNext);
        }
        if (offers.Replay)
        {
            var row = isWin ? second : first;
            row.Button("Play again", main, isWin ? TextSize.Medium : TextSize.ExtraLarge, panel.OnClickBtnReplay, "replay");
        }
        if (offers.Replay && boostOffer is not null)
            first.Button(boostOffer.Caption, "dusk", TextSize.Medium, boostOffer.Open, "advert");
        if (offers.ReplayWeek)
            second.Button("Play the week again", "dusk", TextSize.Medium, panel.OnClickBtnReplayWeek, "replay");
        if (offers.ReplayByAds)
        {
            second.AddPricedButton("Unlock and play again", TextTranslator.Translate("Unlock and play again"), song: "",
                $"x{offers.AdsForCurrent}", "advert", panel.OnClickBtnUnlockAndReplay);
        }
        if (offers.Practice) second.Button("Practice", "dusk", TextSize.Medium, panel.OnClickBtnReplayPractice, "practice");
        var back = LevelController.ins.Choice.Mode.WayBack;
        if (offers.Home) second.Button(back.Name, "dusk", TextSize.Medium, panel.OnClickBtnHome, back.Icon);
        FillWidth(first, LargeButtonHeight);
        FillWidth(second, SmallButtonHeight);
        return ways;
    }

    static void AddPricedButton(this Node row, string name, string title, string song, string price, string icon, Action click)
    {
        var caption = row.Button(name, "second", click).Content!.Box("caption").Stretch(left: 16, right: 16).Column();
        caption.TextBlock("title", title, TextSize.Medium, align: Align.Center);
        var cost = caption.Box("price").Row(gap: 12, align: 0.5f);
        if (song.Length > 0) cost.Text("song", TextSize.Medium).Text = song;
        cost.Icon(icon, 46, icon == "coin" ? null : Theme.Ink);
        cost.Text("price", TextSize.Large, font: Theme.Title).Text = price;
    }

    // Buttons of a row share its width.
    static void FillWidth(Node row, float height)
    {
        row.Active = row.Children.Count > 0;
        foreach (var button in row.Children) button.Tall(height).Flex();
    }
}
