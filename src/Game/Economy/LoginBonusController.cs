using Hitline.Engine;
using Hitline.Rules.Economy;
using Hitline.Rules.Storage;

namespace Hitline.Game.Economy;

/// <summary>
/// Counts the days on which the player starts the game, and opens the daily gifts automatically when one can be claimed.
/// </summary>
public sealed class LoginBonusController : Component
{
    LoginBonusPopup popup = null!;
    LoginBonusMaster master = null!;

    /// <summary>Adds the daily gifts to a scene, hidden.</summary>
    /// <returns>The action that opens them; does nothing if there are no gifts.</returns>
    public static Action Build(Node scene)
    {
        if (RewardSystem.ins.DailyGifts.Current is not { } master) return () => { };
        var popup = LoginBonusPopup.Build(scene, master);
        var controller = scene.Add(new LoginBonusController { popup = popup, master = master });
        return controller.ShowLoginBonusPopup;
    }

    /// <summary>Counts the days again before opening, as midnight may have passed while the hub was open.</summary>
    public void ShowLoginBonusPopup()
    {
        master.CalculateLoginBonusReward();
        popup.Show();
    }

    protected override void OnStart()
    {
        master.CalculateLoginBonusReward();
        if (PlayerDataStore.loginBonusPopupShown || master.NextToClaim is null) return;
        // New players who come from the tutorial aren't interrupted; a dot in the hub points to the gift
        if (PlayerDataStore.GameLaunchCount <= 1) return;
        popup.Show();
        PlayerDataStore.loginBonusPopupShown = true;
    }
}
