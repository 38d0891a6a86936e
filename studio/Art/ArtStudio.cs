using System.Text.Json;
using System.Text.Json.Serialization;

namespace Hitline.Studio.Art;

/// <summary>Draws the atlases and pictures of the game from their SVG sources.</summary>
public static class ArtStudio
{
    const string Source = "studio/art";
    const string Pages = "content/art";
    const string Cast = "content/cast";
    const string Stages = "content/stages";
    const string Films = "content/films";

    static readonly JsonSerializerOptions strict =
        new(JsonSerializerDefaults.Web) { UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow };

    /// <param name="names">Names of the pages, stages and characters to make; empty for all.</param>
    /// <returns>The program's exit code.</returns>
    public static int Make(string[] names)
    {
        List<(string Name, Action Make)> jobs;
        try
        {
            jobs = Jobs();
        }
        catch (InvalidDataException fault)
        {
            Console.Error.WriteLine(fault.Message);
            return 1;
        }
        if (names.FirstOrDefault(name => jobs.All(job => job.Name != name)) is { } unknown)
        {
            var known = string.Join(", ", jobs.Select(job => job.Name));
            Console.Error.WriteLine($"There is no '{unknown}'; use one of: {known}");
            return 2;
        }
        foreach (var folder in new[] { Pages, Cast, Stages, Films }) Directory.CreateDirectory(folder);
        var failed = 0;
        foreach (var (name, make) in jobs.Where(job => names.Length == 0 || names.Contains(job.Name)))
        {
            try
            {
                make();
            }
            catch (Exception fault) when (fault is InvalidDataException or IOException)
            {
                Console.Error.WriteLine($"{name}: {fault.Message}");
                failed++;
            }
        }
        return failed == 0 ? 0 : 1;
    }

    // Pictures show the characters, so they are made last.
    static List<(string Name, Action Make)> Jobs()
    {
        List<(string Name, Action Make)> jobs = [];
        foreach (var (name, page) in ReadPages(Source))
            jobs.Add((name, () => page.Write(Source, Pages, name)));

        var stages = Directory.GetDirectories(Path.Combine(Source, "stages"))
            .Select(folder => Path.GetFileName(folder))
            .Order(StringComparer.Ordinal)
            .Select(name => KeyValuePair.Create(name, new StageLight(name)));
        foreach (var (name, light) in stages.Concat(Read<StageLight>("lights.json")))
            jobs.Add((name, () => Stage.Write(Source, Pages, Stages, name, light)));

        foreach (var (name, film) in Read<FilmMaker>("films.json"))
            jobs.Add(("film-" + name, () => film.Write(Source, Pages, Cast, Path.Combine(Films, name + ".film"))));
        foreach (var id in Characters) jobs.Add((id, () => MakeCharacter(id)));
        jobs.Add(("portraits", MakePortraits));
        jobs.Add(("icon", MakeIcon));
        foreach (var (name, set) in Read<PictureSet>("pictures.json"))
            jobs.Add((name, () => Atlas.Write(Pages, name, 1, [.. set.Draw(Source, Pages, Cast)])));
        return jobs;
    }

    /// <summary>Draws contact sheets of the finished characters and stages into a folder.</summary>
    public static int Look(string folder)
    {
        Directory.CreateDirectory(folder);
        ContactSheet.WriteCast(Pages, Cast, Path.Combine(folder, "cast.png"));
        ContactSheet.WriteStages(Pages, Stages, Path.Combine(folder, "stages.png"));
        return 0;
    }

    internal static Dictionary<string, Page> ReadPages(string source) => Read<Page>("pages.json", source);

    static Dictionary<string, T> Read<T>(string list, string source = Source) =>
        ReadFile<Dictionary<string, T>>(Path.Combine(source, list));

    internal static T ReadFile<T>(string file)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(File.ReadAllText(file), strict)
                ?? throw new InvalidDataException($"{file} is empty.");
        }
        catch (JsonException fault)
        {
            var reason = fault.Message.Split(" | LineNumber:")[0]; // counted from 0
            throw new InvalidDataException($"{file}: line {fault.LineNumber + 1}: {reason}");
        }
    }

    static IEnumerable<string> Characters =>
        Directory.GetFiles(Path.Combine(Source, "cast"), "*.json")
            .Select(file => Path.GetFileNameWithoutExtension(file))
            .Order(StringComparer.Ordinal);

    static void MakeIcon()
    {
        var drawing = new Drawing(Path.Combine(Source, "icon.svg"));
        using var picture = drawing.Draw(drawing.Root.Elements(), drawing.Box, 0.5f);
        Png.Write(Path.Combine(Pages, "icon.png"), picture);
    }

    static void MakeCharacter(string id)
    {
        var character = new Character(Source, id);
        Atlas.Write(Pages, $"cast-{id}", Character.Density, character.Images);
        RecordFiles.Write(character.Puppet, Path.Combine(Cast, id + ".puppet.json"));
    }

    static void MakePortraits()
    {
        const float density = 2;
        List<SpriteImage> heads = [.. Characters.SelectMany(id => new Character(Source, id).Portraits(density))];
        var stall = SpriteImage.Combine("corvan-and-klatch", Head("corvan"), Head("klatch"));
        Atlas.Write(Pages, "portraits", density, [.. heads, stall]);

        SpriteImage Head(string id) => heads.Find(head => head.Name == id)!;
    }

    /// <summary>SVG files that share an atlas page, so that sprites shown together need only one texture.</summary>
    /// <param name="Frames">
    /// Whether the sprites are frames of an animation. The page then gets a description in the Starling XML format.
    /// </param>
    internal sealed record Page(float Density, Sheet[] Sheets, bool Frames = false)
    {
        public void Write(string source, string folder, string name) =>
            Atlas.Write(folder, name, Density, [.. Sheets.SelectMany(sheet => sheet.Cut(source, Density))], Frames);
    }
}
