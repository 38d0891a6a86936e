using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Characters;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;

namespace Hitline.Game.Modes;

/// <summary>Shows the sight on the hit line, the gun below that points at it, and the shots between them.</summary>
public sealed class GunController : Component
{
    const float ShotSeconds = 0.1f, SightGrowth = 0.25f, Recoil = 0.16f, BelowLine = 2.2f, Length = 1.1f, Gap = 0.17f;

    /// <summary>Speed of the sight in autoplay, as a fraction of the remaining distance per second.</summary>
    const float AutoAimSpeed = 24;

    const int Order = DrawOrders.Splashes - 100;

    static readonly Vector2 foot = new(0, -BelowLine);

    readonly GunRecord? record = GunsConfig.Load().Current;
    readonly SoundSource shotSound = new();
    Sound? sound;
    GunInput gun = null!;
    Node sight = null!, model = null!;
    SpriteView[] shots = [];
    float sinceShot = ShotSeconds;
    int held;

    public required GameController game { get; init; }

    /// <summary>Attaches everything to the hit line, whose targets are hidden.</summary>
    protected override void OnCreate()
    {
        gun = (GunInput)game.CurrentRun.Input;
        game.RunEventRaised += OnRunEvent;
        var targets = game.LaneFeedback!.TapArea;
        targets.HideTargets();
        var line = targets.Node;
        var art = Atlas.Get("shooting");
        sight = new Node("sight", line);
        sight.Add(new SpriteView { Sprite = art["sight"], Order = Order });
        model = new Node("gun", line);
        if (record is not null)
        {
            sound = Resources.Find<Sound>("Audio/" + record.sound);
            model.Add(new SpriteView { Sprite = art[record.drawing], Order = Order + 2 });
            shots = new SpriteView[record.shots];
            for (var i = 0; i < shots.Length; i++)
                shots[i] = new Node("shot", line).Add(new SpriteView { Sprite = art[record.shot], Order = Order + 1 });
        }
        Aim();
    }

    void OnRunEvent(RunEvent runEvent)
    {
        if (runEvent.Side != Side.Player || runEvent.Note is not { } note) return;
        if (runEvent.Type == RunEventType.Hit)
        {
            if (note.IsLong) held++;
            Shoot();
        }
        else if (runEvent.Type == RunEventType.HoldEnded) held--;
    }

    void Shoot()
    {
        sinceShot = 0;
        if (sound is null || !SettingController.IsGunSFXOn) return;
        shotSound.Stop(); // the shots of a held note must not overlap
        shotSound.Volume = SettingController.SfxVolume;
        shotSound.PlayOneShot(sound);
    }

    protected override void OnFrame()
    {
        sight.Active = model.Active = !game.IsOver; // hidden on the screens after the run
        sinceShot += GameTime.Delta;
        if (held > 0 && game.isPlaying && sinceShot >= ShotSeconds) Shoot(); // repeats while a note is held
        Aim();
    }

    void Aim()
    {
        var x = gun.SightX;
        if (gun.IsAutoPlayed(Side.Player))
        {
            x = sight.LocalPosition.X;
            if (sinceShot >= ShotSeconds) x = float.Lerp(x, NextX, Math.Min(1, AutoAimSpeed * GameTime.Delta));
        }
        var done = Math.Min(1, sinceShot / ShotSeconds);
        var direction = Vector2.Normalize(new Vector2(x, 0) - foot);
        var kick = MathF.Sin(MathF.PI * done);
        var angle = float.RadiansToDegrees(MathF.Atan2(-direction.X, direction.Y));
        sight.LocalPosition = new(x, 0);
        sight.LocalScale = new(1 + SightGrowth * kick);
        model.LocalPosition = foot - direction * Recoil * kick;
        model.LocalRotation = angle;

        var muzzle = foot + direction * Length;
        var across = new Vector2(direction.Y, -direction.X);
        for (var i = 0; i < shots.Length; i++)
        {
            var offset = (i - (shots.Length - 1) / 2f) * Gap * done + record!.arc * kick;
            shots[i].Node.Active = done < 1;
            shots[i].Node.LocalPosition = Vector2.Lerp(muzzle, new(x, 0), done) + across * offset;
            shots[i].Node.LocalRotation = angle;
        }
    }

    /// <summary>The position of the next note, or of the one that is held.</summary>
    float NextX
    {
        get
        {
            var lanes = game.CurrentRun.Lanes;
            var x = sight.LocalPosition.X;
            var first = double.PositiveInfinity;
            for (var i = 0; i < lanes.InPlay.Count; i++)
            {
                var note = lanes.InPlay[i];
                if (note.Start >= first) continue;
                if (note is not { Side: Side.Player, State: NoteState.Held or NoteState.Coming, IsTrap: false }) continue;
                first = note.Start;
                x = lanes[Side.Player].LaneX[note.Lane];
            }
            return x;
        }
    }
}
