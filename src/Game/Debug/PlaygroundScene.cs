using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;

namespace Hitline.Game.Debug;

/// <summary>
/// A developer scene for parts that no mode uses yet: a joystick that moves a drummer, and the choice of weapons.
/// </summary>
static class PlaygroundScene
{
    static readonly Vector2 low = new(-2.4f, -1.4f), high = new(2.4f, 3.2f);

    public static void Build(Node scene)
    {
        new Node("camera", scene).Add(new Camera { IsMain = true });
        Pond("water", Vector2.Zero, new(20, 20), Theme.River, -2);
        Pond("pond", (low + high) / 2 + new Vector2(0, 0.3f), high - low + new Vector2(0.6f, 1.2f), Theme.Dusk, -1);
        var drummer = Cast.Build(Cast.DefaultCompanion);
        drummer.SetParent(scene, keepWorldTransform: false);

        var screen = scene.Canvas("screen");
        var stick = Joystick.Build(screen);
        stick.Node.Bottom(120);
        scene.Add(new PlayerMoveController { inputControl = stick, target = drummer, low = low, high = high });
        screen.Button("Weapons", "dusk", 38, WeaponSelect.Build(scene).Open, "shooting").Node.Sized(420, 120).Top(40);
        CommonPopup.Build(scene);

        void Pond(string name, Vector2 middle, Vector2 size, Color color, int order)
        {
            var pond = new Node(name, scene) { LocalPosition = middle };
            pond.Add(new SpriteView { Sprite = Sprite.White, Size = size, Color = color, Order = order });
        }
    }
}
