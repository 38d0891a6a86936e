using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.UI;

namespace Hitline.Game.Songs;

// Layout of the cell: two rows for an unlocked song, one for a locked one.
public sealed partial class SongUI
{
    const float OpenHeight = 308, PlainHeight = 184, LockedHeight = 156, PriceHeight = 92, Inset = 20, Gap = 9;

    Node unlockGroup = null!, lockGroup = null!, choices = null!, iconLock = null!;
    Image background = null!;
    Portrait portrait = null!, lockedPortrait = null!;
    Label songNameTxt = null!, singerTxt = null!, lockedNameTxt = null!, lockedSingerTxt = null!;
    Label opensForTxt = null!, numAdsRemainText = null!, numCoinNeedText = null!;
    HighScore highScore = null!;
    TabHeader favoriteStar = null!;
    DownloadButtonUI downloadButton = null!;
    Button unlockButton = null!, unlockByCoinObject = null!;
    SelectMode selectMode = null!;
    SongSwitch[] switches = [];
    SongListOptions options = SongListOptions.Default;

    /// <summary>Builds a cell, to be used as it is or as a template for copies.</summary>
    public static Node Build(Node? parent = null, SongListOptions? options = null)
    {
        var node = new Node("song", parent).Sized(Kit.PageWidth, OpenHeight);
        var cell = node.Add(new SongUI { options = options ?? SongListOptions.Default });
        cell.background = node.Add(new Image { Sprite = Theme.Picture("cell") });
        cell.BuildOpen(cell.unlockGroup = node.Box("UnlockGroup").Stretch());
        cell.BuildLocked(cell.lockGroup = node.Box("LockGroup").Stretch());
        return node;
    }

    void BuildOpen(Node group)
    {
        const float textX = 184, textWidth = 440;
        portrait = Portrait.Add(group, 140);
        portrait.Node.TopLeft(Inset, Inset);
        downloadButton = DownloadButtonUI.Build(group);
        downloadButton.Node.TopLeft(Inset + 62, Inset + 46); // over the lower corner of the portrait
        songNameTxt = AddLine(group, "title", 44, Theme.Ink, textWidth, textX, down: 18, Theme.Title);
        singerTxt = AddLine(group, "singer", TextSize.Small, Theme.Muted, textWidth, textX, down: 76);
        var best = group.Text("Highscore", TextSize.Small);
        best.Node.Sized(textWidth, 44).TopLeft(textX, 116);
        highScore = best.Node.Add(new HighScore { textUI = best });

        var star = group.Box("favorite").Sized(84, 110).TopRight(296, 26);
        star.Add(new Button { Click = toggleLikeSong });
        star.WithTooltip("Favourites").Active = options.HasFavourites;
        var liked = star.Icon("star-on", 60, Color.Hex("#C23517")).Center();
        var plain = star.Icon("star-off", 60, Theme.Muted).Center();
        favoriteStar = star.Add(new TabHeader { listObjActive = [liked], objInActive = plain });
        group.Button("Play", "main", 38, Play, icon: "play").Node.Sized(270, 122).TopRight(22, 26);
        BuildChoices(choices = group.Box("choices").BottomBar(IconSwitch.Height, up: 28, margin: Inset));
    }

    // The difficulties take up the room that the switches leave.
    void BuildChoices(Node row)
    {
        row.Row(Gap);
        selectMode = DifficultyStrip.Build(row, IconSwitch.Height).Flex().Get<SelectMode>()!;
        selectMode.onValueChanged = ShowDownload; // each difficulty can have its own download
        switches = [.. options.Switches().Select(build => build(row))];
    }

    void BuildLocked(Node group)
    {
        const float textX = 154, textWidth = 400, pricesWidth = 420;
        lockedPortrait = Portrait.Add(group, 112);
        lockedPortrait.Node.TopLeft(Inset, 18);
        lockedNameTxt = AddLine(group, "title", TextSize.Large, Theme.Cream, textWidth, textX, down: 20, Theme.Title);
        lockedSingerTxt = AddLine(group, "singer", TextSize.Small, Theme.Mist, textWidth, textX, down: 78);
        var opensFor = group.Box("opens for").Sized(pricesWidth, 40).TopRight(Inset, 8);
        opensForTxt = Marquee.Add(opensFor, 28, Theme.Mist, align: Align.Right);
        var prices = group.Box("prices").Sized(pricesWidth, PriceHeight).TopRight(Inset, 50).Row(gap: 18, align: 1);
        (unlockButton, numAdsRemainText) = AddPrice(prices, "advert", width: 178, viewAdsToUnlock);
        (unlockByCoinObject, numCoinNeedText) = AddPrice(prices, "coin", width: 216, OnClickUnlockByCoin);
        iconLock = prices.Icon("lock", 64, Theme.Mist);
    }

    static Label AddLine(Node group, string name, float size, Color color, float width, float x, float down, Font? font = null) =>
        Marquee.Add(group.Box(name).Sized(width, size * 1.4f).TopLeft(x, down), size, color, font);

    static (Button Button, Label Price) AddPrice(Node row, string icon, float width, Action click)
    {
        var button = row.Button(icon, "second", click);
        button.Node.Sized(width, PriceHeight);
        button.Node.Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_ok });
        var content = button.Content!.Box("row").Stretch().Row(gap: 10, align: 0.5f);
        content.Icon(icon, 50, icon == "coin" ? null : Theme.Ink);
        var price = content.Text("price", TextSize.Medium, font: Theme.Title);
        return (button, price);
    }
}
