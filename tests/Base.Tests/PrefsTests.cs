using System.Diagnostics;
using System.Text;

namespace Hitline.Base.Tests;

/// <summary>Tests that use the preferences, the clock or the log must not run in parallel.</summary>
[CollectionDefinition("static state", DisableParallelization = true)]
public class StaticState;

[Collection("static state")]
public sealed class PrefsTests : IDisposable
{
    const string File = "preferences.txt";

    readonly TestFolder test = new();
    readonly List<string> errors = [];

    public PrefsTests()
    {
        Log.Written += Listen;
        Prefs.Open(test.Folder);
    }

    public void Dispose()
    {
        Prefs.Reset();
        Clock.Reset();
        Log.Written -= Listen;
        Log.Reset();
        test.Dispose();
    }

    FileStream Lock(string name) => new(Path.Combine(test.Root, name), FileMode.Open, FileAccess.ReadWrite, FileShare.None);

    long Length() => new FileInfo(Path.Combine(test.Root, File)).Length;

    void Listen(LogLevel level, string text)
    {
        if (level == LogLevel.Error) errors.Add(text);
    }

    [Fact]
    public void Values_of_every_type_survive_a_restart_unchanged()
    {
        float[] floats = [1, -0f, 0.1f, 1e10f, float.MaxValue, float.Epsilon, 16777216];
        for (var i = 0; i < floats.Length; i++) Prefs.SetFloat("float " + i, floats[i]);
        Prefs.SetInt("int", int.MinValue);
        Prefs.SetText("Text/with blanks", "Rió \n\"日本\" \uD83C\uDFB5 \uD800");
        Prefs.SetText("empty", "");
        Prefs.SetInt("gone", 1);
        Prefs.Save();
        Prefs.Delete("gone");

        Prefs.Open(test.Folder);

        Assert.Equal(floats, floats.Select((_, i) => Prefs.GetFloat("float " + i, 7)));
        Assert.Equal(int.MinValue, Prefs.GetInt("int"));
        Assert.Equal("Rió \n\"日本\" \uD83C\uDFB5 \uFFFD", Prefs.GetText("Text/with blanks"));
        Assert.Equal("", Prefs.GetText("empty", "default"));
        Assert.False(Prefs.Has("gone"));
        Assert.False(Prefs.Has("text/with blanks"));

        Prefs.DeleteAll();
        Prefs.Open(test.Folder);
        Assert.False(Prefs.Has("int"));
        Assert.Empty(errors);
    }

    [Fact]
    public void Reading_a_value_as_another_type_returns_the_default()
    {
        Prefs.SetFloat("value", 1);
        Assert.Equal(5, Prefs.GetInt("value", 5));
        Assert.Equal("none", Prefs.GetText("value", "none"));
        Prefs.SetFloat("value", float.NaN);
        Assert.Equal(1, Prefs.GetFloat("value"));
    }

    [Fact]
    public void Changes_in_a_transaction_are_saved_together_or_rolled_back()
    {
        Prefs.SetInt("coins", 10);
        Prefs.SetInt("boots", 1);
        Prefs.RunTransaction(() =>
        {
            var length = Length();
            Prefs.SetInt("coins", 4);
            Prefs.Save();
            Prefs.RunTransaction(() => Prefs.SetInt("hats", 1));
            Assert.Equal(length, Length());
        });
        Assert.Throws<InvalidOperationException>(() => Prefs.RunTransaction(() =>
        {
            Prefs.SetInt("coins", 0);
            Prefs.SetInt("scarves", 1);
            Prefs.Delete("boots");
            throw new InvalidOperationException();
        }));
        for (var opened = 0; opened < 2; opened++)
        {
            Assert.Equal((4, 1, 1, false),
                (Prefs.GetInt("coins"), Prefs.GetInt("hats"), Prefs.GetInt("boots"), Prefs.Has("scarves")));
            Prefs.Open(test.Folder);
        }
    }

    [Fact]
    public void A_change_is_written_five_seconds_later()
    {
        var now = 0.0;
        Clock.RealTime = () => now;
        var before = Length();
        Prefs.SetInt("coins", 1);
        now = 4.9;
        Prefs.SetInt("coins", 2);
        Prefs.Tick();
        Assert.Equal(before, Length());
        now = 5;
        Prefs.Tick();
        Assert.NotEqual(before, Length());
    }

