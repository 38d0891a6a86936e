using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Storage;

/// <summary>
/// The player's progress, read from and written to the preferences at every call. All that was achieved, opened or
/// paid is saved at once.
/// </summary>
public static partial class PlayerDataStore
{
    // For the life of the process

    /// <summary>A free revival has been offered.</summary>
    public static bool freeRevivalUsed;
    /// <summary>The home screen hasn't counted this launch yet.</summary>
    public static bool isFirstHomeVisit = true;
    public static bool loginBonusPopupShown;
    /// <summary>The first launch went straight into the tutorial.</summary>
    public static bool isTutorialRun;

    public static void Reset() => (freeRevivalUsed, isFirstHomeVisit, loginBonusPopupShown, isTutorialRun) = (false, true, false, false);

    // Best scores; the id names a song, a week or a whole run

    public static int GetHighScore(GameMode mode, string id) =>
        Math.Max(Prefs.GetInt($"high_score_{mode}_{id}"), Prefs.GetInt("high_score_" + LegacyHighScoreId(mode, id)));

    /// <returns>Whether the score was a new best one.</returns>
    public static bool SetHighScore(GameMode mode, string id, int score)
    {
        if (GetHighScore(mode, id) >= score) return false;
        SaveInt($"high_score_{mode}_{id}", score);
        return true;
    }

    public static bool IsHighScoreConverted() => IsSet("IsConvertHighScoreOldToNew");
    public static void SetHighScoreConverted(int value) => SaveInt("IsConvertHighScoreOldToNew", value);

    // Counters

    public static int GetGameLaunchCount() => Prefs.GetInt("number_time_play_game");
    public static void SetGameLaunchCount(int count) => SaveInt("number_time_play_game", count);
    public static void IncrementGameLaunchCount() => SetGameLaunchCount(GetGameLaunchCount() + 1);

    public static int GetSongPlayCount() => Prefs.GetInt("number_time_play_song");
    public static void SetSongPlayCount(int count) => SaveInt("number_time_play_song", count);
    public static void IncrementSongPlayCount() => SetSongPlayCount(GetSongPlayCount() + 1);

    public static int GetPlayerExp() => Prefs.GetInt("player_exp");

    // What the player has chosen or seen

    /// <param name="noteId">Note skin, "_" and lane.</param>
    public static Color GetNoteColor(string noteId) => new(
        Prefs.GetFloat("NOTE-Color-R-" + noteId, 1), Prefs.GetFloat("NOTE-Color-G-" + noteId, 1), Prefs.GetFloat("NOTE-Color-B-" + noteId, 1));

    public static void SetNoteColor(string noteId, Color color)
    {
        Prefs.SetFloat("NOTE-Color-R-" + noteId, color.R);
        Prefs.SetFloat("NOTE-Color-G-" + noteId, color.G);
        Prefs.SetFloat("NOTE-Color-B-" + noteId, color.B);
    }

    /// <summary>Gun of the shooting mode.</summary>
    public static string currentGunId
    {
        get => Prefs.GetText("current_gun_id", GameConfig.DEFAULT_GUN_ID);
        set => Prefs.SetText("current_gun_id", value);
    }

    public static bool IsLatencyDialogShown() => IsSet("is-show-dialog-adjust-latency-audio");
    public static void SetLatencyDialogShown(int value) => SaveInt("is-show-dialog-adjust-latency-audio", value);

    public static string GetCountryCode() => Prefs.GetText("country_code");
    public static void SetCountryCode(string code) => Prefs.SetText("country_code", code);

    /// <summary>When the player left a run through a banner, as text; empty when that didn't happen.</summary>
    public static string GetBannerLeaveTime() => Prefs.GetText("last_time_out_game");
    public static void SetBannerLeaveTime(string time) => Prefs.SetText("last_time_out_game", time);

    /// <returns>False once after each installation and update.</returns>
    public static bool CheckAppVersionLogged()
    {
        const string Key = "LogCurrentEngineVersion";
        if (Prefs.GetText(Key) == GameConfig.GAME_VERSION_STR) return true;
        Prefs.SetText(Key, GameConfig.GAME_VERSION_STR);
        return false;
    }

    // Where the catalogues came from

    public static string GetSongDataUrlDownloaded() => Prefs.GetText("SongDataUrlDownloaded");
    public static void SetSongDataUrlDownloaded(string url) => Prefs.SetText("SongDataUrlDownloaded", url);
    public static string GetSongDataAdsUrlDownloaded() => Prefs.GetText("SongDataAdsUrlDownloaded");
    public static void SetSongDataAdsUrlDownloaded(string url) => Prefs.SetText("SongDataAdsUrlDownloaded", url);

    static bool IsSet(string key) => Prefs.GetInt(key) > 0;

    static void SaveInt(string key, int value)
    {
        Prefs.SetInt(key, value);
        Prefs.Save();
    }
}
