using System.Text;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Economy;
using Hitline.Game.UI;
using Hitline.Game.Wardrobe;
using Hitline.Rules.Ads;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Content;
using Hitline.Rules.Economy;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;
using Hitline.Studio.Packs;

namespace Hitline.Server.Tests;

/// <summary>Tests characters and looks that have to be downloaded.</summary>
public sealed class WardrobeDownloadTests : OnlineTest
{
    static CharacterResourceCollection Players => SelectedCharacterResource.Instance.players;

    static CharacterResource? Find(CharacterResourceCollection kind, string id) =>
        kind.Resources.FirstOrDefault(choice => choice.id == id);

    static bool Refresh() => Wait<bool>(done => WardrobeDownloads.Refresh(() => done(true)));

    static bool Fetch(CharacterResource choice) =>
        Wait<bool>(done => DownloadManager.Download(choice.Pack!, trouble => done(trouble is null)));

    [Fact]
    public void A_chosen_character_can_be_downloaded_and_is_restored_after_clearing_all_downloads()
    {
        Assert.Null(Find(Players, "klatch-encore"));
        Refresh();
        var klatch = Find(Players, "klatch-encore")!;
        Players.Use(klatch);
        Assert.Equal((null, klatch.Pack), (Players.GetCustom(), Players.MissingPack));

        Assert.True(Fetch(klatch));
        Assert.Equal(("klatch-encore", "Klatch"), (Players.GetCustom()?.id, Players.GetCustom()?.name));
        Assert.Null(Players.MissingPack);
        var singer = Cast.Build(klatch.Drawing).Get<Character>()!;
        Assert.Equal(("klatch-encore", "klatch-encore-losing"), (singer.Id, singer.iconDie[0].Name));

        Assert.True(CachedDownloads.Clear());
        Players.Reload();
        Assert.Equal((null, klatch.Pack), (Players.GetCustom(), Players.MissingPack));
        WardrobeDownloads.FetchMissing();
        Wait(() => Players.GetCustom() is not null);
    }

    [Fact]
    public void An_outdated_character_is_downloaded_again_and_stays_usable_meanwhile()
    {
        Refresh();
        var klatch = Find(Players, "klatch-encore")!;
        Fetch(klatch);
        Players.Use(klatch);
        var old = PlayerDataStore.SongAssetDate(klatch.Drawing).Value = Clock.Now.AddDays(-3);
        Refresh();
        Assert.Equal((klatch.Pack, klatch.id), (Players.OutdatedPack, Players.GetCustom()?.id));
        Wait(() => PlayerDataStore.SongAssetDate(klatch.Drawing).Value > old);
        Assert.Null(Players.OutdatedPack);
    }

    [Fact]
    public void A_character_without_pictures_appears_once_they_are_completely_downloaded()
    {
        Refresh();
        var klatch = Find(Players, "klatch-encore")!;
        Fetch(klatch);
        Directory.Delete(Folder.Data.PathOf(klatch.Pack!.Path + "/art")!, recursive: true);
        Assert.Equal(Cast.DefaultPlayer, Seen());
        Fetch(klatch);
        Assert.Equal(klatch.Drawing, Seen());

        string Seen() => Cast.Build(klatch.Drawing).Get<Character>()!.Id;
    }

    [Fact]
    public void An_updated_character_consists_entirely_of_its_new_parts()
    {
        Refresh();
        var klatch = Find(Players, "klatch-encore")!;
        Fetch(klatch);
        Assert.Contains("claw-front", Parts(klatch.Drawing));
        klatch.Pack = klatch.Pack! with { Url = FileOnServer("klatch-encore-2", PackStudio.Pack("corvan", klatch.Drawing)) };
        Fetch(klatch);
        Assert.Equal(Parts("corvan"), Parts(klatch.Drawing));

        static string Parts(string id)
        {
            var parts = Cast.Build(id).FindAll<SpriteView>(withHidden: true);
            return string.Join(' ', parts.Select(part => part.Sprite!.Name));
        }
    }

