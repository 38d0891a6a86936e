using Hitline.Studio.Music.Band;
using Hitline.Studio.Music.Score;

namespace Hitline.Studio.Tests.Music;

public sealed class BandTests
{
    [Fact]
    public void No_instrument_holds_a_chord_into_the_next_one()
    {
        foreach (var file in Directory.GetFiles(Repository.Folder("studio/scores"), "*.txt"))
            if (!file.EndsWith("sounds.txt")) Assert.Empty(new BandPlayer(ScoreReader.Read(file)).Overheld());
    }
}
