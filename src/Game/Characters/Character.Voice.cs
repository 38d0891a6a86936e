using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Storage;

namespace Hitline.Game.Characters;

// The character's own voice, with which it sings a melody note by note.
public sealed partial class Character
{
    bool forceVoiceEnabled;

    public Sound? SoundFontClip { get; private set; }

    /// <summary>The samples of the voice by key; null before <see cref="InitSoundFont"/>.</summary>
    public SoundFontData? SoundFont { get; private set; }

    public bool HasVoiceData => Record.HasVoiceData;

    /// <summary>Whether the character has a voice that the player hasn't switched off.</summary>
    public bool IsVoiceEnabled => HasVoiceData && (forceVoiceEnabled || PlayerDataStore.IsVoiceOn(Voice));

    string Voice => field ??= Record.VoiceOf(Id);

    /// <summary>True after a missed note: the melody is silent until the next note that is hit.</summary>
    public bool IsMute { get; private set; }

    /// <summary>Prepares the voice for a melody.</summary>
    /// <param name="force">Uses the voice even if the player has switched it off.</param>
    public void InitSoundFont(LevelData melody, bool force)
    {
        if (!HasVoiceData) return;
        forceVoiceEnabled = force;
        SoundFontClip = Resources.Find<Sound>(Record.SoundFontClip);
        SoundFont = new(Record.SoundFontClip, Folder.Content.ReadText(Record.SoundFontTextAsset) ?? "");
        SoundFont.offsetKey = (SoundFont.averageKey - melody.averagePlayerMidi) / 12 * 12;
    }

    /// <summary>Sings a note of the melody. It is heard after the given number of seconds, or as soon as possible.</summary>
    public void Sing(BoxBaseData note, double heardIn = 0)
    {
        if (HasVoiceData) PianoSoundController.Instance.PlaySound(note, this, note.Lane, heardIn);
    }
}
