using System.ComponentModel.DataAnnotations;
using System.Reflection;
using Hitline.Base;

namespace Hitline.Rules.Config;

/// <summary>The key under which remote configuration may replace a field's value.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RemoteAttribute(string key) : Attribute
{
    public string Key { get; } = key;
}

/// <summary>Marks a key or token of a service, which is neither saved nor logged.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SecretAttribute : Attribute;

/// <summary>All configurable values of the game, with their defaults. Those that could make it unplayable have a range.</summary>
public static class GameConfig
{
    /// <summary>Label colour of an active tab.</summary>
    [Remote("maColor")] public static Color mainColor = new(160 / 255f, 221 / 255f, 1);

    // Start-up, scenes and screens
    /// <summary>
    /// 1 or more: song lists and challenge map are sub-screens of the mode-select scene; below 1, scenes of their own.
    /// </summary>
    [Remote("MODESELECT3")] public static int MODE_SELECT_3 = 3;
    /// <summary>Variant of the common result scene: below 1 "GameResult", else "GameResult" + the number.</summary>
    [Remote("GAME_RESULT")] public static int GAME_RESULT = 0;
    /// <summary>Seconds of the short pause in screen transitions.</summary>
    [Remote("ANIMTIME"), Range(0d, 5)] public static float ANIM_TIME = 0.1f;
    /// <summary>1: the very first launch goes straight into a run.</summary>
    [Remote("IGTSGIFT")] public static int IS_GO_TO_SCENE_GAME_IN_FIRST_TIME = 1;
    /// <summary>Song for the run at the very first launch; empty for no special song.</summary>
    [Remote("TUTOSID")] public static string TUTORIAL_SONG_ID = "tutorial";
    /// <summary>Seconds the start-up waits for the song catalogue.</summary>
    [Range(0d, 60)] public static float TIME_WAIT_LOAD_SONG_DATA = 10;
    /// <summary>Seconds the start-up waits for the app open ad.</summary>
    [Remote("TIMEWLAOA")] public static int TIME_WAIT_LOAD_APP_OPEN_ADS = 1;
    /// <summary>1: a song is started only after a successful network check.</summary>
    public static int MUST_CHECK_NETWORK_BEFORE_PLAY_SONG = 0;
    /// <summary>Version text of the game; no code changes it.</summary>
    public static string GAME_VERSION_STR = "4.8.0";
    /// <summary>Address of the app's page in the app store; empty while the settings name no store.</summary>
    public static string GAME_URL =>
        STORE_URL.Length == 0 ? "" : $"{STORE_URL}/store/apps/details?id={Uri.EscapeDataString(PACKAGE_ID)}";
    /// <summary>Default quality of the graphics, from 0 (lowest) to 3.</summary>
    [Remote("DEFQLTLV")] public static int DEFAULT_QUALITY_LEVEL = 2;
    /// <summary>Above 0: the home screen shows the intro text of the story.</summary>
    [Remote("EINTROTEXT")] public static int ENABLE_INTRO_TEXT = 1;
    /// <summary>1 or more: cleared weeks are celebrated with lanterns and snow while there are singers left to win.</summary>
    [Remote("EVENT_XMAS")] public static int EVENT_XMAS = 0;
    /// <summary>1 or more: a lost run offers a replay in practice mode.</summary>
    [Remote("PRACMODEE")] public static int PRACTICE_MODE_ENABLE = 1;
    /// <summary>1 or more: the result screen lists recommended songs.</summary>
    [Remote("ERSONGIR")] public static int ENABLE_RECOMMEND_SONG_IN_RESULT = 1;
    /// <summary>Largest top-percent figure of a won run that triggers the store-review prompt.</summary>
    [Remote("RATEAPPTP")] public static int RATE_APP_TOP_PERCENT = 10;
    /// <summary>1 or more: achievements grant rewards and list them.</summary>
    [Remote("ISRAE")] public static int IS_REWARD_ACHIEVEMENT_ENABLED = 1;
    /// <summary>1 or more: daily gifts are available.</summary>
    [Remote("ISLOGINBE")] public static int IS_LOGIN_BONUS_ENABLED = 1;
    /// <summary>Below 1 every character's skill list is empty.</summary>
    [Remote("SKILLENABLE")] public static int ENABLE_CHARACTER_SKILL = 0;

    // Languages and player settings
    /// <summary>0: every translated text stays in its base language.</summary>
    [Remote("SLANGUAGEE")] public static int SETTING_LANGUAGE_ENABLE = 1;
    /// <summary>Codes of the languages. The index of the chosen language is saved.</summary>
    public static string[] LANGUAGES_CODE = ["de", "en", "es", "fr", "it", "ja", "ko", "pt", "ru", "vi", "zh-CN"];
    /// <summary>Names of the languages, in the order of <see cref="LANGUAGES_CODE"/>.</summary>
    public static string[] LANGUAGES_NAME = [
        "Deutsch", "English", "Español", "Français", "Italiano", "日本語", "한국어", "Português", "русский язык", "Tiếng Việt", "繁體中文",
    ];
    /// <summary>Default height of the tap area: 0 low, 1 medium, 2 high.</summary>
    [Remote("TAPPOSSET")] public static int TAP_AREA_POS_SETTING = 1;
    /// <summary>1 or more: the audio delay is saved for each output device, and the game offers to check it.</summary>
    [Remote("ALACENTYE")] public static int ADJUST_LATENCY_ENABLE = 1;
    /// <summary>Milliseconds per press in the delay settings.</summary>
    public static int ADJUST_LATENCY_TIME_STEP = 10;
    /// <summary>Largest audio delay in milliseconds, positive or negative.</summary>
    [Remote("MLATIME"), Range(0, 10000)] public static int MAX_LATENCY_AUDIO_TIME = 1000;
    /// <summary>Default audio delay of a Bluetooth output in milliseconds.</summary>
    [Remote("DLATENCYBT")] public static float DEFAULT_LATENCY_BLUETOOTH_TIME = 400;

