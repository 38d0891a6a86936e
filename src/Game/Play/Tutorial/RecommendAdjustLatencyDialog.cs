using Hitline.Engine;
using Hitline.Game.Settings;
using Hitline.Game.Story;
using Hitline.Game.UI;

namespace Hitline.Game.Play;

/// <summary>Asks whether the sound is late. If the player says yes, opens the check of the note delay.</summary>
public sealed class RecommendAdjustLatencyDialog : Component
{
    Dialog dialog = null!;
    Node buttonYes = null!, buttonNo = null!, buttonContinue = null!;

    /// <param name="box">Has a dialog with two lines: the question, and a remark for after the check.</param>
    public static void Build(Node box)
    {
        var question = box.Add(new RecommendAdjustLatencyDialog
        {
            dialog = box.Get<Dialog>()!, buttonContinue = box.Child("Next")!,
        });
        question.dialog.AwaitsAnswer = true;
        box.Add(new BackKey { Press = question.dialog.End });
        question.buttonNo = box.Button("No", "sand", 40, question.dialog.End).Node.Sized(220, 108).BottomRight(372, 18);
        question.buttonYes = box.Button("Yes", "main", 40, question.OnClickYes).Node.Sized(320, 108).BottomRight(32, 18);
        question.buttonContinue.Active = false;
    }

    public void OnClickYes()
    {
        if (Scenes.Root.Find<SettingPanel>(withHidden: true) is not { } settings
            || Scenes.Root.Find<SettingAdjustLatencyAudioController>(withHidden: true) is not { } check)
        {
            dialog.End();
            return;
        }
        settings.Show();
        check.Show();
        buttonYes.Active = buttonNo.Active = false;
        buttonContinue.Active = true;
        dialog.OnSkip(); // the question may still be typing
        dialog.AwaitsAnswer = false;
        dialog.NextLine();
    }
}
