using System.Text.Json;
using Hitline.Rules.Characters;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>A finished atlas page, loaded from the files that the game reads.</summary>
sealed class SpritePage
{
    readonly SKImage picture;
    readonly JsonElement sprites;
    readonly float density;

    public SpritePage(string pages, string name)
    {
        picture = SKImage.FromEncodedData(Path.Combine(pages, name + ".png"));
        var page = JsonDocument.Parse(File.ReadAllText(Path.Combine(pages, name + ".json"))).RootElement;
        (sprites, density) = (page.GetProperty("sprites"), page.GetProperty("density").GetSingle());
    }

    /// <summary>Draws a sprite with its pivot at the canvas's origin, on a canvas in world units with y up.</summary>
    public void Draw(SKCanvas canvas, string name)
    {
        var sprite = sprites.GetProperty(name);
        float Get(string field) => sprite.GetProperty(field).GetSingle();
        var (width, height) = (Get("w"), Get("h"));
        var pivot = sprite.GetProperty("pivot");
        canvas.Save();
        canvas.Scale(1 / density / Metrics.PixelsPerUnit, -1 / density / Metrics.PixelsPerUnit);
        canvas.Translate(-width * pivot[0].GetSingle(), -height * (1 - pivot[1].GetSingle()));
        var from = SKRect.Create(Get("x"), Get("y"), width, height);
        canvas.DrawImage(picture, from, SKRect.Create(width, height), new SKSamplingOptions(SKFilterMode.Linear));
        canvas.Restore();
    }
}
