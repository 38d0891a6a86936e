using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Songs;

// The current mode, events, and the modes that the story has unlocked.
public sealed partial class LevelController
{
    public Mode Mode => Mode.Of(gameMode);

    public bool IsStoryMode() => Mode.IsStory;

    public void SetGameMode(GameMode mode)
    {
        if (mode == gameMode) return;
        gameMode = mode;
        BuildListSong();
    }

    /// <summary>Enters the event at the night that the player has reached.</summary>
    public void EnterEventMode()
    {
        SetGameMode(GameMode.EventMode);
        currentWeek = GetCurrentWeekUnlock();
    }

    public void QuitEventMode()
    {
        SetGameMode(GameMode.StoryMode);
        currentWeek = NoWeek;
    }

    public bool CanUnlockSong() => IsStoryMode() && !Choice.IsTryWeek && GameConfig.CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE > 0;

    /// <summary>Returns the week that must be cleared before a mode can be played; below 0 for none.</summary>
    public int GetUnlockWeek(Mode mode)
    {
        var lastWeek = weeksInfo.Count > 0 ? weeksInfo[^1].week : 0;
        return Math.Min(mode.UnlockWeek?.Invoke() ?? -1, lastWeek);
    }

    /// <summary>Whether the story has passed the week that unlocks the mode, or has ended if no week follows that one.</summary>
    public bool IsModeOpen(Mode mode)
    {
        var week = GetUnlockWeek(mode);
        if (GetMaxWeekUnlocked(GameMode.StoryMode) > week) return true;
        // A server's catalogue may lack the week that the player has cleared, and give its number to another one
        var passed = defaultSongData.listSong.FindAll(song => song.week >= mode.UnlockWeek?.Invoke());
        if (passed.Exists(song => PlayerDataStore.IsWeekCompleted(GameMode.StoryMode, song.weekId))) return true;
        return weeksInfo.LastOrDefault() is { } last
            && last.week <= week
            && PlayerDataStore.IsWeekCompleted(GameMode.StoryMode, last.weekId);
    }

    /// <summary>Returns the scene in which the current choice is played.</summary>
    public static string GetSceneGameName() => ins.Choice.Scene;
}
