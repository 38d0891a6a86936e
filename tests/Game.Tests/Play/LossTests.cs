using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Hud;
using Hitline.Game.Play;
using Hitline.Rules.Ads;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;
using Hitline.Rules.Tests.Ads;

namespace Hitline.Game.Tests;

public sealed class LossTests : RunTest
{
    [Theory]
    [InlineData(GameOverReason.NONE, false)]
    [InlineData(GameOverReason.OP_DAMAGE, false)]
    [InlineData(GameOverReason.WRONG_NOTE, false)]
    [InlineData(GameOverReason.MISS_NOTE, false)] // the note isn't known
    [InlineData(GameOverReason.HURT_NOTE, false)]
    [InlineData(GameOverReason.MISS_NOTE, true)]
    [InlineData(GameOverReason.HURT_NOTE, true)]
    public void Every_cause_of_a_loss_is_shown_and_then_the_game_over_panel(GameOverReason reason, bool hasNote)
    {
        Play();
        var sequence = PreGameOverController.Instance!;
        if (hasNote)
        {
            RunUntil(() => Game.CurrentRun.Lanes.InPlay.Count > 0);
            var note = Game.CurrentRun.Lanes.InPlay[0];
            sequence.missNoteTarget = sequence.touchNoteTarget = Game.LaneFeedback!.BoxOf(note);
            if (reason == GameOverReason.MISS_NOTE) note.State = NoteState.Missed;
        }
        sequence.gameOverReason = reason;
        LoseAllHealth();
        Assert.Equal(0.5f, GameTime.Scale);
        Assert.Equal("15", Ui.healthBar.txtHealth.Text); // it falls only after the cause was shown
        RunUntil(() => Ui.GameOverFlow.gGameOver.Node.Active, 7);
        Assert.Equal((1f, "0"), (GameTime.Scale, Ui.healthBar.txtHealth.Text));
    }

    [Fact]
    public void A_wrong_note_that_ends_the_run_is_shown_in_the_colour_chosen_by_the_player()
    {
        var notes = SelectedCosmetics.Instance.notes;
        notes.Use(notes.Resources.First(choice => choice.id == "notes-arrows"));
        PlayerDataStore.SetNoteColor("notes-arrows_0", Color.Hex("#80FF80"));
        Play();
        PreGameOverController.Instance!.gameOverReason = GameOverReason.WRONG_NOTE;
        LoseAllHealth();
        Assert.Equal(Color.Hex("#80FF80"), Game.Node.Child("wrong note")!.Get<SpriteView>()!.Color);
    }

    [Fact]
    public void A_loss_caused_by_a_missed_note_refers_to_that_note()
    {
        Play();
        Game.CurrentRun.Health.Set(1);
        RunUntil(() => Game.gameState == GameState.GAME_OVER);
        var sequence = PreGameOverController.Instance!;
        Assert.Equal((GameOverReason.MISS_NOTE, NoteState.Missed),
            (sequence.gameOverReason, sequence.missNoteTarget!.Note.State));
    }

    /// <summary>Rising notes are missed above the stage, where they are drawn as outlines.</summary>
    [Fact]
    public void A_rising_note_that_ends_the_run_is_shown_in_full_on_the_hit_line()
    {
        Play(mode: GameMode.FreePlayNoteUp);
        Game.CurrentRun.Health.Set(1);
        RunUntil(() => Game.gameState == GameState.GAME_OVER);
        Run(1);
        var lane = PreGameOverController.Instance!.missNoteTarget!.lane;
        var head = NoteSkin.Chosen(Game.Setup.Stage).Lanes[lane].Head;
        var line = Game.mainCamera.WorldToScreen(Game.Layout.PositionOf(Side.Player, lane, 0));
        var list = new DrawList();
        Loop.Draw(list);
        Assert.Contains(Enumerable.Range(0, list.QuadCount), quad =>
        {
            var (low, high) = (list.Vertices[4 * quad], list.Vertices[4 * quad + 2]);
            return low.U == head.Left / head.Texture.Width && high.V == head.Top / head.Texture.Height && low.Rgba >> 24 == 255
                && low.X < line.X && line.X < high.X && low.Y < line.Y && line.Y < high.Y;
        });
    }

