using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Rules.Play;

/// <summary>Help for one run.</summary>
[Flags]
public enum BoostType
{
    None = 0,
    /// <summary>A larger health bar.</summary>
    Health = 1,
    /// <summary>Slower notes that pay less.</summary>
    SpeedDown = 2,
    /// <summary>Faster notes that pay more.</summary>
    SpeedUp = 4,
    /// <summary>Presses beside the notes cost nothing.</summary>
    GhostTap = 8,
    /// <summary>A star that keeps off harm, once the player calls on it.</summary>
    LuckyStar = 16,
}

/// <summary>The boosts that the player has switched on for the next run. Each lasts for that one, and none is saved.</summary>
public static class BoostSpeedState
{
    public static BoostType Active { get; set; }

    /// <summary>Those that a play has a use for.</summary>
    public static BoostType Usable(SongChoice choice)
    {
        var usable = BoostType.None;
        foreach (var boost in Enum.GetValues<BoostType>())
            if (Active.HasFlag(boost) && IsAvailable(boost, choice)) usable |= boost;
        return usable;
    }

    public static void ResetAll() => Active = BoostType.None;

    /// <summary>Whether a play has a use for a boost.</summary>
    public static bool IsAvailable(BoostType boost, SongChoice choice) => boost switch
    {
        BoostType.Health or BoostType.GhostTap or BoostType.LuckyStar when choice.Mode.TwoPlayers => false, // help for one of two would be unfair
        BoostType.GhostTap => choice.Played.Id is not (GameMode.SkywayFreePlay or GameMode.FreePlayShottingGame),
        BoostType.LuckyStar => choice.gameMode != GameMode.SkywayFreePlay && RemoteConfig.Has(RemoteFeature.LUCKY_STAR_BOOST_ITEM),
        _ => true,
    };

    /// <summary>What a boost multiplies health or speed by; none for those that do something else.</summary>
    public static float? RateOf(BoostType boost) => boost switch
    {
        BoostType.Health => GameConfig.BOOST_HEALTH_RATE,
        BoostType.SpeedDown => GameConfig.BOOST_SPEED_DOWN_RATE,
        BoostType.SpeedUp => GameConfig.BOOST_SPEED_UP_RATE,
        _ => null,
    };

    /// <summary>Factor on the speed of notes, and on the points of taps.</summary>
    public static float GetSpeedFactor(BoostType boosts) => Factor(boosts & BoostType.SpeedDown) * Factor(boosts & BoostType.SpeedUp);

    /// <summary>Factor on the most health.</summary>
    public static float GetHealthFactor(BoostType boosts) => Factor(boosts & BoostType.Health);

    static float Factor(BoostType boost) => RateOf(boost) ?? 1;
}
