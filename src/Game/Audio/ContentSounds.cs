using Hitline.Base;
using Hitline.Engine;

namespace Hitline.Game.Audio;

/// <summary>
/// Makes the sounds of the content folder available as resources: "Audio/confirmMenu" is the file Audio/confirmMenu.ogg.
/// </summary>
public static class ContentSounds
{
    static readonly EnumerationOptions anyCase = new() { MatchCasing = MatchCasing.CaseInsensitive };

    public static void Register() => Resources.AddSource(Read);

    static Sound? Read(string path)
    {
        var usual = Folder.Content.Find($"{path}.ogg") ?? Folder.Content.Find(path);
        if (usual is not null) return SoundSystem.Main.Load(usual, opened: true);
        var fullPath = Folder.Content.PathOf(path);
        var folder = Path.GetDirectoryName(fullPath);
        if (!Directory.Exists(folder)) return null;
        var file = Directory.EnumerateFiles(folder, Path.GetFileName(fullPath) + ".*", anyCase)
            .FirstOrDefault(file => Path.GetExtension(file).ToLowerInvariant() is ".ogg" or ".wav" or ".mp3");
        return file is null ? null : SoundSystem.Main.Load(file, opened: true);
    }
}
