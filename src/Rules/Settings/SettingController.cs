using System.Globalization;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Settings;

/// <summary>What the player has set, with what holds before that.</summary>
public static class SettingController
{
    public const float UsualMusicVolume = 0.3f, UsualVolume = 0.5f;
    const float SongsOverMenus = 1.4f;
    const int English = 1;

    // Sound and feel
    public static readonly Saved<bool> isBgMusicOn = new("isBgMusicOn", true);
    public static readonly Saved<bool> isSfxOn = new("isSfxOn", true);
    public static readonly Saved<bool> IsGunSFXOn = new("isGunSFXOn", true);
    public static readonly Saved<bool> isVibration = new("isVibration", true);
    public static readonly Saved<float> MusicVolume = new("MUSIC_VOLUME_KEY", UsualMusicVolume);
    public static readonly Saved<float> SfxVolume = new("SFX_VOLUME_KEY", UsualVolume);
    public static readonly Saved<float> VoiceVolume = new("VOICES_VOLUME_KEY", UsualVolume);
    /// <summary>Above 0 the music of menus begins anew at its end.</summary>
    public static readonly Saved<float> MusicLoops = new("BGM_ISLOOP_KEY", 1);

    /// <summary>
    /// Volume of songs: a little above the music of menus, so that nobody is startled on the way. The switch for music
    /// leaves them alone, for nobody plays to silence.
    /// </summary>
    public static float SongVolume => Math.Min(1, SongsOverMenus * (MusicVolume > 0 ? MusicVolume : UsualMusicVolume));

    // What a run shows
    public static readonly Saved<bool> IsShowHUD = new("is_show_hud", true);
    public static readonly Saved<bool> IsShowRating = new("is_show_rating", true);
    public static readonly Saved<bool> IsShowCombo = new("is_show_combo", true);
    public static readonly Saved<bool> IsShowFPS = new("is_show_fps", true);
    public static readonly Saved<bool> IsShowSongLength = new("is_show_song_length", true);
    public static readonly Saved<bool> IsShowNoteSplash = new("is_show_note_splash", true);
    public static readonly Saved<bool> isDisplayOpNote = new("isDisplayOpNote", true);
    public static readonly Saved<bool> isFlashLightEnable = new("IsFlashLightEnable", true);

    public static bool IsShowRatingStatus => IsShowRating && IsShowHUD;
    public static bool IsShowComboStatus => IsShowCombo && IsShowHUD;
    public static bool IsShowFPSStatus => IsShowFPS && IsShowHUD;
    public static bool IsShowSongLengthStatus => IsShowSongLength && IsShowHUD;

    // How a run plays
    /// <summary>On easy and normal, of more than two notes that fall together only two stay.</summary>
    public static readonly Saved<bool> IsCombineNote = new("is_combine_note", true);
    public static readonly Saved<bool> TapAreaTransparentEnabled = new("tap_area_transparent", false);
    /// <summary>0 low, 1 medium, 2 high.</summary>
    public static readonly Saved<int> TapAreaPositionSetting = new("tap_area_position", () => GameConfig.TAP_AREA_POS_SETTING);

    /// <summary>World height of the hit line.</summary>
    public static float TapAreaPosition => TapAreaPositionSetting.Value switch
    {
        1 => GameConfig.LINE_POS_Y,
        2 => GameConfig.LINE_POS_Y_HIGH,
        _ => GameConfig.LINE_POS_Y_LOW,
    };

    /// <summary>How far the ball of the hopping mode follows the finger, 0.5 to 10.</summary>
    public static readonly Saved<float> PlayerSensitivity = new("player_sensitivity", 2.7f);

    /// <summary>The hopping mode has a switch of its own for its music.</summary>
    public static readonly Saved<bool> HoppingSound = new("Sound", true);

    /// <summary>The device whose sound comes late.</summary>
    public const string Headphones = "bluetooth";

    /// <summary>What the player says. Where the computer tells that its output is wireless, an answer of its own holds.</summary>
    static Saved<string> outputDevice => IsOutputWireless ? new("audio_output_device_wireless", Headphones) : new("audio_output_device");

    /// <summary>Output whose delay counts: empty for the computer's own, or <see cref="Headphones"/>.</summary>
    public static string CurrentAudioOutputDeviceSelected
    {
        get => GameConfig.ADJUST_LATENCY_ENABLE < 1 ? "" : outputDevice;
        set => outputDevice.Value = value;
    }

    /// <summary>What sounds now comes late: the sound device knows it.</summary>
    public static bool IsOutputWireless;

    /// <summary>Milliseconds by which notes reach the hit line later, for an output.</summary>
    public static Saved<float> TimeNoteDelay(string device) => new("timeNoteDelay" + device, () => UsualNoteDelay(device));

    /// <summary>What an output begins with.</summary>
    public static float UsualNoteDelay(string device) => device.Length > 0 && IsOutputWireless ? GameConfig.DEFAULT_LATENCY_BLUETOOTH_TIME : 0;

    // The picture
    public static readonly Saved<int> Quality = new("setting_quality", () => GameConfig.DEFAULT_QUALITY_LEVEL);

    /// <summary>At the two lower ones fewer things fly about, at the lowest stages go without what only adorns them.</summary>
    public static float EffectsShare => Quality.Value switch { <= 0 => 0.25f, 1 => 0.5f, _ => 1 };
    public static bool IsSparse => Quality <= 0;
    /// <summary>Highest refresh rate of the screen; the window knows it. -1 leaves the pace to the screen.</summary>
    public static int maxFPS = -1;
    /// <summary>Frames per second that the window aims at.</summary>
    public static readonly Saved<int> FPS = new("setting_fps", () => maxFPS);
    /// <summary>Where the window stands, in its own words.</summary>
    public static readonly Saved<string> WindowPlace = new("WINDOW_PLACE");

    // Language
    /// <summary>Place in the table of languages.</summary>
    public static readonly Saved<int> CurrentLanguage = new("CurrentLanguage", English);

    public static string CurrentLanguageCode => GameConfig.LANGUAGES_CODE.ElementAtOrDefault(CurrentLanguage) ?? GameConfig.LANGUAGES_CODE[English];
    public static string CurrentLanguageName => GameConfig.LANGUAGES_NAME.ElementAtOrDefault(CurrentLanguage) ?? GameConfig.LANGUAGES_NAME[English];

    /// <summary>Chooses a language of the table; another code changes nothing.</summary>
    public static void Speak(string code)
    {
        if (Array.IndexOf(GameConfig.LANGUAGES_CODE, code) is >= 0 and var place) CurrentLanguage.Value = place;
    }

    /// <summary>At the first start the game speaks the language of the computer, if it can.</summary>
    public static void SettingDefaultLanguage()
    {
        if (CurrentLanguage.IsStored) return;
        var language = CultureInfo.CurrentUICulture.TwoLetterISOLanguageName;
        var place = Array.FindIndex(GameConfig.LANGUAGES_CODE, code => code.Split('-')[0] == language);
        CurrentLanguage.Value = place < 0 ? English : place;
    }

    /// <summary>Once a frame, and as soon as the player has chosen another one: numbers on the screen follow the language of the game, whatever the computer speaks.</summary>
    public static void SpeakLanguage()
    {
        if (CultureInfo.CurrentCulture.Name != CurrentLanguageCode) CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo(CurrentLanguageCode);
    }

    public static void Reset() => (maxFPS, IsOutputWireless) = (-1, false);
}
