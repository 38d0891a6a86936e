using System.Text.Json;
using Hitline.Studio.Art;
using SkiaSharp;

namespace Hitline.Studio.Tests.Art;

public sealed class AtlasTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void An_atlas_page_records_the_position_and_pivot_of_each_sprite()
    {
        File.WriteAllText(Path.Combine(folder, "sheet.svg"), """
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 60">
              <title>Two sprites</title>
              <g id="flag" data-box="10,10,40,20" data-pivot="10,30" data-slice="4,5,6,7">
                <rect x="10" y="10" width="40" height="20" fill="#FF0000"/>
              </g>
              <g id="dot" data-box="60,10,20,20"><rect x="66" y="14" width="8" height="6" fill="#0000FF"/></g>
            </svg>
            """);

        Atlas.Write(folder, "page", 2, [.. new Sheet("sheet.svg", Trim: true).Cut(folder, 2)]);

        var page = JsonDocument.Parse(File.ReadAllText(Path.Combine(folder, "page.json"))).RootElement;
        using var picture = SKBitmap.Decode(Path.Combine(folder, "page.png"));
        var (flag, dot) = (page.GetProperty("sprites").GetProperty("flag"), page.GetProperty("sprites").GetProperty("dot"));
        Assert.Equal(2, page.GetProperty("density").GetSingle());
        Assert.Equal("[0,0] [4,5,6,7]", $"{Compact(flag, "pivot")} {Compact(flag, "slice")}");
        Assert.Equal("80x40", $"{flag.GetProperty("w")}x{flag.GetProperty("h")}");
        // Trimmed to 8 x 6 units; the middle of its box is 4 units from the left edge and 6 units below the top.
        Assert.Equal("[0.5,0] 16x12", $"{Compact(dot, "pivot")} {dot.GetProperty("w")}x{dot.GetProperty("h")}");
        foreach (var (sprite, colour) in new[] { (flag, SKColors.Red), (dot, SKColors.Blue) })
        {
            var (x, y, w, h) = (Get(sprite, "x"), Get(sprite, "y"), Get(sprite, "w"), Get(sprite, "h"));
            Assert.Equal(colour, picture.GetPixel(x, y));
            Assert.Equal(colour, picture.GetPixel(x + w - 1, y + h - 1));
            Assert.Equal(colour, picture.GetPixel(x + w + 1, y)); // On a page with a higher density, the edge is repeated twice
            Assert.Equal(0, picture.GetPixel(x + w + 2, y).Alpha); // After that, the page is transparent
        }
    }

    [Fact]
    public void Sprites_of_a_full_page_never_overlap()
    {
        var dice = new Random(7);
        var sizes = Enumerable.Range(0, 150).Select(_ => new SKSizeI(dice.Next(4, 300), dice.Next(4, 200))).ToArray();

        var (positions, page) = Packer.Pack(sizes);

        var boxes = positions.Select((position, i) => SKRectI.Create(position, sizes[i])).ToArray();
        Assert.All(boxes, box => Assert.True(SKRectI.Create(page).Contains(box)));
        for (var i = 0; i < boxes.Length; i++)
            for (var k = 0; k < i; k++)
                Assert.False(boxes[i].IntersectsWith(boxes[k]), $"{boxes[i]} lies on {boxes[k]}");
    }

    [Theory]
    [InlineData("count-down")]
    [InlineData("notes-reef")]
    [InlineData("combo-paper")]
    [InlineData("count-down-ember")]
    public void Shipped_atlas_pages_match_their_sources(string name)
    {
        var source = Repository.Folder("studio/art");
        ArtStudio.ReadPages(source)[name].Write(source, folder, name);

        var page = name + ".json";
        Assert.Equal(
            File.ReadAllText(Path.Combine(Repository.Folder("content/art"), page)),
            File.ReadAllText(Path.Combine(folder, page)));
        using var shipped = SKBitmap.Decode(Path.Combine(Repository.Folder("content/art"), name + ".png"));
        using var made = SKBitmap.Decode(Path.Combine(folder, name + ".png"));
        Assert.True(shipped.GetPixelSpan().SequenceEqual(made.GetPixelSpan()), "run 'studio/make art' and commit what it makes");
    }

    static int Get(JsonElement sprite, string field) => sprite.GetProperty(field).GetInt32();
    static string Compact(JsonElement sprite, string field) => sprite.GetProperty(field).ToString().Replace(" ", "");
}
