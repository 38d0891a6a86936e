using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Debug;
using Hitline.Game.Play;
using Hitline.Game.Stages;
using Hitline.Game.Story;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Stages;
using Hitline.Rules.Storage;
using Hitline.Tests;

namespace Hitline.Game.Tests;

public sealed class ScriptedStageTests : RunTest
{
    ScriptedStage Script => (ScriptedStage)Game.Script;
    Node Thing(string name) => Script.Find(name)!;

    /// <summary>Opens a song whose stage has the given script.</summary>
    void OpenWith(string script)
    {
        var reader = new RecordReader("stage");
        var record = reader.Read<StageScript>(Json.Parse(script));
        Assert.Empty(reader.Problems);
        OpenSong("pay-the-crow");
        Game.Setup.Stage.script = record;
        Game.Script.Begin();
    }

    [Fact]
    public void Stage_scripts_create_objects_and_run_calls_at_set_times()
    {
        OpenWith("""
            {
              "things": [{
                "name": "sign", "at": [0, 2], "atlas": "run", "sprite": "warning",
                "triggers": [
                  { "time": 1, "calls": ["ChangeScrollSpeed(1.5:0)"] },
                  { "time": 0.2, "isSceneTime": true, "calls": ["SetMapZoom(1:0)"] }],
                "parts": [{ "name": "board", "text": { "size": 44, "isPlayAnimation": false } }],
                "clips": [
                  { "name": "swing", "loops": true,
                    "tracks": [{ "channel": "Rotation", "keys": [{ "value": [0] }, { "time": 1, "value": [9] }] }],
                    "calls": [{ "time": 0.5, "calls": ["AddGameScore(9)"] }] }]
              }],
              "listNoteEvents": [
                { "noteTag": "near", "curBeats": [2],
                  "onTrigger": [
                    "SetCameraZoom(2:0)", "Erase(all)", "SetMapZoom(x)", "FocusGameObject(nobody)", "nobody.Play(on)"],
                  "triggerType": "Lyric", "mappingEventData1": "board", "mappingEventData2": "Sold!" }]
            }
            """);
        SettingController.CurrentLanguage.Value = 0;
        var (size, speed) = (Metrics.HalfHeight, Game.GetSpeedRate());
        RunUntil(() => Game.CurrentRun.Now >= Math.Max(1, Game.musicController.levelData.Tempo.TimeOfBeat(2)));
        Assert.Equal((size / 2, "Verkauft!"), (Game.mapCamera.Size, Thing("board").Find<Label>()!.Text));
        Assert.Equal(speed * 1.5f, Game.GetSpeedRate(), 4);
        Assert.Equal(2, Game.mapData.Node.LocalScale.X);
        Assert.NotEqual(0, Thing("sign").LocalRotation);
        Run(1.1);
        Assert.Equal("", Thing("board").Find<Label>()!.Text);
        Assert.Equal(0, Game.score); // clips depend on the frame rate, so they can't change the score
        ExpectErrors(5);
    }

    [Fact]
    public void Objects_turn_repeatedly_keep_shaking_and_run_missed_triggers_when_shown()
    {
        OpenWith("""
            { "things": [
              { "name": "wheel" }, { "name": "leaf", "shake": { "minTime": 0.1, "maxTime": 0.1, "timeShake": 0.3 } },
              { "name": "late", "isHidden": true,
                "triggers": [{ "time": 0.1, "isSceneTime": true, "calls": ["SetMapZoom(1:0)"] }] }] }
            """);
        for (var turn = 0; turn < 2; turn++)
        {
            Script.CallAll(["wheel.RotateObject(0,0,360:0.4:1)", "leaf.RotateObject(0,0,0:0.1:1)"]);
            Run(0.2);
            Assert.InRange(Thing("wheel").LocalRotation, 90, 270);
            Run(0.3);
        }
        HashSet<float> turns = [];
        for (var i = 0; i < 30; i++, Run(0.02)) turns.Add(Thing("leaf").LocalRotation);
        Assert.True(turns.Count > 5, "The leaf has stopped shaking");
        Assert.Equal(1, Game.mapData.Node.LocalScale.X);
        Script.CallAll(["Show(late)"]);
        Run(0.1);
        Assert.Equal(2, Game.mapData.Node.LocalScale.X);
    }

