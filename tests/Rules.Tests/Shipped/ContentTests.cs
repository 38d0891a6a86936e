using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Debug;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Tests.Shipped;

public class ContentTests : FreshGame
{
    static void Write(string name, string text) => Folder.Content.Write(name, System.Text.Encoding.UTF8.GetBytes(text));

    [Fact]
    public void The_shipped_content_has_no_faults()
    {
        var faults = new ContentChecker(Folder.Content).Check();
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.Empty(Complaints);
    }

    [Fact]
    public void Every_broken_reference_is_reported_by_name()
    {
        Folder.Content = NewFolder();
        Write("SongData.json", """
            { "listSong": [{ "id": "song", "weekId": "w", "opCharacterIcon": "portraits/crow", "hasVocal": false }],
              "listHotSongsID": ["lost"] }
            """);
        // An ad needs no other files
        Write("SongDataAds.json", """
            { "listSong": [{ "id": "ad", "weekId": "w", "myCharacterIcon": "moon/half", "opCharacterIcon": "moon/half" }] }
            """);
        Write("maps/song.json", """
            { "backdrop": "moon", "opPlayer": { "character": "crow" }, "companionPlayer": { "character": "" },
              "noteDatas": ["Level/song.json"], "cameraWide": 3, "script": { "listMapId": [{ "mapId": "lost" }] },
              "noteMappingData": { "listNotePrefab": [{ "tag": "hurt", "prefab": "moon/full" }] } }
            """);
        Write("cast/rio.json", "{}");
        Write("cast/owl.puppet.json", """
            { "portraits": { "normal": "owl", "winning": "owl" },
              "poses": { "beat": {}, "left": {}, "down": {}, "up": {}, "right": {},
                "hold-left": {}, "hold-down": {}, "hold-right": {}, "miss": {} } }
            """);
        Write("art/moon.json", """{ "sprites": { "half": { "x": 0, "y": 0, "w": 9, "h": 9 } } }""");
        Write("art/moon.png", "");
        Write("Level/song-easy.json", """{"song":{"bpm":100,"notes":[{"sectionNotes":[[1000,0,0],[2000,8,0]]}]}}""");
        Write("Level/tide.json", """{"song":{"bpm":100,"notes":[{"sectionNotes":[[1.5,0,0],[90,1,2]]}]}}""");
        Write("maps/toll.txt", ":crow:Halt!\nWho goes there?");
        Write("maps/toll-de.txt", ":rio:Halt, sage ich!");
        Write("texts/words.json", $$"""{ "Halt!": { {{AllBut("de")}} }, "Go!": { {{AllBut("de", "vi", "zh-CN")}} } }""");

        Assert.Equal([
            "art/moon.png can't be read as a picture",
            "cast/owl.puppet.json: there is no portrait 'losing'",
            "cast/owl.puppet.json: there is no pose 'idle'",
            "cast/owl.puppet.json: there is no pose 'hold-up'",
            "art/portraits.json: there is no file art/portraits.png",
            "cast/owl.puppet.json: portraits: there is no picture 'portraits/owl'",
            "cast/rio.json: there is no file cast/rio.puppet.json",
            "Level/song-easy.json: song.notes[0].sectionNotes[1]: 8 isn't a lane from 0 to 7",
            "Level/tide.json: all notes come in the first second; times in sectionNotes are milliseconds",
            "maps/song.json: cameraWide: 3 is ignored, as there is no such field",
            "maps/song.json: backdrop: there is no file stages/moon.json",
            "maps/song.json: character: there is no file cast/crow.json",
            "maps/song.json: there is no file Level/song.json",
            "maps/song.json: listMapId: there is no file maps/lost.json",
            "maps/song.json: notes with the tag 'hurt': there is no picture 'moon/full'",
            "maps/toll.txt: line 2: it doesn't begin with a colon, as in :player:Idle:Hello!",
            "maps/toll.txt: there is no file cast/crow.json",
            "texts/words.json: 'Go!' isn't translated into de, vi, zh-CN",
            "SongData.json: Song data error id icon null: song song id : song player",
            "SongData.json: song.myCharacterIcon: there is no picture ''",
            "SongData.json: song.opCharacterIcon: there is no picture 'portraits/crow'",
            "SongData.json: song: there is no file MusicData/song.mp3",
            "SongData.json: song: there is no file Level/song.json",
            "SongData.json: song: there is no file Level/song-hard.json",
            "SongData.json: listHotSongsID: there is no 'lost'",
        ], new ContentChecker(Folder.Content).Check());

        static string AllBut(params string[] languages) =>
            string.Join(", ", GameConfig.LANGUAGES_CODE.Except(languages).Select(code => $"\"{code}\": \"…\""));
    }

