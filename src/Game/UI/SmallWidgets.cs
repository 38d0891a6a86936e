using Hitline.Engine;
using Hitline.Rules.Storage;

namespace Hitline.Game.UI;

/// <summary>Shows its object until the player has pressed it once.</summary>
public sealed class OneTimeClick : Component
{
    /// <summary>The key under which the press is remembered; the object's name, unless set.</summary>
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

/// <summary>Marks a button that costs something: no key presses it unless the player has moved there.</summary>
public sealed class Price : Component;

/// <summary>Removes its object after a time.</summary>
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
