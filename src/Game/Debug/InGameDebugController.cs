using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Debug;

/// <summary>Debug buttons that save time by changing the running song, its mode or its singers.</summary>
sealed class InGameDebugController(GameController run)
{
    const int SkippedSeconds = 10;

    public static void Build(Node panel, GameController run)
    {
        var tools = new InGameDebugController(run);
        var cells = panel.Box("buttons").Column(gap: 10, cells: 4, cellGap: 10);
        Button("Free play", () => tools.Restart(GameMode.FreePlay));
        Button("Rising notes", () => tools.Restart(GameMode.FreePlayNoteUp));
        Button("Landscape", () => tools.Restart(GameMode.FreePlayLandscape));
        Button("Shooting", () => tools.Restart(GameMode.FreePlayShottingGame));
        Button("Two players", () => tools.Restart(GameMode.TwoRumbler));
        Button($"+{SkippedSeconds} s", () => tools.WhilePlaying(() => run.SkipTime(SkippedSeconds)));
        Button("End song", () => tools.WhilePlaying(() => run.CurrentRun.Finish(lost: false)));
        Button("Swap sides", DebugSwapCharacter);
        Button("Other singers", tools.DebugChangeCharacter);
        Button("Own singers", tools.ResetCharacters);

        var field = SearchField.Add(cells, "No.", _ => { }, "song");
        field.DigitsOnly = true;
        field.MaxLetters = 4;
        field.Submitted = tools.DebugNextGame;
        Button("Go to song", () => tools.DebugNextGame(field.Text));

        void Button(string name, Action click) => cells.Button(name, "sand", 28, click).Node.Tall(76);
    }

    void WhilePlaying(Action act)
    {
        if (run.isPlaying) act();
    }

    void Restart(GameMode mode)
    {
        if (run.isStartLoading) return;
        LevelController.ins.StartGame(mode, run.Setup.Song.id, isTryWeek: false);
        Reload(run);
    }

    static void Reload(GameController run)
    {
        run.PauseGame();
        run.LoadScene(LevelController.GetSceneGameName());
    }

    /// <summary>Changes to the song with the given index in the mode's list, which wraps around at its end.</summary>
    void DebugNextGame(string number)
    {
        if (!int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var index) || run.isStartLoading) return;
        var level = LevelController.ins;
        run.PauseGame();
        if (level.GetSongByIndex(index) is not { } song)
        {
            run.GoToHome();
            return;
        }
        if (level.CanUnlockSong()) PlayerDataStore.SetSongUnlocked(level.gameMode, song.id);
        run.Run(level.IsStoryMode()
            ? run.PlayStorySongTask(level.Choice.Next(song))
            : run.PlaySongTask(level.Choice.Next(song), changeScene: true));
    }

    /// <summary>Swaps the roles of player and opponent, and restarts the song.</summary>
    public static void DebugSwapCharacter()
    {
        var choice = LevelController.ins.Choice;
        LevelController.ins.Choose(choice with { isSwapCharacter = !choice.isSwapCharacter });
        if (GameController.THIS is { } run) Reload(run);
    }

    void DebugChangeCharacter()
    {
        var next = SelectedCharacterResource.Instance.players.IndexInUse + 1;
        foreach (var kind in SelectedCharacterResource.Instance.All) kind.Pick(next);
        Reload(run);
    }

    void ResetCharacters()
    {
        foreach (var kind in SelectedCharacterResource.Instance.All) kind.UseDefault();
        Reload(run);
    }
}
