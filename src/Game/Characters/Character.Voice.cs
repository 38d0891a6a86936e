using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Storage;

namespace Hitline.Game.Characters;

// A voice of its own, with which a character sings a melody note by note.
public sealed partial class Character
{
    bool forceVoiceEnabled;

    public Sound? SoundFontClip { get; private set; }

    /// <summary>The sampled keys; none before <see cref="InitSoundFont"/>.</summary>
    public SoundFontData? SoundFont { get; private set; }

    public bool HasVoiceData => Record.HasVoiceData;

    /// <summary>Has a voice, and the player has not switched it off.</summary>
    public bool IsVoiceEnabled => HasVoiceData && (forceVoiceEnabled || PlayerDataStore.IsVoiceOn(Voice));

    string Voice => field ??= Record.VoiceOf(Id);

    /// <summary>Has missed a note: of the melody nothing is heard until the next one that is met.</summary>
    public bool IsMute { get; private set; }

    /// <summary>Gets the voice ready for a melody.</summary>
    /// <param name="force">The voice is on, whatever the player has switched.</param>
    public void InitSoundFont(LevelData melody, bool force)
    {
        if (!HasVoiceData) return;
        forceVoiceEnabled = force;
        SoundFontClip = Resources.Find<Sound>(Record.SoundFontClip);
        SoundFont = new(Record.SoundFontClip, Folder.Content.ReadText(Record.SoundFontTextAsset) ?? "");
        SoundFont.offsetKey = (SoundFont.averageKey - melody.averagePlayerMidi) / 12 * 12;
    }

    /// <summary>Sings a note of the melody, to be heard in so many seconds or as soon as can be.</summary>
    public void Sing(BoxBaseData note, double heardIn = 0)
    {
        if (HasVoiceData) PianoSoundController.Instance.PlaySound(note, this, note.Lane, heardIn);
    }
}
