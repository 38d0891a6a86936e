using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

// Which song is played, and which comes next. Loading a scene is up to the caller.
public sealed partial class LevelController
{
    /// <summary>Makes a choice the one that is played.</summary>
    public void StartGame(SongChoice choice)
    {
        PrepareStartGame(choice);
        ForgetScores();
    }

    /// <summary>A song by its id, in the usual way; without one the first of the week.</summary>
    public void StartGame(GameMode mode, string songId, bool isTryWeek)
    {
        SetGameMode(mode);
        var song = songId.Length == 0 ? GetWeekSong(currentWeek).FirstOrDefault() : GetSong(songId);
        StartGame(new(song ?? new() { id = songId }, mode, gameDifficultMode) { IsTryWeek = isTryWeek });
    }

    /// <summary>The same for the next song of a week: the totals go on.</summary>
    public void PrepareStartGame(SongChoice choice)
    {
        SetGameMode(choice.gameMode);
        (Choice, gameDifficultMode) = (choice, choice.gameDifficultMode);
        if (!MoveTo(song => song.id == choice.Song.id))
        {
            Log.Error("Can not find level id " + choice.Song.id);
            currentSongId = 0;
            Choice = choice with { Song = GetCurrentSong() ?? new() };
        }
        if ((choice.gameMode == GameMode.FreePlay || IsStoryMode()) && GetCurrentSong() is { } current) currentWeek = current.week;
    }

    /// <summary>For scenes of runs that are opened without a song of a list.</summary>
    public void Choose(SongChoice choice) => Choice = choice;

    /// <summary>
    /// Goes on to the next song, in the story through the weeks that the cleared one has opened. None when the week, the
    /// event or the story is over.
    /// </summary>
    public Song? NextSong()
    {
        var next = GetNextSong();
        if (next is not null) currentSongId++;

        if (IsStoryMode() && !Choice.IsTryWeek && next?.week != currentWeek && !MoveToNextWeek(currentWeek)
            && (next is null || !IsWeekUnlocked(gameMode, next.week))) return null;
        if (next?.week > GameConfig.MAX_WEEK_SHOW_IN_GAME) return null;
        if ((Choice.IsTryWeek || gameMode == GameMode.EventMode) && (next is null || next.week > currentWeek)) return null;

        var song = GetCurrentSong();
        if (song is null) return null;
        currentWeek = song.week;
        if (CanUnlockSong()) PlayerDataStore.SetSongUnlocked(GameMode.FreePlay, song.id);
        Choice = Choice.Next(song);
        return song;
    }

    public Song? PreviousSong()
    {
        if (currentSongId < 1) return null;
        currentSongId--;
        return GetCurrentSong();
    }

    /// <summary>Starts the song again, in the story the whole week.</summary>
    public Song? ReplaySong()
    {
        ForgetScores();
        if (IsStoryMode() && MoveTo(song => song.week == currentWeek)) Choice = Choice.Next(GetCurrentSong()!);
        return GetCurrentSong();
    }
}
