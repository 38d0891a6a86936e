using Hitline.Rules.Config;
using static Hitline.Rules.Config.GameMode;
using static Hitline.Rules.Config.SceneNames;

namespace Hitline.Rules.Songs;

// Events, and what depends on the mode alone.
public sealed partial class LevelController
{
    public void EnterEventMode()
    {
        if (eventSongData?.eventData is not { } data) return;
        eventId = data.eventId;
        gameMode = EventMode;
        BuildListSong();
        currentWeek = GetCurrentWeekUnlock();
    }

    public void QuitEventMode()
    {
        eventId = "";
        gameMode = StoryMode;
        BuildListSong();
        currentWeek = 0;
    }

    /// <summary>No event is in play.</summary>
    public bool IsDefaultEventID() => eventId is "" or "note-up";

    public bool IsStoryMode() => gameMode is StoryMode or StoryModeNoteUp;

    public bool IsPracticeMode() => gameMode is PracticeFreePlay;

    public bool IsPCMode() => gameMode is FreePlayLandscape or FreePlayNoteUpLandscape;

    public bool CanCustomMusicSong() => gameMode is not (StoryMode or Challenge or StoryModeNoteUp);

    public bool CanShowRecommendAdjustLatencyAudioDialog() =>
        gameMode is not (Food or FreePlayLandscape or FreePlayNoteUpLandscape);

    public bool CanShowListSongRecommend() => gameMode is FreePlay or FreePlayShottingGame or FreePlayNoteUp or FreePlayLandscape;

    public bool CanUnlockSong() => IsStoryMode() && !IsTryWeek && GameConfig.CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE > 0;

    public bool HasGhostTappingItem() => PlayedMode is not (SkywayFreePlay or FreePlayShottingGame);

    public bool HasLuckyStarBoostItem() => gameMode != SkywayFreePlay
        && RemoteConfig.GetRemoteInt(TextUtils.GetEnumDescription(RemoteFeature.LUCKY_STAR_BOOST_ITEM), 1) >= 1;

    public bool IsIgnoreHealthChangeFromTool() => gameMode == CharacterTestV2
        || PlayedMode is SkywayFreePlay or FreePlayShottingGame or CharacterTest or TwoRumbler or Food;

    /// <summary>The scene in which the current mode is played.</summary>
    public static string GetSceneGameName() => GetSceneGameName(ins.gameMode);

    public static string GetSceneGameName(GameMode mode) => mode switch
    {
        FreePlay or StoryMode or PracticeFreePlay or EventMode => SCENE_GAME,
        FreePlayNoteUp or StoryModeNoteUp => SCENE_GAME_NOTE_UP,
        FreePlayLandscape => SCENE_GAME_LANDSCAPE,
        FreePlayNoteUpLandscape => SCENE_GAME_NOTE_UP_LANDSCAPE,
        SkywayFreePlay => SCENE_GAME_SKYWAY,
        FreePlayShottingGame => SCENE_GAME_SHOTTING_GAME,
        CharacterTest => SCENE_GAME_CHARACTER_TEST,
        CharacterTestV2 => SCENE_GAME_CHARACTER_TEST_V2,
        TwoRumbler => SCENE_GAME_TWO_RUMBLER,
        Challenge => GetSceneGameChallengeName(),
        var other => SCENE_GAME + other,
    };

    public static string GetSceneGameChallengeName() => ins.gameModeChallenge switch
    {
        FreePlay or StoryMode => SCENE_GAME_CHALLENGE,
        FreePlayNoteUp => SCENE_GAME_CHALLENGE_NOTE_UP,
        SkywayFreePlay => SCENE_GAME_CHALLENGE_SKYWAY,
        FreePlayShottingGame => SCENE_GAME_CHALLENGE_SHOOTING_GAME,
        _ => SCENE_GAME_CHALLENGE + ins.gameMode,
    };

    /// <summary>The mode, for a challenge the one in which its goal is played.</summary>
    GameMode PlayedMode => gameMode == Challenge ? gameModeChallenge : gameMode;
}
