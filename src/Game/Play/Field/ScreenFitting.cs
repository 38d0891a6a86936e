using System.Numerics;
using Hitline.Engine;

namespace Hitline.Game.Play;

/// <summary>Scales its object so that its leftmost point reaches the left edge of the screen.</summary>
public sealed class FitLeftPointToScreen : Component
{
    public required Node leftPoint;

    /// <summary>World units between that point and the edge.</summary>
    public float padding;

    protected override void OnStart()
    {
        var room = padding + Math.Abs(leftPoint.Position.X);
        if (Screen.Landscape || room == 0 || Camera.Main is not { } camera) return;
        Node.LocalScale *= camera.Size * Screen.Width / Screen.Height / room;
    }
}

public enum ScreenAnchor
{
    TOP_LEFT = 0, TOP_CENTER = 1, TOP_RIGHT = 2,
    MIDDLE_LEFT = 3, MIDDLE_CENTER = 4, MIDDLE_RIGHT = 5,
    BOTTOM_LEFT = 6, BOTTOM_CENTER = 7, BOTTOM_RIGHT = 8,
}

/// <summary>Puts an object of the world at an edge or a corner of the screen when it is created.</summary>
public sealed class WorldObjectPositionController : Component
{
    public ScreenAnchor anchor = ScreenAnchor.MIDDLE_CENTER;

    /// <summary>Taken off on every side: at the left edge a negative x leads inwards.</summary>
    public Vector2 offsetPosition;

    protected override void OnCreate()
    {
        if (Camera.Main is not { } camera) return;
        var (column, row) = ((int)anchor % 3, (int)anchor / 3);
        var edge = camera.ScreenToWorld(new(column == 2 ? Screen.Width : 0, row == 0 ? Screen.Height : 0)) - offsetPosition;
        Node.Position = new(column == 1 ? Node.Position.X : edge.X, row == 1 ? Node.Position.Y : edge.Y);
    }
}
