using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Game.Debug;

/// <summary>A weapon that can be chosen.</summary>
/// <param name="Id">Used in saved data, so it must never change.</param>
/// <param name="Drawing">Name of the sprite in art/shooting.</param>
/// <param name="Coins">Price in coins; at 0 the weapon costs an ad.</param>
public sealed record Weapon(string Id, string Drawing, int Coins)
{
    public string Name => Id.Replace('-', ' ');
    public Saved<bool> IsUnlocked => PlayerDataStore.IsWeaponUnlocked(Id);
}

/// <summary>A panel with a row of weapons. A click selects one; the buttons below unlock it or put it in use.</summary>
public sealed class WeaponSelect : Component
{
    const float CellSize = 220;

    static readonly Weapon[] all =
    [
        new("fizz-bottle", "gun-fizz", 0), new("watering-can", "gun-can", 50), new("slingshot", "gun-sling", 0),
    ];

    /// <summary>Weapons that are free. They include the first one, which is in use until another is chosen.</summary>
    static readonly Weapon[] listDefault = [all[0]];

    readonly List<(Weapon Weapon, Node Frame, Node Lock, Node Tick)> cells = [];
    Image tWeaponShow = null!;
    Label tName = null!, tCoinNumber = null!;
    Node gButtonUse = null!, gButtonUnlockAds = null!, gButtonUnlockCoin = null!;

    /// <summary>The weapon on which the buttons act.</summary>
    public Weapon Selected { get; private set; } = all[0];

    static Saved<string> InUse => PlayerDataStore.InUseWeapon(all[0].Id);

    public static WeaponSelect Build(Node scene)
    {
        var select = new WeaponSelect();
        var (cover, panel) = scene.Cover("weapons", PanelOrders.Weapons, select.Close);
        panel.Center().Column(gap: 26, padding: new(44, 56, 56, 56)).Title("Weapons", select.Close);
        select.tWeaponShow = panel.Plate("well", "well").Tall(420).Box("picture").Center().Add(new Image());
        select.tName = panel.Text("name", 52, align: Align.Center, font: Theme.Title);
        var row = panel.Box("weapons").Tall(CellSize + 30).ScrollingRow(CellSize + 30, gap: 26, padding: new(14, 14, 14, 14));
        foreach (var weapon in all) select.AddCell(row, weapon);
        select.gButtonUse = panel.Button("Use", "main", TextSize.ExtraLarge, select.OnPreviewUse).Node.Tall(Kit.MainButtonHeight);
        select.gButtonUnlockAds = panel.Button("Unlock", "main", TextSize.ExtraLarge, select.OnPreviewUnlockWithAds, "advert")
            .Node.Tall(Kit.MainButtonHeight);
        select.gButtonUnlockCoin = panel.Button("coins", "main", select.OnUnlockWithCoin).Node.Tall(Kit.MainButtonHeight);
        var price = select.gButtonUnlockCoin.Get<Button>()!.Content!.Box("price").Stretch().Row(gap: 16, align: 0.5f);
        price.Icon("coin", 60);
        select.tCoinNumber = price.Text("price", TextSize.ExtraLarge, font: Theme.Title);
        return cover.Add(select);
    }

    void AddCell(Node row, Weapon weapon)
    {
        var cell = row.Plate(weapon.Id, "well").Sized(CellSize, CellSize);
        cell.Add(new Button { Click = () => OnCellClick(weapon) });
        cell.Picture("picture", Atlas.Get("shooting")[weapon.Drawing], 0.5f).Node.Center();
        var frame = cell.Plate("frame", "frame").Stretch(-12, -12, -12, -12);
        var padlock = cell.Mark("lock", 60, Theme.Deep).TopRight(8, 8);
        var tick = cell.Mark("check", 60, Theme.Leaf).TopRight(8, 8);
        cells.Add((weapon, frame, padlock, tick));
    }

    /// <summary>Opens the panel with the weapon in use selected.</summary>
    public void Open()
    {
        foreach (var weapon in listDefault)
            if (!weapon.IsUnlocked) weapon.IsUnlocked.Value = true;
        Node.Active = true;
        OnCellClick(GetWeapon());
    }

    public void Close()
    {
        Node.Active = false;
        AdsManager.ShowAdsAndLoading(isMain: false);
    }

    public static Weapon GetWeapon() => Array.Find(all, weapon => weapon.Id == InUse) ?? all[0];

    public void OnCellClick(Weapon weapon)
    {
        Selected = weapon;
        UpdateState();
    }

    public void OnPreviewUse()
    {
        if (!Selected.IsUnlocked) return;
        InUse.Value = Selected.Id;
        AnalyticsEvents.OnDesignEvent("Game:WeaponSelect:" + Selected.Id, 1);
        UpdateState();
    }

    public void OnPreviewUnlockWithAds()
    {
        var weapon = Selected;
        Reward.ForAd(() => Unlock(weapon));
    }

    public void OnUnlockWithCoin()
    {
        if (Selected.IsUnlocked) return;
        if (PlayerDataStore.GetCoin() < Selected.Coins) ToastManager.Show("Not enough coin!");
        else Unlock(Selected, Selected.Coins);
    }

    /// <summary>Unlocks a weapon and puts it in use.</summary>
    void Unlock(Weapon weapon, int price = 0)
    {
        Prefs.RunTransaction(() =>
        {
            PlayerDataStore.SubtractCoin(price);
            weapon.IsUnlocked.Value = true;
            InUse.Value = weapon.Id;
        });
        AnalyticsEvents.OnDesignEvent("Game:WeaponUnlock:" + weapon.Id, 1);
        OnCellClick(weapon);
    }

    void UpdateState()
    {
        foreach (var (weapon, frame, padlock, tick) in cells)
        {
            frame.Active = weapon == Selected;
            padlock.Active = !weapon.IsUnlocked;
            tick.Active = weapon == GetWeapon();
        }
        tWeaponShow.Sprite = Atlas.Get("shooting")[Selected.Drawing];
        tWeaponShow.Node.Sized(tWeaponShow.Sprite.Size.X, tWeaponShow.Sprite.Size.Y);
        tName.Text = Selected.Name;
        tCoinNumber.Text = Selected.Coins.ToString(CultureInfo.InvariantCulture);
        gButtonUse.Active = Selected.IsUnlocked && Selected != GetWeapon();
        gButtonUnlockAds.Active = !Selected.IsUnlocked && Selected.Coins < 1;
        gButtonUnlockCoin.Active = !Selected.IsUnlocked && Selected.Coins > 0;
    }
}
