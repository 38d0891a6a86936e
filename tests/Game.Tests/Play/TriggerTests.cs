using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Events;
using Hitline.Rules.Chart;
using Hitline.Rules.Play;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class TriggerTests : GameTest
{
    static Animator Lamp() => Place("lamp").Add(new Animator
    {
        Motions = new([new("dark", new("dark", 1, false)), new("lit", new("lit", 1, false))], [new(null, "lit", "flash"), new("lit", "dark")]),
    });

    [Theory]
    [InlineData(true, "lit")]
    [InlineData(false, "dark")]
    public void Lights_flash_on_the_beat_if_the_player_allows_it(bool allowed, string state)
    {
        SettingController.isFlashLightEnable.Value = allowed;
        var lamp = Lamp();
        var tick = Place().Add(new AnimationTick { animators = [lamp, Place().Add(new Animator())], triggerName = "flash" });
        var clock = Place("clock").Add(new BPMTick());
        clock.Follow(60, TempoTimeline.None, () => GameTime.InScene);
        clock.Add(tick.Node);
        Run(1.2);
        Assert.Equal(state, lamp.State!.Name);
    }

    [Theory]
    [InlineData(0, 4)]
    [InlineData(2, 2)]
    [InlineData(9, 4)]
    public void Some_or_all_clips_play_from_their_start(int random, int expected)
    {
        List<Animator> lamps = [Lamp(), Lamp(), Lamp(), Lamp()];
        var trigger = Place().Add(new AnimationClipTrigger { animations = lamps, numAnimationRandom = random });
        Run(0.5);
        trigger.Trigger();
        Assert.Equal(expected, lamps.Count(lamp => lamp.Time == 0));
    }
}
