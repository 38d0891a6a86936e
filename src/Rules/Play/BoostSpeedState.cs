using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Play;

/// <summary>A boost that lasts for one run.</summary>
[Flags]
public enum BoostType
{
    None = 0,
    /// <summary>A larger health bar.</summary>
    Health = 1,
    /// <summary>Slower notes that earn fewer points.</summary>
    SpeedDown = 2,
    /// <summary>Faster notes that earn more points.</summary>
    SpeedUp = 4,
    /// <summary>Wrong presses cost nothing.</summary>
    GhostTap = 8,
    /// <summary>A star that protects the player for a few seconds once activated.</summary>
    LuckyStar = 16,
}

/// <summary>The boosts switched on for the next run. They apply to that run only and are never saved.</summary>
public static class BoostSpeedState
{
    public static BoostType Active { get; set; }

    /// <summary>Returns the active boosts that can be used with a choice of song and mode.</summary>
    public static BoostType Usable(SongChoice choice)
    {
        var usable = BoostType.None;
        foreach (var boost in Enum.GetValues<BoostType>())
            if (Active.HasFlag(boost) && IsAvailable(boost, choice)) usable |= boost;
        return usable;
    }

    public static void ResetAll() => Active = BoostType.None;

    /// <summary>Whether a boost can be used with a choice of song and mode.</summary>
    public static bool IsAvailable(BoostType boost, SongChoice choice) => boost switch
    {
        // Helping only one of two players would be unfair
        BoostType.Health or BoostType.GhostTap or BoostType.LuckyStar when choice.Mode.TwoPlayers => false,
        BoostType.GhostTap => choice.RunMode.Id is not (GameMode.SkywayFreePlay or GameMode.FreePlayShottingGame),
        BoostType.LuckyStar =>
            choice.gameMode != GameMode.SkywayFreePlay && RemoteConfig.Has(RemoteFeature.LUCKY_STAR_BOOST_ITEM),
        _ => true,
    };

    /// <summary>Returns the factor of a boost on health or note speed; null for boosts that do something else.</summary>
    public static float? RateOf(BoostType boost) => boost switch
    {
        BoostType.Health => GameConfig.BOOST_HEALTH_RATE,
        BoostType.SpeedDown => GameConfig.BOOST_SPEED_DOWN_RATE,
        BoostType.SpeedUp => GameConfig.BOOST_SPEED_UP_RATE,
        _ => null,
    };

    /// <summary>Returns the factor on the speed of notes, which is also the factor on the points of taps.</summary>
    public static float GetSpeedFactor(BoostType boosts) =>
        Factor(boosts & BoostType.SpeedDown) * Factor(boosts & BoostType.SpeedUp);

    /// <summary>Returns the factor on maximum health.</summary>
    public static float GetHealthFactor(BoostType boosts) => Factor(boosts & BoostType.Health);

    static float Factor(BoostType boost) => RateOf(boost) ?? 1;
}