    [Theory]
    [InlineData("""{ "mustHitSection": true, "sectionNotes": [[1000, 0, 0, "hurt"], [2000, 1]] }""", null)]
    [InlineData("""{ "mustHitSection": true, "altAnim": true, "sectionNotes": [[1000, -1, "Hey!"]] }""", null)] // another game's
    [InlineData("""{ "mustHitsection": true }""", ".mustHitsection is ignored, as there is no such field")]
    [InlineData("""{ "mustHitSection": "yes" }""", ".mustHitSection: \"yes\" is not true or false")]
    [InlineData("""{ "sectionNotes": [[1000, 0, 0], ["0:02", 0, 0]] }""", ".sectionNotes[1]: \"0:02\" is not a number")]
    public void Slips_in_a_chart_that_would_silence_notes_are_reported(string section, string? fault)
    {
        Folder.Content = NewFolder();
        var notes = $$"""[{ "sectionNotes": [[500, 0, 0]] }, {{section}}]""";
        Write("Level/song.json", $$"""{ "song": { "bpm": 100, "notes": {{notes}} } }""");
        Write("Level/tide.json", $$"""{ "song": "Tide", "bpm": 100, "notes": {{notes}} }"""); // as some converters write it
        Assert.Equal(
            fault is null ? [] : [$"Level/song.json: song.notes[1]{fault}", $"Level/tide.json: song.notes[1]{fault}"],
            new ContentChecker(Folder.Content).Check());
    }

    [Theory]
    [InlineData(5, "w5", null)]
    [InlineData(4, "w5", "tide: week 4 and weekId 'w5' don't match those of ebb")]
    [InlineData(5, "w4", "tide: week 5 and weekId 'w4' don't match those of ebb")]
    public void Songs_whose_week_has_two_names_are_reported(int week, string weekId, string? fault)
    {
        Folder.Content = NewFolder();
        Write("SongData.json", $$"""
            { "listSong": [
                { "id": "ebb", "week": 4, "weekId": "w4" }, { "id": "tide", "week": {{week}}, "weekId": "{{weekId}}" }] }
            """);
        var faults = new ContentChecker(Folder.Content).Check().Where(text => text.Contains("weekId"));
        Assert.Equal(fault is null ? [] : [$"SongData.json: {fault}"], faults);
    }

    [Theory]
    [InlineData("""{ "kind": "SongFilter", "songIndex": 1 }""", null)]
    [InlineData("""{ "kind": "SongFilter", "targetSpecificSong": true, "songId": "tide" }""", null)]
    [InlineData("""{ "kind": "SongFilter", "songId": "tide" }""", "songId is ignored without \"targetSpecificSong\": true")]
    [InlineData("""{ "kind": "SongFilter" }""", "the tutorial can't be a goal")]
    [InlineData("""{ "kind": "SongFilter", "songIndex": 7 }""", "there is no song '7'")]
    [InlineData("""{ "kind": "SongFilter", "targetSpecificSong": true, "songId": "tdie" }""", "there is no song 'tdie'")]
    [InlineData("""{ "kind": "WeekFilter", "week": 3 }""", null)]
    [InlineData("""{ "kind": "WeekFilter", "week": 4 }""", "there is no week '4'")]
    [InlineData("""{ "kind": "WeekFilter", "weekId": "w3" }""", "weekId is ignored without \"useWeekId\": true")]
    [InlineData("""{ "kind": "StoryModeWeekFilter", "weekFilter": { "useWeekId": true, "weekId": "w4" } }""",
        "there is no week 'w4'")]
    public void Conditions_that_name_missing_songs_or_weeks_are_reported(string condition, string? fault)
    {
        Folder.Content = NewFolder();
        Write("SongData.json",
            """{ "listSong": [{ "id": "tutorial", "weekId": "w0" }, { "id": "tide", "week": 3, "weekId": "w3" }] }""");
        Write("goals/rewards.json", "{}");
        Write("goals/achievements.json", $$"""
            { "allAchievements": [{ "kind": "GeneralAchievement", "id": "a", "icon": "run/a",
                "usedSongOrWeekSprite": true, "filters": [{{condition}}] }] }
            """);
        Write("goals/challenges.json", """
            { "start": { "id": "s", "challengeAchievements": [
                { "id": "g", "gameModes": [99], "songFilter": { "songIndex": 1 } }] } }
            """);
        var faults = new ContentChecker(Folder.Content).Check();
        var ofAward = faults.Where(text =>
            text.StartsWith("goals/achievements.json: a:", StringComparison.Ordinal) && !text.Contains("picture"));
        Assert.Equal(fault is null ? [] : [$"goals/achievements.json: a: {fault}"], ofAward);
        Assert.Single(faults, text => text.StartsWith("goals/challenges.json", StringComparison.Ordinal)); // for its game mode
    }