    // Notes, lanes, touch and clock
    /// <summary>Note speed in world units per second.</summary>
    [Remote("DBSPEED"), Range(1d, 100)] public static float DEFAULT_BOX_SPEED = 6.25f;
    /// <summary>Drawn size of a tap note and unit of note lengths.</summary>
    [Remote("DBSIZE"), Range(0.1, 10)] public static float DEFAULT_BOX_SIZE = 1.6f;
    /// <summary>Window in beats in which notes are combined.</summary>
    [Remote("NUMBCN"), Range(0d, 4)] public static float NUM_BEAT_COMBINE_NOTE = 0.36f;
    /// <summary>Seconds between two notes of one lane below which the second is dropped.</summary>
    [Remote("TIMEB2NCI"), Range(0d, 1)] public static float TIME_BETWEEN_2_NOTE_CAN_IGNORE = 0.01f;
    /// <summary>Opponent notes within this many seconds after the end of a player's note are not shown.</summary>
    [Remote("MINTSOAMN")] public static float MIN_TIME_SHOW_OP_AFTER_MY_NOTE = 0.5f;
    /// <summary>1: the song "tutorial" shows opponent notes.</summary>
    [Remote("ISOPNINTU")] public static int IS_SHOW_OP_NOTE_IN_TUTORIAL = 1;
    /// <summary>Half the height of the touch window around the hit line, world units.</summary>
    [Remote("OBOXT"), Range(0.1, 9)] public static float OFFSET_BOX_TOUCHED = 1.5f;
    /// <summary>Upper bound of the touch-area scale at high speeds.</summary>
    [Remote("MAXMTTAREA"), Range(1d, 9)] public static float MAX_MULTI_TOUCH_AREA = 2;
    /// <summary>Hit line height, medium.</summary>
    [Remote("LINEPOSY"), Range(-9d, 9)] public static float LINE_POS_Y = -3.6f;
    /// <summary>Hit line height, low.</summary>
    [Remote("LINEPOSYLOW"), Range(-9d, 9)] public static float LINE_POS_Y_LOW = -4.5f;
    /// <summary>Hit line height, high.</summary>
    [Remote("LINEPOSYHI"), Range(-9d, 9)] public static float LINE_POS_Y_HIGH = -2;
    /// <summary>Distance of a low hit line above a shown banner.</summary>
    [Remote("LINEPOSYOLOW"), Range(-9d, 9)] public static float LINE_POS_Y_OFFSET_LOW = 2;
    /// <summary>Distance of any hit line above a shown banner on a wide screen.</summary>
    [Remote("LLINEPOSYO"), Range(-9d, 9)] public static float LANDSCAPE_LINE_POS_Y_OFFSET = 1.3f;
    /// <summary>Part of the fixed delay, in seconds, by which notes and beats follow the song time.</summary>
    [Remote("DTPMUSIC"), Range(-5d, 5)] public static float DELAY_TIME_PLAY_MUSIC = 0.05f;
    /// <summary>The other part of the fixed delay, in seconds, added to <see cref="DELAY_TIME_PLAY_MUSIC"/>.</summary>
    [Remote("DTCDEF"), Range(-5d, 5)] public static float DELAY_TIME_CUSTOM_DEFAULT = 0.175f;
    /// <summary>Interval in beats at which the camera may change to the other character.</summary>
    [Remote("NUMBCFCHAR")] public static int NUM_BPM_CHANGE_FOCUS_CHARACTER = 4;
    /// <summary>Minimum seconds between two camera focus changes.</summary>
    [Remote("MINTCF")] public static float MIN_TIME_CHANGE_FOCUS = 1;
    /// <summary>Voice-note window in beats before a chart note, when the stage sets none.</summary>
    [Remote("VOICEBEFORE")] public static float VOICE_BPM_BEFORE = 0.2f;
    /// <summary>Voice-note window in beats after a chart note, when the stage sets none.</summary>
    [Remote("VOICEAFTER")] public static float VOICE_BPM_AFTER = 0.5f;
    /// <summary>While true, unlocking a song counts as watching an ad without showing one. It doesn't play notes.</summary>
    public static bool AUTO_PLAY = false;
    /// <summary>Above 0: characters on the stage are visible.</summary>
    [Remote("ISSHOWCHAR")] public static int IS_SHOW_CHARACTER = 1;
    /// <summary>0: runs outside story mode show no start, end or lose animations.</summary>
    [Remote("ISASEIF")] public static int IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 1;