    [Theory]
    [InlineData("cut in the last save", 2)]
    [InlineData("one digit changed in the last save", 2)]
    [InlineData("first line changed", 3)]
    [InlineData("other text", 1)]
    [InlineData("empty", 1)]
    public void The_last_valid_state_is_recovered_from_a_damaged_file(string damage, int expectedCoins)
    {
        Prefs.SetInt("coins", 1);
        Prefs.SetText("name", "Rio");
        Prefs.Open(test.Folder);
        Prefs.SetInt("coins", 2);
        Prefs.Save();
        Prefs.SetInt("coins", 3);
        Prefs.Reset();

        var text = test.Folder.ReadText(File)!;
        var damaged = damage switch
        {
            "cut in the last save" => text[..^3],
            "one digit changed in the last save" => text.Replace("{\"coins\":3}", "{\"coins\":9}"),
            "first line changed" => text.Replace("Rio", "Leo"),
            "other text" => "{ no preferences }\n",
            _ => "",
        };
        test.Folder.Write(File, Encoding.UTF8.GetBytes(damaged));

        Prefs.Open(test.Folder);
        Assert.Equal((expectedCoins, "Rio"), (Prefs.GetInt("coins"), Prefs.GetText("name")));
        Assert.Contains(File + ".broken", Assert.Single(errors));
        Assert.Equal(damaged, test.Folder.ReadText(File + ".broken"));

        Prefs.Open(test.Folder);
        Assert.Equal(expectedCoins, Prefs.GetInt("coins"));
        Assert.Single(errors);
    }

    [Fact]
    public void Unsupported_values_in_the_file_are_ignored()
    {
        Prefs.Reset();
        test.Folder.Write(File, "1f0aeb98{\"coins\":5,\"list\":[1],\"huge\":1e99,\"flag\":true}\n"u8);
        Prefs.Open(test.Folder);
        Assert.Equal((5, false, false, false), (Prefs.GetInt("coins"), Prefs.Has("list"), Prefs.Has("huge"), Prefs.Has("flag")));
        Assert.Single(errors);
    }

    [Fact]
    public void A_text_that_is_too_long_is_refused_and_the_rest_is_saved()
    {
        Prefs.SetText("banners", "none");
        Prefs.SetText("banners", new('x', 2_000_000)); // longer than the limit
        Prefs.SetInt("coins", 5);
        Prefs.Open(test.Folder);
        Assert.Equal(("none", 5), (Prefs.GetText("banners"), Prefs.GetInt("coins")));
        Assert.Single(errors);
    }

    [Fact]
    public void Progress_of_two_games_running_at_once_is_merged_after_the_first_one_ends()
    {
        foreach (var key in (string[])["coins", "score", "songs", "hats"]) Prefs.SetInt(key, 10);
        Prefs.Reset();
        using (Lock("preferences.lock"))
        {
            Prefs.Open(test.Folder);
            Assert.Equal((10, PrefsTrouble.NothingIsSaved), (Prefs.GetInt("coins"), Prefs.Trouble));
            Prefs.SetInt("coins", 4); // spent
            Prefs.SetInt("score", 20);
            Prefs.SetInt("songs", 11);
            Prefs.Save();
            test.Folder.Write(File, "9fb1de57{\"coins\":10,\"score\":30,\"songs\":10,\"hats\":12}\n"u8);
        }
        Prefs.Save();
        for (var opened = 0; opened < 2; opened++)
        {
            Assert.Equal((4, 30, 11, 12),
                (Prefs.GetInt("coins"), Prefs.GetInt("score"), Prefs.GetInt("songs"), Prefs.GetInt("hats")));
            Assert.Equal(PrefsTrouble.None, Prefs.Trouble);
            Prefs.Open(test.Folder);
        }
        Assert.Single(errors);
    }

    [Theory]
    [InlineData(File)]
    [InlineData("preferences-start.txt")]
    public void An_unreadable_file_is_left_untouched_and_merged_once_it_is_readable(string unreadable)
    {
        Prefs.SetInt("coins", 10);
        Prefs.Open(test.Folder);
        Prefs.SetInt("score", 500);
        Prefs.Reset();
        var before = test.Folder.Read(unreadable);
        using (Lock(unreadable))
            for (var opened = 1; opened < 3; opened++)
            {
                Prefs.Open(test.Folder);
                Assert.Equal((9 + opened, PrefsTrouble.OldIsUnreadable), (Prefs.GetInt("coins"), Prefs.Trouble));
                Prefs.SetInt("coins", 10 + opened);
                Prefs.Reset();
            }
        Assert.Equal(before, test.Folder.Read(unreadable));
        for (var opened = 0; opened < 2; opened++)
        {
            Prefs.Open(test.Folder);
            Assert.Equal((12, 500, PrefsTrouble.None), (Prefs.GetInt("coins"), Prefs.GetInt("score"), Prefs.Trouble));
        }
    }

