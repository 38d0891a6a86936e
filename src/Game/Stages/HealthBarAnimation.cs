using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Stages;

namespace Hitline.Game.Stages;

/// <summary>A gauge: holds a clip at the point that matches the player's health.</summary>
sealed class HealthBarAnimation : Component
{
    /// <summary>Seconds after which half of a change is visible, as on the health bar; smallest loss that counts.</summary>
    const float HalfLifeSeconds = 0.12f, MinLoss = 0.0001f;

    float health = -1, lastValue = -1;

    public required GaugeRecord record { get; init; }
    public required GameController game { get; init; }

    protected override void OnFrame()
    {
        if (Node.Get<Animator>() is not { } animator) return;
        var now = game.CurrentRun.Health.Current / game.CurrentRun.Health.Max;
        health = health < 0 ? now : now + (health - now) * MathF.Pow(0.5f, GameTime.Delta / HalfLifeSeconds);
        var hasRisen = health > lastValue;
        var hasFallen = health - lastValue < -MinLoss;
        if (lastValue < 0 || (hasRisen && record.runWhenIncrease) || (hasFallen && record.runWhenDescrease)) lastValue = health;
        animator.Play(record.animationName, record.isReverse ? 1 - lastValue : lastValue);
        animator.Speed = 0;
    }
}
