using System.Collections;
using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Economy;
using Hitline.Game.Story;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Results;

/// <summary>Celebrates a cleared week: shows its score, the coins earned and the weeks that it unlocks.</summary>
public sealed class WeekClearPanel : Component
{
    const float Pause = 0.5f;
    const float Inset = 40, NameSize = 46, MarkWidth = 280;

    bool isShown;
    Label name = null!, score = null!;
    Node? coins;
    Node gUnlockWeek = null!;
    WeekProgressionUI weekProgressionUI = null!;

    ClearedWeek week = null!;

    /// <summary>Songs of the weeks that have been unlocked.</summary>
    List<Song> NewSongs => [.. week.Opened.SelectMany(opened => Level.GetWeekSong(opened.weekId))];

    static LevelController Level => LevelController.ins;

    /// <summary>Whether the winter event is on: the settings enable it, and there are singers left to unlock.</summary>
    static bool IsHoliday => GameConfig.EVENT_XMAS >= 1
        && Level.Choice.Song.week >= 1
        && SelectedCharacterResource.Instance.players.GetLockedUnlockables().Count > 0;

    /// <summary>Adds the panel, hidden at first.</summary>
    public static Node Build(Node scene, ClearedWeek week, Action onContinue, Action leave)
    {
        var canvas = scene.Canvas("week clear");
        canvas.Add(new BackKey { Press = leave });
        var panel = canvas.Add(new WeekClearPanel { week = week });
        if (IsHoliday) HangLanterns(canvas);
        canvas.Headline("Week cleared!", Theme.Brass);
        var board = canvas.Plate("score", "panel").Sized(Kit.PageWidth, 470).Top(752);
        var name = board.Box("week").TopBar(70, down: 40, margin: Inset);
        panel.name = Marquee.Add(name, NameSize, font: Theme.Title, align: Align.Center);
        panel.score = board.Text("score", TextSize.Medium, align: Align.Center);
        panel.score.Node.TopBar(130, down: 104, margin: Inset);
        var coins = week.Coins;
        if (coins >= 1)
        {
            var reward = CoinRewardInfo.Build(board.Box("coins").BottomBar(200, up: 30, margin: 36).Column(), coins);
            reward.Row.Space().Flex();
            PlayerInfo.Build(reward.Row, justEarned: coins);
            panel.coins = reward.Node;
        }

        var map = canvas.Box("map").TopBar(204, down: 1236);
        panel.weekProgressionUI = WeekRow.AddTo(map, new WeekProgressionUI { Size = 120, Margin = 40 });
        panel.gUnlockWeek = canvas.Plate("new week", "panel").Sized(Kit.PageWidth, 216).Top(1450);
        var mark = panel.gUnlockWeek.Plate("mark", "news").Sized(MarkWidth, 84).TopRight(Inset, 34);
        mark.Caption("New week!", TextSize.Medium, align: Align.Center).Node.Stretch(left: 12, right: 12);
        var lineGap = week.Opened.Count > 1 ? 14 : 6;
        var lines = panel.gUnlockWeek.Box("weeks")
            .Stretch(left: Inset, bottom: 24, right: Inset + MarkWidth + 24, top: 24).Column(gap: lineGap);
        string[] names = [.. week.Opened.Select(opened => opened.weekName)];
        if (names.Length > 2) names = [names[0], string.Join(" - ", names[1..])]; // there is room for two lines
        foreach (var line in names) Marquee.Add(lines.Box("names").Tall(70), NameSize, font: Theme.Title).Text = line;
        if (week.Opened.Count == 1)
        {
            var songs = string.Join(" - ", panel.NewSongs.Select(song => song.songName));
            Marquee.Add(lines.Box("songs").Tall(54), TextSize.Medium, Theme.Muted).Text = songs;
        }
        var next = canvas.Button("Continue", "main", TextSize.Huge, onContinue, "next");
        next.Node.Sized(Kit.PageWidth, 160).Bottom(64);
        var encore = Level.GetNextSong() is { } song && song.week == week.Week ? song : null;
        if ((encore?.songName ?? Level.NextWeek?.weekName) is { } leadsTo) Name(next, leadsTo);
        canvas.Active = false;
        return canvas;
    }

