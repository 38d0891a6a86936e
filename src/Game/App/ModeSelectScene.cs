using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Economy;
using Hitline.Game.Leaderboards;
using Hitline.Game.Modes;
using Hitline.Game.Settings;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Leaderboards;
using Hitline.Rules.Songs;

namespace Hitline.Game.App;

/// <summary>Builds the hub's main screen, with buttons only for what is available.</summary>
static class ModeSelectScene
{
    const int Columns = 3;
    const float RowHeight = 146, RowGap = 14, ColumnGap = 18;
    const float LowestButtons = 1010, UnderLarge = 22, OverFoot = 50, FootHeight = 204;

    /// <summary>Sizes of the two large buttons when they are side by side.</summary>
    const float LargeHeight = 206, FreePlayWidth = 400;

    /// <summary>Sizes of the two large buttons when one is above the other.</summary>
    const float StoryHeight = 290, FreePlayHeight = 250, RoomyHeight = StoryHeight + UnderLarge + FreePlayHeight;

    static readonly Base.Color locked = new(0.5f, 0.5f, 0.5f);

    static PlayMode Story => PlayMode.Of(GameMode.StoryMode)!;
    static PlayMode FreePlay => PlayMode.Of(GameMode.FreePlay)!;

    public static void Build(Node scene)
    {
        LevelController.ins.RefreshListSong();
        var modes = PlayMode.All.FindAll(mode => mode.Button is not null);
        var others = modes.FindAll(mode => mode != Story && mode != FreePlay);
        var panels = Array.FindAll(HubPanel.All, panel => panel.Build is not null && panel.IsAvailable());
        // With at most one row of tiles below, the two large buttons are placed one above the other to fill the space.
        var fair = LevelController.ins.eventSongData.eventData;
        var tiles = others.Count + (fair is null ? 0 : 1);
        var isRoomy = tiles <= Columns;
        var rows = (tiles + Columns - 1) / Columns;
        var heightOfLarge = isRoomy ? RoomyHeight : LargeHeight;
        var heightOfTiles = rows * (RowHeight + RowGap) - RowGap;
        var heightOfFoot = panels.Length > 0 ? FootHeight : 0;
        var height = heightOfLarge + UnderLarge + heightOfTiles + OverFoot + heightOfFoot;
        var top = Math.Min(LowestButtons, Screen.Height - height);
        new Node("stage", scene).Add(new HubStage(top - Kit.Margin));

        var controller = scene.Add(new ModeSelectController());
        var main = controller.main = scene.Canvas("main");
        main.Add(new FadeTransition(main));
        main.Logo(down: 212, width: 760);
        main.IconButton("settings", "dusk", 96, SettingPanel.Build(scene).Show).Node.TopRight(Kit.Margin, 34).Add<ButtonSound>();
        PlayerInfo.Build(main).TopRight(150, 40);
        if (LeaderboardClient.IsAvailable) PlayerNameButtonController.Build(main, scene).TopLeft(Kit.Margin, 40);

        AddLarge(main.Box("large").TopBar(heightOfLarge, top, Kit.Margin), controller, isRoomy);
        var columns = isRoomy ? Math.Max(1, tiles) : Columns;
        var grid = main.Box("modes").TopBar(0, top + heightOfLarge + UnderLarge, Kit.Margin)
            .Column(RowGap, columns, cellGap: ColumnGap, fillsLastLine: fair is not null);
        foreach (var mode in others)
        {
            var tile = grid.AddMode(controller, mode, "dusk", TextSize.Small, Theme.Text).Node.Tall(RowHeight);
            if (mode.Button!.Switch is { } feature) tile.Add(new ObjectEnableController { name = feature });
        }
        if (fair is not null)
        {
            var tile = grid.AddTile(fair.eventName, "event", "dusk", TextSize.Small, Theme.Text,
                () => controller.OpenEvent(fair.eventId), iconColor: Theme.Brass);
            tile.Node.Tall(RowHeight);
        }
        if (panels.Length > 0) AddFoot(main, scene, panels);

        AddSubScreens(scene, controller);
        controller.modeWarning = SomethingWentWrong.Build(scene);
        CommonPopup.Build(scene);
        NoticeForceUpdateController.Build(scene);
        ExitGamePopup.Build(scene);
    }

    static void AddLarge(Node large, ModeSelectController controller, bool isRoomy)
    {
        var story = large.AddStory(controller, isRoomy ? StoryHeight : LargeHeight);
        var size = isRoomy ? TextSize.ExtraLarge : TextSize.Large;
        var freePlay = large.AddMode(controller, FreePlay, "second", size, Theme.Title).Node;
        if (isRoomy)
        {
            story.TopBar(StoryHeight);
            freePlay.BottomBar(FreePlayHeight);
        }
        else
        {
            story.Stretch(right: FreePlayWidth + ColumnGap);
            freePlay.Sized(FreePlayWidth, LargeHeight).BottomRight(0, 0);
        }
    }

