using Hitline.Engine;
using Hitline.Rules.Play;
using Hitline.Rules.Storage;

namespace Hitline.Game.Play;

/// <summary>Lets the player see and hear what the run tells: notes, lanes, singers, the voice track.</summary>
public class Feedback : RunPiece
{
    /// <summary>Targets that let the water shine through, if the player wants it so.</summary>
    const float Transparent = 155 / 255f;

    readonly Dictionary<Note, BoxBase> boxes = new(128);
    readonly GameObjectPool pool = new();
    NoteSkin skin = NoteSkin.Default;
    LaneStrips strips = null!;
    KeyCaps keys = null!;
    Singing singing = null!;

    public TapAreaController TapArea { get; private set; } = null!;

    /// <summary>Holds the objects of all notes.</summary>
    public Node Notes { get; private set; } = null!;

    /// <summary>The object of a note that is on its way.</summary>
    public BoxBase BoxOf(Note note) => boxes[note];

    /// <summary>Builds the play field, with as many note objects as the song ever needs at once.</summary>
    public void Begin()
    {
        var (layout, field) = (Controller.Layout, Controller.Layout.FieldOf(Side.Player));
        skin = NoteSkin.Chosen();
        singing = new(Controller);
        var root = Controller.Node;
        strips = LaneStrips.Build(root, skin, field.LaneX, layout.WaterLine);
        TapArea = TapAreaController.Build(root, skin, field.LaneX);
        TapArea.Node.LocalPosition = new(0, layout.LineY);
        keys = KeyCaps.Build(root, field.LaneX);
        keys.MakeRoom(layout.LineY);
        SetTapAreaTransparent();

        Notes = new Node("notes", root);
        var template = new Node("note");
        template.Add(new BoxBase());
        var seconds = (field.Travel + field.Exit) / Controller.CurrentRun.Lanes.Speed;
        for (var count = Controller.musicController.levelData.GetMaxNoteByTag("", null, seconds); count > 0; count--) pool.AddInstance(template, Notes);
    }

    /// <summary>The hit line has another height now, and its pictures go there.</summary>
    public void MoveTapArea(float duration)
    {
        var height = Controller.Layout.LineY;
        Tweens.Stop(TapArea.Node); // one still under way would take it back
        Tweens.Move(TapArea.Node, new(0, height), duration).InRealTime();
        keys.MakeRoom(height);
    }

    public void SetTapAreaTransparent() => TapArea.UpdateTransparent(SettingController.TapAreaTransparentEnabled ? Transparent : 1);

    public void Show(in Happening happening)
    {
        singing.Show(happening);
        switch (happening.What)
        {
            case What.Appeared:
                var box = pool.Get(grow: true)!.Get<BoxBase>()!;
                box.Show(happening.Note!, skin);
                boxes[happening.Note!] = box;
                break;
            case What.Hit:
                Hit(happening.Note!);
                break;
            case What.HoldEnded:
                EndHold(happening.Note!);
                break;
            case What.WrongTap or What.FreeTap:
                if (happening.Lane >= 0) TapArea.PlayMissAnim(happening.Lane);
                break;
            case What.Gone:
                if (boxes.Remove(happening.Note!, out var gone)) pool.Release(gone.Node, active: false);
                break;
        }
    }

    void Hit(Note note)
    {
        if (note.Side != Side.Player) return;
        if (note.IsLong)
        {
            TapArea.StartLongTouchAnim(note.Lane);
            strips.Light(note.Lane, on: true);
        }
        else TapArea.PlayTouchAnim(note.Lane);
    }

    void EndHold(Note note)
    {
        if (note.Side != Side.Player) return;
        TapArea.EndLongTouchAnim(note.Lane);
        strips.Light(note.Lane, on: false);
    }

    /// <summary>Moves the notes to where they are now.</summary>
    public virtual void Place()
    {
        singing.Follow();
        var (layout, lanes, now) = (Controller.Layout, Controller.CurrentRun.Lanes, Controller.CurrentRun.Now);
        foreach (var (note, box) in boxes)
        {
            // A held note flows into the line; what is let go of it drifts on
            var from = note.State switch
            {
                NoteState.Held => now,
                NoteState.Played when note.IsLong => note.Start + (note.End - note.Start) * note.HeldLength / note.Size,
                _ => note.Start,
            };
            var at = layout.PlaceOf(note.Side, note.Lane, (float)((from - now) * lanes.Speed));
            box.Place(at, (float)((note.End - from) * lanes.Speed), layout.WaterLine - at.Y, layout.Coming, Controller.GetSpeedRate(), Controller.CurrentRun.Shows(note));
        }
    }
}
