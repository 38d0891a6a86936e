using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Hud;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;

namespace Hitline.Game.Debug;

/// <summary>
/// Takes a picture of every health bar that players can choose, half full, and saves it in the player's folder.
/// </summary>
sealed class CustomObjectCollectionManagerTool : Component
{
    const int Width = 900, Height = 340;
    const float Pause = 0.5f, Room = 0.86f;
    const string AvatarFolder = "healthbars/avatars";

    public required Node hudContainer { get; init; }
    public required Label Info { get; init; }

    public static void Build(Node scene)
    {
        var screen = scene.Canvas("screen");
        screen.Plate("ground", "", Theme.River).Stretch();
        var hud = screen.Box("hud").Stretch();
        hud.Header("Pictures", () => Scenes.Load(SceneNames.SCENE_MODE_SELECT));
        var info = hud.TextBlock("info", "Takes a picture of every health bar.", TextSize.Medium, Theme.Cream, Align.Center);
        info.Node.BottomBar(200, up: 320, margin: Kit.Margin);
        var tool = screen.Box("bars").Stretch().Add(new CustomObjectCollectionManagerTool { hudContainer = hud, Info = info });
        hud.Button("Start", "main", TextSize.Huge, tool.MakeListHealthBarAvatar, "play")
            .Node.BottomBar(150, up: 110, margin: Kit.Margin);
    }

    public void MakeListHealthBarAvatar()
    {
        if (hudContainer.Active) Run(MakeAvatars(SelectedCosmetics.Instance.healthBars));
    }

    IEnumerator MakeAvatars(CharacterResourceCollection collection)
    {
        hudContainer.Active = false;
        yield return Wait.For(Pause);
        foreach (var bar in collection.Resources.Where(collection.IsDownloaded))
        {
            Log.Info($"Start make avatar for object :: {bar.id}");
            var shown = HealthBar.Build(Node, bar.Drawing);
            shown.Node.Center().LocalScale = new(Room);
            shown.Init();
            yield return Wait.For(Pause);
            Capture(shown.Node, Folder.Data.PathOf($"{AvatarFolder}/{bar.id}.png")!);
            yield return Wait.For(2 * Pause);
            Log.Info($"Make avatar for {bar.id} COMPLETED!");
            shown.Node.Destroy();
            yield return Wait.For(Pause);
        }
        hudContainer.Active = true;
        Info.Text = $"The pictures were saved in\n{Folder.Data.PathOf(AvatarFolder)}";
    }

    static void Capture(Node target, string savePath)
    {
        var middle = target.Position;
        Snapshots.Request(new(savePath, (int)middle.X - Width / 2, (int)middle.Y - Height / 2, Width, Height));
    }
}
