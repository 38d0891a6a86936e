using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Songs;

namespace Hitline.Game.Songs;

/// <summary>Selects whether notes fall or rise. An ad unlocks rising notes for one song; not all songs have them.</summary>
public sealed class SelectGameNoteDirection : SongSwitch
{
    const string Name = "Rising notes";

    IconSwitch look = null!;
    SongState? state;

    public static SelectGameNoteDirection Build(Node parent)
    {
        var look = IconSwitch.Build(parent, "direction-up");
        var select = look.Node.Add(new SelectGameNoteDirection { look = look });
        look.Node.Add(new Button { Click = select.SwapGameNote });
        look.Node.WithTooltip(Name, below: true);
        return select;
    }

    public override void Init(SongState shown)
    {
        state = shown;
        Node.Active = shown.Song.hasNoteUpMode && Mode.Of(shown.Mode).Rising is not null;
        Refresh();
    }

    public void SelectGameNoteDown() => Choose(state, NoteDirection.UP_TO_DOWN);

    public void SelectGameNoteUp()
    {
        if (state is not { } chosen) return;
        if (chosen.IsNoteUpOpen) Choose(chosen, NoteDirection.DOWN_TO_UP);
        else
            OfferForAd(Name, chosen, () =>
            {
                chosen.UnlockNoteUp();
                AnalyticsEvents.OnDesignEvent("SelectGameNoteDirection:Unlock:" + chosen.Song.id);
                Choose(chosen, NoteDirection.DOWN_TO_UP);
            });
    }

    public void SwapGameNote()
    {
        if (state is { IsNoteUp: true }) SelectGameNoteDown();
        else SelectGameNoteUp();
    }

    void Choose(SongState? chosen, NoteDirection direction)
    {
        if (chosen is not null) chosen.NoteDirection = direction;
        Refresh();
    }

    void Refresh()
    {
        if (state is { } shown) look.Show(shown.IsNoteUp, !shown.IsNoteUpOpen);
    }
}
