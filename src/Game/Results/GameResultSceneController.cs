using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Flow;
using Hitline.Game.Support;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;

namespace Hitline.Game.Results;

/// <summary>Leads on from the result of a run: to the next song, to the same one again, or home.</summary>
public class GameResultSceneController : SceneController
{
    const float Foot = 1796;

    SceneLoad? pendingSceneLoad;

    /// <summary>The one of the loaded result scene.</summary>
    public static GameResultSceneController? ins { get; private set; }

    public Node gGameResult = null!;

    /// <summary>What shows when the last song of a story week was won.</summary>
    public Node? gWeekClear;

    /// <summary>A way out was taken; nothing else counts any more.</summary>
    public bool IsLeaving { get; private set; }

    /// <remarks>Nothing may cover the seconds in which an advert can still be declined.</remarks>
    public override bool IsOpenForNews => !IsLeaving && gGameResult.Get<GameResultPanel>() is { IsActive: true, IsShown: true } && Scenes.Root.Find<BoostOffer>() is null;

    /// <summary>The foot of the screen, or its headline where songs or a banner stand at the foot.</summary>
    public override float? RoomForNotices => page?.Bottom > Foot ? 40 : Foot;
    public FitsScreen? page;

    /// <summary>Only the first way out that is taken counts.</summary>
    public bool TryLeave()
    {
        if (IsLeaving) return false;
        return IsLeaving = true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        ins = this;
    }

    protected override void OnStart()
    {
        base.OnStart();
        AdsManager.lastTimeShowAppOpenAd = Clock.Seconds; // nothing lies over the result at once
        SceneLoading.Instance.EndLoading();
        gGameResult.Active = true;
    }

    /// <summary>Those who have just done well may like to rate the game, but not while they are learning it, nor while they are told what they have won.</summary>
    public void AskForReview()
    {
        var (level, outcome) = (LevelController.ins, DataTransaction.Instance);
        if (IsLeaving || RewardSystem.ins.HasNews || !outcome.IsWin || outcome.matchRecorder.topPercent > GameConfig.RATE_APP_TOP_PERCENT) return;
        if (level.GetWeekSong(level.Choice.Song.week).FirstOrDefault()?.id != GameConfig.TUTORIAL_SONG_ID) RatePopup.RandomShow();
    }

    public void OnBtnNextClick()
    {
        if (gWeekClear.Exists())
        {
            gGameResult.Active = false;
            gWeekClear.Active = true;
        }
        else if (TryLeave()) NextLevel();
    }

    /// <summary>Leaves the celebration of the cleared week.</summary>
    public void OnBtnClearWeekClick()
    {
        if (TryLeave()) NextLevel();
    }

    public void NextLevel()
    {
        var level = LevelController.ins;
        if (level.NextSong() is not { } next)
        {
            GoHome();
            return;
        }
        AfterAdvert(() => Run(level.Choice.Mode.IsStory ? PlayStorySongTask(level.Choice) : PlaySongTask(InSameWay(next), changeScene: true)));
    }

    /// <summary>Plays another song in the same way as this one.</summary>
    public void PlayRecommended(Song song)
    {
        var level = LevelController.ins;
        if (!SceneFlow.IsThere(song, level.Choice.Difficulty) || !TryLeave()) return;
        Run(PlaySongTask(InSameWay(song), changeScene: true, AudioManager2.Instance.StopBGM));
    }

    static SongChoice InSameWay(Song song)
    {
        var (next, list) = (LevelController.ins.Choice.Next(song), LevelController.ins.Choice.Mode.OpensIn);
        return new SongState(song, list).IsNoteUpOpen ? next : next with { gameMode = list };
    }

    /// <summary>Plays the song again. Another difficulty may have to be fetched.</summary>
    public void Replay() => Replay(LevelController.ins.Choice.Song, () => { });

    /// <param name="choose">Makes it the one that is played. Until it is here, all stays as it was.</param>
    public void Replay(Song song, Action choose) => WhenHere(song, LevelController.ins.Choice.Difficulty, () =>
    {
        if (!TryLeave()) return;
        choose();
        Run(ReplayTask());
    });

    public void OnBtnHomeClick()
    {
        if (!TryLeave()) return;
        if (DataTransaction.Instance.Week is not null) LevelController.ins.currentWeek = LevelController.NoWeek; // the next one is offered
        GoHome();
    }

    void GoHome() => Run(GoHomeTask());

    protected override void GoBack()
    {
        if (IsLeaving) GoHome();
    }

    IEnumerator ReplayTask()
    {
        isStartLoading = true;
        SceneLoadingIcon.Instance.StartLoading();
        pendingSceneLoad ??= Scenes.LoadHeld(LevelController.GetSceneGameName());
        yield return Wait.For(SceneLoadingIcon.Instance.animTime);
        SceneLoadingIcon.Instance.EndLoading();
        if (LevelController.ins.TryAgain() is null)
        {
            yield return GoHomeTask();
            yield break;
        }
        SceneLoading.Instance.StartLoading();
        yield return Wait.For(GameConfig.ANIM_TIME);
        AudioManager2.Instance.StopBGM();
        AfterAdvert(pendingSceneLoad.LetIn);
    }

    IEnumerator GoHomeTask()
    {
        AudioManager2.Instance.StopBGM();
        SceneLoadingIcon.Instance.StartLoading();
        yield return Wait.For(SceneLoadingIcon.Instance.animTime);
        SceneLoadingIcon.Instance.EndLoading();
        AfterAdvert(() => Scenes.Load(LevelController.ins.Mode.List()));
    }

    /// <summary>Who practises isn't held up.</summary>
    static void AfterAdvert(Action goOn)
    {
        if (LevelController.ins.Choice.Mode is { IsPractice: false } mode) AdsManager.GoOnAfterAdvert(isMain: mode.IsStory, goOn);
        else goOn();
    }
}
