using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>Makes a singer sing each note that the player hits, with a voice or with a sound for each lane.</summary>
sealed class TapSinger : Component
{
    /// <summary>Length of a sung tap note, and of the fade-out of every note, in beats.</summary>
    const float TapBeats = 0.5f;

    const string Instrument = "Audio/Instrument1";

    GameController game = null!;
    Character? voice;

    public static void AddTo(GameController game, LevelData level, CharacterData tested, Character singer)
    {
        var sounds = PianoSoundController.Instance;
        sounds.minLength = TapBeats * level.TimePerBeat;
        if (singer.HasVoiceData && !tested.singsByLane) singer.InitSoundFont(level, force: true);
        else
        {
            sounds.customInstruments =
                [.. tested.voices.Select(name => Resources.Find<Sound>(name) ?? Resources.Find<Sound>(Instrument)!)];
            sounds.SetInstOffsets(tested.GetInstOffsets(game.Setup.Song.id));
        }
        game.mapData.Node.Add(new TapSinger { game = game, voice = tested.singsByLane ? null : singer });
    }

    protected override void OnCreate() => game.RunEventRaised += Sing;

    protected override void OnFrame()
    {
        if (game.gameState == GameState.PAUSE) PianoSoundController.Instance.StopSound();
    }

    protected override void OnDestroy()
    {
        game.RunEventRaised -= Sing;
        PianoSoundController.Instance.StopSound();
    }

    // A singer can't sing two notes at once, so each note fades out the last one
    void Sing(RunEvent runEvent)
    {
        if (runEvent is not { Type: RunEventType.Hit or RunEventType.HoldEnded, Side: Side.Player, Note: { } note }) return;
        PianoSoundController.Instance.FadeSound();
        if (runEvent.Type == RunEventType.Hit) PianoSoundController.Instance.PlaySound(note.Data, voice, note.Lane);
    }
}
