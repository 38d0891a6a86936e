using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Rules.Chart;

namespace Hitline.Game.Play;

/// <summary>On a stage with a melody, singers who have voices of their own sing its notes as they fall due.</summary>
public sealed class Melody : Component
{
    const float LongestBeats = 2, JumpSeconds = 0.5f;

    readonly LevelData notes = new();
    GameController game = null!;
    double sungUntil;
    bool wasPlaying;

    /// <summary>Adds the melody to the stage of a run, if that has one.</summary>
    public static void Place(GameController game, LevelData chart)
    {
        var (stage, record) = (game.mapData, game.Setup.Stage);
        if (!stage.HasVoicePlayer) return;
        var melody = new Melody { game = game };
        if (!melody.notes.Init(ChartFiles.Open(Folder.Content, record.voiceData))) return;
        melody.notes.PrepareVoiceData(chart, record.VoiceBpmBefore, record.VoiceBpmAfter, game.Setup.SwapSides);
        stage.myPlayer?.InitSoundFont(melody.notes, force: false);
        stage.opPlayer?.InitSoundFont(melody.notes, force: false);
        if (stage.HasBothVoicePlayer) game.musicController.musicPlayer.SetVolume(voice: true, 0);
        PianoSoundController.Instance.minLength = 20f / chart.bpm;
        stage.Node.Add(melody);
    }

    protected override void OnFrame()
    {
        if (!game.isPlaying)
        {
            if (wasPlaying) PianoSoundController.Instance.StopSound();
            wasPlaying = false;
            return;
        }
        wasPlaying = true;
        var now = game.CurrentRun.Now;
        if (now < sungUntil || now > sungUntil + JumpSeconds) notes.JumpTo(now);
        sungUntil = now;
        while (notes.GetNextNote(now) is { } note) Sing(note);
    }

    protected override void OnDestroy() => PianoSoundController.Instance.StopSound();

    void Sing(BoxBaseData note)
    {
        note.length = Math.Clamp(note.length, 0, LongestBeats * game.musicController.timePerBeat);
        Sing(note, game.mapData.myPlayer, note.isPlayerVoice, alone: !note.isOpVoice);
        Sing(note, game.mapData.opPlayer, note.isOpVoice, alone: !note.isPlayerVoice);
    }

    // The recorded voices keep silent for who sings alone.
    void Sing(BoxBaseData note, Character? singer, bool isTheirs, bool alone)
    {
        if (!isTheirs || singer is not { IsVoiceEnabled: true }) return;
        if (alone) game.musicController.musicPlayer.SetVolume(voice: true, 0);
        singer.Sing(note);
    }
}
