using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Net;
using Hitline.Rules.Songs;
using Hitline.Rules.Story;

namespace Hitline.Game.Story;

/// <summary>The page of an event: its weeks, the rewards for them, and one button that always starts the next step.</summary>
public sealed class EventController : SceneController
{
    const float ReceivedSeconds = 3, ScrollSeconds = 2;

    ScrollView list = null!;
    Node received = null!;

    static LevelController Level => LevelController.ins;
    static EventData Event => Level.eventSongData.eventData!;
    static int LastWeek => Level.GetMaxWeekLocal();
    /// <summary>First song of the next week to play; null after the last week. Some week numbers have no songs.</summary>
    static Song? Next => Level.listSong.Find(song => song.week >= Level.currentWeek);

    public static void Build(Node scene)
    {
        Level.EnterEventMode();
        var controller = scene.Add<EventController>();
        var screen = HubStage.BuildScreen(scene);
        screen.Add(new BackKey { Press = controller.Leave });
        screen.Background();
        var title = screen.Header("", controller.Leave).Box("event").Sized(886, 90).TopLeft(Kit.TitleLeft, 4);
        Marquee.Add(title, TextSize.Huge, Theme.Cream, Theme.Title).ShowInCapitals(Event.eventName);
        screen.Caption(Event.description, 40, Theme.Cream).Node.TopBar(60, down: 160, margin: Kit.Margin);
        var page = screen.Page(top: 240, bottom: 270, gap: 20);
        controller.list = page.Parent!.Get<ScrollView>()!;
        controller.BuildWeekList(page);

        var mustReceive = Event.CanReceive(Level.currentWeek - 1, Level.currentWeek);
        var (caption, icon) = mustReceive ? ("Claim", "gift") : ("Play", "play");
        screen.Button(caption, "main", 64, controller.PlayCurrentWeek, icon).Node.Sized(700, 178).Bottom(56);
        controller.received = scene.Canvas("received", PanelOrders.EventReceived);
        controller.received.Active = false;
        CommonPopup.Build(scene);
    }

    void BuildWeekList(Node page)
    {
        for (var week = 0; week <= LastWeek; week++)
        {
            if (Level.GetWeekSong(week).Count == 0 && Event.GetRewardsOfWeek(week).Count == 0) continue;
            var isNext = week == Next?.week;
            if (page.Children.Count > 0) page.AddArrow(isOpen: isNext || week <= Level.currentWeek);
            page.AddWeek(Event.GetWeekSetting(week), isNext);
            var rewards = Event.GetRewardsOfWeek(week);
            if (rewards.Count == 0) continue;
            var number = week;
            page.AddArrow(isOpen: week < Level.currentWeek);
            page.AddRewards(rewards, Event.CanReceive(week, Level.currentWeek), () => ReceiveReward(number));
        }
    }

    /// <summary>Claims a reward if one is ready, or plays the next week. After the last week, the event starts again.</summary>
    void PlayCurrentWeek()
    {
        if (isStartLoading) return;
        if (Event.CanReceive(Level.currentWeek - 1, Level.currentWeek))
        {
            ReceiveReward(Level.currentWeek - 1);
            return;
        }
        if ((Next ?? Level.listSong.FirstOrDefault()) is not { } first) return;
        if (first.week != Level.currentWeek)
        {
            Level.currentWeek = first.week;
            LevelController.SetCurrentWeekUnlock(first.week);
        }
        var choice = new SongChoice(first, GameMode.EventMode, Event.GetWeekSetting(Level.currentWeek).hardMode);
        Run(PlaySongTask(choice, changeScene: true, AudioManager2.Instance.StopBGM));
        LogEvent("play_week", Level.currentWeek);
    }

    /// <summary>Gives the rewards of a week to the player, shows them for a while, and reloads the page.</summary>
    void ReceiveReward(int week)
    {
        if (!Event.CanReceive(week, Level.currentWeek)) return;
        AudioManager2.Instance.PlaySFX("confirmMenu");
        received.Add<BackKey>(); // ignores the Back key, as the panel closes by itself
        received.Plate("ground", "", Theme.River.Fade(0.84f), blocks: true).Stretch();
        var panel = received.PinnedPanel(Kit.PanelWidth, 0).Center().Column(gap: 34, padding: new(50, 40, 60, 40));
        panel.Caption("You received", TextSize.Huge, align: Align.Center, font: Theme.Title);
        panel.AddGifts(Event.GetRewardsOfWeek(week), Theme.Ink);
        received.Active = true;
        FadeTransition.PopIn(panel);
        Event.ReceiveReward(week);
        LogEvent("receive_reward_week", week);
        Tweens.After(this, ReceivedSeconds, () => Scenes.Load(Event.eventId));
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (LastWeek <= 0) return;
        var goal = 1 - Math.Min(1, (float)Level.currentWeek / LastWeek);
        Tweens.Number(list, 1, goal, ScrollSeconds, static (list, offset) => list.NormalizedOffset = offset);
    }

    public override void Leave()
    {
        Level.QuitEventMode();
        LoadScene(SceneNames.SCENE_MODE_SELECT);
    }

    static void LogEvent(string what, int week) =>
        AnalyticsEvents.OnDesignEvent(string.Create(CultureInfo.InvariantCulture, $"Event:{Event.eventId}:{what}_{week}"));
}
