using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Economy;

/// <summary>Daily gifts: one for each day on which the player opens the game. No gift is lost by missing a day.</summary>
public sealed class LoginBonusMaster : TimeLimited
{
    public List<LoginBonusDayMaster> days = [];

    /// <summary>Number of days on which the player has opened the game.</summary>
    public int DayCount => PlayerDataStore.LoginDayCount(id);

    /// <summary>The earliest gift that can be claimed; null for none.</summary>
    public LoginBonusDayMaster? NextToClaim => days.Find(day => StateOf(day) == LoginDayState.Claimable);

    public bool IsOver => days.TrueForAll(day => StateOf(day) == LoginDayState.Claimed);

    public LoginDayState StateOf(LoginBonusDayMaster day)
    {
        if (PlayerDataStore.IsLoginBonusClaimed(id, day.day)) return LoginDayState.Claimed;
        return day.day <= DayCount ? LoginDayState.Claimable : LoginDayState.Upcoming;
    }

    /// <summary>Counts today, but only once. Setting the clock back counts nothing, but the next day after that does.</summary>
    public void CalculateLoginBonusReward() => Prefs.RunTransaction(() =>
    {
        var today = Clock.Now.Date;
        if (today > (PlayerDataStore.LastLoginDate.Value ?? DateTime.MinValue)) PlayerDataStore.LoginDayCount(id).Value++;
        PlayerDataStore.LastLoginDate.Value = today;
    });

    /// <summary>Gives the player the earliest gift that can be claimed.</summary>
    public void Claim()
    {
        if (NextToClaim is not { } day) return;
        var received = RewardSystem.ins.HandleReceivedRewards(
            day.rewards, price: () => PlayerDataStore.IsLoginBonusClaimed(id, day.day).Value = true);
        RewardSystem.ins.Announce(received);
    }
}

public enum LoginDayState { Upcoming, Claimable, Claimed }

public sealed class LoginBonusDayMaster
{
    /// <summary>Number of days on which the player must have opened the game.</summary>
    public int day;
    /// <summary>Caption instead of "Day" and its number; empty for none.</summary>
    public string dayText = "";
    /// <summary>Ids of the rewards.</summary>
    public List<string> rewards = [];
    /// <summary>Icon instead of that of the first reward; empty for none.</summary>
    public string iconReward = "";
}

/// <summary>All series of daily gifts.</summary>
public sealed class LoginBonusCollection
{
    public List<LoginBonusMaster> listLoginBonusMasters = [];

    /// <summary>The first series that is active today and has gifts left; null for none, or if gifts are disabled.</summary>
    public LoginBonusMaster? Current => GameConfig.IS_LOGIN_BONUS_ENABLED < 1
        ? null
        : listLoginBonusMasters.Find(master => master.IsActive && !master.IsOver);
}
