using Hitline.Base;

namespace Hitline.Engine;

/// <summary>A scene change under way. Held back, it waits just short of its end until it is let in.</summary>
public sealed class SceneLoad : IPending
{
    internal SceneLoad(string name, bool isHeld) => (Name, IsHeld) = (name, isHeld);

    public string Name { get; }
    public bool IsHeld { get; private set; }
    public bool IsDone { get; internal set; }

    public void LetIn() => IsHeld = false;
}

/// <summary>
/// One scene at a time, by name. A change happens between two frames: the old scene ends, then the new one is built.
/// </summary>
public static class Scenes
{
    static readonly Dictionary<string, Action<Node>> builders = [];
    static SceneLoad? load;

    /// <summary>The scene of this name has ended; the next one is not there yet.</summary>
    public static event Action<string>? Unloaded;

    /// <summary>The scene of this name is built; its start steps follow.</summary>
    public static event Action<string>? Loaded;

    public static string Active { get; private set; } = "";

    /// <summary>Everything in the scene hangs here.</summary>
    public static Node Root { get; private set; } = new("scene") { IsTop = true };

    /// <summary>What stays when the scene is replaced.</summary>
    public static Node Survivors { get; private set; } = new("survivors") { IsTop = true };

    /// <summary>The old scene is being torn down: what is hidden now was not closed by the player.</summary>
    public static bool IsEnding { get; private set; }

    /// <summary>The scene to load in place of an unknown one.</summary>
    public static string Fallback { get; set; } = "";

    public static IEnumerable<string> Names => builders.Keys;

    public static bool Has(string name) => builders.ContainsKey(name);

    /// <summary>Every component of a kind in all that is loaded.</summary>
    public static IEnumerable<T> FindAll<T>(bool withHidden = false) where T : class =>
        Root.FindAll<T>(withHidden).Concat(Survivors.FindAll<T>(withHidden));

    /// <summary>Names a scene; the builder hangs its objects under the node that it is given.</summary>
    public static void Register(string name, Action<Node> build) => builders[name] = build;

    public static SceneLoad Load(string name) => load = new(Known(name), isHeld: false);

    /// <summary>Prepares a scene that comes in when it is let in. A plain load before that discards it.</summary>
    public static SceneLoad LoadHeld(string name) => load = new(Known(name), isHeld: true);

    static string Known(string name)
    {
        if (Has(name) || Fallback.Length == 0) return name;
        Log.Error($"There is no scene '{name}'");
        return Fallback;
    }

    /// <summary>Changes the scene if one is due. True when it did.</summary>
    internal static bool Change()
    {
        if (load is not { IsHeld: false } due) return false;
        load = null;
        End();
        Active = due.Name;
        GameTime.EnterScene();
        if (builders.TryGetValue(due.Name, out var build)) Build(due.Name, build);
        else Log.Error($"There is no scene '{due.Name}'");
        due.IsDone = true;
        Listeners.Tell(ref Loaded, due.Name, due.Name);
        return true;
    }

    internal static void End()
    {
        IsEnding = true;
        Lives.End(Root);
        Lives.EndDoomed();
        Root = new("scene") { IsTop = true };
        IsEnding = false;
        if (Active.Length > 0) Listeners.Tell(ref Unloaded, Active, Active);
    }

    internal static void Reset()
    {
        End();
        IsEnding = true;
        Lives.End(Survivors);
        IsEnding = false;
        Survivors = new("survivors") { IsTop = true };
        (Active, Fallback, load, Unloaded, Loaded) = ("", "", null, null, null);
        builders.Clear();
    }

    // Built in one piece before anything in it lives, so that creation steps see the whole scene.
    static void Build(string name, Action<Node> build)
    {
        var content = new Node(name);
        try
        {
            build(content);
        }
        catch (Exception error)
        {
            Log.Error($"Scene '{name}' can't be built", error);
        }
        content.SetParent(Root, keepWorldPlace: false);
    }
}
