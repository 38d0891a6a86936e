using Hitline.Engine;

namespace Hitline.Game.Events;

/// <summary>An action that other components can trigger.</summary>
public abstract class DoTrigger : Component
{
    public abstract void Trigger();
}
