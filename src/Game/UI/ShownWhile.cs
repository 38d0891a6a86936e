using System.Collections;
using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Shows something only as long as there is a reason for it.</summary>
/// <param name="what">Another object than the one that this stands on, which has to be there to look.</param>
public sealed class ShownWhile(Node what, Func<bool> holds) : Component
{
    const float LookEvery = 0.5f;

    protected override void OnShow() => Run(Watch());

    IEnumerator Watch()
    {
        while (true)
        {
            what.Active = holds();
            yield return Wait.For(LookEvery);
        }
    }
}
