using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Play;
using Hitline.Game.Settings;
using Hitline.Game.UI;
using Hitline.Rules.Characters;

namespace Hitline.Game.Hud;

/// <summary>The HUD of a run on an upright screen.</summary>
public static class UprightHud
{
    /// <summary>Adds everything that is shown over a run: bars, texts, judgement words, splashes and all panels.</summary>
    public static GameUI Build(Node scene, GameController controller)
    {
        new Node("hit effects", scene).Add(new HitEffects { controller = controller });
        var screen = scene.Canvas("hud", PanelOrders.Hud);
        GameUI ui = null!;
        var cosmetics = SelectedCosmetics.Instance;
        var skin = cosmetics.HealthBarPage;

        var info = screen.Text("info", 30, Theme.Cream); // small enough for every language, so that its size never changes
        info.Outline = 3; // readable in front of the stage
        info.OutlineColor = Theme.Deep;
        info.Node.Sized(890, 118).TopLeft(Kit.Margin, 14);
        var healthBar = HealthBar.Build(screen, skin);
        healthBar.Node.TopLeft(Kit.Margin, 172);
        var timeBar = MusicTimeBar.Build(screen, skin);
        timeBar.Node.TopLeft(Kit.Margin, 247);
        foreach (var part in (Node[])[info.Node, healthBar.Node, timeBar.Node])
            part.Add(new ShowAnimation { showAnimType = ShowAnimType.MOVE_FROM_TOP, maxHeight = 340 });
        ui = new()
        {
            controller = controller,
            textInfo = info,
            healthBar = healthBar,
            HasCustomBar = skin != SelectedCosmetics.DefaultPage,
            timeBar = timeBar,
            fpsCounter = FpsCounter.Build(screen),
            underBars = screen.Box("under bars").TopBar(0, down: 300, margin: Kit.Margin).Column(gap: 14),
            buttonPause = screen.IconButton("pause", "dusk", 96, () => ui.pause.Open()).Node.TopRight(Kit.Margin, 26),
            gButtonSkip = screen.Button("Skip", "dusk", 38, controller.SkipAnimation, "skip")
                .Node.Sized(360, 108).TopRight(Kit.Margin, 890),
            gButtonSkipTutorial = scene.Canvas("lesson", PanelOrders.SkipLesson)
                .Button("Skip tutorial", "dusk", 28, () => ui.SkipTutorial()).Node.Sized(360, 64).Top(294),
            countIn = CountIn.Build(screen, cosmetics.CountDownPage),
        };
        ui.gButtonSkip.Active = ui.gButtonSkipTutorial.Active = false;
        if (controller.Layout.HasRisingNotes) ui.countIn.Node.Bottom(60); // away from the targets
        else ui.countIn.Node.Center(0, -120);

        screen.Add(new PreGameOverController { controller = controller, ui = ui });
        screen.Add(new BannerWatch { Changed = () => controller.Layout.UpdateTapAreaPosition(0) });
        screen.Add(new AdBannerRewardController { controller = controller });

        AddPanels(scene, ui);
        screen.Add(new BackKey { Press = ui.GoBack });
        return screen.Add(ui);
    }

    static void AddPanels(Node scene, GameUI ui)
    {
        var panels = scene.Canvas("panels", PanelOrders.RunPanels);
        ui.GameOverFlow = new(panels, ui);
        var settings = SettingPanel.Build(scene);
        settings.Closed += ui.ApplySetting;
        ui.pause = PauseGameUI.Build(panels, ui, settings);
    }
}
