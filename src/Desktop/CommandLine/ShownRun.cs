using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Ads;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Desktop.CommandLine;

/// <summary>Plays the chosen run in its scene, with the presses that the switches name, and records it at its end.</summary>
sealed class ShownRun
{
    readonly GameController game;
    readonly string? record;
    readonly List<(double Time, int Lane)> wrongPresses = [];

    ShownRun(GameController game, Switches switches)
    {
        (this.game, record) = (game, switches.Record);
        var run = game.CurrentRun;
        if (switches.Taps == "auto") run.Apply(new Effect(Buff.AutoPlay));
        else if (switches.Taps is not null || switches.Headless) // a headless run has no other player
        {
            var replay = new TouchReplay(ChosenRun.ReadTaps(switches.Taps, game.Layout.FieldOf(Side.Player)));
            game.ReadingTouches += until => replay.Advance(run, until);
        }
        game.StageAnimations.IsSkipped = (switches.Taps ?? record) is not null; // nobody is there to read the dialogue
        game.RunEventRaised += Watch;
        game.Finished += Finish;
    }

    /// <exception cref="FormatException">A song, a chart or a list of presses can't be played.</exception>
    public static string Prepare(Switches switches)
    {
        ChosenRun.Choose(switches, isSeen: true);
        // Reports mistakes in the files before the window opens
        _ = ChosenRun.ReadTaps(switches.Taps, Field.Portrait(0));
        if (switches.Record is { } record) File.Create(record).Dispose();
        GameController.RunCreated += game => _ = new ShownRun(game, switches);
        if (switches.Scene is null) AdsManager.Init(); // usually done by the home screen, which is skipped here
        return LevelController.GetSceneGameName();
    }

    void Watch(RunEvent runEvent)
    {
        if (runEvent.Type == RunEventType.WrongTap) wrongPresses.Add((runEvent.Time, runEvent.Lane));
        if (runEvent.Type == RunEventType.Died && record is not null) game.gameOver(); // nobody is there to accept a revival
    }

    void Finish()
    {
        if (record is null) return;
        HeadlessRun.Record(record, game.CurrentRun, wrongPresses, game.PowerUps);
        Loop.Quit();
    }
}
