using Hitline.Rules.Story;

namespace Hitline.Rules.Tests.Story;

public class DialogueTests
{
    [Theory]
    [InlineData(":player:smile:Hello: you there!\r\n\n  \n:crow:frown:Pay.", "player/smile/Hello: you there! crow/frown/Pay.")]
    // One line has no expression, so no line is read with one
    [InlineData(":player:smile:Hello\n:crow:Pay.", "player//smile:Hello crow//Pay.")]
    [InlineData("::\n:crow:Pay.", "crow//Pay.")]
    [InlineData(":crow", "crow//")]
    [InlineData("", "")]
    // A line without a speaker
    [InlineData(":player:smile:Hello!\n\nWho put the kettle on?\n:crow:frown:Pay.", "player/smile/Hello! crow/frown/Pay.", 3)]
    [InlineData("""{ "dialogue": [{ "portrait": "crow", "expression": "frown", "text": "Pay.", "sound": "caw" }] }""",
        "crow/frown/Pay.")]
    public void Dialogues_can_be_written_as_text_or_JSON(string text, string lines, params int[] leftOut)
    {
        List<int> reported = [];
        var read = DialogueLine.Read(text, (line, _) => reported.Add(line));
        Assert.Equal(lines, string.Join(' ', read.Select(line => $"{line.Speaker}/{line.Expression}/{line.Text}")));
        Assert.Equal(leftOut, reported);
    }

    [Theory]
    [InlineData("""{ "dialogue": [""")]
    [InlineData("""{ "dialog": [] }""")]
    [InlineData("""{ "dialogue": [{ "portrait": "crow", "text": "Pay." }] }""")]
    public void Broken_dialogues_are_rejected(string text) => Assert.Throws<FormatException>(() => DialogueLine.Read(text));
}
