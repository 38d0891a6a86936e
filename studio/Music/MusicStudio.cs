using System.Diagnostics;
using Hitline.Studio.Music.Charts;
using Hitline.Studio.Music.Score;
using Hitline.Studio.Music.Sound;

namespace Hitline.Studio.Music;

/// <summary>Renders the scores: songs with their charts, menu music and short sounds.</summary>
public static class MusicStudio
{
    const string Scores = "studio/scores", ShortSoundsFile = "sounds";

    /// <returns>The program's exit code.</returns>
    public static int Make(string[] names)
    {
        foreach (var folder in (string[])["Audio", "Level", "MusicData"]) Directory.CreateDirectory($"content/{folder}");
        var files = Directory.GetFiles(Scores, "*.txt").Order().ToDictionary(file => Path.GetFileNameWithoutExtension(file));
        if (names.FirstOrDefault(name => !files.ContainsKey(name)) is { } unknown)
        {
            Console.Error.WriteLine($"{Scores}/{unknown}.txt doesn't exist; there are {string.Join(", ", files.Keys)}");
            return 2;
        }
        int failed = 0;
        Parallel.ForEach(names.Length > 0 ? names : [.. files.Keys], new ParallelOptions { MaxDegreeOfParallelism = 3 }, name =>
        {
            try
            {
                var watch = Stopwatch.StartNew();
                string made = name == ShortSoundsFile ? ShortSounds.Make(files[name]) : MakePiece(files[name]);
                Console.WriteLine($"{made}, made in {watch.Elapsed.TotalSeconds:F1} s");
            }
            catch (Exception error) when (error is ScoreError or IOException)
            {
                Console.Error.WriteLine(error.Message);
                Interlocked.Increment(ref failed);
            }
        });
        return failed == 0 ? 0 : 1;
    }

    static string MakePiece(string file)
    {
        var song = ScoreReader.Read(file);
        if (song.IsSung)
            foreach (var level in Level.All) File.WriteAllText($"content/Level/{song.Id}{level.Suffix}.json", ChartWriter.Write(song, level));

        var recording = Recording.Of(song);
        if (!song.IsSung) Encoder.WriteOgg($"content/Audio/{song.Id}.ogg", recording.Band);
        else if (song.OneTrack) Encoder.WriteMp3($"content/MusicData/{song.Id}.mp3", recording.Sum(), 160);
        else
            Parallel.Invoke(
                () => Encoder.WriteMp3($"content/MusicData/{song.Id}_Inst.mp3", recording.Band, 160),
                () => Encoder.WriteMp3($"content/MusicData/{song.Id}_Voices.mp3", recording.Voices, 96));
        return $"{song.Title}: {recording.Band.Seconds:F1} s at {Loudness.Of(recording.Band, recording.Voices):F1} LUFS, peak {Loudness.TruePeak(recording.Band, recording.Voices):F1} dB";
    }
}
