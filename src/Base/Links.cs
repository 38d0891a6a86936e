using System.ComponentModel;
using System.Diagnostics;

namespace Hitline.Base;

/// <summary>
/// Opens web pages in the browser. All links have to go through here: some come from outside, and for anything but a web
/// page the system would start a program.
/// </summary>
public static class Links
{
    /// <summary>Shows a page in the browser; hosts without a screen replace it.</summary>
    public static Action<Uri> Opener { get; set; } = OpenInBrowser;

    /// <summary>Opens an absolute http or https address. Empty addresses are ignored, others are logged.</summary>
    public static void Open(string? address)
    {
        if (string.IsNullOrWhiteSpace(address)) return;
        if (IsWebPage(address)) Opener(new(address));
        else Log.Warning($"'{address}' isn't an http or https address and isn't opened.");
    }

    /// <summary>Whether <see cref="Open"/> opens the address; check this before showing a button for it.</summary>
    public static bool IsWebPage(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var page)
        && (page.Scheme == Uri.UriSchemeHttp || page.Scheme == Uri.UriSchemeHttps);

    public static void Reset() => Opener = OpenInBrowser;

    static void OpenInBrowser(Uri page)
    {
        try
        {
            using var browser = Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true });
        }
        catch (Exception error) when (error is Win32Exception or IOException)
        {
            Log.Warning($"{page} can't be opened in a browser: {error.Message}");
        }
    }
}
