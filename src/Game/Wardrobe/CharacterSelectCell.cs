using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;

namespace Hitline.Game.Wardrobe;

/// <summary>An item on a page of the wardrobe, with marks for locked, selected and in use.</summary>
public sealed class CharacterSelectCell : Component
{
    const float Size = 168, MarkSize = 60, Overhang = 8, Room = 14, NameHeight = 70;

    string picture = "";
    Portrait icon = null!;
    DownloadButtonUI download = null!;
    Node gLock = null!, gSelect = null!, gInUse = null!;

    public required CharacterResource Item { get; init; }

    /// <param name="onDownloaded">Called when the download of the item has ended, successfully or not.</param>
    public static CharacterSelectCell Build(Node row, CharacterResource item, string picture, Action select, Action onDownloaded)
    {
        var node = row.Box(item.id).Sized(Size, Room + Size + 8 + NameHeight);
        var cell = new CharacterSelectCell { Item = item, picture = picture };
        cell.gSelect = node.Plate("frame", "frame").Sized(Size + 2 * Overhang, Size + 2 * Overhang).Top(Room - Overhang);
        cell.icon = Portrait.Add(node, Size);
        cell.icon.Node.Top(Room);
        var name = node.Text("name", 28, Theme.Mist, Align.Center);
        name.Wraps = true;
        name.PrefersOneLine = true;
        name.VerticalAlign = 0;
        name.Node.BottomBar(NameHeight);
        name.ShowTranslated(item.name);
        cell.gLock = node.Mark("lock", MarkSize, Theme.Deep).TopRight(-Overhang, 0);
        cell.gInUse = node.Mark("check", MarkSize, Theme.Leaf).TopRight(-Overhang, 0);
        node.Add(new Button { Click = select });
        node.Add<ButtonSound>();
        cell.download = DownloadButtonUI.Build(node);
        cell.download.Node.TopLeft(0, Room + Size - 92);
        cell.download.Ended = onDownloaded;
        return node.Add(cell);
    }

    public void Download() => download.Download();

    /// <param name="isHidden">Whether a locked item is shown as a silhouette until it is selected.</param>
    public void UpdateStatus(bool isLocked, bool isSelected, bool isInUse, bool isHidden)
    {
        gLock.Active = isLocked;
        gSelect.Active = isSelected;
        gInUse.Active = isInUse;
        icon.Show(picture, !isHidden || !isLocked || isSelected);
        var isOffered = isSelected || GameConfig.ENABLE_DOWNLOAD_CHARACTER_BUTTON >= 1;
        download.Show(isOffered && Item.Pack is { } pack ? [pack] : []);
    }
}
