using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Story;
using Hitline.Game.UI;
using Hitline.Rules.Settings;

namespace Hitline.Game.Tests;

public sealed class DialogTests : GameTest
{
    int ended;

    Dialog Talk(string? text, Action<Dialog>? shape = null)
    {
        var box = NewNode().Canvas("box");
        Node rio = new("rio", box), crow = new("crow", box);
        var dialog = box.Add(new Dialog
        {
            dialogText = box.Text("text", 40), dialogTextAsset = text, listCustomPlayer = [rio, crow],
        });
        shape?.Invoke(dialog);
        dialog.Load("maps/nothing", () => ended++);
        return dialog;
    }

    [Fact]
    public void A_press_completes_the_line_being_typed_and_the_next_press_moves_on()
    {
        var dialog = Talk(":rio::Hello, you there!\n:crow::Pay.");
        Run(0.5);
        Assert.InRange(dialog.dialogText.ShownCount, 8, 10);
        Press(Key.Enter);
        Assert.True(dialog.dialogText.ShownCount > 100);
        Assert.Equal("rio", dialog.GetCurrentPlayer()!.Name);
        Press(Key.Enter);
        Assert.Equal(("Pay.", "crow"), (dialog.dialogText.Text, dialog.GetCurrentPlayer()!.Name));
        Assert.Equal([false, true], dialog.listCustomPlayer.Select(player => player.Active));
        Run(1);
        Assert.Equal(0, ended);
        Press(Key.Enter);
        Assert.Equal((1, false), (ended, dialog.IsActive));
    }

    [Fact]
    public void Speakers_keep_the_expression_of_their_line_once_it_is_complete()
    {
        var crow = Cast.Build("corvan");
        var dialog = Talk(":corvan:SingLongStart3:Halt. Nobody crosses without paying.",
            dialog => dialog.listCustomPlayer[0] = crow);
        Run(4);
        Assert.True(dialog.dialogText.ShownCount > 100);
        Assert.Equal(("SingLongStart3", 0), (crow.Get<Animator>()!.State!.Name, crow.Get<Animator>()!.Speed));
    }

    [Fact]
    public void The_dialog_box_also_shows_the_previous_line_and_its_speaker()
    {
        Write("maps/toll.txt", """
            { "dialogue": [
                { "portrait": "corvan", "expression": "", "text": "Pay.", "sound": "spark" },
                { "portrait": "bombo", "expression": "", "text": "No." }] }
            """);
        var talk = new Rules.Stages.StageThing { dialogue = "toll", autoRun = true, listCustomSound = ["spark"] };
        var dialog = DialogBox.BuildCanvas(NewNode(), talk).Find<Dialog>()!;
        dialog.Load();
        Assert.False(dialog.dialogTextBefore!.IsActive);
        Assert.NotNull(dialog.GetSound("spark"));
        Run(1.5);
        Assert.Equal(("No.", "Pay."), (dialog.dialogText.Text, dialog.dialogTextBefore.Text));
        Assert.Equal(["corvan"], dialog.listCustomPlayerBefore.Where(player => player.IsActive).Select(player => player.Name));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("""{ "dialogue": [""")]
    [InlineData("""{ "dialogue": [{ "portrait": "crow" }] }""")]
    public void Broken_or_empty_dialogs_end_at_once(string? text)
    {
        Talk(text);
        Assert.Equal(1, ended);
        ExpectErrors(text == "" ? 0 : 1);
    }

    [Fact]
    public void Dialogs_can_advance_automatically_or_show_a_single_random_line()
    {
        Talk(":rio::Hi\n:crow::Pay.", dialog => dialog.autoRun = true);
        Run(2.2); // each line stays for a second
        Assert.Equal(0, ended);
        Run(0.3);
        Assert.Equal(1, ended);
        var random = Talk(":rio::Hi\n:crow::Pay.", dialog => dialog.isRandomText = true);
        random.NextLine();
        random.NextLine();
        Assert.Equal(2, ended);
    }

    [Fact]
    public void Dialogs_are_translated_and_end_when_hidden_but_not_when_their_scene_closes()
    {
        SettingController.CurrentLanguage.Value = 0;
        var dialog = Talk(":rio::A long note! Hold it down until it ends.");
        Assert.StartsWith("Eine lange Note", dialog.dialogText.Text);
        dialog.Node.Active = false;
        Assert.Equal(1, ended);
        Talk(":rio::Hi");
        Open("Test");
        Assert.Equal(1, ended);
    }
}
