using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;

namespace Hitline.Game.App;

/// <summary>The jetty at night behind the menus, and their music.</summary>
static class MenuStage
{
    const float PixelsPerUnit = 192, Waterline = 876, TopOfSky = -60;

    /// <summary>Shows the stage down to the water, which begins so many pixels below the top of the screen.</summary>
    public static void Place(Node scene, float waterline)
    {
        var zoom = waterline / (Waterline - TopOfSky);
        var middle = TopOfSky + 960 / zoom;
        var eye = new Node("camera", scene) { LocalPosition = new(0, (960 - middle) / PixelsPerUnit) };
        eye.Add(new Camera { IsMain = true, Size = 5 / zoom });
        var order = 0;
        foreach (var layer in Json.Parse(Folder.Content.Read("stages/jetty.json")!)["layers"].Items)
        {
            if (layer["sprite"].Text.StartsWith("corner", StringComparison.Ordinal)) continue;
            var node = new Node(layer["sprite"].Text, scene) { LocalPosition = new(layer["at"][0].Float, layer["at"][1].Float) };
            node.Add(new SpriteView { Sprite = Atlas.Get(layer["atlas"].Text)[layer["sprite"].Text], Order = order++ });
        }
        AddRiver(scene, "calm", 908, 264, 170);
        AddRiver(scene, "depth", 1900, 1400, 1200);
        if (Resources.Find<Sound>("Audio/menu") is { } music) scene.Add(new PlaySoundOnEnable { listAudioClip = [music] });
    }

    // Plain water where the moon would lie on it, for texts to be read, and below the drawn water.
    static void AddRiver(Node scene, string name, float top, float width, float height) =>
        new Node(name, scene) { LocalPosition = new(0, (960 - top - height / 2) / PixelsPerUnit) }
            .Add(new SpriteView { Sprite = plain, Size = new(width / PixelsPerUnit, height / PixelsPerUnit), Color = Look.River, Order = 100 });

    static readonly Sprite plain = new("plain", PixelTexture.White, 0, 0, 1, 1);
}
