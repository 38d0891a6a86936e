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

/// <summary>Checks and downloads that are needed before a song can be played.</summary>
public static class SceneFlow
{
    /// <summary>Tells the player why a song can't be played although it is on this computer.</summary>
    public const string SongDamaged = "Something in this song is missing or damaged, so it can't be played.";

    /// <summary>
    /// Calls <paramref name="start"/>, but first checks the network connection if the settings require one for songs. Without a
    /// connection the player is told.
    /// </summary>
    /// <param name="screen">The screen that asks. If the player has left it during the check, nothing happens.</param>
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
            else ToastManager.Show(Reward.NoAd);
        });
    }

    /// <summary>Returns whether a song can be played or downloaded. If not, the player is told.</summary>
    public static bool CheckAvailable(Song song, Difficulty difficulty)
    {
        if (SongTracks.AreAvailable(song, difficulty)) return true;
        ToastManager.Show("This song is not available right now.");
        return false;
    }

    /// <summary>
    /// Downloads what a song still lacks and shows the progress on the loading overlay. The player can skip an update, as the
    /// older version can still be played.
    /// </summary>
    /// <param name="onFailed">Called with a message for the player if the download fails, but not if the player cancels.</param>
    public static IEnumerator Download(Song song, Difficulty difficulty, Action<string> onFailed)
    {
        var before = $"{TextTranslator.Translate("Downloading map")} {song.songName}...";
        var after = song.bundleFileSize > 0
            ? string.Format(CultureInfo.InvariantCulture, TextTranslator.Translate(" of {0}MB"), song.bundleFileSize)
            : "";
        return Download(song.PackFor(difficulty), before, after, song.IsLocal(difficulty) ? "Skip" : "Cancel", onFailed);
    }

    /// <summary>Downloads a pack that the song can be played without, and shows the progress on the loading overlay.</summary>
    public static IEnumerator Download(Pack pack, Action<string> onFailed, string cancelText = "Skip") =>
        Download(pack, TextTranslator.Translate("Downloading data") + " ", "", cancelText, onFailed);

    static IEnumerator Download(Pack pack, string before, string after, string cancelText, Action<string> onFailed)
    {
        var isOver = false;
        SceneLoading.Instance.ShowCancelButton(cancelText, End);
        // The player may have started this download already
        while (!isOver && DownloadManager.IsFetching(pack))
        {
            ShowProgress(DownloadManager.ProgressOf(pack) ?? 0);
            yield return null;
        }
        var transfer = isOver || pack.IsUpToDate ? null : FileDownloader.Download(pack, End, failure =>
        {
            onFailed(failure);
            End();
        });
        while (transfer is not null && !isOver)
        {
            ShowProgress(transfer.Progress);
            yield return null;
        }
        // Only has an effect if the player has ended the wait
        transfer?.Cancel();
        SceneLoading.Instance.HideCancelButton();

        void ShowProgress(float progress) => SceneLoading.Instance.ShowCustomLoadingText(before + Percent.Of(progress) + after);
        void End() => isOver = true;
    }

    /// <summary>Tells the player that a song isn't available.</summary>
    /// <param name="goBack">Returns to the list of songs, unless the player is already there.</param>
    public static void DownloadSongFailPopup(Song song, string failure, Action goBack)
    {
        AnalyticsEvents.OnDesignEvent($"DownloadSongFail:{song.id}", 1);
        if (CommonPopup.ins.OrNull() is not { } popup)
        {
            ToastManager.Show(failure);
            goBack();
            return;
        }
        var canWrite = Links.IsWebPage(GameConfig.DISCORD_URL);
        var message = failure;
        if (failure == FileDownloader.NotReached)
        {
            message = canWrite
                ? "Download song fail, Please turn on internet connection.\n\nContact us to request songs and features!"
                : "Download song fail, Please turn on internet connection.";
        }
        List<Choice> choices = [new("OK", Close)];
        if (canWrite) choices.Add(new("Contact Us", () => Links.Open(GameConfig.DISCORD_URL)));
        var title = $"<color=#C23517>{song.songName}</color>";
        popup.ShowWithIcon(CommonPopup.iconGame, title, message, closeWhenTouchOut: false, [.. choices]);

        void Close()
        {
            popup.Hide();
            goBack();
        }
    }
}
