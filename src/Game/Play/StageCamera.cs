using System.Collections;
using System.Globalization;
using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>
/// Films the stage: centres the current singer, zooms and shakes. To pan, it moves the stage rather than the camera. Belongs on
/// the parent node of the stage.
/// </summary>
public sealed class StageCamera : Component
{
    const float FocusSeconds = 0.5f, StartZoom = 1.4f, StartZoomBeats = 2.5f;

    readonly Tween[] shakes = new Tween[6];
    Tween move, zoom, mapZoom;
    float defaultMapCameraSize, defaultMapScale;
    double lastFocusChangeTime = double.NegativeInfinity, focusedAt = double.NegativeInfinity;
    float chosenZoom = 1;
    bool isZoomedIn, isZoomingOut, isFocusLocked;
    Node? focusObject;
    float focusObjectTime = -1, focusObjectElapsed;
    Vector2 focusOrigin, focusObjectOrigin;

    /// <summary>The camera that draws lanes and notes.</summary>
    public required Camera mainCamera { get; init; }

    /// <summary>The camera that draws the stage.</summary>
    public required Camera mapCamera { get; init; }

    public required MapData mapData { get; init; }

    /// <summary>Whether the camera neither follows the singers nor starts with a close-up.</summary>
    public bool IsStill { get; set; }

    /// <summary>Seconds since a character was last centred.</summary>
    public double SecondsSinceFocus => GameTime.SceneTime - focusedAt;

    /// <summary>The character that was centred last.</summary>
    public Character? focusedCharacter { get; private set; }

    /// <summary>Stores the current sizes as the defaults for zooming.</summary>
    public void SetUpCameras() => (defaultMapCameraSize, defaultMapScale) = (mapCamera.Size, mapData.Node.LocalScale.X);

    protected override void OnCreate() => SetUpCameras();

    protected override void OnLateFrame()
    {
        if (focusObject is not null && !move.IsRunning) FollowObject();
        mapData.Backdrop.UpdateParallax(Node.LocalPosition, defaultMapCameraSize / mapCamera.Size);
    }

    // Focus

    /// <summary>Centres the singer of a note at the hit line, at most once in the given number of seconds.</summary>
    public void CheckFocusCharacterChange(Note note, float minSeconds)
    {
        var singers = mapData.SingersOf(note);
        if (singers.Count == 0 || singers[0] == focusedCharacter) return;
        // Until the opponent sings, the whole stage stays in view
        if (focusedCharacter is null && note.Side == Side.Player && !mapData.IsCompanionNote(note)) return;
        if (GameTime.SceneTime - lastFocusChangeTime <= minSeconds) return;
        lastFocusChangeTime = GameTime.SceneTime;
        FocusCharacter(singers[0]);
    }

    /// <summary>Centres a character, or more precisely its side that faces its partner; null centres the whole stage.</summary>
    public void FocusCharacter(Character? character)
    {
        if (focusObject is not null || IsStill) return;
        if (!character.Exists() || isFocusLocked || isZoomingOut)
        {
            MoveStage(new(0, Node.LocalPosition.Y));
            return;
        }
        focusedCharacter = character;
        focusedAt = GameTime.SceneTime;
        var other = PartnerOf(character);
        var looksLeft = other.Exists() && character.GetCenterPosition().X > other.GetCenterPosition().X;
        var point = looksLeft ? character.GetLeftPosition() : character.GetRightPosition();
        var anchor = character.focusCameraTranform.OrNull()?.Position;
        var stage = Node.Position;
        var height = anchor is { Y: not 0 } at ? stage.Y - at.Y : 0;
        MoveStage(new(stage.X - (anchor ?? point).X, height));
    }

    Character? PartnerOf(Character character)
    {
        if (character == mapData.myPlayer) return mapData.opPlayer;
        return character == mapData.opPlayer ? mapData.myPlayer : null;
    }

    public void LockFocusCharacter()
    {
        isFocusLocked = true;
        FocusCharacter(null);
    }

    public void UnlockFocusCharacter() => isFocusLocked = false;

    /// <summary>Centres an object of the stage and follows it. Until its time is over, characters aren't centred.</summary>
    public void FocusObject(Node target)
    {
        focusObject = target;
        focusObjectElapsed = 0;
        MoveStage(Node.Position - target.Position, TakeOrigin);
    }

    /// <summary>Sets for how many seconds an object stays centred; −1 for no limit.</summary>
    public void SetTimeCameraFocusObject(float seconds) => focusObjectTime = seconds;

    void TakeOrigin()
    {
        if (focusObject is not null) (focusOrigin, focusObjectOrigin) = (Node.Position, PositionOf(focusObject));
    }

    /// <summary>The position of an object on the stage, whatever its parent. Shaking the stage doesn't change it.</summary>
    Vector2 PositionOf(Node thing) => mapData.Node.ToLocal(thing.Position) * mapData.Node.LocalScale;

    void FollowObject()
    {
        if (focusObject.Exists() && (focusObjectTime == -1 || focusObjectElapsed < focusObjectTime))
        {
            // Before the song, time passes. During the count-in after a pause it stands still, as for everything on the stage
            var isResuming = GameController.THIS is { isPreparing: true, CurrentRun: { } run } && run.Now > run.Start;
            if (!isResuming) focusObjectElapsed += GameTime.Delta;
            Node.Position = ClampToStage(focusOrigin - (PositionOf(focusObject) - focusObjectOrigin) * Node.LocalScale.X);
            return;
        }
        focusObject = null;
        focusObjectTime = -1;
        MoveStage(Vector2.Zero);
    }

