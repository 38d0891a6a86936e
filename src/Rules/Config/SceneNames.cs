namespace Hitline.Rules.Config;

/// <summary>The names of the scenes. Several song lists are part of the hub, unless the older layout is set.</summary>
public static class SceneNames
{
    public static string SCENE_HOME => "Home";
    public static string SCENE_MODE_SELECT => "ModeSelect" + (HasSubScreens ? GameConfig.MODE_SELECT_3 + 2 : 2);
    public static string SCENE_LEVEL_SELECT => HubOr("LevelSelect2");
    public static string SCENE_LEVEL_SELECT_LANDSCAPE => HubOr("LevelSelectLandscape");
    public static string SCENE_LEVEL_SELECT_TWO_RUMBLER => HubOr("LevelSelectTwoRumbler");
    public static string SCENE_LEVEL_SELECT_CHARACTER_TEST => HubOr("CharacterSelect");
    public static string SCENE_CHALLENGE => HubOr("Challenge");
    public static string SCENE_LEVEL_SELECT_CHARACTER_TEST_V2 => "LevelSelectCharTestSimulatorV2";
    public static string SCENE_LEVEL_SELECT_SKYWAY => "LevelSelectSkyway";
    public static string SCENE_LEVEL_SELECT_SHOTTING_GAME => "LevelSelectShottingGame";
    public static string SCENE_LEADERBOARD => "Leaderboard";

    public static string SCENE_GAME => "Game";
    public static string SCENE_GAME_NOTE_UP => "GameDownToUp";
    public static string SCENE_GAME_LANDSCAPE => "GameLandscape";
    public static string SCENE_GAME_NOTE_UP_LANDSCAPE => "GameDownToUpLandscape";
    public static string SCENE_GAME_TWO_RUMBLER => "GameTwoRumbler";
    public static string SCENE_GAME_SKYWAY => "SkywayGame";
    public static string SCENE_GAME_SHOTTING_GAME => "ShottingGame";
    public static string SCENE_GAME_CHARACTER_TEST => "GameCharTestSimulator";
    public static string SCENE_GAME_CHARACTER_TEST_V2 => "GameCharTestSimulatorV2";

    public static string SCENE_GAME_CHALLENGE => "GameChallenge";
    public static string SCENE_GAME_CHALLENGE_NOTE_UP => "GameChallengeDownToUp";
    public static string SCENE_GAME_CHALLENGE_SHOOTING_GAME => "GameChallengeShooting";
    public static string SCENE_GAME_CHALLENGE_SKYWAY => "GameChallengeSkyway";

    public static string SCENE_GAME_RESULT => "GameResult" + (GameConfig.GAME_RESULT < 1 ? "" : GameConfig.GAME_RESULT);
    public static string SCENE_CHALLENGE_GAME_RESULT => "ChallengeGameResult";
    public static string SCENE_TWO_RUMBLER_GAME_RESULT => "TwoRumblerGameResult";
    public static string SCENE_FOOD_GAME_RESULT => "GameResultFood";

    static bool HasSubScreens => GameConfig.MODE_SELECT_3 >= 1;

    static string HubOr(string scene) => HasSubScreens ? SCENE_MODE_SELECT : scene;
}
