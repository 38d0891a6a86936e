using System.Collections;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.Economy;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Results;

/// <summary>Shows the result of a run line by line, and handles the buttons below.</summary>
public sealed class GameResultPanel : Component
{
    /// <summary>Whether all lines are visible.</summary>
    public bool IsShown { get; private set; }

    /// <summary>Seconds before each line, and before the first one.</summary>
    public float LineWait { get; init; } = 0.535f;
    public float FirstWait { get; init; } = 0.535f;

    /// <summary>Sounds played with each line, and once before the first one.</summary>
    public string Sound { get; init; } = "confirmMenu";
    public string Applause { get; init; } = "";

    /// <summary>The parts of the screen that appear one after another.</summary>
    public List<Node> lines = [];

    public Action? Shown { get; set; }

    static GameResultSceneController Flow => GameResultSceneController.ins!;
    static LevelController Level => LevelController.ins;

    protected override void OnShow()
    {
        if (!IsShown) Run(ShowResult());
    }

    IEnumerator ShowResult()
    {
        foreach (var line in lines) line.LocalScale = FadeTransition.HiddenScale;
        yield return Wait.ForFixedStep;
        if (Applause.Length > 0) AudioManager2.Instance.PlaySFX(Applause);
        for (var i = 0; i < lines.Count; i++)
        {
            yield return Wait.For(i == 0 ? FirstWait : LineWait);
            AudioManager2.Instance.PlaySFX(Sound);
            FadeTransition.PopIn(lines[i]);
        }
        PlayerInfoController.Instance.UpdatePlayerCoin();
        IsShown = true;
        Shown?.Invoke();
    }

    public void OnClickBtnHome() => Flow.OnBtnHomeClick();

    public void OnClickBtnNext() => CheckNewVersion(Level.GetNextSong(), Flow.OnBtnNextClick);

    public void OnClickBtnReplay() => CheckNewVersion(Level.Choice.Song, Flow.Replay);

    /// <summary>Replays the week from its first song.</summary>
    public void OnClickBtnReplayWeek()
    {
        if (!Flow.IsLeaving) Flow.Replay(Level.GetWeekSong(Level.Choice.Song.week)[0], () => Level.ReplaySong());
    }

    /// <summary>Plays the same song in practice mode, which has no score.</summary>
    public void OnClickBtnReplayPractice()
    {
        if (Flow.IsLeaving) return;
        Flow.Replay(Level.Choice.Song,
            () => Level.PrepareStartGame(Level.Choice with { gameMode = GameMode.PracticeFreePlay }));
    }

    public void OnClickBtnUnlockAndNext() => PlayForAd(Level.GetNextSong(), () =>
    {
        if (Flow.TryLeave()) Flow.NextLevel();
    });

    public void OnClickBtnUnlockAndReplay() => PlayForAd(Level.Choice.Song, Flow.Replay);

    public void OnClickButtonUnlockByCoinAndNext() => CheckNewVersion(Level.GetNextSong(), BuyNext);

    // Some songs have a newer version elsewhere; offers that version first.
    static void CheckNewVersion(Song? song, Action then)
    {
        if (Flow.IsLeaving) return;
        NoticeNewVersionController.CheckAndShowNewGameVersionPopup(song, GameConfig.NEW_VERSION_GAME_URL, then);
    }

    static void BuyNext()
    {
        if (Level.GetNextSong() is { } next) Buy(next, () =>
        {
            if (Flow.TryLeave()) Flow.NextLevel();
        });
    }

    /// <summary>Unlocks a song for coins, once it has been downloaded.</summary>
    public static void Buy(Song song, Action then)
    {
        if (Flow.IsLeaving) return;
        if (!SongUnlocking.CanPay(song))
        {
            ToastManager.Show("Not enough coin!");
            return;
        }
        SongFetcher.WhenDownloaded(Flow, song, Level.Choice.Difficulty, () =>
        {
            SongUnlocking.BuyWithCoins(Level.Choice.Mode.ListMode, song);
            PlayerInfoController.Instance.UpdatePlayerCoin();
            ToastManager.Show("Unlocked successfully");
            then();
        });
    }

    /// <summary>Plays a song after an ad. Each ad pays for one play, even if unlocking the song takes more of them.</summary>
    public static void PlayForAd(Song? song, Action then)
    {
        if (song is null) return;
        CheckNewVersion(song, () => SongFetcher.WhenDownloaded(Flow, song, Level.Choice.Difficulty, ShowAd));

        void ShowAd() => AdsManager.ShowRewardedAd(
            onReward: Play,
            onFail: () => ToastManager.Show(Reward.NoAd),
            onSkip: () => { });

        void Play()
        {
            if (SongUnlocking.CountAd(Level.Choice.Mode.ListMode, song)) ToastManager.Show("Unlocked successfully");
            then();
        }
    }
}
