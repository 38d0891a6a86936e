using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Storage;
using Hitline.Rules.Story;

namespace Hitline.Game.Story;

/// <summary>Plays an intro film over the first screen: the first one of the list that the player hasn't seen.</summary>
public sealed class GameIntroController : Component
{
    const float WordsTop = 1200;

    FilmScreen screen = null!;
    Label words = null!;
    GameIntroData? currentGameIntro;
    int line;

    public bool HasGameIntroAvailable => currentGameIntro is not null;

    public bool IsPreloaded => screen.IsReady;

    /// <summary>Adds the intro to a scene, hidden at first.</summary>
    public static GameIntroController Build(Node scene)
    {
        var canvas = scene.Canvas("game intro", PanelOrders.Intro);
        canvas.Active = false;
        var intro = new GameIntroController();
        intro.screen = canvas.Add(new FilmScreen(canvas, intro.SkipGameIntro));
        intro.words = canvas.Text("words", TextSize.Large, Theme.Cream, Align.Center);
        intro.words.Wraps = true;
        intro.words.Node.Sized(1000, 300).Top(WordsTop);
        canvas.Add(new BackKey { Press = intro.SkipGameIntro });
        return canvas.Add(intro);
    }

    /// <summary>Chooses the film and starts loading it.</summary>
    public void PreloadGameIntro()
    {
        var intros = ContentFile.Read<GameIntroDataConfig>(GameIntroDataConfig.File)?.listGameIntroData;
        var next = intros?.Find(intro => !PlayerDataStore.IsIntroPlayed(intro.url));
        if (next is null) return;
        screen.Name = next.url;
        if (screen.Open()) currentGameIntro = next;
    }

    public void PlayGameIntro()
    {
        if (currentGameIntro is null) return;
        PlayerDataStore.IsIntroPlayed(currentGameIntro.url).Value = true;
        screen.Play();
        Node.Active = true;
    }

    /// <summary>Closes the intro and returns to the first screen. Also called at the end of the film.</summary>
    public void SkipGameIntro()
    {
        Node.Active = false;
        currentGameIntro = null;
        AudioManager2.Instance.PlayBGMusic(Tune.Menu.Name);
    }

    protected override void OnFrame()
    {
        if (currentGameIntro is not { lines: var lines }) return;
        for (; line < lines.Count && lines[line].time <= screen.FilmTime; line++)
            words.ShowTranslated(lines[line].text, Theme.Title);
        if (screen.IsOver || Input.Consume(Key.Enter)) SkipGameIntro();
    }
}
