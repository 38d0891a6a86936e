using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Rules.Chart;

namespace Hitline.Game.Play;

/// <summary>Lets singers with voices of their own sing the stage's melody, if it has one.</summary>
public sealed class MelodyPlayer : Component
{
    const float JumpSeconds = 0.5f;

    /// <summary>Seconds by which notes are requested early, so that a slow frame doesn't delay them.</summary>
    const double Margin = 0.05;

    readonly LevelData notes = new();
    GameController game = null!;
    double sungUntil;
    bool wasPlaying;

    /// <summary>Adds the melody to the stage of a run, if the stage has one.</summary>
    public static void AddTo(GameController game, LevelData chart)
    {
        var (stage, record) = (game.mapData, game.Setup.Stage);
        if (record.voiceData.Length == 0) return;
        var melody = new MelodyPlayer { game = game };
        if (!melody.notes.Init(ChartFiles.Open(Folder.Content, record.voiceData))) return;
        melody.notes.PrepareVoiceData(chart, record.VoiceBpmBefore, record.VoiceBpmAfter, game.Setup.SwapSides);
        melody.PrepareVoices();
        stage.SingersChanged += melody.PrepareVoices; // a new stage brings its own singers
        if (stage.HasBothVoicePlayer) game.musicController.musicPlayer.SetVolume(voice: true, 0);
        PianoSoundController.Instance.minLength = 20f / chart.bpm;
        stage.Node.Add(melody);
    }

    // Like the music, notes are started ahead of time to make up for the delay of the audio output
    protected override void OnFrame()
    {
        if (!game.isPlaying || game.CurrentRun.Now < game.CurrentRun.MusicFrom)
        {
            if (wasPlaying) PianoSoundController.Instance.StopSound();
            wasPlaying = false;
            return;
        }
        var heard = game.musicController.GetCurrentTimePlay();
        var speed = PianoSoundController.Instance.Speed = game.CurrentRun.GameSpeed.At(game.CurrentRun.Now);
        var until = heard + (SoundSystem.Main.Output.Delay + Margin) * speed;
        if (!wasPlaying || Math.Abs(until - sungUntil) > JumpSeconds) notes.JumpTo(heard);
        wasPlaying = true;
        sungUntil = until;
        while (notes.GetNextNote(until) is { } note) Sing(note, (note.start_time - heard) / speed);
    }

    protected override void OnDestroy()
    {
        PianoSoundController.Instance.StopSound();
        PianoSoundController.Instance.Speed = 1;
    }

    /// <summary>Loads the voices of all singers, including those who appear later.</summary>
    void PrepareVoices()
    {
        foreach (var singer in game.mapData.myPlayers.Concat(game.mapData.opPlayers))
            if (singer is { SoundFont: null }) singer.InitSoundFont(notes, force: false);
    }

    void Sing(BoxBaseData note, double heardIn)
    {
        var longest = Math.Max(0, game.mapData.Record.voiceBpmMaxTime) * game.musicController.timePerBeat;
        note.length = Math.Clamp(note.length, 0, longest);
        Sing(note, heardIn, game.mapData.myPlayer, note.isPlayerVoice);
        Sing(note, heardIn, game.mapData.opPlayer, note.isOpVoice);
    }

    // Mutes the recorded voice track, unless the note is sung as a duet.
    void Sing(BoxBaseData note, double heardIn, Character? singer, bool isTheirs)
    {
        if (!isTheirs || game.musicController.musicPlayer.IsMuted || singer is not { IsVoiceEnabled: true }) return;
        if (!note.isDuet) game.musicController.musicPlayer.SetVolume(voice: true, 0);
        singer.Sing(note, heardIn);
    }
}
