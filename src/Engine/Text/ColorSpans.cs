using Hitline.Base;

namespace Hitline.Engine;

/// <summary>
/// Finds the colour spans in a text: <c>&lt;color=#RRGGBB&gt;</c> … <c>&lt;/color&gt;</c>. Everything else is plain text,
/// also a tag without its partner.
/// </summary>
public sealed class ColorSpans
{
    const string Opening = "<color=#RRGGBB>", Closing = "</color>";

    readonly Stack<Color> open = new();
    ReadOnlyMemory<char> text;
    int closingsAhead;

    /// <summary>The colour at the position last given to <see cref="Skip"/>; null outside of all spans.</summary>
    public Color? Color => open.TryPeek(out var color) ? color : null;

    public void Start(ReadOnlyMemory<char> text)
    {
        this.text = text;
        open.Clear();
        closingsAhead = text.Span.Count(Closing);
    }

    /// <summary>Skips the tags at a position, and returns the position where the text continues.</summary>
    public int Skip(int at)
    {
        while (at < text.Length && text.Span[at] == '<')
        {
            var rest = text.Span[at..];
            if (rest.StartsWith(Closing, StringComparison.Ordinal))
            {
                closingsAhead--;
                if (!open.TryPop(out _)) return at;
                at += Closing.Length;
            }
            else if (closingsAhead > open.Count && TryOpening(rest, out var color))
            {
                open.Push(color);
                at += Opening.Length;
            }
            else return at;
        }
        return at;
    }

    static bool TryOpening(ReadOnlySpan<char> rest, out Color color)
    {
        color = default;
        return rest.Length >= Opening.Length && rest.StartsWith("<color=#", StringComparison.Ordinal)
            && rest[Opening.Length - 1] == '>' && Base.Color.TryHex(rest[7..14], out color);
    }
}
