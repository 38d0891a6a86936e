using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Economy;
using Hitline.Game.Events;
using Hitline.Game.Songs;
using Hitline.Game.UI;
using Hitline.Rules.Config;

namespace Hitline.Game.Story;

// Layout of the screen: the card of a week with its difficulty and one button, or a banner instead; below, a strip of all weeks.
public sealed partial class WeekSelect
{
    const float CardTop = 190, DifficultyHeight = 96;
    const float StartTop = 1118, StartHeight = 176, StripTop = StartTop + StartHeight;

    Node rising = null!, week = null!, noWeeks = null!, story = null!, cardBox = null!;
    Node lockedPanel = null!, startButton = null!;
    Label title = null!, lockHint = null!, startWord = null!;
    Node heading = null!;
    HighScore highScore = null!;
    DownloadButtonUI btnDownloadWeek = null!;
    BPMTick bPMTick = null!;
    WeekProgressionUI map = null!;
    ModListUI strip = null!;
    BannerView bannerAds = null!;

    public static void Build(Node screen)
    {
        screen.Background();
        var select = screen.Add<WeekSelect>();
        var head = select.heading = screen.Header("", select.Leave).Box("head").Sized(640, 78).Row(gap: 18);
        select.rising = head.Icon("story-rising", 72, Theme.Brass);
        select.title = Marquee.Add(head.Box("week").Tall(78).Flex(), TextSize.Huge, Theme.Cream, Theme.Title);
        select.noWeeks = screen
            .Paragraph("There are no songs here. Please install the game again.", TextSize.Large, Theme.Mist, Align.Center)
            .Node.Sized(800, 160).Top(560);
        select.BuildWeek(select.week = screen.Box("week").Stretch());
    }

    void BuildWeek(Node week)
    {
        PreparationBar.Build(week);
        BuildStory(story = week.Box("story").TopBar(StripTop));
        week.IconButton("previous", "dusk", 92, PrevWeek).Node.Sized(92, 124).TopLeft(24, 500);
        week.IconButton("next", "dusk", 92, NextWeek).Node.Sized(92, 124).TopRight(24, 500);
        bPMTick = MenuStage.AddBeat(week.Box("beat"), Tune.Menu);

        var banner = week.Box("banner").Stretch();
        var bannerPanel = banner.PinnedPanel(WeekSelectItem.Width, 0).Top(CardTop);
        bannerAds = BannerView.BuildCard(bannerPanel.Column(gap: 28, padding: new(30, 36, 40, 36)));
        map = WeekProgressionUI.BuildPage(week, Leave);
        // The banner would stick out below the map
        map.Page.Add(new LogicTrigger
        {
            OnEnableEvent = () => banner.Active = false, OnDisableEvent = () => banner.Active = true,
        });
        strip = ModListUI.Build(week.Box("strip").Sized(1080, 162).Top(StripTop));
        week.Button("Map", "dusk", TextSize.Medium, ToggleMap, "map")
            .Node.Sized(228, 112).TopRight(Kit.Margin, Kit.Margin).Add<ButtonSound>();
    }

    void ToggleMap()
    {
        map.Page.Active = !map.IsActive;
        beginsWithMap = false;
    }

    void BuildStory(Node story)
    {
        var best = story.Text("best score", TextSize.Small, Theme.Mist);
        best.Node.Sized(640, 44).TopLeft(158, 96);
        highScore = best.Node.Add(new HighScore { textUI = best });
        cardBox = story.Box("cards").Sized(WeekSelectItem.Width, WeekSelectItem.Height).Top(CardTop);
        btnDownloadWeek = DownloadButtonUI.Build(story);
        btnDownloadWeek.Ended = () => RefreshWeek(); // the card shows the downloaded stage
        btnDownloadWeek.Node.TopRight(24, CardTop);

        var difficulty = DifficultyStrip.Build(story, DifficultyHeight)
            .Sized(WeekSelectItem.Width, DifficultyHeight).Top(990).Get<SelectMode>()!;
        var chosen = BuildStart(story);
        difficulty.onValueChanged = () =>
        {
            chosen.ShowTranslated(TextUtils.DifficultyName(difficulty.currentDifficultMode));
            ShowDownload();
        };
        BuildLocked(lockedPanel = story.Plate("locked", "cell-locked").Sized(WeekSelectItem.Width, StartHeight).Top(StartTop));
    }

    /// <returns>The label for the difficulty.</returns>
    Label BuildStart(Node story)
    {
        var start = story.Button("Start", "main", OnClickStartStoryMode);
        startButton = start.Node.Sized(WeekSelectItem.Width, StartHeight).Top(StartTop);
        var caption = start.Content!.Box("caption").Stretch(top: 16).Column();
        var line = caption.Box("line").Row(gap: 20, align: 0.5f);
        line.Icon("play", 64, Theme.Ink);
        startWord = line.Text("word", TextSize.Huge, font: Theme.Title);
        return caption.Text("difficulty", 34, align: Align.Center);
    }

    void BuildLocked(Node panel)
    {
        panel.Row(gap: 20, padding: new(0, 26, 8, 30));
        panel.Icon("lock", 60, Theme.Mist);
        lockHint = panel.Box("room").Tall(140).Flex().Text("hint", 34, Theme.Cream);
        lockHint.Wraps = true;
        lockHint.Node.Stretch();
        var caption = GameConfig.UNLOCK_WEEK > 0 ? "UNLOCK" : "TRY_WEEK";
        panel.Button(caption, "second", 38, OnClickTryWeekWithAds, "advert").Node.Sized(300, 124);
    }
}
