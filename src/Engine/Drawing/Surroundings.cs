using System.Numerics;

namespace Hitline.Engine;

/// <summary>
/// A still picture of what lies beyond the edges of the screen, centred on its object. Hosts show it in the parts of the
/// window that the screen doesn't cover.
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

    /// <summary>The surroundings of the current scene; null if it has none.</summary>
    public static Surroundings? Shown { get; private set; }

    /// <summary>The picture. Opened on first use, because most windows have the screen's shape and don't need it.</summary>
    public PictureTexture? Picture
    {
        get
        {
            if (openFile != file) (open, openFile) = (PictureTexture.Open(file), file);
            return open;
        }
    }

    /// <summary>Centre of the picture, in screen pixels.</summary>
    public Vector2 Middle => Vector2.Transform(middle, Way);

    /// <summary>Screen pixels per pixel of the picture.</summary>
    public float Scale => pixelsOfUnit / pixelsPerUnit * Way.M11;

    Matrix3x2 Way => films?.Way ?? Matrix3x2.Identity;

    // A stage that is shown on a card of the interface has no surroundings.
    protected internal override void OnShow()
    {
        if (Node.FindAbove<Canvas>() is not null) return;
        if (films is null) Settle();
        Shown = this;
    }

    // Called before the camera first moves. The picture doesn't follow the camera, so that nothing beside the screen distracts.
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
