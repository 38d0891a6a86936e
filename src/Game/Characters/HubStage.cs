using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Content;
using Hitline.Rules.Storage;

namespace Hitline.Game.Characters;

/// <summary>The stage behind the hub, with the characters that the player has chosen in the wardrobe.</summary>
/// <param name="height">Distance from the top of the screen to the water, in pixels.</param>
sealed class HubStage(float height) : Component
{
    /// <summary>Height in a hub that shows all modes.</summary>
    const float DefaultHeight = 776;

    Node? stage;
    (string, string, string) shown;

    /// <summary>
    /// Adds this stage and returns a canvas in front of it, so that screens with their own scene look like the hub's sub-screens.
    /// </summary>
    public static Node BuildScreen(Node scene)
    {
        new Node("stage", scene).Add(new HubStage(DefaultHeight));
        var screen = scene.Canvas("screen");
        screen.Add(new FadeTransition(screen));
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
        // Never shows the same character twice
        var rival = record.opPlayer;
        if (rival.Chosen is null && rival.character == record.myPlayer.character) rival.character = Cast.DefaultPlayer;
        MenuStage.Build(stage, record, height);
        WardrobeDownloads.FetchMissing(); // a character that was just won may not be downloaded yet
    }

    protected override void OnCreate()
    {
        FileDownloader.PackDownloaded += OnPackDownloaded;
        OnFrame();
    }

    protected override void OnDestroy() => FileDownloader.PackDownloaded -= OnPackDownloaded;

    /// <summary>
    /// Rebuilds the stage once a chosen character has been downloaded. Until then a default character stands in for it.
    /// </summary>
    void OnPackDownloaded(Pack pack)
    {
        if (SelectedCharacterResource.Instance.All.Any(kind => kind.GetCustom()?.Pack == pack)) shown = default;
    }
}
