using System.Globalization;
using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// Many sprites in one picture: content/art/NAME.png, described by an <see cref="AtlasFile"/>. All callers get the same atlas
/// object, for as long as one of its sprites is in use.
/// </summary>
public sealed class Atlas : IShared
{
    static readonly Dictionary<string, WeakReference<Atlas>> cache = [];

    readonly string name;
    readonly Dictionary<string, Sprite> sprites = [];
    readonly PictureTexture? picture;

    Atlas(string name)
    {
        this.name = name;
        var file = AtlasFile.FileOf(name, Folder.Content);
        try
        {
            var page = AtlasFile.Read(file, Folder.Content);
            picture = PictureTexture.Open($"art/{name}.png");
            if (picture is not null) Read(page, picture, file);
        }
        catch (FormatException error)
        {
            Log.Error($"{file}: {error.Message}");
        }
    }

    public static Atlas Get(string name)
    {
        if (cache.TryGetValue(name, out var entry) && entry.TryGetTarget(out var atlas)) return atlas;
        atlas = new(name);
        cache[name] = new(atlas);
        return atlas;
    }

    /// <summary>
    /// Removes atlases from the cache if their files have just been downloaded or couldn't be read before, so that their
    /// next use reads them again. Sprites already in use stay as they are.
    /// </summary>
    public static void Invalidate(Predicate<string> isUpdated)
    {
        foreach (var (name, entry) in cache)
            if (isUpdated(name) || (entry.TryGetTarget(out var atlas) && atlas.sprites.Count == 0)) cache.Remove(name);
    }

    public IReadOnlyCollection<string> Names => sprites.Keys;

    /// <summary>Returns a sprite by name, or a bright placeholder if it is missing.</summary>
    public Sprite this[string sprite]
    {
        get
        {
            if (sprites.TryGetValue(sprite, out var found)) return found;
            Log.ErrorOnce($"The atlas {name} has no sprite '{sprite}'.");
            return Sprite.Missing;
        }
    }

    public bool Has(string sprite) => sprites.ContainsKey(sprite);

    /// <summary>
    /// Returns all frames of an animation, in order, given the name of any of them: "moth", "moth-2", "moth-3", or
    /// "moth0000", "moth0001". Frames at the same position in the picture are returned only once.
    /// </summary>
    public Sprite[] Frames(string sprite)
    {
        var (row, _) = SplitFrameName(sprite);
        var frames = sprites
            .Select(entry => (Name: SplitFrameName(entry.Key), Sprite: entry.Value))
            .Where(entry => entry.Name.Row == row)
            .OrderBy(entry => entry.Name.Number)
            .Select(entry => entry.Sprite)
            .DistinctBy(frame => ((int)frame.Left, (int)frame.Top))
            .ToArray();
        return frames.Length > 0 ? frames : [this[sprite]];
    }

    static (string Row, int Number) SplitFrameName(string name)
    {
        var row = name.TrimEnd("0123456789".ToCharArray());
        var hasNumber = int.TryParse(name.AsSpan(row.Length), CultureInfo.InvariantCulture, out var number);
        return (row.TrimEnd('-'), hasNumber ? number : 0);
    }

    /// <summary>Starts decoding the picture on another thread, before it is needed.</summary>
    public Task Prepare() => picture?.Prepare() ?? Task.CompletedTask;

    void Read(Json atlas, Texture texture, string file)
    {
        var density = atlas["density"].Exists ? atlas["density"].Float : 1;
        if (!(density > 0)) throw new FormatException($"density is {density}, but must be above 0");
        texture.IsHighResolution = density > 1;
        var perUnit = atlas["pixelsPerUnit"].Exists ? atlas["pixelsPerUnit"].Float : 100;
        foreach (var (sprite, entry) in atlas["sprites"].Members)
        {
            float x = entry["x"].Float, y = entry["y"].Float, width = entry["w"].Float, height = entry["h"].Float;
            if (x < 0 || y < 0 || width <= 0 || height <= 0 || x + width > texture.Width || y + height > texture.Height)
            {
                Log.Error($"{file}: sprites.{sprite} lies outside of the picture: {entry}");
                continue;
            }
            var (pivot, slice) = (entry["pivot"], entry["slice"]);
            sprites[sprite] = new(sprite, texture, x, y, width, height)
            {
                Atlas = this,
                Size = new Vector2(width, height) / density,
                Pivot = pivot.Exists ? new(pivot[0].Float, pivot[1].Float) : new(0.5f, 0.5f),
                PixelsPerUnit = perUnit,
                Border = new(slice[0].Float, slice[1].Float, slice[2].Float, slice[3].Float),
            };
        }
    }
}