    // Health and revival
    /// <summary>Maximum health when neither the run nor the stage sets one, and that of a preview bar.</summary>
    [Remote("MAXHEL"), Range(1, 100000)] public static int MAX_HEALTH = 30;
    /// <summary>Health per good hit when the health bar starts and after ResetHealthIncreaseRatio.</summary>
    [Remote("HINSAM")] public static int HEALTH_INCREASE_AMOUNT = 1;
    /// <summary>Health lost on a miss or wrong press when nothing else sets it.</summary>
    [Remote("HDCSAM")] public static int HEALTH_DESCREASE_AMOUNT = 1;
    /// <summary>Maximum number of length units that one long note counts for damage and healing.</summary>
    [Remote("MAXHLNC")] public static int MAX_HEALTH_LONG_NOTE_CHANGE = 3;
    /// <summary>Multiplier of the health that a held note gives.</summary>
    public static float HP_BONUS_BY_LONG_NOTE_RATIO = 1;
    /// <summary>Damage of each opponent note on hell difficulty when the stage sets none.</summary>
    [Remote("HELLMED")] public static int HELL_MODE_ENEMY_DAMAGE = 2;
    /// <summary>Health below which opponent notes do no damage on hell difficulty.</summary>
    [Remote("HELLMEDMH")] public static int HELL_MODE_ENEMY_DAMAGE_MIN_HEALTH = 5;
    /// <summary>Minimum speed factor on hell difficulty.</summary>
    [Remote("HELLMMINS")] public static int HELL_MODE_MIN_SPEED = 3;
    /// <summary>Revivals per run outside practice mode.</summary>
    [Remote("NUMREVIVAL")] public static int NUMBER_REVIVAL_TIME = 2;
    /// <summary>A loss offers a free revival up to this number of app launches, once per start of the game.</summary>
    [Remote("TIMEPGFR")] public static int TIME_PLAY_GAME_FREE_REVIVAL = 3;
    /// <summary>
    /// A loss within this many seconds of song time offers a free revival, regardless of the number of launches.
    /// </summary>
    [Remote("TIMEPSFR")] public static int TIME_PLAY_SONG_FREE_REVIVAL = 5;
    /// <summary>Seconds the music goes back after a revival.</summary>
    [Remote("TIMEMRBAR")] public static float TIME_MUSIC_ROLLBACK_AFTER_REVIVAL = 2;
    /// <summary>Seconds without damage after a revival.</summary>
    [Remote("TIMEUDAR")] public static float TIME_UNDYING_AFTER_REVIVAL = 3;
    /// <summary>Factor on the maximum health while the health boost is on.</summary>
    [Range(0.1, 10)] public static float BOOST_HEALTH_RATE = 2;
    /// <summary>Factor on speed and score while the speed-down boost is on.</summary>
    [Range(0.1, 10)] public static float BOOST_SPEED_DOWN_RATE = 0.8f;
    /// <summary>Factor on speed and score while the speed-up boost is on.</summary>
    [Range(0.1, 10)] public static float BOOST_SPEED_UP_RATE = 2;

    // Other game modes
    /// <summary>Above 0: banner allowed in tap-area layout 2.</summary>
    [Remote("EBANLC2")] public static int ENABLE_BANNER_IN_LANDSCAPE_CONTROL_2 = 1;
    /// <summary>Above 0: banner allowed in tap-area layout 3.</summary>
    [Remote("EBANLC3")] public static int ENABLE_BANNER_IN_LANDSCAPE_CONTROL_3 = 1;
    /// <summary>Distance of both hit lines from the centre while ENABLE_BANNER_IN_TWO_RUMBLER is below 1.</summary>
    [Remote("TRLINEPY")] public static float TWO_RUMBLER_LINE_POS_Y = 4.2f;
    /// <summary>Distance of both hit lines from the centre while ENABLE_BANNER_IN_TWO_RUMBLER is 1 or more.</summary>
    [Remote("TRHBLINEPY")] public static float TWO_RUMBLER_HAS_BANNER_LINE_POS_Y = 3.8f;
    /// <summary>
    /// 1 or more: the hit lines of two players are closer to the centre. There is never a banner, as it would cover the keys.
    /// </summary>
    [Remote("EBANTR")] public static int ENABLE_BANNER_IN_TWO_RUMBLER = 1;
    /// <summary>Minimum seconds between two camera focus changes in the two-player mode.</summary>
    [Remote("TRMINTCF")] public static float TWO_RUMBLER_MIN_TIME_CHANGE_FOCUS = 0.5f;
    /// <summary>Minimum distance for a camera focus change in the two-player mode, in world units.</summary>
    [Remote("TRMINDCF")] public static float TWO_RUMBLER_MIN_DIS_CHANGE_FOCUS = 0.5f;
    /// <summary>Note speed of the two-player mode.</summary>
    [Remote("TRDBSPEED"), Range(1d, 100)] public static float TWO_RUMBLER_DEFAULT_BOX_SPEED = 6.25f;
    /// <summary>Points each side starts with in the health bar.</summary>
    [Range(1, 100000)] public static int TWO_RUMBLER_START_HEALTH = 50;
    /// <summary>Largest combo that raises a two-player score.</summary>
    public static int MAX_COMBO_SCORE_BONUS = 5;
    /// <summary>Hit line height of the shooting mode.</summary>
    public static float SHOTTING_GAME_LINE_POS_Y = -2.2f;
    /// <summary>Gun used until the player chooses one.</summary>
    public static string DEFAULT_GUN_ID = "gun-1";
    /// <summary>Length in seconds of the part of a song that is played in the food mode.</summary>
    [Remote("TIMEFOODS")] public static float TIME_FOOD_SONG = 30;
    /// <summary>Maximum health in the food mode.</summary>
    [Remote("MAXHLFS")] public static int MAX_HEALTH_FOOD_SONG = 100;
    /// <summary>Health that every dish restores, before the bonus for difficulty and speed.</summary>
    [Remote("DFHTHINCF")] public static int DEFAULT_HEALTH_INCREASE_FOOD = 3;
    /// <summary>Length in seconds of the part of a song that is played in the character test.</summary>
    [Remote("TIMECTS")] public static float TIME_CHARACTER_TEST_SONG = 45;
    /// <summary>
    /// Seconds after the player's last note from which an opponent note mutes the vocals in the character test.
    /// </summary>
    [Remote("OTTOBFV")] public static float OFFSET_TIME_TURN_OFF_PLAYER_VOICE = 0;
    /// <summary>Ids, separated by commas, of the characters available in the character test without an ad.</summary>
    [Remote("UNLOCKCID")] public static string UNLOCK_CHARACTER_ID_DEFAULT = "rio,corvan,mosslin";

