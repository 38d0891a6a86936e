using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Settings;

namespace Hitline.Game.UI;

/// <summary>
/// Shows the text of a file in time with music, a line after the other, and goes when all is read. In the file "--" parts
/// lines, at the start of one it begins a new text, and "++" parts texts of which one is drawn.
/// </summary>
public sealed class SetUITextFromFile : Component
{
    public required Label uiText { get; init; }
    public required string textFile { get; init; }
    public required float bpm { get; init; }

    /// <summary>Beats until the next line, over and over.</summary>
    public float[] textDisplayBeat = [6, 4];

    protected override void OnStart() => Run(ShowTextByBeat((Folder.Content.ReadText(textFile) ?? "").Split("\n--")));

    IEnumerator ShowTextByBeat(string[] blocks)
    {
        var shown = 0;
        foreach (var block in blocks)
        {
            var text = Dice.Common.Pick(block.Trim().Split("++")).Replace("--", "\n");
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
