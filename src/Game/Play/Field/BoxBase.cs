using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>
/// Draws a note; what happens to the note is up to the rules. The node is at the note's head, or on the hit line during a hold.
/// </summary>
public sealed class BoxBase : Visual
{
    /// <summary>World units over which a note lights up after it has passed the water's edge.</summary>
    const float LitDepth = 0.625f;
    /// <summary>Notes above the water are small and dark: least size, size of fast notes, and alpha of the shade.</summary>
    const float UnlitSize = 0.5f, MaxUnlitSize = 0.8f, ShadeAlpha = 0.55f;
    /// <summary>
    /// Height above the water, in world units, below which outlines are visible, and the distance over which they fade in. Keeps
    /// them clear of texts, bars and faces.
    /// </summary>
    const float SeenBelow = 1.4f, ComesOut = 0.5f;
    /// <summary>Alpha of the opponent's outlines and ribbons, so that players can tell early whose note is coming.</summary>
    const float OpponentAlpha = 0.5f;
    const float StringWidth = 0.06f, StringAlpha = 0.6f;
    const int Slices = 8;
    /// <summary>Alpha of a note that was missed or released: still visible, but not distracting.</summary>
    const float LostAlpha = 0.4f;

    LaneSkin look = null!;
    Sprite? customSprite;
    float length, waterLine, unlitSize = UnlitSize;
    int direction = 1;
    bool isSeen;

    public Note Note { get; private set; } = null!;

    public int lane => Note.Lane;

    /// <summary>Whether the note belongs to a side that the game plays.</summary>
    public bool isOpponent { get; private set; }

    public string noteTag => Note.Data.note_tag;
    public bool IsLongNote => Note.IsLong;
    public bool isNoteDownToUp => direction < 0;

    /// <summary>World position of the note's head.</summary>
    public Vector2 boxPosition => Node.Position;

    /// <summary>Whether to show a touched note's head, and a lost note at full brightness. Used after a loss.</summary>
    public bool ShowsHead { get; set; }

    /// <param name="customSprite">A sprite for this type of note; null for that of the skin.</param>
    public void Show(Note note, NoteSkin skin, bool isOpponent, Sprite? customSprite = null)
    {
        Note = note;
        look = skin.Lanes[note.Lane];
        this.isOpponent = isOpponent;
        this.customSprite = customSprite;
        ShowsHead = false;
        // Earlier notes are drawn over later ones, and the player's notes over the opponent's
        Order = DrawOrders.Notes + note.Data.offsetSortingOrder + (isOpponent ? 0 : 5);
    }

    /// <param name="remaining">World units from the node to the end of the note.</param>
    /// <param name="toWater">World units from the node up to the water's edge; notes above it are drawn as outlines.</param>
    /// <param name="coming">1 if notes come from above, −1 from below.</param>
    /// <param name="rate">Speed of the notes as a multiple of the usual one.</param>
    public void MoveTo(Vector2 at, float remaining, float toWater, int coming, float rate, bool isSeen)
    {
        this.isSeen = isSeen;
        Node.LocalPosition = at;
        length = remaining;
        waterLine = toWater;
        direction = coming;
        unlitSize = Math.Clamp(UnlitSize * rate, UnlitSize, MaxUnlitSize);
        // A held note goes under the target as it shrinks into the hit line
        if (Note.IsTouched) Order = DrawOrders.Receptors - 1;
    }

    /// <summary>Lights the note as if it were at the given height.</summary>
    public void LightAsIfAt(float height) => waterLine += Node.LocalPosition.Y - height;

    protected override void Paint(DrawList list, in Matrix3x2 matrix)
    {
        if (!isSeen) return;
        var isLost = Note.State == NoteState.Missed || Note is { IsLong: true, State: NoteState.Played };
        var alpha = isLost && !ShowsHead ? LostAlpha : 1;
        if (Note.IsLong && length > 0) PaintHold(list, matrix, alpha);
        if (ShowsHead || !Note.IsTouched) PaintHead(list, matrix, alpha);
    }

    void PaintHead(DrawList list, in Matrix3x2 matrix, float alpha)
    {
        var light = LightAt(0);
        var size = unlitSize + (1 - unlitSize) * light;
        if (customSprite is not null)
        {
            var shade = (1 - light) * ShadeAlpha * UnlitAt(0);
            Paint(list, customSprite, matrix, size, DrawList.Pack(Color.Fade(alpha * (light + shade) * Color.A)));
            return;
        }
        var unlit = UnlitAt(0) * alpha;
        if (light < 1 && unlit > 0)
        {
            var shade = UI.Theme.Deep.Fade(ShadeAlpha * unlit * (1 - light) * Color.A);
            Paint(list, look.Receptor, matrix, size, DrawList.Pack(shade));
            Paint(list, look.Unlit, matrix, size, Tint(unlit * (1 - light * light)));
        }
        if (light > 0) Paint(list, isOpponent ? look.OpponentHead : look.Head, matrix, size, Tint(alpha * light));
    }

