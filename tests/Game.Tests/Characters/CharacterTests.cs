using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;

namespace Hitline.Game.Tests;

public class CharacterTests : GameTest
{
    readonly PuppetRecord drawn = ContentFile.Read<PuppetRecord>(PuppetRecord.FileOf("rio"))!;

    static Character Enter(string id = "rio")
    {
        var character = Cast.Build(id).Get<Character>()!;
        character.Node.SetParent(Scenes.Root);
        return character;
    }

    static BPMTick EnterSong(int bpm)
    {
        var clock = NewNode("clock").Add(new BPMTick());
        var start = GameTime.Now;
        clock.Follow(bpm, TempoTimeline.None, () => GameTime.Now - start);
        return clock;
    }

    void AssertPose(string pose, Character character)
    {
        foreach (var part in drawn.parts)
        {
            var node = character.Node.FindAll<SpriteView>(withHidden: true)
                .Select(view => view.Node)
                .FirstOrDefault(node => node.Name == part.name);
            if (node is null) continue;
            if (part.face) Assert.Equal(drawn.poses[pose].faces.Contains(part.name), node.Active);
            else Assert.Equal(drawn.poses[pose].TransformOf(part.name).turn, node.LocalRotation, 0.1f);
        }
    }

    [Theory]
    [InlineData(0, "left", "right"), InlineData(1, "down", "down"), InlineData(2, "up", "up")]
    [InlineData(3, "right", "left"), InlineData(6, "up", "up")]
    public void Every_lane_has_its_pose_and_mirrored_singers_still_point_to_the_lane(int lane, string pose, string mirrored)
    {
        var rio = Enter();
        foreach (var (side, expected) in new[] { (CharacterType.Player, pose), (CharacterType.Opponent, mirrored) })
        {
            rio.SetSwapDirection(side);
            rio.Sing(lane);
            Run(0.1);
            AssertPose(expected, rio);
            rio.SingLongStart(lane);
            Run(0.1);
            AssertPose("hold-" + expected, rio);
            rio.MissNote(lane);
            Run(0.1);
            AssertPose("miss", rio);
        }
    }

    [Fact]
    public void A_singing_pose_ends_after_one_beat_of_the_current_tempo()
    {
        var rio = Enter();
        foreach (var (bpm, seconds) in new[] { (60, 1.0), (240, 0.25) })
        {
            rio.ApplyTempo(bpm);
            rio.Sing(1);
            Run(0.08 + seconds * 0.8);
            Assert.NotEqual(0, rio.Node.Child("body/head")!.LocalRotation, 0.1f);
            Run(seconds * 0.3);
            AssertPose("idle", rio);
        }
    }

    [Fact]
    public void A_beat_does_not_interrupt_a_singing_pose()
    {
        var rio = Enter();
        var clock = EnterSong(120);
        clock.Add(rio.Node);
        Run(0.45);
        rio.Sing(1);
        Run(0.1); // a beat has passed
        AssertPose("down", rio);
        rio.SingLongStart(2);
        Run(2);
        AssertPose("hold-up", rio);
        rio.SingLongEnd(2);
        Run(1.4);
        AssertPose("idle", rio);
    }

    [Fact]
    public void A_held_pose_pulses_with_the_song_and_is_still_without_one()
    {
        var body = Enter().Node.Child("body")!;
        var rio = body.Parent!.Get<Character>()!;
        rio.SingLongStart(1);
        Run(1);
        Assert.Equal(0, Swells());

        EnterSong(60);
        Assert.InRange(Swells(), 2, 3); // one every third of a beat

        int Swells()
        {
            var (count, before, grows) = (0, body.LocalScale.X, false);
            for (var frame = 0; frame < 60; frame++, before = body.LocalScale.X)
            {
                Run();
                if (body.LocalScale.X > before && !grows) count++;
                grows = body.LocalScale.X > before;
            }
            return count;
        }
    }

    [Fact]
    public void A_miss_tints_the_singer_for_one_beat()
    {
        var rio = Enter();
        rio.ApplyTempo(60);
        rio.MissNote(0);
        var head = rio.Node.Child("body/head/head-art")!.Get<SpriteView>()!;
        Assert.Equal(rio.Record.colorChangeWhenMiss, head.Color);
        Run(1.1);
        Assert.Equal(Color.White, head.Color);
    }

    [Fact]
    public void Dancers_keep_alternating_their_steps_when_the_tempo_changes()
    {
        MotionState State(string name) => new(name, new(name, 1, false)) { SpeedParameter = "IdleSpeed" };
        var animator = new Animator { StateMachine = new([State("Idle"), State("danceLeft"), State("danceRight")], []) };
        var node = NewNode();
        node.Add(animator);
        var dancer = node.Add(new Character { animator = animator, Record = new() { danceEveryNumBeats = 2 } });
        var danced = "";
        foreach (var bpm in new[] { 120, 90, 0, 150, 120 })
        {
            dancer.Idle(bpm);
            danced += animator.State!.Name[5];
            if (bpm > 0) Assert.Equal(bpm / 60f, animator.StateSpeed);
        }
        Assert.Equal("RLRLR", danced);

        EnterSong(60).Add(node);
        danced = "";
        for (var beat = 0; beat < 4; beat++, Run(0.9))
        {
            Run(0.1);
            danced += animator.State!.Name[5];
        }
        Assert.Equal("LRLR", danced); // also with a dance on every beat
    }

    [Fact]
    public void Characters_sing_again_only_after_the_latest_named_animation_has_ended()
    {
        var rio = Enter();
        rio.ApplyTempo(60);
        rio.PlayAnimationByName("SingLongStart2");
        Run(0.8);
        rio.PlayAnimationByName("LongStart1"); // plays the first state whose name contains this
        Run(0.8);
        rio.Sing(0);
        Run(0.1);
        AssertPose("hold-down", rio);
        Run(0.2);
        rio.Sing(0);
        Run(0.1);
        AssertPose("left", rio);
    }

    [Fact]
    public void A_characters_icons_do_not_include_those_of_a_similarly_named_character()
    {
        var page = Folder.Content.ReadText("art/portraits.json")!;
        Write("art/portraits.json", page.Replace("\"rio\":", "\"rio2\": { \"x\": 3, \"y\": 3, \"w\": 9, \"h\": 9 }, \"rio\":"));
        var rio = Enter();
        Assert.Equal((1, 3), (rio.icon.Length, rio.iconDie.Length));
    }

    [Fact]
    public void Slow_characters_move_on_every_second_beat_during_a_song()
    {
        var mosslin = Enter("mosslin");
        var moves = new List<int>();
        for (var beat = 0; beat < 2; beat++) mosslin.Tick(60); // without a song, it moves on every beat
        var clock = EnterSong(60);
        clock.Add(mosslin.Node);
        for (var beat = 0; beat < 4; beat++)
        {
            Run(0.1);
            if (mosslin.Node.Child("body/lid")!.LocalRotation > 3) moves.Add(beat);
            Run(0.9);
        }
        Assert.Equal([0, 2], moves);
    }

    [Theory]
    [InlineData(" GF ", CharacterType.Companion), InlineData("Companion", CharacterType.Companion)]
    [InlineData("DAD", CharacterType.Opponent), InlineData(" 1", CharacterType.Opponent)]
    [InlineData("5", (CharacterType)5)]
    [InlineData("bf", CharacterType.Player), InlineData("", CharacterType.Player)]
    public void Events_name_characters_by_word_or_number(string text, CharacterType expected) =>
        Assert.Equal(expected, Character.GetCharacterType(text));
}
