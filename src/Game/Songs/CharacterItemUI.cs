using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Characters;

namespace Hitline.Game.Songs;

/// <summary>A singer of the character test, with a button for the singer's songs, or for an ad that unlocks the singer.</summary>
public sealed class CharacterItemUI : Component
{
    const float Height = 380, PortraitSize = 210, Inset = 22, ButtonHeight = 116;

    int id;
    CharacterData data = null!;
    CharacterDetailUI detail = null!;
    Image ground = null!;
    Portrait icon = null!;
    Label name = null!;
    Node iconLock = null!, btnDetail = null!, frame = null!;

    public static CharacterItemUI Build(Node parent, CharacterDetailUI detail)
    {
        var node = parent.Plate("singer", "cell").Tall(Height);
        var item = new CharacterItemUI { detail = detail, ground = node.Get<Image>()! };
        item.frame = node.Plate("frame", "frame").Stretch(-12, -12, -12, -12);
        item.icon = Portrait.Add(node, PortraitSize);
        item.icon.Node.TopLeft(Inset, Inset);
        item.name = node.Text("name", TextSize.Large, font: Theme.Title);
        item.name.Node.Stretch(
            left: PortraitSize + 2 * Inset, right: Inset / 2, top: Inset, bottom: Height - PortraitSize - Inset);
        item.btnDetail = AddButton("Songs", "sand", "song", item.ShowCharacterDetail);
        item.iconLock = AddButton("Unlock", "second", "advert", item.UnlockCharacter);
        return node.Add(item);

        Node AddButton(string caption, string kind, string icon, Action click)
        {
            var button = node.Button(caption, kind, 38, click, icon).Node.BottomBar(ButtonHeight, up: Inset, margin: Inset);
            button.Add<ButtonSound>();
            return button;
        }
    }

    public void SetInfo(int index, CharacterData singer)
    {
        (id, data) = (index, singer);
        Refresh();
    }

    /// <summary>Unlocks the singer and the singer's first song, after an ad.</summary>
    public void UnlockCharacter() => Reward.ForAd(() =>
    {
        data.Unlock();
        Refresh();
    });

    public void ShowCharacterDetail() => detail.Show(id, data);

    protected override void OnFrame() => frame.Active = detail.ShownId == id;

    void Refresh()
    {
        var isOpen = data.IsUnlocked;
        icon.Show(data.characterIcon, isOpen);
        ground.Sprite = Theme.Picture(isOpen ? "cell" : "cell-locked");
        name.Color = isOpen ? Theme.Ink : Theme.Cream;
        name.ShowTranslated(CastRecord.Load(data.characterID).name, Theme.Title);
        (btnDetail.Active, iconLock.Active) = (isOpen, !isOpen);
    }
}
