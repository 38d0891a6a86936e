namespace Hitline.Rules.Storage;

/// <summary>Content that comes from a server. It is on this computer as a whole, or not at all.</summary>
/// <param name="Id">Of the song or character that it is for; all its files bear it.</param>
/// <param name="Url">Empty when it can't be had.</param>
/// <param name="Place">Its folder in that of the player.</param>
public sealed record Pack(string Id, string Url, string Place)
{
    public bool IsHere => FileStore.HasFolder(Place);

    /// <summary>The server has no other one by now. An older one does as long as that can't be had.</summary>
    public bool IsNewest => IsHere && PlayerDataStore.PackUrl(Place) == Url;
}
