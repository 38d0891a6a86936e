using System.Text.RegularExpressions;
using Hitline.Studio.Music.Check;
using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Tests.Music;

public sealed class FirstSongTests
{
    [Fact]
    public void The_example_song_in_the_studio_README_can_be_made_and_measured()
    {
        var page = File.ReadAllText(Repository.Folder("studio/README.md"));
        var file = Path.Combine(Directory.CreateTempSubdirectory("hitline-").FullName, "my-song.txt");
        File.WriteAllText(file, Regex.Match(page, "```\n(title .*?)```", RegexOptions.Singleline).Groups[1].Value);
        Assert.Contains("the last chorus is", SongCheck.Of(ScoreReader.Read(file)));
        Directory.Delete(Path.GetDirectoryName(file)!, recursive: true);
    }
}
