using Hitline.Game.Play;
using Hitline.Game.Stages;
using Hitline.Rules.Config;

namespace Hitline.Game.Modes;

/// <summary>Story and free play with notes that come from below. In free play, each song has a switch for this.</summary>
static class RisingNotes
{
    public static readonly PlayMode Story = new(GameMode.StoryModeNoteUp)
    {
        Button = new("Rising notes", "story-rising", "StoryModeNoteUp", RemoteFeature.NOTE_UP_MODE)
        {
            Teaser = "Music notes move from bottom to top.",
        },
        ScreenOwner = GameMode.StoryMode,
        Pieces = Pieces,
    };

    public static readonly PlayMode FreePlay = new(GameMode.FreePlayNoteUp) { ScreenOwner = GameMode.FreePlay, Pieces = Pieces };

    static RunPieces Pieces() => new() { Layout = new Layout { HasRisingNotes = true }, Script = new ScriptedStage() };
}
