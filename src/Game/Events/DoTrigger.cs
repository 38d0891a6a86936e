using Hitline.Engine;

namespace Hitline.Game.Events;

/// <summary>Something that others set off when their moment comes.</summary>
public abstract class DoTrigger : Component
{
    public abstract void Trigger();
}
