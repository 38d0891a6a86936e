namespace Hitline.Rules.Stages;

/// <summary>Words whose letters are to be put in order while the song runs, and what comes of it.</summary>
public sealed class PuzzleRecord
{
    public List<TextGameTextList> dataConfig = [];

    /// <summary>After each right letter, after the last one, after a wrong one, when time is up, and whenever the letters go away.</summary>
    public List<string> onTrueText = [], onCompleteText = [], onWrongText = [], onOutOfTime = [], onClose = [];
}

/// <summary>Words for which there are as many seconds.</summary>
public sealed class TextGameTextList
{
    public float time;
    /// <summary>How often these are taken, compared with the others.</summary>
    public float percent;
    public List<string> listText = [];
}
