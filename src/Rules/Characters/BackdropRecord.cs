using System.Numerics;
using Hitline.Base;

namespace Hitline.Rules.Characters;

/// <summary>The drawn layers of a stage, from back to front (see content/art).</summary>
public sealed class BackdropRecord
{
    public const string Default = "jetty";

    public Color water = Color.Hex("#0C2238");

    /// <summary>Layers for a portrait and for a landscape screen.</summary>
    public List<BackdropLayer> layers = [], wide = [];

    /// <summary>
    /// Picture of the whole stage, for windows that show more than the screen; empty for none. It has <see cref="AroundDensity"/>
    /// pixels for each pixel of the screen.
    /// </summary>
    public string around = "";
    public const float AroundDensity = 0.5f;

    public static string FileOf(string name) => $"stages/{name}.json";
}

public sealed class BackdropLayer
{
    public string atlas = "", sprite = "";
    /// <summary>Position in world units from the middle of a portrait screen.</summary>
    public Vector2 at;
    /// <summary>Parallax factor: 1 for a layer fixed in the world, 0 for one that moves with the camera.</summary>
    public float share;
    /// <summary>Whether the layer is drawn in front of the singers.</summary>
    public bool front;
    /// <summary>Whether the layer is drawn in front of the notes, too.</summary>
    public bool overNotes;
    /// <summary>Degrees by which a hanging layer swings to each side; 0 for none.</summary>
    public float sway;
}
