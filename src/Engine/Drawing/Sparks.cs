using System.Numerics;
using Hitline.Base;

namespace Hitline.Engine;

/// <summary>How a burst of particles looks. Where nothing else is said, a pair holds the limits of a random value.</summary>
public sealed record SparkStyle(Sprite Sprite)
{
    public int Count { get; init; } = 12;

    /// <summary>Lifetime of a particle, in seconds.</summary>
    public (float From, float To) Life { get; init; } = (0.3f, 0.5f);

    /// <summary>Initial speed away from the centre, in units per second.</summary>
    public (float From, float To) Speed { get; init; } = (2, 5);

    /// <summary>Direction of flight, in degrees counterclockwise from the right.</summary>
    public (float From, float To) Direction { get; init; } = (0, 360);

    /// <summary>Upward acceleration in units per second squared; below 0 the particles fall.</summary>
    public float Gravity { get; init; }

    /// <summary>Size at the start and at the end of a particle's life, as a fraction of the sprite's size.</summary>
    public (float From, float To) Size { get; init; } = (1, 0);

    /// <summary>Rotation in degrees per second.</summary>
    public (float From, float To) Spin { get; init; } = (0, 0);

    /// <summary>Seconds over which the particles appear; 0 for all at once.</summary>
    public float EmitSeconds { get; init; }

    /// <summary>Whether new particles keep appearing until the object is hidden.</summary>
    public bool Loops { get; init; }
}

/// <summary>Shows particles around an object. Playing them also plays those of the objects below it.</summary>
public sealed class Sparks(SparkStyle style) : Visual
{
    struct Spark
    {
        public Vector2 Position, Speed;
        public float Age, Life, Angle, Spin;
    }

    readonly Spark[] sparks = new Spark[style.Count];
    bool isPlaying;

    /// <summary>Whether the effect is mirrored vertically.</summary>
    public bool FlipY { get; set; }

    public bool IsPlaying => isPlaying;

    public void Play()
    {
        isPlaying = true;
        for (var i = 0; i < sparks.Length; i++) Begin(ref sparks[i], -style.EmitSeconds * i / sparks.Length);
        for (var i = 0; i < Node.Children.Count; i++)
            if (Node.Children[i].Get<Sparks>() is { } below) below.Play();
    }

    protected internal override void OnHide() => isPlaying = false;

    protected internal override void OnLateFrame()
    {
        if (!isPlaying) return;
        isPlaying = false;
        for (var i = 0; i < sparks.Length; i++)
        {
            ref var spark = ref sparks[i];
            spark.Age += GameTime.Delta;
            if (spark.Age >= spark.Life && style.Loops) Begin(ref spark, 0);
            if (spark.Age >= spark.Life) continue;
            isPlaying = true;
            if (spark.Age < 0) continue;
            spark.Speed.Y += style.Gravity * GameTime.Delta;
            spark.Position += spark.Speed * GameTime.Delta;
            spark.Angle += spark.Spin * GameTime.Delta;
        }
    }

    protected internal override void Paint(DrawList list, in Matrix3x2 matrix)
    {
        if (!isPlaying) return;
        var half = style.Sprite.Size / style.Sprite.PixelsPerUnit / 2;
        foreach (ref var spark in sparks.AsSpan())
        {
            if (spark.Age < 0 || spark.Age >= spark.Life) continue;
            var progress = spark.Age / spark.Life;
            var scale = style.Size.From + (style.Size.To - style.Size.From) * progress;
            var at = FlipY ? spark.Position with { Y = -spark.Position.Y } : spark.Position;
            var sparkMatrix = Matrix3x2.CreateScale(scale) * Matrix3x2.CreateRotation(spark.Angle)
                * Matrix3x2.CreateTranslation(at) * matrix;
            var rgba = DrawList.Pack(Color.Fade(Color.A * Math.Min(1, 2 - 2 * progress)));
            list.Add(style.Sprite, sparkMatrix, -half.X, -half.Y, half.X, half.Y, rgba);
        }
    }

    void Begin(ref Spark spark, float age)
    {
        var dice = Dice.Shared;
        var (sin, cos) = MathF.SinCos(Between(style.Direction) * (MathF.PI / 180));
        spark = new()
        {
            Age = age, Life = Between(style.Life), Speed = new Vector2(cos, sin) * Between(style.Speed),
            Angle = dice.Float(0, MathF.Tau), Spin = Between(style.Spin) * (MathF.PI / 180),
        };

        float Between((float From, float To) range) => dice.Float(range.From, range.To);
    }
}
