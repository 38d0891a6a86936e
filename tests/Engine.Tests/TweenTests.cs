using System.Numerics;

namespace Hitline.Engine.Tests;

public class TweenTests : World
{
    readonly Node node;

    public TweenTests() => node = AddToScene(new Node("ball"));

    [Fact]
    public void A_delayed_tween_starts_from_the_value_at_the_end_of_the_delay()
    {
        Tweens.Move(node, new(10, 0), 1).With(Ease.Linear).Delay(1).Then(() => Recorded.Add("there"));
        Frame(0.5);
        node.LocalPosition = new(6, 0);
        Frame(1);
        Assert.Equal(8, node.LocalPosition.X, 4);
        Frame(0.5);
        Assert.Equal(10, node.LocalPosition.X);
        Assert.Equal("there", Take());
    }

    [Fact]
    public void Rotations_take_the_shortest_way_and_back_and_forth_loops_end_at_their_start()
    {
        node.LocalRotation = 350;
        Tweens.Rotate(node, 10, 1).With(Ease.Linear);
        Frame(0.5);
        Assert.Equal(360, node.LocalRotation, 3);

        Tweens.Stop(node);
        foreach (var stops in new[] { false, true })
        {
            var swing = Tweens.Scale(node, 2, 1).With(Ease.Linear).Loop(2, backAndForth: true);
            Frame(0.5);
            Assert.Equal(1.5f, node.LocalScale.X, 4);
            if (stops) swing.Stop(complete: true);
            else Frame(1.5);
            Assert.Equal(1, node.LocalScale.X, 4);
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1e-30f)]
    public void An_endless_tween_without_a_duration_does_not_hang_the_game(float seconds)
    {
        Tweens.Scale(node, 2, seconds).Loop(-1);
        Frame(0.5);
        Assert.Equal(1, node.LocalScale.X);
    }

    [Fact]
    public void Stopping_a_tween_skips_its_callback_unless_it_is_completed()
    {
        Tweens.Number(node, 0, 5, 1, static (n, value) => n.LocalScale = new(value, 1))
            .Tagged("zoom").Then(() => Recorded.Add("zoomed"));
        Tweens.Move(node, Vector2.One, 1).Then(() => Recorded.Add("moved"));
        Tweens.Stop("zoom", complete: true);
        Tweens.Stop(node);
        Frame(2);
        Assert.Equal("zoomed", Take());
        Assert.Equal(5, node.LocalScale.X);
        Assert.Equal(Vector2.Zero, node.LocalPosition);
    }

    [Fact]
    public void Tweens_end_with_their_node_and_a_shake_ends_where_it_started()
    {
        Tweens.Shake(node, Channel.Position, new(1, 1), 0.5f);
        Frame(0.07);
        Assert.NotEqual(Vector2.Zero, node.LocalPosition);
        Frame(0.5);
        Assert.Equal(Vector2.Zero, node.LocalPosition);

        Tweens.After(node, 1, () => Recorded.Add("too late"));
        node.DestroyNow();
        Frame(2);
        Assert.Equal("", Take());
    }

    [Fact]
    public void Real_time_tweens_run_while_game_time_is_stopped()
    {
        GameTime.Scale = 0;
        Tweens.Move(node, Vector2.One, 1).InRealTime();
        Frame(1);
        Assert.Equal(Vector2.One, node.LocalPosition);
    }
}
