using Hitline.Engine;
using Hitline.Rules.Storage;

namespace Hitline.Game.UI;

/// <summary>Shows its node until the player has pressed it once.</summary>
public sealed class OneTimeClick : Component
{
    /// <summary>Key under which the press is saved; the name of the node if empty.</summary>
    public string key = "";

    public void Click()
    {
        PlayerDataStore.ShowsHint(key).Value = false;
        Node.Active = false;
    }

    protected override void OnStart()
    {
        if (key.Length == 0) key = Node.Name;
        Node.Active = PlayerDataStore.ShowsHint(key);
    }
}

/// <summary>Marks a button that costs something. Keys only press it after the player has moved to it.</summary>
public sealed class Price : Component;

/// <summary>Destroys its node after some time.</summary>
public sealed class ECdestroyMe : Component
{
    float timer;

    public float deathtimer = 10;

    protected override void OnFrame()
    {
        timer += GameTime.Delta;
        if (timer >= deathtimer) Node.Destroy();
    }
}
