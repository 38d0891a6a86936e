using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Game.Support;

/// <summary>Asks players who do well to rate the game, until they have.</summary>
public static class RatePopup
{
    const int RANDOM_SHOW_RANGE = 3;

    /// <summary>Asks now and then, but only if there is a store page for ratings.</summary>
    public static void RandomShow()
    {
        if (!Links.IsWebPage(GameConfig.GAME_URL) || PlayerDataStore.IsRated || Dice.Shared.Int(0, RANDOM_SHOW_RANGE) > 0) return;
        Ask("Do you like it here by the river?", "Not really", "Very much",
            () => Ask("Would you tell others? A rating helps us a lot.", "Later", "Gladly", RateNow));
    }

    // Answering no closes the popup without further questions
    static void Ask(string question, string no, string yes, Action onYes) =>
        CommonPopup.ins.OrNull()?.Show("", question, closeWhenTouchOut: true, new Choice(yes, onYes), new Choice(no, Hide));

    static void RateNow()
    {
        Links.Open(GameConfig.GAME_URL);
        PlayerDataStore.IsRated.Value = true;
        Hide();
    }

    static void Hide() => CommonPopup.ins.OrNull()?.Hide();
}
