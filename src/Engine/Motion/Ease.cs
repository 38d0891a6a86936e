namespace Hitline.Engine;

public enum Ease { OutQuad, Linear, InQuad, InOutQuad, OutCubic, InOutCubic, InOutSine, OutBack }

public static class Easing
{
    /// <summary>Returns the progress of a motion after a share of its time.</summary>
    public static float At(this Ease ease, float share) => ease switch
    {
        Ease.Linear => share,
        Ease.InQuad => share * share,
        Ease.OutQuad => 1 - (1 - share) * (1 - share),
        Ease.InOutQuad => share < 0.5f ? 2 * share * share : 1 - 2 * (1 - share) * (1 - share),
        Ease.OutCubic => 1 - MathF.Pow(1 - share, 3),
        Ease.InOutCubic => share < 0.5f ? 4 * share * share * share : 1 - 4 * MathF.Pow(1 - share, 3),
        Ease.InOutSine => (1 - MathF.Cos(MathF.PI * share)) / 2,
        Ease.OutBack => 1 + 2.70158f * MathF.Pow(share - 1, 3) + 1.70158f * MathF.Pow(share - 1, 2),
        _ => share,
    };
}
