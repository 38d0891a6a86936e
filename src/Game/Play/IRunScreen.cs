using Hitline.Engine;

namespace Hitline.Game.Play;

/// <summary>What lies over a run, as the run calls it.</summary>
public interface IRunScreen
{
    /// <summary>A scene of the stage plays: only it is seen, and it can be skipped.</summary>
    void StartAnimation();

    void EndAnimation();

    /// <summary>Shows what cost the last health, then calls back.</summary>
    void PreGameOver(Action onFinish);

    /// <param name="animator">The stage's own picture of a loss, if it has one.</param>
    void ShowGameOverScreen(Animator? animator);

    /// <summary>Offers to go on.</summary>
    void ShowReplayScreen();
}
