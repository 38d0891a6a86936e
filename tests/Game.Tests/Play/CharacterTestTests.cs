using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Songs;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class CharacterTestTests : RunTest
{
    static LevelController Level => LevelController.ins;

    [Theory]
    [InlineData(GameMode.CharacterTest, "heavy-lid", "rio")]
    [InlineData(GameMode.CharacterTestV2, "heavy-lid", "mosslin")]
    public void The_song_waits_for_each_tap_and_every_tap_is_a_hit(GameMode mode, string song, string singer)
    {
        OpenSong(song, mode);
        Assert.Equal((singer, null), (Game.mapData.myPlayer!.Id, Game.mapData.opPlayer));
        var view = Game.mapCamera.Size;
        Run(10);
        Assert.Equal((GameState.PAUSE_TUTORIAL, 0), (Game.gameState, Game.missCount));
        Assert.Equal(view, Game.mapCamera.Size); // a close-up at the start would cut off the singer's head

        var hint = Ui.Node.Child("hint")!;
        Assert.True(hint.Active);
        Press(Key.K);
        Assert.Equal((1, false), (Game.combo, hint.Active));
        var taps = 0;
        // Taps all over the screen, including the stage
        for (; !Game.IsOver && taps < 300; taps++) Tap(new Vector2(100 + taps * 37 % 800, 300 + taps * 211 % 1400));
        Assert.InRange(taps, 10, 299);
        RunUntil(() => Scenes.Active == SceneNames.SCENE_GAME_RESULT);
        var outcome = DataTransaction.Instance;
        Assert.Equal((true, 0, 100f, GameConfig.NUM_COIN_BONUS_EACH_SONG_CHARACTER_TEST),
            (outcome.IsWin, outcome.matchRecorder.missCount, outcome.matchRecorder.accuracy, outcome.coinBonus));
        Assert.True(PlayerDataStore.GetHighScore(mode, mode == GameMode.CharacterTest ? "rio_heavy-lid" : "heavy-lid") > 0);

        Level.StartGame(GameMode.FreePlay, song, isTryWeek: false);
        Assert.False(Level.Choice.isSwapCharacter);
    }

    /// <summary>With these settings, an opponent can take the player's last health.</summary>
    [Fact]
    public void Solo_singers_lose_no_health_to_opponent_notes()
    {
        (GameConfig.HELL_MODE_ENEMY_DAMAGE_MIN_HEALTH, Level.gameDifficultMode) = (0, Difficulty.hell);
        Play("pay-the-crow", GameMode.CharacterTest);
        var (health, others) = (Game.CurrentRun.Health.Current, 0);
        Game.RunEventRaised += runEvent => others += runEvent is { Type: RunEventType.Hit, Side: Side.Opponent } ? 1 : 0;
        while (others == 0) Tap(new Vector2(500, 500));
        Assert.Equal(health, Game.CurrentRun.Health.Current);
    }

    [Theory]
    [InlineData(0, "pay-the-crow", 0)]
    [InlineData(1, "night-market", 0)]
    [InlineData(2, "heavy-lid", -2)]
    [InlineData(3, "round-the-wick", -1)] // with a sound for each lane
    public void Every_singer_sings_the_notes_of_the_song_in_their_own_octave(int index, string song, int octave)
    {
        Level.currentCharacterIndex = index;
        Play(song, GameMode.CharacterTest);
        var key = 0;
        Game.RunEventRaised += runEvent =>
        {
            if (runEvent is { Type: RunEventType.Hit, Side: Side.Player }) key = runEvent.Note!.Data.midi;
        };
        Run(4);
        for (var tap = 0; tap < 6; tap++)
        {
            List<float> heard = [];
            AudioTest.Record(heard);
            Tap(new Vector2(500, 500));
            Run(0.25);
            var sung = heard.GetRange((int)(0.1 * Mixer.Rate), 4000);
            var pitch = key + 12 * octave;
            var (right, below, above) = (Likeness(sung, pitch), Likeness(sung, pitch - 1), Likeness(sung, pitch + 1));
            Assert.True(right > below && right > above, $"{key}: {below:0.00} {right:0.00} {above:0.00}");
        }
    }

    [Theory]
    [InlineData("night-market")]
    [InlineData("sideways")] // its singers know the melody
    public void Only_notes_sung_by_the_player_are_audible(string song)
    {
        OpenSong(song, GameMode.CharacterTestV2);
        List<float> heard = [];
        AudioTest.Record(heard);
        Run(12);
        Assert.Equal(GameState.PAUSE_TUTORIAL, Game.gameState);
        Assert.True(heard.TakeLast(5 * Mixer.Rate).All(sample => sample == 0));
        for (var tap = 0; tap < 20; tap++)
        {
            heard.Clear();
            Tap(new Vector2(500, 300));
            Run(0.2);
            Assert.True(heard.Max() > 0.02);
        }
        Game.musicController.musicPlayer.IsMuted = true;
        Run(0.1);
        heard.Clear();
        Tap(new Vector2(500, 300));
        Run(1);
        Assert.Equal(0, heard.Max(Math.Abs));
    }

    [Fact]
    public void A_run_without_a_valid_singer_returns_to_the_menu()
    {
        Level.currentCharacterIndex = 9;
        OpenSong("heavy-lid", GameMode.CharacterTest);
        RunUntil(() => Scenes.Active == SceneNames.SCENE_MODE_SELECT);
    }

    [Fact]
    public void Unlocked_singers_list_only_available_songs_and_ads_unlock_these()
    {
        var vesper = Level.characterConfig.characterData[3];
        vesper.songIds.Insert(0, "gone");
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(1);
        Tap(Button("Character test"));
        Run(1);
        Assert.Equal(3, Scenes.FindAll<Button>().Count(button => button.Node.Name == "Songs"));
        vesper.Unlock();
        GameConfig.NUMBER_ADS_TO_UNLOCK_SONG = 2;
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(1);
        Tap(Scenes.FindAll<Button>().Last(button => button.Node.Name == "Songs").Node);
        var song = Assert.Single(Scenes.FindAll<SongUI>()).State!;
        Assert.Equal(("round-the-wick", false, 2), (song.Song.id, song.IsUnlocked, song.AdsLeft));
        song.CountAd();
        song.CountAd();
        Assert.Equal(1, Prefs.GetInt("unlock_song_CharacterTest_vesper_round-the-wick"));
        Assert.Equal(2, Prefs.GetInt("ads_song_CharacterTest_vesper_round-the-wick"));
    }

    /// <summary>Returns how well a sound matches the pitch of a key, at most 1.</summary>
    static double Likeness(List<float> heard, int key)
    {
        var period = (int)Math.Round(Mixer.Rate / (440 * Math.Pow(2, (key - 69) / 12.0)));
        var (sum, energy) = (0.0, 0.0);
        for (var i = 0; i + period < heard.Count; i++)
        {
            var (now, later) = (heard[i], heard[i + period]);
            sum += now * later;
            energy += (now * now + later * later) / 2;
        }
        return sum / energy;
    }
}
