using Hitline.Base;

namespace Hitline.Rules.Storage;

// What the player has been shown or asked, and the last state of screens.
public static partial class PlayerDataStore
{
    /// <summary>The app version of the last start.</summary>
    public static readonly Saved<string> VersionLogged = new("LogCurrentEngineVersion");

    /// <summary>Whether the song list must tell the player that there are new songs when it opens next.</summary>
    public static readonly Saved<bool> HasNewSongs = new("recent_add_new_songs");

    /// <summary>Id of the last unlocked song that the song list has told the player about.</summary>
    public static readonly Saved<string> LastSongAnnounced = new("last_song_announced");

    /// <summary>Whether the player has been asked after a song if the sound is delayed.</summary>
    public static readonly Saved<bool> IsLatencyDialogShown = new("is-show-dialog-adjust-latency-audio");

    /// <summary>Whether the player agrees to personalised ads; not saved until the player has been asked.</summary>
    public static readonly Saved<bool> AgreesToAds = new("adverts_consent");

    /// <summary>Time at which the player left a song by clicking its banner; empty once the game has responded to that.</summary>
    public static readonly Saved<string> LastTimeOutGame = new("last_time_out_game");

    /// <summary>Whether the player has clicked a banner. Others are then shown first.</summary>
    public static Saved<bool> IsBannerClicked(string id) => new("BannerClickedKey_" + id);

    /// <summary>Whether the player has gone to the store to rate the game, and isn't asked again.</summary>
    public static readonly Saved<bool> IsRated = new("Rated");

    /// <summary>Feedback that the player has written but not sent yet, and the email address for the reply.</summary>
    public static readonly Saved<string> FeedbackDraft = new("feedback_draft"), FeedbackAddress = new("feedback_address");

    /// <summary>
    /// Code of the country from which the player is connected to the internet; empty until a server returns it.
    /// </summary>
    public static readonly Saved<string> CountryCode = new("country_code");

    /// <summary>Whether an intro video has been played; each plays only once.</summary>
    public static Saved<bool> IsIntroPlayed(string url) => new("gameintro-" + url);

    /// <summary>The last open sub-screen of a scene.</summary>
    public static Saved<string> SubScreen(string scene) => new(scene + "subScene");

    /// <summary>Whether a hint is shown. It disappears permanently when it is pressed.</summary>
    public static Saved<bool> ShowsHint(string key) => new(key, true);
}
