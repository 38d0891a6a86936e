using Hitline.Engine;

namespace Hitline.Game.Play;

/// <summary>What a run needs from the screen that lies over it.</summary>
public interface IRunScreen
{
    /// <summary>Hides everything but the stage while a cutscene plays, and offers to skip it.</summary>
    void StartAnimation();

    void EndAnimation();

    /// <summary>Shows what cost the last of the health, then calls back.</summary>
    void PreGameOver(Action onFinish);

    /// <param name="animator">The stage's own game-over animation; null for the usual one.</param>
    void ShowGameOverScreen(Animator? animator);

    /// <summary>Offers to continue after a loss.</summary>
    void ShowReplayScreen();
}
