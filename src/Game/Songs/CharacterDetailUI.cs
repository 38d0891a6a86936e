using System.Collections;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Songs;

/// <summary>Details about a singer of the character test, and the songs to try with this singer.</summary>
public sealed class CharacterDetailUI : Component
{
    const float PortraitSize = 150;

    static readonly SongListOptions options = new() { HasFavourites = false, Switches = () => [] };

    int charId = -1;
    Portrait icon = null!;
    Label name = null!, description = null!;
    Node container = null!, listSongContainer = null!;

    /// <summary>Index of the singer whose songs are shown; −1 if none are.</summary>
    public int ShownId => container.Active ? charId : -1;

    public static CharacterDetailUI Build(Node page)
    {
        var detail = new CharacterDetailUI();
        var container = detail.container = page.Box("detail").Column(gap: 18);
        var head = container.Plate("head", "cell").Row(gap: 26, padding: new(24, 24, 32, 24));
        detail.icon = Portrait.Add(head, PortraitSize);
        var words = head.Box("words").Flex().Column(gap: 4);
        detail.name = words.Text("name", 52, font: Theme.Title);
        detail.description = words.Text("description", 34, Theme.Muted);
        detail.description.Wraps = true;
        head.IconButton("close", "sand", 88, detail.Hide).Node.Add(new ButtonSound { buttonType = ButtonSoundType.se_bt_cancel });
        detail.listSongContainer = container.Box("songs").Column(gap: 18);
        container.Active = false;
        return page.Add(detail);
    }

    public void Show(int index, CharacterData singer)
    {
        LevelController.ins.currentCharacterIndex = index;
        container.Active = true;
        Run(ScrollIntoView());
        if (index == charId) return;
        charId = index;
        icon.Show(singer.characterIcon);
        name.ShowTranslated(CastRecord.Load(singer.characterID).name, Theme.Title);
        description.ShowTranslated(singer.description);
        foreach (var song in listSongContainer.Children.ToList()) song.Destroy();
        var number = 0;
        foreach (var id in singer.songIds)
            if (LevelController.ins.GetSong(id) is { } song) AddSong(new(song, GameMode.CharacterTest), ++number);
    }

    public void Hide() => container.Active = false;

    // Scrolls to the songs, which may be out of view below many singers. Their position is known from the next frame on.
    IEnumerator ScrollIntoView()
    {
        yield return null;
        if (listSongContainer.Children is [var first, ..]) Node.FindAbove<ScrollView>()!.Reveal(first);
    }

    void AddSong(SongState song, int number)
    {
        var cell = SongUI.Build(options: options).Get<SongUI>()!;
        cell.Node.SetParent(listSongContainer, keepWorldTransform: false);
        cell.Unlocked = _ => Fit();
        cell.SetInfo(song, number);
        Fit();

        void Fit() => cell.Node.Tall(SongUI.HeightOf(song));
    }
}
