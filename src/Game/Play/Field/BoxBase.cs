using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>
/// A note as it is seen; what becomes of it the rules decide. Its object stands where the head is, or on the hit line
/// while the note is held.
/// </summary>
public sealed class BoxBase : Visual
{
    /// <summary>World units over which a note lights up once it has come down to the water.</summary>
    const float Dusk = 0.625f;
    const float UnlitSize = 0.5f;
    /// <summary>A note that was missed or let go stays in sight, but out of the way.</summary>
    const float LostAlpha = 0.4f;

    LaneLook look = null!;
    float length, waterLine;
    int direction = 1;

    public Note Note { get; private set; } = null!;

    public int lane => Note.Lane;
    public bool isOpponent => Note.Side == Side.Opponent;
    public string noteTag => Note.Data.note_tag;
    public bool IsLongNote => Note.IsLong;
    public bool isNoteDownToUp => direction < 0;

    /// <summary>The head's place in the world.</summary>
    public Vector2 boxPosition => Node.Position;

    /// <summary>Shows the head of a touched note again.</summary>
    public bool ShowsHead { get; set; }

    public void Show(Note note, NoteSkin skin)
    {
        (Note, look, ShowsHead) = (note, skin.Lanes[note.Lane], false);
        // An earlier note lies over a later one, and the player's over the opponent's
        Order = Orders.Notes + note.Data.offsetSortingOrder + (isOpponent ? 0 : 5);
    }

    /// <param name="remaining">World units from the object's place to the note's end.</param>
    /// <param name="toWater">Height of the water above the object; notes over it are only outlines.</param>
    /// <param name="coming">1 when notes come from above, -1 from below.</param>
    public void Place(Vector2 at, float remaining, float toWater, int coming)
    {
        Node.LocalPosition = at;
        (length, waterLine, direction) = (remaining, toWater, coming);
    }

    protected override void Paint(DrawList list, in Matrix3x2 place)
    {
        if (!Note.Shown) return;
        var alpha = Note.State == NoteState.Missed || (Note is { IsLong: true, State: NoteState.Played }) ? LostAlpha : 1;
        if (Note.IsLong && length > 0) PaintHold(list, place, alpha);
        if (ShowsHead || !Note.IsTouched) PaintHead(list, place, alpha);
    }

    void PaintHead(DrawList list, in Matrix3x2 place, float alpha)
    {
        var light = LightAt(0);
        if (light < 1) Paint(list, look.Unlit, place, UnlitSize + (1 - UnlitSize) * light, alpha * (1 - light * light));
        if (light > 0) Paint(list, isOpponent ? look.OpponentHead : look.Head, place, UnlitSize + (1 - UnlitSize) * light, alpha * light);
    }

    // Tiles from the head on, the last one cut, and a cap. They meet on whole pixels, or seams would show.
    void PaintHold(DrawList list, in Matrix3x2 place, float alpha)
    {
        var sprite = look.Hold;
        var tile = sprite.Size.Y / sprite.PixelsPerUnit;
        var half = sprite.Size.X / sprite.PixelsPerUnit / 2;
        var end = length;
        for (var from = 0f; from < end; from += tile)
        {
            var to = Math.Min(end, from + tile);
            var light = LightAt(from);
            if (light <= 0) return;
            var top = sprite.Bottom - (sprite.Bottom - sprite.Top) * ((to - from) / tile);
            list.Add(sprite.Texture, place, -half, Snap(from, place), half, Snap(to, place),
                sprite.Left, top, sprite.Right, sprite.Bottom, Tint(alpha * light));
        }
        var cap = look.Cap.Size.Y / look.Cap.PixelsPerUnit;
        if (LightAt(end) is > 0 and var last)
            list.Add(look.Cap, place, -half, Snap(end, place), half, Snap(end + cap, place), Tint(alpha * last));
    }

    /// <summary>A height along the note, moved to a border between pixels.</summary>
    float Snap(float along, in Matrix3x2 place)
    {
        var (scale, start) = (place.M22, place.M32);
        return scale == 0 ? 0 : (MathF.Round(start + direction * along * scale) - start) / scale;
    }

    float LightAt(float along) => Math.Clamp((waterLine - direction * along) / Dusk, 0, 1);

    void Paint(DrawList list, Sprite sprite, in Matrix3x2 place, float size, float alpha)
    {
        var extent = sprite.Size / sprite.PixelsPerUnit * size;
        var low = -extent * sprite.Pivot;
        list.Add(sprite, place, low.X, low.Y, low.X + extent.X, low.Y + extent.Y, Tint(alpha));
    }

    uint Tint(float alpha) => DrawList.Pack((look.Tint * Color).Fade(alpha * Color.A));
}
