using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.Songs;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Game.Tests;

public sealed class EventTests : StartTest
{
    /// <summary>Awards are switched off, as on a busy machine their notices could cover a button.</summary>
    const string Fair = "lantern-fair", Undisturbed = """{ "IGTSGIFT": 0, "ADVERTS_REMOVED": 1, "ISRAE": 0 }""";

    static LevelController Level => LevelController.ins;

    [Fact]
    public void Event_progress_is_kept_after_a_restart_and_each_gift_is_given_once()
    {
        Start(Undisturbed, Hub);
        Level.gameDifficultMode = Difficulty.easy;
        Run(0.5);
        Press("Lantern Fair", Fair);
        Press("Play", SceneNames.SCENE_GAME);
        Assert.Equal(("pay-the-crow", Difficulty.normal), (Level.GetCurrentSong()!.id, Level.Choice.gameDifficultMode));
        Assert.Equal(Difficulty.easy, Level.gameDifficultMode); // the player's own choice for other songs
        GameController.THIS!.Ending.GoToResultScreen(RunResult.LOSE);
        Run(8);
        Assert.Null(Scenes.Root.Find<SelectMode>()); // each night has a fixed difficulty
        Press("Play again", SceneNames.SCENE_GAME);
        WinNight();
        Assert.False(IsUnlocked(SelectedCosmetics.Instance.notes, "notes-reef"));

        Start(Undisturbed, Fair);
        Run(0.5);
        Claim();
        Assert.True(IsUnlocked(SelectedCosmetics.Instance.notes, "notes-reef"));
        Assert.True(IsUnlocked(SelectedCharacterResource.Instance.companions, "lumo"));
        Assert.False(IsUnlocked(SelectedCharacterResource.Instance.players, "vesper"));
        Press("Play", SceneNames.SCENE_GAME);
        Assert.Equal(("wingbeat", Difficulty.hard), (Level.GetCurrentSong()!.id, Level.Choice.gameDifficultMode));
        WinNight();
        Claim();
        Assert.True(IsUnlocked(SelectedCharacterResource.Instance.players, "vesper"));
        Assert.True(IsUnlocked(SelectedCharacterResource.Instance.opponents, "reflection"));

        Press("Play", SceneNames.SCENE_GAME); // starts again with the first night, this time without gifts
        Assert.Equal("pay-the-crow", Level.GetCurrentSong()!.id);
        WinNight();
        Press("back", Hub);
        Assert.Equal((GameMode.StoryMode, ""), (Level.gameMode, Level.eventId));
    }

    void Claim()
    {
        Tap(Button("Claim"));
        Tap(Button("Claim"));
        Run(1);
        Press(Key.Escape); // the notice closes by itself
        Assert.Equal(2, Scenes.Root.Children[0].Child("received")!.FindAll<Hitline.Game.Characters.Portrait>().Count());
        Run(3);
        Assert.Equal(Fair, Scenes.Active);
        Assert.True(Button("Play").Active);
    }

    void WinNight()
    {
        GameController.THIS!.Ending.GoToResultScreen(RunResult.WIN);
        Run(8);
        Press("Next song", SceneNames.SCENE_GAME);
        GameController.THIS!.Ending.GoToResultScreen(RunResult.WIN);
        Run(8);
        Press("Continue", Fair);
    }

    void Press(string button, string scene)
    {
        Tap(Button(button));
        Run(1.5);
        Assert.Equal(scene, Scenes.Active);
    }

    static bool IsUnlocked(CharacterResourceCollection kind, string id) => kind.IsUnlocked(new() { id = id });
}
