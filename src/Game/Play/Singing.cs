using Hitline.Engine;
using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>Lets the singers, the recorded voices and the camera follow the notes.</summary>
public sealed class Singing(GameController game)
{
    Note? lastTouched;
    double sinceTouch, sungUntil;

    public void Show(in Happening happening)
    {
        switch (happening.What)
        {
            case What.Hit:
                Sing(happening.Note!);
                break;
            case What.HoldEnded:
                foreach (var singer in game.mapData.GetPlayers(happening.Note!)) singer.SingLongEnd(happening.Lane);
                break;
            case What.AtLine:
                game.StageCamera.CheckFocusCharacterChange(happening.Note!);
                break;
            case What.Missed when IsSyllable(happening.Note!): // has fallen silent already
                break;
            case What.Missed or What.WrongTap or What.Hurt:
                Miss(happening.Lane, (happening.Note ?? lastTouched)?.Data.note_tag ?? "");
                break;
        }
    }

    public void Follow()
    {
        FallSilent();
        LookAround();
    }

    /// <summary>
    /// Who hasn't come in by the last moment for COOL falters there, long before the miss counts: else the next syllable
    /// would be cut.
    /// </summary>
    void FallSilent()
    {
        var (lanes, now) = (game.CurrentRun.Lanes, game.CurrentRun.Now);
        var late = Judge.LatestCool(lanes.Speed);
        for (var i = 0; i < lanes.InPlay.Count; i++)
        {
            var note = lanes.InPlay[i];
            if (note.State == NoteState.Coming && IsSyllable(note) && note.Start + late > sungUntil && note.Start + late <= now) Miss(note.Lane, "");
        }
        sungUntil = now;
    }

    /// <summary>What notes with a tag are, the stage decides: some are better left alone.</summary>
    static bool IsSyllable(Note note) => note.Side == Side.Player && note.Data.note_tag.Length == 0;

    /// <summary>While nobody sings, the camera looks at one after the other.</summary>
    void LookAround()
    {
        if (!game.isPlaying || game.musicController.bpm <= 0) return;
        sinceTouch += GameTime.Delta;
        if (sinceTouch <= GameConfig.NUM_BPM_CHANGE_FOCUS_CHARACTER * 60.0 / game.musicController.bpm) return;
        sinceTouch = 0;
        var (camera, stage) = (game.StageCamera, game.mapData);
        camera.FocusCharacter(camera.focusedCharacter == stage.myPlayer ? stage.opPlayer : stage.myPlayer);
    }

    void Sing(Note note)
    {
        sinceTouch = 0;
        if (note.Side == Side.Player) lastTouched = note;
        if (!game.mapData.HasVoice(note.Side)) SetVoice(true);
        foreach (var singer in game.mapData.GetPlayers(note))
        {
            if (note.IsLong) singer.SingLongStart(note.Lane);
            else singer.Sing(note.Lane);
        }
    }

    void Miss(int lane, string tag)
    {
        SetVoice(false);
        foreach (var singer in game.mapData.GetMyPlayer(tag)) singer.MissNote(lane);
    }

    void SetVoice(bool on) => game.musicController.musicPlayer.SetVolume(voice: true, on ? 1 : 0);
}
