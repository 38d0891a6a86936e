using Hitline.Engine;
using Hitline.Game.Support;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Server.Tests;

/// <summary>Tests the forms of the hub's support panel with the service that receives them.</summary>
public sealed class SupportTests : OnlineTest
{
    const string Feedback = "/supporter/feedback", FollowUs = "/supporter/follow-us", Known = "/supporter/user-information";

    static SubmitFeedbackUI Letter => Find<SubmitFeedbackUI>();
    static SubmitEmailUI Address => Find<SubmitEmailUI>();

    static string? Toast => Scenes.Persistent.FindAll<Toast>().LastOrDefault()?.Node.Find<Label>()!.Text;

    [Theory]
    [InlineData(null, "Sent!", false, false)]
    [InlineData("""{ "success": false, "message": "Too long." }""", "Too long.", true, false)]
    [InlineData("""{ "success": false }""", "Your message could not be sent. Please try again.", true, false)]
    [InlineData("Please log in.", "Your message could not be sent. Please try again.", true, true)]
    public void Feedback_is_sent_or_kept_as_a_draft_if_sending_fails(string? response, string toast, bool stays, bool isOffline)
    {
        OpenSupport();
        if (response is not null) SetResponse(Feedback, response);
        Find<CustomerSupportController>().ShowFeedbackScreen();
        Wait(() => Letter.IsActive);
        Press("Bug", Letter);
        Write(Letter, " ann@river.example ", "Die Trommel quietscht. Öfter!");
        Press("Send", Letter);
        Wait(() => Toast == toast);

        var isOfflineShown = Letter.Node.FindAll<Label>().Any(line => line.Text.StartsWith("No connection"));
        Assert.Equal((stays, isOffline), (Letter.IsActive, isOfflineShown));
        Assert.Equal(1, CountRequests(Feedback));
        OpenSupport(); // as after a song, or a new start
        Letter.Show(null);
        Assert.Equal(stays ? "Die Trommel quietscht. Öfter!" : "", Letter.Node.Find<TextField>()!.Text);
        if (stays) return;
        Assert.Equal(["1 ann@river.example Die Trommel quietscht. Öfter!"],
            Server.Data.Find<string>("select type || ' ' || email || ' ' || content from feedback"));
    }

    [Theory]
    [InlineData("", "words", "Please enter a valid e-mail address.")]
    [InlineData("ann@river", "", "Please enter a valid e-mail address.")]
    [InlineData("ann@river.example", "", "Please write a few words first.")]
    public void Invalid_feedback_is_rejected_before_it_is_sent(string email, string words, string toast)
    {
        OpenSupport();
        Letter.Show(null);
        Write(Letter, email, words);
        Press("Send", Letter);
        Frame();
        Assert.Equal((toast, 0, true), (Toast, CountRequests(Feedback), Letter.IsActive));
    }

    [Fact]
    public void An_email_address_is_submitted_only_once_and_can_be_sent_again_after_an_error()
    {
        OpenSupport();
        Server.Faults.Set(FollowUs, Fault.Broken);
        Address.Show(null);
        Write(Address, "ann@river.example");
        Press("Send", Address);
        Wait(() => Toast == "That could not be sent. Please try again.");
        Assert.True(Address.IsActive);
        Server.Faults.Clear();
        Press("Send", Address);
        Wait(() => !Address.IsActive);
        Assert.Equal("Sent!", Toast);

        PlayerDataStore.FeedbackAddress.Reset();
        OpenSupport();
        Find<CustomerSupportController>().ShowSubmitEmailScreen();
        Wait(() => Address.IsActive);
        Press("Send", Address); // the service knows the address, so the form already shows it
        Frame();
        Assert.Equal(("We already have this address.", 2), (Toast, CountRequests(FollowUs)));
    }

    [Theory]
    [InlineData(Fault.Silent)]
    [InlineData(Fault.Wrong)]
    [InlineData(Fault.Gone)]
    public void Support_forms_open_even_if_the_service_fails(Fault fault)
    {
        Server.Faults.Set(Known, fault);
        OpenSupport();
        Find<CustomerSupportController>().ShowFeedbackScreen();
        Wait(() => Letter.IsActive);
    }

    static void OpenSupport()
    {
        PlayerDataStore.loginBonusPopupShown = true;
        Scenes.Load(SceneNames.SCENE_MODE_SELECT);
        for (var frames = 0; frames < 3; frames++) Frame();
        Find<CustomerSupportController>().Node.Active = true;
        Frame();
    }

    int CountRequests(string path) =>
        Server.Data.Find<string>("select address from requests where address like @path", new { path = path + "%" }).Count;

    static T Find<T>() where T : Component => Scenes.Root.Find<T>(withHidden: true)!;

    static void Write(SupportForm form, string email, string? words = null)
    {
        var fields = form.Node.FindAll<TextField>().ToList();
        fields[^1].Text = email;
        if (words is not null) fields[0].Text = words;
    }

    static void Press(string caption, Component form) =>
        form.Node.FindAll<Button>().First(button => button.Node.Name == caption).Click!();
}
