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
        if (Math.Max(Math.Abs(color.R - lastColor.R), Math.Max(Math.Abs(color.G - lastColor.G), Math.Abs(color.B - lastColor.B))) * 255 <= deltaColorChange) return;
        lastColor = color;
        picture.Color = color.Fade(picture.Color.A);
    }
}
