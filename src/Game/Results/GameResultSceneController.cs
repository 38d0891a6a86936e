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

/// <summary>Leads from the result of a run to the next song, to the same song again, or home.</summary>
public class GameResultSceneController : SceneController
{
    const float Foot = 1796;

    SceneLoad? pendingSceneLoad;

    /// <summary>The controller of the loaded result scene; null in other scenes.</summary>
    public static GameResultSceneController? ins { get; private set; }

    public Node gGameResult = null!;

    /// <summary>The celebration of a cleared week; null unless the last song of a story week was won.</summary>
    public Node? gWeekClear;

    /// <summary>Whether the player has chosen a way out. Further presses are ignored.</summary>
    public bool IsLeaving { get; private set; }

    /// <remarks>False while an ad is about to start: nothing may cover the countdown in which it can be declined.</remarks>
    public override bool AllowsNotifications => !IsLeaving
        && gGameResult.Get<GameResultPanel>() is { IsActive: true, IsShown: true }
        && Scenes.Root.Find<BoostOffer>() is null;

    /// <summary>At the bottom of the screen, or over the headline if songs or a banner are at the bottom.</summary>
    public override float? NotificationTop => page?.Bottom > Foot ? 40 : Foot;
    public ShrinkToFit? page;

    /// <summary>Returns true for the first way out that is chosen, and false for any later one.</summary>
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
        AdsManager.lastTimeShowAppOpenAd = Clock.Seconds; // keeps app-open ads off the result for a while
        gGameResult.Active = true;
    }

    /// <summary>Asks for a rating after a good result, but not during the lesson or while there are rewards to see.</summary>
    public void AskForReview()
    {
        var level = LevelController.ins;
        var outcome = DataTransaction.Instance;
        if (IsLeaving || RewardSystem.ins.HasNews || !outcome.IsWin) return;
        if (outcome.matchRecorder.topPercent > GameConfig.RATE_APP_TOP_PERCENT) return;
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

    /// <summary>Continues from the celebration of the cleared week.</summary>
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
        ContinueAfterAd(() =>
        {
            if (level.Choice.Mode.IsStory) Run(PlayStorySongTask(level.Choice));
            else Run(PlaySongTask(ChoiceFor(next), changeScene: true));
        });
    }

    /// <summary>Plays another song in the same mode.</summary>
    public void PlayRecommended(Song song)
    {
        var level = LevelController.ins;
        if (!SceneFlow.CheckAvailable(song, level.Choice.Difficulty) || !TryLeave()) return;
        Run(PlaySongTask(ChoiceFor(song), changeScene: true, AudioManager2.Instance.StopBGM));
    }

    static SongChoice ChoiceFor(Song song)
    {
        var choice = LevelController.ins.Choice;
        var (next, list) = (choice.Next(song), choice.Mode.ListMode);
        return new SongState(song, list).IsNoteUpOpen ? next : next with { gameMode = list };
    }

    /// <summary>Plays the song again. If the player has changed the difficulty, it may have to be downloaded first.</summary>
    public void Replay() => Replay(LevelController.ins.Choice.Song, () => { });

    /// <param name="choose">Selects the song. Called once it has been downloaded, so that a failure changes nothing.</param>
    public void Replay(Song song, Action choose)
    {
        SongFetcher.WhenDownloaded(this, song, LevelController.ins.Choice.Difficulty, () =>
        {
            if (!TryLeave()) return;
            choose();
            Run(ReplayTask());
        });
    }

    public void OnBtnHomeClick()
    {
        if (!TryLeave()) return;
        // The menu then offers the next week
        if (DataTransaction.Instance.Week is not null) LevelController.ins.currentWeek = LevelController.NoWeek;
        GoHome();
    }

    void GoHome() => Run(GoHomeTask());

    public override void GoBack()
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
        ContinueAfterAd(pendingSceneLoad.Activate);
    }

    IEnumerator GoHomeTask()
    {
        AudioManager2.Instance.StopBGM();
        SceneLoadingIcon.Instance.StartLoading();
        yield return Wait.For(SceneLoadingIcon.Instance.animTime);
        SceneLoadingIcon.Instance.EndLoading();
        ContinueAfterAd(() => Scenes.Load(LevelController.ins.Mode.List()));
    }

    /// <summary>Continues after an ad; in practice mode, at once.</summary>
    static void ContinueAfterAd(Action then)
    {
        var mode = LevelController.ins.Choice.Mode;
        if (mode.IsPractice) then();
        else AdsManager.ContinueAfterAd(isMain: mode.IsStory, then);
    }
}
