using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Flow;
using Hitline.Game.Leaderboards;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Leaderboards;
using Hitline.Rules.Songs;

namespace Hitline.Game.Songs;

/// <summary>One of the small buttons of a song, which changes how it is played or shows more of it.</summary>
public abstract class SongSwitch : Component
{
    /// <summary>Shows a song, and changes none.</summary>
    public abstract void Init(SongState shown);

    /// <summary>An icon says too little to begin an advert at once.</summary>
    protected void OfferForAdvert(string what, SongState chosen, Action earned)
    {
        if (CommonPopup.ins.OrNone() is { } popup)
            popup.Show(what, "An advert opens this for the song.", closeWhenTouchOut: true, new("With an advert", Watch, BeginsAdvert: true), new("No", popup.Hide));

        void Watch()
        {
            popup.Hide();
            Node.FindAbove<SceneController>()!.WhenHere(chosen.Song, chosen.Difficulty, () => Reward.ForAdvert(earned));
        }
    }
}

/// <summary>How a mode offers its songs.</summary>
public sealed record SongOffer
{
    public static readonly SongOffer Usual = new();

    /// <summary>With all options of a song, and its best players where somebody keeps them.</summary>
    public static SongOffer Full => Usual with { Switches = () => [.. Usual.Switches(), .. More()] };

    static IEnumerable<Func<Node, SongSwitch>> More()
    {
        if (GameConfig.CUSTOM_SONG_OPTION_ENABLE >= 1)
            yield return row => SongButton.Place(row, "options", "Song options", song => SongOptionPopup.Open(song.Song, song.Mode), _ => true);
        if (LeaderboardClient.HasSongBoards)
            yield return row => SongButton.Place(row, "trophy", "Ranks", song => SongLeaderboardController.Open(song.Song),
                song => SongLeaderboardController.IsFor(song.Mode, song.Song));
    }

    /// <summary>What comes between the press on Play and the song: a panel or a popup that goes on when the player has chosen.</summary>
    public Action<SongState, Action>? First { get; init; }

    public bool HasFavourites { get; init; } = true;

    /// <summary>The player can buy help for the next song.</summary>
    public bool HasBoosts { get; init; } = true;

    /// <summary>The tabs are the weeks of the story, not the mods.</summary>
    public bool IsByWeek { get; init; }

    /// <summary>The small buttons, from the left; the difficulties take the room that they leave.</summary>
    public Func<IReadOnlyList<Func<Node, SongSwitch>>> Switches { get; init; } = () =>
        RemoteConfig.Has(RemoteFeature.NOTE_UP_MODE) ? [SwapCharacterSelect.Place, SelectGameNoteDirection.Place] : [SwapCharacterSelect.Place];
}
