using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;

namespace Hitline.Game.Settings;

/// <summary>
/// A quick check of the note delay. A note falls in a loop, with a click when it is due, and the player moves a line to the taps.
/// </summary>
public sealed class SettingAdjustLatencyAudioController : DelayScreen
{
    const double CYCLE_TIME = 2;
    /// <summary>Falling speed, in pixels per second.</summary>
    const float NOTE_SPEED = 350;
    /// <summary>Start of the note above the line of zero delay, and height of that line above the centre, in pixels.</summary>
    const float Start = 350, Zero = -70;

    readonly SoundSource audioSource = new();
    double cycleStart;
    float latencyOffset;

    Node noteTransform = null!, lineTransform = null!, lineTouchTransform = null!;
    Label offsetTimeTouchText = null!, offsetTimeText = null!;

    public static SettingAdjustLatencyAudioController Build(Node scene, SettingPanel settings)
    {
        var screen = new SettingAdjustLatencyAudioController();
        var (field, controls) = screen.Build(scene, "Check", settings);
        screen.BuildField(AddView(field, height: 880));
        screen.BuildControls(controls);
        return screen;
    }

    void BuildField(Node view)
    {
        view.Caption("Tap when you hear the click.", TextSize.Large, Theme.Cream, Align.Center).Node.Sized(930, 60).Top(14);
        AddDottedLine(view, 900, Theme.Mist.Fade(0.4f)).Center(0, Zero);
        lineTransform = view.Picture("line", Atlas.Get("logo")["rope"], 0.84f).Node;
        lineTouchTransform = view.Box("tap");
        lineTouchTransform.Plate("edge", "", Theme.Deep).Sized(236, 30).Center();
        lineTouchTransform.Plate("mark", "", Theme.Coral).Sized(220, 14).Center();
        offsetTimeTouchText = lineTouchTransform.Text("offset", 46, Theme.Coral, Align.Left, Theme.Title);
        offsetTimeTouchText.Node.Sized(300, 64).Center(290);
        noteTransform = view.Box("note");
        noteTransform.Add<Image>();
    }

    void BuildControls(Node controls)
    {
        const float StepperHeight = 170;
        var row = controls.Box("delay").Row(gap: 20);
        AddStep("minus", -1);
        offsetTimeText = row.Box("room").Tall(StepperHeight).Flex().Text("value", 96, Theme.Cream, Align.Center, Theme.Title);
        offsetTimeText.Node.Stretch();
        AddStep("plus", 1);
        controls.Caption("Use − and + to move the line onto your mark.", TextSize.Medium, Theme.Mist, Align.Center);
        TapPad.Build(controls, 96, OnClickButtonTouchNote).Tall(210);
        var foot = controls.Box("foot").Row(gap: 16);
        foot.Button("Reset", "dusk", TextSize.Large, OnClickButtonResetOffsetTime).Node.Tall(120).Flex();
        foot.Button("Done", "dusk", TextSize.Large, OnClickButtonDone).Node.Tall(120).Flex();

        void AddStep(string icon, int direction) =>
            row.IconButton(icon, "second", 180, () => Step(direction)).Node.Sized(210, StepperHeight);
    }

    protected override void OnShow()
    {
        base.OnShow();
        audioSource.Clip = Resources.Find<Sound>("Audio/latency-click");
        lineTouchTransform.Active = false;
        var head = NoteSkin.Chosen().Lanes[0]; // loaded late, as the atlas page is large
        var note = noteTransform.Get<Image>()!;
        (note.Sprite, note.Color) = (head.Head, head.Tint);
        noteTransform.Sized(head.Head.Size.X * 0.6f, head.Head.Size.Y * 0.6f);
        ShowOffset(Delay);
        StartCycle(SoundSystem.Main.HeardTime);
    }

    protected override void OnHide()
    {
        audioSource.Stop();
        base.OnHide();
    }

    protected override void OnFrame()
    {
        var now = SoundSystem.Main.HeardTime;
        if (now >= cycleStart + CYCLE_TIME) StartCycle(now < cycleStart + 2 * CYCLE_TIME ? cycleStart + CYCLE_TIME : now);
        Put(noteTransform, HeightAt(now));
    }

    /// <summary>Height of the note above the line of zero delay, in pixels.</summary>
    float HeightAt(double moment) => Start - (float)(moment - cycleStart) * NOTE_SPEED;

    void StartCycle(double moment)
    {
        cycleStart = moment;
        audioSource.PlayAt(cycleStart + Start / NOTE_SPEED - OutputDelay);
    }

    /// <param name="moment">Real time of the tap, in seconds.</param>
    void OnClickButtonTouchNote(double moment)
    {
        var step = GameConfig.ADJUST_LATENCY_TIME_STEP;
        var early = step * (int)MathF.Round(HeightAt(moment) * 1000 / NOTE_SPEED / step);
        lineTouchTransform.Active = true;
        Put(lineTouchTransform, MathF.Round(early * NOTE_SPEED / 1000));
        offsetTimeTouchText.Text = $"{-early} ms";
    }

    void Step(int direction) => ShowOffset(latencyOffset + direction * GameConfig.ADJUST_LATENCY_TIME_STEP);

    /// <summary>Returns to the default delay of the output, without saving it yet.</summary>
    void OnClickButtonResetOffsetTime() =>
        ShowOffset(SettingController.DefaultNoteDelay(SettingController.CurrentAudioOutputDeviceSelected));

    void OnClickButtonDone()
    {
        Delay.Value = latencyOffset;
        OnClose();
    }

    void ShowOffset(float offset)
    {
        latencyOffset = Math.Clamp(offset, -GameConfig.MAX_LATENCY_AUDIO_TIME, GameConfig.MAX_LATENCY_AUDIO_TIME);
        offsetTimeText.Text = $"{latencyOffset} ms";
        Put(lineTransform, -latencyOffset * NOTE_SPEED / 1000);
    }

    static void Put(Node node, float height) => node.Center(0, height + Zero);
}
