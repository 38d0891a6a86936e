using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;

namespace Hitline.Rules.Songs;

/// <summary>
/// What to play, and with which options. Each song gets a new choice, so that options never carry over to another run; replaying
/// a song uses the same choice again.
/// </summary>
public sealed record SongChoice(
    Song Song, GameMode gameMode = GameMode.FreePlay, Difficulty gameDifficultMode = Difficulty.normal)
{
    /// <summary>The mode in which a challenge is played.</summary>
    public GameMode gameModeChallenge { get; init; }

    public Mode Mode => Mode.Of(gameMode);

    public Difficulty Difficulty => Mode.Difficulty ?? gameDifficultMode;

    /// <summary>The mode whose rules apply: for a challenge, the one in which it is played.</summary>
    public Mode RunMode => gameMode == GameMode.Challenge ? Mode.Of(gameModeChallenge) : Mode;

    /// <summary>The scene in which the song is played.</summary>
    public string Scene => gameMode == GameMode.Challenge ? RunMode.ChallengeScene : Mode.Scene;

    /// <summary>Whether the player is trying out a locked week. Clearing it unlocks nothing.</summary>
    public bool IsTryWeek { get; init; }

    /// <summary>Whether the player sings the opponent's part, by choice or because the mode requires it.</summary>
    public bool isSwapCharacter { get => field || Mode.SingsOpponent; init; }

    /// <summary>Whether the song is repeated after an earlier run, so that its dialogue is skipped.</summary>
    public bool IsRetry { get; init; }

    /// <summary>Whether the game plays automatically, without counting the score.</summary>
    public bool isBotPlay { get; init; }

    /// <summary>Whether the player has chosen options that cost an ad. No other song follows automatically.</summary>
    public bool isCustomSong { get; init; }

    /// <summary>Start and end of the played section, in seconds of the music; below 1 for those of the song.</summary>
    public int startTimeCustom { get; init; }
    public int endTimeCustom { get; init; }
    /// <summary>Whether only a section is played, which earns nothing but the score.</summary>
    public bool IsPartialSong => startTimeCustom > 0 || endTimeCustom > 0;

    /// <summary>Options for one run only that songs have used since the start, with the ids of those songs.</summary>
    public IReadOnlyList<(string SongId, CharacterResourceCollection Kind, CharacterResource Chosen)> UsedUp { get; init; } = [];

    /// <summary>Chart to play instead of the song's own; null for none.</summary>
    public SongChart? customChart { get; init; }
    /// <summary>Audio file to play instead of the song's own; empty for none.</summary>
    public string customAudioClip { get; init; } = "";

    /// <summary>
    /// Whether score, coins and achievements are saved. With a custom chart or custom music they aren't, as any score is
    /// possible.
    /// </summary>
    public bool SavesResults => !isBotPlay && !Mode.IsPractice && customChart is null && customAudioClip.Length == 0;

    /// <summary>
    /// Returns a choice with an imported chart and music on this song's stage. Whichever is missing is taken from the song.
    /// </summary>
    public SongChoice WithChart(ImportedChart? imported, string music)
    {
        if (imported is null && music.Length == 0) return this;
        var played = new Song(Song);
        // In an imported chart, all notes are the player's
        if (imported is { IsNative: false })
        {
            played.songName = imported.Title;
            played.singer = imported.Singer;
            played.isDataSwap = false;
        }
        if (music.Length > 0) played.startTime = played.endTime = 0;
        return this with { Song = played, customChart = imported?.For(gameDifficultMode), customAudioClip = music };
    }

    /// <summary>Returns this choice without its options.</summary>
    public SongChoice ResetCustomSong() =>
        new(Song, gameMode, gameDifficultMode) { gameModeChallenge = gameModeChallenge, IsTryWeek = IsTryWeek };

    /// <summary>Returns a choice of another song in the same mode, without any options.</summary>
    public SongChoice Next(Song song) => ResetCustomSong() with { Song = song };
}
