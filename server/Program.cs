using Hitline.Server;

if (args is not [var folder, .. var rest] || folder.StartsWith('-') || (rest.Length > 0 && !int.TryParse(rest[0], out _)))
{
    Console.Error.WriteLine("Usage: FOLDER [PORT]   (keeps its data in the folder, and writes settings.json for the game there)");
    return 2;
}
try
{
    await using var server = await MockServer.Start(folder, rest.Length > 0 ? int.Parse(rest[0]) : 5080);
    Console.WriteLine($"The stand-in server is running at {server.Address}.");
    await server.WaitForEnd();
    return 0;
}
catch (IOException error)
{
    Console.Error.WriteLine(error.Message); // usually another program is using the port
    return 1;
}
