using Hitline.Base;

namespace Hitline.Rules.Storage;

// What the player has been shown, asked or told, and where screens were left.
public static partial class PlayerDataStore
{
    /// <summary>The app version of the last start.</summary>
    public static readonly Saved<string> VersionLogged = new("LogCurrentEngineVersion");

    /// <summary>The song list tells at its next opening that there are new songs.</summary>
    public static readonly Saved<bool> HasNewSongs = new("recent_add_new_songs");

    /// <summary>The song list has told that this song was opened.</summary>
    public static readonly Saved<string> LastSongAnnounced = new("last_song_announced");

    /// <summary>The player has been asked, after a song, whether the sound comes late.</summary>
    public static readonly Saved<bool> IsLatencyDialogShown = new("is-show-dialog-adjust-latency-audio");

    /// <summary>Whether adverts may be chosen for the player; not stored until that was asked.</summary>
    public static readonly Saved<bool> AgreesToAdverts = new("adverts_consent");

    /// <summary>When the player left a song by its banner; empty once that was answered.</summary>
    public static readonly Saved<string> LastTimeOutGame = new("last_time_out_game");

    /// <summary>The player has followed a banner, and sees the others first.</summary>
    public static Saved<bool> IsBannerClicked(string id) => new("BannerClickedKey_" + id);

    /// <summary>The player has gone to the store to rate the game, and isn't asked again.</summary>
    public static readonly Saved<bool> IsRated = new("Rated");

    /// <summary>What the player has written to the makers and not sent yet, and the address for the answer.</summary>
    public static readonly Saved<string> FeedbackDraft = new("feedback_draft"), FeedbackAddress = new("feedback_address");

    /// <summary>From where the player reaches the internet; empty until a server has told.</summary>
    public static readonly Saved<string> CountryCode = new("country_code");

    /// <summary>Each intro video plays once.</summary>
    public static Saved<bool> IsIntroPlayed(string url) => new("gameintro-" + url);

    /// <summary>The sub-screen of a scene that was open last.</summary>
    public static Saved<string> SubScreen(string scene) => new(scene + "subScene");

    /// <summary>A hint that goes for good when it is pressed.</summary>
    public static Saved<bool> ShowsHint(string key) => new(key, true);
}
