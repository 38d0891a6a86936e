using Hitline.Base;

namespace Hitline.Rules.Characters;

/// <summary>One sampled key of a voice. Places count samples from the start of the voice's sound.</summary>
public sealed class SFZItem
{
    /// <summary>The key at which it was sung; −1 when only the range is given.</summary>
    public int key = -1;

    /// <summary>Keys that it serves, and the one at which it was sung.</summary>
    public int lokey, hikey, pitch_keycenter;

    /// <summary>Its first and last place, and the part that goes round while a note is held. An end of 0 is that of the sound, or of the region.</summary>
    public int offset, end, loop_start, loop_end;

    /// <summary>Notes have keys from 0 to 127.</summary>
    public bool CanBeSung => RootKey is >= 0 and <= 127;

    public int RootKey => key != -1 ? key : pitch_keycenter;
}

/// <summary>The sampled keys of a character's voice.</summary>
public sealed class SoundFontData
{
    /// <param name="name">Names the voice in the log.</param>
    /// <param name="text">A JSON list of regions.</param>
    public SoundFontData(string name, string text)
    {
        try
        {
            var json = Json.Parse(text);
            if (!json.IsArray) throw new FormatException("it is no list");
            Items = [.. json.Items.Select(item => RecordReader.Patiently<SFZItem>(item))];
        }
        catch (FormatException error)
        {
            Log.Error($"The voice {name} can't be read: {error.Message}");
        }
        Items.RemoveAll(item => item is { key: -1, pitch_keycenter: 0 } or { CanBeSung: false });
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

    /// <summary>By key.</summary>
    public List<SFZItem> Items { get; private set; } = [];

    public int averageKey { get; }

    /// <summary>Whole octaves that bring the melody into the voice's range.</summary>
    public int offsetKey;

    /// <summary>The region for a key; none when the voice has none at all.</summary>
    public SFZItem? FindRegion(int key)
    {
        if (Items.Count == 0) return null;
        return Items.Find(item => item.key == key)
            ?? Items.Find(item => item.lokey <= key && key <= item.hikey)
            ?? Items.Find(item => item.key >= key)
            ?? Items[^1];
    }

    /// <summary>The speed at which a region sounds at a key that was moved, by octaves, to within one of the region's own.</summary>
    public static float PitchOf(SFZItem region, int key)
    {
        while (key - region.RootKey > 12) key -= 12;
        while (key - region.RootKey < -12) key += 12;
        return MathF.Pow(2, (key - region.RootKey) / 12f);
    }
}
