using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Settings;

/// <summary>
/// Measures how late the player hears the music: a short song plays, and the player taps its notes. The average delay of the taps
/// can be saved as the note delay of the chosen output.
/// </summary>
public sealed class SettingMusicDelayController : DelayScreen
{
    const int maxOffsetTime = 1000;
    /// <summary>Pixels per second, along the time line as well as down to it.</summary>
    const float timeLineSpeed = 350;
    const float TimeLineHeight = 10;
    /// <summary>Seconds between the end of the song and the end of its music.</summary>
    const double Tail = 1;
    /// <summary>Greatest delay that nobody notices, in milliseconds.</summary>
    const int MaxUnnoticedDelay = 15;
    const string Advice = "Trust your ears, not your eyes.";

    readonly List<MusicNoteUI> noteViews = [];
    TapDelay taps = new([]);
    GameState state = GameState.PREPARING;
    bool isReady;

    MusicPlayer musicPlayer = null!;
    ScrollView listNoteScrollRect = null!;
    Slider offsetTimeSlider = null!;
    Label message = null!, offsetText = null!, currentOffsetTimeSliderText = null!;
    Node btnStart = null!, btnTouch = null!, btnReplay = null!, btnSave = null!, btnUse = null!;

    public static SettingMusicDelayController Build(Node scene, SettingPanel settings)
    {
        var screen = new SettingMusicDelayController();
        var (field, controls) = screen.Build(scene, "Calibrate", settings);
        screen.musicPlayer = screen.Node.Add<MusicPlayer>();
        screen.musicPlayer.onLoadMusicCompleted += screen.OnCalibrationSongLoaded;
        screen.musicPlayer.onLoadMusicError += () => ToastManager.Show("Failed");
        field.Caption("Tap in time with the song.", TextSize.Large, Theme.Cream, Align.Center);
        screen.BuildTimeLine(AddView(field, height: 640));
        screen.BuildControls(controls);
        return screen;
    }

    void BuildTimeLine(Node view)
    {
        const float LineUp = 240;
        AddDottedLine(view, 500, Theme.Cream, down: true).Top(20);
        var rope = Atlas.Get("logo")["rope"];
        view.Picture("rope", rope).Node.Bottom(LineUp - rope.Size.Y / 2);
        var timeLineRect = view.Box("time line").Sized(0, TimeLineHeight).BottomLeft(0, LineUp - TimeLineHeight / 2);
        listNoteScrollRect = view.Add(new ScrollView { Content = timeLineRect, Horizontal = true, Interactable = false });
    }

    void BuildControls(Node controls)
    {
        message = controls.Box("message").Tall(104).Text("message", TextSize.Large, Theme.Cream, Align.Center);
        message.Wraps = true;
        message.Node.Stretch();
        offsetText = controls.Text("offset", TextSize.Medium, Theme.Mist, Align.Center);

        const float SliderInset = 40;
        var track = controls.Box("slider").Tall(78);
        var groove = track.Plate("groove", "slider").Stretch(left: SliderInset, bottom: 21, right: SliderInset, top: 21);
        var bar = groove.Plate("fill", "slider-fill").Stretch().Get<Image>();
        var knob = groove.Picture("knob", Theme.Picture("slider-knob")).Node;
        offsetTimeSlider = groove.Add(new Slider
        {
            Min = -maxOffsetTime, Max = maxOffsetTime, WholeNumbers = true,
            Bar = bar, Handle = knob, Changed = _ => OnOffsetTimeSliderChanged(),
        });
        var values = controls.Box("values").Row(padding: new(0, SliderInset, 0, SliderInset));
        values.Text("least", TextSize.Small, Theme.Mist).Text = $"{-maxOffsetTime} ms";
        var room = values.Box("room").Tall(64).Flex();
        currentOffsetTimeSliderText = room.Text("value", 50, Theme.Cream, Align.Center, Theme.Title);
        currentOffsetTimeSliderText.Node.Stretch();
        values.Text("most", TextSize.Small, Theme.Mist).Text = $"{maxOffsetTime} ms";

        btnUse = controls.Box("use").Row(align: 0.5f, minHeight: 124)
            .Button("Use this value", "second", TextSize.Large, ApplyOffsetTimeToSlider).Node.Sized(700, 124);
        var foot = controls.Box("foot").Row(gap: 20);
        var (height, size) = Screen.Landscape ? (150, 54) : (270, 84);
        btnStart = foot.Button("Start", "main", Screen.Landscape ? 72 : 96, StartChecking, "play").Node.Tall(height).Flex();
        btnTouch = TapPad.Build(foot, Screen.Landscape ? 72 : 110, HandleTouchInput).Tall(height).Flex();
        var replay = foot.Button("Restart", "dusk", OnReplay);
        replay.Content!.Icon("replay", size, Theme.Cream).Center(0, size / 2);
        replay.Content!.Caption("Restart", TextSize.Large, Theme.Cream, Align.Center).Node.Sized(280, 60).Center(0, -size / 2);
        btnReplay = replay.Node.Sized(300, height);
        btnSave = foot.Button("Save", "main", size, SaveOffsetTime, "save").Node.Tall(height).Flex();
        ShowButtons();
    }

