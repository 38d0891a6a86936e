using System.Collections;
using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Content;
using Hitline.Rules.Net;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Flow;

/// <summary>What holds for changes between scenes of every kind.</summary>
public static class SceneFlow
{
    /// <summary>Why a song that is here can't be played.</summary>
    public const string Damaged = "Something in this song is missing or damaged, so it can't be played.";

    /// <summary>Where the settings want a network for songs, one is looked for first; without it the player is told.</summary>
    /// <param name="screen">Whoever has left it meanwhile doesn't want the song any more.</param>
    public static void WhenOnline(Component screen, Action start)
    {
        if (GameConfig.MUST_CHECK_NETWORK_BEFORE_PLAY_SONG != 1)
        {
            start();
            return;
        }
        SceneLoadingIcon.Instance.StartLoading();
        NetworkConnectionStatus.checkNetwork(isOnline =>
        {
            SceneLoadingIcon.Instance.EndLoading();
            if (!screen.IsActive) return;
            if (isOnline) start();
            else ToastManager.Say(Reward.NoAdvert);
        });
    }

    /// <summary>Whether a song can be played, or at least be fetched; if not, the player is told.</summary>
    public static bool IsThere(Song song, Difficulty difficulty)
    {
        if (SongTracks.AreThere(song, difficulty)) return true;
        ToastManager.Say("This song is not available right now.");
        return false;
    }

    /// <summary>Fetches what the song still lacks, while the loading overlay tells how far that is. An older version of it plays without.</summary>
    /// <param name="onFailed">Is told why, in words for players. Who gives the download up isn't told.</param>
    public static IEnumerator Download(Song song, Difficulty difficulty, Action<string> onFailed) => Download(song.PackFor(difficulty), $"{TextTranslator.Translate("Downloading map")} {song.songName}...",
        song.bundleFileSize > 0 ? string.Format(CultureInfo.InvariantCulture, TextTranslator.Translate(" of {0}MB"), song.bundleFileSize) : "",
        song.IsHere(difficulty) ? "Skip" : "Cancel", onFailed);

    /// <summary>Fetches something that a song can do without, while the loading overlay tells how far that is.</summary>
    public static IEnumerator Download(Pack pack, Action<string> onFailed, string wayOut = "Skip") =>
        Download(pack, TextTranslator.Translate("Downloading data") + " ", "", wayOut, onFailed);

    static IEnumerator Download(Pack pack, string before, string after, string wayOut, Action<string> onFailed)
    {
        var isOver = false;
        SceneLoading.Instance.OfferWayOut(wayOut, End);
        while (!isOver && DownloadManager.IsFetching(pack)) // the player has asked for it already
        {
            Tell(DownloadManager.ProgressOf(pack) ?? 0);
            yield return null;
        }
        var transfer = isOver || pack.IsNewest ? null : FileDownloader.Download(pack, End, trouble =>
        {
            onFailed(trouble);
            End();
        });
        while (transfer is not null && !isOver)
        {
            Tell(transfer.Progress);
            yield return null;
        }
        transfer?.Cancel(); // it may be the player who has ended it
        SceneLoading.Instance.CloseWayOut();

        void Tell(float progress) => SceneLoading.Instance.ShowCustomLoadingText(before + Percent.Of(progress) + after);
        void End() => isOver = true;
    }

    /// <summary>Tells the player that a song can't be had.</summary>
    /// <param name="goBack">Leads to where songs are chosen, unless the player is there.</param>
    public static void DownloadSongFailPopup(Song song, string trouble, Action goBack)
    {
        AnalyticsEvents.OnDesignEvent($"DownloadSongFail:{song.id}", 1);
        if (CommonPopup.ins.OrNone() is not { } popup)
        {
            ToastManager.Say(trouble);
            goBack();
            return;
        }
        var canWrite = Links.IsWebPage(GameConfig.DISCORD_URL);
        popup.ShowWithIcon(CommonPopup.iconGame, $"<color=#C23517>{song.songName}</color>",
            trouble != FileDownloader.NotReached ? trouble
                : canWrite ? "Download song fail, Please turn on internet connection.\n\nContact us to request songs and features!"
                : "Download song fail, Please turn on internet connection.",
            closeWhenTouchOut: false,
            [
                new Choice("OK", () =>
                {
                    popup.Hide();
                    goBack();
                }),
                .. canWrite ? (Choice[])[new Choice("Contact Us", () => Links.Open(GameConfig.DISCORD_URL))] : [],
            ]);
    }
}