    [Fact]
    public void Starting_a_song_in_the_middle_brings_its_stage_to_the_state_it_has_by_then()
    {
        Write("maps/pay-the-crow.json", """
            { "script": {
                "things": [
                  { "name": "board", "text": { "isPlayAnimation": false, "timeDisplayBeforeHide": 99 } },
                  { "name": "sign", "atlas": "run", "sprite": "warning",
                    "clips": [{ "name": "turn", "length": 5, "tracks": [
                      { "channel": "Rotation", "keys": [{ "value": [0] }, { "time": 5, "value": [9] }] }] }] }],
                "listNoteEvents": [{ "noteTag": "early", "startTimes": [1],
                  "triggerType": "Lyric", "mappingEventData1": "board", "mappingEventData2": "Sold!",
                  "onTrigger": ["SetCameraZoom(2:0.5)", "sign.Play(turn)", "sign.MoveBy(1,0,0:1)", "sign.MoveBy(1,0,0:1)",
                    "ChangeOpPlayerInMap(bombo)", "ShakeCamera()"] }] } }
            """);
        AdjustChoice = choice => choice with { startTimeCustom = 20 };
        Play("pay-the-crow");
        Run(0.1);
        Assert.Equal((9f, 2f), (Thing("sign").LocalRotation, Thing("sign").LocalPosition.X));
        Assert.Equal(("", "bombo"), (Thing("board").Find<Label>()!.Text, Game.mapData.opPlayer!.Id));
        Run(2);
        Assert.Equal(View.Stage.HalfHeight / 2, Game.mapCamera.Size);
    }

    const string Sign = """
        { "name": "sign", "atlas": "run", "sprite": "warning",
            "text": { "isPlayAnimation": false, "autoHideWhenFinish": false } }
        """;
    const string Cry = """{ "name": "sign", "text": { "isPlayAnimation": false } }""";
    const string Bids = """
        "text": { "isPlayAnimation": false, "autoHideWhenFinish": false }, "counter": { "text": "{0} left" }
        """;
    const string Mill = """
        { "name": "mill", "clips": [{ "name": "turn", "length": 0.05, "tracks": [
            { "channel": "Rotation", "keys": [{ "value": [0] }, { "time": 0.05, "value": [9] }] }] }] }
        """;

    /// <param name="things">The objects on the stage.</param>
    /// <param name="calls">The calls that an event makes at 1, 2 and 3 s.</param>
    /// <param name="steps">What the player does after that.</param>
    /// <param name="wanted">
    /// What is visible at the end: each object that isn't hidden, with its rotation and text, and the camera.
    /// </param>
    [Theory]
    [InlineData(Sign, "sign.Write(Sold!)", "to-3.1 lose", "sign")]
    [InlineData(Sign, "sign.Write(Sold!)", "to-3.1 lose revive", "sign 'Sold!'")]
    [InlineData(Sign, "sign.Write(Sold!)", "to-3.1 lose sign.Write(Gone!)", "sign 'Gone!'")]
    [InlineData(Sign, "sign.Write(Sold!)", "from-20", "sign 'Sold!'")]
    [InlineData(Cry, "sign.Write(Left boots only!)", "to-5", "sign")]
    [InlineData(Cry, "sign.Write(靴子！左腳的！一百隻！)", "to-5", "sign '靴子！左腳的！一百隻！'")]
    [InlineData(Mill, "", "to-3.1 lose mill.Play(turn)", "mill 9")]
    [InlineData($$"""{ "name": "bids", "isHidden": true, {{Bids}} }""", "bids.Count(2)", "to-3.1", "")]
    [InlineData($$"""{ "name": "bids", "isHidden": true, {{Bids}} }""", "bids.Count(2)", "to-3.1 Show(bids)", "bids '6 left'")]
    [InlineData($$"""{ "name": "bids", {{Bids}} }""", "bids.Count(2)", "from-20", "bids '6 left'")]
    [InlineData($$"""{ "name": "bids", {{Bids}} }""", "bids.Count(2)", "to-3.1 seek-1.5 to-3.1", "bids '10 left'")]
    [InlineData("""{ "name": "wheel" }""", "wheel.RotateObjectByValue(0,0,30:0.5:1)", "from-20", "wheel 90")]
    [InlineData("""{ "name": "door", "starts": [{ "calls": ["SetCameraZoom(1.25:0)"] }] }""", "", "to-3.1", "door, zoom 1.25")]
    [InlineData("""{ "name": "door" }""", "SetCameraZoom(1.25:0)", "from-20", "door, zoom 1.25")]
    [InlineData("""{ "name": "door" }""", "Shake(9:1)", "to-3.1", "door, the camera trembles")]
    [InlineData("""{ "name": "door" }""", "Shake(9:1)", "to-3.1 Shake(0:0)", "door")]
    public void Small_stage_scripts_behave_as_documented(string things, string calls, string steps, string wanted)
    {
        var onTrigger = calls.Length > 0 ? $"\"{calls}\"" : "";
        Write("maps/pay-the-crow.json", $$"""
            { "script": { "things": [{{things}}],
                "listNoteEvents": [{ "noteTag": "now", "startTimes": [1, 2, 3], "onTrigger": [{{onTrigger}}] }] } }
            """);
        if (steps.StartsWith("from-")) AdjustChoice = choice => choice with { startTimeCustom = int.Parse(steps[5..]) };
        Play("pay-the-crow");
        foreach (var step in steps.Split(' '))
            switch (step.Split('-'))
            {
                case ["from", _]: Run(2); break;
                case ["to", var time]: RunUntil(() => Game.CurrentRun.Now >= Seconds(time)); break;
                case ["seek", var time]: Game.SeekToTime((float)Seconds(time)); break;
                case ["lose"]: LoseAllHealth(); break;
                case ["revive"]: Game.Revival(half: false); break;
                default: Script.CallAll([step]); break;
            }
        Run(0.1);
        var seen = Game.Setup.Stage.script.things
            .Select(thing => Thing(thing.name)).Where(thing => thing.IsActive).Select(Describe);
        var zoom = View.Stage.HalfHeight / Game.mapCamera.Size;
        if (zoom != 1) seen = seen.Append($"zoom {zoom}");
        if (Game.mapCamera.Node.LocalPosition != default) seen = seen.Append("the camera trembles");
        Assert.Equal(wanted, string.Join(", ", seen));

        static double Seconds(string text) => double.Parse(text, CultureInfo.InvariantCulture);

        static string Describe(Node thing)
        {
            var turn = thing.LocalRotation == 0 ? "" : $" {thing.LocalRotation}";
            var text = thing.Find<Label>() is { IsActive: true, IsEmpty: false } words ? $" '{words.Text}'" : "";
            return thing.Name + turn + text;
        }
    }