    // Draws tiles from the head on, the last one cut, and then a cap. They meet on whole pixels, as there would be visible seams
    // otherwise. The outline of a note above the water trails a string until the head lights up; after that, the string would be
    // a line across a singer. The ribbon of a hollow head begins behind its upper edge, at the sprite's pivot.
    void PaintHold(DrawList list, in Matrix3x2 matrix, float alpha)
    {
        var (sprite, capSprite) = isOpponent ? (look.OpponentHold, look.OpponentCap) : (look.Hold, look.Cap);
        var ribbon = isOpponent ? alpha * OpponentAlpha : alpha;
        var tile = sprite.Size.Y / sprite.PixelsPerUnit;
        var half = sprite.Size.X / sprite.PixelsPerUnit / 2;
        var start = -sprite.Pivot.Y * tile;
        var end = Math.Max(length, start);
        var from = start;
        for (var first = start; first < end && LightAt(first) > 0; first += tile)
        {
            // Thin slices make the transition smooth where the ribbon lights up
            var slices = LightAt(first + tile) < 1 ? Slices : 1;
            for (var slice = 0; slice < slices; slice++)
            {
                from = first + tile * slice / slices;
                var to = Math.Min(end, first + tile * (slice + 1) / slices);
                if (to <= from) break;
                var perUnit = (sprite.Bottom - sprite.Top) / tile;
                var (low, high) = (sprite.Bottom - (from - first) * perUnit, sprite.Bottom - (to - first) * perUnit);
                list.Add(sprite.Texture, matrix, -half, Snap(from, matrix), half, Snap(to, matrix),
                    sprite.Left, high, sprite.Right, low, Tint(ribbon * LightAt(from)));
            }
        }
        var endLight = LightAt(end);
        var headLight = LightAt(0);
        if (endLight > 0)
        {
            var cap = capSprite.Size.Y / capSprite.PixelsPerUnit;
            list.Add(capSprite, matrix, -half, Snap(end, matrix), half, Snap(end + cap, matrix), Tint(ribbon * endLight));
        }
        else if (headLight < 1) PaintString(list, matrix, Math.Max(0, from - LitDepth / 2), alpha * (1 - headLight));
    }

    void PaintString(DrawList list, in Matrix3x2 matrix, float from, float alpha)
    {
        var (x, y) = ((look.Hold.Left + look.Hold.Right) / 2, (look.Hold.Top + look.Hold.Bottom) / 2);
        while (from < length)
        {
            var unlit = UnlitAt(from);
            if (unlit <= 0) return;
            var to = Math.Min(length, from + ComesOut / Slices);
            list.Add(look.Hold.Texture, matrix, -StringWidth / 2, direction * from, StringWidth / 2, direction * to, x, y, x, y,
                DrawList.Pack((look.Glow * Color).Fade(alpha * unlit * StringAlpha * Color.A)));
            from = to;
        }
    }

    /// <summary>Rounds a height along the note to the nearest pixel border.</summary>
    float Snap(float along, in Matrix3x2 matrix)
    {
        var (scale, start) = (matrix.M22, matrix.M32);
        return scale == 0 ? 0 : (MathF.Round(start + direction * along * scale) - start) / scale;
    }

    float LightAt(float along) => Math.Clamp((waterLine - direction * along) / LitDepth, 0, 1);

    /// <summary>Alpha of an outline above the water, at a height along the note.</summary>
    float UnlitAt(float along) =>
        Math.Clamp((SeenBelow + waterLine - direction * along) / ComesOut, 0, 1) * (isOpponent ? OpponentAlpha : 1);

    static void Paint(DrawList list, Sprite sprite, in Matrix3x2 matrix, float size, uint rgba)
    {
        var extent = sprite.Size / sprite.PixelsPerUnit * size;
        var low = -extent * sprite.Pivot;
        list.Add(sprite, matrix, low.X, low.Y, low.X + extent.X, low.Y + extent.Y, rgba);
    }

    uint Tint(float alpha) => DrawList.Pack((look.Tint * Color).Fade(alpha * Color.A));
}
