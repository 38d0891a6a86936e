using System.Collections;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Economy;
using Hitline.Rules.Storage;

namespace Hitline.Game.Economy;

/// <summary>Opens the lucky dip at the press of a button, and once by itself as soon as the player has enough tickets.</summary>
public sealed class GachaController : Component
{
    GachaPopup popup = null!;
    GachaMaster master = null!;

    /// <summary>Adds the lucky dip to a scene, hidden.</summary>
    /// <param name="opensByItself">Whether it may open without a press, as in the hub.</param>
    /// <returns>The action that opens it; does nothing if there is no lucky dip.</returns>
    public static Action Build(Node scene, bool opensByItself)
    {
        if (RewardSystem.ins.LuckyDips.Current is not { } master) return () => { };
        var popup = GachaPopup.Build(scene, master);
        if (opensByItself) scene.Add(new GachaController { popup = popup, master = master });
        return popup.Open;
    }

    protected override void OnStart()
    {
        if (!PlayerDataStore.IsGachaAutoShown(master.id) && master.CanDraw) Run(OpenAfterGifts(BackKey.Top));
    }

    // Waits for the daily gifts and for news, which may open by themselves at the same time. If the player has gone on to another
    // screen or panel by then, the lucky dip opens on the next visit
    IEnumerator OpenAfterGifts(BackKey? screen)
    {
        do yield return null;
        while (Scenes.Root.Find<LoginBonusPopup>() is not null
            || RewardSystem.ins.HasNews
            || Scenes.Persistent.Find<RewardReceivedPopup>() is { IsShown: true });
        if (BackKey.Top != screen) yield break;
        popup.Open();
        PlayerDataStore.IsGachaAutoShown(master.id).Value = true;
    }
}
