using System.Collections;
using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Rules.Characters;

namespace Hitline.Game.Modes;

/// <summary>
/// The hungry singer behind the counter, who wears a bib, eats the dishes, and sinks to the floor after a loss.
/// </summary>
public sealed class HungrySinger : Component
{
    const int Hops = 3, Bites = 3;
    /// <summary>Lanes of the poses that are used.</summary>
    public const int Down = 1, Up = 2;
    const float HopSeconds = 0.32f, HopHeight = 0.35f, BiteSeconds = 0.22f, SinkSeconds = 0.9f, BibScale = 0.68f;

    static readonly Vector2 chest = new(0.2f, 1), eyes = new(0.1f, 1.55f), mouth = new(0.68f, 1.2f), outside = new(-2.2f, 0);

    Character singer = null!;
    Node bib = null!;
    Vector2 seat;

    /// <summary>Prepares the stage of the cart: adds its posts and gives the singer a bib.</summary>
    public static HungrySinger AddTo(MapData stage)
    {
        AddPost(stage, -520);
        AddPost(stage, 520);
        MenuStage.AddCalmWater(stage);
        var singer = stage.myPlayer!;
        var bib = new Node("bib", singer.Node.Child("body"))
        {
            Layer = Layers.Map, LocalPosition = chest, LocalScale = new(BibScale),
        };
        bib.Add(new SpriteView { Sprite = Atlas.Get("food")["bib"], Order = Layers.PlayerOrder + 50 });
        return singer.Node.Add(new HungrySinger { singer = singer, bib = bib, seat = singer.Node.LocalPosition });
    }

    static void AddPost(MapData stage, float x)
    {
        var at = new Vector2(x / Metrics.PixelsPerUnit, Metrics.HeightAt(600));
        var post = new Node("post", stage.Node) { Layer = Layers.Map, LocalPosition = at };
        post.Add(new SpriteView
        {
            Sprite = Sprite.White,
            Size = new(40 / Metrics.PixelsPerUnit, 600 / Metrics.PixelsPerUnit),
            Color = Color.Hex("#4A2A33"),
            Order = Layers.BackdropOrder + 1,
        });
    }

    public Vector2 Mouth => Node.ToWorld(mouth);

    /// <summary>Lets the singer hop in behind the counter.</summary>
    public IEnumerator EnterTask()
    {
        Node.LocalPosition = seat + outside;
        for (var hop = 0; hop < Hops; hop++)
        {
            var from = seat + outside * (Hops - hop) / Hops;
            var to = seat + outside * (Hops - hop - 1) / Hops;
            Tweens.Number(Node, 0, 1, HopSeconds, (node, progress) =>
            {
                var height = 4 * HopHeight * progress * (1 - progress);
                node.LocalPosition = Vector2.Lerp(from, to, progress) + new Vector2(0, height);
            }).With(Ease.Linear);
            yield return Wait.For(HopSeconds);
            AudioManager2.Instance.PlaySFX("blip");
        }
    }

    /// <summary>Puts the singer on the seat and ties the bib on.</summary>
    public void Sit()
    {
        Tweens.Stop(Node);
        Tweens.Stop(bib);
        Node.LocalPosition = seat;
        bib.LocalPosition = chest;
    }

    public IEnumerator EatTask()
    {
        singer.Sing(Up);
        for (var bite = 0; bite < Bites; bite++)
        {
            AudioManager2.Instance.PlaySFX("eat");
            yield return Wait.For(BiteSeconds);
        }
    }

    /// <summary>Lets the singer slide down behind the counter, with the bib over the eyes.</summary>
    public IEnumerator SinkTask()
    {
        singer.Recover();
        singer.SingLongStart(Down);
        Tweens.Move(bib, eyes, SinkSeconds / 2);
        Tweens.Move(Node, seat - new Vector2(0, 0.5f), SinkSeconds);
        yield return Wait.For(2 * SinkSeconds);
    }
}
