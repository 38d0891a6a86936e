using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Leaderboards;

namespace Hitline.Game.Leaderboards;

/// <summary>The rows of a leaderboard. There may be many thousands, so only the visible ones exist.</summary>
public sealed class PlayerList : Component, IListSource
{
    const float Gap = 22;

    IReadOnlyList<LeaderboardPlayer> players = [];
    ListScroller scroller = null!;
    Node template = null!, empty = null!, waiting = null!, failure = null!;

    /// <summary>Fills a part of the screen with the list.</summary>
    /// <param name="load">Loads the players again.</param>
    public static PlayerList Build(Node window, Action load)
    {
        var content = window.Box("content").TopBar(0, margin: Kit.Margin);
        window.Add<ClipMask>();
        var list = window.Add(new PlayerList { template = LeaderboardItemController.Build() });
        var view = window.Add(new ScrollView { Content = content });
        list.scroller = window.Add(new ListScroller { View = view, Source = list, Gap = Gap, Margin = Gap });
        list.empty = window.Paragraph("Nobody has sung here yet.", TextSize.Large, Theme.Cream, Align.Center)
            .Node.Sized(800, 240).Top(160);
        list.waiting = window.Box("waiting").Sized(120, 120).Top(200);
        list.waiting.Icon("spinner", 120, Theme.Cream).Center().Add<Spinner>();
        list.failure = window.Box("failure").Sized(800, 0).Top(160).Column(gap: 44);
        list.failure.Paragraph(
            "Could not load the leaderboard, please try again later!", TextSize.Large, Theme.Cream, Align.Center);
        list.failure.Button("Try again", "main", 48, load).Node.Tall(140).Add<ButtonSound>();
        list.Clear();
        return list;
    }

    /// <summary>Shows that the players are being loaded.</summary>
    public void ShowWaiting()
    {
        Clear();
        waiting.Active = true;
    }

    public void Clear()
    {
        Show([]);
        empty.Active = false;
    }

    /// <summary>Shows that loading has failed, with a button for trying again.</summary>
    public void ShowFailure()
    {
        Clear();
        failure.Active = true;
    }

    public void Show(IReadOnlyList<LeaderboardPlayer> shown)
    {
        players = shown;
        waiting.Active = failure.Active = false;
        empty.Active = players.Count == 0;
        scroller.Reload();
    }

    /// <summary>Updates the rows after the player's name or picture has changed.</summary>
    public void Refresh() => scroller.Refresh();

    int IListSource.Count => players.Count;

    float IListSource.SizeOf(int index) => LeaderboardItemController.Height;

    Node IListSource.CellFor(int index, ListScroller list)
    {
        var cell = list.GetCell(template);
        cell.Get<LeaderboardItemController>()!.Show(players[index], index + 1);
        return cell;
    }
}
