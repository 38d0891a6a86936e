using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;

namespace Hitline.Game.Modes;

/// <summary>Draws the road up to its horizon, the platforms, and the ball with the effects of its landings.</summary>
sealed class StoneHopView : Visual
{
    const int Strips = 18;
    const float RoadEdge = 5, BorderWidth = 0.2f, BarDepth = 0.5f;
    const float DrumWidth = 2.1f, BallWidth = 1.8f, FullSizeAt = StoneHopCamera.Horizon - 7;
    const double DipSeconds = 0.14, FlatSeconds = 0.08, DotSeconds = 0.015, BlinkSeconds = 0.35, Blinks = 3, RingSeconds = 0.7;
    const float RingWidth = 7, FallSpeed = 30;

    static readonly string[] drums = ["drum-left", "drum-down", "drum-up", "drum-right"];

    readonly Sprite[] drum = [.. drums.Select(name => Atlas.Get("hopping")[name])];
    readonly Sprite plainDrum = Picture("drum-middle"), ball = Picture("ball"), shadow = Picture("shadow");
    readonly Sprite ring = Picture("ring"), arrows = Picture("moving"), dot = Atlas.Get("run")["dot"];
    readonly Sprite star = Theme.Picture("icon-star-on"), leaf = Picture("ornament-leaf"), lantern = Picture("ornament-lantern");
    readonly StoneHopTheme theme = new();
    readonly (float X, double Age)[] rings = new (float, double)[4];
    readonly (double Time, float X, float Height)[] trail = new (double, float, float)[12];
    int nextRing, nextDot, stars;
    double sinceMiss = double.PositiveInfinity, sinceFall = -1;

    public required Run CurrentRun { get; init; }
    /// <summary>The look of the notes, which are painted on the platforms.</summary>
    public required NoteSkin Skin { get; init; }

    /// <summary>Seconds between two bars across the road, which are one beat apart.</summary>
    public required float Beat { get; init; }

    /// <summary>Raised when the ball lands on a platform with a star.</summary>
    public event Action? StarTaken;

    StoneHopCourse Road => (StoneHopCourse)CurrentRun.Course;
    bool IsBlinking => sinceMiss < Blinks * BlinkSeconds;

    static Sprite Picture(string name) => Atlas.Get("hopping")[name];

    public void Show(in RunEvent runEvent)
    {
        if (runEvent.Type == RunEventType.Died) sinceFall = 0;
        if (runEvent.Side != Side.Player) return;
        // Never more than three flashes a second
        if (runEvent.Type == RunEventType.Missed) sinceMiss = IsBlinking ? sinceMiss % BlinkSeconds : 0;
        if (runEvent.Type != RunEventType.Hit) return;
        rings[nextRing] = ((float)Road.BallX, 0);
        nextRing = (nextRing + 1) % rings.Length;
        if (HasStar(Road.At)) Listeners.Raise(ref StarTaken, this);
    }

    protected override void OnCreate()
    {
        theme.Change(atOnce: true);
        for (var i = 0; i < rings.Length; i++) rings[i].Age = RingSeconds;
    }

    protected override void OnLateFrame()
    {
        var delta = GameTime.Delta;
        for (var i = 0; i < rings.Length; i++) rings[i].Age += delta;
        sinceMiss += delta;
        var newest = trail[(nextDot + trail.Length - 1) % trail.Length];
        if (Road.Platforms.Count > 0 && Math.Abs(CurrentRun.Now - newest.Time) > DotSeconds) AddTrailDot();
        if (!CurrentRun.IsLost) sinceFall = -1;
        else if (sinceFall >= 0) sinceFall += delta;
        theme.Advance();
        var reached = SongStars.CountReached(CurrentRun);
        if (reached > stars) theme.Change();
        stars = reached;
    }

    void AddTrailDot()
    {
        trail[nextDot] = (CurrentRun.Now, (float)Road.BallX, (float)Road.BallHeight);
        nextDot = (nextDot + 1) % trail.Length;
    }

    protected override void Paint(DrawList list, in Matrix3x2 matrix)
    {
        PaintGround(list, matrix);
        if (Road.Platforms.Count == 0) return;
        PaintBars(list, matrix);
        if (IsBlinking && SettingController.isFlashLightEnable) PaintBlink(list, matrix);
        PaintPlatforms(list, matrix);
        PaintBall(list, matrix);
    }

