using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Leaderboards;
using Hitline.Rules.Net;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Server.Tests;

public sealed class LeaderboardTests : OnlineTest
{
    static readonly Song song = new() { songName = "Low Tide & Łódź", id = "1", week = 1 };

    static GameModeLeaderboard Story => GameModeLeaderboard.Of(GameMode.StoryMode);

    static string Rows(IEnumerable<LeaderboardPlayer> players) =>
        string.Join(", ", players.Select(player =>
            $"{(player.IsMainPlayer ? "*" : "")}{player.Name} {player.AvatarId} {player.score}"));

    static string Fetch() => Wait<string>(done => Story.GetTopPlayers(players => done(Rows(players)), () => done("failed")));

    static string Post(int score) => Wait<string>(done => Story.PostScore(score, players => done(Rows(players))));

    static string SongBoard() => Wait<string>(done =>
        LeaderboardClient.GetSongLeaderboard(song, board => done(Rows(board)), () => done("failed")));

    int Posts => Server.Data.Find<string>("select body from requests where method = 'POST'").Count;

    /// <summary>Plays as on another computer with empty save data. The server keeps its data.</summary>
    static void PlayAs(string name, string avatar)
    {
        Prefs.DeleteAll();
        GameModeLeaderboard.Reset();
        (PlayerDataStore.PlayerName.Value, PlayerDataStore.PlayerAvatarId.Value) = (name, avatar);
    }

    [Fact]
    public void Players_see_each_other_and_their_own_current_name_on_the_leaderboards()
    {
        PlayAs("Nia", "rio");
        Assert.Equal("", Fetch());
        Assert.Equal("*Nia rio 500", Post(500));
        SongLeaderboard.PostScore(GameMode.FreePlay, song, 40);
        PlayAs("Ann Lee", "corvan");
        Assert.Equal("Nia rio 500", Fetch());
        Assert.Equal("*Ann Lee corvan 700, Nia rio 500", Post(700));
        SongLeaderboard.PostScore(GameMode.FreePlay, song, 50);
        Wait(() => Posts == 4);
        PlayerDataStore.PlayerName.Value = "Bram";
        Assert.Equal("*Bram corvan 700, Nia rio 500", Fetch());
        Wait(() => SongBoard().Contains(',')); // both scores; requests are logged before they are answered
        Assert.Equal("*Bram corvan 50, Nia rio 40", SongBoard());
    }

    [Fact]
    public void Scores_are_posted_only_if_they_beat_the_last_one_and_reach_the_leaderboard()
    {
        Post(500);
        Story.PostScore(500);
        var scores = Enumerable.Range(900, 100).Select(score => $$"""{ "score": {{score}} }""");
        SetResponse("/leaderboard/player", $$"""{ "topPlayers": [{{string.Join(',', scores)}}] }""");
        Post(501);
        Story.PostScore(900);
        Assert.Equal(2, Posts);
        Post(901);
        Assert.Equal(999, Story.TopPlayers[0].score);
    }

    [Fact]
    public void Best_scores_made_offline_are_posted_later()
    {
        PlayAs("Nia", "rio");
        var (first, second) = (LevelController.ins.songData.listSong[1], LevelController.ins.songData.listSong[2]);
        Server.Faults.Set("/songLeaderboard", Fault.Gone);
        SongLeaderboard.PostScore(GameMode.FreePlay, first, 70);
        SongLeaderboard.PostScore(GameMode.FreePlay, second, 80);
        Wait(() => Errors.Count() == 2);
        Server.Faults.Clear();
        Assert.Equal("*Nia rio 70", BoardOf(first));
        SongLeaderboard.PostPendingScores();
        Wait(() => !new Saved<int>("SongScoreDue_" + second.id).IsStored);
        SongLeaderboard.PostPendingScores();
        Assert.Equal(("*Nia rio 80", 4), (BoardOf(second), Posts));

        static string BoardOf(Song song) => Wait<string>(done =>
            SongLeaderboard.GetTopPlayers(song, board => done(Rows(board)), () => done("failed")));
    }

    [Fact]
    public void A_rejected_score_does_not_block_other_scores()
    {
        SetResponse("/songLeaderboard/leaderboard", """{ "success": false }""");
        foreach (var song in LevelController.ins.songData.listSong[1..3]) SongLeaderboard.PostScore(GameMode.FreePlay, song, 70);
        Wait(() => Posts == 2);
        SongLeaderboard.PostPendingScores();
        Wait(() => Posts == 4);
    }

    [Theory]
    [InlineData("{}", false)]
    [InlineData("""{ "success": false }""", true)]
    [InlineData("<html>Server error</html>", true)]
    [InlineData("""{ "error": "try later" }""", true)]
    [InlineData("""{ "message": "Service Unavailable" }""", true, 503)]
    public void The_leaderboard_is_requested_even_if_posting_a_pending_score_fails(
        string response, bool isStillDue, int status = 200)
    {
        SetResponse("/songLeaderboard/leaderboard", response, status);
        var due = new Saved<int>("SongScoreDue_" + song.id) { Value = 70 };
        Wait<bool>(done => SongLeaderboard.GetTopPlayers(song, _ => done(true), () => done(false)));
        Assert.Equal(["POST", "GET"],
            Server.Data.Find<string>("select method from requests where address like '/songLeaderboard%' order by rowid"));
        Assert.Equal(isStillDue, due.IsStored);
    }

    [Theory]
    [InlineData("<html>Server error</html>")]
    [InlineData("""{ "error": "try later" }""")]
    public void An_error_page_does_not_count_as_a_posted_score(string page)
    {
        Post(500);
        SetResponse("/leaderboard/player", page, 500);
        Story.PostScore(600);
        Wait(() => Server.Data.Find<long>("select count(*) from requests where method = 'POST'")[0] == 2);
        for (var frames = 0; frames < 100; frames++, Thread.Sleep(2)) Frame();
        Assert.Equal("*Anonymous  500", Fetch());
        Server.Data.Run("delete from responses");
        Assert.Equal("*Anonymous  600", Post(600));
    }

    [Theory]
    [InlineData("abc_Ann Lee_7", "Ann Lee", "7")]
    [InlineData("abc_x_y_7", "x_y", "7")]
    [InlineData("abc_x", "", "")]
    [InlineData("abc", "", "")]
    [InlineData("", "", "")]
    public void Song_leaderboard_rows_contain_the_players_name_and_avatar(string packed, string name, string avatar)
    {
        var player = new SongLeaderboardPlayer { playerId = packed };
        Assert.Equal((name, avatar, false), (player.Name, player.AvatarId, player.IsMainPlayer));
        player.playerId = ExtendedRequest.DeviceId + "_x_y";
        Assert.Equal(("Anonymous", "", true), (player.Name, player.AvatarId, player.IsMainPlayer));
    }
}
