using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Rules.Characters;

namespace Hitline.Game.App;

/// <summary>The hub's stage, with whom the player has chosen in the wardrobe.</summary>
/// <param name="height">Pixels down to the water.</param>
sealed class ChosenSingers(float height) : Component
{
    Node? stage;
    (string, string, string) shown;

    protected override void OnFrame()
    {
        var singers = SelectedCharacterResource.Instance;
        var chosen = (singers.players.InUse, singers.companions.InUse, singers.opponents.InUse);
        if (stage is not null && chosen == shown) return;
        shown = chosen;
        stage?.DestroyNow();
        stage = new Node("singers", Node);
        var record = new StageRecord();
        singers.Enter(record);
        MenuStage.Place(stage, record, height);
    }

    protected override void OnCreate() => OnFrame();
}
