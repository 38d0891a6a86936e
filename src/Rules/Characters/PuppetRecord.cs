using System.Numerics;
using Hitline.Base;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Characters;

/// <summary>The drawing of a cut-out character: its parts, and how they are placed in each pose (see content/cast).</summary>
public sealed class PuppetRecord : IChecked
{
    const int MaxParts = 200;

    public static readonly string[] NeededPoses =
        ["idle", "beat", "left", "down", "up", "right", "hold-left", "hold-down", "hold-up", "hold-right", "miss"];

    public string atlas = "";
    /// <summary>Background colour of the portraits.</summary>
    public Color ground = Color.White;
    /// <summary>Sprites of the page "portraits" for each state: "normal", "losing", "winning".</summary>
    public Dictionary<string, string> portraits = [];
    /// <summary>In drawing order. Each part must come after its parent.</summary>
    public List<PuppetPart> parts = [];
    public Dictionary<string, PuppetPose> poses = [];

    public static string FileOf(string id) => $"cast/{id}.puppet.json";

    // Building the character would never end if parts were each other's parents, or formed a very long chain.
    public void Check(Action<string> report)
    {
        if (parts.Count > MaxParts)
        {
            report($"has {parts.Count} parts; the maximum is {MaxParts}");
            parts.RemoveRange(MaxParts, parts.Count - MaxParts);
        }
        if (parts.RemoveAll(part => part.name.Length == 0) > 0) report("has parts without a name");
        HashSet<string> earlier = [""];
        foreach (var part in parts)
        {
            if (!earlier.Contains(part.parent))
            {
                report($"has a part '{part.name}' whose parent '{part.parent}' doesn't come before it");
                part.parent = "";
            }
            earlier.Add(part.name);
        }
    }
}

public sealed class PuppetPart
{
    public string name = "";
    /// <summary>Name of the parent part; empty for a part attached to the character itself.</summary>
    public string parent = "";
    public Vector2 at;
    public string sprite = "";
    /// <summary>Frame animation that begins with the sprite; null for a still part.</summary>
    public FramesRecord? frames;
    /// <summary>Whether the part shows only in the poses that list it in <see cref="PuppetPose.faces"/>.</summary>
    public bool face;
}

public sealed class PuppetPose
{
    public List<string> faces = [];
    /// <summary>Transforms of parts by name. Parts not listed here stay as drawn.</summary>
    public Dictionary<string, PartTransform> parts = [];

    public PartTransform TransformOf(string part) => parts.GetValueOrDefault(part, PartTransform.Rest);
}

/// <summary>Transform of a part in a pose: rotation in degrees, offset from its usual position in units, and scale.</summary>
public struct PartTransform
{
    public float turn, x, y, scaleX, scaleY;

    public static readonly PartTransform Rest = new() { scaleX = 1, scaleY = 1 };
}