    void MoveStage(Vector2 to, Action? arrived = null)
    {
        move.Stop();
        move = Tweens.Move(Node, ClampToStage(to), FocusSeconds);
        if (arrived is not null) move.Then(arrived);
    }

    // Keeps the edges of the stage out of view.
    Vector2 ClampToStage(Vector2 position)
    {
        var room = Math.Max(0, mapData.Backdrop.HalfWidth - defaultMapCameraSize * Screen.Width / Screen.Height);
        return position with { X = Math.Clamp(position.X, -room, room) };
    }

    // Zoom

    /// <summary>Zooms the stage to a multiple of its usual size.</summary>
    public void SetCameraZoom(float zoom, float duration)
    {
        if (zoom == 0) return;
        this.zoom.Stop();
        if (ZoomTo(defaultMapCameraSize / zoom, duration)) chosenZoom = zoom;
    }

    /// <summary>Zooms in by a fraction of the visible height, then back.</summary>
    public void AddCameraZoom(float amount, float duration, float timeBack)
    {
        zoom.Stop();
        if (ZoomTo(defaultMapCameraSize * (1 - amount), duration)) zoom.Then(() => ZoomTo(defaultMapCameraSize, timeBack));
    }

    /// <summary>Scales the stage itself by 1 + zoom. A negative result divides its size instead: −3 halves it.</summary>
    public void SetMapZoom(float zoom, float duration)
    {
        mapZoom.Stop();
        var scale = zoom + 1;
        mapZoom = Tweens.Scale(mapData.Node, scale >= 0 ? scale * defaultMapScale : -defaultMapScale / scale, duration);
    }

    /// <summary>Zooms the camera of the play field until it shows this half height, in world units; 0 changes nothing.</summary>
    public void SetMainCamZoom46(float size, float duration)
    {
        Tweens.Stop(mainCamera);
        if (size > 0) Tweens.Start(mainCamera, Camera.SizeChannel, new(size, 0, 0, 0), duration);
    }

    /// <summary>Aligns the play field's camera with a marker, whose vertical scale is half the visible height.</summary>
    public void SetMainCamZoom46(Node marker, float duration)
    {
        SetMainCamZoom46(marker.LocalScale.Y, duration);
        Tweens.Move(mainCamera.Node, marker.LocalPosition, duration);
        Tweens.Rotate(mainCamera.Node, marker.LocalRotation, duration);
    }

    /// <summary>Starts with a close-up of the stage, before it is first seen.</summary>
    public void StartZoomedIn()
    {
        if (IsStill) return;
        zoom.Stop();
        mapCamera.Size = defaultMapCameraSize / chosenZoom / StartZoom;
        isZoomedIn = true;
    }

    /// <summary>Zooms out of the opening close-up as the count-in starts.</summary>
    public IEnumerator ZoomOut(int bpm)
    {
        if (!isZoomedIn || bpm <= 0) yield break;
        isZoomedIn = false;
        isZoomingOut = true;
        var seconds = StartZoomBeats * 60 / bpm;
        SetCameraZoom(chosenZoom, seconds);
        yield return Wait.For(seconds);
        isZoomingOut = false;
    }

    bool ZoomTo(float size, float seconds)
    {
        if (size > 0) zoom = Tweens.Start(mapCamera, Camera.SizeChannel, new(size, 0, 0, 0), seconds);
        return size > 0;
    }

    // Shakes. Each is given as "seconds,strength", for the stage and for the play field

    public void ScreenShakePosition(string map, string field) => ScreenShake(map, field, position: true);

    public void ScreenShakeRotation(string map, string field) => ScreenShake(map, field, rotation: true);

    public void ScreenShakeScale(string map, string field) => ScreenShake(map, field, scale: true);

    public void ScreenShake(string map, string field, bool position = false, bool rotation = false, bool scale = false)
    {
        Shake(mapData.Node, map, 0);
        Shake(mainCamera.Node, field, 3);

        void Shake(Node target, string text, int first)
        {
            var (seconds, strength) = ReadShake(text);
            if (seconds <= 0 || strength == 0) return;
            if (position) Begin(target, Channel.Position, strength, seconds, ref shakes[first]);
            if (rotation) Begin(target, Channel.Rotation, strength * 90, seconds, ref shakes[first + 1]);
            if (scale) Begin(target, Channel.Scale, strength, seconds, ref shakes[first + 2]);
        }

        static void Begin(Node target, Channel channel, float strength, float seconds, ref Tween shake)
        {
            shake.Stop(complete: true);
            shake = Tweens.Shake(target, channel, new(strength), seconds);
        }
    }

    static (float Seconds, float Strength) ReadShake(string text)
    {
        var pieces = text.Split(',');
        return (Number(0), Number(1));

        float Number(int at)
        {
            if (at >= pieces.Length) return 0;
            return float.TryParse(pieces[at], NumberStyles.Any, CultureInfo.InvariantCulture, out var number) ? number : 0;
        }
    }
}
