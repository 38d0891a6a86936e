using Hitline.Base;

namespace Hitline.Rules.Characters;

/// <summary>The properties of a character besides its drawing, which is stored next to this record as "ID.puppet.json".</summary>
public sealed class CastRecord
{
    /// <summary>The displayed name, and a line about the character.</summary>
    public string name = "", text = "";
    /// <summary>Colour of the character's part of the health bar; null for the bar's own colour.</summary>
    public Color? healthBarColor;
    public Color colorChangeWhenMiss = Color.Hex("#9AA2C4");

    // Movement
    public float idleSpeedScale = 1;
    /// <summary>Number of beats from one idle dance move to the next.</summary>
    public int danceEveryNumBeats = 2;
    /// <summary>Interval at which the pose of a held note is repeated, in twelfths of a beat.</summary>
    public float singDuration = 4;
    /// <summary>How far beside the character the camera looks, in world units.</summary>
    public float offsetShowCam = 1.5f;
    /// <summary>Scale that brings a character of unusual size to that of the others when it replaces one of them.</summary>
    public float characterSelectionScale = 1;

    // Voice, as files of the content folder
    public string SoundFontClip = "";
    public string SoundFontTextAsset = "";
    /// <summary>Samples per second.</summary>
    public int soundFontSampleRate = 48000;
    public bool HasVoiceData => SoundFontClip.Length > 0 && SoundFontTextAsset.Length > 0;

    /// <summary>Returns the id of the voice. Singers with the same voice share the setting that switches it on.</summary>
    /// <param name="id">Id of this character.</param>
    public string VoiceOf(string id)
    {
        var file = Path.GetFileName(SoundFontTextAsset);
        return file.EndsWith(VoiceEnding, StringComparison.Ordinal) ? file[..^VoiceEnding.Length] : id;
    }

    /// <summary>Loads the record of a character. One without a file gets the default values.</summary>
    public static CastRecord Load(string id)
    {
        var read = Folder.IsPlainName(id) ? ContentFile.Read<CastRecord>(FileOf(id)) : null;
        return read ?? new() { name = id };
    }

    /// <summary>Ending of a voice's file name, after the id.</summary>
    public const string VoiceEnding = ".voice.json";

    /// <summary>The content folder of the cast.</summary>
    public const string FolderName = "cast";

    public static string FileOf(string id) => $"{FolderName}/{id}.json";
}
