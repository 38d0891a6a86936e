using Hitline.Desktop.CommandLine;

Switches switches;
try
{
    switches = Switches.Parse(args);
}
catch (FormatException error)
{
    Console.Error.WriteLine(error.Message);
    Console.Error.WriteLine("--help lists the switches.");
    return 2;
}
if (switches.ShowHelp)
{
    Console.WriteLine(Switches.Help);
    return 0;
}
if (switches.Headless)
{
    try
    {
        return HeadlessRun.Play(switches);
    }
    catch (Exception error) when (error is FormatException or IOException or UnauthorizedAccessException)
    {
        Console.Error.WriteLine(error.Message);
        return 1;
    }
}
Console.Error.WriteLine("There is nothing to play yet.");
return 1;
