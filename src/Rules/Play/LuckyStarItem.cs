using Hitline.Base;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Play;

/// <summary>A star that falls past the hit line, from lane to lane. A press on the line near it catches it.</summary>
public sealed class LuckyStarItem : LuckyItem
{
    /// <summary>Half the size of what catches it, in world units.</summary>
    const float Reach = 2;

    /// <summary>It comes from above the place where notes appear, and leaves below the place where they leave.</summary>
    const float Above = 4, Below = 3;

    readonly FallingStarInfo info;
    readonly TempoTimeline? tempo;
    readonly Dice dice;
    readonly Effect fall = new(Favour.None);
    readonly Action changeLane;
    float speed, from, to;
    double leftAtChange;
    int lane;

    /// <param name="tempo">On whose beats it changes lanes; without one it falls straight.</param>
    public LuckyStarItem(Run run, FallingStarInfo info, TempoTimeline? tempo, Dice dice) : base(run, info) =>
        (this.info, this.tempo, this.dice, changeLane) = (info, tempo, dice, ChangeLane);

    public bool IsFalling => SecondsLeft > 0;

    /// <summary>Until it is gone. Its place follows from them, so that it goes on from there after a leap.</summary>
    double SecondsLeft => fall.Until - Run.Now;

    Field Field => Run.Lanes[Side.Player];

    /// <summary>World units above the hit line; below 0 it has passed.</summary>
    public float Height => (float)SecondsLeft * speed - Field.Exit - Below;

    /// <summary>Where it is across the lanes.</summary>
    public float X => from + Math.Sign(to - from) * Math.Clamp((float)(leftAtChange - SecondsLeft) * info.speedChangeLane, 0, Math.Abs(to - from));

    internal void Fall()
    {
        lane = dice.Int(0, Field.LaneX.Length);
        from = to = Field.LaneX[lane];
        speed = Run.Lanes.Speed * info.speedRate;
        Run.Apply(fall, Run.Now + (Above + Field.Travel + Field.Exit + Below) / speed);
        AwaitBeat();
    }

    /// <summary>Whether a press on the hit line has caught it.</summary>
    internal bool TryCatch(float x)
    {
        if (!IsFalling || Math.Abs(Height) > Reach || Math.Abs(X - x) > Reach) return false;
        Run.Apply(fall, Run.Now);
        Activate();
        return true;
    }

    void AwaitBeat()
    {
        if (info.numBpmChangeLane <= 0 || tempo?.BpmAt(Run.Now) is not (> 0 and var bpm)) return;
        var (first, beat) = (tempo.StartOfTempo(Run.Now), 60.0 / bpm);
        Run.At(first + (Math.Floor((Run.Now - first) / beat + 0.001) + info.numBpmChangeLane) * beat, changeLane);
    }

    void ChangeLane()
    {
        if (!IsFalling) return;
        var last = Field.LaneX.Length - 1;
        lane += lane == 0 ? 1 : lane == last ? -1 : dice.Int(0, 2) * 2 - 1;
        (from, to, leftAtChange) = (X, Field.LaneX[lane], SecondsLeft);
        AwaitBeat();
    }
}
