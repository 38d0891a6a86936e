using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Hud;
using Hitline.Game.Play;
using Hitline.Game.Songs;
using Hitline.Game.Stages;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Game.Modes;

/// <summary>Two players on one screen, each with a singer and half of the play field.</summary>
static class TwoPlayers
{
    public static readonly PlayMode Mode = new(GameMode.TwoRumbler)
    {
        Button = new("Two players", "two-players", "TwoRumbler", RemoteFeature.TWO_RUMBLER_MODE)
        {
            Teaser = "2 Player vs offline in single screen.",
        },
        Screen = screen =>
        {
            TwoRumblerSongUIDetail? choice = null;
            // The choice of characters also decides who sings which part
            FreePlayController.Build(screen, "Two players", GameMode.TwoRumbler, new()
            {
                BeforePlay = (song, start) => choice!.Show(song, start),
                Switches = () => [],
            });
            choice = TwoRumblerSongUIDetail.Build(screen);
        },
        Hud = TwoPlayerHud.Build,
        Pieces = () => new() { Layout = new SplitScreenLayout(), Ending = new TwoPlayersEnding(), Script = new ScriptedStage() },
    };
}

/// <summary>
/// Player 1 has the lower half, in which notes fall. Player 2 has the upper half, which is mirrored. A touch in it means that
/// player 2 sits on the other side of the screen, so the half is turned around. A key press turns it back.
/// </summary>
sealed class SplitScreenLayout : Layout
{
    static readonly float[] turnedLaneX = [.. Field.PortraitLaneX.Reverse()];

    static LevelController Level => LevelController.ins;
    static Side Upper => Level.isSelectPlayer1 ? Side.Opponent : Side.Player;

    public override float WaterLine => 0;
    public override IReadOnlyList<Side> Sides { get; } = [Side.Opponent, Side.Player];

    /// <summary>A banner would cover the keys of one player.</summary>
    public override bool HasRoomForBanner => false;

    public override LaneKeys KeysOf(Side side) => side == Upper ? LaneKeys.Arrows : LaneKeys.Letters;
    public override int MirrorSign(Side side) => side == Upper ? -1 : 1;
    public override bool IsUpsideDown(Side side) => side == Upper && Level.isUpperHalfTurned;

    /// <summary>Combo and timing are below the word, and must not be hidden by the bar.</summary>
    public override Vector2 JudgementPosition(Side side)
    {
        if (IsUpsideDown(side)) return new(0, 1.1f);
        return new(0, side == Upper ? 1.4f : -1.1f);
    }

    /// <summary>Notes light up as soon as they come out from under the bar between the halves.</summary>
    public override float DepthBelowWater(Vector2 at) => float.PositiveInfinity;

    protected override float HeightOf(float chosen) => Field.HalfLineY;

    protected override Field NewField(Side side, float chosen) =>
        Field.OfHalf(HitLineY) with { LaneX = IsUpsideDown(side) ? turnedLaneX : Field.PortraitLaneX };

    protected override (Side Side, float X, bool Presses) ResolveTouch(Vector2 at)
    {
        var lower = Upper == Side.Player ? Side.Opponent : Side.Player;
        return (at.Y >= 0 ? Upper : lower, at.X, true);
    }

    public override void HandleTouch(in Touch touch)
    {
        // Must come first, as the finger was aimed at what was visible before the half is turned
        base.HandleTouch(touch);
        if (touch.Phase != TouchPhase.Began || touch.IsMouse || touch.IsKey != Level.isUpperHalfTurned) return;
        if (Camera.Main is not { } camera || camera.ScreenToWorld(touch.Position).Y < 0) return;
        if (!touch.IsKey && UIInput.IsCovered(touch.Position)) return;
        Level.isUpperHalfTurned = !touch.IsKey;
        Rearrange(0);
    }
}
