using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Play;
using Hitline.Rules.Achievements;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Storage;
using static Hitline.Rules.Characters.SelectedCharacterResource;

namespace Hitline.Game.Tests;

public sealed class ChosenCharacterTests : RunTest
{
    static readonly string[] cast = ["rio", "corvan", "mosslin", "vesper", "klatch", "bombo", "lumo", "reflection"];

    static void Choose(string player, string companion, string opponent)
    {
        Prefs.SetText("InUseCharacter", player);
        Prefs.SetText("CO-InUseCharacter", companion);
        Prefs.SetText("OP-InUseCharacter", opponent);
    }

    static (string, string, string) Names(MapData stage) => (stage.myPlayer!.Id, stage.companionPlayer!.Id, stage.opPlayer!.Id);

    [Theory]
    [InlineData(CharacterType.Player), InlineData(CharacterType.Companion), InlineData(CharacterType.Opponent)]
    public void Every_character_fits_every_position_on_the_stage(CharacterType role)
    {
        foreach (var id in cast)
        {
            var (original, changed) = (new StageRecord(), new StageRecord());
            SingerOf(changed).Replace(new() { id = id });
            var (before, after) = (Singer(OpenStage(original)), Singer(OpenStage(changed)));
            Assert.Equal(id, after.Id);
            Assert.Equal(before.GetFootPosition(), after.GetFootPosition());
            Assert.Equal(before.GetSortingOrder(), after.GetSortingOrder());
            Assert.Equal(role == CharacterType.Opponent, after.Node.LocalScale.X < 0); // faces the others
            Assert.Equal(before.MapLane(0), after.MapLane(0));
            Assert.InRange(Height(after) / Height(before), 0.6f, 1.2f);
        }

        StageSinger SingerOf(StageRecord stage) => role switch
        {
            CharacterType.Player => stage.myPlayer,
            CharacterType.Opponent => stage.opPlayer,
            _ => stage.companionPlayer,
        };

        Character Singer(MapData stage) => role switch
        {
            CharacterType.Player => stage.myPlayer!,
            CharacterType.Opponent => stage.opPlayer!,
            _ => stage.companionPlayer!,
        };

        static float Height(Character character) => character.GetTopPosition().Y - character.GetFootPosition().Y;
    }

    [Fact]
    public void Run_and_result_show_the_chosen_characters_and_a_chosen_opponent_lasts_one_song()
    {
        Choose("klatch", "mosslin", "bombo");
        OpenSong();
        Assert.Equal(("klatch", "mosslin", "bombo"), Names(Game.mapData));

        Game.Ending.GoToResultScreen(RunResult.WIN);
        RunUntil(() => Scenes.Active == SceneNames.SCENE_GAME_RESULT);
        Assert.Equal(("klatch", "mosslin", "bombo"), Names(Scenes.Root.Find<MapData>()!));

        OpenSong();
        Assert.Equal(("klatch", "mosslin", "corvan"), Names(Game.mapData));
    }

    [Fact]
    public void Replaying_a_song_keeps_its_opponent_stage_and_music()
    {
        Choose("klatch", "mosslin", "bombo");
        Prefs.SetText("MAP-InUseCharacter", "night-market");
        Prefs.SetText("SONG-InUseCharacter", "sideways");
        OpenSong("pay-the-crow");
        foreach (var again in (Action[])[Game.Ending.ReplayLevel, PlayAgain])
        {
            var before = Game;
            again();
            RunUntil(() => GameController.THIS is { } next && next != before);
            Game = GameController.THIS!;
            Assert.Equal(("klatch", "mosslin", "bombo"), Names(Game.mapData));
            Assert.Equal(("market", "sideways"), (Game.Setup.Stage.backdrop, Game.Setup.Music.id));
        }
        OpenSong("pay-the-crow");
        Assert.Equal(("corvan", "jetty", "pay-the-crow"),
            (Game.mapData.opPlayer!.Id, Game.Setup.Stage.backdrop, Game.Setup.Music.id));

        void PlayAgain()
        {
            Game.Ending.GoToResultScreen(RunResult.WIN);
            RunUntil(() => Scenes.Active == SceneNames.SCENE_GAME_RESULT);
            Run(0.5);
            Tap(Button("Play again"));
        }
    }

    [Theory]
    [InlineData("klatch", 2), InlineData("mosslin", 1), InlineData("default-player", 1)]
    public void Some_characters_earn_more_coins(string player, int times)
    {
        AchievementCollection.Instance.allAchievements.Clear(); // they could also pay coins
        Choose(player, "default-companion", "default-op");
        OpenSong("night-market");
        var before = PlayerDataStore.GetCoin();
        Game.Ending.GoToResultScreen(RunResult.WIN);
        var outcome = DataTransaction.Instance;
        Assert.Equal((times, times * ResultSaver.Coins(Game.Setup)), (outcome.xCoinTimes, outcome.coinBonus));
        Assert.True(outcome.coinBonus > 0);
        Assert.Equal(before + outcome.coinBonus, PlayerDataStore.GetCoin());
    }

