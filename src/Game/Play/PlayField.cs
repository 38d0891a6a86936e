using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>The lanes of one side as they are seen: the water they lie on, the hit line with its targets, and the keys.</summary>
public sealed class PlayField
{
    readonly Layout layout;
    readonly LaneStrips strips;
    readonly KeyCaps keys;

    public PlayField(Node parent, Layout layout, Side side, NoteSkin skin)
    {
        this.layout = layout;
        var field = layout.FieldOf(side);
        strips = LaneStrips.Build(parent, skin, field, layout.WaterLine);
        TapArea = TapAreaController.Build(parent, skin, field.LaneX);
        TapArea.Node.LocalPosition = new(0, layout.LineY);
        if (side == Side.Player) AddRope(TapArea.Node);
        keys = KeyCaps.Build(parent, field.LaneX, layout.KeysOf(side));
        keys.Follow(layout.KeysY, layout.ShowsKeys);
    }

    // As often as the screen is wide
    static void AddRope(Node area)
    {
        var rope = Atlas.Get("run")["rope"];
        var width = rope.Size.X / rope.PixelsPerUnit;
        var more = (int)MathF.Ceiling(View.Field.HalfHeight * Screen.Width / Screen.Height / width - 0.5f);
        for (var i = -more; i <= more; i++)
            new Node("rope", area) { LocalPosition = new(i * width, 0) }.Add(new SpriteView { Sprite = rope, Order = Orders.Lanes + 2 });
    }

    public TapAreaController TapArea { get; }

    /// <summary>The hit line has another height now, and its pictures go there.</summary>
    public void Move(float duration)
    {
        Tweens.Stop(TapArea.Node); // one still under way would take it back
        Tweens.Move(TapArea.Node, new(0, layout.LineY), duration).InRealTime();
        keys.Follow(layout.KeysY, layout.ShowsKeys);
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