    // Song catalogue, unlocking and weeks
    /// <summary>Address of the song catalogue; empty: the catalogue's own address.</summary>
    [Remote("SONGDTURL")] public static string SONG_DATA_URL = "";
    /// <summary>Address of the ad-song catalogue; empty: the catalogue's own address.</summary>
    [Remote("SONGDTAURL")] public static string SONG_DATA_ADS_URL = "";
    /// <summary>Above 0: the song catalogue is refreshed.</summary>
    [Remote("ETLSD")] public static int ENABLE_TO_LOAD_SONG_DATA = 1;
    /// <summary>Above 0: the ad-song catalogue is refreshed.</summary>
    [Remote("ETLSDA")] public static int ENABLE_TO_LOAD_SONG_DATA_ADS = 1;
    /// <summary>Hours after which the cached catalogue, a cached download or image counts as stale.</summary>
    [Remote("NHEXSONG")] public static int NUM_HOUR_EXPIRE_SONGDATA = 48;
    /// <summary>Hours after which the cached ad-song catalogue counts as stale.</summary>
    public static int NUM_HOUR_EXPIRE_SONGDATA_ADS = 48;
    /// <summary>Hours after which a song's downloaded content counts as expired.</summary>
    [Remote("NHEDD")] public static int NUM_HOUR_EXPIRE_DOWNLOAD_DATA = 999999;
    /// <summary>Order of the first weeks, one digit for each week.</summary>
    [Remote("SDWEEKSRT")] public static int SONG_DATA_WEEK_SORT = 123456789;
    /// <summary>Highest story week shown.</summary>
    [Remote("MAXWSIGAME"), Range(0, 100000)] public static int MAX_WEEK_SHOW_IN_GAME = 100000;
    /// <summary>1 or more: players earn coins and can unlock songs with them.</summary>
    [Remote("ICOINSE")] public static int IS_COIN_SYSTEM_ENABLED = 1;
    /// <summary>Interval at which catalogue entries have a coin price: 5 means every fifth one.</summary>
    [Remote("NSBSMUBC")] public static int NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN = 5;
    /// <summary>Coin price of the first priced song, and of a song whose price is −1.</summary>
    [Remote("NCOINUES")] public static int NUM_COIN_UNLOCK_EACH_SONG = 120;
    /// <summary>Price increase from one priced song to the next.</summary>
    [Remote("NCIFESNU")] public static int NUM_COIN_INCREASE_FOR_EACH_SONG_NEED_UNLOCK = 60;
    /// <summary>Highest song price; below 1 means 99999999.</summary>
    [Remote("MAXCNTUS")] public static int MAX_COIN_NEED_TO_UNLOCK_SONG = 250;
    /// <summary>Rewarded ads that unlock a song without a cost of its own; 0 or less: such songs count as unlocked.</summary>
    [Remote("NATUSONG")] public static int NUMBER_ADS_TO_UNLOCK_SONG = 0;
    /// <summary>Stars below which the unlock notice may show in the song list.</summary>
    [Remote("NSTUSONG")] public static int NUMBER_STAR_TO_UNLOCK_SONG = 3;
    /// <summary>Number of recently unlocked songs to remember.</summary>
    public static int NUMBER_SONG_LAST_UNLOCK = 5;
    /// <summary>Above 0: playing story mode unlocks the next song in free play.</summary>
    [Remote("CUSWPSM")] public static int CAN_UNLOCK_SONG_WHEN_PLAY_STORY_MODE = 0;
    /// <summary>1 or more: song cells offer the song options.</summary>
    [Remote("CSONGOE")] public static int CUSTOM_SONG_OPTION_ENABLE = 0;
    /// <summary>1 or more: song cells offer a download.</summary>
    [Remote("EDSONGBTN")] public static int ENABLE_DOWNLOAD_SONG_BUTTON = 0;
    /// <summary>Below 1: rising notes are open for every song.</summary>
    [Remote("ISLOCKNTUP")] public static int IS_LOCK_NOTE_UP = 1;
    /// <summary>Below 1: the second character is open for every song.</summary>
    [Remote("ISLKSWCH")] public static int IS_LOCK_SWAP_CHARACTER = 1;
    /// <summary>Above 0: the ad button of a locked week unlocks the week; otherwise it starts a trial of it.</summary>
    [Remote("UNLOCKWEEK")] public static int UNLOCK_WEEK = 1;
    /// <summary>1 or more: the week screen offers a download.</summary>
    [Remote("DOWNWEEKE")] public static int DOWNLOAD_WEEK_ENABLE = 0;
    /// <summary>Story week that unlocks the challenges; below 0 they are never locked.</summary>
    [Remote("CHMUW")] public static int CHALLENGE_UNLOCK_WEEK = 0;
    /// <summary>Story week that unlocks the character test; below 0 it is never locked.</summary>
    [Remote("CTMUW")] public static int CHARACTER_TEST_MODE_UNLOCK_WEEK = -1;
    /// <summary>Story week that unlocks rising notes; below 0 they are never locked. (The name ends in a small k.)</summary>
    [Remote("NUMUW")] public static int NODE_UP_MODE_UNLOCK_WEEk = 0;
    /// <summary>Story week that unlocks the shooting mode; below 0 it is never locked.</summary>
    [Remote("SGMUW")] public static int SHOTTING_GAME_MODE_UNLOCK_WEEK = 0;
    /// <summary>Story week that unlocks the ball-hopping mode; below 0 it is never locked.</summary>
    [Remote("SKMUW")] public static int SKYWAY_MODE_UNLOCK_WEEK = 0;
    /// <summary>Story week that unlocks the two-player mode; below 0 it is never locked.</summary>
    [Remote("TRMUW")] public static int TWO_RUMBLER_MODE_UNLOCK_WEEK = 0;
    /// <summary>Default difficulty, from 0 (easy) to 3 (hell).</summary>
    [Remote("DGDMODE"), Range(0, 3)] public static int DEFAULT_GAME_DIFFICULT_MODE = 1;
    /// <summary>Link for ad songs that have none of their own.</summary>
    [Remote("DSONGATU")] public static string DEFAULT_SONG_ADS_TARGET_URL = "";

