using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Rules.Ads;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;

namespace Hitline.Game.Play;

/// <summary>
/// Places the lanes and the hit line, and decides which touches reach the run. This base class is for upright screens. With
/// rising notes, everything on the water is turned upside down: the hit line lies as far below the water's edge as it usually
/// lies above the bottom of the screen.
/// </summary>
public class Layout : RunPiece
{
    /// <summary>World height up to which presses count, unless the targets reach higher.</summary>
    const float MaxPressHeight = 0;
    const float MinKeyDistance = 0.59f, KeysHeight = -4.59f;

    readonly Field[] fields = new Field[2];
    readonly List<Node> preventTouchDown = [];
    float chosenLine;

    public bool HasRisingNotes { get; init; }

    /// <summary>World height of the hit line; of the lower one if there are two.</summary>
    public float HitLineY { get; private set; }

    /// <summary>World height of the water's edge. The area above belongs to the singers.</summary>
    public virtual float WaterLine => Metrics.WaterLine;

    /// <summary>1 if the notes of a side come from above, −1 if they come from below.</summary>
    public int ApproachSign(Side side) => HasRisingNotes ? -MirrorSign(side) : MirrorSign(side);

    /// <summary>−1 if the lanes of a side lie in the upper half of the screen, mirrored; otherwise 1.</summary>
    public virtual int MirrorSign(Side side) => 1;

    /// <summary>Whether a side is drawn upside down, for a player who sits across the screen.</summary>
    public virtual bool IsUpsideDown(Side side) => false;

    public float HitLineYOf(Side side) => HitLineY * MirrorSign(side);

    /// <summary>Distance of a point below the water's edge, where notes light up.</summary>
    public virtual float DepthBelowWater(Vector2 at) => WaterLine - at.Y;

    /// <summary>World height of the key caps.</summary>
    public float KeysY => Fit(HasRisingNotes ? Flip(KeysHeight) : KeysHeight);

    /// <summary>Whether there is room for the key caps. A hit line near the edge leaves none.</summary>
    public bool ShowsKeys => Math.Abs(HitLineY - KeysY) > MinKeyDistance;

    /// <summary>Whether to show the stage's lower corners. They would cover the outer targets of a low hit line.</summary>
    public bool ShowsCorners => HasRisingNotes || ShowsKeys;

    /// <summary>Where the judgement words of a side appear: just above the water's edge, where notes are still unlit.</summary>
    public virtual Vector2 JudgementPosition(Side side) => new(0, WaterLine + 0.1f);

    /// <summary>
    /// World units by which the judgement words move up while the stage shows texts there. Negative to go below these texts;
    /// positive to go above them where keys and targets lie below.
    /// </summary>
    public virtual float JudgementShift => HasRisingNotes ? 2.5f : -0.8f;

    /// <summary>The keys that press the lanes of a side; null if no player controls it.</summary>
    public virtual LaneKeys? KeysOf(Side side) => side == Side.Player ? LaneKeys.All : null;

    /// <summary>Whether a banner may stay below the lanes during a song, if the settings allow banners at all.</summary>
    public virtual bool HasRoomForBanner => true;

    /// <summary>The sides that have lanes of their own. With only one, the opponent's notes come on the player's lanes.</summary>
    public virtual IReadOnlyList<Side> Sides => [Side.Player];

    public Field FieldOf(Side side) => fields[(int)side];

    /// <summary>The position of a note that is this far from the hit line, in world units.</summary>
    public virtual Vector2 PositionOf(Side side, int lane, float distance) =>
        new(FieldOf(side).LaneX[lane], HitLineYOf(side) + ApproachSign(side) * distance);

    public void Begin()
    {
        Arrange();
        SetKeysEnabled(true);
    }

    /// <summary>Turns lane keys on or off.</summary>
    public void SetKeysEnabled(bool press) => Input.KeyPosition = press ? PositionOf : null;

    Vector2? PositionOf(Key key)
    {
        for (var side = Side.Player; side <= Side.Opponent; side++)
            if (KeysOf(side)?.LaneOf(key) is { } lane) return Camera.Main?.WorldToScreen(KeyPosition(side, lane));
        return null;
    }

    /// <summary>The point that a lane key presses.</summary>
    protected virtual Vector2 KeyPosition(Side side, int lane) => PositionOf(side, lane, 0);

    public void End() => SetKeysEnabled(false);

    /// <summary>Moves the hit line after a change of its setting or of the banner. The timing of notes stays the same.</summary>
    public virtual void UpdateTapAreaPosition(float duration)
    {
        if (chosenLine != ChosenLine) Rearrange(duration);
    }

    /// <summary>Arranges the lanes again and moves their pictures there.</summary>
    protected void Rearrange(float duration)
    {
        Arrange();
        foreach (var side in (Side[])[Side.Player, Side.Opponent]) Controller.CurrentRun.Lanes.SetField(side, FieldOf(side));
        Controller.LaneFeedback?.MoveTapArea(duration);
    }

