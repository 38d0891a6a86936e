using System.Numerics;
using Hitline.Engine;
using Hitline.Rules.Ads;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Storage;
using Touch = Hitline.Engine.Touch;
using TouchPhase = Hitline.Rules.Play.TouchPhase;

namespace Hitline.Game.Play;

/// <summary>Where lanes and hit line stand, and which touches reach the run. This one is upright, notes fall.</summary>
public class Layout : RunPiece
{
    /// <summary>Presses count up to this height of the world.</summary>
    const float HighestPress = 0;

    Field field = Field.Portrait(ChosenLine);

    /// <summary>World height of the hit line.</summary>
    public float LineY { get; private set; } = ChosenLine;

    /// <summary>World height of the water's edge: above it the stage belongs to the singers.</summary>
    public float WaterLine => Measures.WaterLine;

    /// <summary>1 where notes come from above, -1 from below.</summary>
    public int Coming => 1;

    public Field FieldOf(Side side) => field;

    /// <summary>Where a note stands that has so far to go to the hit line.</summary>
    public Vector2 PlaceOf(Side side, int lane, float distance) => new(FieldOf(side).LaneX[lane], LineY + Coming * distance);

    public void Begin() =>
        Controls.KeyPlace = key => LaneKeys.LaneOf(key) is { } lane ? Camera.Main?.WorldToScreen(PlaceOf(Side.Player, lane, 0)) : null;

    public void End() => Controls.KeyPlace = null;

    /// <summary>The player has chosen another height for the hit line, or banners have come: notes keep their times.</summary>
    public void UpdateTapAreaPosition(float duration)
    {
        if (LineY == ChosenLine) return;
        LineY = ChosenLine;
        field = Field.Portrait(LineY);
        Controller.CurrentRun.Lanes.SetField(Side.Player, FieldOf(Side.Player));
        Controller.CurrentRun.Lanes.SetField(Side.Opponent, FieldOf(Side.Opponent));
        Controller.Feedback.MoveTapArea(duration);
    }

    /// <summary>Gives the run a touch with its own time. What lands on a control or a panel is not for the notes.</summary>
    public void Read(in Touch touch)
    {
        if (Camera.Main is not { } camera) return;
        var phase = PhaseOf(touch.Phase);
        if (phase == TouchPhase.Down && !touch.IsKey && Fingers.IsCovered(touch.Position)) return;
        var at = camera.ScreenToWorld(touch.Position);
        Controller.Clock.Handle(
            new(0, touch.Id, phase, Side.Player, at.X, Presses: at.Y <= HighestPress), SoundSystem.Main.Moment - touch.Time);
    }

    /// <summary>Where the player wants it; a low one makes way for the banner.</summary>
    static float ChosenLine => SettingController.TapAreaPositionSetting == 0 && AdsManager.BannerRatio > 0
        ? (AdsManager.BannerRatio * Screen.Width / Screen.Height * 2 - 1) * Measures.HalfHeight + GameConfig.LINE_POS_Y_OFFSET_LOW
        : SettingController.TapAreaPosition;

    /// <summary>A mouse that moves without being pressed is a finger that is up, and somewhere.</summary>
    static TouchPhase PhaseOf(Engine.TouchPhase phase) => phase switch
    {
        Engine.TouchPhase.Began => TouchPhase.Down,
        Engine.TouchPhase.Moved => TouchPhase.Moved,
        _ => TouchPhase.Up,
    };
}