    [Fact]
    public void Stage_objects_move_by_themselves_and_on_the_beat()
    {
        OpenWith("""
            { "things": [
              { "name": "wheel", "timePerLoop": 4 }, { "name": "leader", "at": [1, 1] },
              { "name": "young", "at": [0, 1], "follows": "leader" },
              { "name": "boat", "at": [0, 2], "swing": { "range": 0.5 } },
              { "name": "corner", "anchor": "TOP_RIGHT", "at": [-0.5, -1] },
              { "name": "bids", "text": { "isPlayAnimation": false }, "counter": { "text": "{0} left",
                "listEvents": [{ "countMin": 4, "countMax": 4, "calls": ["leader.MoveBy(0,1,0:0)"] }] } },
              { "name": "lamp", "onBeat": ["PlayRandomAnimation(nod,bow)", "bids.Count(1)"],
                "clips": [{ "name": "nod", "tracks": [{ "channel": "Rotation", "keys": [{ "value": [9] }] }] },
                          { "name": "bow", "tracks": [{ "channel": "Rotation", "keys": [{ "value": [5] }] }] }] }] }
            """);
        RunUntil(() => Game.isPlaying);
        var corner = Game.mapCamera.WorldToScreen(Thing("corner").Position); // independent of the camera
        Assert.Equal((1080 - 96, 1920 - 192), (MathF.Round(corner.X), MathF.Round(corner.Y)));
        Script.CallAll(["bids.SetCount(3)"]);
        // Setting a counter triggers no calls
        Assert.Equal((1, "3 left"), (Thing("leader").LocalPosition.Y, Thing("bids").Find<Label>()!.Text));
        var turned = Thing("wheel").LocalRotation;
        Script.CallAll(["leader.MoveBy(0,3,0:0)"]);
        var farthest = 0f;
        HashSet<float> nods = [];
        for (var i = 0; i < 100; i++)
        {
            Run(0.1);
            farthest = Math.Max(farthest, Math.Abs(Thing("boat").LocalPosition.X));
            nods.Add(Thing("lamp").LocalRotation);
            if (i == 9) Assert.Equal(90, (Thing("wheel").LocalRotation - turned + 360) % 360, 3.0);
            if (i == 1) Assert.InRange(Thing("young").LocalPosition.Y, 1.1f, 3.5f);
        }
        Assert.InRange(farthest, 0.45f, 0.5001f);
        Assert.Superset(new HashSet<float> { 9, 5 }, nods);
        Assert.NotEqual("3 left", Thing("bids").Find<Label>()!.Text);
        Assert.Equal(5, Thing("leader").LocalPosition.Y);
    }

    [Theory]
    [InlineData(GameMode.StoryMode, true)]
    [InlineData(GameMode.FreePlay, false)]
    public void The_encore_lantern_is_lit_only_in_the_story_and_while_the_song_goes_well(GameMode mode, bool isThere)
    {
        Play("last-lantern", mode);
        Assert.Equal(isThere, Thing("encore").IsActive);
        Game.CurrentRun.Tally.Miss();
        Script.OnRunEvent(new(RunEventType.Missed, 0, Side.Player, 0));
        Assert.False(Thing("encore").IsActive);
        for (var i = 0; i < 50; i++) Game.CurrentRun.Tally.Count(JudgementKind.PERFECT);
        Script.OnRunEvent(new(RunEventType.Hit, 0, Side.Player, 0));
        Assert.Equal(isThere, Thing("encore").IsActive);
    }

