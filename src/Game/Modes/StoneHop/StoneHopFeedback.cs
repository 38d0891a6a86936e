using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Play;

namespace Hitline.Game.Modes;

/// <summary>Shows the road with its ball, and lets the singers follow the run.</summary>
sealed class StoneHopFeedback : Feedback
{
    /// <summary>
    /// Positions of the key labels. They are close together, as the keys move the ball by steps and don't stand for lanes.
    /// </summary>
    static readonly float[] keyX = [-1.35f, -0.4f, 0.4f, 1.35f];
    static readonly string[] steps = ["<<", "<", ">", ">>"];

    StoneHopView view = null!;

    public override void Begin()
    {
        base.Begin();
        // Beside the field, so that the road stays visible when the field is hidden
        view = new Node("road", Controller.Node).Add(new StoneHopView
        {
            CurrentRun = Controller.CurrentRun,
            Skin = NoteSkin.Chosen(Controller.Setup.Stage),
            Beat = Controller.musicController.levelData.TimePerBeat,
        });
        view.StarTaken += () => Controller.StageCamera.ScreenShakePosition("0.3,0.06", "0.3,0.06");
        var keys = KeyCaps.Build(Field, keyX, Controller.Layout.KeysOf(Side.Player), steps);
        keys.Node.Active = false; // the start button is shown there until the song begins
        Controller.CountInStarted += () => keys.Follow(Controller.Layout.KeysY, isShown: true);
        SpectrumBars.Build(Controller.mapData.Node, Controller.musicController.musicPlayer.GetAudioSource);
    }

    public override void Show(in RunEvent runEvent)
    {
        if (runEvent.Type == RunEventType.AtLine)
        {
            // The camera turns to the singer of the next note in advance
            var next = ((StoneHopCourse)Controller.CurrentRun.Course).NextNote;
            base.Show(runEvent with { Note = next ?? runEvent.Note });
        }
        else if (runEvent is { Type: RunEventType.Missed, Note: { } note })
            Singers.Miss(runEvent.Side, runEvent.Lane, note.Data.note_tag);
        else base.Show(runEvent);
        view.Show(runEvent);
    }
}
