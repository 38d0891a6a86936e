using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Economy;
using Hitline.Game.Flow;
using Hitline.Game.Songs;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Story;

/// <summary>Shows one story week at a time. Which one is the app's to know, so that it is there again after a run.</summary>
public sealed class WeekSelect : Component
{
    Node week = null!, noWeeks = null!, story = null!, cardPlace = null!, lockedPanel = null!, startButton = null!;
    Label title = null!, lockHint = null!;
    HighScore highScore = null!;
    DownloadButtonUI btnDownloadWeek = null!;
    BPMTick bPMTick = null!;
    WeekProgressionUI map = null!;
    ModListUI strip = null!;
    BannerView bannerAds = null!;
    Node? card;

    /// <summary>The live screen; ask whether it exists.</summary>
    public static WeekSelect? ins { get; private set; }

    static LevelController Level => LevelController.ins;
    SceneController Hub => Node.FindAbove<SceneController>()!;

    public static void Build(Node screen)
    {
        screen.Ground();
        var select = screen.Add<WeekSelect>();
        var head = screen.Head("", select.Leave);
        select.title = LongText.Add(head.Box("week").Sized(640, 78).TopLeft(122, -14), 60, Look.Cream, Look.Title);
        select.noWeeks = screen.Paragraph("There are no songs here. Please install the game again.", 42, Look.Mist, Align.Center).Node.Sized(800, 160).Top(560);

        var week = select.week = screen.Box("week").Stretch();
        PreparationBar.Place(week);
        var story = select.story = week.Box("story").TopBar(1294);
        var best = story.Line("best score", 32, Look.Mist);
        best.Node.Sized(640, 44).TopLeft(158, 96);
        select.highScore = best.Node.Add(new HighScore { textUI = best });

        select.cardPlace = story.Box("cards").Sized(WeekSelectItem.Width, WeekSelectItem.Height).Top(190);
        select.btnDownloadWeek = DownloadButtonUI.Place(story);
        select.btnDownloadWeek.Ended = () => select.RefreshWeek(); // the card shows the stage
        select.btnDownloadWeek.Node.TopRight(24, 190);
        week.IconButton("previous", "dusk", 92, select.PrevWeek).Node.Sized(92, 124).TopLeft(24, 500);
        week.IconButton("next", "dusk", 92, select.NextWeek).Node.Sized(92, 124).TopRight(24, 500);
        var difficulty = DifficultyStrip.Place(story, WeekSelectItem.Width, 96).Top(990).Get<SelectMode>()!;

        var start = story.Button("Start", "main", select.OnClickStartStoryMode);
        select.startButton = start.Node.Sized(WeekSelectItem.Width, 176).Top(1118);
        var caption = start.Content!.Box("caption").Stretch(top: 16).Column();
        var line = caption.Box("line").Row(gap: 20, along: 0.5f);
        line.Icon("play", 64, Look.Ink);
        line.Words("Start", 60, font: Look.Title);
        var chosen = caption.Line("difficulty", 34, align: Align.Center);
        difficulty.onValueChanged = () =>
        {
            chosen.ShowTranslated(TextUtils.DifficultyName(difficulty.currentDifficultMode));
            select.ShowDownload();
        };
        select.lockedPanel = story.Plate("locked", "cell-locked").Sized(WeekSelectItem.Width, 176).Top(1118).Row(gap: 20, padding: new(0, 26, 8, 30));
        select.lockedPanel.Icon("lock", 60, Look.Mist);
        select.lockHint = select.lockedPanel.Line("hint", 34, Look.Cream);
        select.lockHint.Wraps = true;
        select.lockHint.Node.Rest();
        select.lockedPanel.Button(GameConfig.UNLOCK_WEEK > 0 ? "UNLOCK" : "TRY_WEEK", "second", 38,
            select.OnClickTryWeekWithAds, "advert").Node.Sized(340, 124);
        select.bPMTick = MenuStage.AddBeat(week.Box("beat"), Tune.Menu);

        select.bannerAds = BannerView.Card(week.PinnedPanel(WeekSelectItem.Width, 0).Top(190).Column(gap: 28, padding: new(30, 36, 40, 36)));
        select.map = WeekProgressionUI.BuildPage(week, select.Leave);
        select.strip = ModListUI.Build(week.Box("strip").Sized(1080, 162).Top(1294));
        week.Button("Map", "dusk", 36, () => select.map.Page.Active = !select.map.IsActive, "map").Node.Sized(228, 112).TopRight(36, 36).Add<ButtonSound>();
    }

    void Leave()
    {
        if (map.IsActive) map.Page.Active = false;
        else Hub.CloseSubScreen();
    }

    public void NextWeek() => _ = Turn(1);

    public void PrevWeek() => _ = Turn(-1);

    public void SelectWeek(int week)
    {
        if (week == Level.currentWeek) return;
        Level.currentWeek = week;
        RefreshWeek();
    }

    /// <summary>Plays the chosen week from its first song.</summary>
    public void OnClickStartStoryMode()
    {
        if (Level.IsWeekUnlocked(Level.gameMode, Level.currentWeek) && Level.GetWeekSong(Level.currentWeek) is [var first, ..])
            SceneFlow.WhenOnline(this, () => StartWeek(first));
    }

