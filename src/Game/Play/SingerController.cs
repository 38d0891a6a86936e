using Hitline.Engine;
using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>Makes the singers, the recorded voices and the camera follow the notes.</summary>
public sealed class SingerController(GameController game)
{
    Note? lastTouched;
    double sinceTouch, mutedUntil;

    public void Show(in RunEvent runEvent)
    {
        switch (runEvent.Type)
        {
            case RunEventType.Hit:
                Sing(runEvent.Note!);
                break;
            case RunEventType.HoldEnded:
                foreach (var singer in game.mapData.GetPlayers(runEvent.Note!)) singer.SingLongEnd(runEvent.Lane);
                break;
            case RunEventType.AtLine:
                LookAt(runEvent.Note!);
                break;
            case RunEventType.Missed when IsSyllable(runEvent.Note!): // MuteLateSingers has handled it already
                break;
            case RunEventType.Missed or RunEventType.WrongTap or RunEventType.TrapHit:
                Miss(runEvent.Side, runEvent.Lane, (runEvent.Note ?? lastTouched)?.Data.note_tag ?? "");
                break;
        }
    }

    public void Update()
    {
        MuteLateSingers();
        LookAround();
    }

    /// <summary>
    /// Makes a singer falter as soon as an untouched note is too late for a COOL, long before it counts as missed. If this waited
    /// for the miss, it would cut off the next syllable.
    /// </summary>
    void MuteLateSingers()
    {
        var (lanes, now) = (game.CurrentRun.Lanes, game.CurrentRun.Now);
        var late = Judge.CoolWindowSeconds(lanes.Speed);
        for (var i = 0; i < lanes.InPlay.Count; i++)
        {
            var note = lanes.InPlay[i];
            if (note.State != NoteState.Coming || !IsSyllable(note)) continue;
            var lateAt = note.Start + late;
            if (lateAt > mutedUntil && lateAt <= now) Miss(note.Side, note.Lane, "");
        }
        mutedUntil = now;
    }

    /// <summary>Whether a note is sung by a side that counts. What tagged notes mean is up to the stage.</summary>
    bool IsSyllable(Note note) => game.CurrentRun.IsJudged(note.Side) && note.Data.note_tag.Length == 0;

    /// <summary>Points the camera at the singer of a note. With two players, it moves to the next singer early.</summary>
    void LookAt(Note note)
    {
        if (!game.CurrentRun.Rules.TwoPlayers)
        {
            game.StageCamera.CheckFocusCharacterChange(note, GameConfig.MIN_TIME_CHANGE_FOCUS);
            return;
        }
        var lanes = game.CurrentRun.Lanes;
        var target = note;
        for (var i = 0; i < lanes.InPlay.Count; i++)
        {
            var next = lanes.InPlay[i];
            if (next.Previous != note || next.Side == note.Side) continue;
            if ((next.Start - note.Start) * lanes.Speed > GameConfig.TWO_RUMBLER_MIN_DIS_CHANGE_FOCUS) target = next;
        }
        game.StageCamera.CheckFocusCharacterChange(target, GameConfig.TWO_RUMBLER_MIN_TIME_CHANGE_FOCUS);
    }

    /// <summary>Lets the camera alternate between the singers while nobody sings.</summary>
    void LookAround()
    {
        if (!game.isPlaying || game.musicController.bpm <= 0) return;
        sinceTouch += GameTime.Delta;
        var secondsUntilLook = GameConfig.NUM_BPM_CHANGE_FOCUS_CHARACTER * 60.0 / game.musicController.bpm;
        if (Math.Min(sinceTouch, game.StageCamera.SecondsSinceFocus) <= secondsUntilLook) return;
        sinceTouch = 0;
        var (camera, stage) = (game.StageCamera, game.mapData);
        camera.FocusCharacter(camera.focusedCharacter == stage.myPlayer ? stage.opPlayer : stage.myPlayer);
    }

    void Sing(Note note)
    {
        sinceTouch = 0;
        if (game.CurrentRun.IsJudged(note.Side)) lastTouched = note;
        if (!game.mapData.HasVoice(note.Side)) SetVoice(true);
        foreach (var singer in game.mapData.GetPlayers(note))
        {
            if (note.IsLong || note.Part == HoldPart.First) singer.SingLongStart(note.Lane);
            else if (note.Part == HoldPart.Last) singer.SingLongEnd(note.Lane);
            else if (note.Part == HoldPart.Whole) singer.Sing(note.Lane);
        }
    }

    public void Miss(Side side, int lane, string tag)
    {
        SetVoice(false);
        var singers = side == Side.Player ? game.mapData.GetMyPlayer(tag) : game.mapData.GetOpPlayer(tag);
        foreach (var singer in singers) singer.MissNote(lane);
    }

    void SetVoice(bool on) => game.musicController.musicPlayer.SetVolume(voice: true, on ? 1 : 0);
}