    /// <summary>Names the song or week that the button leads to: maybe an encore, or an older week that is still open.</summary>
    static void Name(Button button, string leadsTo)
    {
        button.Content!.Child("row")!.Stretch(left: 20, bottom: 44, right: 20);
        button.Content.TextBlock("leads to", leadsTo, TextSize.Medium, align: Align.Center).Node.BottomBar(52, up: 8, margin: 20);
    }

    static void HangLanterns(Node canvas)
    {
        var things = Atlas.Get("stage-things");
        var garland = canvas.Picture("garland", things["garland"]).Node.Top(-14);
        foreach (var x in (int[])[-415, -345, -100, 100, 345, 415])
            garland.Picture("lantern", things["lamp-lit"], 0.6f).Node.Top(41, x);
    }

    protected override void OnShow()
    {
        if (!isShown) Run(Reveal());
    }

    IEnumerator Reveal()
    {
        foreach (var part in (Node?[])[name.Node, score.Node, coins, gUnlockWeek, weekProgressionUI.Node]) part?.Active = false;
        var news = NewSongs;
        Write();
        var stage = Scenes.Root.Find<MapData>();
        if (stage is not null) Celebration.Begin(stage, IsHoliday);
        yield return Wait.For(Pause);
        Show(name.Node);
        yield return Wait.For(Pause);
        Show(score.Node);
        yield return Wait.For(Pause);
        if (coins is not null) FadeTransition.PopIn(coins);
        if (news.Count > 0)
        {
            Show(gUnlockWeek);
            if (stage is not null) Celebration.WalkIn(stage, news);
        }
        yield return Wait.For(Pause);
        PlayerInfoController.Instance.UpdatePlayerCoin();
        yield return ShowMap(news.Count > 0);
        isShown = true;
    }

    /// <summary>Scrolls the map to the cleared week and shows how it unlocks the following ones.</summary>
    IEnumerator ShowMap(bool opensWeek)
    {
        var map = weekProgressionUI;
        var week = this.week.Week;
        if (opensWeek) map.DelayUnlock(this.week.Opened.Select(opened => opened.week));
        FadeTransition.PopIn(map.Node);
        yield return Wait.For(2 * Pause);
        map.ScrollToWeek(week, opensWeek || Level.Choice.IsTryWeek ? Pause : 2 * Pause);
        if (Level.Choice.IsTryWeek) yield break;
        yield return Wait.For(2 * Pause);
        if (opensWeek) map.PlayAnimUnlockNextWeek();
        else map.PlayAnimClearWeek(week);
    }

    static void Show(Node part)
    {
        AudioManager2.Instance.PlaySFX("confirmMenu");
        FadeTransition.PopIn(part);
    }

    void Write()
    {
        var song = Level.Choice.Song;
        var highScore = PlayerDataStore.GetHighScore(Level.Choice.gameMode, $"{Level.eventId}week-{song.weekId}");
        var best = Math.Max(week.weekScore, highScore);
        var difficulty = TextTranslator.Translate(TextUtils.DifficultyName(Level.Choice.gameDifficultMode));
        name.Text = $"{Level.Weeks.NameOf(song.weekId)} - {difficulty}";
        var scores = string.Format(CultureInfo.InvariantCulture,
            TextTranslator.Translate("\nScore:{0} - <color=#FBEF73>High score: {1}</color>"),
            TextFormat.FormatScore(week.weekScore), TextFormat.FormatScore(best));
        score.Text = scores.TrimStart('\n').Replace("#FBEF73", "#8A5A0B", StringComparison.Ordinal);
    }
}
