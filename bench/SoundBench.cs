using System.Diagnostics;
using System.Globalization;
using Hitline.Base;
using Hitline.Desktop.Sounds;
using Hitline.Engine;

namespace Hitline.Bench;

/// <summary>
/// Measures how long a song's two tracks take to load, what mixing costs, and how evenly the song clock runs. Arguments: seconds
/// to watch the clock; "device" to play through the real sound device.
/// </summary>
static class SoundBench
{
    static double Watch => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    public static void Run(string[] args)
    {
        CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        Loop.Step(0);
        Load("first");
        Load("again");
        Mix();
        var seconds = args.Length > 0 ? double.Parse(args[0], CultureInfo.InvariantCulture) : 10;
        ReadClock(seconds, args.Contains("device"));
    }

    static void Load(string round)
    {
        var began = Watch;
        Sound[] tracks = [.. new[] { "Inst", "Voices" }.Select(track =>
            SoundSystem.Main.Load(Folder.Content.PathOf($"MusicData/pay-the-crow_{track}.mp3")!))];
        double last = Watch, longest = 0;
        while (!tracks.All(track => track.IsReady))
        {
            var before = Watch;
            Loop.Step(before - last);
            last = before;
            longest = Math.Max(longest, Watch - before);
            Thread.Sleep(1);
        }
        var took = Watch - began;
        Console.WriteLine($"two tracks of {tracks[0].Length:0} s, {round}: ready after {took:0.000} s,"
            + $" longest frame {longest * 1000:0.00} ms");
        foreach (var track in tracks) track.Release();
    }

    static void Mix()
    {
        var sounds = new SoundSystem();
        var noise = new Sound("noise", [.. Enumerable.Range(0, 60 * 2 * Mixer.Rate).Select(i => (short)(i * 7919))]);
        for (var i = 0; i < 18; i++)
            new SoundSource(sounds) { Clip = noise, Loop = true, Pitch = i < 16 ? 0.7f + i * 0.05f : 1 }.Play();
        sounds.Submit();
        var buffer = new float[512];
        for (var round = 0; round < 3; round++)
        {
            var began = Watch;
            for (var i = 0; i < 10 * Mixer.Rate; i += 256) sounds.Mixer.Fill(buffer);
            if (round == 2) Console.WriteLine($"16 pitched voices and two tracks: {(Watch - began) * 10:0.00} % of a core");
        }
    }

    static void ReadClock(double seconds, bool isDevice)
    {
        Loop.Reset();
        using var device = isDevice ? new SoundDevice(SoundSystem.Main) : null;
        var last = Watch;
        for (var until = last + 5; Watch < until;) Frame(ref last);

        var source = new SoundSource { Clip = new("long", new short[(int)(seconds + 5) * Mixer.Rate], channels: 1) };
        source.Play();
        while (source.Position < 1) Frame(ref last);

        // Fits a line to the clock readings and measures how far they deviate from it
        var began = last;
        List<double> time = [], position = [];
        while (last < began + seconds)
        {
            Frame(ref last);
            if (position.Count > 0 && source.Position < position[^1])
                Console.WriteLine($"the clock went backwards at {last - began:0.0} s");
            time.Add(last - began);
            position.Add(source.Position);
        }
        var (meanTime, meanPosition) = (time.Average(), position.Average());
        var products = time.Zip(position, (t, p) => (t - meanTime) * (p - meanPosition));
        var slope = products.Sum() / time.Sum(t => (t - meanTime) * (t - meanTime));
        var strays = time.Zip(position, (t, p) => 1000 * (p - meanPosition - slope * (t - meanTime))).ToList();
        var output = device is { IsAlive: true } ? "device" : "no device";
        var deviation = Math.Sqrt(strays.Average(s => s * s));
        Console.WriteLine($"clock, {output}: standard deviation {deviation:0.00} ms, {strays.Max(Math.Abs):0.00} ms at most;"
            + $" drift against the stopwatch {(slope - 1) * seconds * 1000:0.0} ms in {seconds:0} s");
        if (device is not null) Console.WriteLine($"delay until a sound is heard: {device.Delay * 1000:0} ms");
    }

    static void Frame(ref double last)
    {
        Thread.Sleep(15);
        var now = Watch;
        Loop.Step(now - last);
        last = now;
    }
}
