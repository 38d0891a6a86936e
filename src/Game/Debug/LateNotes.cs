using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Debug;

/// <summary>Finds notes that never come, as their music ends before them.</summary>
public static class LateNotes
{
    /// <summary>Returns a line for each chart with such notes.</summary>
    public static IEnumerable<string> FindFaults()
    {
        foreach (var song in LevelController.ins.listSong)
        {
            var music = Folder.Content.Find($"MusicData/{song.GetInstrumentalFileName()}.mp3");
            if (music is null || Sound.LengthOf(music) is not { } end) continue;
            foreach (var difficulty in Enum.GetValues<Difficulty>())
            {
                var file = $"Level/{song.GetAudioFileName()}{TextUtils.DifficultySuffix(difficulty)}.json";
                var late = ChartFiles.Open(Folder.Content, file)?.Notes.Count(note => note.start_time > end);
                if (late > 0) yield return $"{file}: notes after the end of the music: {late}";
            }
        }
    }
}
