using System.Globalization;
using Hitline.Rules.Config;
using Hitline.Studio.Art;
using Hitline.Studio.Music;
using Hitline.Studio.Packs;

namespace Hitline.Studio;

/// <summary>Builds the game's content from its sources: songs and charts from scores, atlases from drawings.</summary>
public static class Program
{
    const string Usage = """
        studio/make                  builds everything
        studio/make music [name...]  builds all songs, charts and sounds, or only the named ones
        studio/make check [song...]  measures songs and charts: loudness, timing and difficulty
        studio/make import FILE ID [difficulty...]
                                     imports a chart from another game, and the music next to it, for a song
        studio/make art [name...]    builds all atlases and pictures, or only the named ones
        studio/make look [folder]    draws overviews of the finished characters and stages
        studio/make pack ID FILE [NEWID] [difficulty...]
                                     packs all files of a song or a character, for a server to offer as a download
        """;

    public static int Main(string[] words)
    {
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        var names = words.Skip(1).ToArray();
        switch (words.FirstOrDefault())
        {
            case null: return Math.Max(MusicStudio.Make(names), ArtStudio.Make(names));
            case "music": return MusicStudio.Make(names);
            case "check": return MusicStudio.Check(names);
            case "import" when names is [var file, var id, .. var rest]: return SongImport.Make(file, id, rest);
            case "art": return ArtStudio.Make(names);
            case "look": return ArtStudio.Look(names.FirstOrDefault(".play/look"));
            case "pack" when names is [var id, var file, .. var rest]: return PackStudio.Make(id, file, rest);
            default:
                Console.WriteLine(Usage);
                return words[0] is "help" or "--help" ? 0 : 2;
        }
    }

    /// <exception cref="FormatException">There is no such difficulty.</exception>
    internal static Difficulty ReadDifficulty(string name)
    {
        var names = Enum.GetNames<Difficulty>();
        return names.Contains(name)
            ? Enum.Parse<Difficulty>(name)
            : throw new FormatException($"'{name}' isn't a difficulty; use one of: {string.Join(", ", names)}");
    }
}
