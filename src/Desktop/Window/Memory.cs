using System.Runtime.InteropServices;

namespace Hitline.Desktop.Window;

/// <summary>
/// Returns unused memory to the system at once. Songs and pictures are huge blocks, which are rarely collected.
/// </summary>
static unsafe class Memory
{
    const int MmapThreshold = -3, LargeBlock = 256 * 1024;

    /// <summary>
    /// Makes the C library of Linux return large blocks at once instead of keeping them for the program. Has no effect if
    /// the library doesn't support it.
    /// </summary>
    public static void ReleaseLargeBlocks()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libc.so.6", out var library)
            && NativeLibrary.TryGetExport(library, "mallopt", out var set))
            ((delegate* unmanaged[Cdecl]<int, int, int>)set)(MmapThreshold, LargeBlock);
    }

    /// <summary>Frees all unused memory. Takes about 20 ms, during which all threads wait.</summary>
    public static void Tidy() => GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
}
