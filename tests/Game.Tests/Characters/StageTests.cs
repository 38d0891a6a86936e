using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Tests;

namespace Hitline.Game.Tests;

public sealed class StageTests : GameTest
{
    static void EnterSong() => NewNode("clock").Add(new BPMTick()).Follow(120, TempoTimeline.None, () => GameTime.SceneTime);

    [Fact]
    public void Swapping_sides_twice_restores_the_stage_and_singers_keep_pointing_to_their_lanes()
    {
        var stage = OpenStage();
        var (rio, corvan) = (stage.myPlayer!, stage.opPlayer!);
        var before = Picture();

        stage.SwapCharacter();
        Assert.Equal((corvan, rio), (stage.myPlayer, stage.opPlayer));
        Assert.Equal([corvan], stage.GetMyPlayer("any"));
        Assert.Equal((0, 3), (rio.MapLane(0), corvan.MapLane(0)));

        stage.SwapCharacter();
        Assert.Equal((rio, corvan), (stage.CurrentMyPlayer, stage.CurrentOpPlayer));
        Assert.Equal((0, 3), (rio.MapLane(0), corvan.MapLane(0)));
        Assert.Equal(before, Picture());

        string Picture()
        {
            var list = new DrawList();
            Loop.Draw(list);
            return string.Join(' ', list.Vertices.ToArray().Select(corner => $"{corner.X},{corner.Y}"));
        }
    }

    [Fact]
    public void Wide_windows_are_filled_with_the_scenes_own_scenery_not_with_that_on_a_card()
    {
        Open(SceneNames.SCENE_MODE_SELECT);
        var around = LetterboxPicture.Shown!;
        Assert.Equal((1400, Screen.Width / 2), (around.Picture!.Width, MathF.Round(around.Middle.X)));
        Scenes.Root.Canvas("card").Add(new LetterboxPicture("art/card.png", 1));
        Assert.Equal(around, LetterboxPicture.Shown);
        Open(SceneNames.SCENE_HOME);
        var scale = LetterboxPicture.Shown!.Scale;
        Canvas.BottomInset = Screen.Height / 10f; // an ad, above which the picture is smaller
        Assert.Equal(0.9f * scale, LetterboxPicture.Shown.Scale);
        Open("Test");
        Assert.Null(LetterboxPicture.Shown);
    }

    [Fact]
    public void Note_tags_select_the_visible_singers_with_that_tag()
    {
        var stage = OpenStage(new()
        {
            opPlayers =
            [
                new() { character = "klatch", tags = ["crab"], isHidden = true },
                new() { character = "vesper", tags = ["crab", "moth"] },
            ],
        });
        Assert.Equal(["corvan"], stage.GetOpPlayer("").Select(singer => singer.Id));
        Assert.Equal(["vesper"], stage.GetOpPlayer("crab").Select(singer => singer.Id));
        stage.opPlayers[1].Node.Active = true;
        Assert.Equal(["klatch", "vesper"], stage.GetOpPlayer("crab").Select(singer => singer.Id));
        Assert.Equal(["corvan"], stage.GetOpPlayer("unknown").Select(singer => singer.Id));
    }

    [Fact]
    public void Another_character_can_replace_the_opponent_only_during_a_song()
    {
        var stage = OpenStage(new() { opPlayers = [new() { character = "klatch", isHidden = true }] });
        var (corvan, klatch) = (stage.opPlayer!, stage.opPlayers[1]);
        stage.ChangeOpPlayerInMap(klatch.Node);
        Assert.Equal(corvan, stage.opPlayer); // no song is running

        EnterSong();
        stage.ChangeOpPlayerInMap(corvan.Node);
        Assert.True(corvan.Node.Active);
        stage.ChangeOpPlayerInMap(klatch.Node);
        Assert.Equal((klatch, klatch), (stage.opPlayer, stage.CurrentOpPlayer));
        Assert.False(corvan.Node.Active);
        stage.ChangeOpPlayerInMap(NewNode("no character"));
        Assert.Equal(klatch, stage.opPlayer);
    }

