using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Net;

namespace Hitline.Game.Support;

/// <summary>A form for players who want news from the developers by e-mail.</summary>
public sealed class SubmitEmailUI : SupportForm
{
    GetUserInformationResponse? userInformation;

    public static SubmitEmailUI Build(Node scene) => Build(scene, new SubmitEmailUI(), "Stay in touch",
        panel => panel.Paragraph("We rarely write, and only when there’s a new song.", TextSize.Medium, Theme.Muted));

    public override void Show(GetUserInformationResponse? info)
    {
        userInformation = info;
        base.Show(info);
    }

    protected override string FailureText => "Submit failed, please try again!";

    protected override string? Validate() => emailInput.Text == userInformation?.email ? "Your email is already submitted" : null;

    protected override void Send(Action<bool, string> onResponse, Action onFailed) =>
        SupporterClient.FollowUs(emailInput.Text, response => onResponse(response.success, ""), onFailed);
}
