using Hitline.Base;

namespace Hitline.Engine;

/// <summary>A component that exists once in the app: found in the scene or made at first use, and kept across scenes.</summary>
public abstract class Singleton<T> : Component where T : Singleton<T>, new()
{
    static T? instance;

    /// <summary>The instance; null if it would have to be created while the program quits.</summary>
    public static T? Instance
    {
        get
        {
            if (instance.Exists()) return instance;
            if (Loop.IsQuitRequested)
            {
                Log.Warning($"[Singleton] Instance '{typeof(T)}' already destroyed on application quit."
                    + " Won't create again - returning null.");
                return null;
            }
            return Find() ?? Make();
        }
    }

    protected internal override void OnCreate() => instance = (T)this;

    static T? Find()
    {
        var loaded = Scenes.FindAll<T>().Take(2).ToList();
        if (loaded.Count == 0) return null;
        if (loaded.Count > 1)
        {
            Log.Error("[Singleton] Something went really wrong  - there should never be more than 1 singleton!"
                + " Reopening the scene might fix it.");
            return loaded[0];
        }
        instance = loaded[0];
        instance.Node.MakePersistent();
        Log.Debug($"[Singleton] Using instance already created: {instance.Node.Name}");
        return instance;
    }

    static T Make()
    {
        var made = new Node($"(singleton) {typeof(T).Name}", Scenes.Persistent).Add(new T());
        Log.Debug($"[Singleton] An instance of {typeof(T)} is needed in the scene, so '{made.Node.Name}' was made;"
            + " it stays when the scene changes.");
        return made;
    }
}

/// <summary>A component that exists once in the app. The first instance stays; any later one destroys its own object.</summary>
public abstract class ServiceSingleton<T> : Component where T : ServiceSingleton<T>, new()
{
    static T? instance;

    public static T Instance
    {
        get
        {
            if (instance.Exists()) return instance;
            instance = Scenes.FindAll<T>().FirstOrDefault() ?? new Node(typeof(T).Name, Scenes.Persistent).Add(new T());
            instance.Node.MakePersistent();
            return instance;
        }
    }

    /// <summary>Returns false for a duplicate, whose object is then destroyed.</summary>
    protected bool TryClaimInstance()
    {
        if (!instance.Exists()) instance = (T)this;
        if (instance == this) return true;
        Node.Destroy();
        return false;
    }

    protected internal override void OnCreate() => TryClaimInstance();
}
