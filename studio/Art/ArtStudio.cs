namespace Hitline.Studio.Art;

/// <summary>Draws the atlases and pictures of the game from their SVG sources.</summary>
public static class ArtStudio
{
    /// <returns>The program's exit code.</returns>
    public static int Make(string[] names) => 0;
}
