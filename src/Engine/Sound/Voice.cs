namespace Hitline.Engine;

/// <summary>A sound that is being played by the mixer, at any speed. Only used on the audio thread.</summary>
sealed class Voice
{
    public MixerChannel? Channel;
    public Sound? Sound;
    public bool IsOneShot;

    /// <summary>Position of the next sample to read, in frames of the sound.</summary>
    public double Phase;
    public bool IsPlaying;
    public bool Loops;
    public float Scale = 1;

    /// <summary>Whether the sound has been played to its end, so that the next start begins from the front.</summary>
    public bool IsFinished;

    /// <summary>The output frame at which it starts; silent before that.</summary>
    public double Start;

    /// <summary>Number of the last command that affected its position.</summary>
    public int Sequence;

    // What the game was last told, and whether the position has jumped since then
    public double Speed;
    public bool ReportedLoops;
    public bool Jumped;

    public bool IsInMixer;
    public float Gain;
    public float LastLeft, LastRight;

    /// <summary>Whether enough samples are decoded for the next output frames. If not, the voice waits.</summary>
    public bool HasSamplesFor(int frames, double speed)
    {
        var decoded = Sound!.Decoded;
        return decoded == Sound.Frames ? decoded > 0 : Phase + frames * speed + 2 < decoded;
    }

    /// <summary>Adds the voice's samples to the block. Returns how many frames it added: fewer if the sound ends.</summary>
    public int Mix(Span<float> block, double speed, float gain)
    {
        var samples = Sound!.Samples;
        var total = samples.Length / Sound.Channels;
        var first = 0;
        var (from, to) = Sound.LoopRange;
        var hasLoopRange = from >= 0 && to > from && to <= total;
        if (Loops && hasLoopRange && Phase < to) (first, total) = (from, to);
        if (Phase >= total) return 0;
        var step = (gain - Gain) / (block.Length / 2);
        var done = speed == 1 && Phase == Math.Floor(Phase)
            ? Copy(block, samples, first, total, step)
            : Resample(block, samples, first, total, step, speed);
        Gain = gain;
        return done;
    }

    int Copy(Span<float> block, ReadOnlySpan<short> samples, int first, int total, float step)
    {
        var gain = Gain / Sound.FullScale;
        step /= Sound.FullScale;
        var (left, right) = Channel is { IsMirrored: true } ? (1, 0) : (0, 1);
        var at = (int)Phase;
        var done = 0;
        while (true)
        {
            var count = Math.Min(block.Length / 2, total - at);
            if (Sound!.Channels == 2)
            {
                var from = samples.Slice(at * 2, count * 2);
                for (var i = 0; i + 1 < from.Length; i += 2, gain += step)
                {
                    block[i + left] += from[i] * gain;
                    block[i + right] += from[i + 1] * gain;
                }
            }
            else
            {
                var from = samples.Slice(at, count);
                for (var i = 0; i < from.Length; i++, gain += step)
                {
                    var value = from[i] * gain;
                    block[2 * i] += value;
                    block[2 * i + 1] += value;
                }
            }
            at += count;
            done += count;
            block = block[(count * 2)..];
            if (at == total && Loops) at = first;
            if (block.Length > 0 && at < total) continue;
            Phase = at;
            return done;
        }
    }

    /// <summary>Adds the samples at any speed, using a cubic curve through the four samples around each point.</summary>
    int Resample(Span<float> block, ReadOnlySpan<short> samples, int first, int total, float step, double speed)
    {
        var gain = Gain / Sound.FullScale;
        step /= Sound.FullScale;
        var phase = Phase;
        var stereo = Sound!.Channels == 2;
        var mirror = Channel is { IsMirrored: true } ? 1 : 0;
        Span<short> edge = stackalloc short[8];
        var done = 0;
        for (; done < block.Length / 2; done++, gain += step)
        {
            var at = (int)phase;
            var fraction = (float)(phase - at);
            var width = stereo ? 2 : 1;
            scoped ReadOnlySpan<short> four;
            if (at >= 1 && at + 2 < total) four = samples.Slice((at - 1) * width, 4 * width);
            else four = Around(at, samples, first, total, width, edge);

            var left = stereo
                ? Curve(four[0], four[2], four[4], four[6], fraction)
                : Curve(four[0], four[1], four[2], four[3], fraction);
            var right = stereo ? Curve(four[1], four[3], four[5], four[7], fraction) : left;
            block[2 * done + mirror] += left * gain;
            block[2 * done + 1 - mirror] += right * gain;

            phase += speed;
            if (phase < total) continue;
            if (Loops)
            {
                phase = first + (phase - first) % (total - first);
                continue;
            }
            done++;
            break;
        }
        Phase = phase;
        return done;
    }

    /// <summary>Returns the four samples around a position near the start, the end or the loop point of the sound.</summary>
    ReadOnlySpan<short> Around(int at, ReadOnlySpan<short> samples, int first, int total, int width, Span<short> four)
    {
        for (var i = 0; i < 4; i++)
        {
            var index = at - 1 + i;
            if (Loops && (index >= total || first == 0)) index = first + (index - first + total - first) % (total - first);
            for (var side = 0; side < width; side++)
                four[i * width + side] = index < 0 || index >= total ? (short)0 : samples[index * width + side];
        }
        return four;
    }

    static float Curve(float before, float from, float to, float after, float fraction)
    {
        var slope = (to - before) * 0.5f;
        var bend = before - 2.5f * from + 2 * to - 0.5f * after;
        var twist = (after - before) * 0.5f + 1.5f * (from - to);
        return ((twist * fraction + bend) * fraction + slope) * fraction + from;
    }
}
