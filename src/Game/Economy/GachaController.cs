using System.Collections;
using Hitline.Engine;
using Hitline.Rules.Economy;
using Hitline.Rules.Storage;

namespace Hitline.Game.Economy;

/// <summary>Opens the lucky dip: at a press, and once by itself when the first tickets for it are there.</summary>
public sealed class GachaController : Component
{
    GachaPopup popup = null!;
    GachaMaster master = null!;

    /// <summary>Adds the dip to a scene, hidden.</summary>
    /// <param name="opensByItself">In the hub.</param>
    /// <returns>What opens it; nothing happens while there is none.</returns>
    public static Action Place(Node scene, bool opensByItself)
    {
        if (RewardSystem.ins.Dips.Current is not { } master) return () => { };
        var popup = GachaPopup.Place(scene, master);
        if (opensByItself) scene.Add(new GachaController { popup = popup, master = master });
        return popup.Open;
    }

    protected override void OnStart()
    {
        if (!PlayerDataStore.IsGachaAutoShown(master.id) && master.CanDraw) Run(OpenAfterGifts());
    }

    // The daily gifts may open by themselves at the same moment
    IEnumerator OpenAfterGifts()
    {
        do yield return null; while (Scenes.Root.Find<LoginBonusPopup>() is not null);
        popup.Open();
        PlayerDataStore.IsGachaAutoShown(master.id).Value = true;
    }
}
