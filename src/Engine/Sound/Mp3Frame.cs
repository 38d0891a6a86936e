using NLayer;

namespace Hitline.Engine;

/// <summary>The frame of an MP3 file that begins at <see cref="Start"/>, read in place.</summary>
sealed class Mp3Frame(byte[] data) : IMpegFrame
{
    static readonly int[] kilobits = [0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320];
    static readonly int[] kilobitsOfLowRates = [0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160];
    static readonly int[] rates = [44100, 48000, 32000];

    int bit;

    public int Start { get; private set; }
    public int End => Start + FrameLength;
    public bool IsWhole => End <= data.Length;
    public int Channels => ChannelMode == MpegChannelMode.Mono ? 1 : 2;

    public MpegVersion Version { get; private set; }
    public MpegLayer Layer => MpegLayer.LayerIII;
    public MpegChannelMode ChannelMode { get; private set; }
    public int ChannelModeExtension { get; private set; }
    public int BitRateIndex { get; private set; }
    public int BitRate { get; private set; }
    public int SampleRateIndex { get; private set; }
    public int SampleRate { get; private set; }
    public int SampleCount { get; private set; }
    public int FrameLength { get; private set; }
    public bool HasCrc { get; private set; }
    public bool IsCopyrighted => false;
    public bool IsCorrupted => false;

    /// <summary>Position after the side information, where a tag of the encoder may begin.</summary>
    public int TagStart
    {
        get
        {
            var (mono, stereo) = Version == MpegVersion.Version1 ? (17, 32) : (9, 17);
            return Start + 4 + (Channels == 1 ? mono : stereo);
        }
    }

    /// <summary>Moves to the frame at a position. Returns false if no frame begins there.</summary>
    public bool MoveTo(int start)
    {
        if (start + 4 > data.Length || data[start] != 0xFF || data[start + 1] < 0xE0) return false;
        var (second, third, fourth) = (data[start + 1], data[start + 2], data[start + 3]);
        var version = (second >> 3) & 3;
        var layer = (second >> 1) & 3;
        BitRateIndex = third >> 4;
        SampleRateIndex = (third >> 2) & 3;
        if (version == 1 || layer != 1 || BitRateIndex is 0 or 15 || SampleRateIndex == 3) return false;

        Version = version switch { 3 => MpegVersion.Version1, 2 => MpegVersion.Version2, _ => MpegVersion.Version25 };
        BitRate = 1000 * (version == 3 ? kilobits : kilobitsOfLowRates)[BitRateIndex];
        SampleRate = rates[SampleRateIndex] >> (version switch { 3 => 0, 2 => 1, _ => 2 });
        SampleCount = version == 3 ? 1152 : 576;
        FrameLength = SampleCount / 8 * BitRate / SampleRate + ((third >> 1) & 1);
        HasCrc = (second & 1) == 0;
        ChannelMode = (MpegChannelMode)(fourth >> 6);
        ChannelModeExtension = (fourth >> 4) & 3;
        Start = start;
        Reset();
        return true;
    }

    public void Reset() => bit = (Start + (HasCrc ? 6 : 4)) * 8;

    public int ReadBits(int count)
    {
        if (bit + count > End * 8) return -1;
        var value = 0;
        while (count > 0)
        {
            var left = 8 - (bit & 7);
            var take = Math.Min(left, count);
            value = (value << take) | ((data[bit >> 3] >> (left - take)) & ((1 << take) - 1));
            bit += take;
            count -= take;
        }
        return value;
    }
}
