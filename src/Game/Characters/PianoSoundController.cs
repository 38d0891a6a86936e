using System.Runtime.CompilerServices;
using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Settings;

namespace Hitline.Game.Characters;

/// <summary>
/// Plays the notes that characters sing with their own voices, each at its pitch and for its length. Notes can overlap.
/// </summary>
public sealed class PianoSoundController : ServiceSingleton<PianoSoundController>
{
    const int MaxNotes = 16;
    const float ShortestLength = 0.01f;

    sealed class PlayingNote(SoundSource source)
    {
        public readonly SoundSource Source = source;
        public Character? Singer;
        public double End;
        public bool IsBusy;
    }

    static readonly int[] defaultInstOffsets = [60, 62, 64, 66];

    readonly List<PlayingNote> notes = [];
    /// <summary>Sounds cut from voice clips. Each is released together with the voice that it was cut from.</summary>
    readonly ConditionalWeakTable<SFZItem, Sound> regionClips = [];

    /// <summary>Clips for characters without a voice, by instrument number.</summary>
    public List<Sound> customInstruments = [];

    /// <summary>For each instrument, the key at which its clip sounds as it was recorded.</summary>
    public int[] InstOffsets { get; private set; } = [48, 50, 52, 54];

    /// <summary>Fade-out time of a note, and the length of notes that have none, in seconds.</summary>
    public float minLength = 0.2f;

    /// <summary>Speed of the song. As with its music, a lower speed lowers the voices and lengthens the notes.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Plays a note with the character's voice, or on an instrument if it has none.</summary>
    /// <param name="heardIn">Seconds until the note is heard; as soon as possible if the sound output takes longer.</param>
    public void PlaySound(BoxBaseData note, Character? character, int instrument, double heardIn = 0)
    {
        if (character is { IsVoiceEnabled: true })
        {
            PlaySoundFont(note, character, heardIn);
            return;
        }
        if (instrument < 0 || instrument >= customInstruments.Count || instrument >= InstOffsets.Length) return;
        var pitch = MathF.Pow(2, (note.midi - InstOffsets[instrument]) / 12f);
        Play(customInstruments[instrument], pitch, note.length, holds: false, heardIn);
    }

    public void PlaySoundFont(BoxBaseData note, Character character, double heardIn = 0)
    {
        if (character.SoundFont is not { } font || character.SoundFontClip is not { IsReady: true } clip) return;
        var key = note.midi + font.offsetKey;
        if (font.FindRegion(key) is not { } region) return;
        if (!regionClips.TryGetValue(region, out var sound))
        {
            var end = region.end > 0 ? ToSamples(region.end) : clip.Frames;
            var loopEnd = region.loop_end > 0 ? ToSamples(region.loop_end) : end;
            sound = clip.Cut(ToSamples(region.offset), end, ToSamples(region.loop_start), loopEnd);
            regionClips.Add(region, sound);
        }
        var (from, to) = sound.LoopRange;
        var holds = from > 0 && from < to && to <= sound.Frames;
        Play(sound, SoundFontData.PitchOf(region, key), note.length, holds, heardIn, character);

        // Regions are given in samples at the rate in the character's record, whatever the rate of the loaded clip.
        int ToSamples(int sample) => (int)Math.Round(sample * (double)clip.Rate / character.Record.soundFontSampleRate);
    }

    /// <summary>Sets the keys of the four instruments. If there aren't four, default keys are used.</summary>
    public void SetInstOffsets(IReadOnlyList<int> offsets) =>
        InstOffsets = offsets.Count == 4 ? [.. offsets] : [.. defaultInstOffsets];

    /// <summary>Lets all notes fade out.</summary>
    public void FadeSound()
    {
        foreach (var note in notes) note.End = Math.Min(note.End, GameTime.Now);
    }

    /// <summary>Stops all notes immediately.</summary>
    public void StopSound()
    {
        foreach (var note in notes) End(note);
    }

    protected override void OnFrame()
    {
        foreach (var note in notes)
        {
            if (!note.IsBusy) continue;
            var faded = (float)Math.Max(0, GameTime.Now - note.End) / minLength;
            if (faded >= 1) End(note);
            else note.Source.Volume = VolumeOf(note.Singer) * (1 - faded);
        }
    }

    static float VolumeOf(Character? singer) => singer is { IsMute: true } ? 0 : SettingController.SongVolume;

    void Play(Sound sound, float pitch, float length, bool holds, double heardIn, Character? singer = null)
    {
        if (TakeFree() is not { } note) return;
        var sung = (length > ShortestLength ? length : minLength) / Speed;
        note.Singer = singer;
        note.IsBusy = true;
        // Volume changes are heard after the delay of the output, so the fade-out has to begin that much earlier
        note.End = GameTime.Now + Math.Max(0, heardIn - SoundSystem.Main.Output.Delay) + sung;
        var source = note.Source;
        source.Clip = sound;
        source.Pitch = pitch * Speed;
        source.Loop = holds;
        source.Volume = VolumeOf(singer);
        // Voices are recorded for the left side, where the player stands
        source.Mirrored = singer is { Node.Position.X: > 0 };
        source.PlayAt(SoundSystem.Main.HeardTime + heardIn);
    }

    PlayingNote? TakeFree()
    {
        foreach (var note in notes)
            if (!note.IsBusy) return note;
        if (notes.Count == MaxNotes) return null;
        notes.Add(new(new()));
        return notes[^1];
    }

    static void End(PlayingNote note)
    {
        if (!note.IsBusy) return;
        note.IsBusy = false;
        note.Source.Stop();
    }
}
