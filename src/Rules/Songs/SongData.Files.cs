using Hitline.Base;

namespace Hitline.Rules.Songs;

// Where catalogues come from.
public sealed partial class SongData
{
    public const string ResourceCachedSongDataAssetPath = "Cached/SongData/cachedSongData";
    public const string ResourceCachedSongDataAdsAssetPath = "Cached/SongDataAds/cachedSongDataAds";

    /// <summary>A catalogue that ships; empty when it is missing or broken.</summary>
    public static SongData Load(string name)
    {
        var data = ContentFile.Read<SongData>(name + ".json") ?? new();
        data.DropUnsafeSongs(name);
        return data;
    }

    /// <summary>The catalogue that was downloaded last. One that can't be played from is deleted.</summary>
    public static SongData? LoadCached()
    {
        if (Folder.Data.Read(ResourceCachedSongDataAssetPath) is not { } bytes) return null;
        try
        {
            var data = RecordReader.Patiently<SongData>(Json.Parse(bytes));
            data.DropUnsafeSongs(ResourceCachedSongDataAssetPath);
            if (data.listSong.Count > 0 && !data.listSong.Exists(IsSongMissingAddress))
            {
                data.ClearExpiredSongAssets();
                return data;
            }
            Log.Error($"{ResourceCachedSongDataAssetPath} has songs that can't be played; the built-in catalogue is used");
        }
        catch (FormatException error)
        {
            Log.Error($"{ResourceCachedSongDataAssetPath} is broken; the built-in catalogue is used: {error.Message}");
        }
        Folder.Data.Delete(ResourceCachedSongDataAssetPath);
        return null;
    }

    /// <summary>The song neither ships nor can be downloaded.</summary>
    public static bool IsSongMissingAddress(Song song) => !song.isIncludeInBuild && !song.NeedToDownloadAsset;

    /// <summary>Ids become names of files that are written and deleted, and parts of stored lists.</summary>
    void DropUnsafeSongs(string file) => listSong.RemoveAll(song =>
    {
        var isSafe = IsPlainId(song.id) && IsPlainId(song.weekId) && (song.fileId.Length == 0 || IsPlainId(song.fileId));
        if (!isSafe) Log.Error($"{file}: song '{song.id}' is left out: id, weekId or fileId is no plain name");
        return !isSafe;
    });

    public static bool IsPlainId(string id) => Folder.IsPlainName(id) && !id.Contains(',');
}