    // Road

    void PaintGround(DrawList list, in Matrix3x2 matrix)
    {
        var horizon = StoneHopCamera.Project(0, 0, StoneHopCamera.Horizon).Y;
        var side = 2 * RoadEdge;
        var ground = DrawList.Pack(theme.Shade(0.2f));
        list.Add(matrix, new(-side, -side), new(-side, horizon), new(side, horizon), new(side, -side), ground);
        var dark = DrawList.Pack(theme.Shade(0.34f));
        var light = DrawList.Pack(theme.Shade(0.46f));
        var brass = DrawList.Pack(Theme.Brass);
        var far = StoneHopCamera.Horizon;
        for (var i = 1; i <= Strips; i++)
        {
            // On the screen, each strip is a little longer than the one behind it
            var depth = 1 - (float)i / Strips;
            var near = StoneHopCamera.Nearest + (StoneHopCamera.Horizon - StoneHopCamera.Nearest) * depth * depth;
            for (var x = -RoadEdge; x < RoadEdge; x += Platform.LaneWidth)
                AddQuad(list, matrix, x, x + Platform.LaneWidth, near, far, x is -3 or 1 ? light : dark);
            for (var soft = 2; soft >= 0; soft--) // a hard slanted edge would look like stairs
            {
                var beyond = soft * 0.03f;
                var color = soft == 0 ? brass : DrawList.Pack(Theme.Brass.Fade(0.4f));
                AddQuad(list, matrix, -RoadEdge - BorderWidth - beyond, -RoadEdge + beyond, near, far, color);
                AddQuad(list, matrix, RoadEdge - beyond, RoadEdge + BorderWidth + beyond, near, far, color);
            }
            far = near;
        }
    }

    // The bars pass the ball on the beat
    void PaintBars(DrawList list, in Matrix3x2 matrix)
    {
        var spacing = Beat * Road.Speed;
        if (!(spacing > 1)) return;
        var color = DrawList.Pack(theme.Shade(0.7f));
        var passed = (float)(CurrentRun.Now * Road.Speed % spacing);
        for (var on = -passed - spacing; on < StoneHopCamera.Horizon - BarDepth; on += spacing)
            if (on > StoneHopCamera.Nearest) AddQuad(list, matrix, -RoadEdge, RoadEdge, on, on + BarDepth, color);
    }

    void PaintBlink(DrawList list, in Matrix3x2 matrix)
    {
        var phase = sinceMiss % BlinkSeconds / BlinkSeconds * 2;
        var strength = (float)(phase < 1 ? phase : 2 - phase);
        AddQuad(list, matrix, -RoadEdge, RoadEdge, -0.9f, 0.9f, DrawList.Pack(Theme.Coral.Fade(strength)));
    }

    static void AddQuad(DrawList list, in Matrix3x2 matrix, float left, float right, float near, float far, uint rgba) =>
        list.Add(
            matrix,
            StoneHopCamera.Project(left, 0, near),
            StoneHopCamera.Project(left, 0, far),
            StoneHopCamera.Project(right, 0, far),
            StoneHopCamera.Project(right, 0, near),
            rgba);

    // Platforms and ball

    void PaintPlatforms(DrawList list, in Matrix3x2 matrix)
    {
        var platforms = Road.Platforms;
        var last = Road.At;
        while (last + 1 < platforms.Count && DistanceTo(platforms[last + 1]) < StoneHopCamera.Horizon) last++;
        for (var i = last; i >= 0 && DistanceTo(platforms[i]) > StoneHopCamera.Nearest; i--) PaintPlatform(list, matrix, i);
    }

    float DistanceTo(Platform platform) => (float)((platform.Time - CurrentRun.Now) * Road.Speed);

