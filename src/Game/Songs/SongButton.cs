using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Songs;

namespace Hitline.Game.Songs;

/// <summary>A small button that opens something about a song, such as its options or its leaderboard.</summary>
public sealed class SongButton : SongSwitch
{
    SongState? state;

    public required Action<SongState> Open { get; init; }

    /// <summary>Whether a song has this button.</summary>
    public required Predicate<SongState> IsFor { get; init; }

    public static SongButton Build(Node parent, string icon, string caption, Action<SongState> open, Predicate<SongState> isFor)
    {
        var look = IconSwitch.Build(parent, icon);
        look.Show(on: false, costsAd: false);
        var button = look.Node.Add(new SongButton { Open = open, IsFor = isFor });
        look.Node.Add(new Button { Click = button.Press });
        look.Node.WithTooltip(caption, below: true);
        return button;
    }

    public override void Init(SongState shown)
    {
        state = shown;
        Node.Active = IsFor(shown);
    }

    void Press()
    {
        if (state is { } shown) Open(shown);
    }
}
