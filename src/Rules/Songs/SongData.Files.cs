using Hitline.Base;
using Hitline.Rules.Characters;

namespace Hitline.Rules.Songs;

// Loading and checking catalogues.
public sealed partial class SongData
{
    public const string ResourceCachedSongDataAssetPath = "Cached/SongData/cachedSongData";
    public const string ResourceCachedSongDataAdsAssetPath = "Cached/SongDataAds/cachedSongDataAds";

    /// <summary>Name of the catalogue of ad songs that ships with the game.</summary>
    public const string AdsFile = "SongDataAds";

    /// <summary>Maximum size of a catalogue: enough for thousands of songs. A larger one would slow down every start.</summary>
    public const int MaxBytes = 4 << 20;

    /// <summary>Loads a catalogue that ships with the game; returns an empty one if it is missing or broken.</summary>
    public static SongData Load(string name)
    {
        var data = ContentFile.Read<SongData>(name + ".json") ?? new();
        data.DropUnsafeSongs(name);
        return data;
    }

    /// <summary>Loads a downloaded catalogue; returns null if there is none. An invalid one is deleted.</summary>
    public static SongData? LoadCached(string file = ResourceCachedSongDataAssetPath)
    {
        if (Folder.Data.Read(file) is not { } bytes) return null;
        try
        {
            var data = Read(bytes, file);
            data.ClearExpiredSongAssets();
            return data;
        }
        catch (FormatException error)
        {
            Log.Error($"{file} can't be used; using the built-in catalogue instead: {error.Message}");
            Folder.Data.Delete(file);
            return null;
        }
    }

    /// <param name="file">For the log, and to recognise the catalogue of ad songs, which need no files to be played.</param>
    /// <exception cref="FormatException">The data is no catalogue, or contains songs that can't be played.</exception>
    public static SongData Read(byte[] bytes, string file)
    {
        if (bytes.Length > MaxBytes)
            throw new FormatException($"It has {bytes.Length >> 20} MB; the maximum is {MaxBytes >> 20}.");
        var data = RecordReader.ReadLeniently<SongData>(Json.Parse(bytes));
        data.DropUnsafeSongs(file);
        if (IsAdsFile(file)) return data;
        data.DropLaterSongs(file);
        if (data.listSong.Count == 0) throw new FormatException("It has no songs.");
        var lost = data.listSong.FindAll(IsSongMissingAddress);
        if (lost.Count == 0) return data;
        throw new FormatException($"{lost.Count} songs can't be played, the first is '{lost[0].songName}': "
            + "they neither ship with the game nor have a download address.");
    }

    /// <summary>Whether a song neither ships with the game nor can be downloaded.</summary>
    public static bool IsSongMissingAddress(Song song) => !song.isIncludeInBuild && !song.NeedToDownloadAsset;

    /// <summary>
    /// Removes songs with unsafe ids, because ids are used in names of files that are written and deleted, and in saved lists.
    /// </summary>
    void DropUnsafeSongs(string file)
    {
        var first = listSong.Find(IsUnsafe);
        var count = listSong.RemoveAll(IsUnsafe);
        if (first is not null)
            Log.Error($"{file}: {count} songs are ignored, the first is '{first.id}': id, weekId or fileId is invalid");

        bool IsUnsafe(Song song)
        {
            if (!IsPlainId(song.id)) return true;
            if (song.fileId.Length > 0 && !IsPlainId(song.fileId)) return true;
            var needsNoWeek = song.weekId.Length == 0 && IsAdsFile(file);
            return !needsNoWeek && !IsPlainId(song.weekId);
        }
    }

    /// <summary>
    /// Removes songs whose music ships only with a newer version of the game. Nobody could get past them in the story.
    /// </summary>
    void DropLaterSongs(string file)
    {
        var count = listSong.RemoveAll(song =>
            song.isIncludeInBuild
            && !Folder.Content.Has($"MusicData/{song.GetInstrumentalFileName()}.mp3")
            && StageRecord.Load(song.id, "").musicInst.Length == 0); // other stages bring their own music
        if (count > 0) Log.Warning($"{file}: {count} songs are ignored, as they ship with another version of the game");
    }

    static bool IsAdsFile(string file) => file is AdsFile or ResourceCachedSongDataAdsAssetPath;

    public static bool IsPlainId(string id) => Folder.IsPlainName(id) && !id.Contains(',');
}
