using Hitline.Base;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Play;

/// <summary>
/// A puzzle during the song: the player presses the letters of a word in the right order before time runs out. A
/// wrong letter ends the puzzle.
/// </summary>
public sealed class WordPuzzle(PuzzleRecord record, SongScript song)
{
    public const int MaxLetters = 6;

    /// <summary>Extra seconds that the puzzle can stay open while the player has nothing to sing.</summary>
    const double MaxExtraSeconds = 2;

    /// <summary>Number of words asked so far.</summary>
    public int Round { get; private set; }

    public bool IsOpen { get; private set; }
    public string Word { get; private set; } = "";

    /// <summary>The letters of the word in random order.</summary>
    public string Letters { get; private set; } = "";

    /// <summary>How many letters of the word the player has found.</summary>
    public int Found { get; private set; }

    /// <summary>Song time at which the time for the word runs out, and how many seconds there are in all.</summary>
    public double EndsAt { get; private set; }
    public double Seconds { get; private set; }

    /// <summary>
    /// Whether the puzzle can open. It covers the lanes while the opponent sings, so only somebody who sings the
    /// player's part has time for it.
    /// </summary>
    bool CanStart => !song.IsCatchingUp && !song.Setup.Choice.isSwapCharacter && !song.Run.Rules.TwoPlayers;

    /// <summary>Opens the puzzle with a new word, which replaces one that is still open.</summary>
    /// <param name="budget">Most seconds for the word, not counting extra time before the player's next note appears.</param>
    public void Play(int budget)
    {
        if (!CanStart)
        {
            Close();
            return;
        }
        (Word, Seconds) = Draw(budget);
        Seconds += Math.Clamp(NextNoteAppears - song.Run.Now - Seconds, 0, MaxExtraSeconds);
        Letters = string.Concat(Word.TakeRandom(Word.Length, song.Setup.Dice));
        Found = 0;
        IsOpen = true;
        EndsAt = song.Run.Now + Seconds;
        var round = ++Round;
        song.Run.Schedule(EndsAt, () =>
        {
            if (IsOpen && round == Round) End(record.onOutOfTime);
        });
    }

    /// <summary>Handles a press on a letter. Which of two equal letters was pressed doesn't matter.</summary>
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

    double NextNoteAppears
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
        var entries = record.dataConfig.FindAll(entry =>
            entry.time <= budget && entry.listText.Exists(text => Clean(text).Length > 0));
        if (song.Setup.Dice.Pick(entries, entry => entry.percent) is not { } drawn) return ("HAHA", 12);
        var words = drawn.listText.ConvertAll(Clean).FindAll(word => word.Length > 0);
        return (song.Setup.Dice.Pick(words), (int)drawn.time);
    }

    static string Clean(string text)
    {
        var letters = text.Replace(" ", "");
        return letters.Length > MaxLetters ? letters[..MaxLetters] : letters;
    }
}
