namespace Hitline.Engine;

/// <summary>The mixer's own state of a source. No other code may change it.</summary>
sealed class MixerChannel(SoundSource source)
{
    public readonly SoundSource Source = source;
    public float Volume = 1;
    public double Pitch = 1;
    /// <summary>Whether the left and the right channel are swapped.</summary>
    public bool IsMirrored;

    /// <summary>Plays the source's clip.</summary>
    public readonly Voice Clip = new();
}
