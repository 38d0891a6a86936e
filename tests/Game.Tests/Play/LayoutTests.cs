using System.Numerics;
using Hitline.Engine;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Tests;

public sealed class LayoutTests : RunTest
{
    [Fact]
    public void Rising_notes_move_up_to_a_hit_line_below_the_waterline()
    {
        Play("pay-the-crow", GameMode.FreePlayNoteUp);
        var (layout, run) = (Game.Layout, Game.CurrentRun);
        Assert.InRange(layout.HitLineY, -2, layout.WaterLine - 1);
        Assert.True(layout.PositionOf(Side.Player, 0, layout.FieldOf(Side.Player).Travel).Y < -5);
        RunUntil(() => run.Lanes.InPlay.Count > 0);
        var note = run.Lanes.InPlay[0];
        var before = Game.LaneFeedback!.BoxOf(note)!.boxPosition.Y;
        Run(0.2);
        Assert.Equal(before + 0.2 * run.Lanes.Speed, Game.LaneFeedback!.BoxOf(note)!.boxPosition.Y, 0.2);
    }

    [Theory]
    [InlineData(GameMode.FreePlay, 1)]
    [InlineData(GameMode.FreePlayNoteUp, 1)]
    [InlineData(GameMode.FreePlayLandscape, 1)]
    [InlineData(GameMode.FreePlayLandscape, 2)]
    [InlineData(GameMode.FreePlayLandscape, 3)]
    [InlineData(GameMode.FreePlayNoteUpLandscape, 1)]
    [InlineData(GameMode.FreePlayNoteUpLandscape, 2)]
    [InlineData(GameMode.FreePlayNoteUpLandscape, 3)]
    [InlineData(GameMode.FreePlayNoteUpLandscape, 1, 0)]
    [InlineData(GameMode.TwoRumbler, 1)]
    public void Touches_and_keys_hit_the_notes_of_their_lane_in_every_layout(GameMode mode, int arrangement, int line = 1)
    {
        SettingController.TapAreaPositionSetting.Value = line;
        LevelController.ins.tapAreaControlMode = arrangement;
        LevelController.ins.runSeed = 1;
        Play("pay-the-crow", mode);
        var run = Game.CurrentRun;
        for (var hits = 0; hits < 8; hits++)
        {
            Note? next = null;
            RunUntil(() =>
            {
                next = run.Lanes.InPlay.FirstOrDefault(note => note is { Side: Side.Player, State: NoteState.Coming });
                return next is not null && next.Start - run.Now < 0.03;
            });
            var position = Game.mainCamera.WorldToScreen(Game.Layout.PositionOf(Side.Player, next!.Lane, 0));
            var key = new[] { Key.D, Key.F, Key.J, Key.K }[next.Lane];
            foreach (var phase in (TouchPhase[])[TouchPhase.Began, TouchPhase.Ended])
            {
                if (hits % 2 == 0) Input.ReportTouch(1, position, phase, Base.Clock.Seconds);
                else Input.ReportKey(key, phase == TouchPhase.Began, Base.Clock.Seconds);
                Run();
            }
            Assert.Equal((true, JudgementKind.PERFECT), (next.IsTouched, next.Judgement));
        }
    }

    [Fact]
    public void A_touch_on_a_stage_object_does_not_reach_the_notes_behind_it()
    {
        Play("pay-the-crow");
        var thing = new Node("bell", Game.mapData.Node) { LocalPosition = new(0, -1) }.Sized(2, 2);
        Game.Layout.PushObjectPreventTouchDown(thing);
        var presses = 0;
        Game.RunEventRaised += runEvent => presses += runEvent.Type is RunEventType.FreeTap or RunEventType.WrongTap ? 1 : 0;
        Tap(new(0.5f, -1));
        Assert.Equal(0, presses);
        Tap(new(2, -1));
        Assert.Equal(1, presses);
        thing.Active = false;
        Tap(new(0.5f, -1));
        Assert.Equal(2, presses);

        void Tap(Vector2 at)
        {
            foreach (var phase in (TouchPhase[])[TouchPhase.Began, TouchPhase.Ended])
                Input.ReportTouch(1, Game.mainCamera.WorldToScreen(at), phase, Base.Clock.Seconds);
            Run();
        }
    }

    [Fact]
    public void Stages_can_replace_the_hit_line_targets_and_reduce_health()
    {
        Play("pay-the-crow");
        var idle = TapArea.Node.Child("left/idle")!.Get<SpriteView>()!;
        var before = idle.Sprite;
        Game.LaneFeedback!.ChangeTapArea("notes-arrows");
        Assert.Same(Atlas.Get("notes-arrows")["receptor-left"], idle.Sprite);
        Game.LaneFeedback!.ChangeTapArea("");
        Assert.Same(before, idle.Sprite);

        var health = Game.CurrentRun.Health;
        Game.DecreaseHP(3, 0);
        Game.CurrentRun.Apply(new Effect(Buff.NoDamage));
        Game.DecreaseHP(3, 0);
        Assert.Equal(health.Max / 2 - 3, health.Current);
    }

    [Theory]
    [InlineData(GameMode.FreePlay, 0, false)]
    [InlineData(GameMode.FreePlay, 1, true)]
    [InlineData(GameMode.FreePlayNoteUp, 0, true)] // there the line is at the other end
    public void Stage_corners_are_hidden_where_they_would_cover_a_low_hit_line(GameMode mode, int line, bool areSeen)
    {
        SettingController.TapAreaPositionSetting.Value = 1 - line;
        Play("pay-the-crow", mode);
        SettingController.TapAreaPositionSetting.Value = line;
        Game.Layout.UpdateTapAreaPosition(0);
        Assert.Equal(areSeen, Game.mapData.Node.Child("corner-left/picture")!.Get<SpriteView>()!.Enabled);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void On_a_wide_screen_both_singers_stand_above_their_own_lanes(bool singsOpponent)
    {
        AdjustChoice = choice => choice with { isSwapCharacter = singsOpponent };
        OpenSong("round-the-wick", GameMode.FreePlayLandscape);
        var (stage, candle) = (Game.mapData, Game.mapData.Node.Child("candle")?.Position.X);
        Assert.Equal(Game.Layout.FieldOf(Side.Player).LaneX[0] > 0,
            stage.myPlayer!.Node.Position.X > stage.opPlayer!.Node.Position.X);
        Assert.Equal(singsOpponent, candle < 0); // the candle stands beside rio
        Assert.Equal(!singsOpponent, Game.musicController.musicPlayer.IsMirrored); // voices come from where the singers stand
    }

    [Fact]
    public void The_stage_fills_a_wide_screen()
    {
        Play("pay-the-crow", GameMode.FreePlayLandscape);
        var (stage, edge) = (Game.mapData.Node, Game.mapCamera.ScreenToWorld(Screen.Size));
        Assert.True(Game.mapData.Backdrop.HalfWidth > edge.X);
        var corner = Game.mainCamera.WorldToScreen(stage.Child("corner-left")!.Position);
        Assert.True(corner.Length() < 3, $"{corner}");
    }
}