    [Fact]
    public void Every_stage_operation_has_an_effect()
    {
        OpenWith("""
            { "things": [
              { "name": "sign", "at": [0, 2], "atlas": "run", "sprite": "warning", "timeMove": 0.1,
                "clips": [{ "name": "turn", "tracks": [{ "channel": "Rotation", "keys": [{ "value": [9] }] }] },
                          { "name": "CameraShakeTrigger", "tracks": [{ "channel": "Rotation", "keys": [{ "value": [5] }] }] }] },
              { "name": "marker", "at": [1, 1], "rotation": 10, "scale": 4 }, { "name": "board", "text": {} },
              { "name": "abacus", "at": [0, 1], "counter": { "maxCount": 4 }, "clips": [{ "name": "rise", "tracks": [
                { "channel": "Position", "keys": [{ "value": [0, 1] }, { "time": 1, "value": [0, 2] }] }] }] }] }
            """);
        Game.CurrentRun.Health.SetMax(9999); // the test takes a while, and nobody sings
        Game.CurrentRun.Health.Set(9999);
        var stage = Game.mapData;
        (List<Character> All, string Name)[] more =
            [(stage.myPlayers, "klatch"), (stage.opPlayers, "vesper"), (stage.companionPlayers, "mosslin")];
        foreach (var (all, name) in more)
        {
            var other = Cast.Build(name);
            other.SetParent(stage.Node, keepWorldTransform: false);
            all.Add(other.Get<Character>()!);
        }
        var (map, field) = (Game.mapCamera, Game.mainCamera);
        var table = new (string Calls, Func<object?>? Read)[]
        {
            ("board.Write(Sold!)", () => Thing("board").Find<Label>()!.Text),
            ("SetCameraZoom(2:0)", () => map.Size), ("SetMapZoom(0.5:0)", () => stage.Node.LocalScale),
            ("SetMainCamZoom46(7:0)", () => field.Size), ("SetMainCamZoom46(marker:0)", () => field.Node.LocalRotation),
            ("ScreenShakePosition(1.3,0.5:)", () => stage.Node.LocalPosition),
            ("ScreenShakeRotation(1.3,0.5:)", () => stage.Node.LocalRotation),
            ("ScreenShakeScale(:1.3,0.5)", () => field.Node.LocalScale), ("Shake(1:1)", () => map.Node.LocalPosition),
            ("FocusCharacter(1)", () => Game.background.LocalPosition),
            ("LockFocusCharacter()", () => Game.background.LocalPosition),
            ("UnlockFocusCharacter() FocusCharacter(2)", () => Game.background.LocalPosition),
            ("UnFocusGameObjectIn(9) FocusGameObject(marker)", () => Game.background.LocalPosition),
            ("sign.Play(turn)", () => Thing("sign").LocalRotation), ("sign.ShakeCamera()", () => Thing("sign").LocalRotation),
            ("sign.MoveToLaneX(3)", () => Thing("sign").LocalPosition),
            ("marker.MoveBy(0,1,0:0.1)", () => Thing("marker").LocalPosition),
            ("marker.RandomPosition(3,3,0:4,4,0)", () => Thing("marker").Position),
            ("marker.RandomRotation(0,0,30:0,0,40)", () => Thing("marker").LocalRotation),
            ("marker.RotateObject(0,0,400:0.2:1)", () => Thing("marker").LocalRotation),
            ("abacus.Count(1)", () => Thing("abacus").LocalPosition),
            ("marker.RotateObjectByValue(0,0,50:0.2:1)", () => Thing("marker").LocalRotation),
            ("sign.PlayRandomAnimation(turn)", () => Thing("sign").LocalRotation),
            ("sign.ChangeColor(#FF0000)", () => Thing("sign").Get<IColored>()?.Color),
            ("abacus.SetCount(3)", () => Thing("abacus").LocalPosition),
            ("rio.TintSinger(#8080FF:0.2)", () => stage.myPlayer!.Node.Find<SpriteView>()!.Color),
            ("rio.TakeOff(hat)", () => stage.myPlayer!.Node.FindAll<SpriteView>().Count(part => part.Node.Name == "hat")),
            ("ChangeMyPlayerInMap(klatch)", () => stage.myPlayer!.Id), ("ChangeOpPlayerInMap(vesper)", () => stage.opPlayer!.Id),
            ("ChangeCompanionInMap(mosslin)", () => stage.companionPlayer!.Id),
            ("ChangeMyPlayer(rio)", () => stage.myPlayer!.Id), ("ChangeOpponentPlayer(corvan)", () => stage.opPlayer!.Id),
            ("ChangeCompanionPlayer(bombo)", () => stage.companionPlayer!.Id),
            ("ChangeTapArea(notes-reef)", () => TapArea.Node.Child("left/idle")!.Get<SpriteView>()!.Sprite),
            ("ChangeTextScoreBonusEffect_48(combo-ember)", () => stage.textScoreBonusEffect),
            ("ChangeCustomGameOver(sign)", () => stage.animCustomGameOver),
            ("PlaySound(lid-thud)", null),
            ("loopDeath(lid-snore)", () => Audio.AudioManager2.Instance.GetBgmClip()),
            ("PlayBGMusic(menu)", () => Audio.AudioManager2.Instance.GetBgmClip()),
            ("FireActionEvent(met)", null),
            ("UnlockWeekStoryMode(w3)", () => PlayerDataStore.IsWeekUnlocked(GameMode.StoryMode, "w3").Value),
            ("UnlockWeekStoryModeNoteUp(w3)", () => PlayerDataStore.IsWeekUnlocked(GameMode.StoryModeNoteUp, "w3").Value),
            ("ChangeListSongWeekStoryMode(w1:pinch)", null),
            ("NextLevel()", () => GameController.THIS), ("GoToHome()", () => GameController.THIS),
        };
        foreach (var (calls, read) in table)
        {
            var before = read?.Invoke();
            ((ScriptedStage)GameController.THIS!.Script).CallAll([.. calls.Split(' ')]);
            Run(0.7);
            if (read is not null) Assert.True(!Equals(before, read()), $"{calls} has no effect");
        }
        var tried = table.SelectMany(entry => entry.Calls.Split(' ')).Select(call => StageCall.Read(call).Name);
        Assert.Empty(StageOperations.All.Names.Except(tried));
    }

