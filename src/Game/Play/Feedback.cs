using Hitline.Engine;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>Shows and plays what happens in the run. This base class has the singers; subclasses add the notes.</summary>
public abstract class Feedback : RunPiece
{
    protected SingerController Singers => field ??= new(Controller);

    /// <summary>Parent node of everything that makes way for animations of the stage and for the screens after the run.</summary>
    public Node Field { get; private set; } = null!;

    /// <summary>Builds everything that shows the run, which has been created by then.</summary>
    public virtual void Begin() => Field = new("field", Controller.Node);

    public virtual void Show(in RunEvent runEvent) => Singers.Show(runEvent);

    /// <summary>Moves the notes to their current positions.</summary>
    public virtual void UpdateNotes() { }
}
