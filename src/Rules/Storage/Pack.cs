namespace Hitline.Rules.Storage;

/// <summary>Downloadable content. It is either completely on this computer or not at all.</summary>
/// <param name="Id">Id of the song or character that the pack is for. The names of all its files contain it.</param>
/// <param name="Url">Download address; empty if there is none.</param>
/// <param name="Path">Path of its folder in the player's folder.</param>
public sealed record Pack(string Id, string Url, string Path)
{
    public bool IsDownloaded => FileStore.HasFolder(Path);

    /// <summary>Whether the pack was downloaded from its current address. Until it is, an older one remains in use.</summary>
    public bool IsUpToDate => IsDownloaded && PlayerDataStore.PackUrl(Path) == Url;
}