    [Theory]
    [InlineData("misses", 1, "Your health ran out: a missed note")]
    [InlineData("misses", 3, "Your health ran out: 3 notes missed in a row")]
    [InlineData("misses after a revival", 1, "Your health ran out: 2 notes missed in a row")]
    [InlineData("presses a wrong lane", 1, "Your health ran out: a wrong press")]
    [InlineData("hears the opponent", 1, "Your health ran out: your opponent’s notes")]
    [InlineData("touches", 1, "Your health ran out: a note that hurts")]
    [InlineData("touches", 30, "Too many notes that hurt")]
    public void The_game_over_text_names_the_cause_of_the_loss(string what, int health, string cause)
    {
        if (what == "touches") Write("maps/tutorial.json", """
            { "script": { "playerHealth2": { "maxHealth": 1, "currentHealth": 1 }, "listNoteEvents": [
            { "eventType": "TOUCHED_NOTE", "onTrigger": ["ChangeMainPlayerHealth(-1)", "ChangePlayerHealth2(-1)"] }] } }
            """);
        Play();
        var run = Game.CurrentRun;
        if (what == "misses after a revival")
        {
            RunUntil(() => run.Tally.MissedInARow > 0);
            Game.Revival(half: false);
        }
        run.Health.Set(health);
        (run.Health.MissDamage, run.Health.EnemyDamage) = (1, 0);
        if (what == "hears the opponent") (run.Health.EnemyDamage, run.Health.EnemyDamageFloor) = (100, 0);
        RunUntil(() =>
        {
            if (what != "misses" && run.Lanes.InPlay.FirstOrDefault(note => note.Side == Side.Player) is { } next)
                Press(LaneKeys[what == "touches" ? next.Lane : (next.Lane + 2) % 4]);
            return Ui.GameOverFlow.Background.Node.Active;
        });
        Assert.Equal(cause, Ui.GameOverFlow.Background.Node.Child("cause")!.Get<Label>()!.Text);
    }

    static readonly Key[] LaneKeys = [Key.D, Key.F, Key.J, Key.K];

    [Fact]
    public void The_singer_holds_the_miss_pose_while_the_music_slows_down()
    {
        Replace("MusicData/pay-the-crow_Inst.mp3", 30, i => 0.5 * Math.Sin(i / 20.0));
        Play("pay-the-crow");
        RunUntil(() => Game.CurrentRun.Now > 1);
        Game.CurrentRun.Health.Set(1);
        PreGameOverController.Instance!.gameOverReason = GameOverReason.WRONG_NOTE;
        LoseAllHealth();
        List<float> heard = [];
        AudioTest.Record(heard);
        var animator = Ui.Player!.animator!;
        Run(0.3);
        for (var i = 0; i < 8; i++, Run(0.5)) Assert.Equal((0, "MissNote0"), (animator.Speed, animator.State!.Name[..9]));
        Assert.DoesNotContain(heard.Chunk(Mixer.Rate / 4).Take(16), quarter => quarter.Max() < 0.01f);

        RunUntil(() => Ui.GameOverFlow.gGameOver.Node.Active);
        Ui.GameOverFlow.Revive(half: false);
        Run(1);
        Assert.Equal((1, "dance"), (animator.Speed, animator.State!.Name[..5]));
    }

    [Fact]
    public void Losing_the_last_song_of_a_week_does_not_clear_the_week()
    {
        Play(LevelController.ins.GetWeekSong(0).Last(song => !song.isFreePlayOnly).id, GameMode.StoryMode);
        Assert.True(LevelController.ins.IsLastOfWeek(LevelController.ins.Choice.Song));
        var coins = PlayerDataStore.GetCoin();
        LoseAllHealth();
        Game.gameOver();
        Assert.Equal((null, coins), (DataTransaction.Instance.Week, PlayerDataStore.GetCoin()));
        Assert.False(PlayerDataStore.IsWeekCompleted(GameMode.StoryMode, "w0"));
        Assert.False(LevelController.ins.IsWeekUnlocked(GameMode.StoryMode, 1));
    }

    [Theory]
    [InlineData(false, 15f)] // early in the song: half
    [InlineData(true, 30f)]
    public void The_first_revival_is_free_and_restores_half_the_health_early_in_a_song(bool late, float health)
    {
        Lose(late);
        Assert.Equal((true, false),
            (Ui.GameOverFlow.gReplayScreen.btnFreeRevival!.Active, Ui.GameOverFlow.gReplayScreen.btnRevival!.Active));
        Tap(Ui.GameOverFlow.gReplayScreen.btnFreeRevival);
        Ui.GameOverFlow.gReplayScreen.FreeRevival();
        Ui.GameOverFlow.gReplayScreen.Skip();
        Assert.Equal((1, health, false),
            (Game.CurrentRun.Health.numRevival, Game.CurrentRun.Health.Current, Ui.GameOverFlow.Background.Node.Active));
        RunUntil(() => Game.isPlaying, 5);
        Run(0.5);
        Assert.Equal($"{health}", Ui.healthBar.txtHealth.Text);
    }

    [Fact]
    public void Disconnecting_wireless_headphones_during_a_loss_removes_their_delay()
    {
        SettingController.IsOutputWireless = true;
        Play("pay-the-crow");
        RunUntil(() => Game.CurrentRun.Now > 8);
        LoseAllHealth();
        SettingController.IsOutputWireless = false;
        SoundSystem.Main.NotifyOutputChanged();
        Run();
        Game.Revival(half: false);
        RunUntil(() => Game.CurrentRun.Now > 8);
        Assert.Equal(Game.musicController.GetCurrentTimePlay(), Game.CurrentRun.Now, 0.02);
    }

    [Fact]
    public void Play_again_restarts_a_lost_song_at_once_and_still_records_the_loss()
    {
        Lose(late: false);
        Tap(Button("Play again"));
        Run(1.5);
        Assert.NotSame(Game, GameController.THIS);
        Assert.Equal(("Game", RunResult.LOSE, Game.Setup),
            (Scenes.Active, DataTransaction.Instance.gameResult, DataTransaction.Instance.Setup));
    }

