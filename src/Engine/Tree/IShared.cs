namespace Hitline.Engine;

/// <summary>
/// Marks objects that copies of a node share, such as pictures, sounds and fonts. All other helper objects of its
/// components are copied along with a node. C# records, and all types from layers that don't know the engine, are shared
/// without this mark.
/// </summary>
public interface IShared;
