using Hitline.Base;
using Hitline.Desktop.Headless;
using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Game.Songs;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Bench;

/// <summary>
/// Measures the main thread's time per frame while the song list scrolls through 2,000 songs, first slowly, then a screen at a
/// time.
/// </summary>
static class SongListBench
{
    const int Songs = 2000, Frames = 300;

    public static void Run(string[] args)
    {
        using var canvas = OffscreenCanvas.Open();
        App.Start(LocalSettings.Load(Folder.Content), "Demo");
        LevelController.ins.PrepareListSong(new SongData { listSong = [.. Enumerable.Range(0, Songs).Select(MakeSong)] });
        var list = new DrawList();
        Scenes.Load("LevelSelect2");
        for (var frame = 0; frame < Frames; frame++) FrameBench.OurFrame(canvas, list); // software renderers need to warm up
        Console.WriteLine($"the screen opens in {MainThread.Milliseconds(() => Reopen(canvas, list)):0.0} ms");

        var view = Scenes.Root.Find<ListSongController>()!.Scroller.View;
        foreach (var pixels in (ReadOnlySpan<float>)[30, 1500])
            foreach (var round in (ReadOnlySpan<string>)["first", "second"])
            {
                view.Offset = 0;
                double sum = 0, most = 0;
                var before = GC.GetAllocatedBytesForCurrentThread();
                for (var frame = 0; frame < Frames; frame++)
                {
                    view.Offset += pixels;
                    var time = MainThread.Milliseconds(() => FrameBench.OurFrame(canvas, list));
                    sum += time;
                    most = Math.Max(most, time);
                }
                Console.WriteLine($"{pixels,4} pixels a frame, {round} time: {sum / Frames:0.00} ms, at most {most:0.00} ms, "
                    + $"{(GC.GetAllocatedBytesForCurrentThread() - before) / Frames} bytes a frame");
            }
    }

    static Song MakeSong(int number) => new()
    {
        id = $"song-{number}",
        songName = $"Song {number} of the river",
        singer = $"Singer {number % 37}",
        weekId = $"w{number / 4}",
        opCharacterIcon = "portraits/" + (number % 3) switch { 0 => "corvan", 1 => "klatch", _ => "vesper" },
    };

    // Scenes change at the end of a frame, so the second frame is the first to show the new one.
    static void Reopen(OffscreenCanvas canvas, DrawList list)
    {
        Scenes.Load("LevelSelect2");
        FrameBench.OurFrame(canvas, list);
        FrameBench.OurFrame(canvas, list);
    }
}
