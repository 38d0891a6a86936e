using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Debug;

/// <summary>
/// Developer tools that are shown over every run from now on: a bar for jumping within the song, buttons that restart it in other
/// modes, and a command line.
/// </summary>
sealed class RunTools : Component
{
    const float WideScale = 0.8f;

    /// <summary>Adds the tools and opens the run that was chosen, or else the first song that isn't the tutorial.</summary>
    public static void Build(Node scene)
    {
        var level = LevelController.ins;
        if (level is { gameMode: GameMode.FreePlay, currentWeek: < 0 })
        {
            var whole = level.songData.listSong.Find(song => song.id != Song.TutorialId);
            level.StartGame(GameMode.FreePlay, whole?.id ?? Song.TutorialId, isTryWeek: false);
        }
        if (Scenes.Persistent.Find<RunTools>() is null)
            new Node("run tools", Scenes.Persistent).Add<RunTools>().Node.Add<FakeDate>();
        Scenes.Load(LevelController.GetSceneGameName());
    }

    /// <summary>Whether the player loses no health, in this run and in later ones.</summary>
    public bool notDie
    {
        get;
        set
        {
            field = value;
            if (GameController.THIS is { } run) run.CurrentRun.Health.notDie = value;
        }
    }

    protected override void OnCreate() => Scenes.Loaded += Enter;

    protected override void OnDestroy() => Scenes.Loaded -= Enter;

    void Enter(string scene)
    {
        if (GameController.THIS is not { } run) return;
        run.CurrentRun.Health.notDie = notDie;
        AddTools(Scenes.Root.Canvas("run tools", PanelOrders.RunTools), run);
    }

    void AddTools(Node canvas, GameController run)
    {
        var column = canvas.Box("column").Sized(Kit.PageWidth, 0).Top(Screen.Landscape ? 180 : 300).Column(gap: 12);
        if (Screen.Landscape) column.LocalScale = new(WideScale); // leaves the hit line free
        Node panel = null!;
        column.Box("row").Row(align: 1).IconButton("options", "dusk", 84, () => panel.Active = !panel.Active);
        panel = column.Section("panel", gap: 14, padding: new(24, 24, 20, 24));
        panel.Get<Image>()!.BlocksTouches = true;
        panel.Active = false;
        DebugMusicTimebar.Build(panel, run);
        InGameDebugController.Build(panel, run);
        DebugList.Build(panel, this, Get<FakeDate>()!);
    }
}
