using Hitline.Engine;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>Lets the player see and hear what the run tells: notes, lanes, singers, the voice track.</summary>
public class Feedback : RunPiece
{
    readonly Dictionary<Note, BoxBase> boxes = new(64);
    readonly GameObjectPool pool = new();

    /// <summary>The object of a note that is on its way.</summary>
    public BoxBase BoxOf(Note note) => boxes[note];

    public virtual void Begin()
    {
        var template = new Node("note");
        template.Add(new BoxBase { Order = Orders.Notes });
        pool.AddInstance(template, Controller.Node);
    }

    public virtual void Show(in Happening happening)
    {
        switch (happening.What)
        {
            case What.Appeared:
                var box = pool.Get(grow: true)!.Get<BoxBase>()!;
                box.Show(happening.Note!);
                boxes[happening.Note!] = box;
                break;
            case What.Gone:
                if (boxes.Remove(happening.Note!, out var gone)) pool.Release(gone.Node, active: false);
                break;
        }
    }

    /// <summary>Moves the notes to where they are now.</summary>
    public virtual void Place()
    {
        var lanes = Controller.CurrentRun.Lanes;
        foreach (var (note, box) in boxes)
            box.Node.LocalPosition = Controller.Layout.PlaceOf(note.Side, note.Lane, (float)lanes.Distance(note, Controller.CurrentRun.Now));
    }
}
