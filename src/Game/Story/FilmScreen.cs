using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Characters;

namespace Hitline.Game.Story;

/// <summary>A film that covers an upright screen. It stays in sync with its sound, if any, and pauses with the game.</summary>
public sealed class FilmScreen : Component
{
    /// <summary>Height of the area above the film, in pixels.</summary>
    const float Sky = 210;

    readonly Image picture, sky, ground;
    Film? film;
    Sound? sound;
    double startedAt;
    bool isPaused;

    /// <summary>Name of a file in content/films, without its extension.</summary>
    public string Name { get; set; } = "";

    /// <summary>Parent of the objects that lie over the film, in world units from the centre of the screen.</summary>
    public Node Things { get; }

    public FilmScreen(Node canvas, Action skip)
    {
        canvas.Plate("cover", "", Theme.River, blocks: true).Stretch();
        sky = canvas.Box("sky").TopBar(Sky).Add(new Image());
        ground = canvas.Box("ground").Stretch(top: Sky + Metrics.FilmHeight).Add(new Image());
        picture = canvas.Box("film").Top(Sky).Add(new Image());
        Things = canvas.Box("things").Sized(0, 0).Top(Metrics.PixelsTo(0));
        Things.LocalScale = new(Metrics.PixelsPerUnit);
        canvas.Button("Skip", "dusk", TextSize.Large, skip, "skip").Node.Sized(420, 124).Bottom(120).Add<ButtonSound>();
    }

    /// <summary>Opens the film and its sound. Returns false, and logs the reason, if the film can't be opened.</summary>
    public bool Open()
    {
        film = Film.Open(Name);
        if (film is null) return false;
        sound = Resources.Find<Sound>($"films/{Name}");
        picture.Sprite = new("film", film, 0, 0, film.Width, film.Height);
        picture.Node.Sized(Metrics.FilmHeight * film.Width / film.Height, Metrics.FilmHeight);
        // The first and last rows of the film extend to the edges of the screen
        sky.Sprite = new("sky", film, 0, 0, film.Width, 1);
        ground.Sprite = new("ground", film, 0, film.Height - 1, film.Width, 1);
        return true;
    }

    public bool IsReady => sound is null or { IsReady: true } or { Error: not null };

    /// <summary>Starts the film from its beginning.</summary>
    public void Play()
    {
        if (sound is not null) AudioManager2.Instance.PlayBGMusicTemp(sound, fade: true);
        startedAt = GameTime.Now;
    }

    public bool IsOver => GameTime.Now - startedAt >= film!.Length;

    /// <summary>Current position in the film, in seconds. Stays 0 until the previous music has faded out.</summary>
    public double FilmTime
    {
        get
        {
            if (sound is null or { Error: not null }) return GameTime.Now - startedAt;
            return AudioManager2.Instance.GetBgmClip() == sound ? AudioManager2.Instance.GetBgmPosition() : 0;
        }
    }

    protected override void OnFrame()
    {
        if (film is null) return;
        film.Show(FilmTime);
        Things.Active = FilmTime > 0; // their clips start with the film
        if (isPaused == (GameTime.Scale == 0)) return;
        isPaused = !isPaused;
        if (isPaused) AudioManager2.Instance.PauseBGM();
        else AudioManager2.Instance.PlayBGM();
    }
}
