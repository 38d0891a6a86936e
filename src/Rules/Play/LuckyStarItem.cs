using Hitline.Base;
using Hitline.Rules.Chart;

namespace Hitline.Rules.Play;

/// <summary>A star that falls and changes lanes on its way. A press catches the star when it is near the hit line.</summary>
public sealed class LuckyStarItem : LuckyItem
{
    /// <summary>How close the star must be to the hit line and to the press, in world units.</summary>
    const float CatchDistance = 2;

    /// <summary>How far above the notes' first position the star starts, and how far below their last one it ends.</summary>
    const float SpawnMargin = 4, ExitMargin = 3;

    readonly FallingStarInfo info;
    readonly TempoTimeline? tempo;
    readonly Dice dice;
    readonly Effect fall = new(Buff.None);
    readonly Action changeLane;
    float speed, from, to;
    double leftAtChange;
    int lane;

    /// <param name="tempo">The star changes lanes on the beats of this tempo; null for a star that falls straight.</param>
    public LuckyStarItem(Run run, FallingStarInfo info, TempoTimeline? tempo, Dice dice) : base(run, info) =>
        (this.info, this.tempo, this.dice, changeLane) = (info, tempo, dice, ChangeLane);

    public bool IsFalling => SecondsLeft > 0;

    /// <summary>Seconds until the star is gone. Its position follows from this, and so survives a jump of song time.</summary>
    double SecondsLeft => fall.Until - Run.Now;

    Field Field => Run.Lanes[Side.Player];

    /// <summary>World units above the hit line; below 0 past the line.</summary>
    public float Height => (float)SecondsLeft * speed - Field.Exit - ExitMargin;

    /// <summary>Horizontal position across the lanes, in world units.</summary>
    public float X
    {
        get
        {
            var moved = (float)(leftAtChange - SecondsLeft) * info.speedChangeLane;
            return from + Math.Sign(to - from) * Math.Clamp(moved, 0, Math.Abs(to - from));
        }
    }

    internal void Fall()
    {
        lane = dice.Int(0, Field.LaneX.Length);
        from = to = Field.LaneX[lane];
        speed = Run.Lanes.Speed * info.speedRate;
        Run.Apply(fall, Run.Now + (SpawnMargin + Field.Travel + Field.Exit + ExitMargin) / speed);
        ScheduleLaneChange();
    }

    /// <summary>Catches the star if a press at a horizontal position reaches it. Returns whether it did.</summary>
    internal bool TryCatch(float x)
    {
        if (!IsFalling || Math.Abs(Height) > CatchDistance || Math.Abs(X - x) > CatchDistance) return false;
        Run.Apply(fall, Run.Now);
        Activate();
        return true;
    }

    void ScheduleLaneChange()
    {
        if (info.numBpmChangeLane <= 0 || tempo is null) return;
        var bpm = tempo.BpmAt(Run.Now);
        if (bpm <= 0) return;
        var beat = 60.0 / bpm;
        var first = tempo.StartOfTempo(Run.Now);
        var beatsPassed = Math.Floor((Run.Now - first) / beat + 0.001);
        Run.Schedule(first + (beatsPassed + info.numBpmChangeLane) * beat, changeLane);
    }

    void ChangeLane()
    {
        if (!IsFalling) return;
        var last = Field.LaneX.Length - 1;
        if (lane == 0) lane++;
        else if (lane == last) lane--;
        else lane += dice.Int(0, 2) == 0 ? -1 : 1;
        from = X;
        to = Field.LaneX[lane];
        leftAtChange = SecondsLeft;
        ScheduleLaneChange();
    }
}
