using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Play;
using Hitline.Game.Settings;
using Hitline.Game.UI;
using Hitline.Rules.Characters;

namespace Hitline.Game.Hud;

/// <summary>Describes what lies over a song on an upright screen.</summary>
public static class UprightHud
{

    /// <summary>Gives a run everything that lies over it: bars, texts, judgement words, splashes and all panels.</summary>
    public static GameUI Place(Node scene, GameController controller)
    {
        new Node("hit effects", scene).Add(new HitEffects { controller = controller });
        var screen = scene.Canvas("hud", PanelOrders.Hud);
        var ui = new GameUI { controller = controller };
        screen.Add(new PreGameOverController { controller = controller, ui = ui });
        var cosmetics = SelectedCosmetics.Instance;
        var skin = cosmetics.HealthBarPage;

        ui.textInfo = screen.Line("info", 30, Look.Cream); // fits in every language, so that it never changes its size
        (ui.textInfo.Outline, ui.textInfo.OutlineColor) = (3, Look.Deep); // it lies on the stage
        ui.textInfo.Node.Sized(890, 118).TopLeft(36, 14);
        ui.healthBar = HealthBar.Build(screen, skin);
        ui.healthBar.Node.TopLeft(36, 172);
        ui.HasChosenBar = skin != SelectedCosmetics.UsualPage;
        ui.timeBar = MusicTimeBar.Build(screen, skin);
        ui.timeBar.Node.TopLeft(36, 247);
        foreach (var part in (Node[])[ui.textInfo.Node, ui.healthBar.Node, ui.timeBar.Node])
            part.Add(new ShowAnimation { showAnimType = ShowAnimType.MOVE_FROM_TOP, maxHeight = 340 });
        ui.fpsCounter = FpsCounter.Build(screen);
        ui.underBars = screen.Box("under bars").TopBar(0, down: 300, margin: 36).Column(gap: 14);

        var pauseButton = screen.IconButton("pause", "dusk", 96, () => ui.pause.Open());
        ui.buttonPause = pauseButton.Node.TopRight(36, 26);
        ui.gButtonSkip = screen.Button("Skip", "dusk", 38, controller.SkipAnimation, "skip").Node.Sized(360, 108).TopRight(36, 890);
        ui.gButtonSkipTutorial = scene.Canvas("lesson", PanelOrders.SkipLesson).Button("Skip tutorial", "dusk", 28, ui.SkipTutorial).Node.Sized(360, 64).Top(294);
        ui.gButtonSkip.Active = ui.gButtonSkipTutorial.Active = false;
        ui.countIn = CountIn.Build(screen, cosmetics.CountDownPage);
        if (controller.Layout.Rises) ui.countIn.Node.Bottom(60); // away from the targets
        else ui.countIn.Node.Center(0, -120);

        screen.Add(new BannerWatch { Changed = () => controller.Layout.UpdateTapAreaPosition(0) });
        screen.Add(new AdBannerRewardController { controller = controller });

        PlacePanels(scene, ui);
        screen.Add(new BackKey { Press = ui.GoBack });
        return screen.Add(ui);
    }

    static void PlacePanels(Node scene, GameUI ui)
    {
        var panels = scene.Canvas("panels", PanelOrders.RunPanels);
        ui.loss = LossScenery.Build(panels, ui);
        ui.gGameOver = GameOverController.Build(panels, ui);
        ui.gReplayScreen = ReplayGame.Build(panels, ui);
        var settings = SettingPanel.Place(scene);
        settings.Closed += ui.ApplySetting;
        ui.pause = PauseGameUI.Build(panels, ui, settings);
    }
}
