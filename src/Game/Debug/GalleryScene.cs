using Hitline.Engine;
using Hitline.Game.Flow;
using Hitline.Game.Settings;
using Hitline.Game.Songs;
using Hitline.Game.UI;

namespace Hitline.Game.Debug;

/// <summary>A developer scene that shows the widgets from which screens are built.</summary>
static class GalleryScene
{
    static readonly string[] kinds = ["main", "second", "dusk", "sand", "danger"];

    public static void Build(Node scene)
    {
        var canvas = scene.Canvas("gallery");
        canvas.Plate("ground", "", Theme.River).Stretch();
        canvas.Caption("Free play", TextSize.Huge, Theme.Cream, Align.Center, Theme.Title).Node.Sized(900, 90).Top(36);
        var column = canvas.Box("buttons").Sized(Kit.PageWidth, 1100).Top(160);
        column.Column(gap: 24);
        foreach (var kind in kinds)
        {
            column.Button("Play again", kind, TextSize.Large, () => ToastManager.Instance?.showToast(kind), "replay")
                .Node.Sized(Kit.PageWidth, 130);
        }
        var icons = column.Box("icons").Sized(Kit.PageWidth, 120);
        icons.Row(gap: 24);
        foreach (var kind in kinds) icons.IconButton("settings", kind, 104, () => { });

        var choices = canvas.Plate("choices", "panel").Sized(Kit.PageWidth, 300).Bottom(230);
        DifficultyStrip.Build(choices, 96).Sized(620, 96).TopLeft(20, 20);
        var check = CheckBoxAnimation.Add(choices);
        check.Node.BottomLeft(20, 40);
        check.Node.Add(new Button { Click = check.Toggle });
        choices.Caption("Sound effects", TextSize.Medium).Node.BottomLeft(110, 50);

        CommonPopup.Build(scene);
        var buttons = canvas.Box("overlays").Sized(Kit.PageWidth, 130).Bottom(60);
        buttons.Row(gap: 24);
        buttons.Button("Popup", "dusk", TextSize.Medium, ShowPopup).Node.Sized(320, 130);
        buttons.Button("Loading", "dusk", TextSize.Medium, () => SceneLoading.Instance.StartLoading()).Node.Sized(320, 130);
        buttons.Button("Settings", "dusk", TextSize.Medium, SettingPanel.Build(scene).Show).Node.Sized(320, 130);
    }

    static void ShowPopup() => CommonPopup.ins!.ShowWithIcon(
        Theme.Picture("icon-trash"),
        "Clear all data",
        "Delete all progress, coins and settings?\nThis cannot be undone.",
        closeWhenTouchOut: true,
        new Choice("Delete", CommonPopup.ins.Hide, IsDestructive: true),
        new Choice("No", CommonPopup.ins.Hide));
}
