using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.Economy;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Songs;

namespace Hitline.Game.Songs;

/// <summary>A song in a list, which can be played or, if locked, be unlocked for ads or coins. Lists reuse the cells.</summary>
public sealed partial class SongUI : Component
{
    int listNumber;

    /// <summary>The song that is shown; null before the first one.</summary>
    public SongState? State { get; private set; }

    /// <summary>Called when the song has been unlocked, as the cell may need another height.</summary>
    public Action<SongState>? Unlocked { get; set; }

    /// <summary>The button that unlocks the song for coins; null if coins can't unlock it.</summary>
    public Button? CoinPrice => unlockByCoinObject.IsActive ? unlockByCoinObject : null;

    public SelectMode SelectMode => selectMode;

    SceneController Controller => Node.FindAbove<SceneController>()!;

    public static float HeightOf(SongState state)
    {
        if (!state.IsUnlocked) return LockedHeight;
        return HasChoices(state) ? OpenHeight : PlainHeight;
    }

    static bool HasChoices(SongState state) => state.Song.songType != SongType.ADS && Mode.Of(state.Mode).Difficulty is null;

    /// <summary>Shows a song instead of the previous one.</summary>
    /// <param name="number">The song's number in the list, counted from 1.</param>
    public void SetInfo(SongState shown, int number)
    {
        (State, listNumber) = (shown, number);
        var song = shown.Song;
        unlockGroup.Active = shown.IsUnlocked;
        lockGroup.Active = !shown.IsUnlocked;
        background.Sprite = Theme.Picture(shown.IsUnlocked ? "cell" : "cell-locked");
        foreach (var change in switches) change.Init(shown); // locked songs need them, too: an ad pays for a single play
        var title = song.songName.Length > 0 ? song.songName : song.id;
        if (!shown.IsUnlocked)
        {
            lockedPortrait.Show(song.opCharacterIcon, isKnown: false);
            lockedNameTxt.Text = title;
            lockedSingerTxt.Text = shown.UnlockedElsewhereText.Length > 0 ? shown.UnlockedElsewhereText : song.singer;
            ShowPrices(shown);
            return;
        }
        var isAd = song.songType == SongType.ADS;
        portrait.Show(song.opCharacterIcon);
        songNameTxt.Text = isAd ? $"<color=#167A4E>[ADS]</color>{title}" : title;
        singerTxt.SetText($"{number} | {song.singer}");
        highScore.RefreshInfo(shown.Mode, song.StorageId(shown.Mode), shown.BestScore);
        favoriteStar.setActive(shown.IsFavorite);
        choices.Active = HasChoices(shown);
        ShowDownload();
    }

    void ShowDownload()
    {
        var isOffered = GameConfig.ENABLE_DOWNLOAD_SONG_BUTTON >= 1
            && State is { IsUnlocked: true, Song.isIncludeInBuild: false };
        downloadButton.Show(isOffered ? [State!.Song.PackFor(State.Difficulty)] : []);
    }

    public void Play()
    {
        if (State is not { IsUnlocked: true } chosen) return;
        if (chosen.Song.songType == SongType.ADS) OpenAdSongLink(chosen.Song);
        else if (SceneFlow.CheckAvailable(chosen.Song, chosen.Difficulty)) SceneFlow.WhenOnline(this, () => StartSong(chosen));
    }

    public void toggleLikeSong()
    {
        if (State is null) return;
        State.ToggleFavorite();
        favoriteStar.setActive(State.IsFavorite);
    }

    /// <summary>Plays a locked song after an ad. The last ad that the song needs unlocks it for good.</summary>
    public void viewAdsToUnlock()
    {
        if (State is not { IsUnlocked: false } chosen) return;
        SongFetcher.WhenDownloaded(this, chosen.Song, chosen.Difficulty, () =>
        {
            if (GameConfig.AUTO_PLAY) Earn();
            else Reward.ForAd(Earn);
        });

        void Earn()
        {
            chosen.CountAd();
            if (chosen.IsUnlocked) OnUnlocked();
            else if (State == chosen) ShowPrices(chosen);
            if (!chosen.IsUnlocked || !GameConfig.AUTO_PLAY) StartSong(chosen);
        }
    }

    public void OnClickUnlockByCoin()
    {
        if (State is not { IsUnlocked: false } chosen) return;
        if (!SongUnlocking.CanPay(chosen.Song)) ToastManager.Show("Not enough coin!");
        else SongFetcher.WhenDownloaded(this, chosen.Song, chosen.Difficulty, () => Buy(chosen));
    }

    void Buy(SongState chosen)
    {
        if (!chosen.Buy()) return;
        PlayerInfoController.Instance.UpdatePlayerCoin();
        OnUnlocked();
    }

    void StartSong(SongState chosen)
    {
        if (options.BeforePlay is not { } first)
        {
            EnterSong(chosen);
            return;
        }
        SongFetcher.WhenDownloaded(this, chosen.Song, chosen.Difficulty, () =>
        {
            ShowDownload(); // the download may have finished just now
            first(chosen, () => EnterSong(chosen));
        });
    }

    void EnterSong(SongState chosen)
    {
        if (Controller.isStartLoading) return;
        var swaps = chosen == State && Array.Exists(switches, change => change is SwapCharacterSelect { isSwapCharacter: true });
        var mode = chosen.IsNoteUp && Mode.Of(chosen.Mode).Rising is { } rising ? rising : chosen.Mode;
        var choice = new SongChoice(chosen.Song, mode, LevelController.ins.gameDifficultMode) { isSwapCharacter = swaps };
        Controller.Run(Controller.PlaySongAfterAdTask(choice, () =>
        {
            AudioManager2.Instance.StopBGM();
            AnalyticsEvents.OnDesignEvent($"{chosen.Mode}:PlaySong:{chosen.Song.id}");
        }));
    }

    // Opens the song's own link, else that of another ad in the same week, else the default one.
    static void OpenAdSongLink(Song song)
    {
        var others = LevelController.ins.songDataAds.listSong
            .Where(other => other.weekId == song.weekId)
            .Select(other => other.songAdsUrl);
        Links.Open(others.Prepend(song.songAdsUrl).FirstOrDefault(url => url.Length > 0, GameConfig.DEFAULT_SONG_ADS_TARGET_URL));
    }

    void ShowPrices(SongState shown)
    {
        unlockButton.Node.Active = shown.OpensByAds;
        unlockByCoinObject.Node.Active = shown.OpensByCoins;
        iconLock.Active = !shown.OpensByAds && !shown.OpensByCoins;
        opensForTxt.Node.Active = shown.OpensByAds || shown.OpensByCoins;
        opensForTxt.Text = shown.UnlockModeText;
        numAdsRemainText.SetText($"x{shown.AdsLeft}");
        numCoinNeedText.SetText($"{shown.Song.GetUnlockCoinPrice()}");
    }

    void OnUnlocked()
    {
        ToastManager.Show("Unlocked successfully");
        if (State is null) return;
        SetInfo(State, listNumber);
        Unlocked?.Invoke(State);
    }
}
