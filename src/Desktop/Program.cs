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
using var host = new Hitline.Desktop.Window.WindowHost(switches);
host.Run();
return 0;
