using System.Numerics;
using Hitline.Game.Play;
using Hitline.Game.Stages;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;

namespace Hitline.Game.Modes;

/// <summary>Free play with notes that come from below.</summary>
static class RisingNotes
{
    public static readonly PlayMode Mode = new(GameMode.FreePlayNoteUp) { Pieces = () => new() { Layout = new RisingLayout(), Script = new ScriptedStage() } };
}

/// <summary>Everything on the water is turned upside down: the hit line lies as far below its edge as it otherwise does above the foot of the screen.</summary>
public class RisingLayout : Layout
{
    public override int Coming => -1;
    public override float KeysY => Turned(base.KeysY);
    public override Vector2 Words => new(0, -3);

    protected override float HeightOf(float chosen) => Turned(chosen);

    float Turned(float height) => WaterLine - Measures.HalfHeight - height;
}
