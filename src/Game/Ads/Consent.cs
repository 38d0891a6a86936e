using System.Collections;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Game.Ads;

/// <summary>Asks the player once for consent to personalised ads. Ads are shown whatever the answer.</summary>
static class Consent
{
    public static IEnumerator Ask()
    {
        if (GameConfig.IS_GDPR_ENABLE <= 0 || PlayerDataStore.AgreesToAds.IsStored) yield break;
        if (CommonPopup.ins.OrNull() is not { } popup) yield break;
        popup.Show("Your privacy", "May we show you personalised ads?", closeWhenTouchOut: false,
            new Choice("Agree", () => Answer(true)), new Choice("Decline", () => Answer(false)));
        while (popup.IsShown) yield return null;

        void Answer(bool agrees)
        {
            PlayerDataStore.AgreesToAds.Value = agrees;
            popup.Hide();
        }
    }
}
