using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// What is built into the game, by path without extension and by kind: templates that code describes, and files that a
/// source can read. Letter case does not matter. A thing is made at its first use and is the same for everyone from then on.
/// </summary>
public static class Resources
{
    static readonly Dictionary<(string Path, Type Kind), Func<object?>> makers = new(new IgnoreCase());
    static readonly List<(Type Kind, Func<string, object?> Read)> sources = [];
    static readonly Dictionary<(string Path, Type Kind), object?> known = new(new IgnoreCase());

    /// <summary>Names a thing that code makes.</summary>
    public static void Register<T>(string path, Func<T> make) where T : class => makers[(path, typeof(T))] = make;

    /// <summary>Names an object tree; the builder fills it.</summary>
    public static void Register(string path, Action<Node> build) => Register(path, () =>
    {
        var template = new Node(path[(path.LastIndexOf('/') + 1)..]);
        build(template);
        return template;
    });

    /// <summary>Says how things of a kind are read from a path; it answers none for what it does not have.</summary>
    public static void AddSource<T>(Func<string, T?> read) where T : class => sources.Add((typeof(T), read));

    /// <summary>None when there is no such thing, told by the caller.</summary>
    public static T? Find<T>(string path) where T : class
    {
        if (known.TryGetValue((path, typeof(T)), out var found) && found is not Thing { IsDestroyed: true }) return (T?)found;
        return (T?)(known[(path, typeof(T))] = Make<T>(path));
    }

    /// <summary>Those that have come anew are made again at their next use. Who has an old one keeps it.</summary>
    /// <param name="hasCome">Is given the name without its folder.</param>
    public static void Forget(Predicate<string> hasCome)
    {
        foreach (var key in known.Keys)
            if (hasCome(key.Path[(key.Path.LastIndexOf('/') + 1)..])) known.Remove(key);
    }

    public static void Reset()
    {
        makers.Clear();
        sources.Clear();
        known.Clear();
    }

    static T? Make<T>(string path) where T : class
    {
        try
        {
            if (makers.TryGetValue((path, typeof(T)), out var make)) return (T?)make();
            foreach (var (kind, read) in sources)
                if (kind == typeof(T) && read(path) is T found) return found;
        }
        catch (Exception error)
        {
            Log.Error($"The resource {path}", error);
        }
        return null;
    }

    sealed class IgnoreCase : IEqualityComparer<(string Path, Type Kind)>
    {
        public bool Equals((string Path, Type Kind) a, (string Path, Type Kind) b) =>
            a.Kind == b.Kind && string.Equals(a.Path, b.Path, StringComparison.OrdinalIgnoreCase);

        public int GetHashCode((string Path, Type Kind) key) =>
            HashCode.Combine(key.Kind, StringComparer.OrdinalIgnoreCase.GetHashCode(key.Path));
    }
}