    void StartWeek(Song first)
    {
        if (Hub.isStartLoading) return;
        Level.timeStartLoadGame = Clock.Seconds;
        Hub.Run(Hub.PlaySongTask(first, Level.gameMode, Level.gameDifficultMode, isTryWeek: false, changeScene: true, AudioManager2.Instance.StopBGM));
        AnalyticsEvents.OnDesignEvent("StoryMode:PlaySong:" + first.id);
    }

    /// <summary>Opens a locked week, or lets it be tried, for an advert that is seen to its end.</summary>
    public void OnClickTryWeekWithAds()
    {
        AnalyticsEvents.OnMenuClick("Try week");
        if (Hub.isStartLoading || Level.GetWeekSong(Level.currentWeek) is not [var first, ..]) return;
        var isTry = GameConfig.UNLOCK_WEEK <= 0;
        AudioManager2.Instance.StopBGM();
        Hub.Run(Hub.PlaySongTask(first, Level.gameMode, Level.gameDifficultMode, isTry, changeScene: false, () => Reward.ForAdvert(
            earned: () =>
            {
                var action = isTry ? "TryWeek" : "UnlockWeek";
                AnalyticsEvents.OnDesignEvent($"WeekSelect:{(Level.gameMode == GameMode.StoryModeNoteUp ? "NoteUp" : "")}{action}:{Level.currentWeek}");
                if (!isTry) Level.UnlockWeek(Level.currentWeek, Level.gameMode);
                Scenes.Load(LevelController.GetSceneGameName());
            },
            otherwise: () =>
            {
                Hub.DropStart();
                AudioManager2.Instance.ResumeMainBgm();
            })));
    }

    protected override void OnCreate() => ins = this;

    protected override void OnShow()
    {
        if (Level.currentWeek < 0) Level.currentWeek = Level.GetMaxWeekUnlocked(Level.gameMode);
        Level.currentWeek = Math.Clamp(Level.currentWeek, 0, Level.GetMaxWeek());
        week.Active = RefreshWeek() || Turn(1);
        noWeeks.Active = !week.Active;
    }

    protected override void OnFrame()
    {
        if (!BackKey.LetsKeysReach(Node)) return;
        if (Controls.WentDown(Key.Left)) PrevWeek();
        if (Controls.WentDown(Key.Right)) NextWeek();
    }

    /// <summary>Passes over numbers without songs, and goes round. False when no week has any.</summary>
    bool Turn(int step)
    {
        var pages = Level.GetMaxWeek() + 1;
        for (var i = 0; i < pages; i++)
        {
            Level.currentWeek = (Level.currentWeek + step + pages) % pages;
            if (RefreshWeek()) return true;
        }
        return false;
    }

    /// <summary>False when there is no such week.</summary>
    bool RefreshWeek()
    {
        if (Level.GetWeekSong(Level.currentWeek) is not [var first, ..] songs) return ShowBanner();
        bannerAds.Show([]);
        story.Active = true;
        var isOpen = Level.IsWeekUnlocked(Level.gameMode, Level.currentWeek);
        title.Text = Level.WeekName(first.weekId);
        highScore.RefreshInfo(Level.gameMode, $"{Level.eventId}week-{first.weekId}");
        ShowCard(songs);
        ShowDownload();
        foreach (var weeks in (ReadOnlySpan<WeekRow>)[strip, map])
            if (weeks.IsActive) weeks.ScrollToWeek(Level.currentWeek, 0.5f);
        (lockedPanel.Active, startButton.Active) = (!isOpen, isOpen);
        lockHint.ShowTranslated(string.Format(CultureInfo.InvariantCulture,
            TextTranslator.Translate("Clear {0} to open this week."), WeekBefore(first.weekId)));
        return true;
    }

    /// <summary>After the last week come those that other games have.</summary>
    bool ShowBanner()
    {
        if (BannerAds.listWeekBanner.ElementAtOrDefault(Level.GetWeekBannerIndex()) is not { } banner) return false;
        title.Text = banner.week.ToUpperInvariant();
        story.Active = false;
        bannerAds.Show([banner]);
        return true;
    }

    void ShowDownload() => btnDownloadWeek.Show(GameConfig.DOWNLOAD_WEEK_ENABLE < 1 ? []
        : Level.GetWeekSong(Level.currentWeek).Where(song => !song.isIncludeInBuild).Select(song => song.Pack));

    /// <summary>The name of the week that opens another.</summary>
    static string WeekBefore(string weekId)
    {
        var before = Level.listWeekRelationships.Find(week => week.nextWeeksIdCanUnlock.Contains(weekId));
        return Level.WeekName(before?.weekId ?? "");
    }

    void ShowCard(List<Song> songs)
    {
        if (card.Exists()) card.Destroy();
        card = WeekSelectItem.Build(cardPlace, songs);
        bPMTick.Add(card.Get<WeekSelectItem>()!.character?.Node);
    }
}
