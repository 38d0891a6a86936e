using System.Numerics;

namespace Hitline.Engine.Tests;

public class AnimatorTests : World
{
    readonly Node singer;
    readonly Animator animator;

    public AnimatorTests()
    {
        singer = AddToScene(new Node("singer"));
        new Node("head", singer);
        var nod = new Track("head", Channel.Position, new(0, Vector2.Zero), new KeyFrame(1, new Vector2(10, 0)));
        var idle = new MotionClip("idle", 1, true, nod)
        {
            Events = [new(0.5f, _ => Recorded.Add("nod"))],
        };
        var sing = new MotionClip("sing", 0.5f, false, new Track("head", Channel.Position, new KeyFrame(0, new Vector2(0, 40))),
            new Track("head", Channel.Scale, new KeyFrame(0, new Vector2(-1, 1))));
        animator = singer.Add(new Animator
        {
            StateMachine = new(
                [new("Idle", idle) { SpeedParameter = "IdleSpeed" }, new("Sing", sing) { Blend = 0.2f }],
                [new(null, "Sing", "sing"), new("Sing", "Idle")]),
        });
    }

    Vector2 Head => singer.Child("head")!.LocalPosition;

    [Fact]
    public void States_change_on_a_trigger_and_at_the_end_of_a_clip()
    {
        animator.Set("IdleSpeed", 2);
        Frame(0.2);
        Assert.Equal(4, Head.X, 3);

        animator.Set("sing");
        animator.Set("unknown");
        Frame(0.03);
        Assert.Equal("Sing", animator.State!.Name);
        Assert.Equal(4, Head.X, 3); // the head flips, so it jumps to the new pose half-way through the blend
        Frame(0.03);
        Assert.Equal(new Vector2(0, 40), Head);

        Frame(0.5);
        Frame(0.01);
        Assert.Equal("Idle", animator.State!.Name);
    }

    [Fact]
    public void A_stopped_animator_keeps_its_pose_and_its_pending_triggers()
    {
        Frame(0.3);
        animator.Speed = 0;
        animator.Set("sing");
        Frame(1);
        Assert.Equal(3, Head.X, 3);
        animator.Speed = 1;
        Frame(0.01);
        Assert.Equal("Sing", animator.State!.Name);
    }

    [Fact]
    public void An_animator_that_hides_its_own_node_does_not_delay_the_next_one()
    {
        var lamps = Enumerable.Range(0, 2).Select(i => AddToScene(new Node($"lamp {i}"))).ToList();
        var off = new MotionClip("off", 1, false, new Track("", Channel.Active, new(0, 1), new KeyFrame(0.5f, 0)));
        foreach (var lamp in lamps) lamp.Add(new Animator { StateMachine = new([new("Off", off)], []) });
        Frame(0.4);
        Assert.All(lamps, lamp => Assert.True(lamp.Active));
        Frame(0.2);
        Assert.All(lamps, lamp => Assert.False(lamp.Active));
    }

    [Fact]
    public void Clip_events_fire_once_per_loop()
    {
        Frame(0.3, times: 10);
        Assert.Equal("nod nod nod", Take());
        Assert.True(animator.Play("Idle", 0.5f));
        Assert.Equal(5, Head.X, 3);
        Assert.False(animator.Play("Dance"));
    }

    [Theory]
    [InlineData(false, "0 1 2 2 2 | 0 1")]
    [InlineData(true, "0 1 2 0 1 | 0 1")]
    public void A_frame_animation_restarts_whenever_it_is_shown(bool loops, string seen)
    {
        var view = singer.Add(new SpriteView());
        var pictures = "012".Select(name => new Sprite($"{name}", Sprite.White.Texture, 0, 0, 1, 1));
        singer.Add(new FrameAnimation { Pictures = [.. pictures], SecondsPerPicture = 0.1f, Loops = loops });
        var row = Watch(5);
        singer.Active = false;
        singer.Active = true;
        Assert.Equal(seen, $"{row} | {Watch(2)}");

        string Watch(int times) => string.Join(' ', Enumerable.Range(0, times).Select(time =>
        {
            Frame(time == 0 ? 0.05 : 0.1);
            return view.Sprite!.Name;
        }));
    }
}
