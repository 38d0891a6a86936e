using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Leaderboards;

namespace Hitline.Game.Leaderboards;

/// <summary>A row of a leaderboard. The player's own row is green.</summary>
public sealed class LeaderboardItemController : Component
{
    public const float Height = 172;

    /// <summary>How far the content is above the middle, as the row's picture has a lip at the bottom.</summary>
    const float Up = 6;

    static readonly Color[] medals = [Theme.Brass, Color.Hex("#B9D2E0"), Color.Hex("#E0935C")];

    Label txtPlayerName = null!, txtOrder = null!, textPlayerScore = null!;
    Image background = null!, medal = null!;
    Portrait avatar = null!;

    /// <summary>Builds a template of the row.</summary>
    public static Node Build()
    {
        var node = new Node("entry").Sized(Kit.PageWidth, Height);
        var row = new LeaderboardItemController { background = node.Add(new Image { Sprite = Theme.Picture("cell") }) };
        var order = node.Box("order").Sized(124, 116).Left(16, Up);
        row.medal = order.Plate("medal", "tile").Sized(100, 100).Center().Get<Image>()!;
        row.txtOrder = order.Text("number", TextSize.ExtraLarge, align: Align.Center, font: Theme.Title);
        row.txtOrder.Node.Stretch();
        row.avatar = Portrait.Add(node, 132);
        row.avatar.Node.Left(156, Up);
        row.txtPlayerName = Marquee.Add(node.Box("name").Sized(370, 70).Left(312, Up), 48);
        row.textPlayerScore = node.Text("score", 52, align: Align.Right, font: Theme.Title);
        row.textPlayerScore.Node.Sized(290, 80).Right(28, Up);
        row.textPlayerScore.MinScale = 0.5f;
        node.Add(row);
        return node;
    }

    /// <param name="order">The player's rank; 1 is the best.</param>
    public void Show(LeaderboardPlayer player, int order)
    {
        var isMainPlayer = player.IsMainPlayer;
        var hasMedal = order <= medals.Length;
        background.Color = isMainPlayer ? Theme.Leaf : Color.White;
        medal.Node.Active = hasMedal;
        if (hasMedal)
        {
            medal.Color = medals[order - 1];
            txtOrder.Color = Theme.Ink;
        }
        else txtOrder.Color = isMainPlayer ? Theme.Cream : Theme.Muted;
        txtPlayerName.Color = textPlayerScore.Color = isMainPlayer ? Theme.Cream : Theme.Ink;
        txtOrder.SetText($"{order}");
        txtPlayerName.Text = TextFormat.SanitizeName(player.Name);
        textPlayerScore.Text = TextFormat.FormatScore(player.score);
        avatar.ShowAvatar(player.AvatarId);
    }
}
