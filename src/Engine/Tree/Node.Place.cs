using System.Numerics;

namespace Hitline.Engine;

// The transform of the node: x to the right, y up, angles in degrees counterclockwise.
public sealed partial class Node
{
    Vector2 position, scale = Vector2.One;
    float rotation;
    Matrix3x2 world = Matrix3x2.Identity;
    bool moved = true;

    /// <summary>The rectangle of an interface control; null for objects in the world.</summary>
    public Area? Area { get; private set; }

    /// <summary>Position relative to the parent.</summary>
    public Vector2 LocalPosition
    {
        get
        {
            if (Area is not null) UpdateTransform();
            return position;
        }
        set
        {
            if (Area is { } area)
            {
                UpdateTransform();
                area.Position += value - position;
                return;
            }
            if (position == value) return;
            position = value;
            MarkMoved();
        }
    }

    public float LocalRotation
    {
        get => rotation;
        set
        {
            if (rotation == value) return;
            rotation = value;
            MarkMoved();
        }
    }

    /// <summary>Scale relative to the parent. A negative width mirrors the object.</summary>
    public Vector2 LocalScale
    {
        get => scale;
        set
        {
            if (scale == value) return;
            scale = value;
            MarkMoved();
        }
    }

    /// <summary>Position in the world; for interface controls, in screen pixels.</summary>
    public Vector2 Position
    {
        get => WorldMatrix.Translation;
        set => LocalPosition = Parent is { } parent ? parent.ToLocal(value) : value;
    }

    public float Rotation
    {
        get => MathF.Atan2(WorldMatrix.M12, WorldMatrix.M11) * (180 / MathF.PI);
        set => LocalRotation += value - Rotation;
    }

    /// <summary>Scale in the world, including that of all ancestors.</summary>
    public Vector2 Scale => new(
        new Vector2(WorldMatrix.M11, WorldMatrix.M12).Length(),
        new Vector2(WorldMatrix.M21, WorldMatrix.M22).Length() * MathF.Sign(WorldMatrix.GetDeterminant()));

    /// <summary>Transforms the object's local space to the world.</summary>
    public Matrix3x2 WorldMatrix
    {
        get
        {
            UpdateTransform();
            return world;
        }
        private set
        {
            var local = Parent is { } parent && Matrix3x2.Invert(parent.WorldMatrix, out var back) ? value * back : value;
            LocalPosition = local.Translation;
            rotation = MathF.Atan2(local.M12, local.M11) * (180 / MathF.PI);
            scale = new(
                new Vector2(local.M11, local.M12).Length(),
                new Vector2(local.M21, local.M22).Length() * (local.GetDeterminant() < 0 ? -1 : 1));
            MarkMoved();
        }
    }

    public Vector2 ToWorld(Vector2 local) => Vector2.Transform(local, WorldMatrix);

    public Vector2 ToLocal(Vector2 point) =>
        Matrix3x2.Invert(WorldMatrix, out var back) ? Vector2.Transform(point, back) : Vector2.Zero;

    /// <summary>Whether the object is too small to be seen. Parts of a screen are this small until they appear.</summary>
    public bool IsTiny => Vector2.Distance(ToWorld(Vector2.Zero), ToWorld(Vector2.UnitX)) < 0.01f;

    /// <summary>Makes the object an interface control, and returns its rectangle.</summary>
    public Area MakeArea() => Area ??= new Area(this);

    internal void MarkMoved()
    {
        if (moved) return;
        moved = true;
        foreach (var child in children) child.MarkMoved();
    }

    void UpdateTransform()
    {
        if (!moved) return;
        var above = Parent is { } parent ? parent.WorldMatrix : Matrix3x2.Identity;
        moved = false;
        if (Area is { } area) position = area.UpdatePosition(Parent?.Area);
        if (rotation == 0)
        {
            world = new Matrix3x2(scale.X, 0, 0, scale.Y, position.X, position.Y) * above;
            return;
        }
        var (sin, cos) = MathF.SinCos(rotation * (MathF.PI / 180));
        world = new Matrix3x2(
            scale.X * cos, scale.X * sin, -scale.Y * sin, scale.Y * cos, position.X, position.Y) * above;
    }
}
