using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// The resources of the game, by type and by path without extension; letter case doesn't matter. They are templates built
/// by code, or files that a source reads. Each is made at its first use and then shared by all callers.
/// </summary>
public static class Resources
{
    static readonly Dictionary<(string Path, Type Kind), Func<object?>> factories = new(new IgnoreCase());
    static readonly List<(Type Kind, Func<string, object?> Read)> sources = [];
    static readonly Dictionary<(string Path, Type Kind), object?> cache = new(new IgnoreCase());

    /// <summary>Registers a resource that code creates.</summary>
    public static void Register<T>(string path, Func<T> make) where T : class => factories[(path, typeof(T))] = make;

    /// <summary>Registers a template; the builder adds its components and children.</summary>
    public static void Register(string path, Action<Node> build) => Register(path, () =>
    {
        var template = new Node(LastPart(path));
        build(template);
        return template;
    });

    /// <summary>Registers a function that reads resources of a type. It returns null for paths that it doesn't know.</summary>
    public static void AddSource<T>(Func<string, T?> read) where T : class => sources.Add((typeof(T), read));

    /// <summary>Returns a resource, or null if there is none. It is up to the caller to log that.</summary>
    public static T? Find<T>(string path) where T : class
    {
        if (cache.TryGetValue((path, typeof(T)), out var found) && found is not EngineObject { IsDestroyed: true })
            return (T?)found;
        var made = Make<T>(path);
        cache[(path, typeof(T))] = made;
        return made;
    }

    /// <summary>
    /// Removes resources from the cache if their files have just been downloaded, so that their next use makes them again.
    /// Resources already in use stay as they are.
    /// </summary>
    /// <param name="isUpdated">Is given the last part of the resource's path.</param>
    public static void Invalidate(Predicate<string> isUpdated)
    {
        foreach (var key in cache.Keys)
            if (isUpdated(LastPart(key.Path))) cache.Remove(key);
    }

    public static void Reset()
    {
        factories.Clear();
        sources.Clear();
        cache.Clear();
    }

    static string LastPart(string path) => path[(path.LastIndexOf('/') + 1)..];

    static T? Make<T>(string path) where T : class
    {
        try
        {
            if (factories.TryGetValue((path, typeof(T)), out var make)) return (T?)make();
            foreach (var (kind, read) in sources)
                if (kind == typeof(T) && read(path) is T found) return found;
        }
        catch (Exception error)
        {
            Log.Error($"The resource {path} can't be loaded", error);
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
