using Hitline.Rules.Play;
using Hitline.Rules.Stages;

namespace Hitline.Game.Play;

/// <summary>What is seen and heard of a stage's script while a song runs. Here nothing.</summary>
public class Script : RunPiece
{
    /// <summary>Builds what the stage has, and sets its events into the run.</summary>
    public virtual void Begin()
    {
    }

    /// <summary>Lets an event happen.</summary>
    public virtual void HandleEvent(NoteEventItem item)
    {
    }

    /// <summary>Whether an event takes the note's appearing, touch or miss upon itself.</summary>
    public virtual bool TakesOver(EventTriggerType question, Note note) => false;

    /// <summary>The run tells; the stage may answer.</summary>
    public virtual void Hear(in Happening happening)
    {
    }

    /// <summary>The song goes on at another time, as developers may want it to.</summary>
    public virtual void Seek()
    {
    }

    /// <summary>The player goes on after a loss.</summary>
    public virtual void Revive()
    {
    }
}
