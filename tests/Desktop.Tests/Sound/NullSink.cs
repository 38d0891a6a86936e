using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Hitline.Desktop.Tests;

/// <summary>
/// A separate sound server whose only device plays nothing but can be recorded. All sound of this process goes there. The sound
/// library chooses its server only once, so this one has to start before any test.
/// </summary>
static class NullSink
{
    static readonly string folder = Directory.CreateTempSubdirectory("hitline").FullName;
    static Process? server;

    /// <summary>The value of PULSE_SERVER for programs that a test starts.</summary>
    public static string Address { get; } = $"unix:{folder}/server";

    [ModuleInitializer]
    internal static void Open()
    {
        if (!OperatingSystem.IsLinux()) return;
        SetVariable("PULSE_SERVER", Address, 1);
        SetVariable("ALSOFT_DRIVERS", "pulse", 1);
        AppDomain.CurrentDomain.ProcessExit += (_, _) =>
        {
            Stop();
            Directory.Delete(folder, recursive: true);
        };
        Start();
    }

    /// <summary>Starts the server, which ends with this process, even if the process is killed.</summary>
    public static void Start()
    {
        server = Run("sh", "-c", $"""
            pulseaudio -n --daemonize=no --use-pid-file=no --exit-idle-time=-1 \
                -L "module-null-sink sink_name=silence rate=44100" \
                -L "module-native-protocol-unix socket={folder}/server auth-anonymous=1" &
            cat
            kill $!
            wait
            """);
        SpinWait.SpinUntil(() => File.Exists($"{folder}/server"), 10_000);
    }

    public static void Stop()
    {
        server?.StandardInput.Close();
        server?.WaitForExit(5000);
        File.Delete($"{folder}/server");
    }

    /// <summary>Freezes the server while the action runs, as on a busy machine.</summary>
    public static void Hold(Action meanwhile)
    {
        Send("STOP");
        try
        {
            meanwhile();
        }
        finally
        {
            Send("CONT");
        }

        static void Send(string signal) => Process.Start("pkill", [$"-{signal}", "-P", $"{server!.Id}"]).WaitForExit();
    }

    /// <summary>Returns the left channel of everything that plays while the action runs.</summary>
    public static float[] Record(Action play)
    {
        using var recorder = Run("parec", $"--server={Address}", "--device=silence.monitor", "--format=float32le",
            "--rate=44100", "--channels=2", "--latency-msec=20");
        var recorded = new MemoryStream();
        var copying = recorder.StandardOutput.BaseStream.CopyToAsync(recorded);
        SpinWait.SpinUntil(() => recorded.Length > 0, 5000);
        play();
        recorder.Kill();
        copying.Wait();
        var samples = MemoryMarshal.Cast<byte, float>(recorded.GetBuffer().AsSpan(0, (int)recorded.Length & ~7));
        var left = new float[samples.Length / 2];
        for (var i = 0; i < left.Length; i++) left[i] = samples[i * 2];
        return left;
    }

    static Process Run(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(program, arguments)
        {
            RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true,
        };
        start.Environment["PULSE_RUNTIME_PATH"] = folder;
        var process = Process.Start(start)!;
        process.ErrorDataReceived += (_, _) => { };
        process.BeginErrorReadLine();
        return process;
    }

    [DllImport("libc", EntryPoint = "setenv")]
    static extern int SetVariable(string name, string value, int replace);
}
