using System.Text.Json;
using System.Xml.Linq;
using Hitline.Base;
using Hitline.Rules.Characters;
using SkiaSharp;

namespace Hitline.Studio.Art;

/// <summary>
/// The JSON file next to a character's drawing: its scale on the stage, the colour behind its portrait, and its poses.
/// </summary>
/// <param name="Portrait">Name of the group that is the head.</param>
/// <param name="PortraitWithout">Names of groups inside the head that the portrait leaves out.</param>
/// <param name="Poses">
/// For each pose its parts, as [turn°, dx, dy, scale x, scale y], and "eye", "mouth" and "air" unless they are open, shut and
/// clear.
/// </param>
sealed record CharacterNotes(
    float Scale, string? Ground, string Portrait, string[]? PortraitWithout,
    Dictionary<string, Dictionary<string, JsonElement>> Poses)
{
    /// <summary>Id of a character whose drawing, scale and poses this one uses; null if it has its own.</summary>
    public string? Like { get; init; }
    /// <summary>Replacements for colours of the other character's drawing, by the original colour.</summary>
    public Dictionary<string, string>? Colours { get; init; }
    public Clothes? Wears { get; init; }
    /// <summary>Whether a drop of sweat runs down its portrait on the health bar while it is losing.</summary>
    public bool Sweats { get; init; }
}

/// <summary>Something to wear, taken from another character's drawing.</summary>
/// <param name="Before">The group that it is drawn behind; both belong to the same part.</param>
/// <param name="Pivot">The point on which it turns, written like data-pivot.</param>
/// <param name="Transform">The SVG transform that fits it to this character.</param>
sealed record Clothes(string Of, string Group, string Before, string Pivot, string Transform);

/// <summary>
/// Splits a character's drawing into sprites and puppet parts. Each named group becomes a part that turns on its data-pivot and
/// carries the groups inside it. Groups named eye-… and mouth-… are facial expressions, and air-… is what flies around the
/// character. A group with data-frames is an animation: each group inside it is a frame, shown for so many seconds.
/// </summary>
sealed class Character
{
    public const float Density = 1.5f;

    /// <summary>Position of the feet in every drawing.</summary>
    static readonly SKPoint Feet = new(300, 684);

    static readonly (string Kind, string Usual)[] defaultFaces = [("eye", "open"), ("mouth", "shut"), ("air", "clear")];

    readonly Drawing drawing;
    readonly CharacterNotes notes;
    readonly string id, ground;
    readonly bool sweats;
    readonly List<PuppetPart> parts = [];
    readonly List<SpriteImage> images = [];

    public Character(string source, string id)
    {
        this.id = id;
        var ownNotes = ReadNotes(source, id);
        notes = ownNotes.Like is { } model ? ReadNotes(source, model) : ownNotes;
        sweats = ownNotes.Sweats;
        ground = ownNotes.Ground ?? notes.Ground ?? throw new InvalidDataException($"{id} has no ground colour.");
        drawing = new(FileOf(source, ownNotes.Like ?? id), ownNotes.Colours);
        if (ownNotes.Wears is { } clothes) Dress(clothes, new(FileOf(source, clothes.Of)));
        TakeApart(drawing.Root, "", Feet);
    }

    public IReadOnlyList<SpriteImage> Images => images;

    public PuppetRecord Puppet => new()
    {
        atlas = $"cast-{id}",
        ground = Color.Hex(ground),
        portraits = new() { ["normal"] = id, ["losing"] = id + "-losing", ["winning"] = id + "-winning" },
        parts = parts,
        poses = notes.Poses.DistinctBy(pose => NameOf(pose.Key))
            .ToDictionary(pose => NameOf(pose.Key), pose => Convert(pose.Key, pose.Value)),
    };

    /// <summary>
    /// Returns the game's name for a pose with a foreign name, unless the character already has a pose of that name.
    /// </summary>
    string NameOf(string pose) =>
        MappingKey.Find(pose) is { } rule && !notes.Poses.ContainsKey(rule.Name) ? rule.Name : pose;

