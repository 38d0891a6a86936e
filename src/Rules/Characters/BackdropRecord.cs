using System.Numerics;
using Hitline.Base;

namespace Hitline.Rules.Characters;

/// <summary>The drawn layers of a stage, from back to front (see content/art).</summary>
public sealed class BackdropRecord
{
    public const string Default = "jetty";

    public Color water = Color.Hex("#0C2238");

    /// <summary>For a portrait and for a landscape screen.</summary>
    public List<BackdropLayer> layers = [], wide = [];

    /// <summary>Picture of the whole stage, for windows that show more than the screen, and its pixels for each of the screen.</summary>
    public string around = "";
    public const float AroundDensity = 0.5f;

    public static string FileOf(string name) => $"stages/{name}.json";
}

public sealed class BackdropLayer
{
    public string atlas = "", sprite = "";
    /// <summary>Units from the middle of a portrait screen.</summary>
    public Vector2 at;
    /// <summary>How much of the camera's movement it shows: 1 stands in the world, 0 goes along with the camera.</summary>
    public float share;
    /// <summary>Hides the singers.</summary>
    public bool front;
    /// <summary>Hides the notes, too.</summary>
    public bool overNotes;
    /// <summary>Hangs, and swings by so many degrees to each side.</summary>
    public float sway;
}
