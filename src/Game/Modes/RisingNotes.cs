using Hitline.Game.Play;
using Hitline.Game.Stages;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Game.Modes;

/// <summary>Story and free play with notes that come from below. In free play each song has a switch for them.</summary>
static class RisingNotes
{
    public static readonly PlayMode Story = new(GameMode.StoryModeNoteUp)
    {
        Button = new("Rising notes", "story-rising", "StoryModeNoteUp", RemoteFeature.NOTE_UP_MODE) { Teaser = "Music notes move from bottom to top." }, ScreenOf = GameMode.StoryMode, Pieces = Pieces,
    };

    public static readonly PlayMode FreePlay = new(GameMode.FreePlayNoteUp) { ScreenOf = GameMode.FreePlay, Pieces = Pieces };

    static RunPieces Pieces() => new() { Layout = new RisingLayout(), Script = new ScriptedStage() };
}

/// <summary>Everything on the water is turned upside down: the hit line lies as far below its edge as it otherwise does above the foot of the screen.</summary>
public class RisingLayout : Layout
{
    protected override int Coming => -1;

    protected override float KeysHeight => Turned(base.KeysHeight);
    protected override float HeightOf(float chosen) => Turned(chosen);

    float Turned(float height) => WaterLine - Measures.HalfHeight - height;
}