    [Fact]
    public void Every_stage_operation_is_documented()
    {
        var page = Folder.Content.ReadText("maps/README.md")!;
        Assert.All(StageOperations.All.Names.Concat(RunOperations.All.Names), name => Assert.Matches($"`{name}[`(]", page));
    }

    [Fact]
    public void Shipped_stages_contain_only_valid_calls()
    {
        var faults = StageChecker.FindFaults();
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Theory]
    [InlineData("SetCamraZoom(1:0)", "no such operation")]
    [InlineData("SetCameraZoom(1)", "needs two values")]
    [InlineData("SetCameraZoom(1:soon)", "'soon' isn't a number")]
    [InlineData("LockFocusCharacter", "isn't a call like Name(argument)")]
    [InlineData("lmap.Play(glow)", "no 'lmap'")]
    [InlineData("lamp.Play(glwo)", "no clip 'glwo'")]
    [InlineData("Play(glow)", "no clip 'glow'")] // names no object
    [InlineData("lamp.PlayRandomAnimation(glow,nod)", "no clip 'nod'")]
    [InlineData("Show(rio)", "no 'rio'")] // singers can't be hidden
    [InlineData("ShowOneOf(lamp,sign)", "no 'sign'")]
    [InlineData("FocusGameObject(klatch)", "no 'klatch'")]
    [InlineData("SetMainCamZoom46(sign:1)", "no 'sign'")]
    [InlineData("lamp.MoveToLaneX(4)", "no lane 4")]
    [InlineData("lamp.RotateObject(90)", "isn't a rotation")]
    [InlineData("lamp.ChangeColor(#FFC23D,red)", "'red' isn't a colour")]
    [InlineData("rio.TintSinger(#FFC23D:x)", "'x' isn't a number")]
    [InlineData("ScreenShakeScale(0.3,much:)", "'much' isn't a number")]
    [InlineData("PlaySound(sprak)", "no sound 'sprak'")]
    [InlineData("ChangeTapArea(clwas)", "no page 'clwas'")]
    [InlineData("ChangeMyPlayer(roi)", "no 'roi' in the cast")]
    [InlineData("MappingNote(storm)", "no 'storm'")]
    [InlineData("ShowTextGameController(6)", "no puzzle")]
    [InlineData("UnlockWeekStoryMode(w99)", "no week 'w99'")]
    [InlineData("ChangeListSongWeekStoryMode(w1:pinhc)", "no song 'pinhc'")]
    [InlineData("AddGameScore(9)", "clips can't change the result", "clips")]
    [InlineData("GoToHome()", null)]
    [InlineData("UnlockWeekStoryMode(w4)", null)]
    [InlineData("Play(glow)", null, "clips")]
    [InlineData("hanging-1/picture.MoveBy(0,1,0:1)", null)]
    [InlineData("rio.Play(Sing0)", null)]
    [InlineData("lamp/shade.MoveBy(0,1,0:1)", null)]
    public void Stage_calls_are_validated_without_running_them(string call, string? fault, string location = "events")
    {
        var (ofEvent, ofClip) = location == "clips" ? ("", $"\"{call}\"") : ($"\"{call}\"", "");
        Write("maps/wrong.json", $$"""
            { "backdrop": "jetty", "script": {
                "things": [{ "name": "lamp", "parts": [{ "name": "shade" }],
                  "clips": [{ "name": "glow", "calls": [{ "calls": [{{ofClip}}] }] }] }],
                "listNoteEvents": [{ "noteTag": "a", "curBeats": [4],
                  "onTrigger": [{{ofEvent}}] }] } }
            """);
        PlayerDataStore.IsWeekUnlocked(GameMode.StoryMode, "w4").Value = false;
        var faults = StageChecker.FindFaults();
        if (fault is null) Assert.Empty(faults);
        else
        {
            var line = location == "clips" ? 3 : 5;
            Assert.Matches($"^maps/wrong.json: line {line}: .*{Regex.Escape(fault)}", Assert.Single(faults));
        }
        Assert.Equal(("Test", false), (Scenes.Active, PlayerDataStore.IsWeekUnlocked(GameMode.StoryMode, "w4").Value));
    }

