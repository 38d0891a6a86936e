using System.ComponentModel;
using System.Diagnostics;

namespace Hitline.Base;

/// <summary>The one way to open an address. Some come from outside, and the system would start a program for others than web pages.</summary>
public static class Links
{
    /// <summary>Shows the page; a host without a screen puts something else here.</summary>
    public static Action<Uri> Opener { get; set; } = OpenInBrowser;

    /// <summary>Opens whole http and https addresses; an empty one is no fault.</summary>
    public static void Open(string? address)
    {
        if (string.IsNullOrWhiteSpace(address)) return;
        if (IsWebPage(address)) Opener(new(address));
        else Log.Warning($"'{address}' is no web page and isn't opened.");
    }

    /// <summary>A button for any other address would be dead.</summary>
    public static bool IsWebPage(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var page) && (page.Scheme == Uri.UriSchemeHttp || page.Scheme == Uri.UriSchemeHttps);

    public static void Reset() => Opener = OpenInBrowser;

    static void OpenInBrowser(Uri page)
    {
        try
        {
            using var browser = Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true });
        }
        catch (Exception error) when (error is Win32Exception or IOException)
        {
            Log.Warning($"No browser opens {page}: {error.Message}");
        }
    }
}
