using Hitline.Base;

namespace Hitline.Engine;

/// <summary>Runs a callback of a component. An exception ends only this callback, and is logged only once.</summary>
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