    void PaintPlatform(DrawList list, in Matrix3x2 matrix, int number)
    {
        var platform = Road.Platforms[number];
        var on = DistanceTo(platform);
        var since = CurrentRun.Now - platform.Time;
        var x = (float)platform.XAt(Math.Min(CurrentRun.Now, platform.Time)); // a moving platform stops under the ball
        // Platforms grow at the horizon and dip when the ball lands
        var grown = Math.Min(1, (StoneHopCamera.Horizon - on) / (StoneHopCamera.Horizon - FullSizeAt));
        var size = grown * StoneHopCamera.Scale(on);
        var note = platform.Note;
        var isHit = note is { State: NoteState.Played };
        var dip = isHit && since < DipSeconds ? (float)Math.Sin(since / DipSeconds * Math.PI) : 0;
        var at = StoneHopCamera.Project(x, -0.25f * dip, on);
        var picture = note is null ? plainDrum : drum[note.Lane];
        AddSprite(list, matrix, picture, at, DrumWidth * size, 1 - 0.2f * dip, Color.White);
        if (platform.IsMoving) AddSprite(list, matrix, arrows, at, 1.2f * size, 1, Color.White);
        else if (note is not null)
        {
            var skin = Skin.Lanes[note.Lane];
            AddSprite(list, matrix, skin.Head, at, 0.75f * size, 0.6f, skin.Tint);
        }
        if (note is null || isHit || OrnamentOf(number) is not { } ornament) return;
        var over = StoneHopCamera.Project(x, 1, on);
        if (ornament == star) AddSprite(list, matrix, star, over, 1.25f * size, 1, Theme.Deep);
        AddSprite(list, matrix, ornament, over, 0.9f * size, 1, ornament == star ? Theme.Brass : Color.White);
    }

    /// <summary>Returns the ornament of a platform; null for most of them.</summary>
    Sprite? OrnamentOf(int number)
    {
        if (HasStar(number)) return star;
        return (number * 7 % 24) switch { 5 => leaf, 11 => lantern, _ => null };
    }

    static bool HasStar(int number) => number * 7 % 24 == 0;

    void PaintBall(DrawList list, in Matrix3x2 matrix)
    {
        var x = (float)Road.BallX;
        var height = (float)Road.BallHeight;
        var size = StoneHopCamera.Scale(0);
        foreach (var (from, age) in rings)
        {
            if (age >= RingSeconds) continue;
            var progress = Ease.OutQuad.At((float)(age / RingSeconds));
            var color = Color.Lerp(Theme.Cream, theme.Color, progress).Fade(1 - progress);
            AddSprite(list, matrix, ring, StoneHopCamera.Project(from, 0, 0), RingWidth * progress * size, 1, color);
        }
        foreach (var (time, left, up) in trail)
        {
            var on = (float)((time - CurrentRun.Now) * Road.Speed);
            if (on >= 0 || on <= StoneHopCamera.Nearest) continue;
            var at = StoneHopCamera.Project(left, up + BallWidth / 2, on);
            var color = Theme.Cream.Fade(1 - on / StoneHopCamera.Nearest);
            AddSprite(list, matrix, dot, at, 0.2f * StoneHopCamera.Scale(on), 1, color);
        }
        if (sinceFall >= 0) height -= (float)(FallSpeed * sinceFall * sinceFall);
        else
        {
            var width = BallWidth * size * (1 - 0.1f * height);
            AddSprite(list, matrix, shadow, StoneHopCamera.Project(x, 0, 0), width, 1, Color.White.Fade(0.8f));
        }
        var flat = FlatnessOfBall();
        var wide = 1 + flat * 0.6f;
        var middle = StoneHopCamera.Project(x, height, 0);
        AddSprite(list, matrix, ball, middle, BallWidth * size * wide, (1 - flat) / wide, Color.White);
    }

    // The ball is stretched in flight and flattened on the ground
    float FlatnessOfBall()
    {
        var since = CurrentRun.Now - Road.Platforms[Road.At].Time;
        if (since == 0) return 0;
        if (since < FlatSeconds) return 0.2f * (float)Math.Cos(since / FlatSeconds * Math.PI / 2);
        return -0.08f * (float)Math.Abs(Math.Cos(Math.PI * Road.HopProgress));
    }

    /// <summary>Draws a sprite that always faces the player.</summary>
    /// <param name="tall">Vertical stretch; 1 keeps the sprite's shape.</param>
    static void AddSprite(DrawList list, in Matrix3x2 matrix, Sprite sprite, Vector2 at, float width, float tall, Color color)
    {
        var size = new Vector2(width, width * tall * sprite.Size.Y / sprite.Size.X);
        var low = at - size * sprite.Pivot;
        list.Add(sprite, matrix, low.X, low.Y, low.X + size.X, low.Y + size.Y, DrawList.Pack(color));
    }
}
