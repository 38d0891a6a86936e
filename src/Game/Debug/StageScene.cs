using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Characters;

namespace Hitline.Game.Debug;

/// <summary>A developer scene for trying out stages, the characters that the player has chosen, and camera movements.</summary>
static class StageScene
{
    static int backdrop;

    public static void Build(Node scene)
    {
        var main = new Node("play field", scene).Add(new Camera { IsMain = true, Layers = Layers.Field, Order = 1 });
        var map = new Node("stage camera", scene).Add(new Camera { Layers = Layers.Map });
        var clock = new Node("clock", scene).Add(new BPMTick { bpm = 120 });

        var backdrops = Folder.Content.List("stages", ".json").Select(Path.GetFileNameWithoutExtension).ToList();
        var record = new StageRecord { backdrop = backdrops[backdrop % backdrops.Count]! };
        var chosen = SelectedCharacterResource.Instance;
        chosen.Enter(record);
        var stage = StageBuilder.Build(record);
        var background = new Node("background", scene);
        stage.Node.SetParent(background, keepWorldTransform: false);
        var camera = background.Add(new StageCamera { mainCamera = main, mapCamera = map, mapData = stage });
        clock.AddRange(stage.BeatListeners);

        var rows = scene.Canvas("controls").Box("rows").BottomBar(0, up: 40, margin: Kit.Margin)
            .Column(gap: 16, cells: 4, cellGap: 16);
        Button("To player", () => camera.FocusCharacter(stage.myPlayer));
        Button("To opponent", () => camera.FocusCharacter(stage.opPlayer));
        Button("To both", () => camera.FocusCharacter(null));
        Button("Start", () =>
        {
            camera.StartZoomedIn();
            camera.Run(camera.ZoomOut(clock.bpm));
        });
        Button("Nearer", () => camera.AddCameraZoom(0.1f, 0.1f, 0.3f));
        Button("Shake", () => camera.ScreenShake("0.5,0.05", "0.5,0.05", position: true));
        Button("Sing", () => stage.myPlayer?.Sing(0));
        Button("Answer", () => stage.opPlayer?.Sing(0));
        Button("Swap", stage.SwapCharacter);
        Button("Stage", () => Reopen(() => backdrop++));
        Button("Player", () => Reopen(() => ChooseNext(chosen.players)));
        Button("Companion", () => Reopen(() => ChooseNext(chosen.companions)));
        Button("Opponent", () => Reopen(() => ChooseNext(chosen.opponents)));

        void Button(string name, Action click) => rows.Button(name, "dusk", TextSize.Small, click).Node.Tall(90);
    }

    static void Reopen(Action change)
    {
        change();
        Scenes.Load("Stage");
    }

    // This also changes the player's choice for later runs.
    static void ChooseNext(CharacterResourceCollection kind) => kind.Pick(kind.IndexInUse + 1);
}