    [Theory]
    [InlineData("""{ "noteTag": "a", "curBeats": [8], "onTrigger": ["SetMapZoom(2:0)"] }""",
        "SetMapZoom(2:0): an earlier event has the same noteTag")]
    [InlineData("""
        { "noteTag": "b", "curBeats": [8],
            "triggerType": "Change_Character", "mappingEventData1": "1", "mappingEventData2": "klatch" }
        """, "no 'klatch'")]
    [InlineData("""
        { "noteTag": "b", "curBeats": [8],
            "triggerType": "Play_Animation", "mappingEventData1": "MisNote0", "mappingEventData2": "1" }
        """, "no 'MisNote0'")]
    [InlineData("""{ "noteTag": "b", "curBeats": [8], "triggerType": "Lyric", "mappingEventData1": "bord" }""", "no 'bord'")]
    public void Stage_events_without_any_effect_are_reported(string item, string fault)
    {
        Write("maps/wrong.json", $$"""
            { "script": { "listNoteEvents": [
                { "noteTag": "a", "curBeats": [4], "onTrigger": ["SetMapZoom(1:0)"] }, {{item}}] } }
            """);
        Assert.Contains(fault, Assert.Single(StageChecker.FindFaults()));
    }

    [Fact]
    public void Stage_events_can_refer_to_characters_of_a_later_stage()
    {
        Write("maps/later.json",
            """{ "opPlayer": { "character": "vesper" }, "opPlayers": [{ "character": "klatch", "isHidden": true }] }""");
        Write("maps/song.json", """
            { "script": { "listMapId": [{ "time": 9, "mapId": "later" }], "listNoteEvents": [
                { "noteTag": "a", "curBeats": [40],
                  "triggerType": "Change_Character", "mappingEventData1": "1", "mappingEventData2": "Klatch" },
                { "noteTag": "b", "curBeats": [48], "onTrigger": ["vesper.Play(Sing0)"] }] } }
            """);
        Assert.Empty(StageChecker.FindFaults());
    }

    [Fact]
    public void Stage_objects_can_be_pressed_and_leave_echoes()
    {
        OpenWith("""
            { "things": [{ "name": "bell", "at": [0, 2], "atlas": "run", "sprite": "warning", "echo": { "timeExist": 0.3 },
              "clips": [{ "name": "ring", "tracks": [{ "channel": "Rotation", "keys": [{ "value": [9] }] }] }],
              "button": { "onTap": ["AddGameScore(5)", "Play(ring)"], "onTapUp": ["AddGameScore(1)"] } }] }
            """);
        RunUntil(() => Game.isPlaying);
        var at = Game.mapCamera.WorldToScreen(Thing("bell").Position);
        Tap(at);
        Tap(at + new Vector2(500, 0));
        Assert.Equal((6, 9), (Game.score, Thing("bell").LocalRotation));
        Run(2);
        Assert.InRange(Thing("bell").Parent!.Children.Count(node => node.Name == "echo"), 2, 5);
        Game.PauseGame();
        Tap(at);
        Assert.Equal(6, Game.score);
    }

    [Fact]
    public void Unknown_hit_line_targets_and_sounds_are_logged_and_change_nothing()
    {
        OpenWith("{}");
        var idle = TapArea.Node.Child("left/idle")!.Get<SpriteView>()!;
        var before = idle.Sprite;
        Script.CallAll(["ChangeTapArea(clwas)", "ChangeTapArea(titles)", "PlaySound(sprak)", "loopDeath(lid-snoer)"]);
        Assert.Equal(before, idle.Sprite);
        ExpectErrors(4);
    }

    [Fact]
    public void On_a_wide_screen_stage_objects_change_sides_with_the_singers_without_mirrored_text()
    {
        Write("maps/pay-the-crow.json", """
            { "script": { "things": [{ "name": "fly", "at": [1, 2], "atlas": "run", "sprite": "warning",
                "parts": [{ "name": "flag", "text": {} }] }] } }
            """);
        Play("pay-the-crow", GameMode.FreePlayLandscape);
        var before = Thing("fly").Position;
        Script.CallAll(["fly.RandomPosition(1,2,0:1,2,0)"]);
        Assert.Equal((-1, before), (before.X, Thing("fly").Position));
        Assert.True(Thing("flag").Find<Label>()!.Node.WorldMatrix.M11 > 0, "The text is mirrored");
    }

