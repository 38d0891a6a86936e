using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Audio;

/// <summary>
/// The sound files of a song. Screens call <see cref="Choose"/> as soon as the player has picked one, so that it is
/// decoded by the time the run asks for it.
/// </summary>
public static class SongTracks
{
    static readonly Dictionary<string, Sound> ahead = [];

    /// <summary>Begins to decode the song and forgets the one chosen before.</summary>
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

    /// <summary>The song can be heard: all of its sound is on this computer, or it can be fetched.</summary>
    public static bool AreThere(Song song, Difficulty difficulty) =>
        song.IsHere(difficulty) ? FindAll(song, difficulty) is not null : song.PackFor(difficulty).Url.Length > 0;

    /// <summary>All of its sound is on this computer, and is whole. Of a song that wasn't chosen that may take longer than a frame has.</summary>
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

    /// <summary>The files of music and voice; none for a file that is missing, and for the voice of a song without one.</summary>
    internal static (string? Music, string? Voice) Find(Song song, Difficulty difficulty, StageRecord? stage)
    {
        if (stage is { musicInst.Length: > 0 })
            return (song.Find(stage.musicInst, difficulty), song.hasVocal && stage.musicVoice.Length > 0 ? song.Find(stage.musicVoice, difficulty) : null);
        return (OfSong(song.GetInstrumentalFileName()), song.hasVocal ? OfSong(song.GetVoicesFileName()) : null);

        string? OfSong(string name) => Folder.IsPlainName(name) ? song.Find($"MusicData/{name}.mp3", difficulty) : null;
    }

    static (string Music, string? Voice)? FindAll(Song song, Difficulty difficulty) =>
        FindAll(song, difficulty, StageRecord.Load(song.id, TextUtils.ContentSuffix(difficulty)));

    /// <summary>All files that a run needs of music and voice; none when one is missing.</summary>
    internal static (string Music, string? Voice)? FindAll(Song song, Difficulty difficulty, StageRecord? stage)
    {
        var (music, voice) = Find(song, difficulty, stage);
        var needsVoice = song.hasVocal && stage is not { musicInst.Length: > 0, musicVoice.Length: 0 };
        return music is null || (needsVoice && voice is null) ? null : (music, voice);
    }

    /// <summary>Hands the sound over to the caller, who releases it.</summary>
    internal static Sound Take(string path) => ahead.Remove(path, out var sound) ? sound : SoundSystem.Main.Load(path);
}
