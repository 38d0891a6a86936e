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
/// Where lanes and hit line stand, and which touches reach the run. This one is upright. Where notes rise, everything on
/// the water is turned upside down: the hit line lies as far below its edge as it otherwise does above the foot of the screen.
/// </summary>
public class Layout : RunPiece
{
    /// <summary>Presses count up to this height of the world, or to the targets' upper edge.</summary>
    const float HighestPress = 0;
    const float KeyRoom = 0.59f, KeysHeight = -4.59f;

    readonly Field[] fields = new Field[2];
    readonly List<Node> preventTouchDown = [];
    float chosenLine;

    /// <summary>Notes come from below.</summary>
    public bool Rises { get; init; }

    /// <summary>World height of the hit line, or of the lower one.</summary>
    public float LineY { get; private set; }

    /// <summary>World height of the water's edge: above it the stage belongs to the singers.</summary>
    public virtual float WaterLine => Measures.WaterLine;

    /// <summary>1 where notes come from above, -1 from below.</summary>
    public int ComingTo(Side side) => Rises ? -MirrorOf(side) : MirrorOf(side);

    /// <summary>-1 where the lanes of a side lie in the upper half of the screen, as in a mirror.</summary>
    public virtual int MirrorOf(Side side) => 1;

    /// <summary>Whoever plays a side sits at the upper edge, and sees the screen upside down.</summary>
    public virtual bool IsTurned(Side side) => false;

    public float LineOf(Side side) => LineY * MirrorOf(side);

    /// <summary>How far a place lies below the edge of the water. Notes light up there.</summary>
    public virtual float DepthOf(Vector2 at) => WaterLine - at.Y;

    /// <summary>World height at which the names of the keys stand.</summary>
    public float KeysY => Fit(Rises ? Turned(KeysHeight) : KeysHeight);

    /// <summary>A hit line near the edge leaves no room for them.</summary>
    public bool ShowsKeys => Math.Abs(LineY - KeysY) > KeyRoom;

    /// <summary>What the stage has in the lower corners is seen. Where there is no room for the keys, it would hide the outer targets.</summary>
    public bool ShowsCorners => Rises || ShowsKeys;

    /// <summary>Where the judgement words of a side appear: before the deck, where no note is lit yet.</summary>
    public virtual Vector2 WordsOf(Side side) => new(0, WaterLine + 0.1f);

    /// <summary>How far up they go for what the stage says there: below it, or above all of it where keys and targets lie below.</summary>
    public virtual float WordsMakeWay => Rises ? 2.5f : -0.8f;

    /// <summary>The keys that press the lanes of a side; none when nobody plays them.</summary>
    public virtual LaneKeys? KeysOf(Side side) => side == Side.Player ? LaneKeys.All : null;

    /// <summary>A banner may stay below the lanes while a song plays, if the settings allow it at all.</summary>
    public virtual bool HasRoomForBanner => true;

    /// <summary>The sides that have lanes of their own; the other one's notes come on the player's.</summary>
    public virtual IReadOnlyList<Side> Sides => [Side.Player];

    public Field FieldOf(Side side) => fields[(int)side];

    /// <summary>Where a note stands that has so far to go to the hit line.</summary>
    public virtual Vector2 PlaceOf(Side side, int lane, float distance) => new(FieldOf(side).LaneX[lane], LineOf(side) + ComingTo(side) * distance);

    public void Begin()
    {
        Arrange();
        TakeKeys(true);
    }

    /// <summary>Whether keys press the lanes.</summary>
    public void TakeKeys(bool press) => Controls.KeyPlace = press ? PlaceOf : null;

    Vector2? PlaceOf(Key key)
    {
        for (var side = Side.Player; side <= Side.Opponent; side++)
            if (KeysOf(side)?.LaneOf(key) is { } lane) return Camera.Main?.WorldToScreen(KeyPlace(side, lane));
        return null;
    }

    /// <summary>Where a key presses.</summary>
    protected virtual Vector2 KeyPlace(Side side, int lane) => PlaceOf(side, lane, 0);

    public void End() => TakeKeys(false);

    /// <summary>The player has chosen another height for the hit line, or banners have come: notes keep their times.</summary>
    public virtual void UpdateTapAreaPosition(float duration)
    {
        if (chosenLine != ChosenLine) Rearrange(duration);
    }

    /// <summary>Lanes have other places now, and their pictures go there.</summary>
    protected void Rearrange(float duration)
    {
        Arrange();
        foreach (var side in (Side[])[Side.Player, Side.Opponent]) Controller.CurrentRun.Lanes.SetField(side, FieldOf(side));
        Controller.Feedback.MoveTapArea(duration);
    }