    static void AddSubScreens(Node scene, ModeSelectController controller)
    {
        var screens = scene.Canvas("screens", PanelOrders.SubScreens);
        foreach (var mode in PlayMode.All)
        {
            if (mode.Screen is not { } build) continue;
            var screen = screens.Box(mode.Id.ToString()).Stretch();
            screen.Active = false;
            screen.Add(new BackKey { Press = controller.CloseSubScreen });
            screen.Add(new FadeTransition(screen));
            build(screen);
            controller.subScenes.Add(screen);
        }
    }

    static Node AddStory(this Node row, ModeSelectController controller, float height)
    {
        var button = row.Button("Story", "main", () => controller.Open(Story));
        button.Node.Add<ButtonSound>();
        var text = button.Content!;
        text.Caption("Story", 66, font: Theme.Title).Node.Sized(420, 90).Left(36, 27);
        var week = Marquee.Add(text.Box("week").Sized(420, 44).Left(36, -40), TextSize.Small);
        if (LevelController.ins.Weeks.ToPlay(GameMode.StoryMode) is { } next) week.Text = next.weekName;
        else week.ShowTranslated("All weeks cleared");
        text.Icon("story", height * 0.45f, Theme.Ink).Right(height * 0.15f);
        return button.Node;
    }

    static Button AddMode(this Node parent, ModeSelectController controller, PlayMode mode, string kind, float size, Font font)
    {
        var icon = mode.IsLocked ? "lock" : mode.Button!.Icon;
        var button = parent.AddTile(mode.Button!.Caption, icon, kind, size, font, () => controller.Open(mode));
        if (mode.IsInHub || mode.IsLocked) button.Node.Add<ButtonSound>(); // a scene change plays its own sound
        if (mode.IsLocked) button.Color = locked;
        return button;
    }

    static Button AddTile(this Node parent, string caption, string icon, string kind, float size, Font font, Action click,
        Base.Color? iconColor = null)
    {
        var color = kind == "dusk" ? Theme.Cream : Theme.Ink;
        if (icon == "lock") color = Theme.Mist;
        var button = parent.Button(caption, kind, click);
        button.Content!.Icon(icon, size * 1.9f, iconColor ?? color).Center(0, size * 0.7f);
        button.Content!.Caption(caption, size, color, Align.Center, font)
            .Node.BottomBar(size * 1.4f, up: size * 0.3f, margin: 14);
        return button;
    }

    static void AddFoot(Node main, Node scene, HubPanel[] panels)
    {
        var bar = main.Plate("foot", "", Theme.Deep, blocks: true).BottomBar(FootHeight).Row(padding: new(0, 12, 0, 12));
        for (var i = 0; i < panels.Length; i++)
        {
            var panel = panels[i];
            var button = bar.Box(panel.Caption).Tall(FootHeight).Flex();
            button.Add(new Button { Click = panel.Build!(scene) });
            button.Add<ButtonSound>();
            button.Icon(panel.Icon, 68, Theme.Cream).Top(44);
            if (panel.HasNews is { } hasNews)
            {
                var dot = button.Picture("dot", Theme.Picture("dot")).Node.Top(32, x: 44);
                button.Add(new ShownWhile(dot, hasNews));
            }
            bar.Add(new ShownWhile(button, panel.IsAvailable));
            button.Caption(panel.Caption, 30, Theme.Cream, Align.Center).Node.BottomBar(42, up: 38, margin: 5);
            if (panel.Hint.Length > 0) AddHint(bar, button.Get<Button>()!, panel, (float)i / panels.Length);
        }
    }

    /// <param name="along">Left edge of the panel's button, as a fraction of the bar's width.</param>
    static void AddHint(Node bar, Button button, HubPanel panel, float along)
    {
        var sign = bar.Plate("hint", "tooltip").Sized(400, OverFoot + 6).TopLeft(24, -OverFoot - 2).Floating();
        sign.Area!.AnchorMin = sign.Area.AnchorMax = new(along, 1);
        sign.Plate("tip", "tooltip-tip").Sized(40, 26).BottomLeft(100, -22);
        sign.Caption(panel.Hint, 30, align: Align.Center).Node.Stretch(left: 16, right: 16);
        sign.Add<ECdestroyMe>();
        button.RuntimeClick = sign.Add(new OneTimeClick { key = "hint-" + panel.Caption }).Click;
    }
}
