using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;

namespace Hitline.Game.Hud;

/// <summary>
/// Shows the judgement of each hit, and a splash for perfect ones, which is repeated while a long note is held. The effects are
/// reused during a song.
/// </summary>
public class HitEffects : Component
{
    /// <summary>
    /// Effects of each kind that are created in advance: as many as are visible at the busiest moments. More are added when
    /// needed.
    /// </summary>
    const int PoolSize = 10;

    /// <summary>Length of a held note between two splashes, in world units.</summary>
    const float HoldSplashLength = 3;

    /// <summary>Scale of the judgement words, which keeps them from covering the notes.</summary>
    const float WordsSize = 0.65f;

    readonly float[] splashedLength = new float[2 * BoxBaseData.Lanes];
    /// <summary>Pools of judgement words and splashes, by the name of their atlas.</summary>
    readonly Dictionary<string, GameObjectPool> textPools = [], touchPools = [];
    readonly TextScoreBonusEffect?[] lastTexts = new TextScoreBonusEffect?[2];
    int textEffectOrder = DrawOrders.Words;
    string chosenTextPage = "", chosenTouchPage = "";

    public required GameController controller { get; init; }

    /// <summary>Returns the combo of a side; null if the run only has one combo.</summary>
    public Func<Side, int>? ComboOf { get; set; }

    /// <summary>Shows a judgement with its combo and timing.</summary>
    public void ShowText(JudgementKind kind, int combo, ReadOnlySpan<char> info = default, Side side = Side.Player)
    {
        if (++textEffectOrder >= DrawOrders.Notes) textEffectOrder = DrawOrders.Words;
        ref var lastText = ref lastTexts[(int)side];
        lastText?.HideText();
        var ofStage = controller.mapData.textScoreBonusEffect;
        var page = ofStage.Length > 0 ? ofStage : chosenTextPage;
        var text = GetTextPool(page).Get(grow: true)!.Get<TextScoreBonusEffect>()!;
        lastTexts.AsSpan().Replace(text, null); // the other side may have used this pooled effect before
        lastText = text;
        text.Node.LocalPosition = GetTextPosition(side);
        text.Node.LocalScale = new(WordsSize);
        text.Node.LocalRotation = controller.Layout.IsUpsideDown(side) ? 180 : 0;
        text.PlayEffectByState(kind, combo, info, textEffectOrder);
    }

    public void ShowTouch(Vector2 at, int lane, bool isDownToUp = false)
    {
        if (!SettingController.IsShowNoteSplash) return;
        var effect = GetTouchPool().Get(grow: true)!.Get<TouchEffect>()!;
        effect.Node.LocalPosition = at;
        effect.SetEffectDirection(isDownToUp);
        effect.Play(lane);
    }

    protected override void OnCreate()
    {
        chosenTextPage = SelectedCosmetics.Instance.ComboTextPage;
        chosenTouchPage = SelectedCosmetics.Instance.TouchPage;
        GetTextPool(chosenTextPage);
        GetTouchPool();
        controller.RunEventRaised += OnRunEvent;
        // Creates the splashes of a new stage in advance, so that the first hit on it isn't delayed
        controller.mapData.SingersChanged += () => GetTouchPool();
    }

    protected override void OnDestroy() => controller.RunEventRaised -= OnRunEvent;

    Vector2 GetTextPosition(Side side)
    {
        var shift = controller.mapData.HasVisibleText ? controller.Layout.JudgementShift : 0;
        return controller.Layout.JudgementPosition(side) + new Vector2(0, shift);
    }

    protected override void OnFrame()
    {
        if (controller.mapData.HasVisibleText)
        {
            for (var side = 0; side < lastTexts.Length; side++)
                if (lastTexts[side] is { } text) text.Node.LocalPosition = GetTextPosition((Side)side);
        }
        if (!controller.isPlaying || controller.CurrentRun.Course is not Lanes lanes) return;
        var notes = lanes.InPlay;
        var now = controller.CurrentRun.Now;
        for (var i = 0; i < notes.Count; i++)
        {
            var note = notes[i];
            if (note.State != NoteState.Held || note.Judgement != JudgementKind.PERFECT) continue;
            if (!controller.CurrentRun.IsJudged(note.Side)) continue;
            var heldFraction = (now - Math.Max(note.Start, note.TouchedAt)) / (note.End - note.Start);
            var held = note.Size * (float)heldFraction;
            ref var splashed = ref SplashedLength(note);
            if (held < splashed + HoldSplashLength) continue;
            splashed += HoldSplashLength;
            Splash(note);
        }
    }

    void OnRunEvent(RunEvent runEvent)
    {
        if (!controller.CurrentRun.IsJudged(runEvent.Side)) return;
        var isMiss = runEvent.Type is RunEventType.Missed or RunEventType.WrongTap;
        if (isMiss) lastTexts[(int)runEvent.Side]?.HideText(); // no praise after a miss
        if (runEvent is not { Type: RunEventType.Hit, Note: { } note }) return;
        SplashedLength(note) = 0;
        Span<char> late = stackalloc char[24];
        var length = 0;
        var hasTiming = controller.CurrentRun.Course is Lanes;
        if (hasTiming) late.TryWrite($"{note.LateMs} ms", out length);
        ShowText(runEvent.Judgement, ComboOf?.Invoke(note.Side) ?? controller.combo, late[..length], note.Side);
        if (runEvent.Judgement == JudgementKind.PERFECT) Splash(note);
    }

    GameObjectPool GetTextPool(string page)
    {
        if (textPools.TryGetValue(page, out var existing)) return existing;
        return textPools[page] = CreatePool(page, (node, art) => TextScoreBonusEffect.Build(node, art));
    }

    /// <summary>Returns the splashes that the player has chosen, or else those of the visible stage or of the song.</summary>
    GameObjectPool GetTouchPool()
    {
        var stage = controller.mapData;
        var ofStage = stage.ShownRecord.touchEffect;
        if (ofStage.Length == 0) ofStage = stage.Record.touchEffect;
        var page = ofStage.Length > 0 && chosenTouchPage == SelectedCosmetics.DefaultPage ? ofStage : chosenTouchPage;
        if (touchPools.TryGetValue(page, out var existing)) return existing;
        return touchPools[page] = CreatePool(page,
            (node, art) => TouchEffect.Build(node, art, NoteSkin.Chosen(controller.Setup.Stage)));
    }

    void Splash(Note note) =>
        ShowTouch(controller.Layout.PositionOf(note.Side, note.Lane, 0), note.Lane, controller.Layout.MirrorSign(note.Side) < 0);

    ref float SplashedLength(Note note) => ref splashedLength[note.Lane + BoxBaseData.Lanes * (int)note.Side];

    // The build action gets the name of the atlas as an argument, because capturing it would allocate memory at every hit
    GameObjectPool CreatePool(string page, Action<Node, string> build)
    {
        var template = new Node("effect");
        build(template, page);
        var pool = new GameObjectPool();
        for (var i = 0; i < PoolSize; i++) pool.AddInstance(template, Node);
        return pool;
    }
}
