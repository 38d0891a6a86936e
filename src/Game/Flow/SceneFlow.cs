using System.Collections;
using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Ads;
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

    /// <summary>Fetches what the song still lacks, while the loading overlay tells how far that is.</summary>
    /// <param name="onFailed">Is told why, in words for players.</param>
    public static IEnumerator Download(Song song, Action<string> onFailed) => Download(song.Pack, $"{TextTranslator.Translate("Downloading map")} {song.songName}...",
        song.bundleFileSize > 0 ? string.Format(CultureInfo.InvariantCulture, TextTranslator.Translate(" of {0}MB"), song.bundleFileSize) : "", onFailed);

    /// <summary>The same for whatever else.</summary>
    public static IEnumerator Download(Pack pack, string before, string after = "", Action<string>? onFailed = null)
    {
        while (DownloadManager.ProgressOf(pack) is > 0 and var progress) // the player has asked for it already
        {
            SceneLoading.Instance.ShowCustomLoadingText(before + Percent.Of(progress) + after);
            yield return null;
        }
        if (pack.IsNewest) yield break;

        var isOver = false;
        var transfer = FileDownloader.Download(pack, End, trouble =>
        {
            onFailed?.Invoke(trouble);
            End();
        });
        while (!isOver)
        {
            SceneLoading.Instance.ShowCustomLoadingText(before + Percent.Of(transfer.Progress) + after);
            yield return null;
        }

        void End() => isOver = true;
    }

    /// <summary>A song can't be had: tells the player, and leads home.</summary>
    public static void DownloadSongFailPopup(Song song, string trouble = FileDownloader.NotReached)
    {
        AnalyticsEvents.OnDesignEvent($"DownloadSongFail:{song.id}", 1);
        if (CommonPopup.ins.OrNone() is not { } popup)
        {
            ToastManager.Say(trouble);
            Scenes.Load(SceneNames.SCENE_HOME);
            return;
        }
        popup.ShowWithIcon(CommonPopup.iconGame, $"<color=#C23517>Hitline {song.id}</color>",
            trouble == FileDownloader.NotReached ? "Download song fail, Please turn on internet connection.\n\nContact us to request songs and features!" : trouble,
            closeWhenTouchOut: false,
            new Choice("OK", () =>
            {
                popup.Hide();
                Scenes.Load(SceneNames.SCENE_HOME);
            }),
            new Choice("Contact Us", () => Links.Open(GameConfig.DISCORD_URL)));
    }
}