    [Fact]
    public void A_newly_won_character_appears_in_the_open_menu_as_soon_as_it_is_downloaded()
    {
        Refresh();
        Scenes.Load(SceneNames.SCENE_MODE_SELECT);
        Frame();
        Players.Use(Find(Players, "klatch-encore")!); // as if the character had just been won
        Wait(() => Scenes.FindAll<Character>().Any(singer => singer.Id == "klatch-encore"));
    }

    [Theory]
    [InlineData("pip", "pip")]
    [InlineData("still-far-away", "icon-song")]
    public void The_reward_popup_shows_a_character_only_if_its_pictures_are_downloaded(string singer, string expected)
    {
        Fetch(new() { Pack = new("pip", FileOnServer("pip", PackStudio.Pack("klatch-hat", "pip")), $"{Folder.Wardrobe}/pip") });
        RewardSystem.ins.Announce([new(RewardType.UNLOCK_CHARACTER_PLAYER, $"portraits/{singer}")]);
        Frame();
        var pictures = Scenes.Persistent.Find<RewardReceivedPopup>()!.Node.FindAll<Image>();
        Assert.Equal(expected, pictures.First(image => image.Node.Name == "reward").Sprite!.Name);
    }

    [Fact]
    public void Players_do_not_pay_for_a_character_missing_from_its_download()
    {
        Refresh();
        var klatch = Find(Players, "klatch-encore")!;
        klatch.Pack = klatch.Pack! with { Url = FileOnServer("notes", PackStudio.Pack("notes-reef", klatch.Drawing)) };
        GameConfig.NUM_CHARACTER_BEFORE_CHARACTER_MUST_UNLOCK_BY_COIN = 1; // all characters have a price
        PlayerDataStore.SetCoin(5000);
        Scenes.Load(SceneNames.SCENE_MODE_SELECT);
        Frame();
        Scenes.Root.Find<SelectCharacterViewUI>(withHidden: true)!.Shortcuts.First(way => way.Caption == "Singer").Open();
        Press(klatch.id);
        Press("Unlock");
        Wait(() => Scenes.Persistent.Find<Toast>() is not null);
        Assert.Equal((5000, false), (PlayerDataStore.GetCoin(), Players.IsUnlocked(klatch)));
        Press("Unlock"); // by now, the server has an undamaged pack
        Wait(() => Players.IsUnlocked(klatch));
    }

    [Fact]
    public void Characters_that_need_a_newer_game_version_are_not_offered()
    {
        var kind = PackedKind.All.First(kind => kind.Name == "choices");
        var list = """
            { "choices": [
                { "id": "newcomer" }, { "id": "corvan" }, { "id": "pip", "cloudAssetUrl": "https://example.org" }] }
            """u8.ToArray();
        var pack = PackStudio.Pack(CharacterResourceCollection.Online, [(kind, "players-online", list)]);
        GameConfig.CHARACTER_CLOUD_URL = FileOnServer("players", pack);
        Refresh();
        Assert.Equal((null, "corvan", "pip"), (Find(Players, "newcomer"), Players.Resources[0].id, Players.Resources[1].id));
    }

    /// <summary>One of the lists hasn't arrived yet.</summary>
    [Fact]
    public void Characters_removed_from_the_newest_list_disappear_from_an_open_wardrobe()
    {
        Refresh();
        var klatch = Find(Players, "klatch-encore")!;
        Fetch(klatch);
        var kind = PackedKind.All.First(kind => kind.Name == "choices");
        var list = Folder.Content.Read(Players.File)!;
        var pack = PackStudio.Pack(CharacterResourceCollection.Online, [(kind, "players-online", list)]);
        GameConfig.CHARACTER_CLOUD_URL = FileOnServer("players", pack);
        GameConfig.NUM_HOUR_EXPIRE_SONGDATA = 0;
        Server.Faults.Set("/files", Fault.Slow);
        Server.Faults.Set("/lists", Fault.Silent);
        Scenes.Load(SceneNames.SCENE_MODE_SELECT);
        Frame();
        Scenes.Root.Find<SelectCharacterViewUI>(withHidden: true)!.Shortcuts.First(way => way.Caption == "Singer").Open();
        Press(klatch.id);
        Wait(() => Find(Players, klatch.id) is null);
        Frame();
        Assert.DoesNotContain(Scenes.FindAll<Button>(), button => button.Node.Name == klatch.id);
    }

