using Hitline.Rules.Play;
using Hitline.Rules.Stages;

namespace Hitline.Game.Play;

/// <summary>Shows and plays the script of a stage during a song. This base class does nothing.</summary>
public class Script : RunPiece
{
    /// <summary>Builds the scripted objects of the stage and schedules its events in the run.</summary>
    public virtual void Begin()
    {
    }

    /// <summary>Carries out an event of the script.</summary>
    public virtual void HandleEvent(NoteEventItem item)
    {
    }

    /// <summary>Whether a scripted event replaces the usual reaction when the note appears, is touched or is missed.</summary>
    public virtual bool TakesOver(EventTriggerType question, Note note) => false;

    /// <summary>Called for every event of the run, so that the stage can react.</summary>
    public virtual void OnRunEvent(in RunEvent runEvent)
    {
    }

    /// <summary>Called after a developer has jumped to another time of the song.</summary>
    public virtual void Seek()
    {
    }

    /// <summary>Called when the player continues after a loss.</summary>
    public virtual void Revive()
    {
    }
}
