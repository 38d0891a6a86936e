using Hitline.Engine;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Songs;

namespace Hitline.Game.Songs;

/// <summary>The singers of the character test. The songs of the chosen singer appear below.</summary>
public sealed class ListCharacterController : Component
{
    Node container = null!;
    CharacterDetailUI detail = null!;
    bool isLoaded;

    /// <summary>Fills a sub-screen of the hub with the singers.</summary>
    public static void Build(Node screen)
    {
        screen.Background();
        screen.Header("Character test", () => screen.Parent!.FindAbove<SceneController>()!.CloseSubScreen());
        var page = screen.Page(top: 160, bottom: 0, gap: 28);
        // Room for the frame of the chosen singer
        var singers = page.Box("singers").Column(gap: 22, cells: 2, cellGap: 18, padding: new(16, 0, 0, 0));
        var list = new ListCharacterController { container = singers };
        list.detail = CharacterDetailUI.Build(page);
        screen.Add(list);
    }

    protected override void OnShow() => LoadListCharacter();

    /// <summary>Fills the list the first time it is called.</summary>
    public void LoadListCharacter()
    {
        if (isLoaded) return;
        isLoaded = true;
        var singers = LevelController.ins.characterConfig;
        singers.UnlockDefaults();
        for (var i = 0; i < singers.characterData.Count; i++)
            CharacterItemUI.Build(container, detail).SetInfo(i, singers.characterData[i]);
    }
}
