using System.Runtime.InteropServices;
using Hitline.Base;
using Hitline.Desktop;
using Hitline.Desktop.CommandLine;
using Hitline.Desktop.Headless;
using Hitline.Desktop.Window;
using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Rules.Config;

Switches switches;
try
{
    switches = Switches.Parse(args);
}
catch (FormatException error)
{
    Console.Error.WriteLine(error.Message);
    Console.Error.WriteLine("--help lists all options.");
    return 2;
}
if (switches.ShowHelp)
{
    Console.WriteLine(Switches.Help);
    return 0;
}
var settings = switches.Settings is { } file
    ? LocalSettings.Load(new(Path.GetDirectoryName(Path.GetFullPath(file))!), Path.GetFileName(file))
    : LocalSettings.Load(Folder.Content);
if (switches.Seed is { } seed) Dice.Shared = new(seed);
var hasSong = (switches.Song ?? switches.Chart) is not null;
if (hasSong && switches is { Headless: true, Scene: null, Screenshots: [] })
{
    try
    {
        return HeadlessRun.Play(switches, settings);
    }
    catch (Exception error) when (error is FormatException or IOException or UnauthorizedAccessException)
    {
        Console.Error.WriteLine(error.Message);
        return 1;
    }
}

// When the system asks the program to end, it finishes the current frame and saves. A second request ends it at once.
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, AskToQuit);
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, AskToQuit);

using var data = DataFolder.Open(switches);
if (!switches.Headless) LogFile.Open();
try
{
    PictureTexture.DecodesAhead = !switches.Headless;
    App.Start(settings, switches.Scene);
    if (hasSong)
    {
        var runScene = ShownRun.Prepare(switches);
        Scenes.Load(switches.Scene ?? runScene);
    }
    if (switches.Headless) HeadlessHost.Run(switches);
    else WindowHost.Run(switches);
    return 0;
}
catch (Exception error) when (error is FormatException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}
catch (NoDisplayException error)
{
    Log.Error(error.Message);
    if (OperatingSystem.IsWindows()) Sdl.ShowMessage("Hitline", error.Message); // where players see no console
    return 1;
}

static void AskToQuit(PosixSignalContext signal)
{
    Log.Info($"Received {signal.Signal}; the game ends");
    signal.Cancel = !Loop.IsQuitRequested;
    Loop.Quit();
}
