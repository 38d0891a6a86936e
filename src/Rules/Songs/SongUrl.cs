using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

/// <summary>Download address of a song's stage and chart for one difficulty.</summary>
public sealed class SongUrl
{
    public Difficulty difficultMode;
    /// <summary>Empty if the difficulty has no download of its own.</summary>
    public string assetUrl = "";

    public bool IsValid => assetUrl.Length > 0;

    /// <summary>
    /// Returns the folder of the download in the player's folder; empty if the id, which comes from outside, isn't a plain name.
    /// </summary>
    public static string GetLocalBundlePath(string songId, Difficulty difficulty) =>
        Folder.IsPlainName(songId) ? $"{Folder.Songs}/{songId}{TextUtils.DifficultySuffix(difficulty)}" : "";

    public void DeleteLocalBundle(string songId) => FileStore.DeleteFolder(GetLocalBundlePath(songId, difficultMode));
}

/// <summary>The download addresses of a song. A difficulty without its own shares the address and folder of normal.</summary>
public sealed class SongUrlCollection
{
    public List<SongUrl> songUrls =
    [
        new() { difficultMode = Difficulty.easy },
        new() { difficultMode = Difficulty.normal },
        new() { difficultMode = Difficulty.hard },
        new() { difficultMode = Difficulty.hell },
    ];

    public string GetAssetUrl(Difficulty difficulty) => Find(difficulty)?.assetUrl ?? "";

    public string GetLocalBundlePath(string songId, Difficulty difficulty) =>
        SongUrl.GetLocalBundlePath(songId, Find(difficulty)?.difficultMode ?? Difficulty.normal);

    public void DeleteLocalBundles(string songId)
    {
        foreach (var url in songUrls)
            if (url.IsValid) url.DeleteLocalBundle(songId);
    }

    SongUrl? Find(Difficulty difficulty)
    {
        var found = songUrls.Find(url => url.difficultMode == difficulty);
        return found?.IsValid == true ? found : songUrls.Find(url => url.difficultMode == Difficulty.normal);
    }
}
