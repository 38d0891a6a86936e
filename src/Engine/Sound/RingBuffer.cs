namespace Hitline.Engine;

/// <summary>Passes values from one thread to another without locks or allocations.</summary>
sealed class RingBuffer<T>(int size) where T : struct
{
    readonly T[] items = new T[size];
    long written, read;

    /// <summary>Returns false if the ring is full.</summary>
    public bool TryWrite(in T item)
    {
        if (written - Volatile.Read(ref read) == items.Length) return false;
        items[written % items.Length] = item;
        Volatile.Write(ref written, written + 1);
        return true;
    }

    public bool TryRead(out T item)
    {
        item = default;
        if (read == Volatile.Read(ref written)) return false;
        item = items[read % items.Length];
        items[read % items.Length] = default;
        Volatile.Write(ref read, read + 1);
        return true;
    }
}