    // Coins, gacha and boosts
    /// <summary>Coins of a new player.</summary>
    public static int DEFAULT_PLAYER_COIN = 100;
    /// <summary>Coins for a won song without a bonus of its own, easy.</summary>
    [Remote("NCOINBESE")] public static int NUM_COIN_BONUS_EACH_SONG_EASY = 3;
    /// <summary>Coins for a won song without a bonus of its own, normal.</summary>
    [Remote("NCOINBES")] public static int NUM_COIN_BONUS_EACH_SONG = 5;
    /// <summary>Coins for a won song without a bonus of its own, hard.</summary>
    [Remote("NCOINBESHA")] public static int NUM_COIN_BONUS_EACH_SONG_HARD = 10;
    /// <summary>Coins for a won song without a bonus of its own, hell.</summary>
    [Remote("NCOINBESHE")] public static int NUM_COIN_BONUS_EACH_SONG_HELL = 15;
    /// <summary>Coins per song of a cleared week, easy.</summary>
    [Remote("NCOINBESWCE")] public static int NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_EASY = 3;
    /// <summary>Coins per song of a cleared week, normal.</summary>
    [Remote("NCOINBESWC")] public static int NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR = 5;
    /// <summary>Coins per song of a cleared week, hard.</summary>
    [Remote("NCOINBESWCHA")] public static int NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HARD = 10;
    /// <summary>Coins per song of a cleared week, hell.</summary>
    [Remote("NCOINBESWCHE")] public static int NUM_COIN_BONUS_EACH_SONG_WEEK_CLEAR_HELL = 15;
    /// <summary>Coins for a won challenge, easy.</summary>
    [Remote("NCOINBESCE")] public static int NUM_COIN_BONUS_EACH_SONG_CHALLENGE_EASY = 5;
    /// <summary>Coins for a won challenge, normal.</summary>
    [Remote("NCOINBESC")] public static int NUM_COIN_BONUS_EACH_SONG_CHALLENGE = 10;
    /// <summary>Coins for a won challenge, hard.</summary>
    [Remote("NCOINBESCHA")] public static int NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HARD = 15;
    /// <summary>Coins for a won challenge, hell.</summary>
    [Remote("NCOINBESCHE")] public static int NUM_COIN_BONUS_EACH_SONG_CHALLENGE_HELL = 20;
    /// <summary>Coins in the shooting mode, easy.</summary>
    [Remote("NCOINBESSGE")] public static int NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_EASY = 3;
    /// <summary>Coins in the shooting mode, normal.</summary>
    [Remote("NCOINBESSG")] public static int NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME = 5;
    /// <summary>Coins in the shooting mode, hard.</summary>
    [Remote("NCOINBESSGHA")] public static int NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_HARD = 10;
    /// <summary>Coins in the shooting mode, hell.</summary>
    [Remote("NCOINBESSGHE")] public static int NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_HELL = 15;
    /// <summary>Coins in the ball-hopping mode.</summary>
    [Remote("NCOINBESSK")] public static int NUM_COIN_BONUS_EACH_SONG_SKYWAY = 5;
    /// <summary>Coins in the character test.</summary>
    [Remote("NCOINBESCT")] public static int NUM_COIN_BONUS_EACH_SONG_CHARACTER_TEST = 5;
    /// <summary>1 or more: players can watch ads for coins.</summary>
    [Remote("GMCOINBAE")] public static int GET_MORE_COIN_BY_ADS_ENABLE = 1;
    /// <summary>Coins for watching an ad.</summary>
    [Remote("NCOINGMBA")] public static int NUM_COIN_GET_MORE_BY_ADS = 10;
    /// <summary>Number of ads per day that can be watched for coins.</summary>
    [Remote("NTGMCBAPD")] public static int NUM_TIME_GET_MORE_COIN_BY_ADS_PER_DAY = 10;
    /// <summary>Factors on the scale over which the needle moves when an ad multiplies the coins of a run.</summary>
    [Remote("LCOINBRBA")] public static float[] LIST_COIN_BOOST_RATE_BY_ADS = [2, 2, 2, 3, 3, 4, 5, 4, 3, 3, 2, 2, 2];
    /// <summary>1 or more: lucky dips are available.</summary>
    [Remote("GACHASE")] public static int GACHA_SYSTEM_ENABLE = 1;
    /// <summary>Exclusive upper bound for the number of tickets that a won song gives.</summary>
    [Remote("MAXNIBES")] public static int MAX_NUM_ITEM_BONUS_EACH_SONG = 20;

