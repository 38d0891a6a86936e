using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.UI;

namespace Hitline.Game.Debug;

/// <summary>
/// A developer scene that shows every character in any pose, chosen by button, key or name, at any tempo. Until something is
/// pressed, the pose changes automatically every two beats.
/// </summary>
static class CastScene
{
    /// <summary>Size of the area that the characters share, and the width that one needs at full scale, in world units.</summary>
    const float Width = 5.6f, Height = 7.6f, CharacterWidth = 2.75f;

    public static List<string> AllCharacters =>
        [.. Folder.Content.List("cast", ".puppet.json").Select(file => Path.GetFileName(file).Split('.')[0])];

    public static void Build(Node scene)
    {
        new Node("camera", scene).Add(new Camera { IsMain = true });
        new Node("ground", scene).Add(new SpriteView
        {
            Sprite = Sprite.White, Size = new(20, 20), Color = Theme.Dusk, Order = -1,
        });
        var clock = new Node("clock", scene).Add(new BPMTick { bpm = 120 });
        var poses = clock.Node.Add(new PoseKeys { Clock = clock });
        var characters = AllCharacters;
        var columns = 2;
        while ((characters.Count + columns - 1) / columns * Width / columns > Height) columns++;
        var room = Width / columns;
        for (var i = 0; i < characters.Count; i++)
        {
            var x = (i % columns - (columns - 1) / 2f) * room;
            var y = 5 - (i / columns + 1) * room;
            var scale = Math.Min(1, room / CharacterWidth);
            var holder = new Node(characters[i], scene) { LocalPosition = new(x, y), LocalScale = new(scale) };
            var character = Cast.Build(characters[i]).Get<Character>()!;
            character.Node.SetParent(holder, keepWorldTransform: false);
            poses.Characters.Add(character);
        }

        var panel = scene.Canvas("controls").Plate("panel", "panel").BottomBar(384, up: 20, margin: 20);
        var rows = panel.Box("rows").TopBar(0, down: 20, margin: 24).Column(gap: 8, cells: 5, cellGap: 8);
        for (var i = 0; i < PoseKeys.Poses.Length; i++)
        {
            var pose = i;
            Button(PoseKeys.Poses[i].Name, () => poses.ShowBriefly(pose));
        }
        Button("Slower", () => clock.bpm = Math.Max(20, clock.bpm - 20));
        Button("Faster", () => clock.bpm += 20);
        var tempo = rows.Text("tempo", TextSize.Medium, Theme.Ink, Align.Center);
        poses.Tempo = tempo;
        var field = SearchField.Add(panel, "Name of a pose", _ => { }, "edit");
        field.Node.BottomBar(80, up: 24, margin: 24);
        field.Submitted = poses.ShowNamed;

        void Button(string name, Action click) => rows.Button(name, "sand", 30, click).Node.Tall(74);
    }
}

/// <summary>Makes all characters of the scene take the same pose.</summary>
sealed class PoseKeys : Component, ITickable
{
    const int BeatsPerPose = 2;

    public static readonly (string Name, Key Key, Action<Character> Take, Action<Character>? Release)[] Poses =
    [
        ("Beat", Key.Space, character => character.Idle(0), null),
        ("Left", Key.D, character => character.Sing(0), null),
        ("Down", Key.F, character => character.Sing(1), null),
        ("Up", Key.J, character => character.Sing(2), null),
        ("Right", Key.K, character => character.Sing(3), null),
        ("Hold left", Key.E, character => character.SingLongStart(0), character => character.SingLongEnd(0)),
        ("Hold down", Key.R, character => character.SingLongStart(1), character => character.SingLongEnd(1)),
        ("Hold up", Key.U, character => character.SingLongStart(2), character => character.SingLongEnd(2)),
        ("Hold right", Key.I, character => character.SingLongStart(3), character => character.SingLongEnd(3)),
        ("Miss", Key.M, character => character.MissNote(0), null),
    ];

    bool isPressed;
    int beats, held, beatsHeld;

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
            foreach (var stroke in Input.Strokes)
            {
                if (stroke.Key != Poses[i].Key || UIInput.FocusedField is not null) continue;
                if (stroke.Down) Show(i);
                else Release(i);
            }
    }

    public void Tick(int bpm)
    {
        if (!isPressed && beats % BeatsPerPose == 0) Take(beats / BeatsPerPose % Poses.Length);
        beats++;
        if (beatsHeld > 0 && --beatsHeld == 0) Release(held);
    }

    /// <summary>
    /// Shows a pose for a fixed number of beats. It is used by the buttons, which report a press only when it has ended.
    /// </summary>
    public void ShowBriefly(int pose)
    {
        Show(pose);
        held = pose;
        beatsHeld = BeatsPerPose;
    }

    void Show(int pose)
    {
        if (beatsHeld > 0) Release(held);
        isPressed = true;
        beatsHeld = 0;
        Take(pose);
    }

    /// <summary>Plays an animation by its name, even one that only some characters have. The others continue as before.</summary>
    public void ShowNamed(string name)
    {
        isPressed = true;
        foreach (var character in Characters) character.PlayAnimationByName(name.Trim());
    }

    void Take(int pose)
    {
        foreach (var character in Characters) Poses[pose].Take(character);
    }

    void Release(int pose)
    {
        if (Poses[pose].Release is { } release) Characters.ForEach(release);
    }
}