    [Fact]
    public void Missing_parts_of_a_stage_are_logged_once_and_the_rest_still_works()
    {
        OpenWith("""
            { "things": [
                { "name": "ghost", "atlas": "run", "sprite": "no such picture", "gauge": { "animationName": "burn" } },
                { "name": "sign", "atlas": "run", "sprite": "warning", "clips": [{ "name": "up", "tracks": [
                  { "path": "nobody", "channel": "Rotation", "keys": [{ "value": [9] }] },
                  { "channel": "Rotation", "keys": [{ "value": [9] }] }] }] }],
              "listNoteEvents": [{ "noteTag": "up", "startTimes": [0.1, 0.2, 0.3],
                "onTrigger": ["sign.Play(down)", "sing.Play(up)", "sign.Play(up)"] }] }
            """);
        RunUntil(() => Game.CurrentRun.Now > 0.4);
        Assert.Equal(9, Thing("sign").LocalRotation);
        Assert.Null(Thing("ghost").Get<SpriteView>());
        ExpectErrors(5);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Puzzle_letters_can_be_tapped_or_typed_in_the_order_of_the_word(bool isTyped)
    {
        OpenWith("""
            { "puzzle": { "dataConfig": [{ "time": 5, "percent": 1, "listText": ["POP"] }],
                "onTrueText": ["AddGameScore(1)"], "onCompleteText": ["AddGameScore(10)"] } }
            """);
        RunUntil(() => Game.isPlaying);
        Script.CallAll(["ShowTextGameController(5)"]);
        Run(0.1);
        foreach (var letter in isTyped ? "pxop" : "") Input.ReportTyped(letter); // no tile has the letter x
        foreach (var letter in isTyped ? "" : "POP") Tap(TileOf(letter));
        Run(0.1);
        Assert.Equal((13, 0), (Game.score, Scenes.FindAll<OnTapSprite>().Count()));

        static Node TileOf(char letter)
        {
            var tiles = Scenes.FindAll<OnTapSprite>().Where(tile => tile.Node.LocalScale.X == 1); // those not used yet
            return tiles.First(tile => tile.Node.Find<Label>()!.Text == $"{letter}").Node;
        }
    }

    [Theory]
    [InlineData("night-market")]
    [InlineData("round-the-wick")]
    [InlineData("wingbeat")]
    [InlineData("pinch")]
    public void A_busy_stage_allocates_nothing_between_its_events(string song)
    {
        Play(song);
        RunUntil(() => Game.CurrentRun.Now > 1);
        Assert.Equal(0, Allocations.Least(() => Run(0.1)));
    }

    [Theory]
    [InlineData(true, "faster-ferryman")]
    [InlineData(false, null)]
    public void A_finale_played_well_unlocks_an_encore(bool isSungWell, string? next)
    {
        Play("last-lantern", GameMode.StoryMode);
        if (!isSungWell) Script.CallAll(["Hide(encore)"]);
        Assert.Null(NextOfWeek());
        Game.SkipTime(84);
        Run(0.1);
        Assert.Equal(next, NextOfWeek());

        static string? NextOfWeek() => LevelController.ins.GetNextSong() is { weekId: "w4" } song ? song.id : null;
    }

    [Fact]
    public void A_song_can_move_through_several_stages()
    {
        OpenWith("""
            { "mapPoolSize": 1, "listMapId": [
                { "mapId": "night-market" }, { "time": 1, "mapId": "lost" }, { "time": 2, "mapId": "round-the-wick" }] }
            """);
        ExpectErrors(1);
        var corvan = Game.mapData.opPlayer;
        RunUntil(() => Game.CurrentRun.Now > 2);
        Assert.Equal(("corvan", true), (corvan!.Id, corvan.IsActive));
        Run(0.3);
        Assert.Equal(("vesper", true), (Game.mapData.opPlayer!.Id, Game.mapData.opPlayer.IsActive));
        Assert.True(corvan.IsDestroyed);
        Assert.Equal(Game.mapData.myPlayer!.Node, Script.Find("rio"));
    }

    [Fact]
    public void Scenery_around_a_wide_window_keeps_its_scale_through_zooms_and_stage_changes()
    {
        Play("pinch"); // the song opens with the camera near the stage
        var (first, middle, scale) = (LetterboxPicture.Shown!, LetterboxPicture.Shown!.Middle, LetterboxPicture.Shown!.Scale);
        Assert.Equal((new Vector2(Screen.Width, Screen.Height) / 2, 1 / BackdropRecord.AroundDensity), (middle, scale));
        Game.StageCamera.SetCameraZoom(1.2f, 0);
        Game.SeekToTime(37);
        RunUntil(() => LetterboxPicture.Shown != first);
        Assert.Equal((middle, scale), (LetterboxPicture.Shown!.Middle, LetterboxPicture.Shown.Scale));
    }

    [Fact]
    public void A_later_stage_brings_its_objects_and_keeps_the_singers_it_does_not_replace()
    {
        Write("maps/bare.json", """
            { "myPlayer": { "character": "" }, "opPlayer": { "character": "" },
              "script": { "things": [{ "name": "sign", "atlas": "run", "sprite": "warning" }],
                "animCustomGameOver": { "name": "fall", "clips": [{ "name": "fall" }] } } }
            """);
        OpenWith("""
            { "listMapId": [
                { "mapId": "lost" }, { "time": 1, "mapId": "wingbeat" },
                { "time": 2, "mapId": "bare" }, { "time": 3, "mapId": "bare" }] }
            """);
        ExpectErrors(1);
        RunUntil(() => Game.CurrentRun.Now > 0.9);
        Assert.Equal("corvan", Game.mapData.opPlayer!.Id); // the song's own stage replaces the first one
        RunUntil(() => Game.CurrentRun.Now > 3.3);
        Assert.Equal(("vesper", true), (Game.mapData.opPlayer.Id, Game.mapData.opPlayer.IsActive));
        Assert.Single(Scenes.FindAll<SpriteView>(), picture => picture.Node.Name == "sign");
        Assert.Equal("fall", Game.mapData.animCustomGameOver!.Node.Name);
    }

    [Fact]
    public void The_stages_own_music_plays_during_its_dialog()
    {
        Write("maps/pay-the-crow.json", """
            { "backgroundMusicStart": "Audio/lid-snore.ogg",
              "script": { "listStartAnimation": [{ "dialogue": "heavy-lid-after" }] } }
            """);
        OpenSong("pay-the-crow", GameMode.StoryMode, talks: true);
        RunUntil(Audio.AudioManager2.Instance.IsPlayingBGM, 1);
        Assert.Equal("lid-snore", Audio.AudioManager2.Instance.GetBgmClip()!.Name);
        Game.SkipAnimation();
        Run(0.1);
        Assert.False(Audio.AudioManager2.Instance.IsPlayingBGM());
    }

    [Theory]
    [InlineData(0)]
    [InlineData(10)]
    public void The_camera_can_focus_on_an_object_for_part_of_a_cutscene_before_the_song(float songStart)
    {
        Write("maps/pay-the-crow.json", """
            { "script": { "things": [{ "name": "sign", "at": [0, 1] }],
                "listStartAnimation": [{ "name": "opening", "clips": [{ "name": "look", "length": 3,
                  "calls": [{ "calls": ["UnFocusGameObjectIn(0.5)", "FocusGameObject(sign)"] }] }] }] } }
            """);
        LevelController.ins.GetSong("pay-the-crow")!.startTime = songStart;
        OpenSong("pay-the-crow", GameMode.StoryMode, talks: true);
        RunUntil(() => Game.background.LocalPosition.Y == -1, 1);
        Run(1.5);
        Assert.Equal((true, 0), (Game.StageAnimations.IsPlaying, Game.background.LocalPosition.Y));
    }

    [Fact]
    public void Calls_made_in_every_frame_of_a_pause_do_not_exceed_the_call_limit()
    {
        OpenWith("{}");
        Game.PauseGame();
        for (var i = 0; i < 30; i++, Run()) Script.CallAll([.. Enumerable.Repeat("SetMapZoom(1:0)", 100)]);
        ExpectErrors(0);
    }

    [Fact]
    public void Stage_dialogs_play_before_the_song_and_after_a_loss_even_with_a_chosen_opponent()
    {
        var opponents = SelectedCharacterResource.Instance.opponents;
        opponents.Use(opponents.Resources.First(choice => choice.Drawing == "rio"));
        OpenSong("heavy-lid", GameMode.StoryMode, talks: true);
        RunUntil(() => Game.StageAnimations.IsPlaying);
        var talk = Scenes.FindAll<Dialog>().Single();
        Assert.Equal(["corvan", "mosslin", "player"], talk.listCustomPlayer.Select(player => player.Name));
        Assert.Equal(("rio", "mosslin"), (Game.mapData.opPlayer!.Id, Game.mapData.opPlayer.Node.Name));
        Game.SkipAnimation();
        RunUntil(() => Game.isPlaying);
        LoseAllHealth();
        RunUntil(() => Game.StageAnimations.IsPlaying, 7);
        Game.SkipAnimation();
        RunUntil(() => Ui.GameOverFlow.gGameOver.Node.Active, 7);
        Assert.True(Game.mapData.animCustomGameOver!.IsActive);
        RunUntil(() => Ui.GameOverFlow.gReplayScreen.Node.Active, 7);
        Assert.True(Audio.AudioManager2.Instance.IsPlayingBGM(), "No music plays while the revival is offered");
    }
}
