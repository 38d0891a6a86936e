using Hitline.Engine;
using Hitline.Rules.Economy;
using Hitline.Rules.Storage;

namespace Hitline.Game.Economy;

/// <summary>Counts the days on which the player comes, and shows the daily gifts by itself when one waits.</summary>
public sealed class LoginBonusController : Component
{
    LoginBonusPopup popup = null!;
    LoginBonusMaster master = null!;

    /// <summary>Adds the gifts to a scene, hidden.</summary>
    /// <returns>What opens them; nothing happens while there are none.</returns>
    public static Action Place(Node scene)
    {
        if (RewardSystem.ins.Gifts.Current is not { } master) return () => { };
        var controller = scene.Add(new LoginBonusController { popup = LoginBonusPopup.Place(scene, master), master = master });
        return controller.ShowLoginBonusPopup;
    }

    /// <summary>Counts once more: midnight may have passed over an open hub.</summary>
    public void ShowLoginBonusPopup()
    {
        master.CalculateLoginBonusReward();
        popup.Show();
    }

    protected override void OnStart()
    {
        master.CalculateLoginBonusReward();
        if (PlayerDataStore.loginBonusPopupShown || master.NextToClaim is null) return;
        if (PlayerDataStore.GameLaunchCount <= 1) return; // who comes from the lesson looks for the story; a dot tells of the gift
        popup.Show();
        PlayerDataStore.loginBonusPopupShown = true;
    }
}
