using System.Globalization;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Settings;

/// <summary>What the player has set, read from and written to the preferences at every use.</summary>
public static class SettingController
{
    const int English = 1;

    // Sound and feel
    public static bool isBgMusicOn { get => IsOn("isBgMusicOn"); set => Switch("isBgMusicOn", value); }
    public static bool isSfxOn { get => IsOn("isSfxOn"); set => Switch("isSfxOn", value); }
    public static bool IsGunSFXOn { get => IsOn("isGunSFXOn"); set => Switch("isGunSFXOn", value); }
    public static bool isVibration { get => IsOn("isVibration"); set => Switch("isVibration", value); }

    // What a run shows
    public static bool IsShowHUD { get => IsOn("is_show_hud"); set => Switch("is_show_hud", value); }
    public static bool IsShowRating { get => IsOn("is_show_rating"); set => Switch("is_show_rating", value); }
    public static bool IsShowCombo { get => IsOn("is_show_combo"); set => Switch("is_show_combo", value); }
    public static bool IsShowFPS { get => IsOn("is_show_fps"); set => Switch("is_show_fps", value); }
    public static bool IsShowSongLength { get => IsOn("is_show_song_length"); set => Switch("is_show_song_length", value); }
    public static bool IsShowNoteSplash { get => IsOn("is_show_note_splash"); set => Switch("is_show_note_splash", value); }
    public static bool isDisplayOpNote { get => IsOn("isDisplayOpNote"); set => Switch("isDisplayOpNote", value); }
    public static bool isFlashLightEnable { get => IsOn("IsFlashLightEnable"); set => Switch("IsFlashLightEnable", value); }

    public static bool IsShowRatingStatus => IsShowRating && IsShowHUD;
    public static bool IsShowComboStatus => IsShowCombo && IsShowHUD;
    public static bool IsShowFPSStatus => IsShowFPS && IsShowHUD;
    public static bool IsShowSongLengthStatus => IsShowSongLength && IsShowHUD;

    // How a run plays

    /// <summary>On easy and normal, of more than two notes that fall together only two stay.</summary>
    public static bool IsCombineNote { get => IsOn("is_combine_note"); set => Switch("is_combine_note", value); }
    public static bool TapAreaTransparentEnabled { get => IsOn("tap_area_transparent"); set => Switch("tap_area_transparent", value); }

    /// <summary>0 low, 1 medium, 2 high.</summary>
    public static int TapAreaPositionSetting
    {
        get => Prefs.GetInt("tap_area_position", GameConfig.TAP_AREA_POS_SETTING);
        set => Keep("tap_area_position", value);
    }

    /// <summary>World height of the hit line.</summary>
    public static float TapAreaPosition => TapAreaPositionSetting switch
    {
        1 => GameConfig.LINE_POS_Y,
        2 => GameConfig.LINE_POS_Y_HIGH,
        _ => GameConfig.LINE_POS_Y_LOW,
    };

    public static NoteDirection CurrentNoteDirection
    {
        get => (NoteDirection)Prefs.GetInt("currentNoteDirection", GameConfig.DEFAULT_NOTE_DIRECTION);
        set => Keep("currentNoteDirection", (int)value);
    }

    /// <summary>How far the ball of the hopping mode follows the finger, 0.5 to 10.</summary>
    public static float PlayerSensitivity
    {
        get => Prefs.GetFloat("player_sensitivity", 2.7f);
        set => Keep("player_sensitivity", value);
    }

    /// <summary>Output whose delay counts, as the player says: empty for the computer's own, or "bluetooth".</summary>
    public static string CurrentAudioOutputDeviceSelected
    {
        get => GameConfig.ADJUST_LATENCY_ENABLE < 1 ? "" : Prefs.GetText("audio_output_device");
        set
        {
            Prefs.SetText("audio_output_device", value);
            Prefs.Save();
        }
    }

    /// <summary>Milliseconds by which notes reach the hit line later, for an output.</summary>
    public static float GetTimeNoteDelay(string device) =>
        Prefs.GetFloat("timeNoteDelay" + device, device.Length == 0 ? 0 : GameConfig.DEFAULT_LATENCY_BLUETOOTH_TIME);

    public static void SetTimeNoteDelay(float milliseconds, string device) => Keep("timeNoteDelay" + device, milliseconds);

    // The picture
    public static int Quality { get => Prefs.GetInt("setting_quality", GameConfig.DEFAULT_QUALITY_LEVEL); set => Keep("setting_quality", value); }

    /// <summary>Highest refresh rate of the screen; the window knows it. -1 leaves the pace to the screen.</summary>
    public static int maxFPS = -1;

    /// <summary>Frames per second that the window aims at.</summary>
    public static int FPS { get => Prefs.GetInt("setting_fps", maxFPS); set => Keep("setting_fps", value); }

    // Language

    /// <summary>Place in the table of languages.</summary>
    public static int CurrentLanguage { get => Prefs.GetInt("CurrentLanguage", English); set => Keep("CurrentLanguage", value); }
    public static string CurrentLanguageCode => GameConfig.LANGUAGES_CODE.ElementAtOrDefault(CurrentLanguage) ?? GameConfig.LANGUAGES_CODE[English];
    public static string CurrentLanguageName => GameConfig.LANGUAGES_NAME.ElementAtOrDefault(CurrentLanguage) ?? GameConfig.LANGUAGES_NAME[English];

    /// <summary>At the first start the game speaks the language of the computer, if it can.</summary>
    public static void SettingDefaultLanguage()
    {
        if (Prefs.Has("CurrentLanguage")) return;
        var language = CultureInfo.CurrentUICulture.TwoLetterISOLanguageName;
        var place = Array.FindIndex(GameConfig.LANGUAGES_CODE, code => code.Split('-')[0] == language);
        CurrentLanguage = place < 0 ? English : place;
    }

    public static void Reset() => maxFPS = -1;

    static bool IsOn(string key) => Prefs.GetInt(key, 1) > 0;

    static void Switch(string key, bool on) => Keep(key, on ? 1 : 0);

    static void Keep(string key, int value)
    {
        Prefs.SetInt(key, value);
        Prefs.Save();
    }

    static void Keep(string key, float value)
    {
        Prefs.SetFloat(key, value);
        Prefs.Save();
    }
}
