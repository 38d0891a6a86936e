using Hitline.Game.Hud;
using Hitline.Game.Play;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Game.Tests;

/// <summary>A song in its own scene.</summary>
public abstract class RunTest : GameTest
{
    protected GameController Game { get; set; } = null!;
    protected GameUI Ui => (GameUI)Game.gameUI!;

    /// <summary>What is special about the next songs.</summary>
    protected Func<SongChoice, SongChoice> Wish { get; set; } = choice => choice;

    /// <summary>Opens the scene; the count-in goes on.</summary>
    /// <param name="talks">The stage's singers say first what they have to say.</param>
    protected void OpenSong(string song = "tutorial", GameMode mode = GameMode.FreePlay, bool talks = false)
    {
        LevelController.ins.StartGame(mode, song, isTryWeek: false);
        LevelController.ins.Choose(Wish(LevelController.ins.Choice));
        Open(LevelController.GetSceneGameName());
        Game = GameController.THIS!;
        if (!talks) Game.SkipAnimation();
    }

    /// <summary>Opens it and waits until the notes fall.</summary>
    protected void Play(string song = "tutorial", GameMode mode = GameMode.FreePlay)
    {
        OpenSong(song, mode);
        RunUntil(() => Game.isPlaying);
    }

    /// <summary>At most some seconds of the game.</summary>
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
