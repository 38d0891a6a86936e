namespace Hitline.Engine;

/// <summary>A part of the screen, in pixels, that is to be saved as a picture file.</summary>
public readonly record struct Snapshot(string File, int Left, int Bottom, int Width, int Height);

/// <summary>Asks the host for screenshots of the current frame. The files exist when the next frame begins.</summary>
public static class Snapshots
{
    static readonly Queue<Snapshot> wanted = [];

    public static bool ArePending => wanted.Count > 0;

    public static void Request(in Snapshot snapshot) => wanted.Enqueue(snapshot);

    /// <summary>Takes the next requested screenshot; called by hosts.</summary>
    public static bool TryTake(out Snapshot next) => wanted.TryDequeue(out next);

    internal static void Reset() => wanted.Clear();
}