    /// <summary>Song time that a player with a note delay of 0 hears now, in seconds.</summary>
    double SongTime => musicPlayer.GetTime() - OutputDelay;

    double Offset => offsetTimeSlider.Value / 1000;

    /// <summary>Milliseconds by which the taps are late.</summary>
    int Average => (int)Math.Floor(taps.Average * 1000);

    protected override void OnShow()
    {
        base.OnShow();
        if (!isReady) LoadSong();
        OnReplay();
        offsetTimeSlider.SetSilently(Delay);
        OnOffsetTimeSliderChanged();
    }

    protected override void OnFrame()
    {
        if (!isReady) return;
        if (state != GameState.PAUSE) listNoteScrollRect.Offset = (float)(SongTime * timeLineSpeed);
        if (state != GameState.PLAYING) return;
        MoveNotes();
        if (musicPlayer.GetTime() > musicPlayer.GetLength() - Tail) FinishChecking();
    }

    static StageRecord LoadStage(Song song) => StageRecord.Load(song.id, LevelController.ins.gameDifficultyText);

    /// <summary>Loads the calibration song. Called whenever the screen opens, until the song has been loaded.</summary>
    void LoadSong()
    {
        var song = LevelController.ins.songData.listSong.Find(song => song.id == Song.TutorialId);
        if (song is not null) musicPlayer.LoadSongAudio(song, LoadStage(song));
    }

    void OnCalibrationSongLoaded()
    {
        var song = musicPlayer.loadedSong!;
        var level = new LevelData();
        level.Init(song.GetAudioFileName() + LevelController.ins.gameDifficultyText,
            new ChartSetup { Difficulty = LevelController.ins.gameDifficultMode, StageCharts = LoadStage(song).noteDatas });
        taps = new(level.boxesOriginal.Select(note => (double)note.start_time));

        // The middle of the view shows the current time, so the time line extends half a view beyond the song at both ends
        var half = listNoteScrollRect.Node.MakeArea().Width / 2;
        var timeLine = listNoteScrollRect.Content;
        timeLine.Sized(2 * half + (float)musicPlayer.GetLength() * timeLineSpeed, TimeLineHeight);
        foreach (var time in taps.Notes) noteViews.Add(MusicNoteUI.Build(timeLine, half + (float)time * timeLineSpeed, time));
        isReady = true;
        OnReplay();
    }

    public void StartChecking()
    {
        if (!isReady) return;
        Enter(GameState.PLAYING);
        message.ShowTranslated(Advice);
        musicPlayer.Play();
    }

    /// <param name="moment">Real time of the tap, in seconds.</param>
    void HandleTouchInput(double moment)
    {
        if (state != GameState.PLAYING) return;
        taps.Tap(SongTime - (SoundSystem.Main.HeardTime - moment));
        ShowTaps();
    }

    void ShowTaps()
    {
        for (var note = 0; note < noteViews.Count; note++)
            noteViews[note].OnTouchedNote(taps.DelayOf(note), Offset, timeLineSpeed);
        offsetText.ShowTranslated($"{TextTranslator.Translate("OffsetTime: ")}{Average} ms");
        btnUse.Active = taps.IsKnown;
    }

    /// <summary>Sets the slider to the delay of the taps. If there are enough taps, this also ends the song early.</summary>
    public void ApplyOffsetTimeToSlider()
    {
        if (taps.IsKnown) offsetTimeSlider.Value = Average;
        if (state != GameState.PLAYING || !taps.IsKnown) return;
        musicPlayer.Pause();
        FinishChecking();
    }

    void FinishChecking()
    {
        Enter(GameState.PAUSE);
        if (!taps.IsKnown) return;
        ApplyOffsetTimeToSlider();
        message.ShowTranslated(Average switch
        {
            > MaxUnnoticedDelay => string.Format(CultureInfo.CurrentCulture,
                TextTranslator.Translate("Your sound is {0} ms late. We’ll wait for it."), Average),
            < -MaxUnnoticedDelay => Advice, // sound is never early, so the player was
            _ => "Your sound is on time. Nothing to fix.",
        });
    }

    void OnOffsetTimeSliderChanged()
    {
        currentOffsetTimeSliderText.Text = $"{offsetTimeSlider.Value} ms";
        if (isReady) MoveNotes();
    }

    void MoveNotes()
    {
        foreach (var note in noteViews) note.Follow(SongTime, Offset, timeLineSpeed);
    }

    public void SaveOffsetTime()
    {
        Delay.Value = offsetTimeSlider.Value;
        ToastManager.Show("Successfully");
    }

    public void OnReplay()
    {
        Enter(GameState.PREPARING);
        musicPlayer.Pause();
        musicPlayer.ChangeTime(0);
        taps.Clear();
        ShowTaps();
        foreach (var note in noteViews) note.Follow(0, Offset, timeLineSpeed);
        message.ShowTranslated("Is the sound a little late? Let’s find out.");
    }

    void Enter(GameState next)
    {
        state = next;
        listNoteScrollRect.Interactable = state == GameState.PAUSE;
        ShowButtons();
    }

    void ShowButtons()
    {
        btnStart.Active = isReady && state == GameState.PREPARING;
        btnTouch.Active = state == GameState.PLAYING;
        btnReplay.Active = btnSave.Active = state == GameState.PAUSE;
    }
}
