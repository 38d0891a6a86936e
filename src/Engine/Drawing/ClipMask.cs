namespace Hitline.Engine;

/// <summary>Clips everything below its object to the object's own rectangle.</summary>
public sealed class ClipMask : Component
{
    internal Clip Clip
    {
        get
        {
            var area = Node.MakeArea();
            var a = Node.ToWorld(new(area.Left, area.Bottom));
            var b = Node.ToWorld(new(area.Right, area.Top));
            return new(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y), Math.Max(a.X, b.X), Math.Max(a.Y, b.Y));
        }
    }
}
