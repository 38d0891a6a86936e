using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Hud;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Play;
using Hitline.Rules.Stages;

namespace Hitline.Game.Wardrobe;

/// <summary>A few notes that play themselves in a loop, to show an item in a run with the player's other ones.</summary>
sealed class SampleRun : Component, IRunOwner
{
    const float BeatSeconds = 0.5f, Beats = 13, CountInBeats = 4, Speed = 2.2f;
    /// <summary>Pixels from the top of the show point to the sample, and from there to health bar and hit line.</summary>
    const float Top = 262, BarDown = 62, LineDown = 550;
    /// <summary>World units from the hit line up to the end of the lanes, behind the health bar, and to the words.</summary>
    const float LanesUp = 2.4f, WordsUp = 1.5f;
    /// <summary>World units that the notes travel to the hit line, and over which they fade in at the start.</summary>
    const float Travel = 1.95f, FadeIn = 0.3f;
    const float EnemyDamage = 1.2f;

    /// <summary>Times and lengths in beats. The opponent's notes aren't shown, but they cost health.</summary>
    static readonly (float At, int Lane, float Held, bool IsMine)[] song =
    [
        (1, 0, 0, true), (2, 1, 0, true), (3, 2, 0, true), (4, 3, 0, true), (5, 1, 3, true), (6, 2, 0, true),
        (8.5f, 0, 0, false), (9, 0, 0, false), (9.5f, 0, 0, false), (10, 0, 0, false),
        (10, 0, 0, true), (10, 3, 0, true), (11, 1, 0, true), (11, 2, 0, true),
    ];

    readonly Field field = new(Field.PortraitLaneX, Travel, Travel, Exit: 1);
    readonly Dictionary<Note, BoxBase> boxes = [];
    readonly TouchEffect[] splashes = new TouchEffect[BoxBaseData.Lanes];
    NoteSkin skin = null!;
    Node notes = null!;
    LaneStrips strips = null!;
    TapAreaController tapArea = null!;
    TextScoreBonusEffect words = null!;
    HealthBar healthBar = null!;
    CountIn? countIn;
    Run run = null!;
    int combo;

    /// <param name="shownKind">The type of the item. For all other types, the player's own items are used.</param>
    public static void Build(Node parent, CharacterResource shown, CharacterResourceCollection shownKind)
    {
        var looks = SelectedCosmetics.Instance;
        parent = parent.Plate("water", "", Theme.River).Stretch(top: Top);
        parent.Add<ClipMask>();
        var sample = new SampleRun { skin = shownKind == looks.notes ? NoteSkin.Of(shown) : NoteSkin.Chosen() };
        var water = parent.Box("lanes").Sized(0, 0).Top(LineDown);
        water.LocalScale = new(Metrics.PixelsPerUnit);
        sample.strips = LaneStrips.Build(water, sample.skin, sample.field, LanesUp);
        PlayField.AddRope(water);
        sample.tapArea = TapAreaController.Build(water, sample.skin, sample.field.LaneX);
        var text = new Node("words", water) { LocalPosition = new(0, WordsUp) };
        TextScoreBonusEffect.Build(text, PageOf(looks.comboTexts, looks.ComboTextPage));
        sample.words = text.Get<TextScoreBonusEffect>()!;
        sample.notes = new Node("notes", water);
        for (var lane = 0; lane < BoxBaseData.Lanes; lane++)
        {
            var splash = new Node("splash", water) { LocalPosition = new(sample.field.LaneX[lane], 0) };
            TouchEffect.Build(splash, PageOf(looks.touchEffects, looks.TouchPage), sample.skin);
            sample.splashes[lane] = splash.Get<TouchEffect>()!;
        }
        sample.healthBar = HealthBar.Build(parent, PageOf(looks.healthBars, looks.HealthBarPage));
        sample.healthBar.Node.Top(BarDown);
        sample.healthBar.ShowSingers(SingerOf(SelectedCharacterResource.Instance.players, Cast.DefaultPlayer),
            SingerOf(SelectedCharacterResource.Instance.opponents, Cast.DefaultOpponent));
        if (shownKind == looks.countDowns)
        {
            sample.countIn = CountIn.Build(parent, shown.Drawing);
            sample.countIn.Node.Center(0, 40);
        }
        parent.Add(sample);

        string PageOf(CharacterResourceCollection kind, string worn) => shownKind == kind ? shown.Drawing : worn;
        static Character? SingerOf(CharacterResourceCollection kind, string usual) =>
            Cast.Build(kind.GetCustom()?.Drawing ?? usual).Get<Character>();
    }

    public void OnRunEvent(in RunEvent runEvent)
    {
        switch (runEvent)
        {
            case { Type: RunEventType.Appeared, Side: Side.Player, Note: { } note }:
                var box = new Node("note", notes).Add(new BoxBase());
                boxes[note] = box;
                box.Show(note, skin, isOpponent: false);
                break;
            case { Type: RunEventType.Hit, Side: Side.Player, Note: { } note }:
                splashes[note.Lane].Play(note.Lane);
                words.PlayEffectByState(JudgementKind.PERFECT, ++combo, "", 0);
                if (!note.IsLong) tapArea.PlayTouchAnim(note.Lane);
                else LightLane(note.Lane, on: true);
                break;
            case { Type: RunEventType.HoldEnded, Side: Side.Player, Note: { } note }:
                LightLane(note.Lane, on: false);
                break;
            case { Type: RunEventType.LeftLane, Note: { } note } when boxes.Remove(note, out var gone):
                gone.Node.Destroy();
                break;
            case { Type: RunEventType.Health }:
                healthBar.UpdateBar();
                break;
        }
    }

    public bool TakesOver(EventTriggerType question, Note note) => false;

    public bool TryCollect(in LaneTouch touch) => false;

    protected override void OnCreate() => Begin();

    protected override void OnFrame()
    {
        run.Advance(run.Now + GameTime.Delta);
        if (run.IsOver) Begin();
        foreach (var (note, box) in boxes)
        {
            var from = note.State == NoteState.Held ? run.Now : note.Start;
            var up = (float)(from - run.Now) * Speed;
            box.Color = Color.White.Fade(Math.Clamp((Travel - up) / FadeIn, 0, 1));
            box.MoveTo(new(field.LaneX[note.Lane], up), (float)(note.End - from) * Speed, Travel - up, 1, 1, isSeen: true);
        }
    }

    void Begin()
    {
        foreach (var box in boxes.Values) box.Node.Destroy();
        boxes.Clear();
        combo = 0;
        var from = countIn is null ? 0 : CountInBeats;
        var level = new LevelData();
        foreach (var (at, lane, held, isMine) in song)
        {
            level.boxes.Add(new()
            {
                note_id = lane, start_time = (from + at) * BeatSeconds,
                length = held * BeatSeconds, mustHitSection = isMine,
            });
        }
        var rules = new RunRules
        {
            StartSpeed = Speed, IsBotPlay = true, KeepsScore = false, CanDie = false, ShowOpponentNotes = false,
        };
        run = new(new Lanes(level, field, field), rules, new() { EnemyDamage = EnemyDamage }, new(), this);
        run.Begin(0, (from + Beats) * BeatSeconds);
        healthBar.Init(run.Health);
        countIn?.Play(BeatSeconds, isHeard: false);
    }

    void LightLane(int lane, bool on)
    {
        if (on) tapArea.StartLongTouchAnim(lane);
        else tapArea.EndLongTouchAnim(lane);
        strips.Light(lane, on);
    }
}
