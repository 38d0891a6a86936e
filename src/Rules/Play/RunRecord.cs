using System.Text.Json;
using Hitline.Rules.Results;

namespace Hitline.Rules.Play;

/// <summary>Writes what came of a run as JSON: the outcome, and every note and wrong press by itself.</summary>
public static class RunRecord
{
    public static void Write(Stream file, Run run, DataTransaction outcome, IReadOnlyList<(double Time, int Lane)> wrongPresses)
    {
        using var json = new Utf8JsonWriter(file, new JsonWriterOptions { Indented = true });
        json.WriteStartObject();
        WritePlay(json, run.Tally.Result);
        WriteOutcome(json, outcome);
        json.WriteNumber("health", run.Health.Current);
        json.WriteNumber("combo", run.Tally.Combo);
        WriteJudgements(json, run.Lanes.All);
        json.WriteStartArray("wrongPresses");
        foreach (var (time, lane) in wrongPresses)
        {
            json.WriteStartObject();
            json.WriteNumber("time", Math.Round(time, 6));
            json.WriteNumber("lane", lane);
            json.WriteEndObject();
        }
        json.WriteEndArray();
        json.WriteEndObject();
    }

    static void WritePlay(Utf8JsonWriter json, PlayResult play)
    {
        json.WriteNumber("score", play.score);
        json.WriteNumber("perfectCount", play.perfectCount);
        json.WriteNumber("goodCount", play.goodCount);
        json.WriteNumber("coolCount", play.coolCount);
        json.WriteNumber("missCount", play.missCount);
        json.WriteNumber("topPercent", play.topPercent);
        json.WriteString("date", play.date);
        json.WriteString("difficulty", play.difficulty.ToString());
        json.WriteNumber("week", play.week);
        json.WriteString("weekId", play.weekId);
        json.WriteString("gameMode", play.gameMode.ToString());
        json.WriteBoolean("isClearWeek", play.isClearWeek);
        json.WriteBoolean("isTryWeek", play.isTryWeek);
        json.WriteString("songId", play.songId);
        json.WriteNumber("accuracy", play.accuracy);
        json.WriteBoolean("isWin", play.isWin);
        json.WriteNumber("pressedLaneCount", play.pressedLaneCount);
    }

    /// <summary>Without what the play record already tells.</summary>
    static void WriteOutcome(Utf8JsonWriter json, DataTransaction outcome)
    {
        json.WriteNumber("badCount", outcome.badCount);
        json.WriteNumber("gameAccuracy", outcome.gameAccuracy);
        json.WriteString("ratingFC", outcome.ratingFC);
        json.WriteString("gameResult", outcome.gameResult.ToString());
        json.WriteNumber("coinBonus", outcome.coinBonus);
        json.WriteNumber("xCoinTimes", outcome.xCoinTimes);
        json.WriteNumber("totalDisk", outcome.totalDisk);
    }

    /// <summary>Every note of the player. One that was left out, or that the run didn't come to, is DROPPED.</summary>
    static void WriteJudgements(Utf8JsonWriter json, IReadOnlyList<Note> notes)
    {
        json.WriteStartArray("judgements");
        foreach (var note in notes)
        {
            if (note.Side != Side.Player) continue;
            json.WriteStartObject();
            json.WriteNumber("time", note.Data.start_time);
            json.WriteNumber("lane", note.Lane);
            json.WriteString("judgement", note.IsTouched ? note.Judgement.ToString() : note.State == NoteState.Missed ? "MISS" : "DROPPED");
            if (note.IsTouched) json.WriteNumber("ms", note.Late);
            json.WriteEndObject();
        }
        json.WriteEndArray();
    }
}
