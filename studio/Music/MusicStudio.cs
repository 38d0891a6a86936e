/*
 * Turns the text scores into charts and encoded audio (Make), or prints a report on each song that
 * has singers (Check). Both hand a function to ForEach, which finds the files, runs the function
 * on up to three of them at once and makes the exit code: 0 for success, 1 if a score failed, 2 if
 * a name is unknown. Such a function runs on several threads, so whatever it shares must allow
 * that. Paths are relative to the working directory, which must hold "studio" and "content".
 */
using System.Collections.Concurrent;
using Hitline.Studio.Music.Charts;
using Hitline.Studio.Music.Check;
using Hitline.Studio.Music.Score;
using Hitline.Studio.Music.Sound;

namespace Hitline.Studio.Music;

/// <summary>Renders the scores: songs with their charts, menu music and short sounds.</summary>
public static class MusicStudio
{
    const string Scores = "studio/scores", ShortSoundsFile = "sounds";

    public static string ScoreOf(string id) => $"{Scores}/{id}.txt";

    /// <returns>The program's exit code.</returns>
    public static int Make(string[] names)
    {
        foreach (var folder in (string[])["Audio", "Level", "MusicData"]) Directory.CreateDirectory($"content/{folder}");
        return ForEach(names, file =>
        {
            if (Path.GetFileNameWithoutExtension(file) != ShortSoundsFile) return MakePiece(file);
            var sounds = ShortSounds.Make(file);
            // This call takes no score, so it runs only along with the short sounds; naming just
            // other scores leaves it out.
            var voices = SoundFonts.Make();
            return $"{sounds}, {voices}";
        });
    }

    /// <summary>Measures the songs and prints a report on each, the easiest first.</summary>
    /// <returns>The program's exit code.</returns>
    public static int Check(string[] names)
    {
        // Several threads add to this, in no fixed order.
        var reports = new ConcurrentBag<(int Grade, string Text)>();
        var code = ForEach(names, file =>
        {
            if (Path.GetFileNameWithoutExtension(file) == ShortSoundsFile) return "";
            var song = ScoreReader.Read(file);
            if (song.IsSung) reports.Add((song.Grade, SongCheck.Of(song)));
            return "";
        });
        // The tuples sort by grade, then by text. Scores that failed are missing here and show
        // only in the exit code.
        foreach (var (_, text) in reports.Order()) Console.WriteLine(text);
        return code;
    }

    /// <summary>Processes the named scores, or all if none are named, several at a time, and prints the results.</summary>
    static int ForEach(string[] names, Func<string, string> work)
    {
        var files = Directory.GetFiles(Scores, "*.txt").Order().ToDictionary(file => Path.GetFileNameWithoutExtension(file));
        // Checked before any score is processed, so one misspelt name stops the whole run. The
        // result is null if no name is unknown, also when none are given.
        if (names.FirstOrDefault(name => !files.ContainsKey(name)) is { } unknown)
        {
            Console.Error.WriteLine($"{Scores}/{unknown}.txt doesn't exist; use one of: {string.Join(", ", files.Keys)}");
            return 2;
        }
        var failed = 0;
        Parallel.ForEach(names.Length > 0 ? names : [.. files.Keys], new ParallelOptions { MaxDegreeOfParallelism = 3 }, name =>
        {
            // A faulty score is reported and counted while the others go on. Exceptions of other
            // kinds end the loop.
            try
            {
                if (work(files[name]) is { Length: > 0 } result) Console.WriteLine(result);
            }
            catch (Exception error) when (Cause(error) is ScoreError or IOException)
            {
                Console.Error.WriteLine(Cause(error).Message);
                Interlocked.Increment(ref failed);
            }
        });
        return failed == 0 ? 0 : 1;
    }

    /// <summary>
    /// Parallel.Invoke, used here and in Recording.Of, wraps errors in an AggregateException; the
    /// first one inside stands for all.
    /// </summary>
    static Exception Cause(Exception error) => error is AggregateException several ? Cause(several.InnerExceptions[0]) : error;

    static string MakePiece(string file)
    {
        var song = ScoreReader.Read(file);
        // Charts are written before the recording is made, so they stay on disk if that step
        // throws.
        if (song.IsSung)
            foreach (var level in Level.All)
                File.WriteAllText($"content/Level/{song.Id}{level.Suffix}.json", ChartWriter.Write(song, level));

        var recording = Recording.Of(song);
        if (!song.IsSung)
        {
            // Music for a film goes next to the film, in a folder that must then exist already.
            var folder = File.Exists($"content/films/{song.Id}.film") ? "films" : "Audio";
            Encoder.WriteOgg($"content/{folder}/{song.Id}.ogg", recording.Band);
        }
        else if (song.OneTrack) Encoder.WriteMp3($"content/MusicData/{song.Id}.mp3", recording.Sum(), 160);
        else
            Parallel.Invoke(
                () => Encoder.WriteMp3($"content/MusicData/{song.Id}_Inst.mp3", recording.Band, 160),
                () => Encoder.WriteMp3($"content/MusicData/{song.Id}_Voices.mp3", recording.Voices, 96));
        var loudness = Loudness.Of(recording.Band, recording.Voices);
        var peak = Loudness.TruePeak(recording.Band, recording.Voices);
        return $"{song.Title}: {recording.Band.Seconds:F1} s at {loudness:F1} LUFS, peak {peak:F1} dB";
    }
}
