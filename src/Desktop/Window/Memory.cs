using System.Runtime.InteropServices;

namespace Hitline.Desktop.Window;

/// <summary>Gives back to the computer what the game no longer needs. Songs and pictures are a few huge blocks, which nothing else hurries away.</summary>
static unsafe class Memory
{
    const int MmapThreshold = -3, LargeBlock = 256 * 1024;

    /// <summary>The C library of Linux keeps large blocks for the program unless it is told otherwise; not every one can be told.</summary>
    public static void ReleaseLargeBlocks()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libc.so.6", out var library)
            && NativeLibrary.TryGetExport(library, "mallopt", out var set))
            ((delegate* unmanaged[Cdecl]<int, int, int>)set)(MmapThreshold, LargeBlock);
    }

    /// <summary>Takes some 20 ms, in which all threads wait.</summary>
    public static void Tidy() => GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
}
