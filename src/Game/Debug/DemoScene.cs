using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Settings;

namespace Hitline.Game.Debug;

/// <summary>A developer scene for trying out sprites, texts, controls and touches.</summary>
static class DemoScene
{
    const string Sample = "Loading Song Data";
    static readonly string[] singers = ["rio", "corvan", "mosslin", "vesper", "klatch", "bombo"];

    public static void Build(Node scene)
    {
        var camera = new Node("camera", scene);
        camera.Add(new Camera { IsMain = true });
        new Node("water", scene).Add(new SpriteView
        {
            Sprite = Sprite.White, Size = new(20, 20), Color = Theme.River, Order = -1,
        });
        AddLanterns(scene);

        var screen = scene.Canvas("screen");
        var title = screen.Text("title", TextSize.Huge, Theme.Cream, Align.Center, Theme.Title);
        title.Text = "Sprites, texts, touches";
        title.Node.TopBar(84, down: Kit.Margin, margin: Kit.Margin);
        AddLanguages(screen.Plate("languages", "panel").TopBar(620, down: 140, margin: Kit.Margin));
        AddList(screen.Plate("list", "panel-dark").Sized(480, 560).TopRight(Kit.Margin, 790));
        AddButtons(screen.Box("buttons").Sized(500, 560).TopLeft(Kit.Margin, 790));
        screen.Box("touches").Stretch().Add<TouchMarks>();
    }

    static void AddLanterns(Node scene)
    {
        for (var i = 0; i < 24; i++)
        {
            var lantern = new Node($"lantern {i}", scene);
            lantern.Add(new SpriteView { Sprite = NoteSkin.Default.Lanes[i % 4].Head });
            lantern.Add(new Drift { Phase = i * 0.7f, Height = (i % 6 - 3) * 1.4f });
        }
        for (var i = 0; i < singers.Length; i++)
        {
            var singer = new Node(singers[i], scene) { LocalPosition = new(-2.2f + i * 0.9f, -2.5f) };
            singer.Add(new SpriteView { Sprite = Atlas.Get("portraits")[singers[i]], Order = 1 });
            singer.Add(new Drift { Phase = i, Height = -2.4f, Width = 0 });
        }
    }

    static void AddLanguages(Node panel)
    {
        var rows = panel.Box("rows").Stretch(30, 24, 30, 24);
        rows.Column(gap: 2);
        foreach (var (language, text) in TextTranslator.Instance.All[Sample])
        {
            Font? font = language == "zh-CN" ? new("fonts/Nunito-ExtraBold.ttf", "fonts/NotoSansCJK-TC.otf") : null;
            var line = rows.Text(language, TextSize.Medium, font: font);
            line.Text = $"<color=#5B5466>{language}</color>  {text}";
            line.Node.Sized(940, 50);
        }
    }

    static void AddButtons(Node box)
    {
        box.Column(gap: 20);
        var count = 0;
        Button counter = null!;
        counter = box.Button("Press me", "main", TextSize.Large, Count);
        counter.Node.Sized(500, 130);
        box.Button("Turn the screen", "dusk", TextSize.Medium, () => Screen.Landscape = !Screen.Landscape, "landscape")
            .Node.Sized(500, 110);
        box.Button("Half speed", "second", TextSize.Medium, ChangeSpeed, "speed").Node.Sized(500, 110);
        box.Button("Quit", "danger", TextSize.Medium, Loop.Quit, "exit").Node.Sized(500, 110);

        static void ChangeSpeed() => GameTime.Scale = GameTime.Scale < 1 ? 1 : 0.5f;

        void Count()
        {
            count++;
            counter.Node.Find<Label>()!.Text = count.ToString(CultureInfo.InvariantCulture);
        }
    }

    static void AddList(Node panel)
    {
        var window = panel.Box("window").Stretch(20, 20, 20, 20);
        window.Add<ClipMask>();
        var content = window.Box("content").TopBar(0);
        content.Column(gap: 8);
        window.Add(new ScrollView { Content = content });
        for (var i = 1; i <= 50; i++)
        {
            var cell = content.Plate($"cell {i}", i % 5 == 0 ? "cell-locked" : "cell").Sized(440, 96);
            var line = cell.Text("name", TextSize.Small, i % 5 == 0 ? Theme.Mist : Theme.Ink);
            line.Text = $"Song {i}";
            line.Node.Stretch(left: 30);
        }
    }
}

/// <summary>Lets its node float from side to side.</summary>
sealed class Drift : Component
{
    public float Phase { get; init; }
    public float Height { get; init; }
    public float Width { get; init; } = 2.4f;

    protected override void OnFrame()
    {
        var time = (float)GameTime.SceneTime + Phase;
        var x = Width == 0 ? Node.LocalPosition.X : Width * MathF.Sin(time * 0.6f);
        Node.LocalPosition = new(x, Height + 0.3f * MathF.Sin(time * 1.7f));
        Node.LocalRotation = 12 * MathF.Sin(time * 1.1f);
    }
}
