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
    public Vector2 Middle { get; private set; }

    /// <summary>Pixels of the screen for each of the picture.</summary>
    public float Scale { get; private set; } = 1;

    // A stage on a card of the interface has the interface around it.
    protected internal override void OnShow()
    {
        if (Node.FindAbove<Canvas>() is null) Shown = this;
    }

    // They stay where they are when the camera moves: nothing beside the screen shall draw the eye.
    protected internal override void OnStart()
    {
        if (Camera.All.Find(camera => (camera.Layers & Node.Layer) != 0) is not { } films) return;
        (Middle, Scale) = (films.WorldToScreen(Node.Position), films.PixelsPerUnit / pixelsPerUnit);
    }

    protected internal override void OnHide()
    {
        if (Shown == this) Shown = null;
    }

    internal static void Reset() => (Shown, open, openFile) = (null, null, "");
}
