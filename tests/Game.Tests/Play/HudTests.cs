using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Hud;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Tests;

namespace Hitline.Game.Tests;

public sealed class HudTests : RunTest
{
    [Theory]
    [InlineData("{3} | {4} | x{5:0.#}{6}Score:{0} | {1} | {2}% | {7}",
        "Rio | Moon {1} | x1.3\nScore:1,234,567 | 2 | 96.4% | SDCB")]
    [InlineData("{4} {0} {x} {12} {1", "Moon {1} 1,234,567 {x}  {1")] // a slip in a translation
    public void The_info_line_fills_in_the_values_of_the_run_and_tolerates_invalid_placeholders(string line, string expected)
    {
        var before = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        var label = NewNode().Canvas("canvas").Text("info", 32);
        var text = new InfoText("\n");
        text.Parse(line, "AUTO ");
        text.Write(label, new(1234567, 2, 96.4f, "Rio", "Moon {1}", 1.25f, "SDCB"));
        CultureInfo.CurrentCulture = before;
        Assert.Equal("AUTO " + expected, label.Text);
    }

    [Theory]
    [InlineData(GameMode.FreePlay, false, false, "Speed x")]
    [InlineData(GameMode.FreePlay, true, false, "AUTO PLAY")]
    [InlineData(GameMode.FreePlay, true, true, "BOT PLAY")]
    [InlineData(GameMode.PracticeFreePlay, true, false, "PRACTICE MODE")]
    public void The_info_line_names_auto_play_bot_play_and_practice_mode(
        GameMode mode, bool playsItself, bool isBot, string expected)
    {
        AdjustChoice = choice => choice with { isBotPlay = isBot };
        Play(mode: mode);
        if (playsItself) Game.AutoPlay();
        Run();
        Assert.Contains(expected, Ui.textInfo.Text);
        Assert.Equal(mode == GameMode.FreePlay && !isBot, Ui.textInfo.Text.Contains("Score "));
    }

    [Fact]
    public void The_score_shown_during_a_story_song_excludes_earlier_songs_of_the_week()
    {
        OpenSong("night-market", GameMode.StoryMode);
        LevelController.ins.currentScore = 773;
        Open(LevelController.GetSceneGameName());
        Run();
        Assert.Contains("Score 0", ((GameUI)GameController.THIS!.gameUI!).textInfo.Text);
    }

    [Fact]
    public void The_info_line_fits_its_space_in_every_language()
    {
        Play();
        var info = new InfoText("\n");
        for (var language = 0; language < GameConfig.LANGUAGES_CODE.Length; language++)
        {
            SettingController.CurrentLanguage.Value = language;
            info.Parse(TextTranslator.Translate(Ui.InfoFormat));
            (int Misses, float Accuracy, string Rating)[] results =
            [
                (0, 100, "?"), (0, 100, "SFC"), (0, 88.88f, "GFC"),
                (0, 88.88f, "FC"), (8, 88.88f, "SDCB"), (23, 88.88f, "Clear"),
            ];
            foreach (var (misses, accuracy, rating) in results)
            {
                info.Write(Ui.textInfo, new(45678, misses, accuracy, "", "", 1, TextTranslator.Translate(rating)));
                Assert.True(Ui.textInfo.NaturalWidth <= Ui.textInfo.Node.Area!.Width, Ui.textInfo.Text);
            }
        }
    }

    [Theory]
    [InlineData(0.25f, "losing", "winning")]
    [InlineData(0.26f, "", "")]
    [InlineData(0.75f, "winning", "losing")]
    public void The_health_bar_icons_show_who_is_winning(float health, string player, string opponent)
    {
        Play();
        Game.CurrentRun.Health.Set(health * Game.CurrentRun.Health.Max);
        Run(0.6);
        Assert.Equal(health, Ui.healthBar.iconSlider.Value, 0.001);
        Assert.Contains(player, Ui.healthBar.myIcon.Sprite!.Name);
        Assert.Contains(opponent, Ui.healthBar.opIcon.Sprite!.Name);
    }

