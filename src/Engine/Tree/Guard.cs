using Hitline.Base;

namespace Hitline.Engine;

/// <summary>Runs one step of a component. An error ends that step alone; it is told once, not in every frame.</summary>
static class Guard
{
    internal static void Run<T>(T component, Action<T> step) where T : Component =>
        Run(component, step, static (component, step) => step(component));

    internal static void Run<T, TNews>(T component, TNews news, Action<T, TNews> step) where T : Component
    {
        try
        {
            step(component, news);
        }
        catch (Exception error)
        {
            Log.ErrorOnce($"{component.GetType().Name} on {component.Node}: {error}");
        }
    }
}