    static string FileOf(string source, string id) => Path.Combine(source, "cast", id + ".svg");

    static CharacterNotes ReadNotes(string source, string id) =>
        ArtStudio.ReadFile<CharacterNotes>(Path.Combine(source, "cast", id + ".json"));

    void Dress(Clothes clothes, Drawing wardrobe)
    {
        var worn = wardrobe.Group(clothes.Group);
        var fitted = new XElement(worn.Name, new XAttribute("transform", clothes.Transform), worn.Elements());
        drawing.Group(clothes.Before).AddBeforeSelf(new XElement(worn.Name,
            new XAttribute("id", clothes.Group), new XAttribute("data-pivot", clothes.Pivot), fitted));
    }

    void TakeApart(XElement group, string name, SKPoint pivot)
    {
        List<XElement> shapes = [];
        var drawn = 0;
        foreach (var child in group.Elements().Where(Drawing.IsShape))
        {
            var childName = Drawing.Name(child);
            if (childName == "")
            {
                shapes.Add(child);
                continue;
            }
            TakeShapes();
            var childPivot = drawing.Numbers(child, "data-pivot") is [var x, var y] ? new SKPoint(x, y) : pivot;
            parts.Add(new()
            {
                name = childName,
                parent = name,
                at = new(World(childPivot.X - pivot.X), World(pivot.Y - childPivot.Y)),
                face = IsFace(childName),
            });
            if (drawing.Numbers(child, "data-frames") is [var seconds]) TakeFrames(child, parts[^1], childPivot, seconds);
            else TakeApart(child, childName, childPivot);
        }
        TakeShapes();

        void TakeShapes()
        {
            if (shapes.Count == 0) return;
            // The first shapes become the part's own sprite, unless one of its child parts lies behind them.
            var sprite = name;
            if (parts.Count > 0 && parts[^1].name == name) parts[^1].sprite = sprite;
            else
            {
                drawn++;
                sprite = drawn == 1 ? $"{name}-art" : $"{name}-art{drawn}";
                parts.Add(new() { name = sprite, parent = name, sprite = sprite });
            }
            AddPiece(sprite, shapes, pivot);
            shapes.Clear();
        }
    }

    void TakeFrames(XElement group, PuppetPart part, SKPoint pivot, float seconds)
    {
        part.sprite = part.name;
        part.frames = new() { animTime = seconds, loops = true };
        foreach (var (number, picture) in group.Elements().Where(Drawing.IsShape).Index())
            AddPiece(number == 0 ? part.name : $"{part.name}-{number + 1}", [picture], pivot);
    }

    void AddPiece(string sprite, List<XElement> shapes, SKPoint pivot)
    {
        var scale = notes.Scale * Density;
        var picture = drawing.Draw(shapes, drawing.Box, scale);
        var anchor = new SKPoint((pivot.X - drawing.Box.Left) * scale, (pivot.Y - drawing.Box.Top) * scale);
        images.Add(new SpriteImage(sprite, picture, anchor).Trimmed());
    }

    /// <summary>Returns the portraits for the health bar (normal, losing, winning), all cropped to the same area.</summary>
    public IEnumerable<SpriteImage> Portraits(float density)
    {
        (string Name, SKBitmap Picture)[] pictures =
        [
            (id, DrawHead("open", density)),
            (id + "-losing", DrawHead("miss", density)),
            (id + "-winning", DrawHead("shut", density)),
        ];
        var box = pictures.Select(state => SpriteImage.VisibleBounds(state.Picture)).Aggregate(SKRectI.Union);
        foreach (var (name, picture) in pictures)
        {
            var head = new SpriteImage(name, SpriteImage.Cut(picture, box), new(box.Width / 2f, box.Height / 2f));
            yield return head;
            if (name != id + "-losing" || !sweats) continue;
            yield return head with { Name = name + "-2", Picture = Sweating(head.Picture, 0.2f) };
            yield return head with { Name = name + "-3", Picture = Sweating(head.Picture, 0.9f) };
        }
    }

