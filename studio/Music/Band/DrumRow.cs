namespace Hitline.Studio.Music.Band;

/// <summary>How a symbol of a drum row is played.</summary>
/// <param name="Lowest">The drum takes the first tonic of the key from this pitch (in hertz) up; 0 for noises.</param>
public sealed record Stroke(string Instrument, double Lowest, double Level);

/// <summary>A drum row of the score: where it stands on the stage and what its symbols mean.</summary>
public sealed record DrumRow(double Place, Dictionary<char, Stroke> Strokes)
{
    public static readonly Dictionary<string, DrumRow> All = new()
    {
        ["kick"] = new(0, new() { ['x'] = new("kick", 40, .95), ['o'] = new("kick", 40, .6) }),
        ["snare"] = new(.05, new() { ['x'] = new("snare", 150, .75), ['o'] = new("snare", 150, .25) }),
        ["clap"] = new(-.1, new() { ['x'] = new("clap", 0, .42) }),
        ["hat"] = new(.35, new() { ['x'] = new("hat", 0, .33), ['o'] = new("open", 0, .30) }),
        ["shaker"] = new(-.55, new() { ['x'] = new("shaker", 0, .5), ['o'] = new("shaker", 0, .25) }),
        ["wood"] = new(.5, new() { ['x'] = new("wood", 800, .34), ['o'] = new("wood", 520, .34) }),
        ["hand"] = new(-.4, new() { ['x'] = new("hand", 100, .75), ['o'] = new("hand", 190, .6), ['s'] = new("slap", 190, .4) }),
        ["tom"] = new(.3, new() { ['x'] = new("tom", 75, .85), ['o'] = new("tom", 130, .7) }),
        ["crash"] = new(-.25, new() { ['x'] = new("crash", 0, .33) }),
        ["riser"] = new(0, new() { ['x'] = new("riser", 0, .5) }),
    };
}