    // Cosmetics, characters and downloaded content
    /// <summary>Whether players can choose backgrounds and music: one of the four constants below.</summary>
    [Remote("CUSTOMMOS")] public static int CUSTOM_MAP_OR_SONG_ENABLE = 1;
    /// <summary>Neither backgrounds nor music.</summary>
    public const int DISABLE_ALL = 0;
    /// <summary>Both backgrounds and music.</summary>
    public const int ENABLE_ALL = 1;
    /// <summary>Backgrounds only.</summary>
    public const int CUSTOM_MAP_ENABLE = 2;
    /// <summary>Music only.</summary>
    public const int CUSTOM_SONG_ENABLE = 3;
    /// <summary>Below 1 chosen health bars are not used.</summary>
    [Remote("CHEALTHBARE")] public static int CUSTOM_HEALTH_BAR_ENABLE = 1;
    /// <summary>Below 1 chosen touch effects are not used.</summary>
    [Remote("CTOUCHEFFE")] public static int CUSTOM_TOUCH_EFFECT_ENABLE = 1;
    /// <summary>Below 1 chosen combo texts are not used.</summary>
    [Remote("CCOMBOTE")] public static int CUSTOM_COMBO_TEXT_ENABLE = 1;
    /// <summary>Below 1 chosen start count-downs are not used.</summary>
    [Remote("COUNTDOWNSGE")] public static int COUNT_DOWN_START_GAME_ENABLE = 1;
    /// <summary>1 or more: selection cells offer a download.</summary>
    [Remote("EDCHARBTN")] public static int ENABLE_DOWNLOAD_CHARACTER_BUTTON = 0;
    /// <summary>Interval at which characters have a coin price: 3 means every third one.</summary>
    [Remote("NCBCMUBC")] public static int NUM_CHARACTER_BEFORE_CHARACTER_MUST_UNLOCK_BY_COIN = 3;
    /// <summary>Price of the first priced character.</summary>
    [Remote("NCUCHARD")] public static int NUM_COIN_UNLOCK_CHARACTER_DEFAULT = 180;
    /// <summary>Price increase from one priced character to the next.</summary>
    [Remote("NCIFECNU")] public static int NUM_COIN_INCREASE_FOR_EACH_CHARACTER_NEED_UNLOCK = 100;
    /// <summary>Highest character price; below 1 means 99999999.</summary>
    [Remote("MAXCNTUC")] public static int MAX_COIN_NEED_TO_UNLOCK_CHARACTER = 250;
    /// <summary>Address of the character registry; empty: none.</summary>
    [Remote("CHACU")] public static string CHARACTER_CLOUD_URL = "";
    /// <summary>Address of the health-bar collection; empty: none.</summary>
    [Remote("HEACU")] public static string HEALTHBAR_CLOUD_URL = "";
    /// <summary>Address of the note-skin collection; empty: none.</summary>
    [Remote("NOTCU")] public static string NOTE_CLOUD_URL = "";
    /// <summary>Address of the touch-effect collection; empty: none.</summary>
    [Remote("TOUEU")] public static string TOUCH_EFFECT_CLOUD_URL = "";
    /// <summary>Address of the combo-text collection; empty: none.</summary>
    [Remote("CBTCU")] public static string COMBO_TEXT_EFFECT_CLOUD_URL = "";
    /// <summary>Address of the count-down collection; empty: none.</summary>
    [Remote("CDSGCU")] public static string COUNT_DOWN_START_GAME_CLOUD_URL = "";

