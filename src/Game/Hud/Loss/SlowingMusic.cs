using Hitline.Engine;

namespace Hitline.Game.Hud;

/// <summary>Plays the music of a lost song on in slow motion, like the picture, and fades it out when that ends.</summary>
sealed class SlowingMusic : Component
{
    const float SlowMotion = 0.5f, SlowingSeconds = 0.6f;

    readonly SoundSource source = new();

    /// <summary>Takes over the song's music, which stops in this frame, and slows it down.</summary>
    public void SlowDown(SoundSource music)
    {
        source.Clip = music.Clip;
        source.Position = music.Position + SoundSystem.Main.Output.Delay;
        source.Volume = music.Volume;
        source.Pitch = music.Pitch;
        source.Play();
        Tweens.Number(this, music.Pitch, SlowMotion, SlowingSeconds, static (slowing, speed) => slowing.source.Pitch = speed)
            .InRealTime();
    }

    public void FadeOut(float seconds)
    {
        Tweens.Stop(this);
        var volume = source.Volume;
        Tweens.Number(this, 1, 0, seconds, (slowing, left) =>
        {
            slowing.source.Pitch = SlowMotion * left;
            slowing.source.Volume = volume * left;
        }).InRealTime().Then(Silence);
    }

    protected override void OnHide() => Silence();

    void Silence() => source.Clip = null;
}
