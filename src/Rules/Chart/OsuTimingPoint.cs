namespace Hitline.Rules.Chart;

/// <summary>One timing point of an osu! chart.</summary>
/// <param name="Time">Milliseconds.</param>
/// <param name="BeatLength">Milliseconds a beat; negative on a point that inherits its tempo.</param>
/// <param name="Uninherited">The point sets a tempo of its own.</param>
public readonly record struct OsuTimingPoint(
    int Time, float BeatLength, int Meter, int SampleSet, int SampleIndex, int Volume, bool Uninherited, bool Kiai);
