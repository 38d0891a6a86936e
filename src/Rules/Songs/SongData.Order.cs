using System.Globalization;
using Hitline.Rules.Config;

namespace Hitline.Rules.Songs;

// Order and numbers of the weeks and prices of the songs, as the configuration sets them.
public sealed partial class SongData
{
    /// <summary>The original values of the catalogue, from which all others are calculated each time.</summary>
    List<Authored>? authored;

    sealed record Authored(Song Song, int Week, SongUnlockType UnlockType, int Price);

    public void Prepare()
    {
        authored ??= [.. listSong.Select(song => new Authored(song, song.week, song.unlockType, song.numCoinUnlock))];
        SetPrices(authored);
        SetOrder(authored);
    }

    /// <summary>Gives every few songs a coin price, each higher than the last.</summary>
    static void SetPrices(List<Authored> authored)
    {
        foreach (var entry in authored)
        {
            entry.Song.unlockType = entry.UnlockType;
            entry.Song.numCoinUnlock = entry.Price;
        }

        var prices = CoinPrices.OfSongs;
        if (!prices.IsEnabled) return;
        for (var index = 1; index < authored.Count; index++)
        {
            var song = authored[index].Song;
            if (song.unlockType == SongUnlockType.BY_COIN && song.numCoinUnlock != -1) continue;
            var price = prices.PriceAt(index);
            song.unlockType = price is null ? SongUnlockType.BY_ADS : SongUnlockType.BY_COIN;
            song.numCoinUnlock = price ?? -1;
        }
    }

    /// <summary>
    /// Sorts the weeks. Each digit of the setting stands for a week, 1 for week 0; weeks without one come last.
    /// </summary>
    void SetOrder(List<Authored> authored)
    {
        var digits = GameConfig.SONG_DATA_WEEK_SORT.ToString(CultureInfo.InvariantCulture);
        var weeks = digits.Select(digit => digit - '1').ToList();
        var ordered = authored.OrderBy(PositionOf).ToList();
        listSong = [.. ordered.Select(entry => entry.Song)];
        var number = 0;
        for (var index = 0; index < ordered.Count; index++)
        {
            if (index > 0 && ordered[index].Week != ordered[index - 1].Week) number++;
            listSong[index].week = number;
        }

        int PositionOf(Authored entry)
        {
            var position = weeks.IndexOf(entry.Week);
            return position >= 0 ? position : weeks.Count;
        }
    }
}
