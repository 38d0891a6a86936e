namespace Hitline.Rules.Stages;

/// <summary>A puzzle during the song, in which letters must be put in order: its words, and the calls for each outcome.</summary>
public sealed class PuzzleRecord
{
    public List<TextGameTextList> dataConfig = [];

    /// <summary>Calls after each right letter, the last one or a wrong one, when time runs out, and on closing.</summary>
    public List<string> onTrueText = [], onCompleteText = [], onWrongText = [], onOutOfTime = [], onClose = [];
}

/// <summary>Words with the same time limit in seconds.</summary>
public sealed class TextGameTextList
{
    public float time;
    /// <summary>How often a word is taken from this list, compared with the others.</summary>
    public float percent;
    public List<string> listText = [];
}
