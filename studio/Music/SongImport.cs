using Hitline.Base;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Studio.Music.Charts;
using Hitline.Studio.Music.Sound;

namespace Hitline.Studio.Music;

/// <summary>Imports a chart that was made for another game, with the music and samples next to it.</summary>
static class SongImport
{
    const double MaxLoudness = -14;

    /// <param name="difficulties">The difficulties that the chart is for; empty for all.</param>
    /// <returns>The program's exit code.</returns>
    public static int Make(string file, string id, string[] difficulties)
    {
        try
        {
            if (!SongData.IsPlainId(id))
                throw new FormatException($"'{id}' isn't a valid song id; use a plain name like my-song");
            if (File.Exists(MusicStudio.ScoreOf(id)))
                throw new FormatException($"{id} is made from {MusicStudio.ScoreOf(id)}; give the imported song another id");
            var levels = difficulties.Length == 0
                ? Enum.GetValues<Difficulty>()
                : [.. difficulties.Select(Program.ReadDifficulty)];

            var imported = ImportedChart.Open(file);
            var music = TakeMusic(imported, id); // first, so that nothing is written if it is broken
            foreach (var level in levels)
            {
                var chart = imported.NativeFile ?? ChartWriter.Write(imported, level);
                Folder.Content.Write($"Level/{id}{TextUtils.DifficultySuffix(level)}.json", chart);
            }
            Console.WriteLine($"{id}: {imported.Chart.Notes.Count} notes for {string.Join(", ", levels)}; {music}");
            return 0;
        }
        catch (Exception error) when (error is FormatException or ArgumentException or IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"{file}: {error.Message}");
            return 1;
        }
    }

    /// <returns>What was found, as a message for the user.</returns>
    static string TakeMusic(ImportedChart imported, string id)
    {
        if (imported.MusicFile is not { Length: > 0 } path)
            return $"its music is missing: save it as content/MusicData/{id}.mp3, and add \"hasVocal\": false to its entry";
        var music = Encoder.Read(path);
        var late = imported.Chart.Notes.Count(note => note.start_time * Stereo.Rate > music.Length);
        if (late > 0) Log.Warning($"{late} of the notes come after the end of {path}");
        music.Scale(Stereo.Gain(Math.Min(0, MaxLoudness - Loudness.Of(music))));
        if (MixSamples(imported, Path.GetDirectoryName(path)!, music.Length) is not { } samples)
        {
            Encoder.WriteMp3($"{Folder.Content.Root}/MusicData/{id}.mp3", music, 160);
            return "its music has no voices, so its entry needs \"hasVocal\": false";
        }
        Encoder.WriteMp3($"{Folder.Content.Root}/MusicData/{id}_Inst.mp3", music, 160);
        Encoder.WriteMp3($"{Folder.Content.Root}/MusicData/{id}_Voices.mp3", samples, 96);
        return "its samples are used as its voices";
    }

    /// <summary>
    /// Mixes the samples, each at its notes, into a separate track that is muted when the player misses. Returns null if there
    /// are none.
    /// </summary>
    static Stereo? MixSamples(ImportedChart imported, string folder, int length)
    {
        var files = Directory.GetFiles(folder)
            .Where(file => Path.GetExtension(file).ToLowerInvariant() is ".wav" or ".mp3" or ".ogg")
            .ToLookup(file => Path.GetFileNameWithoutExtension(file).ToLowerInvariant());
        var samples = imported.HitSounds.Select(sound => sound.Sample)
            .Distinct()
            .Where(files.Contains)
            .ToDictionary(name => name, name => Encoder.Read(files[name].First()));
        if (samples.Count == 0) return null;
        var track = new Stereo(length);
        foreach (var (time, name) in imported.HitSounds)
        {
            var at = (int)(time * Stereo.Rate);
            if (at >= 0 && at < length && samples.TryGetValue(name, out var sample)) track.Add(sample, at);
        }
        return track;
    }
}
