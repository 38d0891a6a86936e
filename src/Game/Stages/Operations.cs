using System.Globalization;
using Hitline.Base;
using Hitline.Engine;

namespace Hitline.Game.Stages;

/// <summary>
/// Everything that the data of a stage can call: a name, what stands in its brackets, and what it does. Nothing else can
/// be reached from data.
/// </summary>
static class Operations
{
    delegate void Operation(ScriptedStage stage, Node? self, string argument);

    static readonly Dictionary<string, Operation> all = new()
    {
        // The camera, and what it looks at
        ["SetCameraZoom"] = Pair((stage, zoom, seconds) => stage.Camera.SetCameraZoom(zoom, seconds)),
        ["SetMapZoom"] = Pair((stage, zoom, seconds) => stage.Camera.SetMapZoom(zoom, seconds)),
        ["SetMainCamZoom46"] = Pair((stage, size, seconds) => stage.Camera.SetMainCamZoom46(size, seconds)),
        ["ScreenShakePosition"] = Halves((stage, map, field) => stage.Camera.ScreenShakePosition(map, field)),
        ["ScreenShakeRotation"] = Halves((stage, map, field) => stage.Camera.ScreenShakeRotation(map, field)),
        ["ScreenShakeScale"] = Halves((stage, map, field) => stage.Camera.ScreenShakeScale(map, field)),
        ["FocusCharacter"] = Whole((stage, who) =>
            stage.Camera.FocusCharacter(who switch { 0 => stage.Stage.companionPlayer, 1 => stage.Stage.myPlayer, _ => stage.Stage.opPlayer })),
        ["FocusGameObject"] = Thing((stage, thing) => stage.Camera.FocusObject(thing)),
        ["UnFocusGameObjectIn"] = Number((stage, seconds) => stage.Camera.SetTimeCameraFocusObject(seconds)),
        ["LockFocusCharacter"] = Plain(stage => stage.Camera.LockFocusCharacter()),
        ["UnlockFocusCharacter"] = Plain(stage => stage.Camera.UnlockFocusCharacter()),

        // The play field
        ["ChangeTapArea"] = Text((stage, atlas) => stage.Run.Feedback.ChangeTapArea(atlas)),
        ["ChangeScrollSpeed"] = Pair((stage, multiple, seconds) => stage.Run.CurrentRun.Lanes.ChangeScrollSpeed(multiple, seconds)),
        ["AddScrollSpeed"] = Pair((stage, amount, seconds) => stage.Run.CurrentRun.Lanes.AddScrollSpeed(amount, seconds)),
    };

    public static IEnumerable<string> Names => all.Keys;

    /// <summary>Such as "SetCameraZoom(1.1:0.5)", or "UnlockFocusCharacter()".</summary>
    public static void Call(string call, ScriptedStage stage, Node? self)
    {
        var open = call.IndexOf('(');
        if (open < 0 || !call.EndsWith(')') || !all.TryGetValue(call[..open].Trim(), out var operation))
        {
            Log.ErrorOnce($"The stage of {stage.Run.Setup.Song.id} calls '{call}', which is no operation");
            return;
        }
        try
        {
            operation(stage, self, call[(open + 1)..^1].Trim());
        }
        catch (FormatException error)
        {
            Log.ErrorOnce($"The stage of {stage.Run.Setup.Song.id} calls '{call}': {error.Message}");
        }
    }

    // What can stand in the brackets

    static Operation Plain(Action<ScriptedStage> act) => (stage, _, argument) =>
    {
        if (argument.Length > 0) throw new FormatException("there is nothing to say in the brackets");
        act(stage);
    };

    static Operation Text(Action<ScriptedStage, string> act) => (stage, _, argument) => act(stage, argument);

    static Operation Number(Action<ScriptedStage, float> act) => (stage, _, argument) => act(stage, Read(argument));

    static Operation Whole(Action<ScriptedStage, int> act) => (stage, _, argument) =>
        act(stage, int.TryParse(argument, CultureInfo.InvariantCulture, out var number) ? number : throw new FormatException($"'{argument}' is no whole number"));

    /// <summary>Two numbers, parted by a colon.</summary>
    static Operation Pair(Action<ScriptedStage, float, float> act) =>
        Halves((stage, first, second) => act(stage, Read(first), Read(second)));

    /// <summary>Two texts, parted by a colon; for a shake those of the stage and of the play field, each "seconds,strength".</summary>
    static Operation Halves(Action<ScriptedStage, string, string> act) => (stage, _, argument) =>
    {
        if (argument.Split(':') is not [var first, var second, ..]) throw new FormatException("two values are wanted, with a colon between them");
        act(stage, first.Trim(), second.Trim());
    };

    static Operation Thing(Action<ScriptedStage, Node> act) => (stage, _, argument) =>
        act(stage, stage.Find(argument) ?? throw new FormatException($"there is no '{argument}' on the stage"));

    static float Read(string text) =>
        float.TryParse(text, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number)
            ? number : throw new FormatException($"'{text}' is no number");
}
