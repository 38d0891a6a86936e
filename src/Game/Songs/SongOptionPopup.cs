using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Songs;

/// <summary>
/// Options for a single run of a song: whose part to sing, the direction of the notes, start and end time, and whether the game
/// plays automatically. One ad unlocks all of them for the song.
/// </summary>
public sealed class SongOptionPopup : Component
{
    const int MaxDigits = 4;
    const float PortraitSize = 190, RowHeight = 100, Gap = 20;

    Option[] characters = [], directions = [];
    Portrait[] portraits = [];
    CheckBoxAnimation bot = null!;
    TextField startTime = null!, endTime = null!;
    Label name = null!, guideText = null!;
    Node buttonPlay = null!, buttonPlayByAds = null!, toWeek = null!;
    Song song = new();
    GameMode gameMode;
    Difficulty usual;
    bool swapCharacter, noteUp, botPlay;

    static LevelController Level => LevelController.ins;
    static SceneController Controller => Scenes.Root.Find<SceneController>()!;

    /// <summary>Opens the options of a song over the current scene.</summary>
    public static void Open(Song song, GameMode mode)
    {
        var popup = Scenes.Root.Find<SongOptionPopup>(withHidden: true) ?? Build(Scenes.Root);
        popup.Show(song, mode);
    }

    static SongOptionPopup Build(Node scene)
    {
        var popup = new SongOptionPopup();
        var (cover, panel) = scene.Cover("song options", PanelOrders.SongOptions, popup.Hide, width: Kit.WidePanelWidth);
        panel.Center().Column(Gap, padding: new(20, 44, 44, 44)).Title("Song options", popup.Hide);
        popup.name = Marquee.Add(panel.Box("song").Tall(50), 40, Theme.Muted);
        popup.AddContent(panel);
        return cover.Add(popup);
    }

    void AddContent(Node panel)
    {
        var row = panel.Box("characters").Row(Gap);
        characters =
        [
            new(row, () => Set(ref swapCharacter, false)),
            new(row, () => Set(ref swapCharacter, true)),
        ];
        portraits = [.. characters.Select(cell => Portrait.Add(cell.Node.Tall(PortraitSize + 36), PortraitSize))];
        foreach (var portrait in portraits) portrait.Node.Center();
        row = panel.Box("directions").Row(Gap);
        directions =
        [
            new(row, () => Set(ref noteUp, false), "Falling", "direction-down"),
            new(row, () => Set(ref noteUp, true), "Rising", "direction-up"),
        ];
        DifficultyStrip.Build(panel, RowHeight).Get<SelectMode>()!.onValueChanged = Refresh;
        row = panel.Box("times").Row(Gap);
        (startTime, endTime) = (AddTime(row, "Start time"), AddTime(row, "End time"));
        row = panel.Box("bot").Row(gap: 16, minHeight: 84);
        bot = CheckBoxAnimation.Add(row);
        row.Caption("Bot play", TextSize.Medium);
        row.Add(new Button { Click = OnSelectBotPlay });
        row.Add<ButtonSound>();
        row = panel.Box("others").Row(Gap);
        row.Button("Reset", "sand", TextSize.Medium, OnResetAll, "replay").Node.Tall(110).Flex();
        toWeek = row.Button("Go to week", "sand", TextSize.Medium, OpenStoryMode, "story").Node.Tall(110).Flex();
        guideText = panel.Box("guide").Column(minHeight: 44).Text("guide", TextSize.Small, Theme.Muted, Align.Center);
        guideText.Wraps = true;
        buttonPlay = panel.Button("Play", "main", TextSize.ExtraLarge, Play, "play").Node.Tall(Kit.MainButtonHeight);
        buttonPlayByAds = panel.Button("Watch an ad to play", "main", 50, PlayWithAds, "advert").Node.Tall(Kit.MainButtonHeight);
    }

    TextField AddTime(Node row, string caption)
    {
        var field = SearchField.Add(row, caption, _ => Refresh(), "time");
        field.DigitsOnly = true;
        field.MaxLetters = MaxDigits;
        field.Node.Tall(RowHeight).Flex();
        return field;
    }

    void Show(Song shown, GameMode mode)
    {
        song = shown;
        gameMode = mode;
        usual = Level.gameDifficultMode;
        name.Text = song.songName;
        portraits[0].Show(song.myCharacterIcon);
        portraits[1].Show(song.opCharacterIcon);
        directions[1].CanBeChosen = song.hasNoteUpMode && RemoteConfig.Has(RemoteFeature.NOTE_UP_MODE);
        toWeek.Active = !song.isFreePlayOnly;
        Node.Active = true;
        OnResetAll();
    }

