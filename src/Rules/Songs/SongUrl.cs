using Hitline.Rules.App;

namespace Hitline.Rules.Songs;

/// <summary>Where the downloadable stage and chart of a song lie for one difficulty.</summary>
public sealed class SongUrl
{
    public Difficulty difficultMode;
    /// <summary>Empty when the difficulty has no bundle of its own.</summary>
    public string assetUrl = "";

    public bool IsValid => assetUrl.Length > 0;
}

public sealed class SongUrlCollection
{
    public List<SongUrl> songUrls =
    [
        new() { difficultMode = Difficulty.easy },
        new() { difficultMode = Difficulty.normal },
        new() { difficultMode = Difficulty.hard },
        new() { difficultMode = Difficulty.hell },
    ];
}
