using System.Collections;
using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Shows a node only while a condition holds.</summary>
/// <param name="what">The node to show. Not the component's own node, which has to stay active to check the condition.</param>
public sealed class ShownWhile(Node what, Func<bool> holds) : Component
{
    const float CheckInterval = 0.5f;

    protected override void OnShow() => Run(Watch());

    IEnumerator Watch()
    {
        while (true)
        {
            what.Active = holds();
            yield return Wait.For(CheckInterval);
        }
    }
}
