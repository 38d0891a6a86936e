using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Storage;

namespace Hitline.Game.Modes;

/// <summary>A panel that shows the guns one at a time. Changing to another gun costs an ad.</summary>
public sealed class SelectGunController : Component
{
    readonly GunsConfig guns = GunsConfig.Load();
    Image picture = null!;
    Label name = null!, text = null!, guideText = null!;
    Node btnSelectGun = null!;
    int currentIndex;

    public static SelectGunController Build(Node scene)
    {
        var select = new SelectGunController();
        var (cover, panel) = scene.Cover("guns", PanelOrders.Guns, select.Hide);
        panel.Top(430).Column(gap: 22, padding: new(44, 56, 56, 56)).Title("Guns", select.Hide);
        var row = panel.Box("gun").Row(gap: 20);
        row.IconButton("previous", "sand", 110, select.PrevGun);
        select.picture = row.Plate("well", "well").Tall(460).Flex().Box("picture").Center().Add(new Image());
        row.IconButton("next", "sand", 110, select.NextGun);
        select.name = panel.Text("name", 52, align: Align.Center, font: Theme.Title);
        select.text = panel.Text("text", TextSize.Medium, align: Align.Center);
        select.guideText = panel.Text("guide", 34, Theme.Muted, Align.Center);
        foreach (var label in (Label[])[select.name, select.text, select.guideText]) label.Wraps = true;
        select.btnSelectGun = panel.Button("Select", "main", TextSize.ExtraLarge, select.SelectGun, "advert")
            .Node.Tall(Kit.MainButtonHeight);
        return cover.Add(select);
    }

    /// <summary>Opens the panel with the gun that is in use.</summary>
    public void Show()
    {
        Node.Active = true;
        ShowGun(guns.Current is { } current ? guns.listGuns.IndexOf(current) : 0);
    }

    public void Hide() => Node.Active = false;

    public void NextGun() => ShowGun(currentIndex + 1);
    public void PrevGun() => ShowGun(currentIndex - 1);

    public void SelectGun()
    {
        var chosen = currentIndex;
        Reward.ForAd(() =>
        {
            PlayerDataStore.currentGunId.Value = guns.listGuns[chosen].gunID;
            ShowGun(chosen);
        });
    }

    void ShowGun(int index)
    {
        var count = guns.listGuns.Count;
        if (count == 0) return;
        currentIndex = (index + count) % count;
        var gun = guns.listGuns[currentIndex];
        var isCurrent = gun == guns.Current;
        picture.Sprite = Atlas.Get("shooting")[gun.drawing];
        picture.Node.Sized(picture.Sprite.Size.X, picture.Sprite.Size.Y);
        name.ShowTranslated(gun.name, Theme.Title);
        text.ShowTranslated(gun.text);
        guideText.ShowTranslated(isCurrent ? "You are selected this gun" : "Watch an ads to try this gun");
        btnSelectGun.Active = !isCurrent;
    }
}
