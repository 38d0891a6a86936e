using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Story;

/// <summary>Shows one story week at a time. <see cref="LevelController"/> remembers which one during a run.</summary>
public sealed partial class WeekSelect : Component
{
    Node? card;

    /// <summary>Whether the map has opened automatically; going back then leaves the screen instead of showing a week.</summary>
    bool beginsWithMap;

    /// <summary>The current instance. It may have been destroyed, so check whether it exists.</summary>
    public static WeekSelect? ins { get; private set; }

    static LevelController Level => LevelController.ins;
    SceneController Hub => Node.FindAbove<SceneController>()!;

    protected override void OnCreate() => ins = this;

    protected override void OnShow()
    {
        rising.Active = Level.gameMode == GameMode.StoryModeNoteUp;
        var next = Level.Weeks.ToPlay(Level.gameMode);
        beginsWithMap = Level.currentWeek < 0 && next is null; // the map then shows that all weeks are cleared
        if (Level.currentWeek < 0) Level.currentWeek = next?.week ?? Level.GetMaxWeekUnlocked(Level.gameMode);
        Level.currentWeek = Math.Clamp(Level.currentWeek, 0, Level.GetMaxWeek());
        week.Active = RefreshWeek() || Turn(1);
        noWeeks.Active = !week.Active;
        map.Page.Active = beginsWithMap;
    }

    protected override void OnFrame()
    {
        if (!BackKey.CanReceiveKeys(Node) || KeyFocus.Focused is not null) return;
        if (Input.Consume(Key.Left, repeats: true)) PrevWeek();
        if (Input.Consume(Key.Right, repeats: true)) NextWeek();
    }

    public void NextWeek() => _ = Turn(1);

    public void PrevWeek() => _ = Turn(-1);

    public void SelectWeek(int week)
    {
        if (week == Level.currentWeek) return;
        Level.currentWeek = week;
        RefreshWeek();
    }

    void Leave()
    {
        if (map.IsActive && !beginsWithMap) map.Page.Active = false;
        else Hub.CloseSubScreen();
    }

    /// <summary>Plays the selected week, starting at the song where the player left it.</summary>
    public void OnClickStartStoryMode()
    {
        if (Level.IsWeekUnlocked(Level.gameMode, Level.currentWeek) && Level.FirstToPlay(Level.currentWeek) is { } first)
            SceneFlow.WhenOnline(this, () => StartWeek(first));
    }

    void StartWeek(Song first)
    {
        if (Hub.isStartLoading) return;
        var choice = new SongChoice(first, Level.gameMode, Level.gameDifficultMode);
        Hub.Run(Hub.PlaySongTask(choice, changeScene: true, AudioManager2.Instance.StopBGM));
        AnalyticsEvents.OnDesignEvent("StoryMode:PlaySong:" + first.id);
    }

    /// <summary>Unlocks a locked week, or lets the player try it, after an ad.</summary>
    public void OnClickTryWeekWithAds()
    {
        AnalyticsEvents.OnMenuClick("Try week");
        if (Hub.isStartLoading || Level.GetWeekSong(Level.currentWeek) is not [var first, ..]) return;
        var isTry = GameConfig.UNLOCK_WEEK <= 0;
        AudioManager2.Instance.StopBGM();
        var choice = new SongChoice(first, Level.gameMode, Level.gameDifficultMode) { IsTryWeek = isTry };
        Hub.Run(Hub.PlaySongTask(choice, changeScene: false, () => Reward.ForAd(earned: Play, otherwise: Stay)));

        void Play()
        {
            var direction = Level.gameMode == GameMode.StoryModeNoteUp ? "NoteUp" : "";
            var action = isTry ? "TryWeek" : "UnlockWeek";
            AnalyticsEvents.OnDesignEvent($"WeekSelect:{direction}{action}:{first.week}");
            if (!isTry) Level.UnlockWeek(first.week, Level.gameMode);
            Scenes.Load(LevelController.GetSceneGameName());
        }

        void Stay()
        {
            Hub.CancelSceneChange();
            AudioManager2.Instance.ResumeMainBgm();
        }
    }

    /// <summary>Selects the next week that has songs, in either direction and wrapping around. False if there is none.</summary>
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

    /// <summary>Shows the selected week, or a banner instead. Returns false if there is neither.</summary>
    bool RefreshWeek()
    {
        var isBeyondLast = Level.currentWeek > Level.GetMaxWeekLocal(); // there may be further weeks that are still hidden
        if (isBeyondLast || Level.GetWeekSong(Level.currentWeek) is not [var first, ..] songs) return ShowBanner();
        bannerAds.Show([]);
        story.Active = true;
        var isOpen = Level.IsWeekUnlocked(Level.gameMode, Level.currentWeek);
        highScore.RefreshInfo(Level.gameMode, $"{Level.eventId}week-{first.weekId}");
        ShowTitle(Level.Weeks.NameOf(first.weekId), hasScore: highScore.Node.Active);
        ShowCard(songs);
        ShowDownload();
        foreach (var weeks in (ReadOnlySpan<WeekRow>)[strip, map])
            if (weeks.IsActive) weeks.ScrollToWeek(Level.currentWeek, 0.5f);
        (lockedPanel.Active, startButton.Active) = (!isOpen, isOpen);
        startWord.ShowTranslated(Level.FirstToPlay(Level.currentWeek) == first ? "Start" : "Continue", Theme.Title);
        lockHint.ShowTranslated(string.Format(CultureInfo.InvariantCulture,
            TextTranslator.Translate("Clear “{0}” to unlock this week, or watch an ad."), WeekBefore(first.weekId)));
        return true;
    }

    /// <summary>Shows the title, higher up if the best score is below it.</summary>
    void ShowTitle(string text, bool hasScore)
    {
        title.Text = text;
        heading.TopLeft(Kit.TitleLeft, hasScore ? -14 : 13);
    }

    /// <summary>Shows a week of another game as a banner; these follow the last week. Returns false if there is none.</summary>
    bool ShowBanner()
    {
        if (BannerAds.listWeekBanner.ElementAtOrDefault(Level.GetWeekBannerIndex()) is not { } banner) return false;
        ShowTitle(banner.week.ToUpperInvariant(), hasScore: false);
        story.Active = false;
        bannerAds.Show([banner]);
        return true;
    }

    void ShowDownload()
    {
        var songs = GameConfig.DOWNLOAD_WEEK_ENABLE < 1 ? [] : Level.GetWeekSong(Level.currentWeek);
        btnDownloadWeek.Show(songs.Where(song => !song.isIncludeInBuild).Select(song => song.Pack));
    }

    /// <summary>The name of the week that unlocks this one, or of the one before if that has no songs in this mode.</summary>
    static string WeekBefore(string weekId)
    {
        var weeks = Level.WeeksWithSongs;
        var before = weeks.Find(week => Level.listWeekRelationships.Exists(
            record => record.weekId == week.weekId && record.nextWeeksIdCanUnlock.Contains(weekId)));
        before ??= weeks.TakeWhile(week => week.weekId != weekId).LastOrDefault();
        return before?.weekName ?? "";
    }

    void ShowCard(List<Song> songs)
    {
        if (card.Exists()) card.Destroy();
        card = WeekSelectItem.Build(cardBox, songs);
        bPMTick.Add(card.Get<WeekSelectItem>()!.character?.Node);
    }
}
