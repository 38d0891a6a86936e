using System.Numerics;
using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Hud;

/// <summary>
/// The screen that tells the player that the run is lost. It is followed by the offer to continue, or has a button that leads to
/// the result.
/// </summary>
public sealed class GameOverController : Component
{
    const float ButtonGrows = 0.5f, CustomAnimationStays = 3, CustomAnimationEnds = 1;

    bool isAnswered;

    public required GameUI ui { get; init; }
    public required Node btnNext { get; init; }
    public required Label cause { get; init; }
    public required GameOverSounds sounds { get; init; }

    /// <summary>The stage's own animation of a loss; null for the default one.</summary>
    public Animator? animator;

    /// <summary>Where the singer starts to move into the spotlight, in screen pixels.</summary>
    public Vector2 charPosStart;

    public static GameOverController Build(Node canvas, GameUI ui)
    {
        var panel = canvas.Box("game over").Stretch();
        GameOverController gameOver = null!;
        var next = panel.Button("Next", "main", 64, () => gameOver.OnClickNextBtn(), "next");
        next.Node.Sized(560, 176).Top(Screen.Landscape ? 560 : 1140, GameOverBackground.PanelOffsetX);
        var cause = panel.Text("cause", 38, Theme.Cream, Align.Center);
        cause.Outline = 6;
        cause.OutlineColor = Theme.Deep;
        cause.Node.Sized(Kit.PanelWidth, 56).Top(Screen.Landscape ? 760 : 1340, GameOverBackground.PanelOffsetX);
        panel.Active = false;
        var sounds = panel.Add<GameOverSounds>();
        gameOver = panel.Add(new GameOverController { ui = ui, btnNext = next.Node, cause = cause, sounds = sounds });
        return gameOver;
    }

    public void OnClickNextBtn()
    {
        if (isAnswered || ui.IsLeaving) return;
        isAnswered = true;
        if (!animator.Exists())
        {
            Close();
            return;
        }
        animator.Set("Confirm");
        Run(TaskUtils.DelayedCall(CustomAnimationEnds, Close));
    }

    protected override void OnShow()
    {
        isAnswered = false;
        if (animator.Exists())
        {
            animator.Node.Active = true;
            var first = animator.StateMachine?.States.FirstOrDefault();
            if (first is not null) animator.Play(first.Name);
            btnNext.LocalScale = Vector2.One;
            // The offer to continue opens automatically
            if (ui.controller.Ending.CanRevive) Run(TaskUtils.DelayedCall(CustomAnimationStays, OnClickNextBtn));
            else ui.GameOverFlow.Background.ShowCause(cause);
            return;
        }
        btnNext.LocalScale = Vector2.Zero;
        sounds.startDeath();
        ui.GameOverFlow.Background.Show(ui.Player, charPosStart, OnSingerArrived);
    }

    void OnSingerArrived()
    {
        if (!IsActive || ui.IsLeaving) return; // an ad may delay the next scene
        sounds.loopDeath();
        if (ui.controller.Ending.CanRevive) Close();
        else Tweens.Scale(btnNext, 1, ButtonGrows).With(Ease.OutBack);
    }

    void Close()
    {
        Node.Active = false;
        ui.controller.CheckAndShowRevivalPopup();
        if (animator.Exists()) animator.Node.Active = false;
    }
}
