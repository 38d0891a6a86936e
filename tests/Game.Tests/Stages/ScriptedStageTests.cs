using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Characters;

namespace Hitline.Game.Tests;

public sealed class ScriptedStageTests : RunTest
{
    const string Stage = """
        {"script": {
          "things": [{
            "name": "sign", "at": [0, 2], "atlas": "run", "sprite": "warning", "triggers": [{"time": 1, "calls": ["ChangeScrollSpeed(1.5:0)"]}],
            "parts": [{"name": "board", "text": {"size": 44}}],
            "clips": [{"name": "swing", "loops": true, "tracks": [{"channel": "Rotation", "keys": [{"value": [0]}, {"time": 1, "value": [9]}]}]}]
          }],
          "listNoteEvents": [
            {"noteTag": "near", "curBeats": [2], "onTrigger": ["SetCameraZoom(2:0)", "Erase(all)", "SetMapZoom(x)", "FocusGameObject(nobody)", "LockFocusCharacter()"]}
          ]}}
        """;

    [Fact]
    public void A_stage_has_things_and_calls_operations_at_moments_of_the_song()
    {
        var reader = new RecordReader("stage");
        var record = reader.Read<StageRecord>(Json.Parse(Stage));
        Assert.Empty(reader.Problems);
        OpenSong("pay-the-crow");
        Game.Setup.Stage.script = record.script;
        Game.Script.Begin();
        var sign = Game.mapData.Node.Child("sign")!;
        Assert.NotNull(sign.Child("board/text")!.Get<Label>());

        var tempo = Game.musicController.levelData.Tempo;
        var (size, speed) = (Game.mapCamera.Size, Game.GetSpeedRate());
        RunUntil(() => Game.CurrentRun.Now >= Math.Max(1, tempo.TimeOfBeat(2)));
        Assert.Equal(size / 2, Game.mapCamera.Size);
        Assert.Equal(speed * 1.5f, Game.GetSpeedRate(), 4);
        Assert.NotEqual(0, sign.LocalRotation);
        ExpectErrors(3);
    }
}
