using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>The visible lanes of one side: the water below them, the hit line with its targets, and the key caps.</summary>
public sealed class PlayField
{
    const float OffScreenY = -10;

    readonly Layout layout;
    readonly Side side;
    readonly LaneStrips strips;
    readonly KeyCaps keys;

    public PlayField(Node parent, Layout layout, Side side, NoteSkin skin)
    {
        (this.layout, this.side) = (layout, side);
        var field = layout.FieldOf(side);
        // The whole picture gets rotated later
        if (layout.IsUpsideDown(side)) field = field with { LaneX = [.. field.LaneX.Select(x => -x)] };
        strips = LaneStrips.Build(parent, skin, field, layout.WaterLine);
        TapArea = TapAreaController.Build(parent, skin, field.LaneX);
        TapArea.Node.LocalPosition = new(0, layout.HitLineYOf(side));
        if (side == Side.Player || layout.HitLineYOf(side) != layout.HitLineYOf(Side.Player)) AddRope(TapArea.Node);
        keys = KeyCaps.Build(parent, field.LaneX, layout.KeysOf(side));
        Settle();
    }

    void Settle()
    {
        var mirror = layout.MirrorSign(side);
        var isTurned = layout.IsUpsideDown(side);
        TapArea.Node.LocalRotation = isTurned ? 180 : 0;
        strips.Node.LocalScale = new(isTurned ? -1 : 1, mirror);
        // The player of a turned side uses touch
        keys.Follow(mirror * layout.KeysY, layout.ShowsKeys && !isTurned && TapArea.Node.Active);
    }

    // Repeats the rope across the width of the screen
    internal static void AddRope(Node area)
    {
        var rope = Atlas.Get("run")["rope"];
        var width = rope.Size.X / rope.PixelsPerUnit;
        var more = (int)MathF.Ceiling(View.Field.HalfHeight * Screen.Width / Screen.Height / width - 0.5f);
        for (var i = -more; i <= more; i++)
        {
            var piece = new Node("rope", area) { LocalPosition = new(i * width, 0) };
            piece.Add(new SpriteView { Sprite = rope, Order = DrawOrders.Lanes + 2 });
        }
    }

    public TapAreaController TapArea { get; }

    /// <summary>Moves the hit line and the key caps to the height that the layout gives them now.</summary>
    public void Move(float duration)
    {
        Tweens.Stop(TapArea.Node); // a move still in progress would override this one
        Tweens.Move(TapArea.Node, new(0, layout.HitLineYOf(side)), duration).InRealTime();
        Settle();
    }

    /// <summary>Slides the hit line in from its edge of the screen, or hides it together with the key caps.</summary>
    public void ShowTapArea(bool isShown)
    {
        if (TapArea.Node.Active == isShown) return;
        TapArea.Node.LocalPosition = new(0, OffScreenY * layout.MirrorSign(side));
        TapArea.Node.Active = isShown;
        Move(isShown ? 0.5f : 0);
    }

    public void Hit(Note note)
    {
        if (note.IsLong)
        {
            TapArea.StartLongTouchAnim(note.Lane);
            strips.Light(note.Lane, on: true);
        }
        else TapArea.PlayTouchAnim(note.Lane);
    }

    public void EndHold(Note note)
    {
        TapArea.EndLongTouchAnim(note.Lane);
        strips.Light(note.Lane, on: false);
    }
}
