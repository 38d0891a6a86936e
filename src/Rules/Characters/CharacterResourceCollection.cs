using Hitline.Base;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Characters;

/// <summary>What a file of choices holds.</summary>
public sealed class ChoiceRecord
{
    /// <summary>In the order in which they are shown. The first is the usual one, which everybody has.</summary>
    public List<CharacterResource> choices = [];
}

/// <summary>All of one kind that players can choose between, and what they have opened and chosen of it.</summary>
/// <param name="file">In the content folder, without its ending.</param>
/// <param name="drawings">The folder of content that has a file for each of them.</param>
/// <param name="prefix">Keeps what is stored of one kind apart from the others.</param>
/// <param name="defaultId">Of the usual one.</param>
public sealed class CharacterResourceCollection(string file, string drawings, string prefix, string defaultId) : IShared
{
    public const string PLAYER_PREFIX = "", COMPANION_PREFIX = "CO-", OP_PREFIX = "OP-";

    readonly Saved<string> inUse = PlayerDataStore.InUseId(prefix, defaultId);

    public string Name { get; } = Path.GetFileName(file);

    public IReadOnlyList<CharacterResource> Resources => field ??= Read();

    /// <summary>How ids of this kind compare.</summary>
    public StringComparison Ids { get; init; } = StringComparison.Ordinal;

    List<CharacterResource> Read()
    {
        var choices = (ContentFile.Read<ChoiceRecord>(file + ".json") ?? new()).choices;
        if (drawings != CastRecord.Place) return choices;
        // A character is called the same in every role.
        foreach (var choice in choices)
        {
            var character = CastRecord.Load(choice.Drawing);
            (choice.name, choice.text) = (character.name, character.text);
        }
        return choices;
    }

    /// <summary>What the player has chosen in place of the usual one; none also when it can't be had.</summary>
    public CharacterResource? GetCustom()
    {
        if (inUse == defaultId || inUse.Value.Length == 0) return null;
        if (Resources.FirstOrDefault(IsInUse) is { } chosen && IsDownloaded(chosen)) return chosen;
        Log.Warning($"{file} has no '{inUse.Value}' that could be shown; the usual one takes its place");
        return null;
    }

    public bool IsInUse(CharacterResource resource) => string.Equals(resource.id, inUse, Ids);

    public bool IsUnlocked(CharacterResource resource) => resource.id == defaultId || PlayerDataStore.IsItemUnlocked(prefix, resource.id);

    public void Unlock(CharacterResource resource) => Unlock(resource.id);

    public void Unlock(string id) => PlayerDataStore.IsItemUnlocked(prefix, id).Value = true;

    /// <summary>Its drawing is here. No name leads out of the folder of drawings.</summary>
    public bool IsDownloaded(CharacterResource resource) =>
        Folder.IsPlainName(resource.Drawing) && Folder.Content.Has($"{drawings}/{resource.Drawing}.json");

    /// <summary>What rewards and adverts can still open.</summary>
    public List<CharacterResource> GetLockedUnlockables() =>
        [.. Resources.Where(resource => resource.canUnlockByAds && !resource.id.Contains("default-") && !IsUnlocked(resource))];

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
}
