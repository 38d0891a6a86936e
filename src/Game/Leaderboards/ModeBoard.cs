using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Game.Leaderboards;

/// <summary>The leaderboard of a mode, and how it is presented.</summary>
public sealed record ModeBoard(GameMode Mode, string Caption, string Icon, Color Color)
{
    public static readonly ModeBoard[] All =
    [
        new(GameMode.StoryMode, "Story", "story", Color.Hex("#1D4E6F")),
        new(GameMode.FreePlay, "Free play", "free-play", Color.Hex("#1F6B4F")),
        new(GameMode.FreePlayNoteUp, "Rising notes", "story-rising", Color.Hex("#5A3F86")),
        new(GameMode.SkywayFreePlay, "Stone hop", "hopping", Color.Hex("#8A4630")),
    ];

    /// <summary>The leaderboard that was opened last.</summary>
    public static ModeBoard Chosen { get; private set; } = All[0];

    public void Choose() => Chosen = this;

    public static void Reset() => Chosen = All[0];
}