    // Ads and banners
    /// <summary>Number of songs that a player must have played before interstitial ads appear.</summary>
    [Remote("NTPGCSADS")] public static int NUMBER_TIME_PLAY_GAME_CAN_SHOW_ADS = 0;
    /// <summary>Number of app launches from which a scene change may show an interstitial ad.</summary>
    [Remote("TPGSCSA")] public static int TIME_PLAY_GAME_SHOW_CHANGE_SCREEN_ADS = 2;
    /// <summary>Minimum seconds between interstitial ads at main breaks.</summary>
    [Remote("TBTAVIDEO")] public static int TIME_BETWEEN_TWO_ADS_VIDEO = 5;
    /// <summary>Minimum seconds between interstitial ads at other breaks.</summary>
    [Remote("TBTAVIDEO2")] public static int TIME_BETWEEN_TWO_ADS_VIDEO_2 = 60;
    /// <summary>Above 0: the banner stays during runs for every player.</summary>
    [Remote("ISBINGAME")] public static int IS_SHOW_BANNER_IN_GAME = 0;
    /// <summary>Number of songs played from which the banner stays during runs.</summary>
    [Remote("NUMLVSBING")] public static int NUM_LEVEL_SHOW_BANNER_IN_GAME = 20;
    /// <summary>Minutes after which a loaded ad expires.</summary>
    [Remote("ADMOBAEM")] public static int ADMOB_ADS_EXPIRED_MINUTES = 60;
    /// <summary>Above 0: the consent form for ads is shown.</summary>
    [Remote("GDPRENABLE")] public static float IS_GDPR_ENABLE = 0;
    /// <summary>Number of app launches from which app open ads are shown.</summary>
    [Remote("NTPGCSOADS")] public static int NUMBER_TIME_PLAY_GAME_CAN_SHOW_OPEN_ADS = 5;
    /// <summary>Maximum number of app open ads per start of the game.</summary>
    [Remote("NTSAOD")] public static int NUMBER_TIME_SHOW_APP_OPEN_ADS = 1;
    /// <summary>Minimum seconds between any full-screen ad and an app open ad.</summary>
    [Remote("TBNAAAOA")] public static int TIME_BETWEEN_NORMAL_ADS_AND_APP_OPEN_ADS = 10;
    /// <summary>Ad unit of the banner.</summary>
    [Remote("ADSBANNER")] public static string ADMOB_BANNER_ID = "";
    /// <summary>Ad unit of interstitial ads.</summary>
    [Remote("ADSFULLID")] public static string ADMOB_FULL_ID = "";
    /// <summary>Ad unit of rewarded ads.</summary>
    [Remote("ADSREWARD")] public static string ADMOB_REWARD_ID = "";
    /// <summary>Ad unit of rewarded interstitial ads.</summary>
    [Remote("ADSREFULL")] public static string ADMOB_REWARD_FULL_ID = "";
    /// <summary>Ad unit of app open ads.</summary>
    [Remote("ADSOPENID")] public static string ADMOB_OPEN_ADS_ID = "";
    /// <summary>
    /// 1 or more: cross-promotion banners don't come from the banner service, but from where
    /// <see cref="IS_GET_BANNER_FROM_ENGINE"/> says.
    /// </summary>
    [Remote("UCAB")] public static int USE_CONFIG_ADS_BANNER = 0;
    /// <summary>0 or less: no cross-promotion banners.</summary>
    [Remote("ISSHADSPU")] public static int IS_SHOW_MY_ADS_POPUP = 1;
    /// <summary>
    /// Above 0: the cross-promotion banners are those in <see cref="BANNER_LIST"/>; otherwise the cloud code sends them.
    /// </summary>
    [Remote("ISGBANNERFU")] public static int IS_GET_BANNER_FROM_ENGINE = 0;
    /// <summary>The list of cross-promotion banners, as JSON text.</summary>
    [Remote("banner")] public static string BANNER_LIST = "";
    /// <summary>Hours after which the stored banner list is fetched again.</summary>
    [Remote("CLADSBNHRS")] public static int CLOUD_ADS_BANNER_EXPIRED_HOURS = 24;
    /// <summary>1 or more: the full-screen banner may show.</summary>
    [Remote("CLADSBNFEN")] public static int CLOUD_ADS_BANNER_FULL_ENABLE = 1;
    /// <summary>Hours for which banner images are cached.</summary>
    [Remote("BICINH")] public static int BANNER_IMAGE_CACHE_IN_HOURS = 72;
    /// <summary>App launches before a banner click may earn a reward.</summary>
    [Remote("NTPGTSHBR")] public static int NUMBER_TIME_PLAY_GAME_TO_SHOW_BANNER_REWARD = 10;
    /// <summary>Seconds that the player must stay away after a banner click to earn the reward.</summary>
    [Remote("TOGACB")] public static int TIME_OUT_GAME_AFTER_CLICK_BANNER = 10;

    // Web requests, notices and links
    /// <summary>Above 0: web requests are sent. File downloads ignore this setting.</summary>
    [Remote("ISCLLAPI")] public static int IS_CALL_API_REQUEST = 0;
    /// <summary>Above 0: the banner request is served from the backup storage.</summary>
    [Remote("ISUSEBSER")] public static int IS_USE_BACKUP_SERVER = 0;
    /// <summary>Above 0: songs have leaderboards.</summary>
    [Remote("IENSLE")] public static int IS_ENABLE_SONG_LEADERBOARD = 0;
    /// <summary>Codes, separated by commas, of the countries in which the contact-admin notice is shown.</summary>
    [Remote("COUNTRYNCA")] public static string COUNTRY_NEED_CONTACT_ADMIN = "CN";
    /// <summary>Week ids, separated by commas, whose songs have a newer version elsewhere.</summary>
    [Remote("WEEKIDHNV")] public static string WEEK_ID_HAS_NEW_VERSION = "";
    /// <summary>Link to the newer version of the songs in <see cref="WEEK_ID_HAS_NEW_VERSION"/>.</summary>
    [Remote("NEWVGURL")] public static string NEW_VERSION_GAME_URL = "";
    /// <summary>Question of the new-version notice.</summary>
    [Remote("NEWVGDM")]
    public static string NEW_VERSION_GAME_DIALOG_MESSAGE =
        "We have new version of {song_name} of {week_name}, do you want to try?";
    /// <summary>Not 0: the force-update notice may show.</summary>
    [Remote("ISSFUWCW")] public static int IS_SHOW_FORCE_UPDATE_WHEN_CLEAR_WEEK = 0;
    /// <summary>Last week that must be cleared before the force-update notice appears; −1 for all weeks.</summary>
    [Remote("NWEEKCWSFU")] public static int NUM_WEEK_CLEARED_WILL_SHOW_FORCE_UPDATE = -1;
    /// <summary>Link of the button in the force-update notice.</summary>
    [Remote("NEWVGFUURL")] public static string NEW_VERSION_GAME_URL_FORCE_UPDATE = "";
    /// <summary>Link to the community server. The popup about failed downloads uses it as the contact address.</summary>
    [Remote("CSDISU")] public static string DISCORD_URL = "";
    /// <summary>Link to the page on a social network.</summary>
    [Remote("CSFBU")] public static string FACEBOOK_URL = "";
    /// <summary>Link to the page with short videos.</summary>
    [Remote("CSTTU")] public static string TIKTOK_URL = "";
    /// <summary>Link to the video channel.</summary>
    [Remote("CSYTU")] public static string YOUTUBE_URL = "";
    /// <summary>Link to the privacy policy; empty hides its button.</summary>
    [Remote("POLICYURL")] public static string PRIVACY_POLICY_URL = "";

