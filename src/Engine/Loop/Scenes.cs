using Hitline.Base;

namespace Hitline.Engine;

/// <summary>A scene change in progress. A held one is prepared, but waits for <see cref="Activate"/>.</summary>
public sealed class SceneLoad : IPending
{
    internal SceneLoad(string name, bool isHeld) => (Name, IsHeld) = (name, isHeld);

    public string Name { get; }
    public bool IsHeld { get; private set; }
    public bool IsDone { get; internal set; }

    public void Activate() => IsHeld = false;
}

/// <summary>Loads scenes by name, one at a time. Between two frames, the old scene ends and the new one is built.</summary>
public static class Scenes
{
    static readonly Dictionary<string, Action<Node>> builders = [];
    static SceneLoad? load;

    /// <summary>Raised with the name of the scene that has ended, before the next one is built.</summary>
    public static event Action<string>? Unloaded;

    /// <summary>Raised with the name of the scene that has been built, before its components are started.</summary>
    public static event Action<string>? Loaded;

    public static string Active { get; private set; } = "";

    /// <summary>The root node of everything in the scene.</summary>
    public static Node Root { get; private set; } = new("scene") { IsSceneRoot = true };

    /// <summary>The root node of everything that stays when the scene is replaced.</summary>
    public static Node Persistent { get; private set; } = new("survivors") { IsSceneRoot = true };

    /// <summary>True while the old scene is being torn down: objects that are hidden now weren't closed by the player.</summary>
    public static bool IsUnloading { get; private set; }

    /// <summary>The scene that is loaded instead of an unknown one.</summary>
    public static string Fallback { get; set; } = "";

    public static IEnumerable<string> Names => builders.Keys;

    public static bool Has(string name) => builders.ContainsKey(name);

    /// <summary>Returns all components of a type in the scene and among the survivors.</summary>
    public static IEnumerable<T> FindAll<T>(bool withHidden = false) where T : class =>
        Root.FindAll<T>(withHidden).Concat(Persistent.FindAll<T>(withHidden));

    /// <summary>Registers a scene. The builder adds the scene's objects to the node that it is given.</summary>
    public static void Register(string name, Action<Node> build) => builders[name] = build;

    public static SceneLoad Load(string name) => load = new(ResolveName(name), isHeld: false);

    /// <summary>Prepares a scene that waits for <see cref="SceneLoad.Activate"/>. A new <see cref="Load"/> replaces it.</summary>
    public static SceneLoad LoadHeld(string name) => load = new(ResolveName(name), isHeld: true);

    static string ResolveName(string name)
    {
        if (Has(name) || Fallback.Length == 0) return name;
        Log.Error($"There is no scene '{name}'");
        return Fallback;
    }

    /// <summary>Changes the scene if a change is due, and returns whether it did.</summary>
    internal static bool Change()
    {
        if (load is null || load.IsHeld) return false;
        var due = load;
        load = null;
        End();
        Active = due.Name;
        GameTime.EnterScene();
        if (builders.TryGetValue(due.Name, out var build)) Build(due.Name, build);
        else Log.Error($"There is no scene '{due.Name}'");
        due.IsDone = true;
        Listeners.Raise(ref Loaded, due.Name, due.Name);
        return true;
    }

    internal static void End()
    {
        IsUnloading = true;
        Lifecycle.End(Root);
        Lifecycle.DestroyQueued();
        Root = new("scene") { IsSceneRoot = true };
        IsUnloading = false;
        if (Active.Length > 0) Listeners.Raise(ref Unloaded, Active, Active);
    }

    internal static void Reset()
    {
        End();
        IsUnloading = true;
        Lifecycle.End(Persistent);
        IsUnloading = false;
        Persistent = new("survivors") { IsSceneRoot = true };
        Active = Fallback = "";
        load = null;
        Unloaded = Loaded = null;
        builders.Clear();
    }

    // The scene is built completely before it goes live, so that OnCreate of its components can find everything in it.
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
        content.SetParent(Root, keepWorldTransform: false);
    }
}
