using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Characters;

namespace Hitline.Game.Characters;

/// <summary>Menu music: its file name in content/Audio, and its tempo in beats per minute.</summary>
sealed record Tune(string Name, int Bpm)
{
    public static readonly Tune Menu = new("menu", 88);

    // For result screens, from lost to brilliant
    public static readonly Tune Poor = new("result-poor", 98);
    public static readonly Tune Normal = new("result-normal", 108);
    public static readonly Tune Perfect = new("result-perfect", 138);
}

/// <summary>The stage behind the menus, at night, whose characters move to the music.</summary>
static class MenuStage
{
    const float TopOfSky = -60, NarrowBelow = 900;
    static readonly float waterline = Metrics.PixelsTo(Metrics.WaterLine);

    /// <summary>Shows a stage whose water begins the given number of pixels below the top of the screen.</summary>
    public static void Build(Node scene, StageRecord record, float height, bool sings = false, Tune? tune = null)
    {
        var zoom = height / (waterline - TopOfSky);
        var middle = TopOfSky + Metrics.HalfHeight * Metrics.PixelsPerUnit / zoom;
        var makesWay = height > NarrowBelow; // shrinking a lower stage even more would leave the sides of the screen empty
        var camera = new Node("camera", scene) { LocalPosition = new(0, Metrics.HeightAt(middle)) };
        camera.Add(new Camera { IsMain = true, Size = Metrics.HalfHeight / zoom, Layers = Layers.Map, IsInset = makesWay });
        new Node("front", scene).Add(new Camera { Layers = Layers.Field, Order = 1, IsInset = makesWay });

        var stage = StageBuilder.Build(record);
        stage.Node.SetParent(scene, keepWorldTransform: false);
        AddCalmWater(stage);
        AddWater(stage, "depth", top: 1900, width: 1400, height: 1200);

        tune ??= Tune.Menu;
        PlayMusic(scene, tune);
        var beat = AddBeat(stage.Node, tune);
        beat.AddRange(stage.BeatListeners);
        if (sings) beat.Add(new Node("singing", stage.Node).Add(new MenuSinging(stage)).Node);
    }

    /// <summary>Plays the music of a scene until other music starts.</summary>
    public static void PlayMusic(Node scene, Tune tune)
    {
        if (Resources.Find<Sound>("Audio/" + tune.Name) is not { } music) return;
        scene.Add(new PlaySoundOnEnable { listAudioClip = [music] });
    }

    /// <summary>Adds a clock that calls its registered nodes on each beat of the music.</summary>
    public static BPMTick AddBeat(Node node, Tune tune) =>
        node.Add(new BPMTick { bpm = tune.Bpm, SongTime = AudioManager2.Instance.GetBgmPosition });

    /// <summary>Covers the reflection of the moon with plain water.</summary>
    public static void AddCalmWater(MapData stage) => AddWater(stage, "calm", top: 918, width: 340, height: 178);

    // Plain water, as a background for text and below the drawn water
    static void AddWater(MapData stage, string name, float top, float width, float height)
    {
        var water = new Node(name, stage.Node) { LocalPosition = new(0, Metrics.HeightAt(top + height / 2)) };
        water.Add(new SpriteView
        {
            Sprite = Sprite.White,
            Size = new(width / Metrics.PixelsPerUnit, height / Metrics.PixelsPerUnit),
            Color = stage.Backdrop.Water,
            Order = Layers.WaterOrder + 100,
        });
    }
}
