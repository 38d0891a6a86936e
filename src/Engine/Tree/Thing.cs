using System.Diagnostics.CodeAnalysis;

namespace Hitline.Engine;

/// <summary>
/// What can be destroyed while others still refer to it: nodes and components. Ask <c>Exists()</c> instead of comparing
/// with null, and <c>OrNone()</c> before <c>?.</c> and <c>??</c>, which see a destroyed thing as present.
/// </summary>
public abstract class Thing
{
    public bool IsDestroyed { get; internal set; }

    /// <summary>Its end has begun: it takes its last steps and will not be shown again.</summary>
    internal bool IsEnding { get; set; }
}

public static class ThingExtensions
{
    public static bool Exists([NotNullWhen(true)] this Thing? thing) => thing is { IsDestroyed: false };

    public static T? OrNone<T>(this T? thing) where T : Thing => thing is { IsDestroyed: false } ? thing : null;
}
