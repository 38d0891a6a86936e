using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Characters;

/// <summary>The format of a file of choices.</summary>
public sealed class ChoiceRecord
{
    /// <summary>In display order. The first is the default, which everybody has.</summary>
    [MaxEntries(500)] public List<CharacterResource> choices = [];
}

/// <summary>All options of one kind, and which of them the player has unlocked and chosen.</summary>
/// <param name="file">Path in the content folder, without its extension.</param>
/// <param name="drawings">The content folder with a file for each option.</param>
/// <param name="prefix">Prefix of the saved keys, which keeps the kinds apart.</param>
/// <param name="defaultId">Id of the default option.</param>
public sealed class CharacterResourceCollection(string file, string drawings, string prefix, string defaultId)
{
    public const string PLAYER_PREFIX = "", COMPANION_PREFIX = "CO-", OP_PREFIX = "OP-";

    /// <summary>Ending of the names of lists sent by a server. Their entries replace those that ship with the game.</summary>
    public const string Online = "online";

    readonly Saved<string> inUse = PlayerDataStore.InUseId(prefix, defaultId);
    IReadOnlyList<CharacterResource>? resources;

    public string Name { get; } = Path.GetFileName(file);

    /// <summary>Path of the list in the content folder.</summary>
    public string File => file + ".json";

    /// <summary>Builds the list on every access; null to read it from the file.</summary>
    public Func<IReadOnlyList<CharacterResource>>? Source { get; init; }

    /// <summary>Tells whether an option is completely available, if the drawing alone doesn't show that.</summary>
    public Predicate<CharacterResource>? IsComplete { private get; init; }

    /// <summary>How ids of this kind are compared.</summary>
    public StringComparison IdComparison { get; init; } = StringComparison.Ordinal;

    bool AreCharacters => drawings == CastRecord.FolderName;

    // The options

    public IReadOnlyList<CharacterResource> Resources => Source?.Invoke() ?? (resources ??= Read());

    /// <summary>
    /// Discards the cached list, as a download may have brought a new list or character. The next access creates new objects.
    /// </summary>
    public void Reload() => resources = null;

    /// <summary>Whether this is the default option, which everybody has and which replaces any that is unavailable.</summary>
    public bool IsDefault(CharacterResource resource) => resource.id == defaultId;

    /// <summary>
    /// Whether the drawing is available, as that of the default option always is. Names can't lead out of the folder of drawings.
    /// </summary>
    public bool IsDownloaded(CharacterResource resource)
    {
        if (IsDefault(resource)) return true;
        return Folder.IsPlainName(resource.Drawing)
            && Folder.Content.Has($"{drawings}/{resource.Drawing}.json")
            && IsComplete?.Invoke(resource) != false;
    }

    List<CharacterResource> Read()
    {
        var choices = ListOf(file);
        var online = $"{file}-{Online}";
        // If the server's list is older than this version, options that ship with the game must not disappear. If it is newer,
        // nobody must pay for an option that this version lacks.
        if (Folder.Content.Has(online + ".json"))
        {
            var sent = ListOf(online).FindAll(choice => choice.cloudAssetUrl.Length > 0 || IsDownloaded(choice));
            choices = [.. sent.UnionBy(choices, choice => choice.id)];
        }
        foreach (var choice in choices.FindAll(choice => choice.cloudAssetUrl.Length > 0))
            choice.Pack = new(choice.Drawing, choice.cloudAssetUrl, $"{Folder.Wardrobe}/{drawings}-{choice.Drawing}");
        if (AreCharacters)
            foreach (var choice in choices.FindAll(IsDownloaded)) // a character has the same name in every role
            {
                var character = CastRecord.Load(choice.Drawing);
                (choice.name, choice.text) = (character.name, character.text);
            }
        if (choices.Exists(choice => choice.id == defaultId)) return choices;
        Log.Warning($"{file}.json lacks the default '{defaultId}'; it is added without a picture");
        return [new() { id = defaultId, name = defaultId }, .. choices];
    }

