using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Achievements;
using Hitline.Rules.Ads;
using Hitline.Rules.Challenges;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Modes;

/// <summary>A panel that describes a goal and starts its song.</summary>
public sealed class ChallengeAchievementDetail : Component
{
    Node page = null!;

    SceneController Hub => Node.FindAbove<SceneController>()!;

    public static ChallengeAchievementDetail Build(Node screen)
    {
        var detail = new ChallengeAchievementDetail();
        var (cover, panel) = screen.PanelOver("goal", detail.Hide);
        detail.page = panel.Column(padding: new(56, 60, 60, 60)).Box("page").Column(gap: 28);
        return cover.Add(detail);
    }

    /// <param name="closedBy">The stop that has to be passed before this goal opens; null if the goal is open.</param>
    public void Show(ChallengeAchievement goal, ChallengeStop? closedBy = null)
    {
        Show(goal, closedBy, goal.Modes[0]);
        Node.Active = true;
    }

    public void Hide() => Node.Active = false;

    void Show(ChallengeAchievement goal, ChallengeStop? closedBy, GameMode mode)
    {
        page.DestroyChildren();
        var head = page.Box("head").Row(gap: 20);
        head.TextBlock("title", goal.Title, 56, font: Theme.Title).PrefersOneLine = true;
        head.Space().Flex();
        head.IconButton("close", "sand", 88, Hide).Node.Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_cancel });
        var song = page.Box("song").Row(gap: 28);
        Portrait.Add(song, 180).Show(goal.Song?.opCharacterIcon ?? "");
        var words = song.Box("words").Flex().Column(gap: 6);
        words.TextBlock("name", goal.Song?.songName ?? "", 46);
        words.TextBlock("singer", goal.Song?.singer ?? "", TextSize.Medium, Theme.Muted);
        words.Caption(TextUtils.DifficultyName(goal.difficultMode), TextSize.Medium);

        var conditions = page.Plate("conditions", "well-dark").Column(padding: new(26, 30, 30, 30));
        conditions.TextBlock("conditions", CombinedFilter.Lines([goal.Content, goal.Description]), 40, Theme.Cream);

        var choices = page.Box("modes").Row(gap: 14);
        foreach (var way in goal.Modes) AddWay(choices, way, way == mode, () => Show(goal, closedBy, way));
        if (closedBy is null)
        {
            var icon = goal.IsPassedByAd ? "advert" : "play";
            page.Button("Play", "main", TextSize.ExtraLarge, () => Play(goal, mode), icon).Node.Tall(160);
        }
        else AddLock(closedBy);
    }

    void AddLock(ChallengeStop closedBy)
    {
        var row = page.Plate("locked", "cell-locked").Row(gap: 20, minHeight: 120, padding: new(20, 26, 28, 30));
        row.Icon("lock", 60, Theme.Mist);
        var goals = string.Join(" / ", closedBy.challengeAchievements.Select(goal => goal.Title));
        var text = string.Format(CultureInfo.InvariantCulture, TextTranslator.Translate("Unlocks after: {0}"), goals);
        row.TextBlock("way", text, 38, Theme.Cream).Node.Flex();
    }

    static void AddWay(Node choices, GameMode way, bool isChosen, Action choose)
    {
        // Single songs with rising notes have no button of their own
        var button = (PlayMode.Of(way)!.Button ?? RisingNotes.Story.Button)!;
        var choice = choices.Plate(button.Caption, isChosen ? "chosen" : "well").Flex()
            .Column(gap: 4, padding: new(16, 12, 18, 12));
        choice.Add(new Button { Click = choose });
        choice.Box("icon").Row(align: 0.5f).Icon(button.Icon, 64, isChosen ? Theme.Cream : Theme.Ink);
        choice.Caption(button.Caption, 34, isChosen ? Theme.Cream : Theme.Ink, Align.Center);
    }

    /// <summary>
    /// Starts the song of a goal. A goal that was passed with an ad costs another one each time, until it is reached.
    /// </summary>
    void Play(ChallengeAchievement goal, GameMode mode)
    {
        if (AdsManager.IsOnScreen || SceneLoadingIcon.Instance.IsShown || Hub.isStartLoading) return; // a song is being started
        if (goal.Song is not { } song)
        {
            ToastManager.Show("This song is not available right now.");
            return;
        }
        if (goal.IsPassedByAd)
            SongFetcher.WhenDownloaded(this, song, goal.difficultMode, () => SceneFlow.WhenOnline(this, WatchAd));
        else if (SceneFlow.CheckAvailable(song, goal.difficultMode)) SceneFlow.WhenOnline(this, Start);

        void WatchAd()
        {
            Reward.ForAd(Start);
            AnalyticsEvents.OnWatchAdsToPlay(goal.Stop.id, goal.id);
        }

        void Start() => StartSong(goal, song, mode);
    }

    void StartSong(ChallengeAchievement goal, Song song, GameMode mode)
    {
        if (Hub.isStartLoading) return;
        ChallengeRoadMap.Instance.Playing = goal;
        var choice = new SongChoice(song, GameMode.Challenge, goal.difficultMode) { gameModeChallenge = mode };
        Hub.Run(Hub.PlaySongAfterAdTask(choice, AudioManager2.Instance.StopBGM));
        AnalyticsEvents.OnStartedChallenge(goal.Stop.id, goal.id);
    }
}
