using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Storage;
using Hitline.Rules.Story;

namespace Hitline.Game.Story;

/// <summary>Shows a film over the first screen, the first one of the list that the player hasn't seen. It keeps time with its sound.</summary>
public sealed class GameIntroController : Component
{
    const int Order = 30;
    const float Sky = 210, WordsTop = Sky + Measures.FilmHeight;

    Image picture = null!, sky = null!, ground = null!;
    Label words = null!;
    GameIntroData? currentGameIntro;
    Film? film;
    Sound? sound;
    double startedAt;
    int line;

    public bool HasGameIntroAvailable => film is not null;

    public bool IsPreloaded => sound is null or { IsReady: true } or { Error: not null };

    /// <summary>Gives a scene its intro, hidden.</summary>
    public static GameIntroController Place(Node scene)
    {
        var canvas = scene.Canvas("game intro", Order);
        canvas.Active = false;
        var intro = new GameIntroController();
        canvas.Plate("cover", "", Look.River, blocks: true).Stretch();
        intro.sky = canvas.Box("sky").TopBar(Sky).Add(new Image());
        intro.ground = canvas.Box("ground").Stretch(top: WordsTop).Add(new Image());
        intro.picture = canvas.Box("film").TopBar(Measures.FilmHeight, Sky).Add(new Image());
        intro.words = canvas.Line("words", 42, Look.Cream, Align.Center);
        intro.words.Wraps = true;
        intro.words.Node.Sized(1000, 300).Top(WordsTop + 20);
        canvas.Button("Skip", "dusk", 42, intro.SkipGameIntro, "skip").Node.Sized(420, 124).Bottom(120).Add<ButtonSound>();
        canvas.Add(new BackKey { Press = intro.SkipGameIntro });
        return canvas.Add(intro);
    }

    /// <summary>Chooses one and begins to read it.</summary>
    public void PreloadGameIntro()
    {
        currentGameIntro = ContentFile.Read<GameIntroDataConfig>(GameIntroDataConfig.File)?.listGameIntroData.Find(intro => !PlayerDataStore.IsIntroPlayed(intro.url));
        if (currentGameIntro is null || (film = Film.Open(currentGameIntro.url)) is null) return;
        sound = Resources.Find<Sound>($"films/{currentGameIntro.url}");
        picture.Sprite = new("film", film, 0, 0, film.Width, film.Height);
        // Its first and last row go on to the edges of the screen
        sky.Sprite = new("sky", film, 0, 0, film.Width, 1);
        ground.Sprite = new("ground", film, 0, film.Height - 1, film.Width, 1);
    }

    public void PlayGameIntro()
    {
        if (currentGameIntro is null || film is null) return;
        PlayerDataStore.IsIntroPlayed(currentGameIntro.url).Value = true;
        if (sound is not null) AudioManager2.Instance.PlayBGMusicTemp(sound, fade: true);
        startedAt = GameTime.Now;
        Node.Active = true;
    }

    /// <summary>Also at its end.</summary>
    public void SkipGameIntro()
    {
        Node.Active = false;
        film = null;
        if (sound is not null) AudioManager2.Instance.PlayBGMusic(Tune.Menu.Name);
    }

    protected override void OnFrame()
    {
        if (film is null) return;
        var second = Second;
        film.Show(second);
        for (var lines = currentGameIntro!.lines; line < lines.Count && lines[line].time <= second; line++) words.ShowTranslated(lines[line].text, Look.Title);
        if (GameTime.Now - startedAt >= film.Length || Controls.Take(Key.Enter)) SkipGameIntro();
    }

    /// <summary>Of the film. The music before it fades out first.</summary>
    double Second => sound is null or { Error: not null } ? GameTime.Now - startedAt
        : AudioManager2.Instance.GetBgmClip() == sound ? AudioManager2.Instance.GetBgmPosition() : 0;
}
