namespace Hitline.Engine;

enum OrderKind : byte { Clip, Play, Pause, Stop, Seek, Loop, Volume, Pitch, Mirror, OneShot, Suspend, Resume }

/// <summary>
/// What the game asks of the mixer. The orders of one frame are taken over together, so that all sounds started in it
/// begin on the same sample. <paramref name="Number"/> counts the orders of a source that move its position.
/// </summary>
readonly record struct Order(
    OrderKind Kind, Strip? Strip = null, double Value = 0, int Number = 0, Sound? Sound = null, Voice? Voice = null);

/// <summary>What the mixer tells the game: from output frame <paramref name="Frame"/> on, a voice moves like this.</summary>
readonly record struct Movement(
    Voice? Voice, double Frame, double Position, double Speed, bool Loops, bool Ended, int Number);
