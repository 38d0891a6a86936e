namespace Hitline.Engine;

/// <summary>A part of the picture, in pixels of the screen, and the file that is to show it.</summary>
public readonly record struct Snapshot(string File, int Left, int Bottom, int Width, int Height);

/// <summary>Asks the host for pictures of what the present frame shows. They are there when the next one begins.</summary>
public static class Snapshots
{
    static readonly Queue<Snapshot> wanted = [];

    public static bool AreWanted => wanted.Count > 0;

    public static void Ask(in Snapshot snapshot) => wanted.Enqueue(snapshot);

    /// <summary>For hosts.</summary>
    public static bool TryTake(out Snapshot next) => wanted.TryDequeue(out next);

    internal static void Reset() => wanted.Clear();
}