    [Fact]
    public void Singers_keep_their_size_when_they_are_swapped_in_quick_succession()
    {
        var stage = OpenStage(new() { opPlayers = [new() { character = "klatch", isHidden = true }] });
        var (corvan, klatch) = (stage.opPlayer!, stage.opPlayers[1]);
        var sizes = (corvan.Node.LocalScale, klatch.Node.LocalScale);
        EnterSong();
        foreach (var next in new[] { klatch, corvan, klatch })
        {
            stage.ChangeOpPlayerInMap(next.Node);
            Run(0.1);
        }
        stage.Recast(klatch, "klatch");
        Run(0.5);
        Assert.Equal(sizes, (corvan.Node.LocalScale, stage.opPlayer!.Node.LocalScale));
    }

    [Fact]
    public void Character_events_refer_to_stage_positions_even_after_sides_are_swapped()
    {
        var stage = OpenStage(new() { opPlayers = [new() { character = "klatch", isHidden = true }] });
        var (rio, klatch) = (stage.myPlayer!, stage.opPlayers[1]);
        stage.SwapCharacter();
        EnterSong();
        stage.ChangeCharacter(CharacterType.Opponent, " Klatch ");
        Assert.Equal((klatch, rio, true), (stage.myPlayer, stage.opPlayer, klatch.Node.Active));
        Assert.Equal((rio, klatch), (stage.ByRole(CharacterType.Player), stage.ByRole(CharacterType.Opponent)));
    }

    [Fact]
    public void Stages_work_without_an_opponent_and_a_companion()
    {
        var stage = OpenStage(new() { opPlayer = new(), companionPlayer = new(), voiceData = "a chart" });
        Assert.Equal((true, false), (stage.HasVoicePlayer, stage.HasBothVoicePlayer));
        Assert.Equal(["rio"], stage.GetPlayer("").Select(singer => singer.Id));
        stage.SwapCharacter();
        Assert.Empty(stage.GetMyPlayer(""));
        Assert.Equal((true, false), (stage.HasVoicePlayer, stage.HasBothVoicePlayer));
        Run(0.1);
    }

    [Fact]
    public void Missing_backdrops_and_characters_are_replaced_and_logged_once()
    {
        var stage = OpenStage(new() { backdrop = "moon base", opPlayer = new() { character = "../nobody" } });
        Run(0.1);
        Assert.Equal("corvan", stage.opPlayer!.Id);
        Assert.NotEmpty(stage.listTick);
        ExpectErrors(2);
    }

    [Fact]
    public void A_busy_stage_allocates_nothing()
    {
        var stage = OpenStage();
        var clock = NewNode("clock").Add(new BPMTick());
        clock.Follow(240, TempoTimeline.None, () => GameTime.SceneTime);
        clock.AddRange(stage.listTick);
        clock.AddRange(stage.GetPlayer("").Select(singer => singer.Node));
        Sing(60);
        Assert.Equal(0, Allocations.Least(() => Sing(60)));

        void Sing(int frames)
        {
            for (var frame = 0; frame < frames; frame++)
            {
                if (frame % 7 == 0) stage.myPlayer!.Sing(frame % 4);
                if (frame % 40 == 0) stage.opPlayer!.SingLongStart(frame / 40 % 4);
                if (frame % 40 == 30) stage.opPlayer!.SingLongEnd(frame / 40 % 4);
                if (frame % 25 == 0) stage.myPlayer!.MissNote(frame % 4);
                Run();
            }
        }
    }

    [Fact]
    public void Distant_scenery_stays_in_place_when_the_stage_moves()
    {
        var stage = OpenStage();
        var carrier = NewNode("background");
        stage.Node.SetParent(carrier);
        foreach (var (zoom, scale) in new[] { (1f, 1f), (1.5f, 1f), (1f, 2f) })
        {
            carrier.LocalPosition = new(0.5f, 0);
            stage.Node.LocalScale = new(scale);
            stage.Backdrop.UpdateParallax(carrier.LocalPosition, zoom);
            Assert.Equal(0, stage.Node.Child("sky")!.Position.X, 4);
            Assert.Equal(1 / zoom, stage.Node.Child("sky")!.Scale.X, 4);
            Assert.Equal(0.5f, stage.Node.Child("deck")!.Position.X, 4);
            Assert.Equal(-2.8125f, stage.Node.Child("corner-left")!.Position.X, 4);
        }
    }
}
