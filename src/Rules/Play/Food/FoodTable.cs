using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Play;

public enum DiskState
{
    Covered,
    /// <summary>Its song is being prepared or played.</summary>
    Open,
    Served,
}

/// <summary>A plate of the food cart: under its cover waits a song, and a won song leaves a dish.</summary>
public sealed class Disk
{
    public DiskState State { get; internal set; }
    public Song song { get; internal set; } = null!;
    public FoodRecord? food { get; internal set; }

    /// <summary>What eating the dish gives.</summary>
    public int Worth { get; internal set; }
}

/// <summary>
/// The table of a hungry singer. One plate after the other is opened for a short song; only eating gives health, which lasts
/// from song to song.
/// </summary>
public sealed class FoodTable
{
    /// <summary>The id under which the most dishes of one run are kept.</summary>
    public const string Best = "disk";

    readonly IReadOnlyList<Song> songs;
    readonly Dice dice;
    readonly List<Song> songPool = [];
    int opened;

    /// <param name="plates">None are laid when there are no songs.</param>
    /// <param name="healthFactor">What a boost makes of the first health.</param>
    public FoodTable(int plates, IReadOnlyList<Song> songs, Dice dice, float healthFactor = 1)
    {
        (this.songs, this.dice) = (songs, dice);
        disks = [.. Enumerable.Range(0, songs.Count > 0 ? plates : 0).Select(_ => new Disk())];
        foreach (var disk in disks) Cover(disk);
        Health.Set(GameConfig.MAX_HEALTH * healthFactor / 2);
    }

    public IReadOnlyList<Disk> disks { get; }

    /// <summary>The plate whose song is being prepared or played.</summary>
    public Disk? currentDisk { get; private set; }

    /// <summary>Of the song that was opened last: the first is easy, the next normal, then hard, and round again.</summary>
    public Difficulty Difficulty { get; private set; }

    /// <summary>A cover was lifted: who leaves now gives something up.</summary>
    public bool HasBegun => opened > 0;

    /// <summary>Dishes eaten.</summary>
    public int totalDisk { get; private set; }

    /// <summary>Nobody could eat more.</summary>
    public bool IsFull => Health.Current >= Health.Max;

    /// <summary>For the runs of all songs. Hits and holds give none.</summary>
    public Health Health { get; } = new(GameConfig.MAX_HEALTH_FOOD_SONG)
    {
        IncreaseRatio = 0, LongNoteRatio = 0, WrongTapDamage = 1, Revived = GameConfig.MAX_HEALTH,
    };

    /// <summary>Takes the cover off, unless another song is going on.</summary>
    public bool Open(Disk disk)
    {
        if (currentDisk is not null || disk.State != DiskState.Covered) return false;
        (currentDisk, disk.State) = (disk, DiskState.Open);
        Difficulty = (Difficulty)(opened++ % 3);
        return true;
    }

    /// <summary>The song is won, and leaves a dish. Harder and faster songs make it more nourishing.</summary>
    public void Serve(FoodRecord food, float speedRate)
    {
        if (currentDisk is not { } disk) return;
        (disk.State, disk.food, disk.Worth) = (DiskState.Served, food, (int)Difficulty + (int)speedRate + GameConfig.DEFAULT_HEALTH_INCREASE_FOOD);
        currentDisk = null;
        Health.Attach(null);
    }

    /// <summary>Eats a dish, unless a song is going on. The plate is covered again, with another song.</summary>
    public bool Eat(Disk disk)
    {
        if (currentDisk is not null || disk.State != DiskState.Served) return false;
        totalDisk++;
        PlayerDataStore.SetHighScore(GameMode.Food, Best, totalDisk); // at once: players may leave before they lose
        Health.Feed(disk.Worth);
        Cover(disk);
        return true;
    }

    /// <summary>No song comes twice before all have come.</summary>
    void Cover(Disk disk)
    {
        if (songPool.Count == 0) songPool.AddRange(songs);
        (disk.State, disk.food, disk.song) = (DiskState.Covered, null, dice.Pick(songPool));
        songPool.Remove(disk.song);
    }
}
