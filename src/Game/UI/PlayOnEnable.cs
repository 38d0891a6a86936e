using Hitline.Engine;
using Hitline.Game.Audio;

namespace Hitline.Game.UI;

/// <summary>Bursts and sounds whenever its object is switched on.</summary>
public sealed class PlayOnEnable : Component
{
    /// <summary>Name of an effect; empty for none.</summary>
    public string soundFx = "";

    protected override void OnShow()
    {
        Get<Sparks>()?.Play();
        if (soundFx.Length > 0) AudioManager2.Instance.PlaySFX(soundFx);
    }
}
