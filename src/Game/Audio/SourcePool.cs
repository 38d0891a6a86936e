using Hitline.Engine;

namespace Hitline.Game.Audio;

/// <summary>A limited pool of sources for short sounds that overlap. When all are busy, the first one is cut off.</summary>
sealed class SourcePool
{
    const int MaxSources = 6;

    readonly List<SoundSource> sources = [];

    public SoundSource Take(float volume)
    {
        var source = FindFreeSource();
        source.Volume = volume;
        return source;
    }

    SoundSource FindFreeSource()
    {
        foreach (var source in sources)
            if (!source.IsPlaying) return source;
        if (sources.Count < MaxSources)
        {
            sources.Add(new());
            return sources[^1];
        }
        sources[0].Stop();
        return sources[0];
    }

    public void SetVolume(float volume)
    {
        foreach (var source in sources) source.Volume = volume;
    }

    public void Stop()
    {
        foreach (var source in sources) source.Stop();
    }
}