    void Arrange()
    {
        chosenLine = ChosenLine;
        HitLineY = Fit(HeightOf(chosenLine));
        foreach (var side in (Side[])[Side.Player, Side.Opponent]) fields[(int)side] = NewField(side, chosenLine);
    }

    /// <summary>Converts the chosen height, which is meant for falling notes on an upright screen, to this layout.</summary>
    protected virtual float HeightOf(float chosen) => HasRisingNotes ? Flip(chosen) : chosen;

    float Flip(float height) => WaterLine - Metrics.HalfHeight - height;

    /// <summary>Converts a height on the water of an upright screen to this one, whose water may be less deep.</summary>
    protected float Fit(float height) => WaterLine - (WaterLine - height) * Depth;

    float Depth => (WaterLine - View.Field.Bottom) / (WaterLine + Metrics.HalfHeight);

    protected virtual Field NewField(Side side, float chosen) => Field.Portrait(chosen);

    /// <summary>Finds the side of a touch, its position across the lanes, and whether a press there counts.</summary>
    protected virtual (Side Side, float X, bool Presses) ResolveTouch(Vector2 at) =>
        (Side.Player, at.X, at.Y <= Math.Max(MaxPressHeight, HitLineY + GameConfig.DEFAULT_BOX_SIZE / 2));

    /// <summary>Passes a touch on to the run, with its time. Presses on controls and panels are ignored.</summary>
    public virtual void HandleTouch(in Touch touch)
    {
        if (Camera.Main is not { } camera) return;
        var phase = PhaseOf(touch.Phase);
        var isPress = phase == LaneTouchPhase.Down;
        if (isPress && !touch.IsKey && (IsCovered(touch.Position) || IsPrevented(touch.Position))) return;
        var (side, x, presses) = ResolveTouch(camera.ScreenToWorld(touch.Position));
        if (isPress && presses && !Controller.IsOver && Controller.gameState != GameState.PAUSE)
            Controller.LaneFeedback?.ShowPress(side, x);
        Controller.Clock.Handle(new(0, touch.Id, phase, side, x, presses), SoundSystem.Main.HeardTime - touch.Time);
    }

    // While a song plays, presses on the banner below the lanes still count for the notes.
    bool IsCovered(Vector2 point) => (!Controller.isPlaying || point.Y >= Canvas.BottomInset) && UIInput.IsCovered(point);

    /// <summary>Keeps presses on an object of the stage from reaching the notes behind it while the object is visible.</summary>
    public void PushObjectPreventTouchDown(Node node)
    {
        if (!preventTouchDown.Contains(node)) preventTouchDown.Add(node);
    }

    public void RemoveObjectPreventTouchDown(Node node) => preventTouchDown.Remove(node);

    bool IsPrevented(Vector2 onScreen)
    {
        foreach (var node in preventTouchDown)
            if (node is { IsDestroyed: false, IsActive: true } && HitTest(node, onScreen)) return true;
        return false;
    }

    /// <summary>Whether an object covers a point of the screen, as seen by the camera that draws it.</summary>
    public bool HitTest(Node node, Vector2 onScreen)
    {
        var point = CameraOf(node)?.ScreenToWorld(onScreen) ?? onScreen;
        return node.MakeArea().Contains(point);
    }

    // Objects on a canvas are drawn without a camera.
    Camera? CameraOf(Node node)
    {
        if (node.FindAbove<Canvas>() is not null) return null;
        return node.Layer == Layers.Map ? Controller.mapCamera : Controller.mainCamera;
    }

    /// <summary>The height of the hit line that the player has chosen, raised if a banner would cover it.</summary>
    float ChosenLine
    {
        get
        {
            var chosen = SettingController.TapAreaPosition;
            if (HasRisingNotes || AdsManager.BannerHeight == 0) return chosen;
            var banner = View.Field.Bottom + AdsManager.BannerHeight * 2 * View.Field.HalfHeight / Screen.Height;
            if (Screen.Landscape)
            {
                var room = WaterLine - banner - GameConfig.LANDSCAPE_LINE_POS_Y_OFFSET;
                return Math.Max(chosen, WaterLine - room / Depth);
            }
            return SettingController.TapAreaPositionSetting == 0 ? banner + GameConfig.LINE_POS_Y_OFFSET_LOW : chosen;
        }
    }

    /// <summary>Converts the phase of a touch. A mouse that moves without a pressed button counts as a lifted finger.</summary>
    protected static LaneTouchPhase PhaseOf(TouchPhase phase) => phase switch
    {
        TouchPhase.Began => LaneTouchPhase.Down,
        TouchPhase.Moved => LaneTouchPhase.Moved,
        _ => LaneTouchPhase.Up,
    };
}
