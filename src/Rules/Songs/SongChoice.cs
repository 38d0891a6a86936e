using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;

namespace Hitline.Rules.Songs;

/// <summary>
/// What is to be played, and how this once. Whoever chooses the next song makes a new choice, so that no wish outlives the
/// play that it was meant for; to play again is to take the same choice.
/// </summary>
public sealed record SongChoice(Song Song, GameMode gameMode = GameMode.FreePlay, Difficulty gameDifficultMode = Difficulty.normal)
{
    /// <summary>How a challenge is played.</summary>
    public GameMode gameModeChallenge { get; init; }

    public Mode Mode => Mode.Of(gameMode);

    public Difficulty Difficulty => Mode.Difficulty ?? gameDifficultMode;

    /// <summary>The mode whose run it is: in a challenge, that in which its goal is tried.</summary>
    public Mode Played => gameMode == GameMode.Challenge ? Mode.Of(gameModeChallenge) : Mode;

    /// <summary>The scene in which it is played.</summary>
    public string Scene => gameMode == GameMode.Challenge ? Played.ChallengeScene : Mode.Scene;

    /// <summary>The week was started without being open; it opens nothing.</summary>
    public bool IsTryWeek { get; init; }

    /// <summary>The player sings the opponent's part: chosen for a song, or always so in the mode.</summary>
    public bool isSwapCharacter { get => field || Mode.SingsOpponent; init; }

    /// <summary>It follows a try that was lost, left or is to be bettered: its singers have said what they had to say.</summary>
    public bool IsAnotherTry { get; init; }

    /// <summary>The game plays by itself, and no points count.</summary>
    public bool isBotPlay { get; init; }

    /// <summary>Options that cost an advert were taken; no song follows of itself.</summary>
    public bool isCustomSong { get; init; }

    /// <summary>Seconds of the music; below 1 the song's own.</summary>
    public int startTimeCustom { get; init; }
    public int endTimeCustom { get; init; }
    /// <summary>It earns nothing but points.</summary>
    public bool IsPart => startTimeCustom > 0 || endTimeCustom > 0;

    /// <summary>What the player had chosen for one run, and songs since the start have used up.</summary>
    public IReadOnlyList<(string SongId, CharacterResourceCollection Kind, CharacterResource Chosen)> UsedUp { get; init; } = [];

    /// <summary>Chart that plays in place of the song's own.</summary>
    public SongChart? customChart { get; init; }
    /// <summary>Audio file that plays in place of the song's own.</summary>
    public string customAudioClip { get; init; } = "";

    /// <summary>What comes of it is kept and sent: points, coins, awards. A chart or music of one's own could bring any.</summary>
    public bool Counts => !isBotPlay && !Mode.IsPractice && customChart is null && customAudioClip.Length == 0;

    /// <summary>A chart and music from elsewhere, on the stage of a song. Where there is none, it lends its own.</summary>
    public SongChoice Try(ImportedChart? imported, string music)
    {
        if (imported is null && music.Length == 0) return this;
        var played = new Song(Song);
        if (imported is { IsOurs: false }) (played.songName, played.singer, played.isDataSwap) = (imported.Title, imported.Singer, false); // all its notes are the player's
        if (music.Length > 0) (played.startTime, played.endTime) = (0, 0);
        return this with { Song = played, customChart = imported?.For(gameDifficultMode), customAudioClip = music };
    }

    /// <summary>This choice without what was wished for this once.</summary>
    public SongChoice ResetCustomSong() => new(Song, gameMode, gameDifficultMode) { gameModeChallenge = gameModeChallenge, IsTryWeek = IsTryWeek };

    /// <summary>Another song in the same way, as it usually is.</summary>
    public SongChoice Next(Song song) => ResetCustomSong() with { Song = song };
}
