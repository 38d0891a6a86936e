using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

// The stage and chart of a song that doesn't ship with the game.
public sealed partial class Song
{
    public Difficulty gameDifficultMode => LevelController.ins.gameDifficultMode;

    public SongUrlCollection SongUrlCollection => songUrlCollection;

    public string AssetUrl => songUrlCollection.GetAssetUrl(gameDifficultMode);

    public bool NeedToDownloadAsset => !isIncludeInBuild && AssetUrl.Length > 0;

    public bool NeedToAddDownloadLink => !isIncludeInBuild && AssetUrl.Length == 0;

    /// <summary>Whether the song can be played offline at the difficulty that the player has chosen.</summary>
    public bool IsOnDevice => IsLocal(gameDifficultMode);

    /// <summary>The download for the difficulty that the player has chosen.</summary>
    public Pack Pack => PackFor(gameDifficultMode);

    // Goals, events and some modes have a difficulty of their own and use these methods
    public bool IsLocal(Difficulty difficulty) => isIncludeInBuild || PackFor(difficulty).IsDownloaded;

    public Pack PackFor(Difficulty difficulty) =>
        new(id, songUrlCollection.GetAssetUrl(difficulty), GetLocalAssetPath(difficulty));

    /// <summary>
    /// Returns the full path of one of the song's files. Packs for other difficulties may contain a file with the same name.
    /// </summary>
    public string? FindFile(string file, Difficulty difficulty) =>
        (isIncludeInBuild ? null : Folder.Data.Find($"{PackFor(difficulty).Path}/{file}")) ?? Folder.Content.Find(file);

    public bool IsAssetExpired => PlayerDataStore.IsSongAssetExpired(id);

    public string GetLocalAssetPath(Difficulty difficulty) => songUrlCollection.GetLocalBundlePath(id, difficulty);

    public void DeleteCachedAssets()
    {
        songUrlCollection.DeleteLocalBundles(id);
        PlayerDataStore.SongAssetDate(id).Reset();
    }
}
