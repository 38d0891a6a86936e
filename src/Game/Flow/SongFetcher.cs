using System.Collections;
using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Content;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Flow;

/// <summary>
/// Downloads songs and other packs once the player needs them, behind the loading screen. If that fails, the player is told.
/// </summary>
public static class SongFetcher
{
    /// <summary>
    /// Calls <paramref name="then"/> once the song can be played from this computer, and downloads it if necessary. Must be
    /// called before the player pays for a song in any way.
    /// </summary>
    /// <param name="part">The part of the screen that asks.</param>
    public static void WhenDownloaded(Component part, Song song, Difficulty difficulty, Action then)
    {
        var screen = ScreenOf(part);
        if (!SceneFlow.CheckAvailable(song, difficulty)) screen.GoBack();
        else if (song.IsLocal(difficulty)) Continue(null);
        else Fetch(screen, onFailed => Download(song, difficulty, onFailed), Continue);

        void Continue(string? failure)
        {
            if (IsPlayable(song, difficulty)) then();
            else GiveUp(screen, song, difficulty, failure);
        }
    }

    /// <summary>Calls <paramref name="then"/> once a pack is on this computer, and downloads it if necessary.</summary>
    /// <param name="part">The part of the screen that asks.</param>
    public static void WhenDownloaded(Component part, Pack pack, Action then)
    {
        if (pack.IsDownloaded) then();
        else Fetch(ScreenOf(part), onFailed => Download(pack, onFailed, "Cancel"), failure =>
        {
            if (pack.IsDownloaded) then();
            else if (failure is not null) ToastManager.Show(failure);
        });
    }

    /// <summary>
    /// Shows the loading screen, and downloads what a run lacks. If the song can't be played, the loading screen closes again.
    /// </summary>
    public static IEnumerator Prepare(SceneController screen, SongChoice choice)
    {
        var (song, difficulty) = (choice.Song, choice.Difficulty);
        var isWhole = song.isIncludeInBuild || song.PackFor(difficulty).IsUpToDate;
        if (isWhole) SongTracks.Preload(song, difficulty); // decoded while the scene changes
        if (!screen.isStartLoading) yield return screen.ShowLoadingScreen();
        string? failure = null;
        if (!isWhole)
        {
            yield return Download(song, difficulty, reason => failure = reason);
            SongTracks.Preload(song, difficulty);
        }
        if (IsPlayable(song, difficulty))
        {
            WardrobeDownloads.FetchMissing();
            foreach (var borrowed in BorrowedSongs.For(choice.Mode)) yield return FetchBorrowed(borrowed);
            yield break;
        }
        screen.CancelSceneChange();
        GiveUp(screen, song, difficulty, failure);
    }

    // Popups are beside the screen that they cover
    static SceneController ScreenOf(Component part) =>
        part.Node.FindAbove<SceneController>() ?? Scenes.Root.Find<SceneController>()!;

    /// <param name="download">Starts the download. Its argument is a callback for reporting an error.</param>
    /// <param name="onEnded">Called at the end with the reported error, or null.</param>
    static void Fetch(SceneController screen, Func<Action<string>, IEnumerator> download, Action<string?> onEnded)
    {
        if (!screen.isStartLoading) screen.Run(Task());

        IEnumerator Task()
        {
            yield return screen.ShowLoadingScreen();
            string? failure = null;
            yield return download(reason => failure = reason);
            screen.CancelSceneChange();
            onEnded(failure);
        }
    }

    static bool IsPlayable(Song song, Difficulty difficulty) => song.IsLocal(difficulty) && SongTracks.HasFiles(song, difficulty);

    /// <param name="failure">Why the song isn't available; null if the player has cancelled the download.</param>
    static void GiveUp(SceneController screen, Song song, Difficulty difficulty, string? failure)
    {
        if (song.IsLocal(difficulty)) failure = SceneFlow.SongDamaged;
        if (failure is null) screen.GoBack();
        else SceneFlow.DownloadSongFailPopup(song, failure, screen.GoBack);
    }

    /// <summary>
    /// Downloads the stage or music that the player has borrowed from another song. If that fails, the song keeps its own. If the
    /// player skips the download, the choice remains for the next time.
    /// </summary>
    static IEnumerator FetchBorrowed(CharacterResourceCollection songs)
    {
        if (songs.MissingPack is not { } pack) yield break;
        yield return Download(pack, reason =>
        {
            ToastManager.Show(reason);
            songs.UseDefault();
        });
    }

    /// <summary>
    /// Downloads what a song still lacks and shows the progress on the loading overlay. The player can skip an update, as the
    /// older version can still be played.
    /// </summary>
    /// <param name="onFailed">Called with a message for the player if the download fails, but not if the player cancels.</param>
    static IEnumerator Download(Song song, Difficulty difficulty, Action<string> onFailed)
    {
        var before = $"{TextTranslator.Translate("Downloading map")} {song.songName}...";
        var after = song.bundleFileSize > 0
            ? string.Format(CultureInfo.InvariantCulture, TextTranslator.Translate(" of {0}MB"), song.bundleFileSize)
            : "";
        return Download(song.PackFor(difficulty), before, after, song.IsLocal(difficulty) ? "Skip" : "Cancel", onFailed);
    }

    /// <summary>Downloads a pack that the song can be played without, and shows the progress on the loading overlay.</summary>
    static IEnumerator Download(Pack pack, Action<string> onFailed, string cancelText = "Skip") =>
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
}
