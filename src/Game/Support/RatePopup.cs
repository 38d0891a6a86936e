using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Game.Support;

/// <summary>Asks players who do well whether they would rate the game, until they have.</summary>
public static class RatePopup
{
    const int RANDOM_SHOW_RANGE = 3;

    /// <summary>Comes now and then, and only where there is a store to rate it in.</summary>
    public static void RandomShow()
    {
        if (!Links.IsWebPage(GameConfig.GAME_URL) || PlayerDataStore.IsRated || Dice.Common.Int(0, RANDOM_SHOW_RANGE) > 0) return;
        Ask("Do you like it here by the river?",
            "Very much", () => Ask("Would you tell others? A rating helps us a lot.", "Gladly", RateNow, "Later"),
            "Not really", () => Ask("Thank you for being honest. Would you put that in a rating?", "All right", RateNow, "No, thanks"));
    }

    static void Ask(string question, string yes, Action onYes, string no, Action? onNo = null) =>
        CommonPopup.ins.OrNone()?.Show("", question, closeWhenTouchOut: true, new Choice(yes, onYes), new Choice(no, onNo ?? Hide));

    static void RateNow()
    {
        Links.Open(GameConfig.GAME_URL);
        PlayerDataStore.IsRated.Value = true;
        Hide();
    }

    static void Hide() => CommonPopup.ins.OrNone()?.Hide();
}