    [Theory]
    [InlineData("GeneralAchievement", "", true)]
    [InlineData("GeneralAchievement", """, { "kind": "MissFilter" }""", false)]
    [InlineData("HiddenAchievement", "", false)]
    public void Achievements_that_cannot_be_earned_are_reported(string kind, string condition, bool canBeWon)
    {
        Folder.Content = NewFolder();
        Write("goals/rewards.json", "{}");
        Write("goals/achievements.json", $$"""
            { "allAchievements": [{ "kind": "{{kind}}", "id": "a",
                "filters": [{ "kind": "ActionEventFilter", "eventId": "bell" }{{condition}}] }] }
            """);
        Assert.Equal(canBeWon, !new ContentChecker(Folder.Content).Check().Exists(fault => fault.Contains("nobody can win it")));
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("\"musicInst\": \"MusicData/other.mp3\"", false)]
    public void A_song_needs_no_music_file_if_its_stage_has_music(string stage, bool needsMusic)
    {
        Folder.Content = NewFolder();
        Write("SongData.json", """{ "listSong": [{ "id": "tide", "weekId": "w0" }] }""");
        Write("maps/tide.json", $"{{ {stage} }}");
        Assert.Equal(needsMusic, new ContentChecker(Folder.Content).Check().Exists(fault => fault.Contains("MusicData/tide")));
    }

    [Fact]
    public void Rewards_that_players_cannot_receive_are_reported()
    {
        Folder.Content = NewFolder();
        Write("goals/rewards.json", """
            { "rewards": [
                { "id": "a", "rewardType": "UNLOCK_SONG_SKYWAY" },
                { "id": "b", "rewardType": "UNLOCK_NOTE", "specialRewardId": "lost" },
                { "id": "c", "rewardType": "GET_COIN" }, { "id": "d", "rewardType": "GET_COIN", "num": -20 },
                { "id": "e", "rewardType": "GET_ITEM", "specialRewardId": "tickt" }, { "id": "f", "rewardType": "GET_ITEM" }] }
            """);
        var faults = new ContentChecker(Folder.Content).Check().Where(fault =>
            fault.StartsWith("goals/rewards.json", StringComparison.Ordinal)
            && !fault.Contains("icon", StringComparison.Ordinal));
        Assert.Equal([
            "goals/rewards.json: a: rewards of type UNLOCK_SONG_SKYWAY are not supported",
            "goals/rewards.json: b.specialRewardId: there is no 'lost'",
            "goals/rewards.json: d.num: -20 is less than 1",
            "goals/rewards.json: e.specialRewardId: there is no 'tickt'",
            "goals/rewards.json: f.specialRewardId: there is no 'f'"], faults);
    }

