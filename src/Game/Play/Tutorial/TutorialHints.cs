using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Story;
using Hitline.Game.UI;

namespace Hitline.Game.Play;

/// <summary>The hints of the lesson: marks at the hit line, and dialogs in which Bombo explains what is new.</summary>
static class TutorialHints
{
    public const string Hand = "tutorial-hand", Warning = "tutorial-warning", Shade = "tutorial-shade",
        Caption = "tutorial-caption", OpponentNote = "tutorial-opponent-note", LongNote = "tutorial-long-note",
        WrongTap = "tutorial-wrong-tap";

    const float UnderSingers = 896, NotesAboveLine = 380, TargetHeight = 92;

    public static void Register()
    {
        Resources.Register(Hand, BuildHand);
        Resources.Register(Warning, BuildWarning);
        Resources.Register(Caption,
            hint => DialogBox.BuildRemark(hint, "Press a lane when its note reaches the hit line.", Cast.DefaultCompanion));
        Resources.Register(Shade, HintShade.Build);
        foreach (var name in new[] { OpponentNote, LongNote, WrongTap })
            Resources.Register(name, hint => DialogBox.Build(hint, name, Cast.DefaultCompanion));
        Resources.Register(Ending.TutorialWon, canvas => BuildEnd(canvas, "tutorial-won"));
        Resources.Register(Ending.TutorialLost, canvas => BuildEnd(canvas, "tutorial-lost"));
        Resources.Register(Ending.LatencyHelp, canvas => RecommendAdjustLatencyDialog.Build(BuildEnd(canvas, "late-sound")));
    }

    /// <summary>Builds a pointing hand with a key cap, which is needed if the lane has no room for its own.</summary>
    static void BuildHand(Node mark)
    {
        var run = Atlas.Get("run");
        mark.Box("ring").Sized(272, 272).Center().Add(new Image { Sprite = run["hint-ring"] });
        var key = mark.Box("key").Sized(72, 80).Center(0, -190);
        key.Add(new Image { Sprite = run["key"] });
        key.Text("letter", 34, Theme.Cream, Align.Center, Theme.Title).Node.Stretch(bottom: 12);
        var hand = mark.Picture("hand", run["hand"]).Node.Center(46, -49);
        hand.MakeArea().Pivot = run["hand"].Pivot;
        hand.Add<PulseMotion>();
    }

    /// <summary>
    /// Places a dialog between the singers and the notes that are about to reach the hit line, with its tip pointing to their
    /// lane. If the hit line is high, there is only room for the dialog below it, close enough to leave the key caps visible.
    /// </summary>
    /// <param name="lane">Centre of the lane, in pixels from the left; null for no tip.</param>
    /// <param name="line">Height of the hit line, in pixels from the bottom of the screen.</param>
    public static void Settle(Node box, float? lane, float line)
    {
        var isAbove = HasRoomAbove(line);
        box.Top(isAbove ? UnderSingers : Screen.Height - line + TargetHeight);
        var tip = box.Child("tip")!;
        tip.Active = isAbove && lane is not null;
        tip.Position = tip.Position with { X = (lane - tip.Area!.Size.X / 2) ?? 0 };
    }

    /// <summary>Whether a dialog fits above the hit line.</summary>
    /// <param name="line">Height of the hit line, in pixels from the bottom of the screen.</param>
    public static bool HasRoomAbove(float line) => Screen.Height - line > UnderSingers + DialogBox.Height + NotesAboveLine;

    static void BuildWarning(Node mark)
    {
        mark.Picture("sign", Atlas.Get("run")["warning"]).Node.Center();
        mark.Add<PulseMotion>();
    }

    /// <summary>Builds a dialog that is shown over a run that has ended.</summary>
    static Node BuildEnd(Node canvas, string dialogue)
    {
        canvas.Add(new Canvas { Order = PanelOrders.LessonEnd });
        canvas.Plate("shade", "", Theme.River.Fade(0.74f), blocks: true).Stretch();
        canvas.Add(new BackKey());
        var box = canvas.Box("box");
        DialogBox.Build(box, dialogue, Cast.DefaultCompanion);
        return box;
    }
}

/// <summary>Swells and shrinks to catch the eye.</summary>
sealed class PulseMotion : Component
{
    const float Size = 0.88f, Seconds = 0.35f;

    protected override void OnShow()
    {
        Node.LocalScale = new(1);
        Tweens.Scale(Node, Size, Seconds).With(Ease.InOutSine).Loop(backAndForth: true);
    }

    protected override void OnHide() => Tweens.Stop(Node);
}
