using Hitline.Engine;
using Hitline.Game.Songs;
using Hitline.Rules.Songs;

namespace Hitline.Game.Tests;

/// <summary>Opens the free-play screen with the shipped songs, or with songs from the test.</summary>
public abstract class SongListTest : GameTest
{
    protected static ListSongController List => Scenes.Root.Find<ListSongController>()!;

    protected void OpenList(params Song[] songs)
    {
        if (songs.Length > 0) LevelController.ins.PrepareListSong(new SongData { listSong = [.. songs] });
        Open("LevelSelect2");
        Run(UIInput.DoubleClickSeconds + 0.1); // until the list accepts touches
    }

    /// <summary>The visible titles.</summary>
    protected static string Titles =>
        string.Join(", ", Enumerable.Range(0, List.Count).Select(List.Scroller.CellAt).OfType<Node>().Select(TitleOf));

    static string TitleOf(Node cell)
    {
        var open = cell.Child("UnlockGroup")!;
        var shown = open.Active ? open : cell.Child("LockGroup")!;
        return shown.Child("title/text")!.Get<Label>()!.Text;
    }

    /// <summary>Returns a visible control of a song's cell.</summary>
    protected static Node In(int song, string control) =>
        List.Scroller.CellAt(song)!.FindAll<Button>().First(button => button.Node.Name == control).Node;

    protected static Node Tab(string name) => Scenes.Root.FindAll<UI.TabHeader>().First(tab => tab.Node.Name == name).Node;

    protected static string Toasts =>
        string.Join(", ", Scenes.Persistent.FindAll<UI.Toast>().Select(toast => toast.Node.Find<Label>()!.Text));
}
