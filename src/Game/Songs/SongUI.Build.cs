using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.UI;

namespace Hitline.Game.Songs;

// Layout of the cell: two rows for an unlocked song, one for a locked one.
public sealed partial class SongUI
{
    const float Width = Kit.PageWidth, OpenHeight = 308, PlainHeight = 184, LockedHeight = 156, Inset = 20, Gap = 9;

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
    SongOffer offer = SongOffer.Usual;

    /// <summary>Builds a cell, to be used as it is or as a template for copies.</summary>
    public static Node Build(Node? parent = null, SongOffer? offer = null)
    {
        var node = new Node("song", parent).Sized(Width, OpenHeight);
        var cell = node.Add(new SongUI { offer = offer ?? SongOffer.Usual });
        cell.background = node.Add(new Image { Sprite = Look.Picture("cell") });
        cell.BuildOpen(cell.unlockGroup = node.Box("UnlockGroup").Stretch());
        cell.BuildLocked(cell.lockGroup = node.Box("LockGroup").Stretch());
        return node;
    }

    void BuildOpen(Node group)
    {
        portrait = Portrait.Add(group, 140);
        portrait.Node.TopLeft(Inset, Inset);
        downloadButton = DownloadButtonUI.Place(group);
        downloadButton.Node.TopLeft(Inset + 62, Inset + 46);
        songNameTxt = AddLine(group, "title", 44, Look.Ink, 440, 184, 18, Look.Title);
        singerTxt = AddLine(group, "singer", 32, Look.Muted, 440, 184, 76);
        var best = group.Line("Highscore", 32);
        best.Node.Sized(440, 44).TopLeft(184, 116);
        highScore = best.Node.Add(new HighScore { textUI = best });

        var star = group.Box("favorite").Sized(84, 110).TopRight(296, 26);
        star.Add(new Button { Click = toggleLikeSong });
        star.Named("Favourites").Active = offer.HasFavourites;
        var (liked, plain) = (star.Icon("star-on", 60, Color.Hex("#C23517")).Center(), star.Icon("star-off", 60, Look.Muted).Center());
        favoriteStar = star.Add(new TabHeader { listObjActive = [liked], objInActive = plain });
        group.Button("Play", "main", 38, Play, icon: "play").Node.Sized(270, 122).TopRight(22, 26);
        BuildChoices(choices = group.Box("choices").BottomBar(IconSwitch.Height, up: 28, margin: Inset));
    }

    // The difficulties take up the room that the switches leave.
    void BuildChoices(Node row)
    {
        row.Row(Gap);
        selectMode = DifficultyStrip.Place(row, IconSwitch.Height).Rest().Get<SelectMode>()!;
        selectMode.onValueChanged = ShowDownload; // each difficulty can have its own download
        switches = [.. offer.Switches().Select(place => place(row))];
    }

    void BuildLocked(Node group)
    {
        lockedPortrait = Portrait.Add(group, 112);
        lockedPortrait.Node.TopLeft(Inset, 18);
        lockedNameTxt = AddLine(group, "title", 42, Look.Cream, 400, 154, 20, Look.Title);
        lockedSingerTxt = AddLine(group, "singer", 32, Look.Mist, 400, 154, 78);
        opensForTxt = LongText.Add(group.Box("opens for").Sized(420, 40).TopRight(Inset, 8), 28, Look.Mist, align: Align.Right);
        var prices = group.Box("prices").Sized(420, 92).TopRight(Inset, 50).Row(gap: 18, along: 1);
        (unlockButton, numAdsRemainText) = AddPrice(prices, "advert", 178, viewAdsToUnlock);
        (unlockByCoinObject, numCoinNeedText) = AddPrice(prices, "coin", 216, OnClickUnlockByCoin);
        iconLock = prices.Icon("lock", 64, Look.Mist);
    }

    static Label AddLine(Node group, string name, float size, Color color, float width, float x, float down, Font? font = null) =>
        LongText.Add(group.Box(name).Sized(width, size * 1.4f).TopLeft(x, down), size, color, font);

    static (Button Button, Label Price) AddPrice(Node row, string icon, float width, Action click)
    {
        var button = row.Button(icon, "second", click);
        button.Node.Sized(width, 92);
        button.Node.Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_ok });
        var content = button.Content!.Box("row").Stretch().Row(gap: 10, along: 0.5f);
        content.Icon(icon, 50, icon == "coin" ? null : Look.Ink);
        var price = content.Line("price", 36, font: Look.Title);
        return (button, price);
    }
}
