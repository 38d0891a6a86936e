using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// A film that shows the picture for whatever second it is given. It has no clock that could drift away from the music, and
/// nothing to start, pause or seek. If the host draws continuously, the next picture is decoded on another thread.
/// </summary>
public sealed class Film : Texture, IThreadPoolWorkItem
{
    readonly FilmFile film;
    readonly string file;

    /// <summary>The pixels that the host reads, and those being drawn in the background.</summary>
    byte[] shown, coming;
    /// <summary>Moments drawn in <see cref="shown"/> and <see cref="coming"/> (−1 for none), and the one to show.</summary>
    int shownFrame = -1, comingFrame = -1, frame;
    volatile bool isDrawing, isDamaged;

    Film(string file, byte[] bytes)
    {
        (this.file, film) = (file, new(bytes));
        (Width, Height) = (film.Width, film.Height);
        (shown, coming) = (new byte[Width * Height * 4], new byte[Width * Height * 4]);
        Show(0);
    }

    /// <summary>Opens a film from content/films. Returns null and logs an error if it is missing or damaged.</summary>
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
            Log.Error($"{file} can't be read as a film: {error.Message}");
        }
        return null;
    }

    public double Length => (double)film.Count / film.Rate;

    /// <summary>Colour of the light that the current picture casts on its surroundings.</summary>
    public Color Color => film.ColorAt(frame);

    public override byte[] Pixels
    {
        get
        {
            if (!PictureTexture.DecodesAhead && shownFrame != frame && Draw(frame, shown)) shownFrame = frame;
            return shown;
        }
    }

    /// <summary>Shows the picture for a time in seconds; times outside the film show its first or last picture.</summary>
    public void Show(double seconds)
    {
        var before = frame;
        frame = (int)Math.Clamp(seconds * film.Rate, 0, film.Count - 1);
        if (!PictureTexture.DecodesAhead)
        {
            if (frame != before) Version++; // drawn only when the host reads the pixels
            return;
        }
        if (isDrawing || isDamaged) return;
        if (comingFrame >= 0 && Math.Abs(comingFrame - frame) < Math.Abs(shownFrame - frame))
        {
            (shown, coming) = (coming, shown);
            shownFrame = comingFrame;
            comingFrame = -1;
            Version++;
        }
        var next = shownFrame == frame ? Math.Min(frame + 1, film.Count - 1) : frame;
        if (next == shownFrame || next == comingFrame) return;
        comingFrame = next;
        isDrawing = true;
        ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
    }

    void IThreadPoolWorkItem.Execute()
    {
        isDamaged = !Draw(comingFrame, coming);
        isDrawing = false;
    }

    bool Draw(int frame, byte[] pixels)
    {
        try
        {
            film.Draw(frame, pixels);
            return true;
        }
        catch (FormatException error)
        {
            Log.ErrorOnce($"{file}: {error.Message}");
            return false;
        }
    }
}
