using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Game.Wardrobe;
using Hitline.Rules.Ads;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class WardrobeTests : GameTest
{
    void OpenWardrobe()
    {
        Open(SceneNames.SCENE_MODE_SELECT);
        Run(0.5);
        Tap(Button("Cast"));
        Run(0.5);
    }

    static Node Wardrobe => Scenes.Root.Find<SelectCharacterViewUI>()!.Node;

    static List<string> Buttons
    {
        get
        {
            var row = Wardrobe.Children.Single(child => child.Name == "buttons");
            return [.. row.Children.Where(child => child.IsActive).Select(child => child.Name)];
        }
    }

    void Choose(string page, string item)
    {
        Tap(Wardrobe.Child($"tabs/{page}")!);
        Tap(Wardrobe.FindAll<CharacterSelectCell>().Single(cell => cell.Item.id == item).Node);
        Run(UIInput.DoubleClickSeconds + 0.1); // the button works only once the finger is up
    }

    [Fact]
    public void Every_wardrobe_item_fits_on_the_screen_in_every_language()
    {
        var faults = new List<string>();
        OpenWardrobe();
        foreach (var language in GameConfig.LANGUAGES_CODE)
        {
            SettingController.SetLanguage(language);
            foreach (var caption in Scenes.FindAll<TextTranslatorUI>(withHidden: true)) caption.OnUpdateTextLandguage();
            foreach (var tab in Wardrobe.Child("tabs")!.Children)
            {
                Tap(tab);
                foreach (var cell in Wardrobe.FindAll<CharacterSelectCell>().ToList())
                {
                    cell.Node.FindAbove<ScrollView>()!.Reveal(cell.Node);
                    Tap(cell.Node);
                    Run(0.1);
                    faults.AddRange(ScreenWalk.Faults($"{language} {tab.Name} {cell.Item.id}"));
                }
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults.Distinct().Order()));
    }

    [Theory]
    [InlineData("Singer", "default-player", null)]
    [InlineData("Singer", "mosslin", "FREE")]
    [InlineData("Singer", "corvan", "Unlock")]
    [InlineData("Singer", "vesper", "EVENT")]
    [InlineData("Singer", "klatch", "Use")]
    [InlineData("Notes", "notes-reef", "EVENT")]
    [InlineData("Stages", "heavy-lid", "FREE")]
    [InlineData("Songs", "heavy-lid", null)]
    [InlineData("Songs", "default-song", "Use")]
    public void The_button_shows_what_can_be_done_with_the_selected_item(string page, string item, string? button)
    {
        Prefs.SetInt("UnlockCharacterklatch", 1);
        Prefs.SetInt("SONG-UnlockCharacterheavy-lid", 1);
        Prefs.SetText("SONG-InUseCharacter", "heavy-lid");
        OpenWardrobe();
        Choose(page, item);
        Assert.Equal(button is null ? [] : [button], Buttons);
    }

    [Fact]
    public void The_note_preview_still_works_after_a_download_has_reloaded_the_list()
    {
        OpenWardrobe();
        Tap(Wardrobe.Child("tabs/Notes")!);
        SelectedCosmetics.Instance.notes.Reload();
        Tap(Wardrobe.FindAll<CharacterSelectCell>().Single(cell => cell.Item.id == "notes-reef").Node);
        Assert.Equal(Atlas.Get("notes-reef"),
            Wardrobe.Find<TapAreaController>()!.Node.Child("left/idle")!.Get<SpriteView>()!.Sprite!.Atlas);
    }

    [Fact]
    public void The_item_list_grows_into_the_space_of_hidden_buttons_after_the_touch_has_ended()
    {
        Prefs.SetInt("UnlockCharacterklatch", 1);
        OpenWardrobe();
        var list = Wardrobe.FindAll<ScrollView>().Single(list => list.Content.Find<CharacterSelectCell>() is not null).Node;
        var whole = list.Area!.Height;
        Choose("Singer", "klatch");
        var beside = list.Area.Height;
        Tap(Button("Use"));
        Assert.Equal(beside, list.Area.Height);
        Run(1);
        Assert.Equal(whole, list.Area.Height);
        Assert.True(beside < whole);
    }

    [Fact]
    public void A_singer_unlocked_with_coins_is_selected_and_sings()
    {
        PlayerDataStore.SetCoin(200);
        OpenWardrobe();
        foreach (var areSeenBefore in (bool[])[true, false])
        {
            GameConfig.ENABLE_DOWNLOAD_CHARACTER_BUTTON = areSeenBefore ? 1 : 0;
            Choose("Singer", "corvan");
            Assert.Equal(areSeenBefore, Wardrobe.Find<Character>() is not null);
        }
        Tap(Button("Unlock"));
        Assert.Equal((20, "corvan"), (PlayerDataStore.GetCoin(), Prefs.GetText("InUseCharacter")));
        var singer = Wardrobe.Find<Character>()!;
        var poses = new HashSet<float>();
        for (var i = 0; i < 30; i++)
        {
            Run(0.1);
            poses.Add(singer.Node.FindAll<SpriteView>().Sum(part => part.Node.Rotation));
        }
        Assert.Equal("corvan", singer.Id);
        Assert.True(poses.Count > 3);
    }

    [Fact]
    public void An_ad_unlocks_the_item_it_was_watched_for()
    {
        GameConfig.ADVERT_REWARDED = AdOutcome.earned;
        AdsManager.Init();
        OpenWardrobe();
        Choose("Touch effects", "touch-sparks");
        Tap(Button("FREE"));
        Assert.Equal(0, Prefs.GetInt("toucheffect-UnlockCharactertouch-sparks"));
        Run(10);
        Assert.Equal((1, "touch-sparks"),
            (Prefs.GetInt("toucheffect-UnlockCharactertouch-sparks"), Prefs.GetText("toucheffect-InUseCharacter")));
        Assert.Empty(Buttons);
    }

    [Fact]
    public void Switching_a_voice_on_plays_a_sample()
    {
        OpenWardrobe();
        Choose("Singer", "corvan");
        AudioManager2.Instance.StopBGM();
        var heard = new List<float>();
        AudioTest.Record(heard);
        var voice = Button("sound-on");
        foreach (var isOn in (bool[])[false, true])
        {
            Tap(voice);
            Run(0.4); // until the button's sound is over
            heard.Clear();
            Run(0.2);
            Assert.Equal((isOn, isOn), (PlayerDataStore.IsVoiceOn("corvan"), heard.Max() > 0.02f));
        }
    }

    [Fact]
    public void Lane_colours_are_saved_separately_for_each_note_style()
    {
        Prefs.SetInt("NOTE-UnlockCharacternotes-arrows", 1);
        OpenWardrobe();
        Choose("Notes", "default-note");
        Assert.Null(Wardrobe.Find<ColorPicker>());
        Choose("Notes", "notes-arrows");
        Run(0.1);
        var picker = Wardrobe.Find<ColorPicker>()!.Node;
        Tap(picker.Child("lanes")!.Children[2]);
        picker.FindAll<Slider>().First().Value = 0; // colours are never too dark to be seen
        Tap(Button("Use"));
        Assert.Equal([1, 1, 0.45f, 1], NoteSkin.Chosen().Lanes.Select(lane => lane.Tint.R));
        Assert.Equal(1, PlayerDataStore.GetNoteColor("notes-reef_2").R);
    }

    [Fact]
    public void Releasing_an_item_while_another_finger_changes_the_tab_selects_nothing()
    {
        OpenWardrobe();
        Tap(Wardrobe.Child("tabs/Touch effects")!);
        Run(0.5);
        var bubbles = Wardrobe.FindAll<CharacterSelectCell>().Single(cell => cell.Item.id == "touch-bubbles");
        TapTogether(Wardrobe.Child("tabs/Health bars")!, bubbles.Node);
        Assert.DoesNotContain(Wardrobe.FindAll<Label>(), label => label.Text == "Bubbles");
    }

    [Fact]
    public void The_stages_tab_is_empty_if_there_are_no_songs()
    {
        LevelController.ins.PrepareListSong(new SongData());
        OpenWardrobe();
        Tap(Wardrobe.Child("tabs/Stages")!);
        Run(0.2);
        Assert.Null(Wardrobe.Find<CharacterSelectCell>());
    }
}
