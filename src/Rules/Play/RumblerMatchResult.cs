using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

public enum MatchOutcome { Draw = 0, FirstPlayerWin = 1, SecondPlayerWin = 2 }

/// <summary>A match of two people over one song. The first player sings the notes of the player's side, the second those of the opponent's.</summary>
public sealed class RumblerMatchResult
{
    /// <param name="firstIsPlayer1">The first player has the lower half of the screen.</param>
    public RumblerMatchResult(int firstNotes, int secondNotes, bool firstIsPlayer1)
    {
        // Who has nothing to sing leaves the points of the other as they are
        var isShared = firstNotes > 0 && secondNotes > 0;
        var ratio = isShared ? 2.0 * secondNotes / (firstNotes + secondNotes) : 1;
        FirstPlayer = new(firstIsPlayer1 ? 1 : 2, ratio);
        SecondPlayer = new(firstIsPlayer1 ? 2 : 1, 2 - ratio);
    }

    public RumblerStats FirstPlayer { get; }
    public RumblerStats SecondPlayer { get; }

    public RumblerStats this[Side side] => side == Side.Player ? FirstPlayer : SecondPlayer;

    /// <summary>As it would be if the song ended now.</summary>
    public MatchOutcome Outcome => FirstPlayer.Score.CompareTo(SecondPlayer.Score) switch
    {
        > 0 => MatchOutcome.FirstPlayerWin,
        < 0 => MatchOutcome.SecondPlayerWin,
        _ => MatchOutcome.Draw,
    };

    /// <summary>How far the first player is ahead, 0 to 1. Both begin with some points, or whoever sings first would have it all.</summary>
    public float ScoreShare =>
        (FirstPlayer.Score + (float)GameConfig.TWO_RUMBLER_START_HEALTH) / (FirstPlayer.Score + SecondPlayer.Score + 2 * GameConfig.TWO_RUMBLER_START_HEALTH);

    /// <summary>Counts what the run tells.</summary>
    public void Record(in Happening happening)
    {
        if (happening.What == What.Hit) this[happening.Side].RecordHit(happening.Kind);
        else if (happening.What is What.Missed or What.WrongTap) this[happening.Side].RecordMiss();
    }
}
