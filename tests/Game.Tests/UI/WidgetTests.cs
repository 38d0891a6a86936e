using System.Numerics;
using System.Text;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Songs;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class WidgetTests : GameTest
{
    readonly Node canvas;

    public WidgetTests() => canvas = NewNode().Canvas("canvas");

    [Fact]
    public void Tab_reaches_controls_that_are_scrolled_out_of_view()
    {
        var page = canvas.Page(top: 200, bottom: 200);
        var pressed = "";
        for (var i = 1; i <= 20; i++)
        {
            var name = $"{i}";
            page.Button(name, "sand", () => pressed += name).Node.Tall(150);
        }
        Run(0.1);
        for (var i = 0; i < 18; i++) Press(Key.Tab);
        Press(Key.Enter);
        Assert.Equal("18", pressed);
        page.Children[5].Destroy(); // the page is shorter now
        for (var i = 6; i < 20; i++) page.Children[i].Active = false;
        Run(0.1);
        Assert.Equal(0, page.MakeArea().Position.Y);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_panel_closes_by_a_touch_outside_but_not_by_one_on_its_text(bool coversScene)
    {
        var closed = 0;
        var (cover, panel) = coversScene ? canvas.Cover("panel", 0, () => closed++) : canvas.PanelOver("panel", () => closed++);
        panel.Center().Column();
        var text = panel.Caption("First Lantern", TextSize.Large).Node;
        cover.Active = true;
        Run(0.5);
        Tap(text);
        Assert.Equal(0, closed);
        Tap(new Vector2(540, 100));
        Assert.Equal(1, closed);
    }

    [Fact]
    public void An_icon_shows_its_tooltip_while_the_mouse_rests_on_it()
    {
        var star = canvas.IconButton("star-on", "sand", 96, () => { }).Node.Center().WithTooltip("Favourites");
        Run();
        Input.Pointer = star.Position;
        Run(0.3);
        Assert.Equal("", Sign());
        for (var frames = 0; frames < 18 && Sign().Length == 0; frames++) Run();
        Assert.Equal("Favourites", Sign());
        var words = Scenes.Root.Child("tooltip")!.Find<Label>()!;
        Assert.Equal(words.Extent.X, words.Node.MakeArea().Width, 0.01); // the plate has the text's width from the first frame on
        star.Active = false;
        Run();
        Assert.Equal("", Sign());

        static string Sign() => Scenes.Root.Child("tooltip")?.Find<Label>()!.Text ?? "";
    }

    [Fact]
    public void An_image_pulses_on_the_beat_without_growing_at_a_fast_tempo()
    {
        var icon = canvas.Box("icon");
        icon.LocalScale = new(-2, 2);
        var clock = NewNode("clock").Add(new BPMTick { bpm = 600 });
        icon.Add(new ImageScaleTick { scale = new(1.5f), time = 0.2f });
        clock.Add(icon);
        var most = 0f;
        for (var frame = 0; frame < 60; frame++, Run()) most = Math.Max(most, icon.LocalScale.Y);
        Assert.InRange(most, 2.2f, 3);
        clock.Remove(icon);
        Run(0.5);
        Assert.Equal(new(-2, 2), icon.LocalScale);
    }

    [Fact]
    public void Only_one_tab_header_is_active_at_a_time()
    {
        var strip = canvas.Box("strip");
        TabHeader[] headers = [.. Enumerable.Range(0, 3).Select(i =>
            strip.Box($"{i}").Add(new TabHeader { objInActive = strip.Box($"off {i}") }))];
        var tabs = strip.Add<TabController>();
        Run();
        headers[0].setActive(true);
        headers[2].setActive(true);
        Assert.Equal([false, false, true], tabs.tabHeaders.Select(header => header.active));
        Assert.True(headers[0].objInActive!.Active && !headers[2].objInActive!.Active);
    }

    [Theory]
    [InlineData(false, "0 0 1 2 2 2")]
    [InlineData(true, "0 0 1 2 0 1")]
    public void An_image_animation_shows_its_first_picture_twice_and_repeats_only_if_it_loops(bool isLoop, string expected)
    {
        Sprite[] sprites = [.. Enumerable.Range(0, 3).Select(i => new Sprite($"{i}", PixelTexture.White, 0, 0, 1, 1))];
        var image = canvas.Box("image").Add<Image>();
        var animation = image.Node.Add(new ImageAnimate
        {
            spriteList = sprites, timeChange = 0.0166f, isLoop = isLoop, autoPlay = false,
        });
        Run();
        animation.Play();
        var shown = new List<string>();
        for (var i = 0; i < 6; i++, Run()) shown.Add(image.Sprite!.Name);
        Assert.Equal(expected, string.Join(" ", shown));
    }

    [Fact]
    public void The_difficulty_selector_wraps_around_and_saves_the_choice()
    {
        LevelController.ins.gameDifficultMode = Difficulty.hell;
        var strip = DifficultyStrip.Build(canvas, 96).Sized(600, 96);
        Run();
        var select = strip.Get<SelectMode>()!;
        select.NextMode();
        Assert.Equal(Difficulty.easy, LevelController.ins.gameDifficultMode);
        select.PreviousMode();
        Assert.Equal(Difficulty.hell, select.currentDifficultMode);
        Tap(strip.Child("Hard")!);
        Assert.Equal(Difficulty.hard, LevelController.ins.gameDifficultMode);
        Assert.Equal([false, false, true, false], select.listDifficultMode.Select(mark => mark.Active));
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void Enter_presses_the_main_button_of_a_popup_unless_it_quits_or_deletes_something(bool ends, int presses)
    {
        var pressed = 0;
        CommonPopup.Build(NewNode("popup"));
        CommonPopup.ins!.Show("Title", "Text", closeWhenTouchOut: true,
            new Choice("Go on", () => pressed++, ends), new Choice("No"));
        Run(0.5);
        Press(Key.Enter);
        Assert.Equal(presses, pressed);
        Press(Key.Escape);
        Assert.False(CommonPopup.ins.IsShown);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Toasts_are_visible_in_portrait_and_landscape(bool isWide)
    {
        Screen.Landscape = isWide;
        foreach (var atTop in (bool[])[false, true])
        {
            ToastManager.Show("Successfully", atTop);
            Run();
            Assert.InRange(Scenes.Persistent.FindAll<Toast>().Last().Node.Position.Y, 100, Screen.Height - 100);
        }
    }

    [Fact]
    public void The_best_score_is_hidden_until_there_is_one()
    {
        var label = canvas.Text("best", 32).Node.Add<HighScore>();
        Run();
        Assert.False(label.Node.Active);
        PlayerDataStore.SetHighScore(GameMode.FreePlay, "song", 1234567);
        label.RefreshInfo(GameMode.FreePlay, "song");
        Assert.Equal("Best score: 1,234,567", label.textUI!.Text);
    }

    [Fact]
    public void The_fonts_contain_all_characters_of_every_translation()
    {
        foreach (var code in GameConfig.LANGUAGES_CODE)
        {
            SettingController.SetLanguage(code);
            var letters = TextTranslator.Instance.All.Values
                .SelectMany(text => text.GetValueOrDefault(code, "").EnumerateRunes())
                .Distinct().Where(letter => !Rune.IsControl(letter)).ToList();
            foreach (var font in (Font[])[Theme.Title, Theme.Text])
            {
                var missing = letters.FindAll(letter => Theme.ForLanguage(font).Find(letter).Number == 0);
                Assert.True(missing.Count == 0, $"{code} shows boxes for {string.Concat(missing)}: run studio/cut-fonts");
            }
        }
    }
}
