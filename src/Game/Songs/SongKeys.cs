using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Songs;

/// <summary>
/// Keyboard control of the song list: up and down choose a song, left and right its difficulty, Return plays it. Return never
/// pays for a song before the price itself is marked. Only one thing has a frame: the chosen song or the marked control.
/// </summary>
public sealed class SongKeys : Component
{
    const int Page = 4;

    int chosen = -1;
    Node? frame;

    public required ListSongController List { get; init; }

    protected override void OnCreate() => List.Loaded += () => chosen = -1;

    protected override void OnFrame()
    {
        if (!BackKey.CanReceiveKeys(Node)) return;
        if (Input.Consume(Key.Down, repeats: true)) Move(1);
        // The same key press then leads from there out of the list
        if (chosen == 0 && KeyFocus.Focused is null && Input.WentDown(Key.Up)) KeyFocus.Focused = MainButton;
        else if (IsInList(KeyFocus.Focused) && Input.Consume(Key.Up, repeats: true)) Move(-1);
        if (Input.Consume(Key.PageDown, repeats: true)) Move(Page);
        if (Input.Consume(Key.PageUp, repeats: true)) Move(-Page);
        if (Input.WentDown(Key.Home)) Move(-List.Count);
        if (Input.WentDown(Key.End)) Move(List.Count);
        if (KeyFocus.Focused is not null || List.Scroller.CellAt(chosen)?.Get<SongUI>() is not { } song) return;
        if (Input.WentDown(Key.Tab) && MainButton is { } main && Input.Consume(Key.Tab)) KeyFocus.Focused = main;
        var (left, right) = (Input.Consume(Key.Left), Input.Consume(Key.Right));
        if (!song.SelectMode.IsActive) // without difficulties, both keys mark the main button
        {
            if (left || right) KeyFocus.Focused = MainButton;
        }
        else if (right) song.SelectMode.NextMode();
        else if (left) song.SelectMode.PreviousMode();
        if (!Input.Consume(Key.Enter)) return;
        if (song.State is { IsUnlocked: true }) song.Play();
        else KeyFocus.Focused = song.CoinPrice; // to start an ad, the player has to mark its button
    }

    // Runs after the list has placed its cells, as the frame belongs around the chosen one.
    protected override void OnLateFrame()
    {
        var cell = List.Scroller.CellAt(chosen);
        if (cell is null && !frame.Exists()) return;
        if (!frame.Exists()) frame = List.Node.Plate("focus", "focus");
        frame.Active = cell is not null && KeyFocus.Focused is null;
        if (cell is not null && frame.Parent != cell) frame.SetParent(cell, keepWorldTransform: false);
        frame.Stretch(-12, -4, -12, -12);
    }

    /// <summary>The main button of the chosen song. A locked song only has buttons with prices, or none at all.</summary>
    Button? MainButton => List.Scroller.CellAt(chosen)?.FindAll<Button>().MaxBy(KeyFocus.IsMain);

    bool IsInList(Control? marked) => marked is null || marked.Node.FindAbove<ScrollView>() == List.Scroller.View;

    void Move(int by)
    {
        if (List.Count == 0) return;
        if (chosen >= 0 && !IsInList(KeyFocus.Focused)) by = 0; // returns to the chosen song
        KeyFocus.Focused = null;
        chosen = Math.Clamp(chosen < 0 ? List.Scroller.FirstVisible : chosen + by, 0, List.Count - 1);
        List.Scroller.Reveal(chosen);
    }
}
