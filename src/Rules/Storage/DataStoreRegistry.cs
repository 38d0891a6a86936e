namespace Hitline.Rules.Storage;

/// <summary>Where the game reaches its stores.</summary>
public sealed class DataStoreRegistry
{
    public static readonly DataStoreRegistry ins = new();

    readonly PlayerProfileStore playerProfileStore = new();
    readonly CachedAssetDateStore cachedAssetDateStore = new();
    readonly FileStore fileStore = new();
    readonly GameIntroStore gameIntroStore = new();

    DataStoreRegistry() { }

    public PlayerProfileStore GetPlayerProfileStore() => playerProfileStore;

    public CachedAssetDateStore GetCachedAssetDateStore() => cachedAssetDateStore;

    public FileStore GetFileStore() => fileStore;

    public GameIntroStore GetGameIntroStore() => gameIntroStore;
}
