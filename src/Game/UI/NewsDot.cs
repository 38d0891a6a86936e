using System.Collections;
using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>A dot on a button while something new lies behind it.</summary>
public sealed class NewsDot : Component
{
    const float LookEvery = 0.5f;

    Node dot = null!;

    public required Func<bool> HasNews { get; init; }

    protected override void OnCreate() => dot = Node.Picture("dot", Look.Picture("dot")).Node.Top(32, 44);

    protected override void OnShow() => Run(Watch());

    IEnumerator Watch()
    {
        while (true)
        {
            dot.Active = HasNews();
            yield return Wait.For(LookEvery);
        }
    }
}
