using Hitline.Engine;
using Hitline.Rules.Stages;

namespace Hitline.Game.Stages;

/// <summary>Leaves a trail of fading copies of its sprite.</summary>
sealed class EchoFX : Component
{
    readonly GameObjectPool pool = new();
    float timeSinceSpawn;

    public required EchoRecord record { get; init; }

    protected override void OnFrame()
    {
        timeSinceSpawn += GameTime.Delta;
        if (timeSinceSpawn <= record.timeBtwSpawns) return;
        timeSinceSpawn = 0;
        if (Node.Get<SpriteView>() is { } subject) SpawnEcho(subject);
    }

    void SpawnEcho(SpriteView subject)
    {
        var echo = pool.Get(grow: true) ?? FirstEcho(subject);
        echo.Position = Node.Position;
        echo.LocalScale = Node.LocalScale;
        echo.LocalRotation = Node.LocalRotation;
        var picture = echo.Get<SpriteView>()!;
        picture.Sprite = subject.Sprite;
        picture.Size = subject.Size;
        picture.Color = record.colorChange;
        echo.Get<Echo>()!.Fade(picture, record.timeExist);
    }

    // Copies only the sprite, as other components of the object would act twice
    Node FirstEcho(SpriteView subject)
    {
        var echo = new Node("echo", Node.Parent) { Layer = Node.Layer };
        echo.Add(new SpriteView { Order = subject.Order - 1 });
        echo.Add(new Echo { pool = pool });
        pool.AddInUse(echo);
        return echo;
    }
}

/// <summary>A copy of the sprite in the trail.</summary>
sealed class Echo : PoolItem
{
    Action? faded;

    public void Fade(SpriteView picture, float seconds) => Tweens.Fade(picture, 0, seconds).Then(faded ??= Return);

    void Return() => pool!.Release(Node, active: false);
}
