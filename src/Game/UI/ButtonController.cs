using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Config;

namespace Hitline.Game.UI;

/// <summary>What a press of the button on its object does besides: a sound, a web page, a blink before its event.</summary>
public sealed class ButtonController : Component
{
    bool isBlinkRunning;

    public string url = "", gameConfigNameUrl = "", remoteConfigNameUrl = "";
    public bool isBlinking;

    /// <summary>Seconds of one blink, of all of them, and of the pause after them.</summary>
    public float timeBlink = 0.1f, totalTimeBlink = 0.5f, delayTimeBlink = 0.25f;

    /// <summary>Whose children blink; the button's own, unless set.</summary>
    public Node? blinkTransform;

    public string soundName = "clickText";
    public Action? onClickEvent;

    public void HandleClick()
    {
        if (isBlinkRunning) return;
        if (soundName.Length > 0) AudioManager2.Instance.PlaySFX(soundName);
        if (gameConfigNameUrl.Length > 0 && GameConfig.TryGetText(gameConfigNameUrl, out var configured)) url = configured;
        if (remoteConfigNameUrl.Length > 0) url = RemoteConfig.GetRemoteString(remoteConfigNameUrl, url);
        Links.Open(url);
        if (isBlinking) TaskHost.Instance.Run(BlinkRoutine());
        else onClickEvent?.Invoke();
    }

    protected override void OnStart() => Get<Button>()!.Added += HandleClick;

    IEnumerator BlinkRoutine()
    {
        isBlinkRunning = true;
        blinkTransform ??= Node;
        var blinking = blinkTransform.Children.Where(child => child.Active).ToList();
        var isShown = false;
        for (var time = 0f; time < totalTimeBlink; isShown = !isShown)
        {
            time += timeBlink;
            Show(isShown);
            yield return Wait.For(timeBlink);
        }
        yield return Wait.For(delayTimeBlink);
        Show(true);
        isBlinkRunning = false;
        if (this.Exists()) onClickEvent?.Invoke();

        void Show(bool shown)
        {
            foreach (var child in blinking)
                if (child.Exists()) child.Active = shown;
        }
    }
}
