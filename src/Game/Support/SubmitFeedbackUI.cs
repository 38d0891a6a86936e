using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Net;
using Hitline.Rules.Storage;

namespace Hitline.Game.Support;

/// <summary>A form for reporting problems and wishes to the developers.</summary>
public sealed class SubmitFeedbackUI : SupportForm
{
    const int MaxLetters = 800;
    const float MinHeight = 300, MaxHeight = 800, Inset = 32;

    TextField feedbackInput = null!;
    FeedbackType feedbackType;

    public static SubmitFeedbackUI Build(Node scene)
    {
        var form = new SubmitFeedbackUI();
        return Build(scene, form, "Feedback", form.AddContent, note: "We’ll only use your address to reply.");
    }

    public override void Show(GetUserInformationResponse? info)
    {
        feedbackInput.Text = PlayerDataStore.FeedbackDraft;
        base.Show(info);
    }

    protected override string FailureText => "Submit feedback failed, please try again!";

    protected override string? Validate() => feedbackInput.Text.Length == 0 ? "Please input your feedback!" : null;

    protected override void Send(Action<bool, string> onResponse, Action onFailed)
    {
        var feedback = new Feedback { type = feedbackType, email = emailInput.Text, content = feedbackInput.Text };
        SupporterClient.SendFeedback(feedback, response =>
        {
            if (response.success) PlayerDataStore.FeedbackDraft.Reset();
            onResponse(response.success, response.message);
        }, onFailed);
    }

    void AddContent(Node panel)
    {
        panel.Paragraph("What squeaks? What do you miss? We read everything.", TextSize.Medium, Theme.Muted);
        var kinds = panel.Box("kinds").Row(gap: 14);
        kinds.Add<TabController>();
        foreach (var type in Enum.GetValues<FeedbackType>())
        {
            var kind = kinds.Box($"{type}").Tall(96).Flex();
            kind.MakeTab(tab => tab.Caption($"{type}", TextSize.Medium, align: Align.Center), () => feedbackType = type)
                .setActive(type == feedbackType);
        }

        var field = panel.Plate("message", "field").Column(padding: new(Inset, Inset, Inset, Inset), minHeight: MinHeight);
        var hint = field.Paragraph("What happened, and what did you expect?", TextSize.Medium, Theme.Mist);
        hint.VerticalAlign = 0;
        hint.Node.Stretch(Inset, Inset, Inset, Inset).Floating();
        var text = field.Text("text", TextSize.Medium, Theme.Cream);
        text.Wraps = true;
        feedbackInput = field.Add(new TextField { Label = text, MaxLetters = MaxLetters, MaxHeight = MaxHeight });
        feedbackInput.Changed = typed =>
        {
            hint.Node.Active = typed.Length == 0;
            PlayerDataStore.FeedbackDraft.Value = typed;
        };
    }
}