    static List<CharacterResource> ListOf(string file) => (ContentFile.Read<ChoiceRecord>(file + ".json") ?? new()).choices;

    // The player's choice

    /// <summary>The chosen option; null for the default one, or if the chosen one isn't available.</summary>
    public CharacterResource? GetCustom()
    {
        if (FindCustom() is { } chosen) return chosen;
        if (inUse != defaultId && inUse.Value.Length > 0)
            Log.WarningOnce($"{file}: the chosen '{inUse.Value}' isn't available; the default is used");
        return null;
    }

    /// <summary>The download that the chosen option still needs; null for none.</summary>
    public Pack? MissingPack => FindInUse() is { } chosen && !IsDownloaded(chosen) ? chosen.Pack : null;

    /// <summary>
    /// The downloaded pack of the chosen option, if the server may have a newer one: it was downloaded long ago, or from another
    /// address. Otherwise null.
    /// </summary>
    public Pack? OutdatedPack
    {
        get
        {
            var pack = FindInUse()?.Pack;
            if (pack is null || !pack.IsDownloaded) return null;
            return !pack.IsUpToDate || PlayerDataStore.IsPackOld(pack.Id) ? pack : null;
        }
    }

    /// <summary>Id of the chosen option, whether it is available or not.</summary>
    public string InUse => inUse;

    public bool IsInUse(CharacterResource resource) => resource.id == (FindCustom()?.id ?? defaultId);

    public int IndexInUse => Resources.TakeWhile(one => !IsInUse(one)).Count();

    public void Use(CharacterResource resource) => inUse.Value = resource.id;

    public void UseDefault() => inUse.Reset();

    /// <summary>Chooses the option at an index, which starts again from 0 after the last one.</summary>
    /// <param name="index">-1 for a random option other than the default.</param>
    /// <returns>False if there is only the default option.</returns>
    public bool Pick(int index = -1)
    {
        if (Resources.Count < 2) return false;
        Use(Resources[index < 0 ? Dice.Shared.Int(1, Resources.Count) : index % Resources.Count]);
        return true;
    }

    CharacterResource? FindCustom() => FindInUse() is { } chosen && IsDownloaded(chosen) ? chosen : null;

    CharacterResource? FindInUse() => inUse == defaultId
        ? null
        : Resources.FirstOrDefault(resource => string.Equals(resource.id, inUse, IdComparison));

    // What the player has unlocked

    public bool IsUnlocked(CharacterResource resource) =>
        IsDefault(resource) || PlayerDataStore.IsItemUnlocked(prefix, resource.id);

    public void Unlock(CharacterResource resource) => Unlock(resource.id);

    public void Unlock(string id) => PlayerDataStore.IsItemUnlocked(prefix, id).Value = true;

    /// <summary>Price in coins; 0 if it can't be bought. Only characters are sold, and not all of them.</summary>
    public int PriceOf(CharacterResource resource) => AreCharacters && resource.canUnlockByAds
        ? CoinPrices.OfCharacters.PriceAt(Resources.TakeWhile(other => other.id != resource.id).Count()) ?? 0
        : 0;

    public bool CanPay(CharacterResource resource) => PlayerDataStore.GetCoin() >= PriceOf(resource);

    /// <summary>Buys an option and chooses it. Returns false if the player has too few coins.</summary>
    public bool Buy(CharacterResource resource)
    {
        if (!CanPay(resource)) return false;
        Prefs.RunTransaction(() =>
        {
            PlayerDataStore.SubtractCoin(PriceOf(resource));
            Earn(resource);
        });
        return true;
    }

    /// <summary>Unlocks an option that the player has earned, and chooses it.</summary>
    public void Earn(CharacterResource resource) => Prefs.RunTransaction(() =>
    {
        Unlock(resource);
        Use(resource);
    });

    /// <summary>Returns the locked options that rewards and ads can unlock.</summary>
    public List<CharacterResource> GetLockedUnlockables() =>
        [.. Resources.Where(resource => resource.canUnlockByAds && !resource.id.Contains("default-") && !IsUnlocked(resource))];
}
