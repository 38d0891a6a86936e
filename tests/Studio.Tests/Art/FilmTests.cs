using Hitline.Base;
using Hitline.Engine;
using Hitline.Studio.Art;
using Hitline.Tests;

namespace Hitline.Studio.Tests.Art;

/// <summary>Tests that replace the content folder, which all other tests would notice.</summary>
[CollectionDefinition("content folder", DisableParallelization = true)]
public class ReplacedContent;

/// <summary>Makes a film of a black wall with a red post that passes by, and shows it as the game does.</summary>
[Collection("content folder")]
public sealed class FilmTests : IDisposable
{
    const int Rate = 10;

    readonly Folder content = Folder.Content;
    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly Film film;

    public FilmTests()
    {
        Folder.Content = new(folder);
        Draw("1-sky", """<path d="M-860 -140H1940V2060H-860Z" fill="#000000"/>""");
        Draw("2-moon", "");
        Draw("3-far", """
            <g data-pace="0.5" data-repeat="3000"><rect x="-760" y="-60" width="100" height="970" fill="#FF0000"/></g>
            """);
        Directory.CreateDirectory(Path.Combine(folder, "films"));
        // From 1 s on, the post moves left by one pixel per frame; from 4 s on, the light is blue and red things are dark
        float[][] pace = [[0, 0], [1, 0], [1.01f, 1]];
        float[][] light = [[0, 255, 255, 255], [3.9f, 255, 255, 255], [4, 51, 255, 255]];
        var maker = new FilmMaker("wall", 0.01f, Step: 200, Rate, Seconds: 5, pace, light, Loop: 30);
        maker.Write(folder, "", "", Path.Combine(folder, "films/post.film"));
        film = Film.Open("post")!;

        void Draw(string layer, string shapes)
        {
            Directory.CreateDirectory(Path.Combine(folder, "stages/wall"));
            File.WriteAllText(Path.Combine(folder, $"stages/wall/{layer}.svg"),
                $"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="-860 -120 2800 2160">{shapes}</svg>""");
        }
    }

    public void Dispose()
    {
        PictureTexture.DecodesAhead = false;
        Folder.Content = content;
        Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // in a window, on another thread
    public void A_film_shows_the_right_picture_at_every_time(bool drawsAhead)
    {
        PictureTexture.DecodesAhead = drawsAhead;
        Assert.Equal(5, film.Length, 3);
        // Shows the film slowly, after a pause, after jumps forward and back, before its start and after its end
        (double Second, int Post, int Red)[] moments =
        [
            (0.55, 0, 255), (1.75, 24, 255), (1.75, 24, 255), (1.85, 23, 255), (3.55, 6, 255),
            (2.05, 21, 255), (4.65, 25, 51), (-3, 0, 255), (9, 22, 51),
        ];
        foreach (var (second, post, red) in moments)
        {
            var isShown = SpinWait.SpinUntil(() => Shows(second, post, red), 5000);
            Assert.True(isShown, $"at {second} s the post is not at pixel {post}");
        }
    }

    bool Shows(double second, int post, int red)
    {
        film.Show(second);
        return Enumerable.Range(0, film.Width).All(x => film.Pixels[x * 4] == (x == post ? red : 0));
    }

    [Fact]
    public void Showing_a_film_allocates_nothing()
    {
        PictureTexture.DecodesAhead = true;
        var second = 0.0;
        Assert.Equal(0, Allocations.Least(() =>
        {
            for (var i = 0; i < 20; i++) film.Show(second += 1 / 60.0);
        }));
    }

    [Fact]
    public void Damaged_or_missing_films_are_logged_and_skipped()
    {
        List<string> messages = [];
        void Listen(LogLevel level, string line) => messages.Add(line);
        Log.Written += Listen;
        var whole = File.ReadAllBytes(Path.Combine(folder, "films/post.film"));
        File.WriteAllBytes(Path.Combine(folder, "films/half.film"), whole[..500]);
        File.WriteAllText(Path.Combine(folder, "films/text.film"), "not a film");
        Assert.All(["half", "text", "none", "../films/post"], name => Assert.Null(Film.Open(name)));
        Log.Written -= Listen;
        Assert.Equal(4, messages.Count);
    }

    [Fact]
    public void Damaged_bytes_in_a_film_file_never_crash_the_game()
    {
        var whole = File.ReadAllBytes(Path.Combine(folder, "films/post.film"));
        var dice = new Dice(1);
        for (var i = 0; i < 2000; i++)
        {
            var damaged = (byte[])whole.Clone();
            // Half of the changes hit the header and the index
            var end = i % 4 == 1 ? 12 : damaged.Length;
            var start = i % 4 == 3 ? 1036 : 0;
            damaged[dice.Int(start, end)] ^= (byte)dice.Int(1, 256);
            File.WriteAllBytes(Path.Combine(folder, "films/damaged.film"), damaged);
            if (Film.Open("damaged") is not { } opened) continue;
            for (var second = 0.0; second < 5; second += 0.7)
            {
                opened.Show(second);
                Assert.NotEmpty(opened.Pixels);
            }
        }
    }
}
