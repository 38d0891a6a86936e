using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;

namespace Hitline.Game.Debug;

/// <summary>Shows the four lanes and every touch, and counts the presses of mouse, fingers and lane keys.</summary>
sealed class TouchMarks : Visual
{
    const float Line = 269;

    static readonly float[] laneX = [137, 406, 674, 943];

    readonly IReadOnlyList<LaneSkin> lanes = NoteSkin.Default.Lanes;
    readonly Sprite ring = Atlas.Get("run")["hint-ring"];
    Label counts = null!;
    int mouse, fingers, keys;

    protected override void OnCreate() => counts = Node.Text("counts", TextSize.Medium, Theme.Cream, Align.Center);

    protected override void OnShow()
    {
        counts.Node.BottomBar(50, up: 60, margin: Kit.Margin);
        Input.KeyPosition = key => LaneKeys.All.LaneOf(key) is { } lane ? new(laneX[lane], Line) : null;
        ShowCounts();
    }

    protected override void OnHide() => Input.KeyPosition = null;

    protected override void OnFrame()
    {
        foreach (var touch in Input.Touches)
        {
            if (touch.Phase != TouchPhase.Began) continue;
            if (touch.IsKey) keys++;
            else if (touch.IsMouse) mouse++;
            else fingers++;
            ShowCounts();
        }
    }

    void ShowCounts() => counts.Text = $"Mouse {mouse}   Fingers {fingers}   Lane keys {keys}";

    protected override void Paint(DrawList list, in Matrix3x2 matrix)
    {
        for (var lane = 0; lane < lanes.Count; lane++)
        {
            var receptor = IsPressed(lane) ? lanes[lane].PressedReceptor : lanes[lane].Receptor;
            Mark(list, receptor, new(laneX[lane], Line));
        }
        foreach (var touch in Input.Touches)
            if (!touch.IsKey) Mark(list, ring, touch.Position);
    }

    static bool IsPressed(int lane)
    {
        foreach (var touch in Input.Touches)
            if (touch.Position.Y < Screen.Height / 2 && MathF.Abs(touch.Position.X - laneX[lane]) < 100) return true;
        return false;
    }

    static void Mark(DrawList list, Sprite sprite, Vector2 at)
    {
        var low = at - sprite.Size * sprite.Pivot;
        var high = low + sprite.Size;
        list.Add(sprite, Matrix3x2.Identity, low.X, low.Y, high.X, high.Y, DrawList.Pack(Color.White));
    }
}
