using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Audio;

/// <summary>
/// Finds and loads the sound files of songs. Screens call <see cref="Choose"/> as soon as the player has picked a song, so that
/// it is decoded by the time the run needs it.
/// </summary>
public static class SongTracks
{
    static readonly Dictionary<string, Sound> ahead = [];

    /// <summary>Starts decoding a song and releases the one chosen before.</summary>
    public static void Choose(Song song, Difficulty difficulty)
    {
        var (music, voice) = Find(song, difficulty, stage: null);
        List<string> wanted = [.. new[] { music, voice }.OfType<string>()];
        foreach (var (path, sound) in ahead.Where(pair => !wanted.Contains(pair.Key)).ToList())
        {
            sound.Release();
            ahead.Remove(path);
        }
        foreach (var path in wanted)
            if (!ahead.ContainsKey(path)) ahead[path] = SoundSystem.Main.Load(path);
    }

    /// <summary>Whether the song's sound files are on this computer or can be downloaded.</summary>
    public static bool AreThere(Song song, Difficulty difficulty) =>
        song.IsHere(difficulty) ? FindAll(song, difficulty) is not null : song.PackFor(difficulty).Url.Length > 0;

    /// <summary>
    /// Whether all sound files of the song are on this computer and undamaged. Can take longer than a frame for a song that
    /// hasn't been passed to <see cref="Choose"/>.
    /// </summary>
    public static bool AreWhole(Song song, Difficulty difficulty)
    {
        return FindAll(song, difficulty) is { } all && IsWhole(all.Music) && (all.Voice is null || IsWhole(all.Voice));

        static bool IsWhole(string path) => ahead.GetValueOrDefault(path) is { Length: > 0 } || Sound.LengthOf(path) is not null;
    }

    public static void Reset()
    {
        foreach (var sound in ahead.Values) sound.Release();
        ahead.Clear();
    }

    /// <summary>
    /// Finds the music and voice files. Each is null if it is missing, and the voice also if the song has none.
    /// </summary>
    internal static (string? Music, string? Voice) Find(Song song, Difficulty difficulty, StageRecord? stage)
    {
        if (stage is { musicInst.Length: > 0 })
            return (song.Find(stage.musicInst, difficulty), song.hasVocal && stage.musicVoice.Length > 0 ? song.Find(stage.musicVoice, difficulty) : null);
        return (OfSong(song.GetInstrumentalFileName()), song.hasVocal ? OfSong(song.GetVoicesFileName()) : null);

        string? OfSong(string name) => Folder.IsPlainName(name) ? song.Find($"MusicData/{name}.mp3", difficulty) : null;
    }

    static (string Music, string? Voice)? FindAll(Song song, Difficulty difficulty) =>
        FindAll(song, difficulty, StageRecord.Load(song.id, TextUtils.ContentSuffix(difficulty)));

    /// <summary>Finds all music and voice files that a run needs; null if one is missing.</summary>
    internal static (string Music, string? Voice)? FindAll(Song song, Difficulty difficulty, StageRecord? stage)
    {
        var (music, voice) = Find(song, difficulty, stage);
        var needsVoice = song.hasVocal && stage is not { musicInst.Length: > 0, musicVoice.Length: 0 };
        return music is null || (needsVoice && voice is null) ? null : (music, voice);
    }

    /// <summary>Returns the sound of a file. The caller has to release it.</summary>
    internal static Sound Take(string path) => ahead.Remove(path, out var sound) ? sound : SoundSystem.Main.Load(path);
}
