namespace Hitline.Base.Tests;

/// <summary>
/// A program that saves one number after another until a test kills it. It prints each number once it is saved.
/// </summary>
static class Saver
{
    public const string Command = "save-until-killed";

    static void Main(string[] arguments)
    {
        if (arguments is not [Command, var folder]) return;
        Prefs.Open(new Folder(folder));
        while (true)
        {
            var number = Prefs.GetInt("saved") + 1;
            Prefs.SetInt("saved", number);
            Prefs.SetText("filler", new string('x', number * 7919 % 20000));
            Prefs.SetInt("saved with it", number);
            Prefs.Save();
            Console.WriteLine(number);
        }
    }
}
