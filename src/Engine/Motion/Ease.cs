namespace Hitline.Engine;

public enum Ease { OutQuad, Linear, InQuad, InOutQuad, OutCubic, InOutCubic, InOutSine, OutBack }

public static class Easing
{
    /// <summary>Converts steady progress, 0 to 1, to eased progress.</summary>
    public static float At(this Ease ease, float progress) => ease switch
    {
        Ease.Linear => progress,
        Ease.InQuad => progress * progress,
        Ease.OutQuad => 1 - (1 - progress) * (1 - progress),
        Ease.InOutQuad => progress < 0.5f ? 2 * progress * progress : 1 - 2 * (1 - progress) * (1 - progress),
        Ease.OutCubic => 1 - MathF.Pow(1 - progress, 3),
        Ease.InOutCubic => progress < 0.5f ? 4 * progress * progress * progress : 1 - 4 * MathF.Pow(1 - progress, 3),
        Ease.InOutSine => (1 - MathF.Cos(MathF.PI * progress)) / 2,
        Ease.OutBack => 1 + 2.70158f * MathF.Pow(progress - 1, 3) + 1.70158f * MathF.Pow(progress - 1, 2),
        _ => progress,
    };
}