    // Values that only the settings file can change

    /// <summary>Address of the app store.</summary>
    public static string STORE_URL = "";
    /// <summary>Identifier of the app in the store.</summary>
    public static string PACKAGE_ID = "";
    /// <summary>Scheme and host of the game's own services; empty disables them.</summary>
    public static string SERVER_URL = "";
    /// <summary>Address of the service that returns the player's country; its path is "/json".</summary>
    public static string COUNTRY_SERVER_URL = "";
    /// <summary>Address of the service that returns the current date.</summary>
    public static string TIME_SERVER_URL = "";
    /// <summary>Address that always responds when there is a network connection, used to check for one.</summary>
    public static string CHECK_NETWORK_URL = "";
    /// <summary>Scheme and domain of the cloud-code service, without the labels for project and stage.</summary>
    public static string CLOUD_CODE_URL = "";
    public static ServerStage CLOUD_CODE_STAGE = ServerStage.LIVE;
    /// <summary>Key of the project in the cloud-code service.</summary>
    [Secret] public static string CLOUD_CODE_KEY = "";
    /// <summary>Credential of the game for the cloud-code service, and its secret.</summary>
    public static string CLOUD_CODE_CREDENTIAL = "SS";
    [Secret] public static string CLOUD_CODE_SECRET = "";
    /// <summary>Tokens for the leaderboard services.</summary>
    [Secret] public static string LEADERBOARD_TOKEN = "";
    [Secret] public static string SONG_LEADERBOARD_TOKEN = "";
    /// <summary>Token for the service that receives players' feedback.</summary>
    [Secret] public static string SUPPORTER_TOKEN = "";
    /// <summary>Token for the banner service.</summary>
    [Secret] public static string BANNER_TOKEN = "";
    /// <summary>Address that counts clicks on banners that don't come from the game's own service.</summary>
    public static string HIT_COUNTER_URL = "";
    /// <summary>Address of the backup storage, which keeps responses of the cloud-code service.</summary>
    public static string BACKUP_SERVER_URL = "";
    /// <summary>
    /// Date at which the clock stands still, to test bonuses, events and conditions of a day; null for the real date.
    /// </summary>
    public static DateTime? FIXED_DATE = null;
    /// <summary>1 or more: only ads that the player asks for are shown.</summary>
    public static int ADVERTS_REMOVED = 0;
    /// <summary>How ads of each kind end; "open" leaves it to the player.</summary>
    public static AdOutcome ADVERT_INTERSTITIAL = AdOutcome.open;
    public static AdOutcome ADVERT_REWARDED = AdOutcome.open;
    public static AdOutcome ADVERT_REWARDED_INTERSTITIAL = AdOutcome.open;
    public static AdOutcome ADVERT_BANNER = AdOutcome.open;
    public static AdOutcome ADVERT_APP_OPEN = AdOutcome.open;

    static readonly (FieldInfo Field, object? Value)[] defaults =
    [
        .. typeof(GameConfig).GetFields(BindingFlags.Public | BindingFlags.Static)
            .Where(field => !field.IsLiteral)
            .Select(field => (field, field.GetValue(null))),
    ];

    /// <summary>The fields that settings can replace, by remote key, or by name if they have none.</summary>
    public static IReadOnlyDictionary<string, FieldInfo> Fields { get; } = defaults
        .Select(entry => entry.Field)
        .ToDictionary(field => field.GetCustomAttribute<RemoteAttribute>()?.Key ?? field.Name);

    static readonly Dictionary<string, string> keys = Fields.ToDictionary(entry => entry.Value.Name, entry => entry.Key);

    /// <summary>Returns the key of a setting, given either its key or the name of its field.</summary>
    public static string KeyOf(string name) => keys.GetValueOrDefault(name, name);

    public static bool IsSecret(string key) => Fields.TryGetValue(key, out var field) && field.IsDefined(typeof(SecretAttribute));

    /// <summary>Looks up the current value of an int field by its exact name.</summary>
    public static bool TryGetInt(string name, out int value)
    {
        var field = typeof(GameConfig).GetField(name);
        value = field?.GetValue(null) is int found ? found : 0;
        return field?.FieldType == typeof(int);
    }

    public static void Reset()
    {
        foreach (var (field, value) in defaults) field.SetValue(null, value);
    }
}
