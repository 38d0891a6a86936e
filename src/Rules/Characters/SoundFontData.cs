using Hitline.Base;

namespace Hitline.Rules.Characters;

/// <summary>A region of a voice: a recorded key. Positions are counted in samples from the start of the recording.</summary>
public sealed class SFZItem
{
    /// <summary>The key that was recorded; −1 if only the range is given.</summary>
    public int key = -1;

    /// <summary>The range of keys that use this region, and the key that was recorded.</summary>
    public int lokey, hikey, pitch_keycenter;

    /// <summary>
    /// First and last position, and the part that is looped while a note is held. An end of 0 means the end of the recording; a
    /// loop end of 0, that of the region.
    /// </summary>
    public int offset, end, loop_start, loop_end;

    /// <summary>Whether the recorded key is valid: notes have keys from 0 to 127.</summary>
    public bool CanBeSung => RootKey is >= 0 and <= 127;

    public int RootKey => key != -1 ? key : pitch_keycenter;
}

/// <summary>The recorded regions of a character's voice.</summary>
public sealed class SoundFontData
{
    /// <param name="name">Name of the voice in the log.</param>
    /// <param name="text">A JSON list of regions.</param>
    public SoundFontData(string name, string text)
    {
        try
        {
            var json = Json.Parse(text);
            if (!json.IsArray) throw new FormatException("it isn't a list");
            Items = [.. json.Items.Select(item => RecordReader.ReadLeniently<SFZItem>(item))];
        }
        catch (FormatException error)
        {
            Log.Error($"The voice {name} can't be read: {error.Message}");
        }
        Items.RemoveAll(item => (item.key == -1 && item.pitch_keycenter == 0) || !item.CanBeSung);
        if (Items.Exists(item => item.key != -1)) Items.RemoveAll(item => item.key == -1);
        if (Items.Count == 0)
        {
            Log.Error("ERROR SOUNDFONT " + name);
            return;
        }
        averageKey = Items.Sum(item => item.RootKey) / Items.Count;
        if (averageKey == 0) averageKey = Items[0].RootKey;
        Items = [.. Items.OrderBy(item => item.key)];
    }

    /// <summary>Sorted by key.</summary>
    public List<SFZItem> Items { get; private set; } = [];

    public int averageKey { get; }

    /// <summary>Keys by which the melody is shifted into the voice's range; always whole octaves.</summary>
    public int offsetKey;

    /// <summary>Returns the region for a key; null if the voice has no regions.</summary>
    public SFZItem? FindRegion(int key)
    {
        if (Items.Count == 0) return null;
        return Items.Find(item => item.key == key)
            ?? Items.Find(item => item.lokey <= key && key <= item.hikey)
            ?? Items.Find(item => item.key >= key)
            ?? Items[^1];
    }

    /// <summary>
    /// Returns the playback speed of a region for a key. Distant keys are first moved by octaves to within one octave.
    /// </summary>
    public static float PitchOf(SFZItem region, int key)
    {
        while (key - region.RootKey > 12) key -= 12;
        while (key - region.RootKey < -12) key += 12;
        return MathF.Pow(2, (key - region.RootKey) / 12f);
    }
}
