using System.Numerics;
using System.Runtime.CompilerServices;
using System.Text;
using Hitline.Base;

namespace Hitline.Engine.Tests;

public sealed class AtlasTests : IDisposable
{
    // 2 × 1 pixels: red at half alpha, opaque blue.
    static readonly byte[] twoPixels = Convert.FromBase64String(
        "iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAYAAAD0In+KAAAAEUlEQVR4nGP4z8DQwMDw/z8ADX4DfuoeFyEAAAAASUVORK5CYII=");

    readonly Folder content = Folder.Content;
    readonly string folder = Directory.CreateTempSubdirectory("hitline").FullName;
    readonly List<string> errors = [];

    public AtlasTests()
    {
        Folder.Content = new(folder);
        Log.Written += Listen;
    }

    public void Dispose()
    {
        Log.Written -= Listen;
        Folder.Content = content;
        Directory.Delete(folder, recursive: true);
    }

    void Listen(LogLevel level, string text) => errors.Add(text);

    Atlas Make(string name, string json, byte[]? picture = null)
    {
        Folder.Content.Write($"art/{name}.json", Encoding.UTF8.GetBytes(json));
        Folder.Content.Write($"art/{name}.png", picture ?? twoPixels);
        return Atlas.Get(name);
    }

    [Fact]
    public void Animation_frames_are_found_in_numerical_order()
    {
        Folder.Content.Write("art/moth.png", twoPixels);
        Folder.Content.Write("art/moth.xml", """
            <TextureAtlas><group>
              <SubTexture name="fly0010" x="1" width="1" height="1"/>
              <SubTexture name="fly0002" width="1" height="1" frameX="-2" frameY="-1" frameWidth="6" frameHeight="4"/>
              <SubTexture name="fly0011" x="1.4" width=".5" height="1"/>
              <SubTexture name="rest" width="1" height="1"/><SubTexture name="rest" x="1" width="1" height="1"/>
            </group></TextureAtlas>
            """u8.ToArray());
        var moth = Atlas.Get("moth");
        // The third frame has the same pixels as the second, so it is left out
        Assert.Equal(["fly0002", "fly0010"], moth.Frames("fly0002").Select(frame => frame.Name));
        Assert.Equal(["rest", "rest-2"], moth.Frames("rest").Select(frame => frame.Name));
        // The pivot is the middle of the bottom edge, before trimming
        Assert.Equal((new Vector2(0.5f, 0), new Vector2(1, -2)), (moth["rest"].Pivot, moth["fly0002"].Pivot));
        Assert.Empty(errors);
    }

    [Fact]
    public void Sprite_sizes_are_in_screen_pixels()
    {
        var atlas = Make("measures", """
            { "density": 0.5, "pixelsPerUnit": 192, "sprites": {
              "blue": { "x": 1, "y": 0, "w": 1, "h": 1, "pivot": [0.5, 0], "slice": [1, 2, 3, 4] } } }
            """);
        var blue = atlas["blue"];
        Assert.Equal(new Vector2(2, 2), blue.Size);
        Assert.Equal((new Vector2(0.5f, 0), 192f, new Border(1, 2, 3, 4)), (blue.Pivot, blue.PixelsPerUnit, blue.Border));
        Assert.Same(blue, Atlas.Get("measures")["blue"]);
        Assert.Empty(errors);
    }

    [Fact]
    public void An_atlas_stays_loaded_while_one_of_its_sprites_is_in_use()
    {
        const string json = """{ "sprites": { "red": { "x": 0, "y": 0, "w": 1, "h": 1 } } }""";
        var used = Make("used", json)["red"];
        var unused = MakeAndForget();
        GC.Collect();
        Assert.Same(used, Atlas.Get("used")["red"]);
        Assert.False(unused.IsAlive);

        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference MakeAndForget() => new(Make("unused", json));
    }

    [Fact]
    public async Task Pixels_are_premultiplied_by_alpha_and_can_be_read_again_after_the_upload()
    {
        Make("pixels", """{ "sprites": { "red": { "x": 0, "y": 0, "w": 1, "h": 1 } } }""");
        var texture = Atlas.Get("pixels")["red"].Texture;
        await Atlas.Get("pixels").Prepare();
        Assert.Equal([128, 0, 0, 128, 0, 0, 255, 255], texture.Pixels);
        texture.OnUploaded();
        Assert.Equal(8, texture.Pixels.Length);
    }

    [Theory]
    [InlineData("broken", "{ \"sprites\": ", "art/broken.json: line 1")]
    [InlineData("outside", """{ "sprites": { "a": { "x": 1, "y": 0, "w": 5, "h": 1 } } }""",
        "art/outside.json: sprites.a lies outside")]
    [InlineData("density", """{ "density": 0, "sprites": { } }""", "art/density.json: density is 0")]
    public void A_faulty_atlas_is_reported_and_a_placeholder_sprite_is_returned(string name, string json, string message)
    {
        var sprite = Make(name, json)["a"];
        Assert.Same(Sprite.Missing, sprite);
        Assert.StartsWith(message, errors[0]);
        Assert.Same(sprite, Atlas.Get(name)["a"]);
        Assert.Equal(2, errors.Count);
    }

    [Fact]
    public void An_unreadable_picture_is_reported_and_a_placeholder_sprite_is_returned()
    {
        Assert.Same(Sprite.Missing, Make("unreadable", "{}", [1, 2, 3])["a"]);
        Assert.Contains("art/unreadable.png", errors[0]);
        Assert.Null(PictureTexture.Open("art/none.png"));
        Assert.Null(PictureTexture.Open("../outside.png"));
    }
}
