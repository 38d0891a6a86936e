namespace Hitline.Rules.Story;

/// <summary>The films that can be shown before the first screen, in their order. Each comes once.</summary>
public sealed class GameIntroDataConfig
{
    public const string File = "intros.json";

    public List<GameIntroData> listGameIntroData = [];
}

public sealed class GameIntroData
{
    /// <summary>A film of content/films, without its ending. That it was seen is stored under this name.</summary>
    public string url = "";

    /// <summary>What is told meanwhile.</summary>
    public List<IntroLine> lines = [];
}

public sealed class IntroLine
{
    /// <summary>Second of the film from which on it stands there.</summary>
    public float time;
    public string text = "";
}
