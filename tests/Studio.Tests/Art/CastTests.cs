using Hitline.Rules.Characters;
using Hitline.Studio.Art;
using SkiaSharp;

namespace Hitline.Studio.Tests.Art;

public sealed class CastTests
{
    static readonly string[] Needed =
        ["idle", "beat", "left", "down", "up", "right", "hold-left", "hold-down", "hold-up", "hold-right", "miss"];

    public static TheoryData<string> Everyone => [.. Directory.GetFiles(Repository.Folder("content/cast"), "*.puppet.json")];

    [Theory, MemberData(nameof(Everyone))]
    public void Every_pose_is_distinguishable_at_phone_size(string file)
    {
        var puppet = RecordFiles.Read<PuppetRecord>(file);
        Assert.Empty(Needed.Except(puppet.poses.Keys));

        // Poses that players must not confuse. A held note shows the same gesture as a short one, only larger.
        var shown = new[] { "idle", "left", "down", "up", "right", "miss" }
            .ToDictionary(pose => pose, pose => Silhouette(puppet, pose));
        foreach (var (pose, picture) in shown)
            foreach (var (other, otherPicture) in shown.Where(entry => string.CompareOrdinal(entry.Key, pose) < 0))
            {
                var changed = picture.Zip(otherPicture).Count(pixel => Math.Abs(pixel.First - pixel.Second) > 60);
                var body = picture.Count(grey => grey > 0);
                Assert.True(changed > body * 0.12, $"{pose} and {other} differ in only {changed} of {body} pixels");
            }
    }

    [Theory]
    [InlineData("""{ "eye": "closed" }""", "has no group 'eye-closed' for the pose 'left'")]
    [InlineData("""{ "eye": 4 }""", "has no group 'eye-4' for the pose 'left'")]
    [InlineData("""{ "hat": [4] }""", "has no part 'hat' for the pose 'left'")]
    [InlineData("""{ "head": ["4°"] }""", "The pose 'left' needs a list of numbers for 'head', not [\"4°\"]")]
    [InlineData("""{ "head": [4] } }, "portrat": { "a": {}""", "pip.json: line 1: The JSON property 'portrat'")]
    public void Slips_in_the_poses_of_a_character_are_named(string pose, string fault)
    {
        var folder = Directory.CreateTempSubdirectory();
        var cast = folder.CreateSubdirectory("cast").FullName;
        File.WriteAllText(Path.Combine(cast, "pip.svg"), """
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 99 99">
              <g id="head"><g id="eye-open"><path d="M9 9L30 9L30 30Z"/></g></g>
            </svg>
            """);
        File.WriteAllText(Path.Combine(cast, "pip.json"),
            $$"""{ "scale": 1, "ground": "#2B6C90", "portrait": "head", "poses": { "left": {{pose}} } }""");
        Assert.Contains(fault, Assert.Throws<InvalidDataException>(() => new Character(folder.FullName, "pip").Puppet).Message);
        folder.Delete(recursive: true);
    }

    [Theory]
    [InlineData("Crab Idle", "idle")]
    [InlineData("idle dance", "beat")]
    [InlineData("singLEFT", "left")]
    [InlineData("singLEFTmiss", "miss")]
    [InlineData("Note Up HOLD", "hold-up")]
    [InlineData("bow", null)]
    public void Imported_poses_are_recognised_by_words_in_their_names(string foreign, string? name) =>
        Assert.Equal(name, MappingKey.Find(foreign)?.Name);

    [Fact]
    public void The_assembled_parts_of_a_character_match_its_drawing()
    {
        var drawing = new Drawing(Repository.Folder("studio/art/cast/rio.svg"));
        using var drawn = drawing.Draw(drawing.Root.Elements().Where(Drawing.IsShape), new(-40, -40, 640, 740), 0.66f);

        using var built = new SKBitmap(drawn.Width, drawn.Height);
        using var canvas = new SKCanvas(built);
        canvas.Clear();
        canvas.Translate(340 * 0.66f, 724 * 0.66f);
        canvas.Scale(Metrics.PixelsPerUnit, -Metrics.PixelsPerUnit);
        var puppet = RecordFiles.Read<PuppetRecord>(Repository.Folder("content/cast/rio.puppet.json"));
        Painter.Draw(canvas, Repository.Folder("content/art"), puppet, puppet.poses["idle"]);

        var (wrong, all) = (0, drawn.Width * drawn.Height);
        for (var y = 0; y < drawn.Height; y++)
            for (var x = 0; x < drawn.Width; x++)
                if (Distance(drawn.GetPixel(x, y), built.GetPixel(x, y)) > 120) wrong++;
        Assert.True(wrong < all * 0.004, $"{wrong} of {all} pixels differ");
    }

    [Fact]
    public void A_character_in_borrowed_clothes_is_built_as_shipped()
    {
        var built = Path.GetTempFileName();
        RecordFiles.Write(new Character(Repository.Folder("studio/art"), "klatch-hat").Puppet, built);
        Assert.Equal(File.ReadAllText(Repository.Folder("content/cast/klatch-hat.puppet.json")), File.ReadAllText(built));
        File.Delete(built);
    }

    static int Distance(SKColor a, SKColor b) =>
        Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green) + Math.Abs(a.Blue - b.Blue) + Math.Abs(a.Alpha - b.Alpha);

    /// <summary>Draws a character as on a screen 360 pixels wide, and returns its grey values.</summary>
    static int[] Silhouette(PuppetRecord puppet, string pose)
    {
        using var picture = new SKBitmap(200, 180);
        using var canvas = new SKCanvas(picture);
        canvas.Clear();
        canvas.Translate(100, 170);
        canvas.Scale(Metrics.PixelsPerUnit / 3f, -Metrics.PixelsPerUnit / 3f);
        Painter.Draw(canvas, Repository.Folder("content/art"), puppet, puppet.poses[pose]);
        return [.. picture.Pixels.Select(pixel => (pixel.Red + pixel.Green + pixel.Blue + pixel.Alpha) / 4)];
    }
}
