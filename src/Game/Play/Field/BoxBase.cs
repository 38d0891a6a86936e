using System.Numerics;
using Hitline.Engine;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>A note as it is seen. What becomes of it the rules decide.</summary>
public sealed class BoxBase : Visual
{
    public Note Note { get; private set; } = null!;

    public int lane => Note.Lane;
    public bool isOpponent => Note.Side == Side.Opponent;
    public string noteTag => Note.Data.note_tag;
    public bool IsLongNote => Note.IsLong;

    /// <summary>The head's place in the world.</summary>
    public Vector2 boxPosition => Node.Position;

    public void Show(Note note) => Note = note;

    protected override void Paint(DrawList list, in Matrix3x2 place)
    {
        if (!Note.Shown) return;
        var sprite = Atlas.Get("run")["head-left"];
        var half = sprite.Size / sprite.PixelsPerUnit / 2;
        list.Add(sprite, place, -half.X, -half.Y, half.X, half.Y, DrawList.Pack(Color));
    }
}
