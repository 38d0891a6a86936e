using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

/// <summary>
/// Runs the whole game without a window, with the shipped content, empty save data and frames that the test steps by hand.
/// </summary>
[Collection("Static state")]
public abstract class GameTest : IDisposable
{
    readonly (Folder Content, Folder Data) before = (Folder.Content, Folder.Data);
    readonly string data = Directory.CreateTempSubdirectory("hitline").FullName;
    readonly DrawList list = new();
    readonly List<string> errors = [];

    protected GameTest()
    {
        App.App.Reset();
        Log.Written += Listen;
        Folder.Data = new(data);
        SoundSystem.Main.DecodesAtOnce = true;
        Scenes.Register("Test", _ => { });
        App.App.Start(LocalSettings.Load(Folder.Content), "Test");
        PlayerDataStore.loginBonusPopupShown = true; // otherwise it would cover the hub
        Run();
    }

    public virtual void Dispose()
    {
        Log.Written -= Listen;
        App.App.Reset();
        (Folder.Content, Folder.Data) = before;
        Directory.Delete(data, recursive: true);
        GC.SuppressFinalize(this);
        Assert.Empty(errors);
    }

    /// <summary>
    /// Checks how many errors the game has logged since the start or the last check. Errors that a test doesn't expect make it
    /// fail.
    /// </summary>
    protected void ExpectErrors(int count)
    {
        Assert.Equal(count, errors.Count);
        errors.Clear();
    }

    /// <summary>Runs frames of 1/60 s, drawn like those of a window.</summary>
    protected void Run(double seconds = 1 / 60.0)
    {
        for (var frames = Math.Max(1, (int)Math.Round(seconds * 60)); frames > 0; frames--)
        {
            Loop.Step(1 / 60.0);
            Loop.Draw(list);
            Loop.EndFrame();
        }
    }

    /// <summary>Replaces a shipped sound.</summary>
    protected void Replace(string name, double seconds, Func<int, double> wave)
    {
        AudioTest.Save(TestContent(), name, seconds, wave);
    }

    /// <summary>Adds a file to the shipped content, or replaces one.</summary>
    protected void Write(string file, string text) => TestContent().Write(file, System.Text.Encoding.UTF8.GetBytes(text));

    Folder TestContent() => Folder.Content = new($"{data}/content") { Fallbacks = () => [before.Content] };

    /// <summary>Opens a scene and waits until its objects have started.</summary>
    protected void Open(string scene)
    {
        Scenes.Load(scene);
        Run();
        Run();
    }

    /// <summary>Opens the result screen as if the current song had just been played.</summary>
    protected void OpenResult(RunResult result = RunResult.WIN, int topPercent = 0)
    {
        var level = LevelController.ins;
        DataTransaction.Instance = DataTransaction.Instance with
        {
            gameResult = result,
            matchRecorder = new()
            {
                perfectCount = 50, accuracy = 96, topPercent = topPercent,
                songId = level.GetCurrentSong()!.id, gameMode = level.gameMode, isWin = result == RunResult.WIN,
            },
        };
        Open(SceneNames.SCENE_GAME_RESULT);
    }

    /// <summary>Builds a stage into the scene.</summary>
    protected static MapData OpenStage(StageRecord? record = null)
    {
        var stage = StageBuilder.Build(record ?? new());
        stage.Node.SetParent(Scenes.Root);
        return stage;
    }

    /// <summary>Returns the visible button with this name.</summary>
    protected static Node Button(string name) => Scenes.FindAll<Button>().First(button => button.Node.Name == name).Node;

    /// <summary>Adds an empty node to the scene.</summary>
    protected static Node NewNode(string name = "test") => new(name, Scenes.Root);

    protected void Tap(Vector2 point)
    {
        Input.ReportTouch(1, point, TouchPhase.Began, Clock.Seconds);
        Run();
        Input.ReportTouch(1, point, TouchPhase.Ended, Clock.Seconds);
        Run();
    }

    /// <summary>Taps the middle of a control.</summary>
    protected void Tap(Node control) => Tap(MiddleOf(control));

    /// <summary>Presses several controls, and releases them in the same frame in the given order.</summary>
    protected void TapTogether(params Node[] controls)
    {
        var positions = Array.ConvertAll(controls, MiddleOf);
        foreach (var phase in (TouchPhase[])[TouchPhase.Began, TouchPhase.Ended])
        {
            for (var finger = 0; finger < positions.Length; finger++)
                Input.ReportTouch(finger, positions[finger], phase, Clock.Seconds);
            Run();
        }
    }

    /// <summary>Presses a key while a finger is on a control.</summary>
    protected void TapWith(Key key, Node control)
    {
        var point = MiddleOf(control);
        Input.ReportTouch(1, point, TouchPhase.Began, Clock.Seconds);
        Run();
        Press(key);
        Input.ReportTouch(1, point, TouchPhase.Ended, Clock.Seconds);
        Run();
    }

    protected static Vector2 MiddleOf(Node control)
    {
        var area = control.MakeArea();
        return control.ToWorld(new((area.Left + area.Right) / 2, (area.Bottom + area.Top) / 2));
    }

    protected void Press(Key key)
    {
        Input.ReportKey(key, true, Clock.Seconds);
        Run();
        Input.ReportKey(key, false, Clock.Seconds);
        Run();
    }

    void Listen(LogLevel level, string line)
    {
        if (level == LogLevel.Error) errors.Add(line);
    }
}
