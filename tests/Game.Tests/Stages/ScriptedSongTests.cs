using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.Stages;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Tests;

/// <summary>Plays songs with stage scripts in different modes.</summary>
public sealed class ScriptedSongTests : RunTest
{
    [Theory]
    [InlineData(GameMode.FreePlay, 35)]
    [InlineData(GameMode.FreePlay, 0, "heavy-lid")]
    [InlineData(GameMode.FreePlayLandscape)]
    [InlineData(GameMode.TwoRumbler)]
    public void Scripted_songs_keep_the_chosen_opponent_and_note_style_to_the_end(
        GameMode mode, int start = 0, string? borrowed = null)
    {
        var (opponents, notes) = (SelectedCharacterResource.Instance.opponents, SelectedCosmetics.Instance.notes);
        string[] songs = ["night-market", "heavy-lid", "sideways", "wingbeat", "pinch", "round-the-wick", "last-lantern"];
        foreach (var song in songs)
        {
            opponents.Use(opponents.Resources.First(choice => choice.Drawing == "bombo"));
            notes.Use(notes.Resources.First(choice => choice.Drawing == "notes-reef"));
            if (borrowed is not null)
                BorrowedSongs.Stages.Use(BorrowedSongs.Stages.Resources.First(stage => stage.id == borrowed));
            AdjustChoice = choice => choice with { startTimeCustom = start };
            base.Play(song, mode);
            Assert.True(start == 0 || !Scenes.FindAll<TextAnimation>().Any(words => words.textUI.Text.Length > 0),
                $"{song}: text from before the start time is shown");
            Game.AutoPlay();
            Play(() => Game.CurrentRun.Now > Game.CurrentRun.End - 1);
            Assert.Equal((song, "bombo", true), (song, Game.mapData.opPlayer!.Id, Game.mapData.opPlayer.IsActive));
            Assert.Equal(NoteSkin.Chosen().Lanes[0].Receptor,
                TapArea.Node.Child("left/idle")!.Get<SpriteView>()!.Sprite);
            Play(() => Game.CurrentRun.IsOver);
            Assert.Equal((song, false, 0), (song, Game.CurrentRun.IsLost, Game.missCount));
        }

        // Uses few frames and draws none, as the script doesn't depend on them
        void Play(Func<bool> isThere)
        {
            for (var frames = 2000; frames > 0 && !isThere(); frames--)
            {
                Loop.Step(1 / 15.0);
                Loop.EndFrame();
            }
            Assert.True(isThere());
        }
    }

    [Theory]
    [InlineData("notes-moths", "touch-dust", "count-down-oars")]
    [InlineData("notes-reef", "touch-bubbles", "count-down-ember", true)]
    public void A_stages_own_note_touch_and_countdown_styles_apply_unless_the_player_chose_others(
        string notes, string touch, string countDown, bool isChosen = false)
    {
        var looks = SelectedCosmetics.Instance;
        if (isChosen)
        {
            (CharacterResourceCollection Kind, string Page)[] choices =
                [(looks.notes, notes), (looks.touchEffects, touch), (looks.countDowns, countDown)];
            foreach (var (kind, page) in choices) kind.Use(kind.Resources.First(choice => choice.Drawing == page));
        }
        OpenSong("wingbeat");
        Assert.Equal(Atlas.Get(notes)["receptor-left"], TapArea.Node.Child("left/idle")!.Get<SpriteView>()!.Sprite);
        Assert.Contains(Atlas.Get(touch)["splash"], Scenes.FindAll<SpriteView>(withHidden: true).Select(view => view.Sprite));
        OpenSong("five-oars");
        Assert.Equal(Atlas.Get(countDown)["go"], Ui.countIn.pictures[2].Sprite);
    }
}
