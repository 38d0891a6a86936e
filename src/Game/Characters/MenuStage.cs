using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Characters;

namespace Hitline.Game.Characters;

/// <summary>Music of a menu, by its name in content/Audio, and its tempo.</summary>
sealed record Tune(string Name, int Bpm)
{
    public static readonly Tune Menu = new("menu", 88);

    // Of results, from lost to brilliant
    public static readonly Tune Poor = new("result-poor", 98), Normal = new("result-normal", 108), Perfect = new("result-perfect", 138);
}

/// <summary>A stage at night behind the menus, on which everyone moves to the music.</summary>
static class MenuStage
{
    const float TopOfSky = -60, NarrowBelow = 900;
    static readonly float waterline = Measures.PixelsTo(Measures.WaterLine);

    /// <summary>Shows a stage down to the water, which begins so many pixels below the top of the screen.</summary>
    public static void Place(Node scene, StageRecord record, float height, bool sings = false, Tune? tune = null)
    {
        var zoom = height / (waterline - TopOfSky);
        var middle = TopOfSky + 960 / zoom;
        var makesWay = height > NarrowBelow; // drawn even smaller, the others would leave the sides empty
        new Node("camera", scene) { LocalPosition = new(0, Measures.HeightAt(middle)) }.Add(new Camera { IsMain = true, Size = 5 / zoom, Layers = Layers.Map, MakesWay = makesWay });
        new Node("front", scene).Add(new Camera { Layers = Layers.Field, Order = 1, MakesWay = makesWay });

        var stage = StageBuilder.Build(record);
        stage.Node.SetParent(scene, keepWorldPlace: false);
        Calm(stage);
        AddWater(stage, "depth", 1900, 1400, 1200);

        tune ??= Tune.Menu;
        PlayMusic(scene, tune);
        var beat = AddBeat(stage.Node, tune);
        beat.AddRange(stage.MovingOnBeat);
        if (sings) beat.Add(new Node("serenade", stage.Node).Add(new Serenade(stage)).Node);
    }

    /// <summary>Music of a scene, as long as no other begins.</summary>
    public static void PlayMusic(Node scene, Tune tune)
    {
        if (Resources.Find<Sound>("Audio/" + tune.Name) is { } music) scene.Add(new PlaySoundOnEnable { listAudioClip = [music] });
    }

    /// <summary>Calls whoever is registered on each beat of the music.</summary>
    public static BPMTick AddBeat(Node node, Tune tune) =>
        node.Add(new BPMTick { bpm = tune.Bpm, SongTime = AudioManager2.Instance.GetBgmPosition });

    /// <summary>Plain water where the moon would lie on it.</summary>
    public static void Calm(MapData stage) => AddWater(stage, "calm", 918, 340, 178);

    // For texts to be read, and below the drawn water
    static void AddWater(MapData stage, string name, float top, float width, float height) =>
        new Node(name, stage.Node) { LocalPosition = new(0, Measures.HeightAt(top + height / 2)) }.Add(new SpriteView
        {
            Sprite = Sprite.Plain, Size = new(width / Measures.PixelsPerUnit, height / Measures.PixelsPerUnit), Color = stage.Backdrop.Water, Order = Layers.WaterOrder + 100,
        });
}
