using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Debug;

namespace Hitline.Game.Debug;

/// <summary>A developer scene that lists everything in the content that is broken or leads nowhere, and logs it.</summary>
static class ChecksScene
{
    public static void Build(Node scene)
    {
        var screen = scene.Canvas("screen");
        screen.Background();
        screen.Header("Content", () => Scenes.Load(SceneNames.SCENE_MODE_SELECT));
        var page = screen.Page(top: 176, bottom: 36);
        List<string> faults =
        [
            .. new ContentChecker(Folder.Content).Check(), .. StageChecker.FindFaults(), .. LateNotes.FindFaults(),
            .. DialoguePoses.FindFaults(),
        ];
        page.TextBlock("result", faults.Count == 0 ? "No errors found." : $"Errors: {faults.Count}", TextSize.Large, Theme.Cream);
        if (faults.Count == 0) return;
        var list = page.Section("faults", gap: 18, padding: new(36, 36, 30, 36));
        foreach (var fault in faults)
        {
            Log.Error(fault);
            list.TextBlock("fault", fault, 30);
        }
    }
}
