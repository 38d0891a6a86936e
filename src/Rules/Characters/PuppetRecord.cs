using System.Numerics;
using Hitline.Base;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Characters;

/// <summary>A cut-out character as it is drawn: its parts, and how they stand in each pose (see content/cast).</summary>
public sealed class PuppetRecord : IChecked
{
    const int MostParts = 200;

    public static readonly string[] NeededPoses =
        ["idle", "beat", "left", "down", "up", "right", "hold-left", "hold-down", "hold-up", "hold-right", "miss"];

    public string atlas = "";
    /// <summary>The colour behind its portrait.</summary>
    public Color ground = Color.White;
    /// <summary>Sprites of the page "portraits": "normal", "losing", "winning".</summary>
    public Dictionary<string, string> portraits = [];
    /// <summary>In drawing order, each after its parent.</summary>
    public List<PuppetPart> parts = [];
    public Dictionary<string, PuppetPose> poses = [];

    public static string FileOf(string id) => $"cast/{id}.puppet.json";

    // Parts that hold each other in a circle, or in a very long row, would never be built
    public void Check(Action<string> report)
    {
        if (parts.Count > MostParts)
        {
            report($"has {parts.Count} parts, and {MostParts} are the most");
            parts.RemoveRange(MostParts, parts.Count - MostParts);
        }
        if (parts.RemoveAll(part => part.name.Length == 0) > 0) report("has parts without a name");
        HashSet<string> earlier = [""];
        foreach (var part in parts)
        {
            if (!earlier.Contains(part.parent))
            {
                report($"has '{part.name}' on '{part.parent}', which isn't there before it");
                part.parent = "";
            }
            earlier.Add(part.name);
        }
    }
}

public sealed class PuppetPart
{
    public string name = "";
    /// <summary>None for a part of the character itself.</summary>
    public string parent = "";
    public Vector2 at;
    public string sprite = "";
    /// <summary>The sprite is the first of several, drawn frame by frame.</summary>
    public FramesRecord? frames;
    /// <summary>Shows only in the poses that name it.</summary>
    public bool face;
}

public sealed class PuppetPose
{
    public List<string> faces = [];
    /// <summary>What isn't named here stands as it is drawn.</summary>
    public Dictionary<string, PartPlace> parts = [];

    public PartPlace PlaceOf(string part) => parts.GetValueOrDefault(part, PartPlace.Rest);
}

/// <summary>Degrees, units added to the part's own place, and scale.</summary>
public struct PartPlace
{
    public float turn, x, y, scaleX, scaleY;

    public static readonly PartPlace Rest = new() { scaleX = 1, scaleY = 1 };
}
