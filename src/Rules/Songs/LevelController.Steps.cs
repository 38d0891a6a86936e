using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

// Which song is played, and which comes next. Callers load the scene themselves.
public sealed partial class LevelController
{
    /// <summary>Starts a new choice, with all scores at 0.</summary>
    public void StartGame(SongChoice choice)
    {
        PrepareStartGame(choice);
        ResetScores();
    }

    /// <summary>Starts a song without any options. An empty id starts the first song of the current week.</summary>
    public void StartGame(GameMode mode, string songId, bool isTryWeek)
    {
        SetGameMode(mode);
        var song = songId.Length == 0 ? GetWeekSong(currentWeek).FirstOrDefault() : GetSong(songId);
        song ??= new() { id = songId };
        StartGame(new(song, mode, gameDifficultMode) { IsTryWeek = isTryWeek });
    }

    /// <summary>Starts a choice as the next song of a week, keeping the total scores.</summary>
    public void PrepareStartGame(SongChoice choice)
    {
        SetGameMode(choice.gameMode);
        Choice = choice;
        if (!MoveTo(song => song.id == choice.Song.id))
        {
            Log.Error("Can not find level id " + choice.Song.id);
            currentSongId = 0;
            Choice = choice with { Song = GetCurrentSong() ?? new() };
        }
        var showsWeek = choice.gameMode == GameMode.FreePlay || IsStoryMode();
        if (showsWeek && GetCurrentSong() is { } current) currentWeek = current.week;
    }

    /// <summary>Sets the choice for run scenes that are opened without a song from a list.</summary>
    public void Choose(SongChoice choice) => Choice = choice;

    /// <summary>Resets what the player has chosen for one run only. Called once the run uses it.</summary>
    public void UseUp(CharacterResourceCollection kind)
    {
        if (kind.GetCustom() is not { } chosen) return;
        Choice = Choice with { UsedUp = [.. Choice.UsedUp, (Choice.Song.id, kind, chosen)] };
        kind.UseDefault();
    }

    /// <summary>
    /// Moves on to the next song; in the story, also to that of another week. Returns null when the event or the story is over.
    /// </summary>
    public Song? NextSong()
    {
        var next = GetNextSong();
        if (!Mode.HasWeeks) next ??= GetCurrentSong();
        else if (next?.week != Choice.Song.week)
        {
            if (Mode.IsStory && !Choice.IsTryWeek) currentWeek = NoWeek; // the week screen then selects the next week itself
            next = NextWeek is { } week ? FirstToPlay(week.week) : null;
        }
        if (next is null || next.week > GameConfig.MAX_WEEK_SHOW_IN_GAME) return null;

        MoveTo(song => song == next);
        currentWeek = next.week;
        if (CanUnlockSong()) PlayerDataStore.SetSongUnlocked(GameMode.FreePlay, next.id);
        Choice = Choice.Next(next) with { UsedUp = Choice.UsedUp }; // needed if the week is replayed
        RestoreUsedUp();
        return next;
    }

    /// <summary>
    /// The next week of the story; null if there is none. Also null if the current week isn't cleared because its end was
    /// skipped, so that the player isn't sent through it again.
    /// </summary>
    public WeekInfo? NextWeek
    {
        get
        {
            if (!Mode.IsStory || Choice.IsTryWeek) return null;
            var week = Weeks.ToPlay(gameMode);
            return week?.week == Choice.Song.week ? null : week;
        }
    }

    /// <summary>
    /// Returns the song with which a story week continues: the first that isn't won yet, or the first of all in a cleared week.
    /// </summary>
    public Song? FirstToPlay(int week)
    {
        var songs = GetWeekSong(week);
        return songs.Find(song => !IsWon(song)) ?? songs.FirstOrDefault();
    }

    /// <summary>
    /// Whether a song of the story was won, or its week is cleared. The tutorial also counts if it was won outside the story.
    /// </summary>
    public bool IsWon(Song song) =>
        PlayerDataStore.IsSongWon(gameMode, song.id)
        || PlayerDataStore.IsWeekCompleted(gameMode, song.weekId)
        || (song.id == Song.TutorialId && PlayerDataStore.IsSongWon(Mode.SongMode, song.id));

    public Song? PreviousSong()
    {
        if (currentSongId < 1) return null;
        currentSongId--;
        return GetCurrentSong();
    }

    /// <summary>
    /// Whether a whole week can be replayed: in the story, after the first song of the week and before its encore.
    /// </summary>
    public bool CanReplayWeek =>
        Choice.Mode.IsStory
        && !Choice.Song.isFreePlayOnly
        && GetWeekSong(Choice.Song.week).FirstOrDefault() is { } first
        && first.id != Choice.Song.id;

    /// <summary>Goes back to the first song of the week, or restarts the current song if the week can't be replayed.</summary>
    public Song? ReplaySong()
    {
        if (CanReplayWeek && MoveTo(song => song.week == Choice.Song.week))
            Choice = Choice.Next(GetCurrentSong()!) with { UsedUp = Choice.UsedUp };
        return TryAgain();
    }

    /// <summary>Restarts the song with everything that was chosen for one run only.</summary>
    public Song? TryAgain()
    {
        ResetScores();
        RestoreUsedUp();
        Choice = Choice with { IsRetry = true };
        return Choice.Song.id.Length > 0 ? Choice.Song : null;
    }

    /// <summary>Restores what the player had chosen for one run only when the song was played before.</summary>
    void RestoreUsedUp()
    {
        foreach (var (song, kind, chosen) in Choice.UsedUp)
            if (song == Choice.Song.id) kind.Use(chosen);
        Choice = Choice with { UsedUp = [.. Choice.UsedUp.Where(used => used.SongId != Choice.Song.id)] };
    }
}
