using System.Diagnostics;
using Hitline.Engine;
using Hitline.Game.Leaderboards;
using Hitline.Rules.Config;
using Hitline.Rules.Leaderboards;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Server.Tests;

public sealed class LeaderboardScreenTests : OnlineTest
{
    const string Modes = "/leaderboard/", Songs = "/songLeaderboard/leaderboard";

    static string Shown => string.Join(", ", Scenes.FindAll<LeaderboardItemController>()
        .OrderByDescending(row => row.Node.ToWorld(default).Y)
        .Select(row => string.Join(' ', row.Node.FindAll<Label>().Select(label => label.Text))));

    static Button? TryAgain => Scenes.FindAll<Button>().FirstOrDefault(button => button.Node.Name == "Try again");

    static PlayerNamePopup? Popup => Scenes.Root.Find<PlayerNamePopup>();

    int CountRequests(string path) =>
        Server.Data.Find<string>("select address from requests where address like @path", new { path = path + "%" }).Count;

    static void Open(string scene)
    {
        Scenes.Load(scene);
        for (var frames = 0; frames < 3; frames++) Frame();
    }

    [Fact]
    public void Players_without_a_name_are_asked_for_one_before_the_leaderboard_loads()
    {
        PlayerDataStore.SetHighScore(GameMode.StoryMode, "mode-story", 1500);
        Wait<int>(done => GameModeLeaderboard.Of(GameMode.StoryMode).PostScore(1500, players => done(players.Count)));
        GameModeLeaderboard.Reset();
        Open(SceneNames.SCENE_LEADERBOARD);
        Assert.Equal(0, CountRequests(Modes + "?"));
        var field = Popup!.Node.Find<TextField>()!;
        Assert.Equal(("", field), (field.Text, UIInput.FocusedField));
        field.Text = "Ann_é Lee!";
        field.Submitted!(field.Text);
        Assert.Equal("Ann Lee", PlayerDataStore.PlayerName);
        Wait(() => Shown.Length > 0);
        Assert.Equal("1 Ann Lee 1,500", Shown);
        Assert.Equal(1, CountRequests(Modes + "?"));
        Wait(() => Server.Data.Find<string>("select name from modeScores") is ["Ann Lee"]);
    }

    [Fact]
    public void Closing_the_scene_during_the_name_prompt_requests_no_leaderboard()
    {
        Open(SceneNames.SCENE_LEADERBOARD);
        Assert.NotNull(Popup);
        Open("Test");
        for (var frames = 0; frames < 50; frames++, Thread.Sleep(2)) Frame();
        Assert.Equal(0, CountRequests(Modes));
    }

    [Theory]
    [InlineData(Fault.Gone)]
    [InlineData(Fault.Wrong)]
    public void A_failed_leaderboard_request_is_reported_and_can_be_retried(Fault fault)
    {
        PlayerDataStore.PlayerName.Value = "Nia";
        Server.Faults.Set("/leaderboard", fault);
        Open(SceneNames.SCENE_LEADERBOARD);
        Wait(() => TryAgain is not null);
        Server.Faults.Clear();
        SetResponse(Modes, """{ "topPlayers": [{ "name": "Rio", "score": 7 }] }""");
        TryAgain!.Press();
        Wait(() => Shown == "1 Rio 7");
        Assert.Null(TryAgain);
    }

    [Fact]
    public void A_blank_name_leaves_the_player_anonymous()
    {
        Open(SceneNames.SCENE_LEADERBOARD);
        Popup!.Node.Find<TextField>()!.Text = "  ";
        Popup!.SaveName();
        Assert.Equal(("Anonymous", false), (PlayerDataStore.PlayerName, PlayerDataStore.HasPlayerName));
    }

    [Fact]
    public void A_late_response_never_shows_the_leaderboard_of_one_song_under_another()
    {
        PlayerDataStore.PlayerName.Value = "Nia";
        SetResponse(Songs, """{ "board": [{ "playerId": "x_Rio_rio", "score": 7 }] }""");
        Server.Faults.Set("/songLeaderboard", Fault.Slow);
        SongLeaderboardController.Open(new Song { songName = "First" });
        Wait(() => CountRequests(Songs) == 1);
        Server.Faults.Clear();
        SetResponse(Songs, """{ "board": [{ "playerId": "y_Vesper_vesper", "score": 5 }, { "score": 9 }] }""");
        SongLeaderboardController.Open(new Song { songName = "Second" });
        Wait(() => Shown.Length > 0);
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < 2.5; Thread.Sleep(5)) Frame();
        Assert.Equal("1 Vesper 5, 2  9", Shown);

        GameConfig.IS_ENABLE_SONG_LEADERBOARD = 0;
        SongLeaderboardController.Open(new Song { songName = "Third" });
        Assert.NotNull(TryAgain);
        Assert.Equal(2, CountRequests(Songs));
    }

    [Fact]
    public void A_leaderboard_of_ten_thousand_players_scrolls_with_few_rows()
    {
        PlayerDataStore.PlayerName.Value = "Nia";
        var players = Enumerable.Range(1, 10_000).Select(rank =>
            $$"""{ "playerId": "{{rank}}", "name": "{{new string('x', rank % 500)}}", "score": {{-rank}} }""");
        SetResponse(Modes, $$"""{ "topPlayers": [{{string.Join(',', players)}}] }""");
        Open(SceneNames.SCENE_LEADERBOARD);
        Wait(() => Shown.Length > 0);
        var view = Scenes.Root.Find<PlayerList>()!.Node.Get<ScrollView>()!;
        var frames = new List<double>();
        for (var offset = 1f; offset > 0; offset -= 0.01f)
        {
            view.NormalizedOffset = offset;
            var watch = Stopwatch.StartNew();
            Frame();
            frames.Add(watch.Elapsed.TotalMilliseconds);
        }
        view.NormalizedOffset = 0;
        Frame();
        Assert.EndsWith("-10,000", Shown);
        Assert.InRange(Scenes.FindAll<LeaderboardItemController>(withHidden: true).Count(), 5, 20);
        Assert.InRange(frames.Order().ElementAt(frames.Count / 2), 0, 16);
    }
}
