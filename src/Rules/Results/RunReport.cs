using System.Text.Json;
using System.Text.Json.Serialization;
using Hitline.Rules.Play;

namespace Hitline.Rules.Results;

/// <summary>Writes the outcome of a run as JSON: the result, any help that was used, and every note and wrong press.</summary>
public static class RunReport
{
    static readonly JsonSerializerOptions format = new()
    {
        WriteIndented = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Converters = { new JsonStringEnumConverter() },
    };

    public static void Write(
        Stream file,
        Run run,
        DataTransaction outcome,
        IReadOnlyList<(double Time, int Lane)> wrongPresses,
        PowerUps? powerUps = null)
    {
        var play = run.Tally.Result;
        JsonSerializer.Serialize(file, new
        {
            play.score,
            play.perfectCount,
            play.goodCount,
            play.coolCount,
            play.missCount,
            play.topPercent,
            play.date,
            play.difficulty,
            play.week,
            play.weekId,
            play.gameMode,
            play.isClearWeek,
            play.isTryWeek,
            play.songId,
            play.accuracy,
            play.isWin,
            play.pressedLaneCount,
            badCount = outcome.badCount,
            gameAccuracy = play.accuracy,
            ratingFC = outcome.ratingFC,
            gameResult = outcome.gameResult,
            coinBonus = outcome.coinBonus,
            xCoinTimes = outcome.xCoinTimes,
            totalDisk = outcome.totalDisk,
            health = run.Health.Current,
            combo = run.Tally.Combo,
            boosts = run.Rules.Boosts,
            help = powerUps?.Used.Select(use => new { time = Math.Round(use.Time, 6), what = use.Name }),
            judgements = run.Notes.Where(note => note.Side == Side.Player).Select(Describe),
            wrongPresses = wrongPresses.Select(press => new { time = Math.Round(press.Time, 6), lane = press.Lane }),
        }, format);
    }

    static object Describe(Note note) => new
    {
        time = note.Data.start_time,
        lane = note.Lane,
        judgement = JudgementOf(note),
        ms = note.IsTouched && !note.IsTrap ? note.LateMs : (double?)null,
    };

    /// <summary>Returns DROPPED for notes that were left out, not reached, or meant to be missed.</summary>
    static string JudgementOf(Note note)
    {
        if (note.IsTrap) return "DROPPED";
        if (note.IsTouched) return note.Judgement.ToString();
        return note.State == NoteState.Missed ? "MISS" : "DROPPED";
    }
}
