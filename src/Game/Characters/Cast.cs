using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Characters;

namespace Hitline.Game.Characters;

/// <summary>Builds the characters in content/cast by their ids.</summary>
public static class Cast
{
    public const string DefaultPlayer = "rio", DefaultOpponent = "corvan", DefaultCompanion = "bombo";

    public const string SharedPortraits = "portraits";

    const string Folder = "chars/";

    static readonly Dictionary<string, (PuppetRecord Puppet, StateMachine Motions, CastRecord Record)?> cache = [];

    /// <summary>Makes the characters available as templates under "chars/ID".</summary>
    public static void Register() => Resources.AddSource(path =>
    {
        if (!path.StartsWith(Folder, StringComparison.OrdinalIgnoreCase)) return null;
        var id = path[Folder.Length..];
        return Find(id) is null ? null : Build(id);
    });

    /// <summary>
    /// Builds a character that faces right and has its feet at its origin. If it isn't available, the substitute is built.
    /// </summary>
    public static Node Build(string id, string substitute = DefaultPlayer)
    {
        if (Find(id) is not { } found)
        {
            if (id == substitute) return new Node(id).Add(new Character { Id = id }).Node;
            Log.Error($"There is no character '{id}'; {substitute} is used instead");
            return Build(substitute, substitute);
        }
        var (puppet, motions, record) = found;
        var node = new Node(id);
        var parts = new Dictionary<string, Node> { [""] = node };
        foreach (var part in puppet.parts)
        {
            var child = new Node(part.name, parts.GetValueOrDefault(part.parent, node))
            {
                LocalPosition = part.at, Active = !part.face,
            };
            var sprite = part.sprite.Length > 0 ? Atlas.Get(puppet.atlas)[part.sprite] : Sprite.Missing;
            if (sprite != Sprite.Missing)
            {
                child.Add(new SpriteView { Sprite = sprite });
                if (part.frames is { } frames) FrameAnimation.Play(child, sprite, frames.animTime, frames.loops);
            }
            parts[part.name] = child;
        }
        var animator = node.Add(new Animator { StateMachine = motions });
        node.Add(new Character
        {
            Id = id, Record = record, animator = animator, colorChangeWhenMiss = record.colorChangeWhenMiss,
            icon = Portrait("normal"), iconDie = Portrait("losing"), iconFull = Portrait("winning"),
        });
        return node;

        Sprite[] Portrait(string kind) =>
            puppet.portraits.TryGetValue(kind, out var name) ? [.. Heads(Portraits(id), name)] : [];
    }

    /// <summary>
    /// Returns the frames of a portrait: "rio", "rio-2", "rio-3" and so on. A sprite called "rio2" belongs to another character.
    /// </summary>
    static IEnumerable<Sprite> Heads(Atlas page, string name)
    {
        yield return page[name];
        for (var number = 2; page.Has($"{name}-{number}"); number++) yield return page[$"{name}-{number}"];
    }

    /// <summary>Returns the atlas with a character's portraits. Downloaded characters have their own.</summary>
    public static Atlas Portraits(string id)
    {
        var atlas = $"{SharedPortraits}-{id}";
        var hasAtlas = Base.Folder.IsPlainName(id) && Base.Folder.Content.Has($"art/{atlas}.json");
        return Atlas.Get(hasAtlas ? atlas : SharedPortraits);
    }

    /// <summary>
    /// Drops characters from the cache that have just been downloaded or couldn't be built, so that they are read again.
    /// </summary>
    public static void Invalidate(Predicate<string> hasCome)
    {
        foreach (var (id, found) in cache)
            if (found is null || hasCome(id)) cache.Remove(id);
    }

    /// <summary>Returns the colour behind a character's portrait; null for the default one.</summary>
    public static Color? PortraitColorOf(string id) => Find(id)?.Puppet.ground;

    static (PuppetRecord Puppet, StateMachine Motions, CastRecord Record)? Find(string id)
    {
        if (cache.TryGetValue(id, out var found)) return found;
        // Not cached, as the character may still be downloaded
        if (!Base.Folder.IsPlainName(id) || !Base.Folder.Content.Has(PuppetRecord.FileOf(id))) return null;
        try
        {
            var puppet = ContentFile.Read<PuppetRecord>(PuppetRecord.FileOf(id));
            if (puppet is null || Atlas.Get(puppet.atlas).Names.Count == 0) return cache[id] = null;
            return cache[id] = (puppet, PuppetMotions.Of(puppet), CastRecord.Load(id));
        }
        catch (Exception error) // a faulty character must not make every song unplayable
        {
            Log.Error($"The character '{id}' can't be built", error);
            return cache[id] = null;
        }
    }
}
