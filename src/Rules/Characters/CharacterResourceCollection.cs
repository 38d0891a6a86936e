using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Characters;

/// <summary>What a file of choices holds.</summary>
public sealed class ChoiceRecord
{
    /// <summary>In the order in which they are shown. The first is the usual one, which everybody has.</summary>
    [Most(500)] public List<CharacterResource> choices = [];
}

/// <summary>All of one kind that players can choose between, and what they have opened and chosen of it.</summary>
/// <param name="file">In the content folder, without its ending.</param>
/// <param name="drawings">The folder of content that has a file for each of them.</param>
/// <param name="prefix">Keeps what is stored of one kind apart from the others.</param>
/// <param name="defaultId">Of the usual one.</param>
public sealed class CharacterResourceCollection(string file, string drawings, string prefix, string defaultId)
{
    public const string PLAYER_PREFIX = "", COMPANION_PREFIX = "CO-", OP_PREFIX = "OP-";

    /// <summary>Ends the names of lists that a server has sent. What they say comes before what ships.</summary>
    public const string Online = "online";

    readonly Saved<string> inUse = PlayerDataStore.InUseId(prefix, defaultId);
    IReadOnlyList<CharacterResource>? resources;

    public string Name { get; } = Path.GetFileName(file);

    /// <summary>Where its list stands in the content folder.</summary>
    public string File => file + ".json";

    /// <summary>Puts them together anew each time, in place of the file.</summary>
    public Func<IReadOnlyList<CharacterResource>>? Source { get; init; }

    /// <summary>Says whether all of one is here, where its drawing doesn't tell.</summary>
    public Predicate<CharacterResource>? IsWhole { private get; init; }

    /// <summary>How ids of this kind compare.</summary>
    public StringComparison Ids { get; init; } = StringComparison.Ordinal;

    bool AreCharacters => drawings == CastRecord.Place;

    // What there is

    public IReadOnlyList<CharacterResource> Resources => Source?.Invoke() ?? (resources ??= Read());

    /// <summary>Another list may have come, or one of its characters. The next one read is a new list of new things.</summary>
    public void Forget() => resources = null;

    /// <summary>What everybody has, and what stands in for anything that can't be had.</summary>
    public bool IsUsual(CharacterResource resource) => resource.id == defaultId;

    /// <summary>Its drawing is here, as is always that of the usual one. No name leads out of the folder of drawings.</summary>
    public bool IsDownloaded(CharacterResource resource) =>
        IsUsual(resource) || (Folder.IsPlainName(resource.Drawing) && Folder.Content.Has($"{drawings}/{resource.Drawing}.json") && IsWhole?.Invoke(resource) != false);

    List<CharacterResource> Read()
    {
        var choices = ListOf(file);
        var online = $"{file}-{Online}";
        // It may be older than this version of the game, and nobody loses what ships; or newer, and nobody pays for what doesn't
        if (Folder.Content.Has(online + ".json")) choices = [.. ListOf(online).FindAll(choice => choice.cloudAssetUrl.Length > 0 || IsDownloaded(choice)).UnionBy(choices, choice => choice.id)];
        foreach (var choice in choices.FindAll(choice => choice.cloudAssetUrl.Length > 0))
            choice.Pack = new(choice.Drawing, choice.cloudAssetUrl, $"{Folder.Wardrobe}/{drawings}-{choice.Drawing}");
        if (AreCharacters)
            foreach (var choice in choices.FindAll(IsDownloaded)) // called the same in every role
            {
                var character = CastRecord.Load(choice.Drawing);
                (choice.name, choice.text) = (character.name, character.text);
            }
        if (choices.Exists(choice => choice.id == defaultId)) return choices;
        Log.Warning($"{file}.json has no '{defaultId}', which everybody has; it is added without a picture");
        return [new() { id = defaultId, name = defaultId }, .. choices];
    }

    static List<CharacterResource> ListOf(string file) => (ContentFile.Read<ChoiceRecord>(file + ".json") ?? new()).choices;

    // What the player has chosen

    /// <summary>In place of the usual one; none also when it can't be had.</summary>
    public CharacterResource? GetCustom()
    {
        if (FindCustom() is { } chosen) return chosen;
        if (inUse != defaultId && inUse.Value.Length > 0) Log.WarningOnce($"{file} has no '{inUse.Value}' that could be shown; the usual one takes its place");
        return null;
    }

    /// <summary>What has to be downloaded before the player's choice can be shown.</summary>
    public Pack? Missing => FindInUse() is { } chosen && !IsDownloaded(chosen) ? chosen.Pack : null;

    /// <summary>What the player's choice is shown from, if it was downloaded so long ago, or from elsewhere, that the server may have a better one.</summary>
    public Pack? Old => FindInUse()?.Pack is { IsHere: true } pack && (!pack.IsNewest || PlayerDataStore.IsPackOld(pack.Id)) ? pack : null;

    /// <summary>Id of the player's choice, whether it can be had or not.</summary>
    public string InUse => inUse;

    public bool IsInUse(CharacterResource resource) => resource.id == (FindCustom()?.id ?? defaultId);

    public int PlaceInUse => Resources.TakeWhile(one => !IsInUse(one)).Count();

    public void Use(CharacterResource resource) => inUse.Value = resource.id;

    public void UseDefault() => inUse.Forget();

    /// <summary>Chooses the one at a place, counted on from the start again after the last.</summary>
    /// <param name="index">-1 draws one, but never the usual one.</param>
    /// <returns>Whether there is a choice at all.</returns>
    public bool Pick(int index = -1)
    {
        if (Resources.Count < 2) return false;
        Use(Resources[index < 0 ? Dice.Common.Int(1, Resources.Count) : index % Resources.Count]);
        return true;
    }

    CharacterResource? FindCustom() => FindInUse() is { } chosen && IsDownloaded(chosen) ? chosen : null;

    CharacterResource? FindInUse() => inUse == defaultId ? null : Resources.FirstOrDefault(resource => string.Equals(resource.id, inUse, Ids));

    // What the player has opened

    public bool IsUnlocked(CharacterResource resource) => IsUsual(resource) || PlayerDataStore.IsItemUnlocked(prefix, resource.id);

    public void Unlock(CharacterResource resource) => Unlock(resource.id);

    public void Unlock(string id) => PlayerDataStore.IsItemUnlocked(prefix, id).Value = true;

    /// <summary>Coins that open it; 0 when it can't be bought. Only characters are sold, and not all of them.</summary>
    public int PriceOf(CharacterResource resource) => AreCharacters && resource.canUnlockByAds
        ? CoinPrices.OfCharacters.At(Resources.TakeWhile(other => other.id != resource.id).Count()) ?? 0
        : 0;

    public bool CanPay(CharacterResource resource) => PlayerDataStore.GetCoin() >= PriceOf(resource);

    /// <summary>Opens one for its price and chooses it. False when the player has too few coins.</summary>
    public bool Buy(CharacterResource resource)
    {
        if (!CanPay(resource)) return false;
        Prefs.Together(() =>
        {
            PlayerDataStore.SubtractCoin(PriceOf(resource));
            Earn(resource);
        });
        return true;
    }

    /// <summary>Opens one that the player has earned, and chooses it.</summary>
    public void Earn(CharacterResource resource) => Prefs.Together(() =>
    {
        Unlock(resource);
        Use(resource);
    });

    /// <summary>What rewards and adverts can still open.</summary>
    public List<CharacterResource> GetLockedUnlockables() =>
        [.. Resources.Where(resource => resource.canUnlockByAds && !resource.id.Contains("default-") && !IsUnlocked(resource))];
}