    [Fact]
    public void Health_bar_icons_can_be_animated()
    {
        Play();
        Game.CurrentRun.Health.Set(0.2f * Game.CurrentRun.Health.Max);
        Run();
        HashSet<string> seen = [];
        for (var frame = 0; frame < 70; frame++, Run()) seen.Add(Ui.healthBar.myIcon.Sprite!.Name);
        Assert.Equal(["rio-losing", "rio-losing-2", "rio-losing-3"], seen.Order());
    }

    [Theory]
    [InlineData(0.1f, true)]
    [InlineData(0.5f, false)]
    public void The_health_number_has_the_players_colour_where_it_lies_on_the_opponents_part(float health, bool isTheirs)
    {
        Play();
        Game.CurrentRun.Health.Set(health * Game.CurrentRun.Health.Max);
        Run(0.6);
        Assert.Equal(isTheirs, Ui.healthBar.txtHealth.Color == Ui.healthBar.myHealthImage.Color);
    }

    [Fact]
    public void The_frame_rate_is_shown_only_while_its_setting_is_on()
    {
        Play();
        Run(0.2);
        var text = Ui.fpsCounter.Node.Child("frame rate")!;
        Assert.Equal((true, $"v{GameConfig.GAME_VERSION_STR} FPS: 60"), (text.Active, text.Get<Label>()!.Text));
        SettingController.IsShowFPS.Value = false;
        Ui.ApplySetting();
        Assert.False(text.Active);
    }

    [Fact]
    public void Skipping_time_also_skips_its_notes_without_misses()
    {
        Play();
        RunUntil(() => Game.musicController.GetCurrentTimePlay() > 1);
        var before = Game.musicController.GetCurrentTimePlay();
        Ui.timeBar.OnBtnSkipTimeClick();
        Run(0.2);
        Assert.InRange(Game.musicController.GetCurrentTimePlay() - before, 10, 10.5);
        Assert.Equal(0, Game.missCount);
        var range = Game.Setup.Range(Game.musicController.levelData, Game.musicController.GetTotalTimePlay());
        var left = (int)Math.Ceiling(range.End - Game.musicController.GetCurrentTimePlay());
        Assert.Equal($"{left / 60}:{left % 60:00}", Ui.timeBar.txtTimeLeft.Text);
    }

    [Fact]
    public void The_tutorial_can_be_skipped_in_story_mode_but_not_in_free_play()
    {
        Play(Song.TutorialId, GameMode.StoryMode);
        Assert.True(Ui.gButtonSkipTutorial.Active);
        Play(Song.TutorialId, GameMode.FreePlay);
        Assert.False(Ui.gButtonSkipTutorial.Active);
    }

    [Fact]
    public void The_tutorial_can_be_skipped_during_its_opening_dialog()
    {
        OpenSong(Song.TutorialId, GameMode.StoryMode, talks: true);
        Run(0.5);
        Assert.False(Ui.gButtonSkip.Active); // the button that skips the tutorial is enough
        Tap(Ui.gButtonSkipTutorial);
        Run(1.5);
        Assert.Equal((Song.TutorialId, false),
            (GameController.THIS!.Setup.Song.id, GameController.THIS.StageAnimations.IsPlaying));
    }

    [Theory]
    [InlineData(GameMode.FreePlay)]
    [InlineData(GameMode.TwoRumbler)]
    [InlineData(GameMode.FreePlayShottingGame)]
    public void Hits_are_shown_without_allocating(GameMode mode)
    {
        Play("wingbeat", mode);
        Game.AutoPlay();
        RunUntil(() => Game.combo >= 30);
        Assert.InRange(Allocations.Least(Sing, rounds: 4), 0, 1000); // in 480 frames, so nothing per frame

        void Sing()
        {
            var combo = Game.combo;
            Run(8);
            Assert.True(Game.combo >= combo + 3);
        }
    }
}
