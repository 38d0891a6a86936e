using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.UI;

namespace Hitline.Game.Debug;

/// <summary>
/// For developers: every character, and each of its poses by a button or its key, at any tempo. Until something is
/// pressed the poses come by themselves, one every two beats.
/// </summary>
static class CastScene
{
    public static readonly string[] Everyone = ["rio", "corvan", "mosslin", "vesper", "klatch", "bombo"];

    public static void Build(Node scene)
    {
        new Node("camera", scene).Add(new Camera { IsMain = true });
        new Node("ground", scene).Add(new SpriteView { Sprite = Sprite.Plain, Size = new(20, 20), Color = Look.Dusk, Order = -1 });
        var clock = new Node("clock", scene).Add(new BPMTick { bpm = 120 });
        var poses = clock.Node.Add(new PoseKeys { Clock = clock });
        for (var i = 0; i < Everyone.Length; i++)
        {
            var character = Cast.Build(Everyone[i]).Get<Character>()!;
            character.Node.LocalPosition = new(i % 2 == 0 ? -1.4f : 1.4f, 2.5f - i / 2 * 2.7f);
            character.Node.SetParent(scene, keepWorldPlace: false);
            poses.Characters.Add(character);
        }

        var panel = scene.Canvas("controls").Plate("panel", "panel").BottomBar(290, up: 20, margin: 20);
        var rows = panel.Box("rows").TopBar(0, 20, 24).Column(gap: 8, cells: 5, between: 8);
        for (var i = 0; i < PoseKeys.Poses.Length; i++)
        {
            var pose = i;
            rows.Button(PoseKeys.Poses[i].Name, "sand", 30, () => poses.Show(pose)).Node.Tall(74);
        }
        rows.Button("Slower", "sand", 30, () => clock.bpm = Math.Max(20, clock.bpm - 20)).Node.Tall(74);
        rows.Button("Faster", "sand", 30, () => clock.bpm += 20).Node.Tall(74);
        var tempo = rows.Line("tempo", 36, Look.Ink, Align.Center);
        poses.Tempo = tempo;
    }
}

/// <summary>Makes all characters of the scene take the same pose.</summary>
sealed class PoseKeys : Component, ITickable
{
    const int BeatsPerPose = 2;

    public static readonly (string Name, Key Key, Action<Character> Take)[] Poses =
    [
        ("Beat", Key.Space, character => character.Idle(0)),
        ("Left", Key.D, character => character.Sing(0)),
        ("Down", Key.F, character => character.Sing(1)),
        ("Up", Key.J, character => character.Sing(2)),
        ("Right", Key.K, character => character.Sing(3)),
        ("Hold left", Key.E, character => character.SingLongStart(0)),
        ("Hold down", Key.R, character => character.SingLongStart(1)),
        ("Hold up", Key.U, character => character.SingLongStart(2)),
        ("Hold right", Key.I, character => character.SingLongStart(3)),
        ("Miss", Key.M, character => character.MissNote(0)),
    ];

    bool isPressed;
    int beats;

    public required BPMTick Clock { get; init; }
    public Label? Tempo { get; set; }
    public List<Character> Characters { get; } = [];

    protected override void OnStart()
    {
        Clock.AddRange(Characters.Select(character => character.Node));
        Clock.Add(Node);
    }

    protected override void OnFrame()
    {
        Tempo!.Text = Clock.bpm.ToString(CultureInfo.InvariantCulture);
        for (var i = 0; i < Poses.Length; i++)
            if (Controls.WentDown(Poses[i].Key)) Show(i);
    }

    public void Tick(int bpm)
    {
        if (!isPressed && beats % BeatsPerPose == 0) Take(beats / BeatsPerPose % Poses.Length);
        beats++;
    }

    public void Show(int pose)
    {
        isPressed = true;
        Take(pose);
    }

    void Take(int pose)
    {
        foreach (var character in Characters) Poses[pose].Take(character);
    }
}
