namespace Hitline.Rules.Story;

/// <summary>The films that can be shown before the first screen, in order. Each is shown only once.</summary>
public sealed class GameIntroDataConfig
{
    public const string File = "intros.json";

    public List<GameIntroData> listGameIntroData = [];
}

public sealed class GameIntroData
{
    /// <summary>Name of a film in content/films, without extension. Also the key under which the film is saved as seen.</summary>
    public string url = "";

    /// <summary>Texts shown during the film.</summary>
    public List<IntroLine> lines = [];
}

public sealed class IntroLine
{
    /// <summary>Time in the film at which the line appears, in seconds.</summary>
    public float time;
    public string text = "";
}