    [Fact]
    public void Leaving_before_the_offer_to_continue_does_not_use_it_up()
    {
        GameConfig.ANIM_TIME = 2; // an ad between the screens takes longer still
        Play();
        LoseAllHealth();
        RunUntil(() => Ui.GameOverFlow.Background.Node.Active, 9);
        Press(Key.Escape);
        Run(1.5);
        Assert.Equal((false, false), (Ui.GameOverFlow.gReplayScreen.Node.Active, PlayerDataStore.freeRevivalUsed));
    }

    [Fact]
    public void Later_revivals_cost_an_ad()
    {
        PlayerDataStore.freeRevivalUsed = true;
        var ads = TestAds.Start();
        Lose(late: true);
        Run(5); // no ad starts by itself
        Assert.Empty(ads.Shown);
        Tap(Ui.GameOverFlow.gReplayScreen.btnRevival);
        Run(1);
        foreach (var other in (string[])["Give up", "Play again"]) Tap(Button(other)); // under the ad
        Run(1);
        Assert.Single(ads.Shown);
        Assert.Equal("Game", Scenes.Active);
        var lost = Game.CurrentRun.Now;
        ads.End(AdEnd.Earned);
        RunUntil(() => Game.CurrentRun.Now > lost, 10);
        Assert.Equal(Game.musicController.GetCurrentTimePlay(), Game.CurrentRun.Now, 0.02);
        Assert.Equal(30, Game.CurrentRun.Health.Current);

        Lose(late: true, again: true);
        Tap(Ui.GameOverFlow.gReplayScreen.btnRevival);
        Run(1);
        Assert.Equal(2, ads.Shown.Count);
        ads.End(AdEnd.Skipped);
        Run(1);
        Assert.Equal(SceneNames.SCENE_GAME_RESULT, Scenes.Active);
    }

    [Fact]
    public void A_revival_uses_another_kind_of_ad_if_its_own_is_unavailable()
    {
        PlayerDataStore.freeRevivalUsed = true;
        var ads = TestAds.Start(AdKind.RewardedInterstitial);
        Lose(late: true);
        Tap(Ui.GameOverFlow.gReplayScreen.btnRevival!);
        Assert.Equal([AdKind.Rewarded], ads.Shown);
        ads.End(AdEnd.Earned);
        Assert.Equal((30, false), (Game.CurrentRun.Health.Current, Ui.GameOverFlow.gReplayScreen.Node.Active));
    }

    [Fact]
    public void The_revival_offer_stays_open_if_no_ad_is_available()
    {
        PlayerDataStore.freeRevivalUsed = true;
        var ads = TestAds.Start(AdKind.Interstitial, AdKind.Rewarded);
        Lose(late: true);
        ads.Missing.Add(AdKind.RewardedInterstitial);
        var soon = Base.Clock.Now.AddDays(1); // the ad that was loaded is now too old
        Base.Clock.LocalTime = () => soon;
        Tap(Ui.GameOverFlow.gReplayScreen.btnRevival);
        Run(5);
        Assert.Equal((true, true), (UI.CommonPopup.ins!.IsShown, Ui.GameOverFlow.gReplayScreen.Node.Active));
        Press(Key.Escape);
        Tap(Ui.GameOverFlow.gReplayScreen.Node.Child("Give up")!);
        Run(1);
        Assert.Equal(SceneNames.SCENE_GAME_RESULT, Scenes.Active);
    }

    [Fact]
    public void A_stages_own_game_over_animation_is_shown_and_can_be_dismissed_only_once()
    {
        Play();
        var asked = 0;
        var picture = NewNode("picture");
        picture.Active = false;
        Game.mapData.animCustomGameOver = picture.Add<Animator>();
        GameConfig.NUMBER_REVIVAL_TIME = 0;
        LoseAllHealth();
        RunUntil(() => Ui.GameOverFlow.gGameOver.Node.Active, 7);
        Assert.True(picture.Active && Ui.Player!.Node.Active);
        Assert.Equal("Your health ran out", Ui.GameOverFlow.gGameOver.cause.Text);
        Game.Finished += () => asked++;
        for (var i = 0; i < 3; i++) Tap(Ui.GameOverFlow.gGameOver.btnNext);
        Assert.Equal(0, asked);
        Run(1);
        Assert.Equal(1, asked);
    }

    void Lose(bool late, bool again = false)
    {
        if (!again) Play();
        if (late) RunUntil(() => Game.musicController.GetCurrentTimePlay() > GameConfig.TIME_PLAY_SONG_FREE_REVIVAL);
        LoseAllHealth();
        RunUntil(() => Ui.GameOverFlow.gReplayScreen.Node.Active, 9); // opens by itself
        Tap(Ui.GameOverFlow.gReplayScreen.Node.Child("Give up")!); // a press for the lanes doesn't count
        Run(0.4);
    }
}
