namespace Hitline.Engine;

/// <summary>What the audio thread knows of a source. Only the mixer touches it.</summary>
sealed class Strip(SoundSource source)
{
    public readonly SoundSource Source = source;
    public float Volume = 1;
    public double Pitch = 1;
    /// <summary>Left is heard on the right.</summary>
    public bool IsMirrored;

    /// <summary>Plays the source's clip.</summary>
    public readonly Voice Clip = new();
}
