namespace Hitline.Rules.Play;

/// <summary>A platform on the road, where the ball lands at the time of a note. Some platforms swing from side to side.</summary>
/// <param name="Note">The note on which the ball lands here; null before the first note and after the last.</param>
/// <param name="Lane">Index in <see cref="LaneX"/>.</param>
/// <param name="Swing">Speed of the swing in radians per second; 0 for a platform that stands still.</param>
/// <param name="Phase">Phase of the swing at the start of the song, in radians.</param>
public sealed record Platform(double Time, Note? Note, int Lane, double Swing = 0, double Phase = 0)
{
    public const int Middle = 2;
    const double SwingWidth = 3;

    /// <summary>Centres of the lanes, in road units from the middle of the road.</summary>
    public static readonly float[] LaneX = [-4, -2, 0, 2, 4];
    public const float LaneWidth = 2;

    public bool IsMoving => Swing != 0;

    public double XAt(double time) => IsMoving ? -SwingWidth * Math.Cos(time * Swing + Phase) : LaneX[Lane];
}
