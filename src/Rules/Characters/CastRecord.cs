using Hitline.Base;

namespace Hitline.Rules.Characters;

/// <summary>What makes a character more than its drawing, which lies beside it as "ID.puppet.json".</summary>
public sealed class CastRecord
{
    /// <summary>What it is called, and a line about it.</summary>
    public string name = "", text = "";
    /// <summary>Its part of the health bar; without one the bar keeps its own colour.</summary>
    public Color? healthBarColor;
    public Color colorChangeWhenMiss = Color.Hex("#9AA2C4");

    // Movement
    public float idleSpeedScale = 1;
    /// <summary>Beats from one dip to the next.</summary>
    public int danceEveryNumBeats = 2;
    /// <summary>A held pose is struck anew after so many twelfths of a beat.</summary>
    public float singDuration = 4;
    /// <summary>How far beside the character the camera looks, in units of the world.</summary>
    public float offsetShowCam = 1.5f;
    /// <summary>Makes small characters as large as the others, where they take the place of one.</summary>
    public float characterSelectionScale = 1;

    // Voice, as files of the content folder
    public string SoundFontClip = "";
    public string SoundFontTextAsset = "";
    /// <summary>Samples a second.</summary>
    public int soundFontSampleRate = 48000;
    public bool HasVoiceData => SoundFontClip.Length > 0 && SoundFontTextAsset.Length > 0;

    /// <summary>Whose voice it is. Singers who share one share its switch.</summary>
    /// <param name="id">Whose record this is.</param>
    public string VoiceOf(string id) => Path.GetFileName(SoundFontTextAsset) is var file && file.EndsWith(VoiceEnding, StringComparison.Ordinal) ? file[..^VoiceEnding.Length] : id;

    /// <summary>A character without a file of its own has the values above.</summary>
    public static CastRecord Load(string id) =>
        (Folder.IsPlainName(id) ? ContentFile.Read<CastRecord>(FileOf(id)) : null) ?? new() { name = id };

    /// <summary>What follows the id in the name of the file of a voice.</summary>
    public const string VoiceEnding = ".voice.json";

    /// <summary>The folder of content that holds the cast.</summary>
    public const string Place = "cast";

    public static string FileOf(string id) => $"{Place}/{id}.json";
}
