using Hitline.Engine;
using Hitline.Game.App;
using Hitline.Game.Play;
using Hitline.Game.Songs;
using Hitline.Game.Story;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class SongOptionTests : RunTest
{
    static LevelController Level => LevelController.ins;
    static Node Popup => Scenes.Root.Find<SongOptionPopup>()!.Node;

    static Node Find(string name) => Popup.FindAll<Button>().First(button => button.Node.Name == name).Node;

    static bool CostsAd => Popup.FindAll<Button>().Any(button => button.Node.Name == "Watch an ad to play");

    /// <param name="list">The scene of a song list outside the hub; null for the list in the hub.</param>
    void OpenOptions(string song = "pay-the-crow", string? list = null)
    {
        Open(list ?? SceneNames.SCENE_MODE_SELECT);
        if (list is null) ModeSelectController.ins!.OpenSubScreen(nameof(GameMode.FreePlay));
        Run(0.5);
        SongOptionPopup.Open(Level.GetSong(song)!, GameMode.FreePlay);
        Run(0.5);
    }

    static TextField Time(int number) => Popup.FindAll<TextField>().ElementAt(number);

    [Theory]
    [InlineData("Rising"), InlineData("Hell"), InlineData("bot")]
    public void Changed_song_options_cost_an_ad_until_they_are_reset(string option)
    {
        OpenOptions();
        Assert.False(CostsAd);
        Tap(Find(option));
        Assert.True(CostsAd);
        Tap(Find("Reset"));
        Assert.False(CostsAd);
    }

    [Fact]
    public void Cancelled_song_options_do_not_change_the_difficulty_of_other_songs()
    {
        Level.gameDifficultMode = Difficulty.hard;
        OpenOptions();
        Tap(Find("Easy"));
        Press(Key.Escape);
        Assert.Equal((null, Difficulty.hard), (Scenes.Root.Find<SongOptionPopup>(), Level.gameDifficultMode));
    }

    [Fact]
    public void One_ad_unlocks_all_options_of_a_song_and_the_run_applies_them()
    {
        GameConfig.ADVERT_REWARDED = AdOutcome.earned;
        AdsManager.Init();
        OpenOptions();
        Tap(Find("bot"));
        (Time(0).Text, Time(1).Text) = ("20", "40");
        Tap(Find("Watch an ad to play"));
        RunUntil(() => Scenes.Active == SceneNames.SCENE_GAME);
        Run(1);
        Assert.True(PlayerDataStore.IsSongOptionUnlocked(GameMode.FreePlay, "pay-the-crow"));
        var run = GameController.THIS!;
        var choice = run.Setup.Choice;
        Assert.Equal((true, 20, 40), (choice.isBotPlay, choice.startTimeCustom, choice.endTimeCustom));
        Assert.True(Level.Choice.isCustomSong);

        OpenOptions();
        Tap(Find("bot"));
        Assert.False(CostsAd);
    }

    [Fact]
    public void Invalid_start_times_and_unavailable_rising_notes_are_ignored()
    {
        OpenOptions("pinch");
        Time(0).Text = "99999999999";
        Tap(Find("Rising"));
        Assert.False(CostsAd);
        Tap(Find("Play"));
        RunUntil(() => Scenes.Active == SceneNames.SCENE_GAME);
        Assert.Equal(("pinch", 0), (Level.GetCurrentSong()!.id, Level.Choice.startTimeCustom));
    }

    [Theory]
    [InlineData("pay-the-crow", 0), InlineData("sideways", 3), InlineData("sideways", 3, "LevelSelect2")]
    public void The_song_options_have_a_button_that_opens_the_week_of_the_song(string song, int week, string? list = null)
    {
        OpenOptions(song, list);
        Tap(Find("Go to week"));
        Run(1);
        Assert.Equal((true, week), (WeekSelect.ins!.IsActive, Level.currentWeek));
    }

    [Fact]
    public void Song_options_fit_on_the_screen_in_every_language()
    {
        var faults = new List<string>();
        OpenOptions();
        Tap(Find("bot"));
        foreach (var language in GameConfig.LANGUAGES_CODE)
        {
            SettingController.SetLanguage(language);
            foreach (var caption in Scenes.FindAll<TextTranslatorUI>(withHidden: true)) caption.OnUpdateTextLandguage();
            Tap(Find("Falling"));
            Run(0.1);
            faults.AddRange(ScreenWalk.Faults(language));
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults.Distinct().Order()));
    }
}
