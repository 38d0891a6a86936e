namespace Hitline.Rules.Config;

/// <summary>
/// Coin prices in a list of songs or characters: every few entries one has a price, and each price is higher than the last.
/// </summary>
public readonly record struct CoinPrices(int Interval, int First, int Increase, int Max)
{
    const int Unlimited = 99_999_999;

    public static CoinPrices OfSongs => new(
        GameConfig.NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN,
        GameConfig.NUM_COIN_UNLOCK_EACH_SONG,
        GameConfig.NUM_COIN_INCREASE_FOR_EACH_SONG_NEED_UNLOCK,
        GameConfig.MAX_COIN_NEED_TO_UNLOCK_SONG);

    public static CoinPrices OfCharacters => new(
        GameConfig.NUM_CHARACTER_BEFORE_CHARACTER_MUST_UNLOCK_BY_COIN,
        GameConfig.NUM_COIN_UNLOCK_CHARACTER_DEFAULT,
        GameConfig.NUM_COIN_INCREASE_FOR_EACH_CHARACTER_NEED_UNLOCK,
        GameConfig.MAX_COIN_NEED_TO_UNLOCK_CHARACTER);

    /// <summary>Whether anything is sold for coins.</summary>
    public bool IsEnabled => GameConfig.IS_COIN_SYSTEM_ENABLED >= 1 && Interval > 0;

    /// <summary>Price of the entry at an index, counted from 0; null if it isn't sold. The first entry never is.</summary>
    public int? PriceAt(int index)
    {
        if (!IsEnabled || index <= 0 || index % Interval != 0) return null;
        var price = First + (long)Increase * (index / Interval - 1);
        return (int)Math.Min(price, Max < 1 ? Unlimited : Max);
    }
}
