using System.Globalization;

namespace Hitline.Rules.Chart;

/// <summary>A span of song time between two changes of tempo, with the steps (quarter beats) and beats at its ends.</summary>
public sealed class BPMInfo(float startTime, float endTime, int fromBpm, int toBpm)
{
    /// <summary>A count or time that no song reaches. Stands for an open end.</summary>
    public const int OpenEnd = 999999;

    public float startTime = startTime;
    public float endTime = endTime;
    public int fromBpm = fromBpm;
    public int toBpm = toBpm;
    public int curStepAtStartTime;
    public int curBeatAtStartTime;
    public int curStepAtEndTime;
    public int curBeatAtEndTime;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"BPMInfo: startTime = {startTime}, endTime = {endTime}, fromBpm = {fromBpm}, toBpm = {toBpm}, "
        + $"curStepAtStartTime = {curStepAtStartTime}, curBeatAtStartTime = {curBeatAtStartTime}, "
        + $"curStepAtEndTime = {curStepAtEndTime}, curBeatAtEndTime = {curBeatAtEndTime}");
}
