using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Characters;
using Hitline.Game.Events;
using Hitline.Game.Story;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.App;

/// <summary>Builds the first screen: a stage with characters, the logo and the Start button.</summary>
static class HomeScene
{
    /// <summary>Characters of which one, picked at random, greets the player.</summary>
    static readonly string[] figures = ["rio", "corvan", "vesper"];

    public static void Build(Node scene)
    {
        LevelController.ins.RefreshListSong();
        MenuStage.Build(scene, new()
        {
            myPlayer = new() { character = Dice.Shared.Pick(figures), at = new(0.22f, 0.83f), scale = 1.19f },
            opPlayer = new(),
            companionPlayer = new() { character = "bombo", at = new(-1.45f, 0.83f) },
        }, height: 1099, sings: true);

        var screen = scene.Canvas("screen");
        var controller = scene.Add(new HomeController());
        screen.Box("enter").Stretch(top: 1100).Add(new Button { Click = controller.EnterGame });
        var logo = screen.Logo(down: 206, width: 970);
        logo.Add(new Button { Click = () => Turn(logo) });
        controller.greeting = screen.Box("greeting").Sized(960, 130).Top(1130);
        var greeting = controller.greeting.Caption("Tonight the river sings back.", TextSize.Large, Theme.Mist, Align.Center);
        AddIntro(controller.greeting, greeting.Node.Stretch());
        controller.waiting = screen.Caption("Loading Song Data", TextSize.Large, Theme.Mist, Align.Center)
            .Node.Sized(900, 60).Top(1166);
        controller.waiting.Active = false;
        var start = screen.Button("Start", "main", 76, controller.EnterGame, icon: "play");
        start.Node.Sized(700, 190).Top(1278);
        var key = screen.Plate("key", "").Sized(150, 80).Top(1494);
        key.Get<Image>()!.Sprite = Atlas.Get("logo")["key"];
        key.Caption("Enter", TextSize.Small, Theme.Cream, Align.Center).Node.Stretch(bottom: 10);
        var version = screen.Text("version", 30, Theme.Mist, Align.Center);
        version.Node.Sized(600, 42).Bottom(28);
        controller.version = version;
        BannerView.BuildBar(screen, BannerAds.ForceUpdate, BannerAds.Home).Bottom(120);

        controller.intro = GameIntroController.Build(scene);
        CommonPopup.Build(scene);
        var exitKey = ExitGamePopup.Build(scene);
        var isFree = () => controller.AwaitsPress && BackKey.Top == exitKey; // nothing covers the screen, not even the intro film
        var notice = NoticeContactAdmin.Build(scene, isFree);
        BannerPage.Build(scene, () => isFree() && !notice.IsDue);
    }

    /// <summary>
    /// Shows the intro text line by line, to the beat of the menu music. The greeting is hidden until the text is over.
    /// </summary>
    static void AddIntro(Node parent, Node greeting)
    {
        var intro = parent.Text("intro", TextSize.Medium, Theme.Mist, Align.Center);
        intro.Wraps = intro.PrefersOneLine = true;
        intro.Node.Stretch();
        intro.Node.Add(new LogicTrigger
        {
            OnEnableEvent = () => greeting.Active = false,
            OnDisableEvent = () => greeting.Active = true,
        });
        intro.Node.Add(new ObjectEnableController { defaultVariableName = nameof(GameConfig.ENABLE_INTRO_TEXT) });
        intro.Node.Add(new SetUITextFromFile { uiText = intro, textFile = "texts/intro.txt", bpm = Tune.Menu.Bpm });
    }

    // Always ends upright, however often the logo is pressed while it turns, so that the name stays readable.
    static void Turn(Node logo)
    {
        Tweens.Stop(logo);
        logo.LocalRotation %= 360;
        Tweens.Start(logo, Channel.Rotation, new(360, 0, 0, 0), 0.9f).With(Ease.OutBack);
    }
}
