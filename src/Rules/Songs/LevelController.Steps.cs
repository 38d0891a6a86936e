using Hitline.Base;
using Hitline.Rules.Characters;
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

    /// <summary>Makes the choice of the next song of a week the one that is played: the totals go on.</summary>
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
        if ((choice.gameMode == GameMode.FreePlay || IsStoryMode()) && GetCurrentSong() is { } current) currentWeek = current.week;
    }

    /// <summary>For scenes of runs that are opened without a song of a list.</summary>
    public void Choose(SongChoice choice) => Choice = choice;

    /// <summary>The run has what the player chose for one run only; the next song is as usual again.</summary>
    public void UseUp(CharacterResourceCollection kind)
    {
        if (kind.GetCustom() is not { } chosen) return;
        Choice = Choice with { UsedUp = [.. Choice.UsedUp, (Choice.Song.id, kind, chosen)] };
        kind.UseDefault();
    }

    /// <summary>Goes on to the next song, in the story also to that of another week. None when the event or the story is over.</summary>
    public Song? NextSong()
    {
        var next = GetNextSong();
        if (!Mode.HasWeeks) next ??= GetCurrentSong();
        else if (next?.week != Choice.Song.week)
        {
            if (Mode.IsStory && !Choice.IsTryWeek) currentWeek = NoWeek; // its screen offers what there is to do
            next = NextWeek is { } week ? FirstToPlay(week.week) : null;
        }
        if (next is null || next.week > GameConfig.MAX_WEEK_SHOW_IN_GAME) return null;

        MoveTo(song => song == next);
        currentWeek = next.week;
        if (CanUnlockSong()) PlayerDataStore.SetSongUnlocked(GameMode.FreePlay, next.id);
        Choice = Choice.Next(next) with { UsedUp = Choice.UsedUp }; // the week may be played again
        GiveBack();
        return next;
    }

    /// <summary>The week to which the story leads from the one that is played. Who has left out the end of that isn't sent through it again.</summary>
    public WeekInfo? NextWeek => Mode.IsStory && !Choice.IsTryWeek && WeekToPlay(gameMode) is { } week && week.week != Choice.Song.week ? week : null;

    /// <summary>The song with which a week of the story goes on: the first that isn't won yet. A cleared week begins anew.</summary>
    public Song? FirstToPlay(int week)
    {
        var songs = GetWeekSong(week);
        return songs.Find(song => !IsWon(song)) ?? songs.FirstOrDefault();
    }

    public Song? PreviousSong()
    {
        if (currentSongId < 1) return null;
        currentSongId--;
        return GetCurrentSong();
    }

    /// <summary>A whole week can be played again: in the story, after its first song and before its encore.</summary>
    public bool ReplaysWeek => Choice.Mode.IsStory && !Choice.Song.isFreePlayOnly && GetWeekSong(Choice.Song.week) is [var first, ..] && first.id != Choice.Song.id;

    /// <summary>Goes back to the first song of the week, or starts the only one again.</summary>
    public Song? ReplaySong()
    {
        if (ReplaysWeek && MoveTo(song => song.week == Choice.Song.week)) Choice = Choice.Next(GetCurrentSong()!) with { UsedUp = Choice.UsedUp };
        return TryAgain();
    }

    /// <summary>Starts the song again, with all that it has used up.</summary>
    public Song? TryAgain()
    {
        ForgetScores();
        GiveBack();
        Choice = Choice with { IsAnotherTry = true };
        return Choice.Song.id.Length > 0 ? Choice.Song : null;
    }

    /// <summary>What the song had when it was played before it has again.</summary>
    void GiveBack()
    {
        foreach (var (song, kind, chosen) in Choice.UsedUp)
            if (song == Choice.Song.id) kind.Use(chosen);
        Choice = Choice with { UsedUp = [.. Choice.UsedUp.Where(used => used.SongId != Choice.Song.id)] };
    }
}
