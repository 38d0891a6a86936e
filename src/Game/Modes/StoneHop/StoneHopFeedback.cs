using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Play;

namespace Hitline.Game.Modes;

/// <summary>Shows the road with its ball, and lets the singers follow it.</summary>
sealed class StoneHopFeedback : Feedback
{
    /// <summary>Close together, as they push by steps and don't stand for places on the road.</summary>
    static readonly float[] keyX = [-1.35f, -0.4f, 0.4f, 1.35f];
    static readonly string[] steps = ["<<", "<", ">", ">>"];

    StoneHopView view = null!;

    public override void Begin()
    {
        Field = new Node("field", Controller.Node); // the road stays when it is hidden
        view = new Node("road", Controller.Node).Add(new StoneHopView
        {
            Playing = Controller.CurrentRun, Skin = NoteSkin.Chosen(Controller.Setup.Stage), Beat = Controller.musicController.levelData.TimePerBeat,
        });
        view.StarTaken += () => Controller.StageCamera.ScreenShakePosition("0.3,0.06", "0.3,0.06");
        var keys = KeyCaps.Build(Field, keyX, Controller.Layout.KeysOf(Side.Player), steps);
        keys.Node.Active = false; // the button that starts the ball lies there
        Controller.CountInBegins += () => keys.Follow(Controller.Layout.KeysY, isShown: true);
        SpectrumBars.Place(Controller.mapData.Node, Controller.musicController.musicPlayer.GetAudioSource);
    }

    public override void Show(in Happening happening)
    {
        // The camera is there before the other one comes in
        if (happening.What == What.AtLine) Singing.Show(happening with { Note = ((StoneHopCourse)Controller.CurrentRun.Course).Coming ?? happening.Note });
        else if (happening is { What: What.Missed, Note: { } note }) Singing.Miss(happening.Side, happening.Lane, note.Data.note_tag);
        else Singing.Show(happening);
        view.Show(happening);
    }

    public override void Place()
    {
    }
}
