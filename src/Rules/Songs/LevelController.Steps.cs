using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

// Which song is played, and which comes next. Loading a scene is up to the caller.
public sealed partial class LevelController
{
    /// <summary>Difficulty, and in free play the swap of the singers, are chosen before.</summary>
    public void StartGame(GameMode mode, string songId, bool isTryWeek)
    {
        PrepareStartGame(mode, songId, isTryWeek);
        ForgetScores();
    }

    /// <summary>Starts the next song of a week: the totals go on.</summary>
    public void PrepareStartGame(GameMode mode, string songId, bool isTryWeek)
    {
        IsTryWeek = isTryWeek;
        numRevival = 0;
        SetGameMode(mode);
        if (IsStoryMode() || mode == GameMode.EventMode)
        {
            isSwapCharacter = false;
            if (songId.Length == 0) songId = GetWeekSong(currentWeek).FirstOrDefault()?.id ?? "";
        }
        if (!MoveTo(song => song.id == songId))
        {
            Log.Error("Can not find level id " + songId);
            currentSongId = 0;
        }
        if ((mode == GameMode.FreePlay || IsStoryMode()) && GetCurrentSong() is { } current) currentWeek = current.week;
    }

    /// <summary>
    /// Goes on to the next song, in the story through the weeks that the cleared one has opened. None when the week, the
    /// event or the story is over.
    /// </summary>
    public Song? NextSong()
    {
        numRevival = 0;
        var next = GetNextSong();
        if (next is not null) currentSongId++;

        if (IsStoryMode() && !IsTryWeek && next?.week != currentWeek && !MoveToNextWeek(currentWeek)
            && (next is null || !IsWeekUnlocked(gameMode, next.week))) return null;
        if (next?.week > GameConfig.MAX_WEEK_SHOW_IN_GAME) return null;
        if ((IsTryWeek || gameMode == GameMode.EventMode) && (next is null || next.week > currentWeek)) return null;

        var song = GetCurrentSong();
        if (song is null) return null;
        currentWeek = song.week;
        if (CanUnlockSong()) PlayerDataStore.SetSongUnlocked(GameMode.FreePlay, song.id);
        return song;
    }

    public Song? PreviousSong()
    {
        numRevival = 0;
        if (currentSongId < 1) return null;
        currentSongId--;
        return GetCurrentSong();
    }

    /// <summary>Starts the song again, in the story the whole week.</summary>
    public Song? ReplaySong()
    {
        numRevival = 0;
        ForgetScores();
        if (IsStoryMode()) MoveTo(song => song.week == currentWeek);
        return GetCurrentSong();
    }

    public void ResetCustomSong()
    {
        isBotPlay = isCustomSong = false;
        startTimeCustom = endTimeCustom = 0;
    }
}
