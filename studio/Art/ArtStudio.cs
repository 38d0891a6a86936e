namespace Hitline.Studio.Art;

/// <summary>Draws the atlases and pictures of the game from their SVG sources.</summary>
public static class ArtStudio
{
    const string Source = "studio/art";
    const string Pages = "content/art";
    const string Cast = "content/cast";
    const string Stages = "content/stages";

    /// <summary>Sheets that share a page: what is on the screen together costs one change of texture.</summary>
    static readonly (string Name, float Density, Sheet[] Sheets)[] Atlases =
    [
        ("ui", 1, [new("ui.svg"), new("icons.svg")]),
        ("run", 1.25f, [new("notes.svg", 0.96f, Trim: true), new("words.svg"), new("hud.svg")]),
        ("titles", 1, [new("titles.svg")]),
    ];

    /// <param name="names">Atlases, stages or characters; none for everything.</param>
    /// <returns>The program's exit code.</returns>
    public static int Make(string[] names)
    {
        var characters = Directory.GetFiles(Path.Combine(Source, "cast"), "*.svg").Select(file => Path.GetFileNameWithoutExtension(file)!).Order(StringComparer.Ordinal).ToArray();
        var stages = Directory.GetDirectories(Path.Combine(Source, "stages")).Select(folder => Path.GetFileName(folder)!).Order(StringComparer.Ordinal).ToArray();
        string[] known = [.. Atlases.Select(atlas => atlas.Name), .. characters, .. stages];
        if (names.FirstOrDefault(name => !known.Contains(name)) is { } unknown)
        {
            Console.Error.WriteLine($"There is no '{unknown}'. Known are: {string.Join(", ", known)}");
            return 2;
        }
        bool Wanted(string name) => names.Length == 0 || names.Contains(name);

        foreach (var folder in new[] { Pages, Cast, Stages }) Directory.CreateDirectory(folder);
        foreach (var (name, density, sheets) in Atlases.Where(atlas => Wanted(atlas.Name)))
            Atlas.Write(Pages, name, density, [.. sheets.SelectMany(sheet => sheet.Cut(Source, density))]);
        foreach (var name in stages.Where(Wanted)) Stage.Write(Source, Pages, Stages, name);
        MakeCast(characters, Wanted);
        return 0;
    }

    /// <summary>Draws the cast in all poses, to be looked at.</summary>
    public static int Look(string file)
    {
        ContactSheet.Write(Pages, Cast, file);
        return 0;
    }

    static void MakeCast(string[] all, Func<string, bool> wanted)
    {
        if (!all.Any(wanted)) return;
        const float portraitDensity = 2;
        List<Piece> portraits = [];
        foreach (var id in all)
        {
            var character = new Character(Source, id);
            portraits.AddRange(character.Portraits(portraitDensity));
            if (!wanted(id)) continue;
            Atlas.Write(Pages, $"cast-{id}", Character.Density, character.Pieces);
            character.Puppet.Write(Path.Combine(Cast, id + ".puppet.json"));
        }
        Atlas.Write(Pages, "portraits", portraitDensity, portraits);
    }
}
