namespace Hitline.Engine.Tests;

/// <summary>A sound system that runs frame by frame and records everything it plays.</summary>
sealed class Studio
{
    public const double Frame = 1 / 60.0;

    readonly List<float> left = [];
    readonly List<float> right = [];

    public Studio()
    {
        ((StepOutput)Sounds.Output).Recorder = Record;
    }

    public SoundSystem Sounds { get; } = new();
    public IReadOnlyList<float> Left => left;
    public IReadOnlyList<float> Right => right;
    public int Now => left.Count;

    public SoundSource Source(Sound? clip = null) => new(Sounds) { Clip = clip };

    public void Run(double seconds = Frame)
    {
        for (var frames = Math.Max(1, (int)Math.Round(seconds / Frame)); frames > 0; frames--) Sounds.Update(Frame);
    }

    void Record(ReadOnlySpan<float> samples)
    {
        for (var i = 0; i < samples.Length; i += 2)
        {
            left.Add(samples[i]);
            right.Add(samples[i + 1]);
        }
    }

    /// <summary>Returns the index of the first audible sample, or -1.</summary>
    public int Onset(int from = 0, float level = 0.01f) => left.FindIndex(from, sample => Math.Abs(sample) > level);

    public float Peak(int from, int until = int.MaxValue) =>
        left.Skip(from).Take(until - from).Select(Math.Abs).DefaultIfEmpty().Max();

    /// <summary>Returns the largest difference between two consecutive samples.</summary>
    public float Steepest(int from = 1) =>
        Enumerable.Range(from, Now - from).Max(i => Math.Abs(left[i] - left[i - 1]));

    public static Sound Sine(double hertz, double seconds, double level = 0.5) =>
        Make(seconds, i => level * Math.Sin(2 * Math.PI * hertz * i / Mixer.Rate));

    /// <summary>Returns noise that differs at every sample, so that the position in it can be recorded.</summary>
    public static Sound Noise(double seconds, double level = 0.5) =>
        Make(seconds, i => level * (((uint)i * 2654435761u >> 8) / (double)(1 << 23) - 1));

    public static Sound Make(double seconds, Func<int, double> wave)
    {
        var samples = new short[(int)(seconds * Mixer.Rate) * 2];
        for (var i = 0; i < samples.Length; i++) samples[i] = (short)Math.Round(wave(i / 2) * 32767);
        return new("made", samples);
    }
}
