using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Net;

namespace Hitline.Game.Leaderboards;

/// <summary>A panel of the hub that leads to the leaderboards of the modes.</summary>
public sealed class LeaderboardChooser : Component
{
    const float ArrowWidth = 104, CardHeight = 510;

    /// <summary>Adds the panel to a scene, hidden.</summary>
    /// <returns>The action that opens it.</returns>
    public static Action Build(Node scene)
    {
        var chooser = new LeaderboardChooser();
        var (cover, panel) = scene.Cover("ranks", PanelOrders.Ranks, chooser.Hide, Kit.WidePanelWidth);
        panel.Center(0, 60).Column(gap: 36, padding: new(24, 44, 48, 44)).Title("Rankings", chooser.Hide);
        var row = panel.Box("boards").Row(gap: 20);
        var picker = new CustomSelectOptionUI();
        row.IconButton("previous", "sand", ArrowWidth, picker.SelectPrevious).Node.Add<ButtonSound>();
        var cards = row.Box("cards").Tall(CardHeight).Flex();
        row.IconButton("next", "sand", ArrowWidth, picker.SelectNext).Node.Add<ButtonSound>();
        var dots = panel.Box("dots").Row(gap: 28, align: 0.5f, minHeight: 64);
        foreach (var board in ModeBoard.All)
        {
            picker.optionObjs.Add(AddCard(cards, board, () => Open(scene, board)));
            picker.Marks.Add(AddDot(dots, board));
        }
        cover.Add(picker);
        cover.Add(chooser);
        return chooser.Show;
    }

    void Show() => Node.Active = true;

    void Hide() => Node.Active = false;

    static void Open(Node scene, ModeBoard board)
    {
        board.Choose();
        scene.Find<SceneController>()!.LoadScene(SceneNames.SCENE_LEADERBOARD);
        AnalyticsEvents.OnMenuClick($"Leaderboard_{board.Mode}");
    }

    static Node AddCard(Node cards, ModeBoard board, Action open)
    {
        var card = cards.Box(board.Caption).Stretch();
        card.Plate("lip", "tile", Theme.Deep).Stretch();
        var face = card.Plate("face", "tile", board.Color).Stretch(bottom: 16);
        face.Icon(board.Icon, 210, Theme.Cream).Center(0, 60);
        face.Caption(board.Caption, 66, Theme.Cream, Align.Center, Theme.Title).Node.BottomBar(100, up: 60, margin: 24);
        card.Add(new Button { Click = open });
        return card;
    }

    static Node AddDot(Node dots, ModeBoard board)
    {
        var dot = dots.Box("dot").Sized(48, 64);
        dot.Plate("quiet", "tile", board.Color.Fade(0.45f)).Sized(40, 40).Center();
        var chosen = dot.Plate("chosen", "tile", Theme.Ink).Sized(60, 60).Center();
        chosen.Plate("color", "tile", board.Color).Sized(44, 44).Center();
        return chosen;
    }
}
