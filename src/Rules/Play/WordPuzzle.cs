using Hitline.Base;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Play;

/// <summary>The letters of a word, to be pressed in its order before time is up. The first wrong one ends it.</summary>
public sealed class WordPuzzle(PuzzleRecord record, SongScript song)
{
    public const int MostLetters = 6;

    /// <summary>It may stand so much longer, if the player has nothing to sing meanwhile.</summary>
    const double MostExtraSeconds = 2;

    /// <summary>Grows with each word.</summary>
    public int Round { get; private set; }

    public bool IsOpen { get; private set; }
    public string Word { get; private set; } = "";

    /// <summary>Those of the word, mixed up.</summary>
    public string Letters { get; private set; } = "";

    /// <summary>How many of the word are found.</summary>
    public int Found { get; private set; }

    /// <summary>Seconds of the song; and how many there are for the word.</summary>
    public double EndsAt { get; private set; }
    public double Seconds { get; private set; }

    /// <summary>It lies over the lanes: the stage asks while the opponent sings, and only who sings for the player is free then.</summary>
    bool MayAsk => !song.IsCatchingUp && !song.Setup.Choice.isSwapCharacter && !song.Run.Rules.TwoPlayers;

    /// <summary>Asks for a new word, in place of one that is still open.</summary>
    /// <param name="budget">Seconds that there may be for it at most, besides those until the player's next note is seen.</param>
    public void Play(int budget)
    {
        if (!MayAsk)
        {
            Close();
            return;
        }
        (Word, Seconds) = Draw(budget);
        Seconds += Math.Clamp(NextNoteSeen - song.Run.Now - Seconds, 0, MostExtraSeconds);
        Letters = string.Concat(Word.TakeRandom(Word.Length, song.Setup.Dice));
        (Found, IsOpen, EndsAt) = (0, true, song.Run.Now + Seconds);
        var round = ++Round;
        song.Run.At(EndsAt, () =>
        {
            if (IsOpen && round == Round) End(record.onOutOfTime);
        });
    }

    /// <summary>A letter was pressed. Which of two equal ones doesn't matter.</summary>
    public void Press(char letter)
    {
        if (!IsOpen) return;
        if (letter != Word[Found])
        {
            End(record.onWrongText);
            return;
        }
        Found++;
        song.CallAll(record.onTrueText);
        if (Found < Word.Length) return;
        Close();
        song.CallAll(record.onCompleteText);
    }

    double NextNoteSeen
    {
        get
        {
            foreach (var note in song.Run.Notes)
                if (note.Side == Side.Player && note.Start > song.Run.Now && !note.Data.isSkip) return note.Start - song.Run.Lead;
            return double.PositiveInfinity;
        }
    }

    void End(List<string> calls)
    {
        song.CallAll(calls);
        Close();
    }

    void Close()
    {
        IsOpen = false;
        song.CallAll(record.onClose);
    }

    (string Word, int Seconds) Draw(int budget)
    {
        var entries = record.dataConfig.FindAll(entry => entry.time <= budget && entry.listText.Exists(text => Clean(text).Length > 0));
        if (song.Setup.Dice.Pick(entries, entry => entry.percent) is not { } drawn) return ("HAHA", 12);
        return (song.Setup.Dice.Pick(drawn.listText.ConvertAll(Clean).FindAll(word => word.Length > 0)), (int)drawn.time);
    }

    static string Clean(string text)
    {
        var letters = text.Replace(" ", "");
        return letters.Length > MostLetters ? letters[..MostLetters] : letters;
    }
}
