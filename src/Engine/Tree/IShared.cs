namespace Hitline.Engine;

/// <summary>
/// One for all who refer to it: pictures, sounds, fonts. When an object of the scene is copied, its copy gets helpers of
/// its own, but refers to the same of these. Records of C#, and whatever lies in a layer that knows no scene, are shared
/// without saying so.
/// </summary>
public interface IShared;
