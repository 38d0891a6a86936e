using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Songs;

namespace Hitline.Game.Characters;

/// <summary>What a camera of a run shows of the world, by the shape of the screen.</summary>
/// <param name="Middle">Height of its middle.</param>
/// <param name="HalfHeight">From there to its upper edge.</param>
public readonly record struct View(float Middle, float HalfHeight)
{
    /// <summary>Singers are a little smaller on a wide screen, to fit under the bars.</summary>
    public const float WideSize = 0.9f;

    static readonly View upright = new(0, Measures.HalfHeight);

    public static View Stage => Screen.Landscape ? new(Measures.WideMiddle, Measures.WideHalfHeight) : upright;

    /// <summary>Lanes and notes, which are smaller on a wide screen. The water's edge lies where it does in <see cref="Stage"/>.</summary>
    public static View Field => Screen.Landscape ? new(0.32f, 4.45f) : upright;

    /// <summary>On a wide screen the player's lanes lie on the right, and so the stage is mirrored. Who sings the opponent's part has a singer there anyway.</summary>
    public static bool MirrorsStage => Screen.Landscape && !LevelController.ins.Choice.isSwapCharacter;

    public float Bottom => Middle - HalfHeight;

    public Camera Film(Node scene, string name, Camera camera)
    {
        camera.Size = HalfHeight;
        return new Node(name, scene) { LocalPosition = new(0, Middle) }.Add(camera);
    }
}
