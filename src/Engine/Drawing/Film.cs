using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// A film that shows the picture of whatever second it is told. It has no clock that could run away from the music, and
/// nothing to start, pause or seek. Where hosts draw all the time, the next picture is made on another thread.
/// </summary>
public sealed class Film : Texture, IThreadPoolWorkItem
{
    readonly FilmFile film;
    readonly string file;

    /// <summary>What the host sees, and what is drawn meanwhile.</summary>
    byte[] shown, coming;
    /// <summary>Which moments of the film these are, and which one shall be seen.</summary>
    int shownMoment = -1, comingMoment = -1, moment;
    volatile bool isDrawing, isDamaged;

    Film(string file, byte[] bytes)
    {
        (this.file, film) = (file, new(bytes));
        (Width, Height) = (film.Width, film.Height);
        (shown, coming) = (new byte[Width * Height * 4], new byte[Width * Height * 4]);
        Show(0);
    }

    /// <summary>A film of content/films; none, with a log line, when it can't be had.</summary>
    public static Film? Open(string name)
    {
        var file = $"films/{name}.film";
        try
        {
            if (Folder.IsPlainName(name) && Folder.Content.Read(file) is { } bytes) return new(file, bytes);
            Log.Error($"The film {file} is missing.");
        }
        catch (Exception error) when (error is FormatException or EndOfStreamException)
        {
            Log.Error($"{file} is no whole film: {error.Message}");
        }
        return null;
    }

    public double Length => (double)film.Count / film.Rate;

    /// <summary>The light in which the picture shines on what is near.</summary>
    public Color Color => film.ColorAt(moment);

    public override byte[] Pixels
    {
        get
        {
            if (!PictureTexture.DecodesAhead && shownMoment != moment && Draw(moment, shown)) shownMoment = moment;
            return shown;
        }
    }

    /// <summary>Shows the picture of a second; before the film its first one, after it the last.</summary>
    public void Show(double seconds)
    {
        var before = moment;
        moment = (int)Math.Clamp(seconds * film.Rate, 0, film.Count - 1);
        if (!PictureTexture.DecodesAhead)
        {
            if (moment != before) Version++; // drawn if somebody looks
            return;
        }
        if (isDrawing || isDamaged) return;
        if (comingMoment >= 0 && Math.Abs(comingMoment - moment) < Math.Abs(shownMoment - moment))
        {
            (shown, coming, shownMoment, comingMoment) = (coming, shown, comingMoment, -1);
            Version++;
        }
        var next = shownMoment == moment ? Math.Min(moment + 1, film.Count - 1) : moment;
        if (next == shownMoment || next == comingMoment) return;
        (comingMoment, isDrawing) = (next, true);
        ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
    }

    void IThreadPoolWorkItem.Execute()
    {
        isDamaged = !Draw(comingMoment, coming);
        isDrawing = false;
    }

    bool Draw(int moment, byte[] pixels)
    {
        try
        {
            film.Draw(moment, pixels);
            return true;
        }
        catch (FormatException error)
        {
            Log.ErrorOnce($"{file}: {error.Message}");
            return false;
        }
    }
}
