using System.Numerics;
using Hitline.Game.Characters;
using Hitline.Game.Hud;
using Hitline.Game.Play;
using Hitline.Game.Songs;
using Hitline.Game.Stages;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Game.Modes;

/// <summary>Free play on a wide screen, with falling or rising notes.</summary>
static class Landscape
{
    public static readonly PlayMode Mode = new(GameMode.FreePlayLandscape)
    {
        Button = new("Landscape", "landscape", "FreePlayLandscape", RemoteFeature.FREE_PLAY_LANDSCAPE_MODE),
        Screen = screen =>
        {
            SelectTapAreaControlMode? layouts = null;
            FreePlayController.Build(screen, "Landscape", GameMode.FreePlayLandscape, new()
            {
                BeforePlay = (song, start) => layouts!.Show(start, song.IsNoteUp),
            });
            layouts = SelectTapAreaControlMode.Build(screen);
        },
        Hud = WideHud.Build,
        Pieces = () => Pieces(rises: false),
    };

    public static readonly PlayMode Rising = new(GameMode.FreePlayNoteUpLandscape)
    {
        ScreenOwner = GameMode.FreePlayLandscape,
        Hud = WideHud.Build,
        Pieces = () => Pieces(rises: true),
    };

    static RunPieces Pieces(bool rises) => new()
    {
        Layout = new WideLayout(LevelController.ins.tapAreaControlMode) { HasRisingNotes = rises },
        Script = new ScriptedStage(),
    };
}

/// <summary>
/// Places both sides on one hit line, in one of three arrangements: side by side; the opponent between the player's lanes, which
/// are split between two thumbs; or the player's four lanes across the full width.
/// </summary>
sealed class WideLayout(int arrangement) : Layout
{
    const int TwoThumbs = 2, FullWidth = 3;
    const float LaneWidth = Field.PortraitLaneWidth;

    static readonly float[] left = [-5.45f, -4.05f, -2.65f, -1.25f], right = [1.25f, 2.65f, 4.05f, 5.45f];
    static readonly float[] edges = [-7, -5.6f, 5.6f, 7];

    readonly float quarter = View.Field.HalfHeight * Engine.Screen.Width / Engine.Screen.Height / 2;

    public override IReadOnlyList<Side> Sides { get; } = arrangement == FullWidth ? [Side.Player] : [Side.Opponent, Side.Player];

    public override Vector2 JudgementPosition(Side side)
    {
        var isInMiddle = arrangement is TwoThumbs or FullWidth;
        return base.JudgementPosition(side) with { X = isInMiddle ? 0 : (right[1] + right[2]) / 2 };
    }

    // Any higher, the words would cover the singer's face
    public override float JudgementShift => HasRisingNotes && JudgementPosition(Side.Player).X > 0 ? 1.35f : base.JudgementShift;

    public override bool HasRoomForBanner => arrangement switch
    {
        TwoThumbs => GameConfig.ENABLE_BANNER_IN_LANDSCAPE_CONTROL_2 > 0,
        FullWidth => GameConfig.ENABLE_BANNER_IN_LANDSCAPE_CONTROL_3 > 0,
        _ => false,
    };

    protected override Field NewField(Side side, float chosen) => base.NewField(side, chosen) with
    {
        LaneX = arrangement switch
        {
            FullWidth => [-1.5f * quarter, -0.5f * quarter, 0.5f * quarter, 1.5f * quarter],
            TwoThumbs => side == Side.Player ? edges : Field.PortraitLaneX,
            _ => side == Side.Player ? right : left,
        },
        LaneWidth = arrangement == FullWidth ? quarter : LaneWidth,
    };

    /// <summary>
    /// On the full width every press counts for the lane that it is in. Otherwise presses between lanes are ignored.
    /// </summary>
    protected override (Side Side, float X, bool Presses) ResolveTouch(Vector2 at)
    {
        var (side, x, presses) = base.ResolveTouch(at);
        var field = FieldOf(side);
        var lane = field.LaneX[field.LaneAt(x)];
        if (arrangement == FullWidth) return (side, lane, true);
        var isOnLane = Math.Abs(lane - x) <= LaneWidth / 2;
        return (side, x, presses && isOnLane);
    }
}
