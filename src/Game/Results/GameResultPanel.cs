using System.Collections;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.Economy;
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
        foreach (var line in lines) line.LocalScale = Arrival.Unseen;
        yield return Wait.ForFixedStep;
        if (Applause.Length > 0) AudioManager2.Instance.PlaySFX(Applause);
        for (var i = 0; i < lines.Count; i++)
        {
            yield return Wait.For(i == 0 ? FirstWait : LineWait);
            AudioManager2.Instance.PlaySFX(Sound);
            Arrival.Pop(lines[i]);
        }
        PlayerInfoController.Instance.UpdatePlayerCoin();
        IsShown = true;
        Shown?.Invoke();
    }

    public void OnClickBtnHome() => Flow.OnBtnHomeClick();

    public void OnClickBtnNext() => Lead(Level.GetNextSong(), Flow.OnBtnNextClick);

    public void OnClickBtnReplay() => Lead(Level.Choice.Song, Flow.Replay);

    /// <summary>Replays the week from its first song.</summary>
    public void OnClickBtnReplayWeek()
    {
        if (!Flow.IsLeaving) Flow.Replay(Level.GetWeekSong(Level.Choice.Song.week)[0], () => Level.ReplaySong());
    }

    /// <summary>Plays the same song in practice mode, which has no score.</summary>
    public void OnClickBtnReplayPractice()
    {
        if (!Flow.IsLeaving) Flow.Replay(Level.Choice.Song, () => Level.PrepareStartGame(Level.Choice with { gameMode = GameMode.PracticeFreePlay }));
    }

    public void OnClickBtnUnlockAndNext() => WatchFor(Level.GetNextSong(), () =>
    {
        if (Flow.TryLeave()) Flow.NextLevel();
    });

    public void OnClickBtnUnlockAndReplay() => WatchFor(Level.Choice.Song, Flow.Replay);

    public void OnClickButtonUnlockByCoinAndNext() => Lead(Level.GetNextSong(), BuyNext);

    // Some songs have a newer version elsewhere; offers that version first.
    static void Lead(Song? song, Action goOn)
    {
        if (!Flow.IsLeaving) NoticeNewVersionController.CheckAndShowNewGameVersionPopup(song, GameConfig.NEW_VERSION_GAME_URL, goOn);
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
            ToastManager.Say("Not enough coin!");
            return;
        }
        Flow.WhenHere(song, Level.Choice.Difficulty, () =>
        {
            SongUnlocking.BuyWithCoins(Level.Choice.Mode.OpensIn, song);
            PlayerInfoController.Instance.UpdatePlayerCoin();
            ToastManager.Say("Unlocked successfully");
            then();
        });
    }

    /// <summary>Plays a song after an ad. Each ad pays for one play, even if unlocking the song takes more of them.</summary>
    public static void WatchFor(Song? song, Action goOn)
    {
        if (song is null) return;
        Lead(song, () => Flow.WhenHere(song, Level.Choice.Difficulty, () => AdsManager.ShowRewardedAd(
            onReward: () =>
            {
                if (SongUnlocking.CountAdvert(Level.Choice.Mode.OpensIn, song)) ToastManager.Say("Unlocked successfully");
                goOn();
            },
            onFail: () => ToastManager.Say(Reward.NoAdvert),
            onSkip: () => { })));
    }
}
