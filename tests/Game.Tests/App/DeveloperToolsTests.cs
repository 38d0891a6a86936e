using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Debug;
using Hitline.Game.Play;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class DeveloperToolsTests : RunTest
{
    void OpenTools()
    {
        Open("RunTools");
        RunUntil(() => GameController.THIS is not null);
        Game = GameController.THIS!;
        Game.SkipAnimation();
        RunUntil(() => Game.isPlaying);
        Tap(Button("options"));
    }

    void Enter(string command)
    {
        Scenes.Root.FindAll<TextField>().First(field => !field.DigitsOnly).Text = command;
        Tap(Button("Enter"));
    }

    [Fact]
    public void Releasing_the_time_slider_seeks_the_song_to_that_point()
    {
        OpenTools();
        var slider = Scenes.Root.Find<DebugMusicTimebar>()!.sliderTime;
        Tap(slider.Node); // in the middle
        var middle = (Game.Clock.Range.Start + Game.Clock.Range.End) / 2;
        Assert.Equal(middle, Game.CurrentRun.Now, 0.3);
        Run(1);
        Assert.Equal(0.5f, slider.Value, 0.01f);
        Assert.True(Game.CurrentRun.Now > middle + 0.5);
    }

    [Fact]
    public void Developer_commands_change_saved_data_and_ignore_invalid_arguments()
    {
        OpenTools();
        Enter("dsc 70");
        Enter("dsc many");
        Enter("uw 1");
        Enter("duac 1");
        Enter("duac 10");
        var (level, companions) = (LevelController.ins, SelectedCharacterResource.Instance.companions);
        Assert.Equal(70, PlayerDataStore.GetCoin());
        Assert.Equal((true, false),
            (level.IsWeekUnlocked(GameMode.StoryMode, 1), level.IsWeekUnlocked(GameMode.StoryMode, 2)));
        Assert.All(companions.Resources, one => Assert.True(companions.IsUnlocked(one)));

        Enter("dct 24/12/2031 10:00:00");
        Assert.Equal(new DateTime(2031, 12, 24), Clock.Now.Date);
        Enter("dct tomorrow");
        Assert.Equal(2031, Clock.Now.Year);
        Enter("drt");
        Assert.Equal(DateTime.Now, Clock.Now, TimeSpan.FromMinutes(1));
    }

    [Fact]
    public void The_invincibility_command_stays_active_in_other_modes_until_it_is_switched_off()
    {
        OpenTools();
        Enter("kc 0");
        Tap(Button("Rising notes"));
        RunUntil(() => GameController.THIS is { } run && run != Game);
        Game = GameController.THIS!;
        Game.SkipAnimation();
        Assert.Equal((GameMode.FreePlayNoteUp, "pay-the-crow"), (Game.Setup.Mode.Id, Game.Setup.Song.id));
        Run(15);
        Assert.True(Game.missCount > 0);
        Assert.Equal(Game.CurrentRun.Health.Max / 2, Game.CurrentRun.Health.Current);
        Tap(Button("options"));
        Enter("kc -1");
        RunUntil(() => Game.CurrentRun.Health.Current < Game.CurrentRun.Health.Max / 2);
    }

    [Theory]
    [InlineData("Free play", GameMode.FreePlay)]
    [InlineData("Landscape", GameMode.FreePlayLandscape)]
    [InlineData("Shooting", GameMode.FreePlayShottingGame)]
    [InlineData("Two players", GameMode.TwoRumbler)]
    public void Developer_tools_restart_the_song_in_another_mode_and_switch_to_another_song(string button, GameMode mode)
    {
        OpenTools();
        Tap(Button(button));
        RunUntil(() => GameController.THIS is { } run && run != Game);
        Game = GameController.THIS!;
        Assert.Equal((mode, "pay-the-crow"), (Game.Setup.Mode.Id, Game.Setup.Song.id));

        Run(1); // the loading picture still covers the options
        Tap(Button("options"));
        var number = Scenes.Root.FindAll<TextField>().First(field => field.DigitsOnly);
        number.Text = (LevelController.ins.listSong.Count + 2).ToString();
        Tap(Button("Go to song"));
        RunUntil(() => GameController.THIS is { } run && run != Game);
        Assert.Equal((mode, LevelController.ins.listSong[2].id),
            (GameController.THIS!.Setup.Mode.Id, GameController.THIS.Setup.Song.id));
    }

    [Theory]
    [InlineData("pinch", true)]
    [InlineData("gamedata", false)]
    [InlineData("", false)]
    [InlineData("../pinch", false)]
    public void Generated_beats_are_saved_only_under_the_id_of_their_song(string id, bool isSaved)
    {
        Folder.Data.Write("gamedata.dat", "progress"u8);
        Folder.Data.Write("pinch.dat", new byte[9999]);
        LevelController.ins.StartGame(GameMode.FreePlay, "pinch", isTryWeek: false);
        Open("Beats");
        var made = Scenes.Root.Find<GenerateDataController>()!;
        made.songID = id;
        made.StartGenerateData();
        Run(5);
        made.FinishGenerateData();
        Assert.Equal("progress", Folder.Data.ReadText("gamedata.dat"));
        if (!isSaved) ExpectErrors(1);
        else
        {
            var saved = Folder.Data.ReadText("pinch.dat")!.Split('\n', StringSplitOptions.RemoveEmptyEntries);
            Assert.Equal(made.Heard.Count, saved.Length);
        }
        Assert.InRange(made.Heard.Count, 5, 15);
    }

    [Fact]
    public void An_imported_chart_plays_with_the_music_beside_it_for_one_run_only()
    {
        AudioTest.Save(Folder.Data, "tide.wav", 20, frame => Math.Sin(frame * 0.05));
        Folder.Data.Write("tide.osu", """
            osu file format v14
            [General]
            AudioFilename: tide.wav
            [Metadata]
            Title:Tide
            [TimingPoints]
            0,500
            [HitObjects]
            64,0,3000,1,0
            64
            """u8);
        Open("Import");
        var chart = Scenes.FindAll<TextField>().First();
        chart.Finished!(Folder.Data.PathOf("tide.osu")!); // presses "Play" at once, before the music is loaded
        Tap(Button("Play"));
        RunUntil(() => GameController.THIS is { Loader.IsDone: true });
        Game = GameController.THIS!;
        Assert.Equal(("Tide", 1), (Game.Setup.Music.songName, Game.CurrentRun.Notes.Count));
        Assert.Equal(20, Math.Round(Game.musicController.GetTotalTimePlay()));
        LevelController.ins.NextSong();
        Assert.Equal(("", null), (LevelController.ins.Choice.customAudioClip, LevelController.ins.Choice.customChart));
    }

    [Theory]
    [InlineData("", true, "tide.wav")]
    [InlineData("", false, "")]
    [InlineData("own.wav", false, "own.wav")]
    public void Removing_an_imported_chart_removes_its_music_but_keeps_music_chosen_separately(
        string chosen, bool hasChart, string heard)
    {
        foreach (var name in (string[])["tide.wav", "own.wav"])
            AudioTest.Save(Folder.Data, name, 5, frame => Math.Sin(frame * 0.05));
        Folder.Data.Write("tide.osu", """
            osu file format v14
            [General]
            AudioFilename: tide.wav
            [TimingPoints]
            0,500
            [HitObjects]
            64,0,3000,1,0
            """u8);
        LevelController.ins.StartGame(GameMode.FreePlay, "sideways", isTryWeek: false);
        Open("Import");
        var fields = Scenes.FindAll<TextField>().ToList();
        if (chosen.Length > 0) fields[1].Finished!(Folder.Data.PathOf(chosen)!);
        fields[0].Finished!(Folder.Data.PathOf("tide.osu")!);
        if (!hasChart) fields[0].Finished!("");
        Tap(Button("Play"));
        RunUntil(() => GameController.THIS is { Loader.IsDone: true });
        Game = GameController.THIS!;
        Assert.Equal(heard, Path.GetFileName(Game.Setup.Choice.customAudioClip));
        Assert.Equal(heard.Length == 0, Game.Setup.Stage.voiceData.Length > 0); // the stage's singers know no other melody
    }

    [Theory]
    [InlineData(":klatch:idle:Pay!\n:player:SingLongStart3:No: never!", null)]
    [InlineData(":klatch:Pay!\n:player:No: never!", null)]
    [InlineData(":klatch:Idel:Pay!\n:player:Idle:No.", "klatch has no pose 'Idel'")]
    [InlineData(":klatch:Idle:Pay!\n:player:No.", "'Idle:Pay!' is shown with its pose, because another line has none")]
    public void Poses_that_a_speaker_of_a_dialogue_cannot_take_are_reported(string dialogue, string? fault)
    {
        Write("maps/toll.txt", dialogue);
        Assert.Equal(fault is null ? [] : [$"maps/toll.txt: {fault}"], DialoguePoses.FindFaults());
    }

    [Fact]
    public void Notes_after_the_end_of_the_music_are_reported()
    {
        Assert.Empty(LateNotes.FindFaults());
        Replace("MusicData/pinch_Inst.mp3", 30, frame => Math.Sin(frame * 0.05));
        Assert.All(LateNotes.FindFaults(), fault => Assert.StartsWith("Level/pinch", fault));
        Assert.Equal(4, LateNotes.FindFaults().Count()); // one for each difficulty
    }

    [Fact]
    public void A_pose_held_by_its_button_is_released_after_a_second()
    {
        Open("Cast");
        Tap(Button("Hold left"));
        Assert.All(Scenes.FindAll<Character>(), singer => Assert.True(singer.isHoldingLongNote));
        Run(1.1);
        Assert.All(Scenes.FindAll<Character>(), singer => Assert.False(singer.isHoldingLongNote));
    }

    [Fact]
    public void The_picture_tool_takes_a_screenshot_of_every_health_bar()
    {
        Open("Pictures");
        Tap(Button("Start"));
        Run(8);
        List<string> files = [];
        while (Snapshots.TryTake(out var part))
        {
            Assert.Equal((90, 790, 900, 340), (part.Left, part.Bottom, part.Width, part.Height));
            files.Add(Path.GetFileName(part.File));
        }
        Assert.Equal(SelectedCosmetics.Instance.healthBars.Resources.Select(bar => bar.id + ".png"), files);
    }
}
