namespace Hitline.Studio.Music.Band;

/// <summary>How a symbol of a drum row is played.</summary>
/// <param name="Lowest">
/// The drum is tuned to the key's first tonic at or above this frequency, in hertz; 0 for drums without a pitch.
/// </param>
public sealed record Stroke(string Instrument, double Lowest, double Level);

/// <summary>A drum row of the score: its pan from left (-1) to right (1), and what its symbols mean.</summary>
public sealed record DrumRow(double Pan, Dictionary<char, Stroke> Strokes)
{
    public static readonly Dictionary<string, DrumRow> All = new()
    {
        ["kick"] = new(0, new() { ['x'] = new("kick", 40, 0.95), ['o'] = new("kick", 40, 0.6) }),
        ["snare"] = new(0.05, new() { ['x'] = new("snare", 150, 0.75), ['o'] = new("snare", 150, 0.25) }),
        ["clap"] = new(-0.1, new() { ['x'] = new("clap", 0, 0.42) }),
        ["hat"] = new(0.35, new() { ['x'] = new("hat", 0, 0.33), ['o'] = new("open", 0, 0.30) }),
        ["shaker"] = new(-0.55, new() { ['x'] = new("shaker", 0, 0.5), ['o'] = new("shaker", 0, 0.25) }),
        ["wood"] = new(0.5, new() { ['x'] = new("wood", 800, 0.34), ['o'] = new("wood", 520, 0.34) }),
        ["hand"] = new(-0.4, new() { ['x'] = new("hand", 100, 0.75), ['o'] = new("hand", 190, 0.6), ['s'] = new("slap", 190, 0.4) }),
        ["tom"] = new(0.3, new() { ['x'] = new("tom", 75, 0.85), ['o'] = new("tom", 130, 0.7) }),
        ["crash"] = new(-0.25, new() { ['x'] = new("crash", 0, 0.33) }),
        ["riser"] = new(0, new() { ['x'] = new("riser", 0, 0.5) }),
    };
}
