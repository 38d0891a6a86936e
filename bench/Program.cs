using Hitline.Bench;

// dotnet run -c Release --project bench -- NAME
Dictionary<string, Action<string[]>> subjects = new()
{
    ["charts"] = ChartBench.Run,
    ["chart-fuzz"] = ChartFuzz.Run,
    ["frame"] = FrameBench.Run,
    ["guest"] = ResourceBench.Run,
    ["run"] = RunBench.Run,
    ["song"] = SongBench.Run,
    ["song-list"] = SongListBench.Run,
    ["sound"] = SoundBench.Run,
};

if (args.Length > 0 && subjects.TryGetValue(args[0], out var run)) run(args[1..]);
else Console.WriteLine($"Choose a benchmark: {string.Join(", ", subjects.Keys)}");
