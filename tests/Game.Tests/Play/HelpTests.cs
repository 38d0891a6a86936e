using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Results;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Play;
using Hitline.Rules.Storage;
using Hitline.Tests;

namespace Hitline.Game.Tests;

/// <summary>Tests how players get and use boosts, skills and stars.</summary>
public sealed class HelpTests : RunTest
{
    static string Toasts => string.Join(", ", Scenes.Persistent.FindAll<Toast>().Select(toast => toast.Node.Find<Label>()!.Text));

    [Theory]
    [InlineData(AdOutcome.earned, BoostType.GhostTap)]
    [InlineData(AdOutcome.skipped, BoostType.None)]
    [InlineData(AdOutcome.fails, BoostType.None)]
    [InlineData(AdOutcome.unavailable, BoostType.None)]
    public void A_boost_costs_one_ad_watched_to_the_end_and_lasts_for_one_song(AdOutcome outcome, BoostType bought)
    {
        GameConfig.ADVERT_REWARDED = GameConfig.ADVERT_REWARDED_INTERSTITIAL = GameConfig.ADVERT_INTERSTITIAL = outcome;
        AdsManager.Init();
        Open("LevelSelect2");
        Run(0.5);
        Tap(Button("Ghost taps"));
        Run(2);
        Assert.Equal(bought == BoostType.None ? "No ad available. Check your connection." : "", Toasts);
        Run(8);
        Assert.Equal(bought, BoostSpeedState.Active);
        Assert.Equal(bought != BoostType.None, Button("Ghost taps").Child("check")!.Active);
        Tap(Button("Ghost taps"));
        Assert.Equal(bought == BoostType.None && outcome is AdOutcome.skipped or AdOutcome.fails, AdsManager.IsOnScreen);
        Run(10);
        Play();
        Assert.Equal((bought, BoostType.None), (Game.CurrentRun.Rules.Boosts, BoostSpeedState.Active));
    }

    [Fact]
    public void A_boost_that_the_mode_cannot_use_is_kept_for_another_song()
    {
        BoostSpeedState.Active = BoostType.SpeedDown | BoostType.GhostTap;
        OpenSong("pay-the-crow", GameMode.SkywayFreePlay);
        RunUntil(() => Game.Loader.IsDone);
        Assert.Equal((BoostType.SpeedDown, BoostType.GhostTap), (Game.CurrentRun.Rules.Boosts, BoostSpeedState.Active));
    }

    [Theory]
    [InlineData(GameMode.FreePlay)]
    [InlineData(GameMode.FreePlayNoteUp)]
    public void Falling_stars_come_from_the_same_direction_as_the_notes(GameMode mode)
    {
        Play("pay-the-crow", mode);
        var star = Game.PowerUps.FallingStars[0];
        while (!star.IsFalling) Game.CurrentRun.Health.TakeDamage(0.0001f);
        RunUntil(() => star.Height < 2);
        var (line, start) = (ScreenY(0), ScreenY(Game.Layout.FieldOf(Side.Player).Travel));
        Assert.InRange(Ui.underBars.Child("falling star")!.Position.Y, Math.Min(line, start), Math.Max(line, start));

        float ScreenY(float distance) => Game.mainCamera.WorldToScreen(Game.Layout.PositionOf(Side.Player, 0, distance)).Y;
    }

    [Fact]
    public void Catching_a_star_lights_the_target_like_a_hit()
    {
        Play("pay-the-crow");
        var star = Game.PowerUps.FallingStars[0];
        while (!star.IsFalling) Game.CurrentRun.Health.TakeDamage(0.0001f);
        RunUntil(() => star.Height < 0.2);
        Tap(Game.mainCamera.WorldToScreen(new(star.X, Game.Layout.HitLineY)));
        Assert.True(star.IsActivating);
        var lane = Game.Layout.FieldOf(Side.Player).LaneAt(star.X);
        Assert.Equal("touch", TapArea.Node.FindAll<Animator>().ElementAt(lane).State!.Name);
    }

    [Fact]
    public void Touching_a_skill_or_a_star_uses_it_at_once()
    {
        var players = SelectedCharacterResource.Instance.players;
        players.Use(players.Resources.First(choice => choice.id == "corvan"));
        BoostSpeedState.Active = BoostType.LuckyStar;
        Play("pay-the-crow");
        RunUntil(() => Game.CurrentRun.Now > 0.5);
        Run(0.2);
        var before = Game.CurrentRun.Now;
        Tap(Button("Auto Play"));
        Tap(Button("star"));
        Assert.Equal(["AutoPlaySkill", "LuckyStar"], Game.PowerUps.Used.Select(use => use.Name));
        Assert.All(Game.PowerUps.Used, use => Assert.InRange(use.Time, before, Game.CurrentRun.Now));
        Run();
        Assert.StartsWith("<color=#FFC23D>AUTO PLAY", Ui.textInfo.Text);
        Assert.Equal(0, Game.missCount);
        TapTogether(Button("Auto Play"), Button("pause"));
        Assert.True(Ui.pause.Node.Active); // the press of the other thumb isn't lost
    }

