using System.Collections;
using System.Globalization;
using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>
/// Films the stage: puts whoever sings into the middle, zooms and shakes. To look at something the stage moves, not the
/// camera. Sits on the object that carries the stage.
/// </summary>
public sealed class StageCamera : Component
{
    const float FocusSeconds = 0.5f, StartZoom = 1.4f, StartZoomBeats = 2.5f;

    readonly Motion[] shakes = new Motion[6];
    Motion move, zoom, mapZoom;
    float defaultMapCameraSize, defaultMapScale;
    double lastFocusChangeTime = double.NegativeInfinity, focusedAt = double.NegativeInfinity;
    float chosenZoom = 1;
    bool isNear, isOpening, isFocusLocked;
    Node? focusObject;
    float focusObjectTime = -1, focusObjectElapsed;
    Vector2 focusOrigin, focusObjectOrigin;

    /// <summary>Draws lanes and notes.</summary>
    public required Camera mainCamera { get; init; }

    /// <summary>Draws the stage.</summary>
    public required Camera mapCamera { get; init; }

    public required MapData mapData { get; init; }

    /// <summary>Neither follows who sings nor comes nearer.</summary>
    public bool IsStill { get; set; }

    /// <summary>Seconds since anybody was put into the middle.</summary>
    public double SinceFocus => GameTime.InScene - focusedAt;

    /// <summary>Who was put into the middle last.</summary>
    public Character? focusedCharacter { get; private set; }

    /// <summary>Takes the present sizes as those to which all returns.</summary>
    public void SetUpCameras() => (defaultMapCameraSize, defaultMapScale) = (mapCamera.Size, mapData.Node.LocalScale.X);

    protected override void OnCreate() => SetUpCameras();

    protected override void OnLateFrame()
    {
        if (focusObject is not null && !move.IsRunning) FollowObject();
        mapData.Backdrop.Look(Node.LocalPosition, defaultMapCameraSize / mapCamera.Size);
    }

    // Who is in the middle

    /// <summary>A note has reached the hit line: its singer comes into the middle, if the last change was some time ago.</summary>
    public void CheckFocusCharacterChange(Note note, float leastSeconds)
    {
        var singers = mapData.SingersOf(note);
        if (singers.Count == 0 || singers[0] == focusedCharacter) return;
        if (focusedCharacter is null && note.Side == Side.Player && !mapData.IsCompanions(note)) return; // until the opponent sings, all are in view
        if (GameTime.InScene - lastFocusChangeTime <= leastSeconds) return;
        lastFocusChangeTime = GameTime.InScene;
        FocusCharacter(singers[0]);
    }

    /// <summary>Moves the stage until a character, or rather the side on which its partner stands, is in the middle; none for the whole stage.</summary>
    public void FocusCharacter(Character? character)
    {
        if (focusObject is not null || IsStill) return;
        if (!character.Exists() || isFocusLocked || isOpening)
        {
            MoveStage(new(0, Node.LocalPosition.Y));
            return;
        }
        (focusedCharacter, focusedAt) = (character, GameTime.InScene);
        var other = character == mapData.myPlayer ? mapData.opPlayer : character == mapData.opPlayer ? mapData.myPlayer : null;
        var looksLeft = other.Exists() && character.GetCenterPosition().X > other.GetCenterPosition().X;
        var point = looksLeft ? character.GetLeftPosition() : character.GetRightPosition();
        var anchor = character.focusCameraTranform.OrNone()?.Position;
        var stage = Node.Position;
        MoveStage(new(stage.X - (anchor ?? point).X, anchor is { Y: not 0 } at ? stage.Y - at.Y : 0));
    }

    public void LockFocusCharacter()
    {
        isFocusLocked = true;
        FocusCharacter(null);
    }

    public void UnlockFocusCharacter() => isFocusLocked = false;

    /// <summary>Brings an object of the stage into the middle and keeps it there while it moves. Characters wait until its time is over.</summary>
    public void FocusObject(Node target)
    {
        (focusObject, focusObjectElapsed) = (target, 0);
        MoveStage(Node.Position - target.Position, TakeOrigin);
    }

    /// <summary>Seconds for which an object stays in the middle; −1 for good.</summary>
    public void SetTimeCameraFocusObject(float seconds) => focusObjectTime = seconds;

    void TakeOrigin()
    {
        if (focusObject is not null) (focusOrigin, focusObjectOrigin) = (Node.Position, PlaceOf(focusObject));
    }

