using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Audio;

/// <summary>
/// Finds and loads the sound files of songs. Screens call <see cref="Preload"/> as soon as the player has picked a song, so that
/// it is decoded by the time the run needs it.
/// </summary>
public static class SongTracks
{
    static readonly Dictionary<string, Sound> cache = [];

    /// <summary>Starts decoding a song and releases the one chosen before.</summary>
    public static void Preload(Song song, Difficulty difficulty)
    {
        var (music, voice) = Find(song, difficulty, stage: null);
        List<string> wanted = [.. new[] { music, voice }.OfType<string>()];
        foreach (var (path, sound) in cache.Where(pair => !wanted.Contains(pair.Key)).ToList())
        {
            sound.Release();
            cache.Remove(path);
        }
        foreach (var path in wanted)
            if (!cache.ContainsKey(path)) cache[path] = SoundSystem.Main.Load(path);
    }

    /// <summary>Whether the song's sound files are on this computer or can be downloaded.</summary>
    public static bool AreAvailable(Song song, Difficulty difficulty) =>
        song.IsLocal(difficulty) ? FindAll(song, difficulty) is not null : song.PackFor(difficulty).Url.Length > 0;

    /// <summary>
    /// Whether all sound files of the song are on this computer and undamaged. Can take longer than a frame for a song that
    /// hasn't been passed to <see cref="Preload"/>.
    /// </summary>
    public static bool HasFiles(Song song, Difficulty difficulty)
    {
        return FindAll(song, difficulty) is { } all && HasFile(all.Music) && (all.Voice is null || HasFile(all.Voice));

        static bool HasFile(string path) => cache.GetValueOrDefault(path) is { Length: > 0 } || Sound.LengthOf(path) is not null;
    }

    public static void Reset()
    {
        foreach (var sound in cache.Values) sound.Release();
        cache.Clear();
    }

    /// <summary>
    /// Finds the music and voice files. Each is null if it is missing, and the voice also if the song has none.
    /// </summary>
    internal static (string? Music, string? Voice) Find(Song song, Difficulty difficulty, StageRecord? stage)
    {
        if (stage is { musicInst.Length: > 0 })
        {
            var hasVoice = song.hasVocal && stage.musicVoice.Length > 0;
            return (song.FindFile(stage.musicInst, difficulty), hasVoice ? song.FindFile(stage.musicVoice, difficulty) : null);
        }
        return (OfSong(song.GetInstrumentalFileName()), song.hasVocal ? OfSong(song.GetVoicesFileName()) : null);

        string? OfSong(string name) => Folder.IsPlainName(name) ? song.FindFile($"MusicData/{name}.mp3", difficulty) : null;
    }

    static (string Music, string? Voice)? FindAll(Song song, Difficulty difficulty) =>
        FindAll(song, difficulty, StageRecord.Load(song.id, TextUtils.ContentSuffix(difficulty)));

    /// <summary>Finds all music and voice files that a run needs; null if one is missing.</summary>
    internal static (string Music, string? Voice)? FindAll(Song song, Difficulty difficulty, StageRecord? stage)
    {
        var (music, voice) = Find(song, difficulty, stage);
        var isInstrumental = stage is { musicInst.Length: > 0, musicVoice.Length: 0 };
        var needsVoice = song.hasVocal && !isInstrumental;
        if (music is null || (needsVoice && voice is null)) return null;
        return (music, voice);
    }

    /// <summary>Returns the sound of a file. The caller has to release it.</summary>
    internal static Sound Take(string path) => cache.Remove(path, out var sound) ? sound : SoundSystem.Main.Load(path);
}
