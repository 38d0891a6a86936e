namespace Hitline.Base.Tests;

[Collection("static state")]
public sealed class SavedTests : IDisposable
{
    readonly TestFolder test = new();

    public SavedTests() => Prefs.Open(test.Folder);

    public void Dispose()
    {
        Prefs.Reset();
        test.Dispose();
    }

    [Fact]
    public void Saved_values_start_with_their_default_and_are_written_at_once()
    {
        Check(new Saved<bool>("switch", true), start: true, changed: false);
        Check(new Saved<int>("count"), start: 0, changed: -7);
        Check(new Saved<float>("share", 0.5f), start: 0.5f, changed: 2);
        Check(new Saved<string>("name"), start: "", changed: "Rió");
        Check(new Saved<DateTime?>("day"), start: null, changed: new DateTime(2030, 12, 5, 8, 30, 0));
    }

    [Fact]
    public void The_default_of_a_saved_value_can_follow_a_setting()
    {
        var setting = 1;
        var saved = new Saved<int>("height", () => setting);
        setting = 2;
        Assert.Equal((2, false), (saved.Value, saved.IsStored));
        saved.Value = 2;
        setting = 3;
        Assert.Equal((2, true), (saved.Value, saved.IsStored));
    }

    void Check<T>(Saved<T> saved, T start, T changed)
    {
        Assert.Equal(start, saved);
        saved.Value = changed;
        var crashed = test.Folder.Read("preferences.txt")!;
        saved.Reset();
        Assert.Equal(start, saved);

        Prefs.Reset();
        test.Folder.Write("preferences.txt", crashed);
        Prefs.Open(test.Folder);
        Assert.Equal(changed, saved);
        saved.Reset();
    }
}
