using System.Buffers;
using System.Buffers.Text;
using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.Json;
using Microsoft.Win32.SafeHandles;

namespace Hitline.Base;

/// <summary>
/// The preferences on disk: a text file that only grows, one line for each save: a checksum and the changed values as
/// JSON, null for a deleted one. Its first line holds everything there was at the start of the program, and a second
/// file keeps a copy of that line. So a save costs one small write, and a damaged line takes only its own changes along.
/// </summary>
sealed class PrefsFile : IDisposable
{
    const string Name = "preferences.txt", CopyName = "preferences-start.txt", LockName = "preferences.lock";
    const int ChecksumLength = 8;

    readonly FileStream gate;
    readonly SafeFileHandle handle;
    long length;
    int flushIsDue;

    /// <summary>Reads what is there into <paramref name="values"/>; none when nothing can be written.</summary>
    public static PrefsFile? Open(Folder folder, Dictionary<string, object> values)
    {
        FileStream? gate = null;
        List<string>? damaged = null;
        try
        {
            // Two games that write to one file would lose each other's changes.
            Directory.CreateDirectory(folder.Root);
            gate = new FileStream(Path.Combine(folder.Root, LockName), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            damaged = Read(folder, values);
            foreach (var name in damaged) KeepAside(folder, name);
            return new PrefsFile(folder, gate, values);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (damaged is null) Read(folder, values);
            gate?.Dispose();
            Log.Error($"Nothing new will be kept in {folder.Root}; is the game running twice? {error.Message}");
            return null;
        }
    }

    PrefsFile(Folder folder, FileStream gate, Dictionary<string, object> values)
    {
        var everything = Line(values.Keys, values);
        folder.Write(CopyName, everything);
        folder.Write(Name, everything);
        handle = File.OpenHandle(folder.PathOf(Name)!, FileMode.Open, FileAccess.Write, FileShare.Read);
        length = everything.Length;
        this.gate = gate;
    }

    public void Dispose()
    {
        FlushToDisk();
        handle.Dispose();
        gate.Dispose();
    }

    public bool Append(IEnumerable<string> keys, Dictionary<string, object> values)
    {
        var line = Line(keys, values);
        try
        {
            RandomAccess.Write(handle, line, length);
        }
        catch (IOException error)
        {
            Log.ErrorOnce($"Progress can't be saved: {error.Message}");
            return false;
        }
        length += line.Length;
        // The system has the line now and keeps it if the program dies. Only a power cut needs the slow rest, which
        // follows once for all saves of a moment.
        if (Interlocked.Exchange(ref flushIsDue, 1) == 0) Task.Delay(1000).ContinueWith(_ => FlushToDisk());
        return true;
    }

    void FlushToDisk()
    {
        flushIsDue = 0;
        try
        {
            RandomAccess.FlushToDisk(handle);
        }
        catch (Exception error) when (error is IOException or ObjectDisposedException)
        {
            // Closing flushes once more.
        }
    }

    /// <returns>The files that were damaged.</returns>
    static List<string> Read(Folder folder, Dictionary<string, object> values) =>
        [.. new[] { CopyName, Name }.Where(name => folder.Read(name) is { } bytes && !Replay(bytes, values))];

    static void KeepAside(Folder folder, string name)
    {
        var path = folder.PathOf(name)!;
        Log.Error($"{path} was damaged. All that is readable came back; the damaged file is kept as {name}.broken.");
        File.Copy(path, path + ".broken", overwrite: true);
    }

    /// <returns>Whether every line was whole.</returns>
    static bool Replay(ReadOnlyMemory<byte> text, Dictionary<string, object> values)
    {
        var whole = text.Length > 0;
        while (text.Length > 0)
        {
            var end = text.Span.IndexOf((byte)'\n');
            if (end < 0) return false;
            whole &= ReplayLine(text[..end], values);
            text = text[(end + 1)..];
        }
        return whole;
    }

    static bool ReplayLine(ReadOnlyMemory<byte> line, Dictionary<string, object> values)
    {
        if (line.Length <= ChecksumLength) return false;
        var json = line[ChecksumLength..];
        if (!Utf8Parser.TryParse(line.Span[..ChecksumLength], out uint checksum, out _, 'x') || checksum != Checksum(json.Span)) return false;
        using var document = JsonDocument.Parse(json);
        var whole = true;
        foreach (var member in document.RootElement.EnumerateObject())
        {
            var value = member.Value;
            if (value.ValueKind == JsonValueKind.Null) values.Remove(member.Name);
            else if (value.ValueKind == JsonValueKind.String) values[member.Name] = value.GetString()!;
            else if (value.ValueKind != JsonValueKind.Number) whole = false;
            else if (value.TryGetInt32(out var number)) values[member.Name] = number;
            else if (value.TryGetSingle(out var fraction) && float.IsFinite(fraction)) values[member.Name] = fraction;
            else whole = false;
        }
        return whole;
    }

    static byte[] Line(IEnumerable<string> keys, Dictionary<string, object> values)
    {
        var json = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(json))
        {
            writer.WriteStartObject();
            foreach (var key in keys)
            {
                writer.WritePropertyName(key);
                switch (values.GetValueOrDefault(key))
                {
                    case int number: writer.WriteNumberValue(number); break;
                    case float number: writer.WriteRawValue(FloatText(number)); break;
                    case string text: writer.WriteStringValue(text); break;
                    default: writer.WriteNullValue(); break;
                }
            }
            writer.WriteEndObject();
        }
        return [.. Encoding.ASCII.GetBytes(Checksum(json.WrittenSpan).ToString("x8")), .. json.WrittenSpan, (byte)'\n'];
    }

    /// <summary>The shortest text that reads back as the same float and as no whole number.</summary>
    static string FloatText(float number)
    {
        var text = number.ToString(CultureInfo.InvariantCulture);
        return text.AsSpan().ContainsAny('.', 'E') ? text : text + ".0";
    }

    static uint Checksum(ReadOnlySpan<byte> bytes)
    {
        var sum = uint.MaxValue;
        foreach (var item in bytes) sum = BitOperations.Crc32C(sum, item);
        return ~sum;
    }
}
