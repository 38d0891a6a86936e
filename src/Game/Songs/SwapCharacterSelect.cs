using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Net;
using Hitline.Rules.Songs;

namespace Hitline.Game.Songs;

/// <summary>Selects whose part the player sings. An ad unlocks the opponent's part for one song.</summary>
public sealed class SwapCharacterSelect : SongSwitch
{
    const string Name = "Sing the opponent’s part";

    IconSwitch look = null!;
    SongState? state;

    public bool isSwapCharacter { get; private set; }

    public static SwapCharacterSelect Build(Node parent)
    {
        var look = IconSwitch.Build(parent, "swap");
        var select = look.Node.Add(new SwapCharacterSelect { look = look });
        look.Node.Add(new Button { Click = select.SwapCharacter });
        look.Node.WithTooltip(Name, below: true);
        return select;
    }

    /// <summary>Shows a song, with its first character selected.</summary>
    public override void Init(SongState shown)
    {
        state = shown;
        SelectChar1();
    }

    public void SelectChar1() => Show(swapped: false);

    public void SelectChar2()
    {
        if (state is not { } chosen) return;
        if (chosen.IsSecondCharacterOpen) Show(swapped: true);
        else
            OfferForAd(Name, chosen, () =>
            {
                chosen.UnlockSecondCharacter();
                AnalyticsEvents.OnDesignEvent("SwapCharacter:Unlock:" + chosen.Song.id);
                if (state == chosen) Show(swapped: true);
            });
    }

    public void SwapCharacter()
    {
        if (isSwapCharacter) SelectChar1();
        else SelectChar2();
    }

    void Show(bool swapped)
    {
        isSwapCharacter = swapped;
        look.Show(swapped, state is { IsSecondCharacterOpen: false });
    }
}