    [Fact]
    public void Every_wardrobe_category_starts_with_its_default_choice()
    {
        var looks = SelectedCosmetics.Instance;
        foreach (var (kind, least) in new[]
        {
            (Instance.players, 5), (Instance.companions, 4), (Instance.opponents, 4),
            (looks.notes, 3), (looks.healthBars, 3), (looks.touchEffects, 3), (looks.comboTexts, 3), (looks.countDowns, 3),
        })
        {
            Assert.InRange(kind.Resources.Count, least, int.MaxValue);
            Assert.True(kind.IsInUse(kind.Resources[0]));
            Assert.All(kind.Resources,
                choice => Assert.True(kind.IsDownloaded(choice) && choice.name.Length > 0 && choice.text.Length > 0));
        }
    }

    [Theory]
    [InlineData("notes-reef", true), InlineData("notes-arrows", false), InlineData("default-note", false)]
    public void Animated_note_heads_change_their_picture_every_half_second(string skin, bool moves)
    {
        Prefs.SetText("NOTE-InUseCharacter", skin);
        var lane = NoteSkin.Chosen().Lanes[0];
        Run(0.1); // away from the moment at which the frames change
        var (mine, theirs) = (lane.Head, lane.OpponentHead);
        Run(0.5);
        Assert.Equal(moves, mine != lane.Head && theirs != lane.OpponentHead);
        Run(0.5);
        Assert.Equal((mine, theirs), (lane.Head, lane.OpponentHead));
    }

    [Theory]
    [InlineData("combo-ember", "combo-ember"), InlineData("Combo-Ember", "combo-ember")]
    [InlineData("default-combo-text", "run"), InlineData("", "run")]
    [InlineData("ui", "run"), InlineData("../art/combo-ember", "run")]
    public void Combo_texts_use_the_chosen_style_if_it_exists_and_custom_styles_are_enabled(string stored, string page)
    {
        Prefs.SetText("combotext-InUseCharacter", stored);
        GameConfig.CUSTOM_COMBO_TEXT_ENABLE = 1;
        Assert.Equal(page, SelectedCosmetics.Instance.ComboTextPage);
        GameConfig.CUSTOM_COMBO_TEXT_ENABLE = 0;
        Assert.Equal("run", SelectedCosmetics.Instance.ComboTextPage);
    }

    [Fact]
    public void Damaged_characters_and_cosmetics_are_replaced_by_the_defaults()
    {
        Write("cast/moth.puppet.json", Folder.Content.ReadText("cast/vesper.puppet.json")!.Replace("cast-vesper", "cast-moth"));
        Write("cast/moth.json", "{}");
        Write("art/cast-moth.xml", """<TextureAtlas><SubTexture name="head" x="NaN"/></TextureAtlas>""");
        var stage = new StageRecord();
        stage.myPlayer.Replace(new() { id = "moth" });
        Assert.Equal("rio", OpenStage(stage).myPlayer!.Id);

        Write("art/combo-ember.json", "{");
        Write("art/notes-reef.json", "{");
        Prefs.SetText("combotext-InUseCharacter", "combo-ember");
        Prefs.SetText("NOTE-InUseCharacter", "notes-reef");
        Assert.Equal("run", SelectedCosmetics.Instance.ComboTextPage);
        Assert.Same(NoteSkin.Default, NoteSkin.Chosen());
        ExpectErrors(4); // one for each, and one for the replacement singer
    }

    [Fact]
    public void Stages_can_keep_their_own_characters_and_empty_positions_stay_empty()
    {
        Choose("klatch", "mosslin", "bombo");
        var closed = new StageRecord { isAllowChangeCharacter = false };
        Instance.Enter(closed);
        Assert.Equal(("rio", "bombo", "corvan"), Names(OpenStage(closed)));
        var lonely = new StageRecord { companionPlayer = new() };
        Instance.Enter(lonely);
        Assert.Null(OpenStage(lonely).companionPlayer);
    }

    [Fact]
    public void Unknown_character_choices_leave_the_stage_unchanged()
    {
        Choose("../cast/klatch", "nobody", "KLATCH");
        var stage = new StageRecord { opPlayer = new() { character = "vesper", at = new(1, 1), scale = 0.5f } };
        Instance.Enter(stage);
        Assert.Equal(("rio", "bombo", "vesper"), Names(OpenStage(stage)));
        Assert.Equal(0.5f, stage.opPlayer.scale);
    }

    [Fact]
    public void Chosen_singers_swap_sides_like_the_stages_own_singers()
    {
        Choose("mosslin", "klatch", "bombo");
        var record = new StageRecord { opPlayer = new() { character = "corvan", at = new(1.79f, 0.83f), tags = ["guest"] } };
        Instance.Enter(record);
        var stage = OpenStage(record);
        stage.SwapCharacter();
        Assert.Equal(("bombo", "klatch", "mosslin"), Names(stage));
        Assert.Equal(["bombo"], stage.GetMyPlayer("guest").Select(singer => singer.Id));
        Assert.Equal((3, 0), (stage.myPlayer!.MapLane(0), stage.opPlayer!.MapLane(0)));
        Assert.True(stage.myPlayer.GetFootPosition().X > 0);
    }
}
