using System.Globalization;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Settings;

/// <summary>The player's settings, with their defaults.</summary>
public static class SettingController
{
    public const float DefaultMusicVolume = 0.3f, DefaultVolume = 0.5f;
    const float SongVolumeFactor = 1.4f;
    const int English = 1;

    // Sound and feel
    public static readonly Saved<bool> isBgMusicOn = new("isBgMusicOn", true);
    public static readonly Saved<bool> isSfxOn = new("isSfxOn", true);
    public static readonly Saved<bool> IsGunSFXOn = new("isGunSFXOn", true);
    public static readonly Saved<bool> isVibration = new("isVibration", true);
    public static readonly Saved<float> MusicVolume = new("MUSIC_VOLUME_KEY", DefaultMusicVolume);
    public static readonly Saved<float> SfxVolume = new("SFX_VOLUME_KEY", DefaultVolume);
    public static readonly Saved<float> VoiceVolume = new("VOICES_VOLUME_KEY", DefaultVolume);
    /// <summary>Above 0, the music of menus is looped.</summary>
    public static readonly Saved<float> MusicLoops = new("BGM_ISLOOP_KEY", 1);

    /// <summary>
    /// Volume of songs: a little above that of menu music, but not enough to startle anyone. The music switch doesn't affect
    /// songs, as nobody wants to play in silence.
    /// </summary>
    public static float SongVolume => Math.Min(1, SongVolumeFactor * (MusicVolume > 0 ? MusicVolume : DefaultMusicVolume));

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
    /// <summary>Whether chords of more than two notes are reduced to two on easy and normal difficulty.</summary>
    public static readonly Saved<bool> IsCombineNote = new("is_combine_note", true);
    public static readonly Saved<bool> TapAreaTransparentEnabled = new("tap_area_transparent", false);
    /// <summary>Height of the tap area: 0 low, 1 medium, 2 high.</summary>
    public static readonly Saved<int> TapAreaPositionSetting = new("tap_area_position", () => GameConfig.TAP_AREA_POS_SETTING);

    /// <summary>Height of the hit line in world units.</summary>
    public static float TapAreaPosition => TapAreaPositionSetting.Value switch
    {
        1 => GameConfig.LINE_POS_Y,
        2 => GameConfig.LINE_POS_Y_HIGH,
        _ => GameConfig.LINE_POS_Y_LOW,
    };

    /// <summary>How far the ball of the hopping mode follows the finger, from 0.5 to 10.</summary>
    public static readonly Saved<float> PlayerSensitivity = new("player_sensitivity", 2.7f);

    /// <summary>Whether the hopping mode plays music, which has a switch of its own.</summary>
    public static readonly Saved<bool> HoppingSound = new("Sound", true);

    /// <summary>Name of the output device whose sound is delayed.</summary>
    public const string Headphones = "bluetooth";

    /// <summary>
    /// The output device that the player has chosen. While the computer reports a wireless output, a separate choice applies.
    /// </summary>
    static Saved<string> outputDevice =>
        IsOutputWireless ? new("audio_output_device_wireless", Headphones) : new("audio_output_device");

    /// <summary>The output device whose delay applies: empty for the computer's own, or <see cref="Headphones"/>.</summary>
    public static string CurrentAudioOutputDeviceSelected
    {
        get => GameConfig.ADJUST_LATENCY_ENABLE < 1 ? "" : outputDevice;
        set => outputDevice.Value = value;
    }

    /// <summary>Whether the current output is wireless, so that its sound is delayed. Set by the sound device.</summary>
    public static bool IsOutputWireless;

    /// <summary>Milliseconds by which notes reach the hit line later on an output device.</summary>
    public static Saved<float> TimeNoteDelay(string device) => new("timeNoteDelay" + device, () => DefaultNoteDelay(device));

    /// <summary>Returns the default delay of an output device in milliseconds.</summary>
    public static float DefaultNoteDelay(string device) =>
        device.Length > 0 && IsOutputWireless ? GameConfig.DEFAULT_LATENCY_BLUETOOTH_TIME : 0;

    // The picture
    public static readonly Saved<int> Quality = new("setting_quality", () => GameConfig.DEFAULT_QUALITY_LEVEL);

    /// <summary>
    /// Fraction of the particles to show, lower at the two lower quality levels. At the lowest one, <see cref="IsLowQuality"/>
    /// also removes purely decorative parts of stages.
    /// </summary>
    public static float EffectsAmount => Quality.Value switch { <= 0 => 0.25f, 1 => 0.5f, _ => 1 };
    public static bool IsLowQuality => Quality <= 0;
    /// <summary>Refresh rate of the screen, set by the window; -1 until then.</summary>
    public static int maxFPS = -1;
    /// <summary>Frames per second that the window aims at.</summary>
    public static readonly Saved<int> FPS = new("setting_fps", () => maxFPS);
    /// <summary>Position and size of the window, as text that only the window's code reads.</summary>
    public static readonly Saved<string> WindowBounds = new("WINDOW_PLACE");

    // Language
    /// <summary>Index in the table of languages.</summary>
    public static readonly Saved<int> CurrentLanguage = new("CurrentLanguage", English);

    public static string CurrentLanguageCode =>
        GameConfig.LANGUAGES_CODE.ElementAtOrDefault(CurrentLanguage) ?? GameConfig.LANGUAGES_CODE[English];
    public static string CurrentLanguageName =>
        GameConfig.LANGUAGES_NAME.ElementAtOrDefault(CurrentLanguage) ?? GameConfig.LANGUAGES_NAME[English];

    /// <summary>Selects a language by its code. Unknown codes are ignored.</summary>
    public static void SetLanguage(string code)
    {
        var index = Array.IndexOf(GameConfig.LANGUAGES_CODE, code);
        if (index >= 0) CurrentLanguage.Value = index;
    }

    /// <summary>Selects the computer's language at the first start, or English if the game lacks it.</summary>
    public static void SettingDefaultLanguage()
    {
        if (CurrentLanguage.IsStored) return;
        var language = CultureInfo.CurrentUICulture.TwoLetterISOLanguageName;
        var index = Array.FindIndex(GameConfig.LANGUAGES_CODE, code => code.Split('-')[0] == language);
        CurrentLanguage.Value = index < 0 ? English : index;
    }

    /// <summary>
    /// Formats numbers for the language of the game, whatever the computer's language is. Called once a frame, and as soon as the
    /// player has chosen another language.
    /// </summary>
    public static void ApplyLanguage()
    {
        if (CultureInfo.CurrentCulture.Name != CurrentLanguageCode)
            CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo(CurrentLanguageCode);
    }

    public static void Reset()
    {
        maxFPS = -1;
        IsOutputWireless = false;
    }
}
