using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;

namespace Hitline.Game.Ads;

/// <summary>Asks once whether adverts may be chosen for the player. They start whatever the answer.</summary>
static class Consent
{
    const string Key = "adverts_consent";

    public static IEnumerator Ask()
    {
        if (GameConfig.IS_GDPR_ENABLE <= 0 || Prefs.Has(Key) || CommonPopup.ins.OrNone() is not { } popup) yield break;
        popup.Show("Your privacy", "May we choose adverts that suit you?", closeWhenTouchOut: false,
            new Choice("Agree", () => Answer(1)), new Choice("Decline", () => Answer(0)));
        while (popup.IsShown) yield return null;

        void Answer(int agrees)
        {
            Prefs.SetInt(Key, agrees);
            popup.Hide();
        }
    }
}