    /// <summary>Closes the popup and restores the difficulty, which is shared by all songs.</summary>
    void Hide()
    {
        Node.Active = false;
        Level.gameDifficultMode = usual;
    }

    void OnResetAll()
    {
        swapCharacter = noteUp = botPlay = false;
        Level.gameDifficultMode = Difficulty.normal;
        startTime.Text = endTime.Text = "";
        bot.Init(false);
        Refresh();
    }

    void Set(ref bool option, bool value)
    {
        option = value;
        Refresh();
    }

    void OnSelectBotPlay()
    {
        botPlay = !botPlay;
        bot.Toggle();
        Refresh();
    }

    bool HasCustomOptions => swapCharacter || noteUp || botPlay
        || Level.gameDifficultMode != Difficulty.normal
        || Seconds(startTime) > 0 || Seconds(endTime) > 0;

    /// <summary>The number in a field; 0 if the field is empty.</summary>
    static int Seconds(TextField field) =>
        int.TryParse(field.Text, NumberStyles.None, CultureInfo.InvariantCulture, out var seconds) ? seconds : 0;

    void Refresh()
    {
        characters[0].Mark(!swapCharacter);
        characters[1].Mark(swapCharacter);
        directions[0].Mark(!noteUp);
        directions[1].Mark(noteUp);
        var isFree = !HasCustomOptions || PlayerDataStore.IsSongOptionUnlocked(gameMode, song.id);
        (buttonPlay.Active, buttonPlayByAds.Active) = (isFree, !isFree);
        guideText.ShowTranslated(isFree ? "" : "Watch an ads to unlock all feature!");
    }

    void Play()
    {
        if (!SceneFlow.CheckAvailable(song, Level.gameDifficultMode)) return;
        SceneFlow.WhenOnline(this, () => Controller.Run(Controller.PlaySongAfterAdTask(MakeChoice(), OnSongStarting)));
    }

    SongChoice MakeChoice() => new(song, noteUp ? GameMode.FreePlayNoteUp : GameMode.FreePlay, Level.gameDifficultMode)
    {
        isSwapCharacter = swapCharacter, isBotPlay = botPlay, isCustomSong = HasCustomOptions,
        startTimeCustom = Seconds(startTime), endTimeCustom = Seconds(endTime),
    };

    void OnSongStarting()
    {
        AudioManager2.Instance.StopBGM();
        AnalyticsEvents.OnDesignEvent("FreePlay:PlaySong:" + song.id);
        if (botPlay) AnalyticsEvents.OnBotPlay(song.id);
        if (Seconds(startTime) > 0 || Seconds(endTime) > 0) AnalyticsEvents.OnCustomTime(song.id);
    }

    void PlayWithAds()
    {
        SongFetcher.WhenDownloaded(this, song, Level.gameDifficultMode, () => Reward.ForAd(Unlock));

        void Unlock()
        {
            SongUnlocking.OpenOptions(gameMode, song);
            Refresh();
            Play();
        }
    }

    void OpenStoryMode()
    {
        Hide();
        Level.currentWeek = song.week;
        if (Scenes.Active == SceneNames.SCENE_MODE_SELECT)
        {
            Controller.OpenSubScreen(nameof(GameMode.StoryMode));
            return;
        }
        PlayerDataStore.SubScreen(SceneNames.SCENE_MODE_SELECT).Value = nameof(GameMode.StoryMode);
        Controller.LoadScene(SceneNames.SCENE_MODE_SELECT);
    }

    /// <summary>One of two choices; dark while it is chosen.</summary>
    sealed class Option
    {
        readonly Image ground;
        readonly Image? icon;
        readonly Label? words;
        readonly Button button;

        public Option(Node row, Action choose, string caption = "", string glyph = "")
        {
            Node = row.Plate(caption.Length > 0 ? caption : "character", "well").Tall(RowHeight).Flex();
            ground = Node.Get<Image>()!;
            button = Node.Add(new Button { Click = choose });
            Node.Add<ButtonSound>();
            Node.Add<Fader>();
            if (caption.Length == 0) return;
            var line = Node.Box("row").Stretch(16, 0, 16).Row(gap: 14, align: 0.5f);
            icon = line.Icon(glyph, 48).Get<Image>();
            words = line.Caption(caption, TextSize.Medium);
        }

        public Node Node { get; }

        public bool CanBeChosen
        {
            set
            {
                button.Interactable = value;
                Node.Get<Fader>()!.Color = Base.Color.White.Fade(value ? 1 : 0.4f);
            }
        }

        public void Mark(bool isChosen)
        {
            ground.Sprite = Theme.Picture(isChosen ? "chosen" : "well");
            if (icon is not null) icon.Color = words!.Color = isChosen ? Theme.Cream : Theme.Ink;
        }
    }
}
