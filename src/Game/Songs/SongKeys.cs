using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Songs;

/// <summary>Keys for the song list: up and down choose a song, left and right its difficulty, Return plays it.</summary>
public sealed class SongKeys : Component
{
    const int Page = 4;

    int chosen = -1;
    Node? frame;

    public required ListSongController List { get; init; }

    protected override void OnCreate() => List.Loaded += () => chosen = -1;

    protected override void OnFrame()
    {
        if (!BackKey.LetsKeysReach(Node)) return;
        if (Controls.WentDown(Key.Down)) Move(1);
        if (Controls.WentDown(Key.Up)) Move(-1);
        if (Controls.WentDown(Key.PageDown)) Move(Page);
        if (Controls.WentDown(Key.PageUp)) Move(-Page);
        if (Controls.WentDown(Key.Home)) Move(-List.Count);
        if (Controls.WentDown(Key.End)) Move(List.Count);
        if (List.Scroller.CellAt(chosen)?.Get<SongUI>() is not { } song) return;
        if (Controls.WentDown(Key.Right)) song.SelectMode.NextMode();
        if (Controls.WentDown(Key.Left)) song.SelectMode.PreviousMode();
        if (Controls.Take(Key.Enter)) song.PressMainButton();
    }

    // After the list has placed its cells: the frame lies around the chosen one.
    protected override void OnLateFrame()
    {
        var cell = List.Scroller.CellAt(chosen);
        if (cell is null && !frame.Exists()) return;
        if (!frame.Exists()) frame = List.Node.Plate("focus", "focus");
        frame.Active = cell is not null;
        if (cell is not null && frame.Parent != cell) frame.SetParent(cell, keepWorldPlace: false);
        frame.Stretch(-12, -4, -12, -12);
    }

    void Move(int by)
    {
        if (List.Count == 0) return;
        chosen = Math.Clamp(chosen < 0 ? List.Scroller.FirstVisible : chosen + by, 0, List.Count - 1);
        List.Scroller.Reveal(chosen);
    }
}