    [Fact]
    public void A_stage_can_be_unlocked_at_once_if_the_download_of_its_song_contains_none()
    {
        Wait<bool>(done => SongDataLoaderController.Refresh(() => done(true)));
        LevelController.ins.RefreshListSong();
        var song = LevelController.ins.songData.listSong.Find(song => !song.isIncludeInBuild)!;
        var music = PackedKind.All.First(kind => kind.Name == "music");
        song.isSelectBackground = true;
        var instruments = Folder.Content.Read("MusicData/wingbeat_Inst.mp3")!;
        var pack = PackStudio.Pack(song.id, [(music, $"{song.id}_Inst", instruments)]);
        song.songUrlCollection.songUrls[0].assetUrl = FileOnServer("music", pack);
        Scenes.Load(SceneNames.SCENE_MODE_SELECT);
        Frame();
        Scenes.Root.Find<SelectCharacterViewUI>(withHidden: true)!.Shortcuts.First(way => way.Caption == "Stages").Open();
        Press(song.id);
        Press("FREE");
        Wait(() => AdsManager.IsOnScreen);
    }

    static void Press(string name)
    {
        Frame();
        Scenes.FindAll<Button>().First(button => button.Node.Name == name).Press();
    }

    [Fact]
    public void Note_styles_can_be_coloured_once_downloaded_and_the_key_focus_stays_in_place()
    {
        const string Id = "notes-encore";
        var notes = FileOnServer(Id, PackStudio.Pack("notes-reef", Id));
        var list = $$"""
            { "choices": [{ "id": "{{Id}}", "iconSprite": "{{Id}}/head-left", "cloudAssetUrl": "{{notes}}" }] }
            """;
        var kind = PackedKind.All.First(kind => kind.Name == "looks");
        var pack = PackStudio.Pack(CharacterResourceCollection.Online, [(kind, "notes-online", Encoding.UTF8.GetBytes(list))]);
        GameConfig.NOTE_CLOUD_URL = FileOnServer("list", pack);
        Refresh();
        SelectedCosmetics.Instance.notes.Unlock(Id);
        Server.Faults.Set($"/files/{Id}", Fault.Slow);
        Scenes.Load(SceneNames.SCENE_MODE_SELECT);
        Frame();
        Scenes.Root.Find<SelectCharacterViewUI>(withHidden: true)!.Shortcuts.First(way => way.Caption == "Notes").Open();
        Frame();
        Scenes.FindAll<Button>().First(button => button.Node.Name == Id).Press();
        Assert.Null(Scenes.Root.Find<ColorPicker>());
        KeyFocus.Focused = Scenes.FindAll<Button>().First(button => button.Node.Name == "notes-reef");
        Wait(() => Scenes.Root.Find<ColorPicker>() is not null);
        Assert.Equal("notes-reef", KeyFocus.Focused?.Node.Name);
        Frame();
        Assert.DoesNotContain(Scenes.FindAll<Image>(), image => image.Sprite == Sprite.Missing);
    }

    [Theory]
    [InlineData(Fault.Wrong)]
    [InlineData(Fault.Gone)]
    public void Wardrobe_lists_stay_unchanged_if_newer_ones_cannot_be_downloaded(Fault fault)
    {
        var texts = SelectedCosmetics.Instance.comboTexts;
        Server.Faults.Set("/lists", fault);
        Refresh();
        Assert.Equal((3, null), (texts.Resources.Count, Find(texts, "combo-encore")));

        Server.Faults.Clear();
        Refresh();
        Assert.True(Fetch(Find(texts, "combo-encore")!));
        texts.Use(Find(texts, "combo-encore")!);
        Assert.Equal("combo-encore", SelectedCosmetics.Instance.ComboTextPage);
    }
}
