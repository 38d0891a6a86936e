using System.Buffers.Binary;
using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Hitline.Studio.Music.Sound;

/// <summary>
/// Writes the sound files that the game plays, and reads those of other programs, with the help of lame and ffmpeg.
/// </summary>
public static class Encoder
{
    /// <summary>
    /// Samples that a decoder adds at the start of an untagged MP3. Cutting off as many makes the sound start exactly on time.
    /// </summary>
    const int Mp3Delay = 1105;

    /// <summary>Makes up for the 0.45 dB by which LAME lowers the volume.</summary>
    const string Mp3Gain = "1.0527";

    public static void WriteMp3(string path, Stereo sound, int kilobits)
    {
        string[] words =
        [
            "--quiet", "-t", "--cbr", "-b", kilobits.ToString(), "--resample", "44.1", "--scale", Mp3Gain, "-q", "2", "-", path,
        ];
        Run("lame", words, Wave(sound.Cut(Mp3Delay, sound.Length - Mp3Delay)));
    }

    public static void WriteOgg(string path, Stereo sound)
    {
        string[] words =
        [
            "-v", "error", "-y", "-f", "wav", "-i", "-",
            "-c:a", "libvorbis", "-q:a", "5", "-fflags", "+bitexact", "-flags:a", "+bitexact", path,
        ];
        Run("ffmpeg", words, Wave(sound));
    }

    /// <exception cref="IOException">The file holds no sound.</exception>
    public static Stereo Read(string path)
    {
        string[] words = ["-v", "error", "-i", path, "-vn", "-f", "f32le", "-ac", "2", "-ar", Stereo.Rate.ToString(), "-"];
        var samples = MemoryMarshal.Cast<byte, float>(Run("ffmpeg", words, []));
        var sound = new Stereo(samples.Length / 2);
        for (var i = 0; i < sound.Length; i++) (sound.Left[i], sound.Right[i]) = (samples[2 * i], samples[2 * i + 1]);
        return sound;
    }

    /// <returns>The program's output.</returns>
    static byte[] Run(string program, string[] words, byte[] input)
    {
        try
        {
            var start = new ProcessStartInfo(program, words) { RedirectStandardInput = true, RedirectStandardOutput = true };
            using var process = Process.Start(start)!;
            using (var stream = process.StandardInput.BaseStream) stream.Write(input);
            using var output = new MemoryStream();
            process.StandardOutput.BaseStream.CopyTo(output);
            process.WaitForExit();
            if (process.ExitCode != 0) throw new IOException($"{program} failed: {string.Join(' ', words)}");
            return output.ToArray();
        }
        catch (Win32Exception)
        {
            throw new IOException($"{program} is missing; please install it (on Debian: apt-get install {program})");
        }
    }

    /// <summary>Returns a sound as a 16-bit WAV file, dithered to hide rounding errors.</summary>
    public static byte[] Wave(Stereo sound)
    {
        const int Header = 44;
        var size = sound.Length * 4;
        var bytes = new byte[Header + size];
        var at = bytes.AsSpan();
        "RIFF"u8.CopyTo(at);
        BinaryPrimitives.WriteInt32LittleEndian(at[4..], Header - 8 + size);
        "WAVEfmt "u8.CopyTo(at[8..]);
        BinaryPrimitives.WriteInt32LittleEndian(at[16..], 16);
        BinaryPrimitives.WriteInt16LittleEndian(at[20..], 1);
        BinaryPrimitives.WriteInt16LittleEndian(at[22..], 2);
        BinaryPrimitives.WriteInt32LittleEndian(at[24..], Stereo.Rate);
        BinaryPrimitives.WriteInt32LittleEndian(at[28..], Stereo.Rate * 4);
        BinaryPrimitives.WriteInt16LittleEndian(at[32..], 4);
        BinaryPrimitives.WriteInt16LittleEndian(at[34..], 16);
        "data"u8.CopyTo(at[36..]);
        BinaryPrimitives.WriteInt32LittleEndian(at[40..], size);
        var random = new Random(1);
        for (var i = 0; i < sound.Length; i++)
        {
            Write(sound.Left[i], bytes.AsSpan(Header + 4 * i));
            Write(sound.Right[i], bytes.AsSpan(Header + 4 * i + 2));
        }
        return bytes;

        void Write(float value, Span<byte> to)
        {
            var noise = value == 0 ? 0 : random.NextDouble() - random.NextDouble();
            BinaryPrimitives.WriteInt16LittleEndian(to, (short)Math.Clamp(Math.Round(value * 32767 + noise), -32768, 32767));
        }
    }
}
