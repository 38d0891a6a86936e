using System.Buffers.Binary;

namespace Hitline.Engine;

/// <summary>A WAV file with uncompressed samples of 8, 16, 24 or 32 bits.</summary>
sealed class WavFile : SoundFile
{
    readonly ReadOnlyMemory<byte> body;
    readonly int bytes;
    readonly bool isFloat;

    public WavFile(byte[] data)
    {
        for (var at = 12; at + 8 <= data.Length;)
        {
            var size = BinaryPrimitives.ReadUInt32LittleEndian(data.AsSpan(at + 4));
            var chunk = data.AsMemory(at + 8);
            if (size > chunk.Length) throw new InvalidDataException("its end is missing");
            chunk = chunk[..(int)size];
            if (data.AsSpan(at).StartsWith("fmt "u8) && size >= 16)
            {
                var format = BinaryPrimitives.ReadInt16LittleEndian(chunk.Span);
                if (format == -2 && size >= 26) format = BinaryPrimitives.ReadInt16LittleEndian(chunk.Span[24..]);
                Channels = BinaryPrimitives.ReadInt16LittleEndian(chunk.Span[2..]);
                Rate = BinaryPrimitives.ReadInt32LittleEndian(chunk.Span[4..]);
                bytes = BinaryPrimitives.ReadInt16LittleEndian(chunk.Span[14..]) / 8;
                isFloat = format == 3;
                if (format is not (1 or 3) || bytes is < 1 or > 4 || (isFloat && bytes != 4) || Channels < 1 || Rate < 1)
                    throw new InvalidDataException("this kind of wave file is not supported");
            }
            else if (data.AsSpan(at).StartsWith("data"u8) && bytes > 0)
            {
                body = chunk;
                Frames = chunk.Length / (bytes * Channels);
                return;
            }
            at += 8 + (int)size + (int)(size & 1);
        }
        throw new InvalidDataException("its samples are missing");
    }

    public override void Decode(short[] samples, Action<int> onProgress)
    {
        var from = body.Span;
        for (var i = 0; i < samples.Length; i++, from = from[bytes..])
            samples[i] = bytes switch
            {
                1 => (short)((from[0] - 128) << 8),
                4 when isFloat => (short)Math.Clamp(BinaryPrimitives.ReadSingleLittleEndian(from) * 32767, -32768, 32767),
                _ => BinaryPrimitives.ReadInt16LittleEndian(from[(bytes - 2)..]),
            };
    }
}
