using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Settings;

namespace Hitline.Game.UI;

/// <summary>
/// Shows the text of a file line by line in time with music, then removes itself. In the file, "--" separates lines, or texts if
/// it is at the start of a line; "++" separates alternatives, one of which is chosen at random.
/// </summary>
public sealed class SetUITextFromFile : Component
{
    public required Label uiText { get; init; }
    public required string textFile { get; init; }
    public required float bpm { get; init; }

    /// <summary>Beats until the next line; the values repeat.</summary>
    public float[] textDisplayBeat = [6, 4];

    protected override void OnStart()
    {
        var text = Folder.Content.ReadText(textFile) ?? "";
        Run(ShowTextByBeat(text.Split("\n--")));
    }

    IEnumerator ShowTextByBeat(string[] blocks)
    {
        var shown = 0;
        foreach (var block in blocks)
        {
            var text = Dice.Shared.Pick(block.Trim().Split("++")).Replace("--", "\n");
            uiText.Text = "";
            foreach (var line in TextTranslator.Translate(text).ToUpperInvariant().Split('\n'))
            {
                uiText.Text = uiText.Text.Length > 0 ? $"{uiText.Text}\n{line}" : line;
                yield return Wait.For(textDisplayBeat[shown++ % textDisplayBeat.Length] * 60 / bpm);
            }
        }
        Node.Destroy();
    }
}
