using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;

namespace Hitline.Game.Play;

/// <summary>Shows the lanes with their notes, and the targets on the hit line.</summary>
public sealed class LaneFeedback : Feedback
{
    /// <summary>Alpha of the hit line's targets when the player has made them transparent.</summary>
    const float Transparent = 155 / 255f;

    readonly Dictionary<Note, BoxBase> boxes = new(128);
    readonly GameObjectPool pool = new();
    NoteSkin skin = NoteSkin.Default;
    /// <summary>The play field of each side that has one.</summary>
    readonly PlayField?[] fields = new PlayField?[2];

    /// <summary>The hit line on the player's lanes.</summary>
    public TapAreaController TapArea => fields[(int)Side.Player]!.TapArea;

    /// <summary>The object that shows a note on its way; null before and after.</summary>
    public BoxBase? BoxOf(Note note) => boxes.GetValueOrDefault(note);

    /// <summary>Builds the play field, and as many note objects as the song ever needs at once.</summary>
    public override void Begin()
    {
        base.Begin();
        var layout = Controller.Layout;
        var field = layout.FieldOf(Side.Player);
        skin = NoteSkin.Chosen(Controller.Setup.Stage);
        foreach (var side in layout.Sides) fields[(int)side] = new(Field, layout, side, skin);
        SetTapAreaTransparent();
        UpdateCorners();

        var notes = new Node("notes", Field);
        var template = new Node("note");
        template.Add(new BoxBase());
        var seconds = (field.Travel + field.Exit) / Controller.CurrentRun.Lanes.Speed;
        var maxCount = Controller.musicController.levelData.GetMaxNoteByTag("", null, seconds);
        for (var count = 0; count < maxCount; count++) pool.AddInstance(template, notes);
    }

    /// <summary>Moves the targets and keys after the height of the hit line has changed.</summary>
    public void MoveTapArea(float duration)
    {
        foreach (var field in fields) field?.Move(duration);
        UpdateCorners();
    }

    void UpdateCorners() => Controller.mapData.Backdrop.ShowCorners(Controller.Layout.ShowsCorners);

    /// <summary>Shows or hides the targets of all sides. They are hidden while the stage's opening plays.</summary>
    public void ShowTapAreas(bool isShown)
    {
        foreach (var field in fields) field?.ShowTapArea(isShown);
    }

    /// <summary>Changes the targets to another atlas; an empty name restores them. The player's own skin has priority.</summary>
    public void ChangeTapArea(string atlas)
    {
        if (SelectedCosmetics.Instance.Notes is not null) return;
        foreach (var field in fields) field?.TapArea.ApplySkin(atlas.Length > 0 ? Atlas.Get(atlas) : null);
    }

    /// <summary>Applies the transparency setting to the targets. An opponent played by the game always has dim ones.</summary>
    public void SetTapAreaTransparent()
    {
        var alpha = SettingController.TapAreaTransparentEnabled ? Transparent : 1;
        fields[(int)Side.Player]?.TapArea.UpdateTransparent(alpha);
        fields[(int)Side.Opponent]?.TapArea.UpdateTransparent(Controller.CurrentRun.IsJudged(Side.Opponent) ? alpha : 0.5f);
    }

    /// <summary>Animates a pressed target before the press is judged. A hit replaces this; a held note prevents it.</summary>
    public void ShowPress(Side side, float x)
    {
        var lane = Controller.Layout.FieldOf(side).LaneAt(x);
        if (lane >= 0 && !IsHeld(side, lane)) fields[(int)side]?.TapArea.PlayMissAnim(lane);
    }

    bool IsHeld(Side side, int lane)
    {
        var notes = Controller.CurrentRun.Lanes.InPlay;
        for (var i = 0; i < notes.Count; i++)
            if (notes[i].State == NoteState.Held && notes[i].Side == side && notes[i].Lane == lane) return true;
        return false;
    }

    /// <summary>Shows that a press has caught a lucky star.</summary>
    public void ShowStarCaught(Side side, float x)
    {
        var lane = Controller.Layout.FieldOf(side).LaneAt(x);
        if (lane >= 0) fields[(int)side]?.TapArea.PlayTouchAnim(lane);
    }

    public override void Show(in RunEvent runEvent)
    {
        base.Show(runEvent);
        switch (runEvent.Type)
        {
            case RunEventType.Appeared:
                var box = pool.Get(grow: true)!.Get<BoxBase>()!;
                box.Show(runEvent.Note!, skin, !Controller.CurrentRun.IsJudged(runEvent.Side), PictureOf(runEvent.Note!));
                boxes[runEvent.Note!] = box;
                break;
            case RunEventType.Hit:
                if (Controller.CurrentRun.IsJudged(runEvent.Side)) fields[(int)runEvent.Side]?.Hit(runEvent.Note!);
                break;
            case RunEventType.HoldEnded:
                if (Controller.CurrentRun.IsJudged(runEvent.Side)) fields[(int)runEvent.Side]?.EndHold(runEvent.Note!);
                break;
            case RunEventType.LeftLane:
                if (boxes.Remove(runEvent.Note!, out var gone)) pool.Release(gone.Node, active: false);
                break;
        }
    }

    /// <summary>The sprite that the stage defines for a tagged note; null if the note looks as usual.</summary>
    Sprite? PictureOf(Note note)
    {
        var tag = note.Data.note_tag;
        if (tag.Length == 0) return null;
        var templates = Controller.Setup.Stage.noteMappingData;
        var picture = templates.GetNoteTemplate(note.Data.note_id, tag, note.Side == Side.Player, note.IsLong);
        return picture?.Split('/') is [var page, var name] ? Atlas.Get(page)[name] : null;
    }

    public override void UpdateNotes()
    {
        Singers.Update();
        var layout = Controller.Layout;
        var lanes = Controller.CurrentRun.Lanes;
        var now = Controller.CurrentRun.Now;
        foreach (var (note, box) in boxes)
        {
            // A held note shrinks into the hit line; the rest of a released one drifts on
            var from = note.State switch
            {
                NoteState.Held => now,
                NoteState.Played when note.IsLong => note.Start + (note.End - note.Start) * note.HeldLength / note.Size,
                _ => note.Start,
            };
            var distance = (float)((from - now) * lanes.Speed);
            var at = layout.PositionOf(note.Side, note.Lane, distance);
            // The rest hasn't appeared yet
            var length = Math.Min((float)((note.End - from) * lanes.Speed), lanes[note.Side].Travel - distance);
            var isTurned = layout.IsUpsideDown(note.Side);
            box.Node.LocalRotation = isTurned ? 180 : 0;
            var coming = isTurned ? 1 : layout.ApproachSign(note.Side);
            var isSeen = Controller.CurrentRun.Shows(note);
            box.MoveTo(at, length, layout.DepthBelowWater(at), coming, Controller.GetSpeedRate(), isSeen);
        }
    }
}