    /// <summary>Where an object stands on the stage, whatever holds it; while the stage trembles, the object trembles with it.</summary>
    Vector2 PlaceOf(Node thing) => mapData.Node.ToLocal(thing.Position) * mapData.Node.LocalScale;

    void FollowObject()
    {
        if (focusObject.Exists() && (focusObjectTime == -1 || focusObjectElapsed < focusObjectTime))
        {
            // After a pause it waits for the song, like what moves there
            if (GameController.THIS is not { isPreparing: true }) focusObjectElapsed += GameTime.Delta;
            Node.Position = Inside(focusOrigin - (PlaceOf(focusObject) - focusObjectOrigin) * Node.LocalScale.X);
            return;
        }
        (focusObject, focusObjectTime) = (null, -1);
        MoveStage(Vector2.Zero);
    }

    void MoveStage(Vector2 to, Action? arrived = null)
    {
        move.Stop();
        move = Tweens.Move(Node, Inside(to), FocusSeconds);
        if (arrived is not null) move.Then(arrived);
    }

    // The end of the stage stays out of sight.
    Vector2 Inside(Vector2 place)
    {
        var room = Math.Max(0, mapData.Backdrop.HalfWidth - defaultMapCameraSize * Screen.Width / Screen.Height);
        return place with { X = Math.Clamp(place.X, -room, room) };
    }

    // Zoom

    /// <summary>Shows the stage so many times as large; 1 is the usual size.</summary>
    public void SetCameraZoom(float zoom, float duration)
    {
        if (zoom == 0) return;
        this.zoom.Stop();
        if (ZoomTo(defaultMapCameraSize / zoom, duration)) chosenZoom = zoom;
    }

    /// <summary>Comes nearer by a share of the visible height, and goes back.</summary>
    public void AddCameraZoom(float amount, float duration, float timeBack)
    {
        zoom.Stop();
        if (ZoomTo(defaultMapCameraSize * (1 - amount), duration)) zoom.Then(() => ZoomTo(defaultMapCameraSize, timeBack));
    }

    /// <summary>Makes the stage itself larger by a share; shares below −1 make it smaller.</summary>
    public void SetMapZoom(float zoom, float duration)
    {
        mapZoom.Stop();
        var scale = zoom + 1;
        mapZoom = Tweens.Scale(mapData.Node, scale >= 0 ? scale * defaultMapScale : -defaultMapScale / scale, duration);
    }

    /// <summary>Half of the height that the camera of the play field shows.</summary>
    public void SetMainCamZoom46(float size, float duration)
    {
        Tweens.Stop(mainCamera);
        if (size > 0) Tweens.Start(mainCamera, Camera.SizeChannel, new(size, 0, 0, 0), duration);
    }

    /// <summary>Takes the camera of the play field to the place and the turn of a thing; its size is half of the height to show.</summary>
    public void SetMainCamZoom46(Node marker, float duration)
    {
        SetMainCamZoom46(marker.LocalScale.Y, duration);
        Tweens.Move(mainCamera.Node, marker.LocalPosition, duration);
        Tweens.Rotate(mainCamera.Node, marker.LocalRotation, duration);
    }

    /// <summary>Shows the stage from nearer than it wants to be seen, before it is seen for the first time.</summary>
    public void StandNear()
    {
        if (IsStill) return;
        zoom.Stop();
        mapCamera.Size = defaultMapCameraSize / chosenZoom / StartZoom;
        isNear = true;
    }

    /// <summary>Who stands near goes back with the music.</summary>
    public IEnumerator StepBack(int bpm)
    {
        if (!isNear || bpm <= 0) yield break;
        (isNear, isOpening) = (false, true);
        var seconds = StartZoomBeats * 60 / bpm;
        SetCameraZoom(chosenZoom, seconds);
        yield return Wait.For(seconds);
        isOpening = false;
    }

    bool ZoomTo(float size, float seconds)
    {
        if (size > 0) zoom = Tweens.Start(mapCamera, Camera.SizeChannel, new(size, 0, 0, 0), seconds);
        return size > 0;
    }

    // Shakes: each is given as "seconds,strength" for the stage and for the play field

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

        static void Begin(Node target, Channel channel, float strength, float seconds, ref Motion shake)
        {
            shake.Stop(complete: true);
            shake = Tweens.Shake(target, channel, new(strength), seconds);
        }
    }

    static (float Seconds, float Strength) ReadShake(string text)
    {
        var pieces = text.Split(',');
        return (Number(0), Number(1));

        float Number(int at) =>
            at < pieces.Length && float.TryParse(pieces[at], NumberStyles.Any, CultureInfo.InvariantCulture, out var number) ? number : 0;
    }
}
