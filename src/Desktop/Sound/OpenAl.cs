using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using Hitline.Base;
using Hitline.Desktop.Window;

namespace Hitline.Desktop.Sounds;

/// <summary>A stereo stream played by OpenAL Soft, from the copy of the library that comes with MonoGame.</summary>
sealed unsafe class OpenAl : IDisposable
{
    const int NameOfDevice = 0x1013, Frequency = 0x1007, Connected = 0x313, DeviceLatency = 0x1601;
    const int SourceBuffer = 0x1009, DirectChannels = 0x1033, StereoFloat = 0x10011;
    const int DefaultDeviceChanged = 0x19D6;

    static nint library;
    static bool hasShortBuffers;

    readonly delegate* unmanaged[Cdecl]<byte*, nint> openDevice =
        (delegate* unmanaged[Cdecl]<byte*, nint>)Find("alcOpenDevice");
    readonly delegate* unmanaged[Cdecl]<nint, byte> closeDevice =
        (delegate* unmanaged[Cdecl]<nint, byte>)Find("alcCloseDevice");
    readonly delegate* unmanaged[Cdecl]<nint, int*, nint> createContext =
        (delegate* unmanaged[Cdecl]<nint, int*, nint>)Find("alcCreateContext");
    readonly delegate* unmanaged[Cdecl]<nint, byte> makeCurrent =
        (delegate* unmanaged[Cdecl]<nint, byte>)Find("alcMakeContextCurrent");
    readonly delegate* unmanaged[Cdecl]<nint, void> destroyContext =
        (delegate* unmanaged[Cdecl]<nint, void>)Find("alcDestroyContext");
    readonly delegate* unmanaged[Cdecl]<nint, int, int, int*, void> getIntegers =
        (delegate* unmanaged[Cdecl]<nint, int, int, int*, void>)Find("alcGetIntegerv");
    readonly delegate* unmanaged[Cdecl]<nint, int, byte*> getText =
        (delegate* unmanaged[Cdecl]<nint, int, byte*>)Find("alcGetString");
    readonly delegate* unmanaged[Cdecl]<int, uint*, void> genSources =
        (delegate* unmanaged[Cdecl]<int, uint*, void>)Find("alGenSources");
    readonly delegate* unmanaged[Cdecl]<int, uint*, void> genBuffers =
        (delegate* unmanaged[Cdecl]<int, uint*, void>)Find("alGenBuffers");
    readonly delegate* unmanaged[Cdecl]<uint, int, int, void> setSource =
        (delegate* unmanaged[Cdecl]<uint, int, int, void>)Find("alSourcei");
    readonly delegate* unmanaged[Cdecl]<uint, void> playSource =
        (delegate* unmanaged[Cdecl]<uint, void>)Find("alSourcePlay");

    // Extensions
    readonly delegate* unmanaged[Cdecl]<nint, void> pauseDevice =
        (delegate* unmanaged[Cdecl]<nint, void>)FindExtension("alcDevicePauseSOFT");
    readonly delegate* unmanaged[Cdecl]<nint, void> resumeDevice =
        (delegate* unmanaged[Cdecl]<nint, void>)FindExtension("alcDeviceResumeSOFT");
    readonly delegate* unmanaged[Cdecl]<nint, int, int, long*, void> getLongs =
        (delegate* unmanaged[Cdecl]<nint, int, int, long*, void>)FindExtension("alcGetInteger64vSOFT");
    readonly delegate* unmanaged[Cdecl]<uint, int, int, delegate* unmanaged[Cdecl]<void*, void*, int, int>, void*, void> setCallback =
        (delegate* unmanaged[Cdecl]<uint, int, int, delegate* unmanaged[Cdecl]<void*, void*, int, int>, void*, void>)
        FindExtension("alBufferCallbackSOFT");
    readonly delegate* unmanaged[Cdecl]<int, int*, byte, byte> controlEvents =
        (delegate* unmanaged[Cdecl]<int, int*, byte, byte>)FindExtension("alcEventControlSOFT");
    readonly delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<int, int, nint, int, byte*, void*, void>, void*, void> setEventCallback =
        (delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<int, int, nint, int, byte*, void*, void>, void*, void>)
        FindExtension("alcEventCallbackSOFT");

    static volatile bool defaultChanged;

    nint device, context;

    /// <summary>Returns whether the system's default device has changed since the last call.</summary>
    public static bool TakeDefaultChanged()
    {
        var changed = defaultChanged;
        defaultChanged = false;
        return changed;
    }

    /// <summary>The device's name, as the system shows it.</summary>
    public string Name => Marshal.PtrToStringUTF8((nint)getText(device, NameOfDevice)) ?? "";

    public bool IsConnected
    {
        get
        {
            int connected;
            getIntegers(device, Connected, 1, &connected);
            return connected != 0;
        }
    }

