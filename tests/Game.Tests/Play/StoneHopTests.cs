using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;

namespace Hitline.Game.Tests;

/// <summary>Plays stone hop in its scene.</summary>
public sealed class StoneHopTests : RunTest
{
    StoneHopCourse Road => (StoneHopCourse)Game.CurrentRun.Course;

    void Start(string song = "pay-the-crow")
    {
        OpenSong(song, GameMode.SkywayFreePlay);
        RunUntil(() => Scenes.FindAll<Button>().Any(button => button.Node.Name == "Start"), 5);
        Run(3);
        Assert.Equal(0, Game.CurrentRun.Now);
        Tap(Button("Start"));
        RunUntil(() => Game.isPlaying, 5);
    }

    void Point(Vector2 at, TouchPhase phase = TouchPhase.Hovered)
    {
        Input.ReportTouch(Touch.Mouse, at, phase, Base.Clock.Seconds);
        Run(0.3);
    }

    float Shown => Game.mainCamera.WorldToScreen(Game.Layout.PositionOf(Side.Player, 0, 0)).X;

    [Fact]
    public void The_ball_starts_with_a_button_and_follows_the_mouse()
    {
        Start();
        Point(new(300, 500));
        Assert.Equal(300, Shown, 2f);
        Point(new(700, 100));
        Point(new(700, 100), TouchPhase.Began);
        Point(new(760, 100), TouchPhase.Moved);
        Point(new(760, 100), TouchPhase.Ended);
        Assert.Equal(760, Shown, 2f);
        SettingController.PlayerSensitivity.Value = 2 * 2.7f;
        Game.ApplySettings(); // those about lanes have no effect here
        Point(new(600, 100));
        Assert.Equal(660, Shown, 2f);
    }

    [Fact]
    public void A_finger_moves_the_ball_relative_to_its_current_position()
    {
        Start();
        SettingController.PlayerSensitivity.Value = 1;
        Point(new(300, 500));
        (float X, TouchPhase Phase)[] swipe = [(800, TouchPhase.Began), (900, TouchPhase.Moved), (900, TouchPhase.Ended)];
        foreach (var (x, phase) in swipe)
        {
            Input.ReportTouch(3, new(x, 400), phase, Base.Clock.Seconds);
            Run(0.3);
        }
        // The mouse keeps at least a part of the default sensitivity, so that it can reach the edges
        Assert.Equal(540 - 240 * 0.8f + 100, Shown, 2f);
    }

    [Theory]
    [InlineData(Key.Right, 2)]
    [InlineData(Key.Left, -2)]
    [InlineData(Key.F, -2)]
    [InlineData(Key.K, 4)]
    [InlineData(Key.Up, 0)]
    public void Keys_steer_the_ball_without_moving_the_key_focus(Key key, float expected)
    {
        Start();
        Press(key);
        Run(0.3);
        Assert.Equal((expected, null), (MathF.Round((float)Road.BallX, 2), UI.KeyFocus.Focused));
        Press(Key.Escape);
        Press(Key.Down);
        Assert.NotNull(UI.KeyFocus.Focused); // in the menu, keys mark buttons
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // not at all
    public void The_road_flashes_at_most_three_times_a_second_and_never_if_flashes_are_disabled(bool isAllowed)
    {
        SettingController.isFlashLightEnable.Value = isAllowed;
        Start();
        Game.CurrentRun.Apply(new Effect(Buff.NoDamage));
        var flashes = new List<double>();
        for (var (time, wasLit) = (0.0, false); time < 15; time += 1 / 60.0)
        {
            var next = Road.Platforms[Road.At + 1];
            var away = next.XAt(next.Time) > 0 ? 0 : Engine.Screen.Width;
            Input.ReportTouch(Touch.Mouse, new(away, 500), TouchPhase.Hovered, Base.Clock.Seconds);
            Run();
            var isLit = IsRoadLit();
            if (isLit && !wasLit) flashes.Add(time);
            wasLit = isLit;
        }
        Assert.Equal(isAllowed, flashes.Count > 9);
        Assert.All(flashes.Skip(3).Zip(flashes), pair => Assert.True(pair.First - pair.Second > 1));
    }

    /// <summary>Whether a red stripe covers the road and is more than half opaque.</summary>
    static bool IsRoadLit()
    {
        var list = new DrawList();
        Loop.Draw(list);
        for (var i = 0; i < list.QuadCount; i++)
        {
            var (left, right) = (list.Vertices[4 * i], list.Vertices[4 * i + 3]);
            var (red, blue, alpha) = (left.Rgba & 255, left.Rgba >> 16 & 255, left.Rgba >> 24);
            if (right.X - left.X > Engine.Screen.Width * 0.6f && red > 127 && red + 1 >= alpha && blue < red / 2) return true;
        }
        return false;
    }

    [Fact]
    public void The_ball_continues_from_its_last_platform_after_a_pause_or_a_loss()
    {
        Start();
        Game.AutoPlay();
        RunUntil(() => Game.combo == 3);
        Run(0.1);
        Press(Key.Escape);
        Assert.Equal((Road.Platforms[Road.At].Time, 0), (Game.CurrentRun.Now, Road.HopProgress));
        Press(Key.Escape);
        RunUntil(() => Game.combo == 5);
        LoseAllHealth();
        RunUntil(() => Ui.GameOverFlow.gGameOver.Node.Active, 10);
        var index = Road.At;
        Ui.GameOverFlow.Revive(half: false);
        Assert.Equal(Road.Platforms[index].Time, Game.CurrentRun.Now);
        RunUntil(() => Game.combo == 7);
        Assert.Equal(0, Game.missCount);
    }

    [Theory]
    [InlineData("pay-the-crow")]
    [InlineData("sideways")] // its singers have voices of their own
    public void Singers_are_silent_while_the_music_is_switched_off(string song)
    {
        SettingController.HoppingSound.Value = false;
        AudioManager2.Instance.EffectOn(false);
        Start(song);
        Game.AutoPlay();
        List<float> heard = [];
        AudioTest.Record(heard);
        Run(12);
        Assert.Equal(0, heard.Max(Math.Abs));
    }

    [Fact]
    public void Stone_hop_has_its_own_music_switch_and_leaving_it_opens_its_song_list()
    {
        Start();
        Ui.pause.Open();
        Run();
        Tap(Button("sound-on"));
        Assert.True(Game.musicController.musicPlayer.IsMuted);
        Assert.Equal(0, Game.musicController.musicPlayer.GetAudioSource().Volume);
        Ui.pause.Exit();
        RunUntil(() => Scenes.Active == SceneNames.SCENE_LEVEL_SELECT_SKYWAY, 5);
        Run(0.5);
        Tap(Button("sound-on"));
        Assert.True(SettingController.HoppingSound);
    }
}
