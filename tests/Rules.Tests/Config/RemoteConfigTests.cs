using System.Globalization;
using System.Text;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Tests.Config;

public sealed class RemoteConfigTests : FreshGame
{
    readonly Folder folder;
    readonly CultureInfo culture = CultureInfo.CurrentCulture;
    double now = 100;

    public RemoteConfigTests()
    {
        folder = NewFolder();
        Clock.RealTime = () => now;
        // The culture uses a decimal comma, which settings must ignore.
        CultureInfo.CurrentCulture = new CultureInfo("de-DE");
    }

    public override void Dispose()
    {
        CultureInfo.CurrentCulture = culture;
        base.Dispose();
    }

    LocalSettings Settings(string json)
    {
        folder.Write("settings.json", Encoding.UTF8.GetBytes(json));
        return LocalSettings.Load(folder);
    }

    [Fact]
    public void The_shipped_settings_are_valid()
    {
        RemoteConfig.Start(LocalSettings.Load(Folder.Content));
        Assert.Empty(Complaints);
        Assert.Equal((1, 0), (GameConfig.ENABLE_CHARACTER_SKILL, GameConfig.DELAY_TIME_CUSTOM_DEFAULT));
    }

    [Fact]
    public void Invalid_entries_are_reported_once_and_the_others_apply()
    {
        RemoteConfig.Start(Settings("""
            {
              "MAXHEL": "abc", "OBOXT": [1], "maColor": "FF0000", "LCOINBRBA": "1.5,,3", "NOSUCHKEY": 1,
              "FIXED_DATE": "31.12.2030",
              "DBSPEED": 0, "ANIMTIME": 1e30, "DGDMODE": 4, "BOOST_SPEED_UP_RATE": "1,5", "MAXHLNC": -1,
              "HINSAM": " 4 ", "DBSIZE": 2.5, "TUTOSID": "", "AUTO_PLAY": true, "OSKYWAY": 1
            }
            """));
        RemoteConfig.Step();

        string[] bad =
        [
            "MAXHEL", "OBOXT", "maColor", "LCOINBRBA", "NOSUCHKEY",
            "FIXED_DATE", "DBSPEED", "ANIMTIME", "DGDMODE", "BOOST_SPEED_UP_RATE",
        ];
        Assert.Equal(bad.Length, Complaints.Count);
        Assert.All(bad.Zip(Complaints), pair => Assert.Contains($"\"{pair.First}\"", pair.Second));

        Assert.Equal((30, 4), (GameConfig.MAX_HEALTH, GameConfig.HEALTH_INCREASE_AMOUNT));
        Assert.Equal((6.25f, 2.5f), (GameConfig.DEFAULT_BOX_SPEED, GameConfig.DEFAULT_BOX_SIZE));
        Assert.Equal(("", true), (GameConfig.TUTORIAL_SONG_ID, GameConfig.AUTO_PLAY));
        Assert.Equal(13, GameConfig.LIST_COIN_BOOST_RATE_BY_ADS.Length);
        Assert.Equal(1, RemoteConfig.GetRemoteInt("OSKYWAY", 0));
    }

    [Theory]
    [InlineData("{ \"MAXHEL\": 5", "line 1")]
    [InlineData("[{ \"MAXHEL\": 5 }]", "isn't a JSON object")]
    [InlineData(null, "settings.json")]
    public void The_built_in_values_apply_if_the_settings_cannot_be_read(string? json, string expected)
    {
        RemoteConfig.Start(json is null ? LocalSettings.Load(folder) : Settings(json));
        Assert.Contains(expected, Assert.Single(Complaints));
        Assert.Equal(30, GameConfig.MAX_HEALTH);
    }

    [Fact]
    public void Values_are_read_regardless_of_the_locale_and_overrides_take_precedence()
    {
        RemoteConfig.Start(Settings("""
            { "MULTI_CONFIG": "{ \"MAXHEL\": 5 }", "MAXHEL": 3,
              "LCOINBRBA": "1.5,2,3", "FIXED_DATE": "12/31/2030 18:00", "maColor": "#F00" }
            """));
        Assert.Equal(5, GameConfig.MAX_HEALTH);
        Assert.Equal([1.5f, 2, 3], GameConfig.LIST_COIN_BOOST_RATE_BY_ADS);
        Assert.Equal((new DateTime(2030, 12, 31, 18, 0, 0), new Color(1, 0, 0)), (Clock.Now, GameConfig.mainColor));
    }

    [Fact]
    public void Broken_overrides_do_not_affect_the_other_settings()
    {
        RemoteConfig.Start(Settings("""{ "MULTI_CONFIG": "{ \"MAXHEL\": 5", "MAXHEL": 3 }"""));
        Assert.Equal(3, GameConfig.MAX_HEALTH);
        Assert.Contains("\"MULTI_CONFIG\"", Assert.Single(Complaints));
    }

    [Fact]
    public void The_settings_of_the_last_start_apply_until_the_new_ones_are_loaded()
    {
        RemoteConfig.Start(Settings("""{ "MAXHEL": 40, "GAME_RESULT": 1 }"""));
        GameConfig.Reset();
        RemoteConfig.Reset();

        var loads = 0;
        RemoteConfig.onRemoteConfigLoad += () => loads++;
        RemoteConfig.Start(Settings("""{ "MAXHEL": 50, "GAME_RESULT": 2 }"""), delay: 3);
        Assert.Equal((40, 1, false), (GameConfig.MAX_HEALTH, GameConfig.GAME_RESULT, RemoteConfig.isLoad));

        now += 2.9;
        RemoteConfig.Step();
        Assert.Equal((40, 1), (GameConfig.MAX_HEALTH, loads));
        now += 0.1;
        RemoteConfig.Step();
        RemoteConfig.Step();

        // The setting for a scene doesn't change until the next start.
        Assert.Equal((50, 1, true), (GameConfig.MAX_HEALTH, GameConfig.GAME_RESULT, RemoteConfig.isLoad));
        Assert.Equal(2, loads);
    }
}
