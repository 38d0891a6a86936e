using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// A property that tweens and clips can animate: up to four numbers that are read from and written to an object. Any new
/// kind of animated value needs just one more channel.
/// </summary>
public sealed class Channel(
    Func<Node, EngineObject?> find, Func<EngineObject, Vector4> read, Action<EngineObject, Vector4> write) : IShared
{
    /// <summary>Whether the value jumps instead of being interpolated, as there is nothing between on and off.</summary>
    public bool IsStepped { get; init; }

    public static readonly Channel Position = OfNode(n => n.LocalPosition, (n, v) => n.LocalPosition = v);
    public static readonly Channel AnchoredPosition = OfNode(n => n.MakeArea().Position, (n, v) => n.MakeArea().Position = v);
    public static readonly Channel Scale = OfNode(n => n.LocalScale, (n, v) => n.LocalScale = v);
    public static readonly Channel Rotation = new(
        node => node,
        target => new(((Node)target).LocalRotation, 0, 0, 0),
        (target, value) => ((Node)target).LocalRotation = value.X);

    public static readonly Channel Tint = Of<IColored>(
        c => new(c.Color.R, c.Color.G, c.Color.B, c.Color.A), (c, v) => c.Color = new(v.X, v.Y, v.Z, v.W));
    public static readonly Channel Alpha = Of<IColored>(
        c => new(c.Color.A, 0, 0, 0), (c, v) => c.Color = c.Color.Fade(v.X));

    public static readonly Channel Active = new(
        node => node,
        target => new(((Node)target).Active ? 1 : 0, 0, 0, 0),
        (target, value) => ((Node)target).Active = value.X >= 0.5f)
    { IsStepped = true };

    /// <summary>Creates a channel for a component, which is found on a node by its type.</summary>
    public static Channel Of<T>(Func<T, Vector4> read, Action<T, Vector4> write) where T : class =>
        new(
            node => node.Get<T>() as EngineObject,
            target => read((T)(object)target),
            (target, value) => write((T)(object)target, value));

    static Channel OfNode(Func<Node, Vector2> read, Action<Node, Vector2> write) => new(
        node => node,
        target => new(read((Node)target), 0, 0),
        (target, value) => write((Node)target, new(value.X, value.Y)));

    /// <summary>Returns what holds the value on a node: the node itself or one of its components; null if none does.</summary>
    public EngineObject? Find(Node node) => find(node);

    public Vector4 Read(EngineObject target) => read(target);

    public void Write(EngineObject target, Vector4 value) => write(target, value);
}

/// <summary>Something that is tinted by a colour, including its alpha.</summary>
public interface IColored
{
    Color Color { get; set; }
}
