using Hitline.Engine;
using Hitline.Game.Hud;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Settings;

namespace Hitline.Game.Modes;

/// <summary>The HUD of the stone-hop mode: the usual one, stars on the time bar, and a button that starts the ball.</summary>
static class StoneHopHud
{
    /// <summary>Scale of the hand, which has to fit between the stone and the button.</summary>
    const float HandSize = 0.7f;

    public static IRunScreen Build(Node scene, GameController controller)
    {
        var ui = UprightHud.Build(scene, controller);
        SongStars.AddTo(ui.timeBar, controller);
        SoundSwitch.Build(ui.pause.Node.Child("panel")!, SetSoundOn).TopRight(36, 36).Floating();
        var startArea = ui.Node.Box("start").Sized(760, 170).Bottom(Kit.Margin);
        var loading = startArea.Caption("Loading…", 48, Theme.Cream, Align.Center).Node.Stretch();
        var start = startArea.Button("Start", "main", 72, Start, "play").Node.Stretch();
        start.Picture("hand", Atlas.Get("run")["hand"], HandSize).Node.Top(-140).Add<SteeringHint>();
        start.Active = false;
        ((StoneHopLoader)controller.Loader).Ready += () =>
        {
            loading.Active = false;
            start.Active = true;
        };
        controller.CountInStarted += () =>
        {
            startArea.Active = false;
            SetSoundOn(SettingController.HoppingSound);
        };
        return ui;

        void Start() => controller.startGame();

        void SetSoundOn(bool on) => controller.musicController.musicPlayer.IsMuted = !on;
    }
}

/// <summary>Moves a hand from side to side, to show the player how to steer.</summary>
sealed class SteeringHint : Component
{
    const float Amplitude = 210, Speed = 2.4f;

    protected override void OnFrame()
    {
        var x = Screen.Width / 2 + Amplitude * (float)Math.Sin(GameTime.Now * Speed);
        Node.Position = Node.Position with { X = x };
    }
}
