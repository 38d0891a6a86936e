using Hitline.Rules.Config;

namespace Hitline.Rules.Songs;

// The mode, and events.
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

    /// <summary>The event goes on where the player left it.</summary>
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

    /// <summary>The scene in which the choice is played.</summary>
    public static string GetSceneGameName() => ins.Choice.Scene;
}