    [Fact]
    public void Skills_and_stars_are_shown_without_allocating()
    {
        var players = SelectedCharacterResource.Instance.players;
        players.Use(players.Resources.First(choice => choice.id == "corvan"));
        BoostSpeedState.Active = BoostType.LuckyStar;
        Play("wingbeat");
        RunUntil(() => Game.PowerUps.BoostStar.IsWaiting);
        while (!Game.PowerUps.FallingStars[0].IsFalling) Game.CurrentRun.Health.TakeDamage(0.0001f);
        Game.PowerUps.Use(Game.PowerUps.Skills[0]);
        Game.PowerUps.UseStar();
        Run(0.2);
        Assert.InRange(Allocations.Least(() => Run(0.25), rounds: 3), 0, 100);
        Assert.True(Game.PowerUps.FallingStars[0].IsFalling && Game.PowerUps.BoostStar.IsActivating);
    }

    [Fact]
    public void Retrying_a_lost_song_shows_no_ad()
    {
        OpenSong();
        OpenResult(RunResult.LOSE);
        Run(0.5);
        Tap(Button("Play again"));
        RunUntil(() => Scenes.Active == SceneNames.SCENE_GAME);
        Assert.False(AdsManager.IsOnScreen);
    }

    [Theory]
    [InlineData(AdOutcome.earned, "")]
    [InlineData(AdOutcome.skipped, "You skipped the ad.")]
    [InlineData(AdOutcome.unavailable, "No ad available. Check your connection.")]
    public void After_a_loss_an_ad_can_be_watched_for_a_boost_in_the_next_try(AdOutcome outcome, string toast)
    {
        GameConfig.ADVERT_REWARDED_INTERSTITIAL = outcome;
        AdsManager.Init();
        OpenSong();
        OpenResult(RunResult.LOSE);
        Run(7);
        var help = Scenes.Root.Find<BoostOffer>(withHidden: true)!;
        Tap(Button(help.Caption));
        RewardSystem.ins.Announce(RewardSystem.ins.HandleReceivedRewards(["tickets-10"])); // an award for the loss
        if (outcome == AdOutcome.unavailable)
        {
            Assert.Equal((toast, false), (Toasts, help.IsActive));
            return;
        }
        // The countdown never shows -0
        for (var frame = 0; frame < 150; frame++, Run())
            Assert.DoesNotContain(Scenes.FindAll<Label>(), label => label.Text == "-0");
        Assert.False(AdsManager.IsOnScreen || !RewardSystem.ins.HasNews); // the ad can still be declined
        RunUntil(() => AdsManager.IsOnScreen);
        RunUntil(() => !AdsManager.IsOnScreen);
        Assert.Equal(toast, Toasts);
        Run(2);
        Assert.Equal(outcome == AdOutcome.earned, RewardSystem.ins.HasNews); // otherwise the award is announced now
        Assert.Equal(outcome == AdOutcome.earned ? SceneNames.SCENE_GAME : SceneNames.SCENE_GAME_RESULT, Scenes.Active);
        if (outcome != AdOutcome.earned) return;
        var boosts = Hitline.Game.Play.GameController.THIS!.CurrentRun.Rules.Boosts;
        Assert.True(boosts is BoostType.Health or BoostType.GhostTap or BoostType.LuckyStar);
    }

    [Theory]
    [InlineData(9, false, false)]
    [InlineData(10, false, true)]
    [InlineData(10, true, true)]
    [InlineData(-60, false, false)]
    public void Returning_from_a_banner_ad_after_ten_seconds_earns_a_star(int seconds, bool isPaused, bool earns)
    {
        PlayerDataStore.GameLaunchCount.Value = 10;
        Play();
        var now = Clock.Now;
        Clock.LocalTime = () => now;
        AdsManager.ClickBanner();
        if (isPaused) Ui.pause.Open();
        Clock.LocalTime = () => now.AddSeconds(seconds);
        Loop.Suspend();
        Loop.Resume();
        Run(0.5);
        Assert.True(CommonPopup.ins!.IsShown);
        Assert.Contains(Scenes.FindAll<Label>(), label => label.Text.Contains($"{Math.Max(0, seconds)}/10s"));
        Assert.False(Game.isPlaying);
        Tap(Button("button1"));
        Assert.Equal((isPaused ? 0f : 1f, earns), (GameTime.Scale, Game.PowerUps.BoostStar.IsWaiting));
        if (!isPaused) RunUntil(() => Game.isPlaying);

        AdsManager.ClickBanner();
        Loop.Suspend();
        Loop.Resume();
        Assert.Equal(!earns && !isPaused, CommonPopup.ins.IsShown);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // what is asked about it stays
    public void The_run_stays_paused_if_the_player_leaves_again_before_closing_the_popup(bool hasNewSoundDevice)
    {
        PlayerDataStore.GameLaunchCount.Value = 10;
        Play();
        if (hasNewSoundDevice) SoundSystem.Main.NotifyOutputChanged();
        Run(0.5);
        AdsManager.ClickBanner();
        foreach (var _ in (int[])[1, 2])
        {
            Loop.Suspend();
            Loop.Resume();
            Run(0.5);
        }
        Tap(Button("button1"));
        Run(4);
        Assert.NotEqual(Ui.pause.Node.Active, Game.isPlaying);
        Ui.pause.Continue();
        RunUntil(() => Game.isPlaying, 5);
    }
}
