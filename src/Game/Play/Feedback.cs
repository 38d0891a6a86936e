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

    /// <summary>The object that shows a note on its way; null in modes that show notes differently.</summary>
    public virtual BoxBase? BoxOf(Note note) => null;

    // The targets of the hit line. Modes without lanes have none, so there is nothing to do.

    /// <summary>Moves the targets and keys after the height of the hit line has changed.</summary>
    public virtual void MoveTapArea(float duration) { }

    /// <summary>Shows or hides the targets of all sides. They are hidden while the stage's opening plays.</summary>
    public virtual void ShowTapAreas(bool isShown) { }

    /// <summary>Changes the targets to another atlas; an empty name restores them. The player's own skin has priority.</summary>
    public virtual void ChangeTapArea(string atlas) { }

    /// <summary>Applies the transparency setting to the targets. An opponent played by the game always has dim ones.</summary>
    public virtual void SetTapAreaTransparent() { }

    /// <summary>Animates a pressed target before the press is judged. A hit replaces this; a held note prevents it.</summary>
    public virtual void ShowPress(Side side, float x) { }

    /// <summary>Shows that a press has caught a lucky star.</summary>
    public virtual void ShowStarCaught(Side side, float x) { }
}