    void Arrange()
    {
        chosenLine = ChosenLine;
        LineY = Fit(HeightOf(chosenLine));
        foreach (var side in (Side[])[Side.Player, Side.Opponent]) fields[(int)side] = NewField(side, chosenLine);
    }

    /// <summary>Height of a hit line that the player wants this high with falling notes, on an upright screen.</summary>
    protected virtual float HeightOf(float chosen) => Rises ? Turned(chosen) : chosen;

    float Turned(float height) => WaterLine - Measures.HalfHeight - height;

    /// <summary>Where a height on the water of an upright screen lies on this one, whose water is less deep if it is wide.</summary>
    protected float Fit(float height) => WaterLine - (WaterLine - height) * Depth;

    float Depth => (WaterLine - View.Field.Bottom) / (WaterLine + Measures.HalfHeight);

    protected virtual Field NewField(Side side, float chosen) => Field.Portrait(chosen);

    /// <summary>Whose lanes a touch is for, where across them, and whether a press there counts.</summary>
    protected virtual (Side Side, float X, bool Presses) Understand(Vector2 at) =>
        (Side.Player, at.X, at.Y <= Math.Max(HighestPress, LineY + GameConfig.DEFAULT_BOX_SIZE / 2));

    /// <summary>Gives the run a touch with its own time. What lands on a control or a panel is not for the notes.</summary>
    public virtual void Read(in Touch touch)
    {
        if (Camera.Main is not { } camera) return;
        var (phase, at) = (PhaseOf(touch.Phase), camera.ScreenToWorld(touch.Position));
        if (phase == LaneTouchPhase.Down && !touch.IsKey && (IsCovered(touch.Position) || IsPrevented(touch.Position))) return;
        var (side, x, presses) = Understand(at);
        if (phase == LaneTouchPhase.Down && presses && !Controller.IsOver && Controller.gameState != GameState.PAUSE) Controller.Feedback.Press(side, x);
        Controller.Clock.Handle(new(0, touch.Id, phase, side, x, presses), SoundSystem.Main.Moment - touch.Time);
    }

    // A press that lands a little below the line, on the banner, is for a note all the same.
    bool IsCovered(Vector2 onScreen) => (!Controller.isPlaying || onScreen.Y >= Canvas.Foot) && Fingers.IsCovered(onScreen);

    /// <summary>Presses on a thing of the stage are not for the notes behind it, for as long as it is seen.</summary>
    public void PushObjectPreventTouchDown(Node thing)
    {
        if (!preventTouchDown.Contains(thing)) preventTouchDown.Add(thing);
    }

    public void RemoveObjectPreventTouchDown(Node thing) => preventTouchDown.Remove(thing);

    bool IsPrevented(Vector2 onScreen)
    {
        foreach (var thing in preventTouchDown)
            if (thing is { IsDestroyed: false, IsActive: true } && IsOn(thing, onScreen)) return true;
        return false;
    }

    /// <summary>Whether a thing is seen at a point of the screen, through the camera that films it.</summary>
    public bool IsOn(Node thing, Vector2 onScreen)
    {
        var camera = thing.FindAbove<Canvas>() is not null ? null : thing.Layer == Layers.Map ? Controller.mapCamera : Controller.mainCamera;
        return thing.MakeArea().Contains(camera?.ScreenToWorld(onScreen) ?? onScreen);
    }

    /// <summary>Where the player wants it. A low one makes way for the banner, on a wide screen any that would touch it.</summary>
    float ChosenLine
    {
        get
        {
            var chosen = SettingController.TapAreaPosition;
            if (Rises || AdsManager.BannerHeight == 0) return chosen;
            var banner = View.Field.Bottom + AdsManager.BannerHeight * 2 * View.Field.HalfHeight / Screen.Height;
            if (Screen.Landscape) return Math.Max(chosen, WaterLine - (WaterLine - banner - GameConfig.LANDSCAPE_LINE_POS_Y_OFFSET) / Depth);
            return SettingController.TapAreaPositionSetting == 0 ? banner + GameConfig.LINE_POS_Y_OFFSET_LOW : chosen;
        }
    }

    /// <summary>A mouse that moves without being pressed is a finger that is up, and somewhere.</summary>
    protected static LaneTouchPhase PhaseOf(TouchPhase phase) => phase switch
    {
        TouchPhase.Began => LaneTouchPhase.Down,
        TouchPhase.Moved => LaneTouchPhase.Moved,
        _ => LaneTouchPhase.Up,
    };
}
