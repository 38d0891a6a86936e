namespace Hitline.Base;

public static class ListExtensions
{
    /// <summary>Shuffles the list in place, with <see cref="Dice.Shared"/> unless other dice are given.</summary>
    public static void Shuffle<T>(this IList<T> list, Dice? dice = null)
    {
        dice ??= Dice.Shared;
        for (var count = list.Count; count > 1; count--)
        {
            var other = dice.Int(0, count);
            (list[count - 1], list[other]) = (list[other], list[count - 1]);
        }
    }

    /// <summary>Returns up to <paramref name="count"/> of the items, each at most once, in random order.</summary>
    public static IEnumerable<T> TakeRandom<T>(this IEnumerable<T> items, int count, Dice? dice = null)
    {
        var copy = items.ToArray();
        copy.Shuffle(dice);
        return copy.Take(count);
    }
}
