using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Songs;

namespace Hitline.Game.Characters;

/// <summary>The part of the world that a camera of a run shows, which depends on the orientation of the screen.</summary>
/// <param name="Middle">Height of the centre, in world units.</param>
/// <param name="HalfHeight">Distance from the centre to the upper edge, in world units.</param>
public readonly record struct View(float Middle, float HalfHeight)
{
    /// <summary>Scale of the singers on a wide screen, where they have to fit under the bars.</summary>
    public const float WideSize = 0.9f;

    static readonly View upright = new(0, Metrics.HalfHeight);

    public static View Stage => Screen.Landscape ? new(Metrics.WideMiddle, Metrics.WideHalfHeight) : upright;

    /// <summary>
    /// The view of lanes and notes, which are smaller on a wide screen. The edge of the water is at the same height as in
    /// <see cref="Stage"/>.
    /// </summary>
    public static View Field => Screen.Landscape ? new(0.32f, 4.45f) : upright;

    /// <summary>
    /// Whether the stage is mirrored, because a wide screen has the player's lanes on the right. It isn't needed if the player
    /// sings the opponent's part, whose singer stands there anyway.
    /// </summary>
    public static bool IsStageMirrored => Screen.Landscape && !LevelController.ins.Choice.isSwapCharacter;

    public float Bottom => Middle - HalfHeight;

    public Camera AddCamera(Node scene, string name, Camera camera)
    {
        camera.Size = HalfHeight;
        return new Node(name, scene) { LocalPosition = new(0, Middle) }.Add(camera);
    }
}
