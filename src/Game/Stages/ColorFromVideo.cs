using Hitline.Base;
using Hitline.Engine;

namespace Hitline.Game.Stages;

/// <summary>Tints a sprite with the colour of the film behind it. Ignores small changes to avoid flicker.</summary>
sealed class ColorFromVideo : Component
{
    public required Film film { get; init; }
    public required SpriteView picture { get; init; }

    /// <summary>Largest change of red, green or blue that is ignored, from 0 to 255.</summary>
    public required int deltaColorChange { get; init; }

    Color lastColor;

    protected override void OnFrame()
    {
        var color = film.Color;
        var red = Math.Abs(color.R - lastColor.R);
        var green = Math.Abs(color.G - lastColor.G);
        var blue = Math.Abs(color.B - lastColor.B);
        if (Math.Max(red, Math.Max(green, blue)) * 255 <= deltaColorChange) return;
        lastColor = color;
        picture.Color = color.Fade(picture.Color.A);
    }
}
