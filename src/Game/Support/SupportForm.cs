using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Game.Support;

/// <summary>A form with an e-mail address and a button that sends it. If sending fails, the player's text is kept.</summary>
public abstract class SupportForm : Component
{
    const float FadeSeconds = 0.3f;

    protected TextField emailInput = null!;

    /// <summary>The message that there is no connection.</summary>
    Node offline = null!;

    /// <summary>Adds the form to a scene, hidden at first.</summary>
    /// <param name="fill">Adds the content above the address.</param>
    /// <param name="note">Text below the address; null for none.</param>
    protected static T Build<T>(Node scene, T form, string title, Action<Node> fill, string? note = null) where T : SupportForm
    {
        var (cover, panel) = scene.Cover(title, PanelOrders.SupportForm, form.Hide);
        panel.Center(0, 60).Column(gap: 24, padding: new(24, 48, 48, 48)).Title(title, form.Hide);
        fill(panel);
        form.emailInput = SearchField.Add(panel, "E-mail address",
            typed => PlayerDataStore.FeedbackAddress.Value = typed, "support");
        form.emailInput.Node.Tall(100);
        if (note is not null) panel.Paragraph(note, TextSize.Small, Theme.Muted);
        form.offline = panel.Paragraph("No connection. Your words stay here until it works.", TextSize.Medium, Theme.Coral).Node;
        panel.Button("Send", "main", TextSize.ExtraLarge, form.Submit).Node.Tall(Kit.MainButtonHeight);
        return cover.Add(form);
    }

    /// <param name="info">What the service knows about the player; null if it hasn't responded.</param>
    public virtual void Show(GetUserInformationResponse? info)
    {
        offline.Active = false;
        var typed = PlayerDataStore.FeedbackAddress.Value;
        emailInput.Text = typed.Length > 0 ? typed : info?.email ?? "";
        Node.Active = true;
    }

    public void Hide() => Node.Active = false;

    /// <summary>Returns what is wrong with the player's input; null if it can be sent.</summary>
    protected abstract string? Validate();

    /// <param name="onResponse">Receives whether the form was accepted, and the reason if not, which may be empty.</param>
    protected abstract void Send(Action<bool, string> onResponse, Action onFailed);

    protected abstract string FailureText { get; }

    void Submit()
    {
        emailInput.Leave();
        emailInput.Text = emailInput.Text.Trim(); // pasted addresses often have spaces around them
        var fault = TextFormat.IsValidEmail(emailInput.Text) ? Validate() : "Please submit your correct email!";
        if (fault is not null)
        {
            ToastManager.Show(fault, atTop: true);
            return;
        }
        if (!ApiRequestRunner.HasServer) return;
        AlphaLoading.Instance.StartLoading(FadeSeconds); // also keeps the form from being sent twice
        Send(OnResponse, () => Finish(FailureText, isOffline: true));
    }

    void OnResponse(bool isAccepted, string message)
    {
        var text = isAccepted ? "Success!"
            : message.Length > 0 ? message
            : FailureText;
        Finish(text, isOffline: false);
        if (isAccepted && Node.Exists()) Hide();
    }

    void Finish(string text, bool isOffline)
    {
        AlphaLoading.EndLoading(FadeSeconds);
        ToastManager.Show(text, atTop: true);
        if (Node.Exists()) offline.Active = isOffline;
    }
}
