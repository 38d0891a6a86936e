using System.Collections;
using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Rules.Characters;
using Hitline.Rules.Play;

namespace Hitline.Game.Modes;

/// <summary>A plate on the counter, with a cover, a singer or a dish on it.</summary>
sealed class DiskView : Component, ITickable
{
    const int Order = Layers.WaterOrder + 100;

    /// <summary>Order of the singer on a plate.</summary>
    public const int GuestOrder = Order + 100;

    const float Scale = 0.86f, High = 2.2f, Arc = 160 / Metrics.PixelsPerUnit;
    const float FallSeconds = 0.3f, LiftSeconds = 0.45f, EatSeconds = 0.5f;
    const int BeatsBetweenRattles = 6;

    /// <summary>Positions of the plates in screen pixels.</summary>
    static readonly (float X, float Y)[] positions = [(520, 786), (750, 786), (966, 786)];
    static readonly string[] covers = ["cover-bell", "cover-leaf", "cover-hat"];

    int number, beats;
    Node diskUp = null!;
    SpriteView sprFood = null!;

    public Disk Disk { get; private set; } = null!;

    /// <summary>Where a singer stands on the plate.</summary>
    public Vector2 SingerPosition => Node.LocalPosition;

    public static (float X, float Y) PixelsOf(int number) => positions[number % positions.Length];

    public static DiskView Build(Node scene, Disk disk, int number)
    {
        var (x, y) = PixelsOf(number);
        var at = new Vector2((x - 540) / Metrics.PixelsPerUnit, Metrics.HeightAt(y));
        var node = new Node($"plate {number + 1}", scene) { LocalPosition = at };
        Picture("plate", "plate", Order);
        var cover = Picture("cover", covers[number % covers.Length], Order + 400).Node;
        var dish = Picture("dish", "", Order + 300);
        return node.Add(new DiskView { Disk = disk, number = number, diskUp = cover, sprFood = dish });

        SpriteView Picture(string name, string sprite, int order)
        {
            var part = new Node(name, node) { Layer = Layers.Map, LocalScale = new(Scale), Active = name == "plate" };
            return part.Add(new SpriteView { Sprite = sprite.Length > 0 ? Atlas.Get("food")[sprite] : null, Order = order });
        }
    }

    /// <summary>Rattles the cover from time to time, as a singer is waiting under it.</summary>
    public void Tick(int bpm)
    {
        beats++;
        if (beats % BeatsBetweenRattles == 2 * number && diskUp.Active) Tweens.Shake(diskUp, Channel.Rotation, new(7), 0.4f);
    }

    /// <summary>Puts the cover on the plate at once.</summary>
    public void Close()
    {
        Tweens.Stop(diskUp);
        diskUp.Active = true;
        sprFood.Node.Active = false;
        diskUp.LocalPosition = Vector2.Zero;
        diskUp.LocalRotation = 0;
    }

    /// <summary>Lets the cover fall on the plate.</summary>
    public IEnumerator CloseTask()
    {
        Close();
        Tweens.Move(diskUp, Vector2.Zero, FallSeconds).From(new Vector2(0, High)).With(Ease.InQuad);
        yield return Wait.For(FallSeconds);
        AudioManager2.Instance.PlaySFX("blop");
    }

    /// <summary>Lifts the cover off the plate.</summary>
    public IEnumerator OpenTask()
    {
        AudioManager2.Instance.PlaySFX("confirmMenu");
        Tweens.Stop(diskUp);
        Tweens.Rotate(diskUp, 50, LiftSeconds);
        Tweens.Move(diskUp, new(0.8f, 2 * High), LiftSeconds).With(Ease.InQuad);
        yield return Wait.For(LiftSeconds);
        diskUp.Active = false;
    }

    public void ShowFood()
    {
        sprFood.Sprite = Atlas.Get("food")[Disk.food!.drawing];
        sprFood.Node.Active = true;
        sprFood.Node.LocalPosition = Vector2.Zero;
        Tweens.Scale(sprFood.Node, Scale, 0.35f).From(new Vector2(0.1f)).With(Ease.OutBack);
        AudioManager2.Instance.PlaySFX("star-catch-1");
    }

    /// <summary>Moves the dish in an arc to the singer's mouth.</summary>
    public IEnumerator EatTask(Vector2 mouth)
    {
        var to = Node.ToLocal(mouth);
        Tweens.Number(sprFood.Node, 0, 1, EatSeconds, (dish, progress) =>
        {
            var height = 4 * Arc * progress * (1 - progress);
            dish.LocalPosition = to * progress + new Vector2(0, height);
        }).With(Ease.Linear);
        Tweens.Scale(sprFood.Node, 0.4f * Scale, EatSeconds).With(Ease.InQuad);
        yield return Wait.For(EatSeconds);
        sprFood.Node.Active = false;
    }
}
