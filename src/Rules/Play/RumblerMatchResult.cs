using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

public enum MatchOutcome { Draw = 0, FirstPlayerWin = 1, SecondPlayerWin = 2 }

/// <summary>The scores of a match of two. The first player sings the player's notes, the second the opponent's.</summary>
public sealed class RumblerMatchResult
{
    /// <param name="firstIsPlayer1">Whether the first player has the lower half of the screen.</param>
    public RumblerMatchResult(int firstNotes, int secondNotes, bool firstIsPlayer1)
    {
        // If one player has no notes, the other one's points aren't scaled
        var bothSing = firstNotes > 0 && secondNotes > 0;
        var ratio = bothSing ? 2.0 * secondNotes / (firstNotes + secondNotes) : 1;
        FirstPlayer = new(firstIsPlayer1 ? 1 : 2, ratio);
        SecondPlayer = new(firstIsPlayer1 ? 2 : 1, 2 - ratio);
    }

    public RumblerStats FirstPlayer { get; }
    public RumblerStats SecondPlayer { get; }

    public RumblerStats this[Side side] => side == Side.Player ? FirstPlayer : SecondPlayer;

    /// <summary>The outcome if the song ended now.</summary>
    public MatchOutcome Outcome => FirstPlayer.Score.CompareTo(SecondPlayer.Score) switch
    {
        > 0 => MatchOutcome.FirstPlayerWin,
        < 0 => MatchOutcome.SecondPlayerWin,
        _ => MatchOutcome.Draw,
    };

    /// <summary>The first player's share of all points. Both start with some, or the first hit would make the share 1.</summary>
    public float ScoreShare
    {
        get
        {
            var extra = GameConfig.TWO_RUMBLER_START_HEALTH;
            return (FirstPlayer.Score + (float)extra) / (FirstPlayer.Score + SecondPlayer.Score + 2 * extra);
        }
    }

    /// <summary>Counts the hits and misses that the run reports.</summary>
    public void Record(in RunEvent runEvent)
    {
        if (runEvent.Type == RunEventType.Hit) this[runEvent.Side].RecordHit(runEvent.Judgement);
        else if (runEvent.Type is RunEventType.Missed or RunEventType.WrongTap) this[runEvent.Side].RecordMiss();
    }
}
