using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Play;

public enum DiskState
{
    Covered,
    /// <summary>The song of the plate is being prepared or played.</summary>
    Open,
    Served,
}

/// <summary>A plate of the food cart. Under its cover is a song, and winning this song puts a dish on the plate.</summary>
public sealed class Disk
{
    public DiskState State { get; internal set; }
    public Song song { get; internal set; } = null!;
    public FoodRecord? food { get; internal set; }

    /// <summary>Health that eating the dish gives.</summary>
    public int HealthValue { get; internal set; }
}

/// <summary>
/// The table of the food mode. The player opens one plate after the other, each for a short song. Health carries over
/// from song to song, and only eating restores it.
/// </summary>
public sealed class FoodTable
{
    /// <summary>Id of the saved high score, the most dishes eaten in one game.</summary>
    public const string HighScoreId = "disk";

    readonly IReadOnlyList<Song> songs;
    readonly Dice dice;
    readonly List<Song> songPool = [];
    int opened;

    /// <param name="plates">Number of plates; there are none if there are no songs.</param>
    /// <param name="healthFactor">Factor of a boost on the health at the start.</param>
    public FoodTable(int plates, IReadOnlyList<Song> songs, Dice dice, float healthFactor = 1)
    {
        (this.songs, this.dice) = (songs, dice);
        disks = [.. Enumerable.Range(0, songs.Count > 0 ? plates : 0).Select(_ => new Disk())];
        foreach (var disk in disks) Cover(disk);
        Health.Set(GameConfig.MAX_HEALTH * healthFactor / 2);
    }

    public IReadOnlyList<Disk> disks { get; }

    /// <summary>The plate whose song is being prepared or played; null if there is none.</summary>
    public Disk? currentDisk { get; private set; }

    /// <summary>Difficulty of the song that was opened last: easy, normal and hard in turn.</summary>
    public Difficulty Difficulty { get; private set; }

    /// <summary>Whether a plate has been opened, so that leaving now would give something up.</summary>
    public bool HasBegun => opened > 0;

    /// <summary>Number of dishes eaten.</summary>
    public int totalDisk { get; private set; }

    public bool IsFull => Health.Current >= Health.Max;

    /// <summary>The health for the runs of all songs. Hits and holds don't increase it.</summary>
    public Health Health { get; } = new(GameConfig.MAX_HEALTH_FOOD_SONG)
    {
        IncreaseRatio = 0,
        LongNoteRatio = 0,
        WrongTapDamage = 1,
        HealthAfterRevival = GameConfig.MAX_HEALTH,
    };

    /// <summary>Opens a covered plate, unless a song is in progress. Returns whether it did.</summary>
    public bool Open(Disk disk)
    {
        if (currentDisk is not null || disk.State != DiskState.Covered) return false;
        currentDisk = disk;
        disk.State = DiskState.Open;
        Difficulty = (Difficulty)(opened++ % 3);
        return true;
    }

    /// <summary>Puts a dish on the plate whose song was won. A harder or faster song makes the dish give more health.</summary>
    public void Serve(FoodRecord food, float speedRate)
    {
        if (currentDisk is not { } disk) return;
        disk.State = DiskState.Served;
        disk.food = food;
        disk.HealthValue = (int)Difficulty + (int)speedRate + GameConfig.DEFAULT_HEALTH_INCREASE_FOOD;
        currentDisk = null;
        Health.Attach(null);
    }

    /// <summary>Eats a dish and covers its plate with another song. Returns false while a song is in progress.</summary>
    public bool Eat(Disk disk)
    {
        if (currentDisk is not null || disk.State != DiskState.Served) return false;
        totalDisk++;
        // Saved at once, because players may leave before they lose
        PlayerDataStore.SetHighScore(GameMode.Food, HighScoreId, totalDisk);
        Health.Overheal(disk.HealthValue);
        Cover(disk);
        return true;
    }

    /// <summary>Covers a plate with a random song. No song comes again before all others have come.</summary>
    void Cover(Disk disk)
    {
        if (songPool.Count == 0) songPool.AddRange(songs);
        disk.State = DiskState.Covered;
        disk.food = null;
        disk.song = dice.Pick(songPool);
        songPool.Remove(disk.song);
    }
}
