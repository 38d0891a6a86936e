using System.Text;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Hud;
using Hitline.Game.Stages;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Game.Tests;

/// <summary>Tests how hits and misses look and sound immediately, on a song whose voice track is one long tone.</summary>
public sealed class FeedbackTests : RunTest
{
    readonly List<float> heard = [];

    /// <summary>Starts a song whose second note comes 0.3 s after the first, before a miss of the first one counts.</summary>
    void Begin(GameMode mode = GameMode.FreePlay)
    {
        var chart = SongChart.Read("test", Encoding.UTF8.GetBytes("""
            {"song":{"song":"test","bpm":120,"speed":1,"notes":[
              {"mustHitSection":true,"sectionNotes":[[2000,0,0],[2300,1,0],[3000,2,1500],[6000,3,0]]}]}}
            """));
        AdjustChoice = choice => choice with { customChart = chart };
        Replace("MusicData/night-market_Inst.mp3", 10, _ => 0);
        Replace("MusicData/night-market_Voices.mp3", 10, i => 0.5 * Math.Sin(i / 20.0));
        Play("night-market", mode);
        RunUntil(() => Playing.Now > 1);
        AudioTest.Record(heard);
    }

    Run Playing => Game.CurrentRun;

    IEnumerable<TextScoreBonusEffect> Words => Scenes.FindAll<TextScoreBonusEffect>().Where(word => word.container!.Node.Active);

    float Light(string part) => TapArea.Node.Child(part)!.Get<SpriteView>()!.Color.A;

    void TapAt(double time, int lane)
    {
        var x = Playing.Lanes[Side.Player].LaneX[lane];
        Playing.Handle(new(time, lane, LaneTouchPhase.Down, Side.Player, x));
    }

    [Fact]
    public void The_voice_track_is_muted_after_a_missed_note_until_the_next_hit()
    {
        Begin();
        var began = Playing.Now;
        RunUntil(() => Playing.Now > 2.3);
        TapAt(Playing.Now, 1);
        RunUntil(() => Playing.Now > 2.7);
        Assert.Equal(1, Game.missCount);
        Assert.Equal([true, true, false, false, true, true, true],
            new[] { 1.5, 2.1, 2.19, 2.28, 2.34, 2.45, 2.6 }.Select(IsHeard));

        bool IsHeard(double time) => heard.Skip((int)((time - began) * Mixer.Rate)).Take(400).Max() > 0.1;
    }

    [Theory]
    [InlineData(GameMode.FreePlay, -1)]
    [InlineData(GameMode.FreePlayNoteUp, 1)] // below the deck are keys and targets
    public void Rating_words_move_aside_when_the_stage_shows_text(GameMode mode, int way)
    {
        Begin(mode);
        RunUntil(() => Playing.Now > 2.3);
        Game.mapData.Texts.Clear(); // removes the stage's greeting
        TapAt(Playing.Now, 1);
        Run();
        var height = Words.Single().Node.LocalPosition.Y;
        // The board's text stays longer
        ((ScriptedStage)Game.Script).CallAll(["board.Write(Boots!)", "shout.Write(Sold!)", "shout.Write()"]);
        Run();
        Assert.True((Words.Single().Node.LocalPosition.Y - height) * way > 0.5f);
    }

    [Fact]
    public void A_miss_hides_the_rating_word_of_the_last_hit()
    {
        Begin();
        RunUntil(() => Playing.Now > 2.3);
        TapAt(Playing.Now, 1);
        Run();
        Assert.Single(Words);
        RunUntil(() => Game.missCount == 1, 0.2);
        Assert.Empty(Words);
    }

    [Fact]
    public void Stages_can_replace_the_rating_words_and_restore_the_default_ones()
    {
        Begin();
        var effects = Scenes.FindAll<HitEffects>().Single();
        Assert.Equal(["run", "combo-ember", "run", "combo-ember"],
            new[] { "", "combo-ember", "", "combo-ember" }.Select(PageShown));

        string? PageShown(string ofStage)
        {
            Game.mapData.textScoreBonusEffect = ofStage;
            effects.ShowText(JudgementKind.PERFECT, 1);
            var atlas = Words.Single().ratings[0].Sprite!.Atlas;
            return new[] { "run", "combo-ember" }.SingleOrDefault(page => Atlas.Get(page) == atlas);
        }
    }

    [Theory]
    [InlineData(0, 2)]
    [InlineData(0.11, 0)] // GOOD
    public void Only_hold_notes_hit_perfectly_show_splashes(double late, int least)
    {
        Begin();
        RunUntil(() => Playing.Now > 3 + late);
        var splashes = 0;
        TapAt(Playing.Now, 2);
        for (var was = 0; Playing.Now < 4.4; Run())
        {
            var now = Scenes.FindAll<TouchEffect>().Count(effect => effect.Node.IsActive);
            splashes += Math.Max(0, now - was);
            was = now;
        }
        Assert.InRange(splashes, least, least * 4);
    }

    [Fact]
    public void A_target_stays_lit_while_its_note_is_held_even_if_another_key_presses_it()
    {
        Begin();
        RunUntil(() => Playing.Now > 3);
        Input.ReportKey(Key.J, true, Clock.Seconds);
        Run(0.3);
        Input.ReportKey(Key.Up, true, Clock.Seconds);
        Run();
        Assert.Equal((0f, 1f), (Light("up/dark"), Light("up/pressed")));
    }

    [Fact]
    public void A_press_without_a_note_lights_its_target_dimly_even_during_the_count_in()
    {
        LevelController.ins.gameDifficultMode = Difficulty.hell; // slower notes would set out as soon as the count-in begins
        OpenSong("night-market");
        Run(0.1);
        Assert.True(Game.isPreparing);
        Check();
        RunUntil(() => Game.isPlaying);
        Check();

        void Check()
        {
            Input.ReportKey(Key.D, true, Clock.Seconds);
            Run();
            Assert.Equal((1f, 0f), (Light("left/dark"), Light("left/pressed")));
            Input.ReportKey(Key.D, false, Clock.Seconds);
            Run(0.5);
            Assert.Equal((0f, 0f), (Light("left/dark"), Light("left/pressed")));
        }
    }
}
