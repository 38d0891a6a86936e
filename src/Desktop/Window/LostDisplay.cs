using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Hitline.Base;

namespace Hitline.Desktop.Window;

/// <summary>Saves and logs a message when the connection to an X server is lost, as its library then ends the program.</summary>
static unsafe class LostDisplay
{
    public static void Watch()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libX11.so.6", out var library)
            && NativeLibrary.TryGetExport(library, "XSetIOErrorHandler", out var setHandler))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<void*, int>, nint>)setHandler)(&Lost);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Lost(void* display)
    {
        Log.Error("The connection to the display was lost, so the game ends. Progress is saved.");
        Prefs.Save();
        return 0;
    }
}