    /// <summary>Seconds until a sample that is requested now will be heard.</summary>
    public double Latency
    {
        get
        {
            if (getLongs == null) return 0;
            long nanoseconds = 0;
            getLongs(device, DeviceLatency, 1, &nanoseconds);
            return nanoseconds / 1e9;
        }
    }

    /// <summary>Whether the device requests samples. While it doesn't, it uses no processor time.</summary>
    public bool IsRunning
    {
        set
        {
            var change = value ? resumeDevice : pauseDevice;
            if (change != null) change(device);
        }
    }

    /// <summary>Opens and starts the default device; null if there is none.</summary>
    /// <param name="shortBuffers">Whether to use short buffers. They shorten the delay of sounds, but cause gaps on slow
    /// machines.</param>
    public static OpenAl? Open(delegate* unmanaged[Cdecl]<void*, void*, int, int> pull, void* user, int rate, bool shortBuffers)
    {
        Load(shortBuffers);
        var sound = new OpenAl();
        return sound.Start(pull, user, rate) ? sound : null;
    }

    // The library reads its settings only at its first use, so it has to be loaded again to change them.
    static void Load(bool shortBuffers)
    {
        if (library != 0 && shortBuffers == hasShortBuffers) return;
        var name =
            OperatingSystem.IsWindows() ? "openal.dll" :
            OperatingSystem.IsMacOS() ? "libopenal.dylib" :
            "libopenal.so";
        var needsCopy = library != 0 && !shortBuffers && OperatingSystem.IsWindows();
        var copy = needsCopy ? CopyOf(name) : "";
        if (library != 0) NativeLibrary.Free(library);
        library = 0;
        hasShortBuffers = shortBuffers;
        if (OpenAlSettings.CanBeSet) Sdl.SetVariable(OpenAlSettings.Variable, shortBuffers ? OpenAlSettings.ShortBuffers : "");
        if (copy.Length == 0 || !NativeLibrary.TryLoad(copy, out library))
            library = NativeLibrary.Load(name, typeof(Microsoft.Xna.Framework.Game).Assembly, null);
    }

    // Windows keeps a library loaded while one of its threads runs, and this library has a thread that never ends. A copy
    // counts as another library; the original keeps its short buffers.
    static string CopyOf(string name)
    {
        var copy = Path.Combine(Folder.Data.Root, name);
        using var program = Process.GetCurrentProcess();
        var original = program.Modules.Cast<ProcessModule>()
            .First(module => name.Equals(module.ModuleName, StringComparison.OrdinalIgnoreCase))
            .FileName;
        try
        {
            File.Copy(original, copy, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Another running game uses the copy, or nothing can be written
        }
        return copy;
    }

    bool Start(delegate* unmanaged[Cdecl]<void*, void*, int, int> pull, void* user, int rate)
    {
        if (setCallback == null) return false;
        SilenceAlsa();
        device = openDevice(null);
        if (device == 0) return false;
        var attributes = stackalloc int[] { Frequency, rate, 0 };
        context = createContext(device, attributes);
        if (context == 0 || makeCurrent(context) == 0)
        {
            Dispose();
            return false;
        }
        uint source, buffer;
        genSources(1, &source);
        genBuffers(1, &buffer);
        setCallback(buffer, StereoFloat, rate, pull, user);
        setSource(source, DirectChannels, 1);
        setSource(source, SourceBuffer, (int)buffer);
        playSource(source);
        WatchDefault();
        return true;
    }

    public void Dispose()
    {
        makeCurrent(0);
        if (context != 0) destroyContext(context);
        closeDevice(device);
    }

    void WatchDefault()
    {
        if (controlEvents == null || setEventCallback == null) return;
        setEventCallback(&Changed, null);
        var kind = DefaultDeviceChanged;
        controlEvents(1, &kind, 1);

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static void Changed(int kind, int deviceType, nint device, int length, byte* message, void* user) =>
            defaultChanged = true;
    }

    // Without a sound card, ALSA would write errors to the console at every try.
    static void SilenceAlsa()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libasound.so.2", out var alsa)) return;
        if (!NativeLibrary.TryGetExport(alsa, "snd_lib_error_set_handler", out var setHandler)) return;
        ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void>, int>)setHandler)(&Ignore);

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static void Ignore(byte* file, int line, byte* function, int error, byte* format)
        { }
    }

    static nint Find(string name) => NativeLibrary.GetExport(library, name);

    static nint FindExtension(string name)
    {
        fixed (byte* text = Encoding.ASCII.GetBytes(name + '\0'))
        {
            if (name.StartsWith("alc", StringComparison.Ordinal))
            {
                var findForDevice = (delegate* unmanaged[Cdecl]<nint, byte*, nint>)Find("alcGetProcAddress");
                return findForDevice(0, text);
            }
            var find = (delegate* unmanaged[Cdecl]<byte*, nint>)Find("alGetProcAddress");
            return find(text);
        }
    }
}
