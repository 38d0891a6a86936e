using System.Numerics;

namespace Hitline.Engine;

/// <summary>
/// A still picture of what lies beyond the edges of the screen, centred on its object. Hosts show it in the parts of the
/// window that the screen doesn't cover.
/// </summary>
public sealed class LetterboxPicture : Component
{
    static PictureTexture? open;
    static string openFile = "";

    readonly string file;
    readonly float pixelsPerUnit;

    Camera? viewCamera;
    Vector2 middle;
    float screenPixelsPerUnit = 1;

    public LetterboxPicture(string file, float pixelsPerUnit) => (this.file, this.pixelsPerUnit) = (file, pixelsPerUnit);

    /// <summary>The surroundings of the current scene; null if it has none.</summary>
    public static LetterboxPicture? Shown { get; private set; }

    /// <summary>The picture. Opened on first use, because most windows have the screen's shape and don't need it.</summary>
    public PictureTexture? Picture
    {
        get
        {
            if (openFile != file)
            {
                open = PictureTexture.Open(file);
                openFile = file;
            }
            return open;
        }
    }

    /// <summary>Centre of the picture, in screen pixels.</summary>
    public Vector2 Middle => Vector2.Transform(middle, InsetTransform);

    /// <summary>Screen pixels per pixel of the picture.</summary>
    public float Scale => screenPixelsPerUnit / pixelsPerUnit * InsetTransform.M11;

    Matrix3x2 InsetTransform => viewCamera?.InsetTransform ?? Matrix3x2.Identity;

    // A stage that is shown on a card of the interface has no surroundings.
    protected internal override void OnShow()
    {
        if (Node.FindAbove<Canvas>() is not null) return;
        if (viewCamera is null) FixPosition();
        Shown = this;
    }

    // Called before the camera first moves. The picture doesn't follow the camera, so that nothing beside the screen distracts.
    void FixPosition()
    {
        if (Shown is { } before)
        {
            viewCamera = before.viewCamera;
            middle = before.middle;
            screenPixelsPerUnit = before.screenPixelsPerUnit;
            return;
        }
        viewCamera = Scenes.Root.FindAll<Camera>().FirstOrDefault(camera => (camera.Layers & Node.Layer) != 0);
        if (viewCamera is null) return;
        middle = Vector2.Transform(Node.Position, viewCamera.ToScreenWithoutInset);
        screenPixelsPerUnit = viewCamera.PixelsPerUnit;
    }

    protected internal override void OnHide()
    {
        if (Shown == this) Shown = null;
    }

    internal static void Reset() => (Shown, open, openFile) = (null, null, "");
}
