using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Flow;
using Hitline.Game.Leaderboards;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Leaderboards;
using Hitline.Rules.Songs;

namespace Hitline.Game.Songs;

/// <summary>A small button of a song that changes how the song is played or shows more about it.</summary>
public abstract class SongSwitch : Component
{
    /// <summary>Shows the state of a song without changing it.</summary>
    public abstract void Init(SongState shown);

    /// <summary>Asks before an ad starts, because the icon alone doesn't announce one.</summary>
    protected void OfferForAd(string what, SongState chosen, Action earned)
    {
        if (CommonPopup.ins.OrNull() is not { } popup) return;
        popup.Show(what, "Unlock it for this song?", closeWhenTouchOut: true,
            new("Watch an ad", Watch, StartsAd: true), new("No", popup.Hide));

        void Watch()
        {
            popup.Hide();
            SongFetcher.WhenDownloaded(this, chosen.Song, chosen.Difficulty, () => Reward.ForAd(earned));
        }
    }
}

/// <summary>What the song list of a mode offers.</summary>
public sealed record SongListOptions
{
    public static readonly SongListOptions Default = new();

    /// <summary>Adds the options of a song, and its leaderboard if a server provides one.</summary>
    public static SongListOptions Full => Default with { Switches = () => [.. Default.Switches(), .. More()] };

    static IEnumerable<Func<Node, SongSwitch>> More()
    {
        if (GameConfig.CUSTOM_SONG_OPTION_ENABLE >= 1)
        {
            yield return row => SongButton.Build(row, "options", "Song options",
                song => SongOptionPopup.Open(song.Song, song.Mode), _ => true);
        }
        if (LeaderboardClient.HasSongBoards)
        {
            yield return row => SongButton.Build(row, "trophy", "Rankings",
                song => SongLeaderboardController.Open(song.Song),
                song => SongLeaderboardController.IsFor(song.Mode, song.Song));
        }
    }

    /// <summary>Opens a panel before the song, and calls the action once the player has chosen; null to start at once.</summary>
    public Action<SongState, Action>? BeforePlay { get; init; }

    public bool HasFavourites { get; init; } = true;

    /// <summary>Whether the player can buy boosts for the next song.</summary>
    public bool HasBoosts { get; init; } = true;

    /// <summary>Whether there are tabs for the weeks of the story instead of the mods.</summary>
    public bool IsByWeek { get; init; }

    /// <summary>Creates the small buttons, from left to right. The difficulties take up the rest of the row.</summary>
    public Func<IReadOnlyList<Func<Node, SongSwitch>>> Switches { get; init; } = () =>
        RemoteConfig.Has(RemoteFeature.NOTE_UP_MODE)
            ? [SwapCharacterSelect.Build, SelectGameNoteDirection.Build]
            : [SwapCharacterSelect.Build];
}
