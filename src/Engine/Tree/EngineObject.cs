using System.Diagnostics.CodeAnalysis;

namespace Hitline.Engine;

/// <summary>
/// Something that can be destroyed while others still refer to it: a node or a component. Use <c>Exists()</c> instead of
/// comparing with null, and <c>OrNull()</c> before <c>?.</c> and <c>??</c>, which don't notice that an object was
/// destroyed.
/// </summary>
public abstract class EngineObject
{
    public bool IsDestroyed { get; internal set; }

    /// <summary>Whether destruction has begun: the last callbacks are running, and the object won't be shown again.</summary>
    internal bool IsBeingDestroyed { get; set; }
}

public static class EngineObjectExtensions
{
    public static bool Exists([NotNullWhen(true)] this EngineObject? value) => value is { IsDestroyed: false };

    public static T? OrNull<T>(this T? value) where T : EngineObject => value is { IsDestroyed: false } ? value : null;
}
