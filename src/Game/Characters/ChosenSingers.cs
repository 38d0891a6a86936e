using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Content;
using Hitline.Rules.Storage;

namespace Hitline.Game.Characters;

/// <summary>The hub's stage, with whom the player has chosen in the wardrobe.</summary>
/// <param name="height">Pixels down to the water.</param>
sealed class ChosenSingers(float height) : Component
{
    /// <summary>In the hub, when it has all ways to play.</summary>
    const float UsualHeight = 776;

    Node? stage;
    (string, string, string) shown;

    /// <summary>A canvas over this stage, for screens that are scenes of their own: they come as those inside the hub do, and a wide window has the same around them.</summary>
    public static Node PlaceScreen(Node scene)
    {
        new Node("stage", scene).Add(new ChosenSingers(UsualHeight));
        var screen = scene.Canvas("screen");
        screen.Add(new Arrival(screen));
        return screen;
    }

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
        if (record.opPlayer is { Chosen: null } rival && rival.character == record.myPlayer.character) rival.character = Cast.DefaultPlayer; // no twins
        MenuStage.Place(stage, record, height);
        WardrobeDownloads.FetchMissing(); // one just won may be still to come
    }

    protected override void OnCreate()
    {
        FileDownloader.PackCame += Welcome;
        OnFrame();
    }

    protected override void OnDestroy() => FileDownloader.PackCame -= Welcome;

    /// <summary>The usual ones stand in for singers who are still to come.</summary>
    void Welcome(Pack pack)
    {
        if (SelectedCharacterResource.Instance.All.Any(kind => kind.GetCustom()?.Pack == pack)) shown = default;
    }
}
