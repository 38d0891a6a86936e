using System.Collections;

namespace Hitline.Engine.Tests;

public class TaskTests : World
{
    readonly Component owner;

    public TaskTests() => owner = AddToScene(new Node("owner")).Add<Blank>();

    [Fact]
    public void A_coroutine_starts_at_once_and_resumes_at_the_right_time_after_each_kind_of_wait()
    {
        owner.Run(Task());
        Assert.Equal("begun", Take());
        Frame(0.01);
        Assert.Equal("frame", Take());
        Frame(0.02);
        Assert.Equal("fixed drawn", Take());
        Frame(0.04);
        Assert.Equal("", Take());
        Frame(0.07);
        Assert.Equal("waited inner done", Take());

        IEnumerator Task()
        {
            Recorded.Add("begun");
            yield return null;
            Recorded.Add("frame");
            yield return Wait.ForFixedStep;
            Recorded.Add("fixed");
            yield return Wait.ForFrameEnd;
            Recorded.Add("drawn");
            yield return Wait.For(0.1f);
            Recorded.Add("waited");
            yield return Inner();
            Recorded.Add("done");
        }

        IEnumerator Inner()
        {
            Recorded.Add("inner");
            yield break;
        }
    }

    [Theory]
    [InlineData("stopped")]
    [InlineData("hidden")]
    [InlineData("destroyed")]
    [InlineData("failed")]
    public void A_coroutine_that_ends_early_runs_the_finally_blocks_of_all_nested_coroutines(string how)
    {
        var task = owner.Run(Outer());
        if (how == "stopped") task.Stop();
        if (how == "hidden") owner.Node.Active = false;
        if (how == "destroyed") owner.Node.DestroyNow();
        Frame(times: 2);
        Assert.True(task.IsDone);
        Assert.Equal("inner-released outer-released", Take());

        IEnumerator Outer()
        {
            try
            {
                yield return Inner();
                Recorded.Add("went on");
            }
            finally
            {
                Recorded.Add("outer-released");
            }
        }

        IEnumerator Inner()
        {
            try
            {
                yield return null;
                throw new InvalidOperationException("on purpose");
            }
            finally
            {
                Recorded.Add("inner-released");
            }
        }
    }

    [Fact]
    public void A_coroutine_that_hides_its_own_node_ends_at_its_next_yield()
    {
        owner.Run(Close());
        Frame(times: 2);
        Assert.Equal("released", Take());

        IEnumerator Close()
        {
            try
            {
                owner.Node.Active = false;
                yield return null;
                Recorded.Add("went on");
            }
            finally
            {
                Recorded.Add("released");
            }
        }
    }

    [Fact]
    public void Waits_do_not_elapse_while_game_time_is_stopped()
    {
        owner.Run(Task());
        GameTime.Scale = 0;
        Frame(1, times: 3);
        Assert.Equal("", Take());
        GameTime.Scale = 1;
        Frame(0.5, times: 2);
        Assert.Equal("done", Take());

        IEnumerator Task()
        {
            yield return Wait.For(0.9f);
            Recorded.Add("done");
        }
    }
}