    [Fact]
    public void A_deleted_save_folder_is_recreated_by_the_next_save()
    {
        Prefs.SetInt("coins", 1);
        Prefs.Save();
        Directory.Delete(test.Root, recursive: true);
        System.IO.File.WriteAllText(test.Root, "in the way");
        Prefs.SetInt("hats", 1);
        Prefs.Save();
        Assert.Equal(PrefsTrouble.NothingIsSaved, Prefs.Trouble);
        System.IO.File.Delete(test.Root);
        Prefs.Save();
        Prefs.Open(test.Folder);
        Assert.Equal((1, 1, PrefsTrouble.None), (Prefs.GetInt("coins"), Prefs.GetInt("hats"), Prefs.Trouble));
    }

    [Theory]
    [InlineData("copied over it")]
    [InlineData("moved to its place")]
    [InlineData("deleted")]
    public void No_progress_is_lost_if_another_program_replaces_or_deletes_the_file(string how)
    {
        Prefs.SetInt("coins", 10);
        Prefs.SetText("name", "Rio");
        Prefs.Open(test.Folder);
        var (path, backup) = (Path.Combine(test.Root, File), Path.Combine(test.Root, "backup"));
        System.IO.File.Copy(path, backup);

        Prefs.SetInt("coins", 4); // spent, and saved
        Prefs.SetInt("songs", 1);
        Prefs.Save();
        if (how == "copied over it") System.IO.File.WriteAllBytes(path, System.IO.File.ReadAllBytes(backup));
        else if (how == "deleted") System.IO.File.Delete(path);
        else System.IO.File.Move(backup, path, overwrite: true);
        Prefs.Open(test.Folder); // with no change in between
        Assert.Equal((4, 1), (Prefs.GetInt("coins"), Prefs.GetInt("songs")));
        Prefs.SetInt("songs", 2);
        Prefs.Save();
        Prefs.SetInt("score", 500);
        Prefs.Open(test.Folder);

        Assert.Equal(("Rio", 4, 2, 500),
            (Prefs.GetText("name"), Prefs.GetInt("coins"), Prefs.GetInt("songs"), Prefs.GetInt("score")));
        Assert.Empty(errors);
    }

    [Fact]
    public void A_replaced_file_is_detected_even_if_it_has_the_same_length()
    {
        Prefs.SetInt("coins", 10);
        Prefs.Open(test.Folder);
        var backup = test.Folder.Read(File)!;
        Prefs.SetInt("coins", 20);
        test.Folder.Delete(File);
        Prefs.Save(); // writes everything again, in one line
        System.IO.File.WriteAllBytes(Path.Combine(test.Root, File), backup);
        Prefs.Open(test.Folder);
        Assert.Equal(20, Prefs.GetInt("coins"));
    }

    [Fact]
    public void Killing_the_game_loses_no_saved_values()
    {
        const int Kills = 50;
        Prefs.Reset();
        var dice = new Dice(1);
        var saved = 0;
        for (var i = 0; i < Kills; i++)
        {
            string[] command = [typeof(Saver).Assembly.Location, Saver.Command, test.Root];
            using var game = Process.Start(new ProcessStartInfo("dotnet", command)
            {
                RedirectStandardOutput = true,
            })!;
            saved = int.Parse(game.StandardOutput.ReadLine()!);
            Thread.Sleep(dice.Int(0, 10));
            game.Kill();
            var lines = game.StandardOutput.ReadToEnd().Split('\n');
            if (lines.Length > 1) saved = int.Parse(lines[^2]);
            game.WaitForExit();

            Prefs.Open(test.Folder);
            Assert.InRange(Prefs.GetInt("saved"), saved, saved + 1);
            Assert.Equal(Prefs.GetInt("saved"), Prefs.GetInt("saved with it"));
            Prefs.Reset();
        }
        Assert.True(saved > Kills);
    }
}
