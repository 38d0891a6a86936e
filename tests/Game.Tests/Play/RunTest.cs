using Hitline.Game.Hud;
using Hitline.Game.Play;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Game.Tests;

/// <summary>Plays songs in their scenes.</summary>
public abstract class RunTest : GameTest
{
    protected GameController Game { get; set; } = null!;
    protected GameUI Ui => (GameUI)Game.gameUI!;
    protected TapAreaController TapArea => Game.LaneFeedback!.TapArea;

    /// <summary>What is special about the next songs.</summary>
    protected Func<SongChoice, SongChoice> AdjustChoice { get; set; } = choice => choice;

    /// <summary>Opens a song's scene, where the count-in begins.</summary>
    /// <param name="talks">Whether the stage's opening dialogue is played; otherwise it is skipped.</param>
    protected void OpenSong(string song = "tutorial", GameMode mode = GameMode.FreePlay, bool talks = false)
    {
        LevelController.ins.StartGame(mode, song, isTryWeek: false);
        LevelController.ins.Choose(AdjustChoice(LevelController.ins.Choice));
        Open(LevelController.GetSceneGameName());
        Game = GameController.THIS!;
        if (!talks) Game.SkipAnimation();
    }

    /// <summary>Opens a song and waits until the notes fall.</summary>
    protected void Play(string song = "tutorial", GameMode mode = GameMode.FreePlay)
    {
        OpenSong(song, mode);
        RunUntil(() => Game.isPlaying);
    }

    /// <summary>Runs the game until something has happened, and fails if that takes longer than the given seconds.</summary>
    protected void RunUntil(Func<bool> happened, double seconds = 60)
    {
        for (var left = seconds; left > 0 && !happened(); left -= 1 / 60.0) Run();
        Assert.True(happened());
    }

    protected void LoseAllHealth()
    {
        Game.CurrentRun.Health.Decrease(1000, 0);
        RunUntil(() => Game.gameState == GameState.GAME_OVER);
    }
}
