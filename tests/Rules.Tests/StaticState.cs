using Hitline.Base;
using Hitline.Rules.App;
using Hitline.Rules.Characters;
using Hitline.Rules.Results;

namespace Hitline.Rules.Tests;

/// <summary>Tests that use what there is once for the whole game don't run beside each other.</summary>
[CollectionDefinition("static state", DisableParallelization = true)]
public class StaticState;

/// <summary>A game that has just been installed; afterwards everything is as before.</summary>
[Collection("static state")]
public abstract class FreshGame : IDisposable
{
    protected FreshGame() => Restore();

    public virtual void Dispose() => Restore();

    static void Restore()
    {
        Prefs.Reset();
        GameConfig.Reset();
        LevelController.Reset();
        DataTransaction.Reset();
        SelectedCharacterResource.Reset();
        SelectedCosmetics.Reset();
        Clock.Reset();
    }
}
