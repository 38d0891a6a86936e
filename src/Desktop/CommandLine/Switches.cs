using System.Globalization;
using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Desktop.CommandLine;

/// <summary>A screenshot to be saved at a time of the game.</summary>
public readonly record struct Screenshot(double Seconds, string File);

/// <summary>The command-line switches. Without any, the program is the game as players see it.</summary>
public sealed class Switches
{
    public const string Help = """
        ./play                                start the game
          --scene NAME                        open this scene first
          --song ID --difficulty D --mode M   start this song right away
                                              (easy, normal, hard, hell; modes by name, such as FreePlay)
          --chart FILE                        play this chart instead of the song's own; osu! and JSON
                                              beatmaps work, too, with their music from the same folder;
                                              no score is saved
          --stage ID                          use this stage from content/maps, to try it with another song
          --choose KIND ID                    use this item as if the player had chosen it; may be repeated; kinds: players,
                                              companions, opponents, notes, health-bars, touch-effects, combo-texts, count-downs
          --boost NAME                        use this boost: Health, SpeedDown, SpeedUp, GhostTap, LuckyStar; may be repeated
          --taps FILE | auto | none           read key presses from a file, let the game play (and score), or play nothing
                                              (one press per line: song time in seconds as heard, lane 0 to 3, seconds held)
          --record FILE                       write the result as JSON when the run ends, and exit
          --shot SECONDS FILE                 save a screenshot as PNG at this time; may be repeated
          --headless                          run without window and sound, in fixed time steps, as fast as possible
          --fps N  --seed N  --quit SECONDS   set the frame rate, the random seed, or the time to exit
          --data DIR  --settings FILE         use another folder for saved data, or another settings file
          --help                              show this list
        """;

    public string? Scene { get; private set; }
    public string? Song { get; private set; }
    public Difficulty? Difficulty { get; private set; }
    public GameMode? Mode { get; private set; }
    public string? Chart { get; private set; }
    public string? Stage { get; private set; }
    public List<(string Kind, string Id)> Choices { get; } = [];
    public BoostType Boosts { get; private set; }
    public string? Taps { get; private set; }
    public string? Record { get; private set; }
    public List<Screenshot> Screenshots { get; } = [];
    public bool Headless { get; private set; }
    public double? Fps { get; private set; }
    public ulong? Seed { get; private set; }
    public double? Quit { get; private set; }
    public string? Data { get; private set; }
    public string? Settings { get; private set; }
    public bool ShowHelp { get; private set; }

    /// <exception cref="FormatException">Names the switch that is unknown, incomplete or invalid.</exception>
    public static Switches Parse(IReadOnlyList<string> words)
    {
        var result = new Switches();
        for (var at = 0; at < words.Count;)
        {
            var name = words[at++];
            string Next() =>
                at < words.Count && words[at].Length > 0 ? words[at++] : throw new FormatException($"{name} needs a value");
            switch (name)
            {
                case "--scene": result.Scene = Next(); break;
                case "--song": result.Song = Next(); break;
                case "--difficulty": result.Difficulty = Named<Difficulty>(name, Next()); break;
                case "--mode": result.Mode = Named<GameMode>(name, Next()); break;
                case "--chart": result.Chart = Next(); break;
                case "--stage": result.Stage = Next(); break;
                case "--choose": result.Choices.Add((Next(), Next())); break;
                case "--boost": result.Boosts |= Named<BoostType>(name, Next()); break;
                case "--taps": result.Taps = Next(); break;
                case "--record": result.Record = Next(); break;
                case "--shot": result.Screenshots.Add(new Screenshot(Number(name, Next()), Next())); break;
                case "--headless": result.Headless = true; break;
                case "--fps": result.Fps = FrameRate(name, Next()); break;
                case "--seed": result.Seed = unchecked((ulong)Whole(name, Next())); break;
                case "--quit": result.Quit = Number(name, Next()); break;
                case "--data": result.Data = Next(); break;
                case "--settings": result.Settings = Next(); break;
                case "--help" or "-h": result.ShowHelp = true; break;
                default: throw new FormatException($"Unknown option: {name}");
            }
        }
        if ((result.Taps ?? result.Record) is not null && (result.Song ?? result.Chart) is null)
        {
            var name = result.Taps is null ? "--record" : "--taps";
            throw new FormatException($"{name} needs a song: add --song or --chart");
        }
        return result;
    }

    static double FrameRate(string name, string text)
    {
        var rate = Number(name, text);
        return rate is > 0 and <= 10_000 ? rate : throw new FormatException($"{name} needs a rate above 0, at most 10000");
    }

    static double Number(string name, string text)
    {
        var isNumber = double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number);
        if (isNumber && double.IsFinite(number) && number >= 0) return number;
        throw new FormatException($"{name} needs a number, not '{text}'");
    }

    static long Whole(string name, string text) =>
        long.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number)
            ? number : throw new FormatException($"{name} needs a whole number, not '{text}'");

    static T Named<T>(string name, string text) where T : struct, Enum =>
        !text.Contains(',') && Enum.TryParse<T>(text, ignoreCase: true, out var value) && Enum.IsDefined(value)
            ? value : throw new FormatException($"{name} needs one of {string.Join(", ", Enum.GetNames<T>())}, not '{text}'");
}
