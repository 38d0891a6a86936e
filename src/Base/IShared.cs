namespace Hitline.Base;

/// <summary>
/// One for all who refer to it: pictures, sounds, fonts, records of content. When an object of the scene is copied, its
/// copy gets helpers of its own, but refers to the same of these. Records of C# are shared without saying so.
/// </summary>
public interface IShared;
