using Hitline.Base;
using Hitline.Engine;

namespace Hitline.Game.Stages;

/// <summary>Gives a picture the colour of the film that runs behind it. Small changes are passed over, or it would flicker.</summary>
sealed class ColorFromVideo : Component
{
    public required Film film { get; init; }
    public required SpriteView picture { get; init; }

    /// <summary>Of 255, for red, green or blue.</summary>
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
