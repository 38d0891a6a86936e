using System.Buffers;
using System.IO.Compression;
using System.Runtime.InteropServices;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// A film of pictures with 256 colours each. Pictures are compressed in groups, in which each takes only the space of what
/// differs from those before. A list of moments says which picture is seen when, and in which light.
/// studio/Art/FilmPacker.cs writes these files.
/// </summary>
sealed class FilmFile
{
    /// <summary>Signature at the start of the file; a different layout needs a different one.</summary>
    const uint Magic = 0x314D4C46; // FLM1
    const int MaxSide = 4096, BytesPerFrame = 10;

    readonly byte[] file, drawn;
    readonly int picturesInGroup;
    readonly Frame[] frames;
    readonly uint[] palette = new uint[256], lit = new uint[256];
    readonly int[] groups;

    BrotliDecoder decoder;
    /// <summary>Position in the file at which the next picture of the current group begins.</summary>
    int next;
    int picture = -1;

    /// <summary>What is seen at a moment: a picture, the light that tints it, and the colour of the light it casts.</summary>
    readonly record struct Frame(int Picture, uint Light, uint Color);

    /// <exception cref="FormatException">The file isn't a film.</exception>
    /// <exception cref="EndOfStreamException">The file is incomplete.</exception>
    public FilmFile(byte[] file)
    {
        this.file = file;
        using var reader = new BinaryReader(new MemoryStream(file));
        if (reader.ReadUInt32() != Magic) throw new FormatException("it isn't a film in the current format");
        Width = reader.ReadUInt16();
        Height = reader.ReadUInt16();
        Rate = reader.ReadUInt16();
        picturesInGroup = reader.ReadUInt16();
        Check(Width is > 0 and <= MaxSide && Height is > 0 and <= MaxSide && Rate > 0 && picturesInGroup > 0);
        for (var i = 0; i < palette.Length; i++) palette[i] = reader.ReadUInt32();
        frames = new Frame[ReadCount(BytesPerFrame)];
        for (var i = 0; i < frames.Length; i++) frames[i] = new(reader.ReadUInt16(), reader.ReadUInt32(), reader.ReadUInt32());
        groups = new int[ReadCount(sizeof(int)) + 1];
        groups[0] = (int)reader.BaseStream.Position + (groups.Length - 1) * sizeof(int);
        for (var i = 1; i < groups.Length; i++)
        {
            groups[i] = groups[i - 1] + ReadCount(1);
            Check(groups[i] <= file.Length);
        }
        Check(groups[^1] == file.Length && frames.Length > 0);
        Check(Array.TrueForAll(frames, frame => frame.Picture / picturesInGroup < groups.Length - 1));
        drawn = new byte[Width * Height];

        // Reads the number of entries in a list, and checks that the file can hold so many
        int ReadCount(int bytesOfEach)
        {
            var count = reader.ReadInt32();
            Check(count >= 0 && count <= file.Length / bytesOfEach);
            return count;
        }

        static void Check(bool fits)
        {
            if (!fits) throw new FormatException("its contents are inconsistent");
        }
    }

    public int Width { get; }
    public int Height { get; }

    /// <summary>Moments per second.</summary>
    public int Rate { get; }

    public int Count => frames.Length;

    public Color ColorAt(int frame)
    {
        var color = frames[frame].Color;
        return new((color & 255) / 255f, (color >> 8 & 255) / 255f, (color >> 16 & 255) / 255f);
    }

    /// <summary>Draws the picture of a moment. Moving forward is fast; moving back decodes a group from its start.</summary>
    /// <exception cref="FormatException">The file is damaged.</exception>
    public void Draw(int frame, byte[] pixels)
    {
        var wanted = frames[frame];
        MoveTo(wanted.Picture);
        for (var i = 0; i < lit.Length; i++) lit[i] = Light(palette[i], wanted.Light);
        var target = MemoryMarshal.Cast<byte, uint>(pixels.AsSpan());
        for (var i = 0; i < drawn.Length; i++) target[i] = lit[drawn[i]];
    }

    void MoveTo(int wanted)
    {
        var group = wanted / picturesInGroup;
        if (wanted < picture || picture < group * picturesInGroup)
        {
            decoder.Dispose();
            decoder = new();
            next = groups[group];
            picture = group * picturesInGroup - 1;
        }
        for (; picture < wanted; picture++) ReadPicture(groups[group + 1]);
    }

    void ReadPicture(int end)
    {
        for (var done = 0; done < drawn.Length;)
        {
            var status = decoder.Decompress(file.AsSpan(next, end - next), drawn.AsSpan(done), out var read, out var written);
            if (status == OperationStatus.InvalidData || read + written == 0) throw new FormatException("a picture is damaged");
            next += read;
            done += written;
        }
    }

    static uint Light(uint color, uint light)
    {
        var lit = 0xFF000000;
        for (var shift = 0; shift < 24; shift += 8)
        {
            var part = (color >> shift & 255) * (light >> shift & 255);
            lit |= (part + 127) / 255 << shift;
        }
        return lit;
    }
}
