namespace Hitline.Studio.Music;

/// <summary>Renders the scores: songs with their charts, menu music and short sounds.</summary>
public static class MusicStudio
{
    /// <returns>The program's exit code.</returns>
    public static int Make(string[] names) => 0;
}