    [Fact]
    public void A_stage_file_overrides_the_defaults_and_songs_without_one_use_the_default_stage()
    {
        Folder.Content = NewFolder();
        Write("maps/default-map.json", """{ "backdrop": "cave", "mapDataConfig": { "hard": { "maxHealth": 60 } } }""");
        Write("maps/song.json", """{ "opPlayer": { "character": "klatch" }, "noteMappingData": { "dataOffsetTime": 20 } }""");
        Write("maps/song-hard.json", """{ "opPlayer": { "character": "" }, "maxHealth": 12 }""");

        var stage = StageRecord.Load("song", "-easy");
        Assert.Equal(("klatch", "rio", 20f), (stage.opPlayer.character, stage.myPlayer.character, stage.DataOffsetTime));
        Assert.Equal(new StageRecord().opPlayer.at, stage.opPlayer.at);
        Assert.Equal(60, stage.mapDataConfig.hard.maxHealth);
        stage = StageRecord.Load("song", "-hard");
        Assert.Equal((12, -1), (stage.maxHealth, stage.mapDataConfig.hard.maxHealth));
        Write("maps/calm.json", """{ "enemyDamage": 0 }"""); // a default value counts, too
        Assert.Equal(-1, StageRecord.Load("calm", "").mapDataConfig.hard.maxHealth);
        Assert.Equal("cave", StageRecord.Load("other", "").backdrop);
        Assert.Equal("cave", StageRecord.Load("../maps/song", "").backdrop);
    }
    [Theory]
    [InlineData("river", "false", "films/river.ogg")]
    [InlineData("river", "true", "")] // the song's own music
    [InlineData("silent", "false", "")]
    public void The_sound_of_a_video_is_the_music_unless_only_its_pictures_are_used(string film, string isVideoOnly, string music)
    {
        Folder.Content = NewFolder();
        Write("films/river.ogg", "");
        Write("maps/song.json", $$"""{ "videoPlayer": "{{film}}", "isYoutubeVideoOnly": {{isVideoOnly}} }""");
        Assert.Equal(music, StageRecord.Load("song", "").musicInst);
    }

    [Theory]
    [InlineData(Difficulty.easy, 7)]
    [InlineData(Difficulty.normal, 5)]
    [InlineData(Difficulty.hard, 4)]
    [InlineData(Difficulty.hell, 3)]
    public void After_each_opponent_part_a_good_player_can_miss_some_notes_without_losing(Difficulty difficulty, int misses)
    {
        foreach (var song in SongData.Load("SongData").listSong)
        {
            var stage = StageRecord.Load(song.id, TextUtils.ContentSuffix(difficulty));
            var setup = new RunSetup(new(song, GameMode.FreePlay, difficulty), stage);
            var notes = NewRun().Notes.OrderBy(note => note.Start).ToList();
            // New players sing this song right after the tutorial
            var least = song.id == "pay-the-crow" && difficulty <= Difficulty.normal ? 10 : misses;
            var changes = notes.Zip(notes.Skip(1))
                .Where(pair => pair is { First.Side: Side.Opponent, Second.Side: Side.Player });
            foreach (var (before, first) in changes)
            {
                var run = NewRun();
                run.Apply(new Effect(Buff.AutoPlay), until: (before.Start + first.Start) / 2);
                run.Advance(1000);
                Assert.True(!run.IsLost || run.Tally.Misses >= least,
                    $"{song.id}: {run.Tally.Misses} misses from {first.Start:0.0} s");
            }

            Run NewRun() => setup.NewRun(setup.LoadLevel(), new RunSimulator());
        }
    }

    [Theory]
    [InlineData(0.1), InlineData(0.2), InlineData(0.35), InlineData(0.6)]
    [InlineData(0.2, true, Difficulty.hell, BoostType.SpeedUp)]
    public void Moving_the_crosshair_blindly_across_the_lanes_wins_no_song(
        double seconds, bool jumps = false, Difficulty difficulty = Difficulty.normal, BoostType boosts = BoostType.None)
    {
        foreach (var song in SongData.Load("SongData").listSong)
        {
            var stage = StageRecord.Load(song.id, TextUtils.ContentSuffix(difficulty));
            var setup = new RunSetup(new(song, GameMode.FreePlayShottingGame, difficulty), stage) { Boosts = boosts };
            var run = setup.NewRun(setup.LoadLevel(), new RunSimulator());
            for (var time = 0.0; time < 200 && !run.IsOver; time += 0.008)
            {
                // The finger jumps between the two middle lanes, or sweeps over all lanes
                var x = jumps ? time / seconds % 2 < 1 ? -0.7 : 0.7 : -2.1 * Math.Cos(Math.PI * time / seconds);
                run.Handle(new(time, 1, time == 0 ? LaneTouchPhase.Down : LaneTouchPhase.Moved, Side.Player, (float)x));
            }
            // A few notes can be won by luck
            Assert.True(run.IsLost || run.Notes.Count(note => note.Side == Side.Player) < 30, song.id);
        }
    }
}
