namespace Hitline.Rules.Play;

/// <summary>A place on the road where the ball comes down while a note sounds. Some swing from side to side.</summary>
/// <param name="Note">None for the first one and for those after the last note.</param>
/// <param name="Lane">One of <see cref="LaneX"/>.</param>
/// <param name="Swing">Radians a second; 0 when it stands still.</param>
/// <param name="Phase">Radians at the start of the song.</param>
public sealed record Platform(double Time, Note? Note, int Lane, double Swing = 0, double Phase = 0)
{
    public const int Middle = 2;
    const double SwingWidth = 3;

    /// <summary>Road units from the middle of the road.</summary>
    public static readonly float[] LaneX = [-4, -2, 0, 2, 4];
    public const float LaneWidth = 2;

    public bool IsMoving => Swing != 0;

    public double XAt(double time) => IsMoving ? -SwingWidth * Math.Cos(time * Swing + Phase) : LaneX[Lane];
}
