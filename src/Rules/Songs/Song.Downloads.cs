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

    /// <summary>The song can be played without a network, as hard as the player has chosen.</summary>
    public bool IsOnDevice => isIncludeInBuild || Pack.IsHere;

    /// <summary>What has to be downloaded for the difficulty that the player has chosen.</summary>
    public Pack Pack => new(id, AssetUrl, GetLocalAssetPath(gameDifficultMode));

    public bool IsAssetExpired => PlayerDataStore.IsSongAssetExpired(id);

    public string GetLocalAssetPath(Difficulty difficulty) => songUrlCollection.GetLocalBundlePath(id, difficulty);

    public void DeleteCachedAssets()
    {
        songUrlCollection.DeleteLocalBundles(id);
        PlayerDataStore.SongAssetDate(id).Forget();
    }
}
