using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Play;
using Hitline.Game.Story;
using Hitline.Game.UI;
using Hitline.Rules.Config;

namespace Hitline.Game.Tests;

public sealed class StageAnimationTests : RunTest
{
    /// <summary>Makes hidden objects whose animations last a second each. Those that are needed can't be skipped.</summary>
    List<Node> Make(int count, params int[] needed) =>
        [.. Enumerable.Range(0, count).Select(number =>
        {
            var node = new Node($"{number}", Game.background) { Active = false };
            node.Add(new Animator { StateMachine = new([new("show", new("show", 1, false))], []) });
            if (needed.Contains(number)) node.Add(new InGameAnimationControl { canIgnore = false });
            return node;
        })];

    static string Shown(List<Node> animations) =>
        string.Join(' ', animations.Where(node => node.Active).Select(node => node.Name));

    [Fact]
    public void End_animations_play_before_the_result_and_can_be_skipped_unless_marked_otherwise()
    {
        Play();
        var end = Make(4, needed: 2);
        Game.mapData.listEndAnimation.AddRange(end);
        Game.Ending.EndSong();
        Assert.Equal(("0", true, false), (Shown(end), Ui.gButtonSkip.Active, Ui.healthBar.Node.Active));
        Run(1.1);
        Assert.Equal("1", Shown(end));
        Tap(Ui.gButtonSkip);
        Assert.Equal("2", Shown(end));
        Tap(Ui.gButtonSkip); // this one can't be skipped
        Assert.Equal("2", Shown(end));
        Run(1.1);
        Assert.Equal(("3", "Game"), (Shown(end), Scenes.Active));
        Tap(Ui.gButtonSkip);
        Run(0.5);
        Assert.Equal(SceneNames.SCENE_GAME_RESULT, Scenes.Active);
    }

    [Fact]
    public void A_stage_animation_with_a_dialog_ends_when_the_dialog_ends()
    {
        OpenSong();
        var box = Resources.Find<Node>("maps/TutorialWinDialogCanvas")!.Copy(Game.background);
        box.Active = false;
        var isOver = false;
        Game.StageAnimations.Play([box], "", () => isOver = true);
        Run(0.5);
        var dialog = box.Find<Dialog>()!;
        Assert.False(isOver);
        for (var i = 0; i < 10 && !isOver; i++, Run(0.5)) dialog.OnSkip();
        Assert.True(isOver);
    }

    [Theory]
    [InlineData(GameMode.StoryMode, false, true)]
    [InlineData(GameMode.StoryMode, true, false)]
    [InlineData(GameMode.FreePlay, false, false)]
    public void Singers_talk_only_before_the_first_try_of_a_story_song(GameMode mode, bool isAnotherTry, bool talk)
    {
        AdjustChoice = choice => choice with { IsRetry = isAnotherTry };
        OpenSong("heavy-lid", mode, talks: true);
        Run(0.5);
        Press(Key.Escape);
        Tap(Button("Settings"));
        Press(Key.Escape);
        Press(Key.Escape);
        Assert.Equal((talk, !talk), (Game.StageAnimations.IsPlaying, Ui.healthBar.Node.Active));
    }

    [Theory]
    [InlineData(GameMode.FreePlay, 1)]
    [InlineData(GameMode.FreePlayLandscape, 2)]
    [InlineData(GameMode.TwoRumbler, 2)]
    public void The_song_starts_only_after_the_stage_animations_have_ended(GameMode mode, int sides)
    {
        OpenSong("pay-the-crow", mode);
        Assert.Equal(sides, Scenes.FindAll<TapAreaController>().Count());
        Game.StageAnimations.Play(Make(2), "", Game.startGame);
        Game.startGame();
        Assert.False(Game.Clock.IsCountingIn && Game.StageAnimations.IsPlaying);
        Assert.Empty(Scenes.FindAll<TapAreaController>());
        Run(1.5);
        Assert.True(Game.StageAnimations.IsPlaying);
        RunUntil(() => Game.isPlaying, 5);
        Assert.True(Ui.healthBar.Node.Active && TapArea.Node.Active && !Ui.gButtonSkip.Active);
        Run(0.6);
        Assert.Equal(sides,
            Scenes.FindAll<TapAreaController>().Count(area => Math.Abs(area.Node.Position.Y) < View.Field.HalfHeight));
    }

    [Fact]
    public void The_closing_film_plays_after_the_dialog_of_the_last_story_song()
    {
        Play("last-lantern", GameMode.StoryMode);
        Game.Ending.EndSong();
        var film = Scenes.Root.Find<FilmScreen>(withHidden: true)!;
        var talk = Game.mapData.listEndAnimation[0];
        for (var i = 0; i < 20 && talk.Active; i++, Run(0.5)) talk.Find<Dialog>()!.OnSkip();
        Assert.True(film.IsActive);
        Run(12);
        Assert.True(film.IsActive);
        RunUntil(() => Scenes.Active == SceneNames.SCENE_GAME_RESULT, 5);
    }

    [Fact]
    public void A_missing_film_is_skipped()
    {
        Play();
        var canvas = Scenes.Root.Canvas("film");
        canvas.Active = false;
        canvas.Add(new FilmScreen(canvas, Game.SkipAnimation) { Name = "nowhere" });
        var isOver = false;
        Game.StageAnimations.Play([canvas], "", () => isOver = true);
        Run(0.1);
        Assert.Equal((true, false), (isOver, canvas.Active));
        ExpectErrors(1);
    }
}
