namespace Hitline.Engine;

enum CommandKind : byte { Clip, Play, Pause, Stop, Seek, Loop, Volume, Pitch, Mirror, OneShot, Suspend, Resume }

/// <summary>
/// A request from the game to the mixer. All commands of one frame are carried out together, so that all sounds started in it
/// begin on the same sample. <paramref name="Sequence"/> counts the commands of a source that affect its position.
/// </summary>
readonly record struct MixerCommand(
    CommandKind Kind, MixerChannel? Channel = null, double Value = 0, int Sequence = 0, Sound? Sound = null, Voice? Voice = null);

/// <summary>A report from the mixer to the game: how a voice moves from the output frame <paramref name="Frame"/> on.</summary>
readonly record struct PlaybackState(
    Voice? Voice, double Frame, double Position, double Speed, bool Loops, bool Ended, int Sequence);
