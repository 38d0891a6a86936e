using System.Buffers.Binary;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;

namespace Hitline.Game.Tests;

/// <summary>A game with generated sounds, whose output is recorded frame by frame.</summary>
[Collection("Static state")]
public abstract class AudioTest : IDisposable
{
    protected const double FrameSeconds = 1 / 60.0;

    readonly (Folder Content, Folder Data) before = (Folder.Content, Folder.Data);
    readonly string folder = Directory.CreateTempSubdirectory("hitline").FullName;

    protected AudioTest()
    {
        Restore();
        (Folder.Content, Folder.Data) = (new($"{folder}/content"), new($"{folder}/data"));
        ContentSounds.Register();
        SoundSystem.Main.DecodesAtOnce = true;
        Record(Heard);
    }

    /// <summary>Records the left channel of everything that is played from now on.</summary>
    internal static void Record(List<float> heard) => ((StepOutput)SoundSystem.Main.Output).Recorder = samples =>
    {
        for (var i = 0; i < samples.Length; i += 2) heard.Add(samples[i]);
    };

    /// <summary>Everything that has been played.</summary>
    protected List<float> Heard { get; } = [];

    public virtual void Dispose()
    {
        Restore();
        (Folder.Content, Folder.Data) = before;
        Directory.Delete(folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    static void Restore()
    {
        Loop.Reset();
        Resources.Reset();
        SongTracks.Reset();
        Prefs.Reset();
    }

    protected static void Run(double seconds = FrameSeconds)
    {
        for (var frames = Math.Max(1, (int)Math.Round(seconds / FrameSeconds)); frames > 0; frames--)
        {
            Loop.Step(FrameSeconds);
            Loop.EndFrame();
        }
    }

    protected float Peak(double fromSecond) => Heard.Skip((int)(fromSecond * Mixer.Rate)).Select(Math.Abs).DefaultIfEmpty().Max();

    /// <summary>The loudest sample of the last frame.</summary>
    protected float Level => Heard.TakeLast(735).Select(Math.Abs).Max();

    protected static Func<int, double> Sine(double hertz, double level = 1) =>
        i => level * Math.Sin(2 * Math.PI * hertz * i / Mixer.Rate);

    /// <summary>Writes a WAV file. The name may have any extension, as only the file's content counts.</summary>
    protected static void Save(string name, double seconds, Func<int, double> wave) => Save(Folder.Content, name, seconds, wave);

    internal static void Save(Folder folder, string name, double seconds, Func<int, double> wave)
    {
        var samples = (int)(seconds * Mixer.Rate);
        var file = new byte[44 + samples * 2];
        "RIFF\0\0\0\0WAVEfmt "u8.CopyTo(file);
        var dataMark = BinaryPrimitives.ReadInt32LittleEndian("data"u8);
        int[] header = [16, 0x10001, Mixer.Rate, Mixer.Rate * 2, 0x100002, dataMark, samples * 2];
        for (var i = 0; i < header.Length; i++) BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(16 + i * 4), header[i]);
        for (var i = 0; i < samples; i++)
            BinaryPrimitives.WriteInt16LittleEndian(file.AsSpan(44 + i * 2), (short)Math.Round(wave(i) * 32000));
        folder.Write(name, file);
    }
}