    SKBitmap DrawHead(string eye, float density)
    {
        const float scale = 0.28f;
        var head = new XElement(drawing.Group(notes.Portrait));
        head.Descendants().Where(group => notes.PortraitWithout?.Contains(Drawing.Name(group)) == true).Remove();
        foreach (var face in head.Descendants().Where(group => IsFace(Drawing.Name(group))))
        {
            var isShown = Drawing.Name(face) == "eye-" + eye || Drawing.Name(face) == "mouth-shut";
            face.SetAttributeValue("display", isShown ? null : "none");
        }
        return drawing.Draw([head], drawing.Box, scale * density);
    }

    /// <summary>Returns a copy of a portrait with a drop of sweat at the back of the head.</summary>
    /// <param name="progress">How far the drop has run down, from 0 to 1.</param>
    static SKBitmap Sweating(SKBitmap head, float progress)
    {
        var picture = head.Copy();
        using var canvas = new SKCanvas(picture);
        using var drop = SKPath.ParseSvgPathData("M0 -16C7 -6 11 0 11 6A11 11 0 0 1 -11 6C-11 0 -7 -6 0 -16Z");
        canvas.Translate(head.Width * 0.2f, head.Height * (0.35f + 0.3f * progress));
        canvas.Scale(head.Height / 130f);
        using var brush = new SKPaint
        {
            IsAntialias = true, Color = SKColor.Parse("#FFF3DC"),
            Style = SKPaintStyle.StrokeAndFill, StrokeWidth = 7, StrokeJoin = SKStrokeJoin.Round,
        };
        canvas.DrawPath(drop, brush);
        brush.Color = SKColor.Parse("#6FE0E2");
        brush.Style = SKPaintStyle.Fill;
        canvas.DrawPath(drop, brush);
        return picture;
    }

    static bool IsFace(string name) => defaultFaces.Any(face => name.StartsWith(face.Kind + "-"));

    float World(float units) => MathF.Round(units * notes.Scale / Metrics.PixelsPerUnit, 4);

    /// <summary>Converts a pose from the drawing's units, with y down and clockwise turns, to world units with y up.</summary>
    PuppetPose Convert(string name, Dictionary<string, JsonElement> pose)
    {
        List<string> faces = [];
        foreach (var (kind, usual) in defaultFaces)
        {
            var state = pose.TryGetValue(kind, out var stated) ? stated.ToString() : usual;
            var face = $"{kind}-{state}";
            if (parts.Any(part => part.name == face)) faces.Add(face);
            else if (state != usual) throw drawing.Fault($"has no group '{face}' for the pose '{name}'");
        }
        Dictionary<string, PartTransform> moves = [];
        foreach (var (part, values) in pose.Where(entry => !defaultFaces.Any(face => face.Kind == entry.Key)))
        {
            if (parts.All(known => known.name != part)) throw drawing.Fault($"has no part '{part}' for the pose '{name}'");
            var areNumbers = values.ValueKind == JsonValueKind.Array
                && values.EnumerateArray().All(value => value.ValueKind == JsonValueKind.Number);
            if (!areNumbers)
                throw new InvalidDataException($"The pose '{name}' needs a list of numbers for '{part}', not {values}.");
            float[] given = [.. values.EnumerateArray().Select(value => value.GetSingle())];
            float At(int index, float fallback) => index < given.Length ? given[index] : fallback;
            moves[part] = new()
            {
                turn = 0 - At(0, 0), x = World(At(1, 0)), y = 0 - World(At(2, 0)), scaleX = At(3, 1), scaleY = At(4, 1),
            };
        }
        return new() { faces = faces, parts = moves };
    }
}
