using System.Numerics;

namespace Hitline.Engine;

/// <summary>
/// A still picture, around its object, of what lies beyond the edges of the screen. Hosts show it in the parts of a
/// window that the screen leaves free.
/// </summary>
public sealed class Surroundings : Component
{
    static PictureTexture? open;
    static string openFile = "";

    readonly string file;
    readonly float pixelsPerUnit;

    Camera? films;
    Vector2 middle;
    float pixelsOfUnit = 1;

    public Surroundings(string file, float pixelsPerUnit) => (this.file, this.pixelsPerUnit) = (file, pixelsPerUnit);

    /// <summary>Those of the present scene, if it has any.</summary>
    public static Surroundings? Shown { get; private set; }

    /// <summary>Opened when it is first asked for: most windows have the screen's shape.</summary>
    public PictureTexture? Picture
    {
        get
        {
            if (openFile != file) (open, openFile) = (PictureTexture.Open(file), file);
            return open;
        }
    }

    /// <summary>Where the middle of the picture lies, in pixels of the screen.</summary>
    public Vector2 Middle => Vector2.Transform(middle, Way);

    /// <summary>Pixels of the screen for each of the picture.</summary>
    public float Scale => pixelsOfUnit / pixelsPerUnit * Way.M11;

    Matrix3x2 Way => films?.Way ?? Matrix3x2.Identity;

    // A stage on a card of the interface has the interface around it.
    protected internal override void OnShow()
    {
        if (Node.FindAbove<Canvas>() is not null) return;
        if (films is null) Settle();
        Shown = this;
    }

    // Before the camera moves for the first time. They don't go along: nothing beside the screen shall draw the eye.
    void Settle()
    {
        if (Shown is { } before) (films, middle, pixelsOfUnit) = (before.films, before.middle, before.pixelsOfUnit);
        else if (Scenes.Root.FindAll<Camera>().FirstOrDefault(camera => (camera.Layers & Node.Layer) != 0) is { } camera)
            (films, middle, pixelsOfUnit) = (camera, Vector2.Transform(Node.Position, camera.ToWholeScreen), camera.PixelsPerUnit);
    }

    protected internal override void OnHide()
    {
        if (Shown == this) Shown = null;
    }

    internal static void Reset() => (Shown, open, openFile) = (null, null, "");
}
