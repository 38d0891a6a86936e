using Hitline.Engine;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Game.Play;

/// <summary>Counts for two players, beside the run's controller, what the run tells.</summary>
public sealed class Referee : Component
{
    public RumblerMatchResult Match { get; private set; } = null!;

    protected override void OnCreate()
    {
        var game = Get<GameController>()!;
        var lanes = game.CurrentRun.Lanes;
        Match = new(lanes.CountNotes(Side.Player), lanes.CountNotes(Side.Opponent), LevelController.ins.isSelectPlayer1);
        game.Happened += told => Match.Record(told);
    }
}
