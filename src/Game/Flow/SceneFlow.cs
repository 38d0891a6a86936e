using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Content;
using Hitline.Rules.Net;
using Hitline.Rules.Songs;

namespace Hitline.Game.Flow;

/// <summary>Checks whether a song can be played now. If not, the player is told.</summary>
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
