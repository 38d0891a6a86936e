using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Economy;

/// <summary>Gifts for coming back: one for each day on which the player opens the game. Missed days cost nothing.</summary>
public sealed class LoginBonusMaster : TimeLimited
{
    public List<LoginBonusDayMaster> days = [];

    /// <summary>Days on which the player came.</summary>
    public int DayCount => PlayerDataStore.LoginDayCount(id);

    /// <summary>The earliest gift that waits to be claimed.</summary>
    public LoginBonusDayMaster? NextToClaim => days.Find(day => StateOf(day) == LoginDayState.Claimable);

    public bool IsOver => days.TrueForAll(day => StateOf(day) == LoginDayState.Claimed);

    public LoginDayState StateOf(LoginBonusDayMaster day) => PlayerDataStore.IsLoginBonusClaimed(id, day.day) ? LoginDayState.Claimed
        : day.day <= DayCount ? LoginDayState.Claimable : LoginDayState.Upcoming;

    /// <summary>Counts today, once. A clock that is set back counts nothing, and the next later day again.</summary>
    public void CalculateLoginBonusReward() => Prefs.Together(() =>
    {
        var today = Clock.Now.Date;
        if (today > (PlayerDataStore.LastLoginDate.Value ?? DateTime.MinValue)) PlayerDataStore.LoginDayCount(id).Value++;
        PlayerDataStore.LastLoginDate.Value = today;
    });

    /// <summary>Gives the player the earliest gift that waits.</summary>
    public void Claim()
    {
        if (NextToClaim is not { } day) return;
        RewardSystem.ins.Announce(RewardSystem.ins.HandleReceivedRewards(day.rewards, () => PlayerDataStore.IsLoginBonusClaimed(id, day.day).Value = true));
    }
}

public enum LoginDayState { Upcoming, Claimable, Claimed }

public sealed class LoginBonusDayMaster
{
    /// <summary>How many days the player must have come.</summary>
    public int day;
    /// <summary>In place of "Day" and its number.</summary>
    public string dayText = "";
    /// <summary>Their ids.</summary>
    public List<string> rewards = [];
    /// <summary>In place of the first reward's own.</summary>
    public string iconReward = "";
}

/// <summary>All weeks of gifts.</summary>
public sealed class LoginBonusCollection
{
    public List<LoginBonusMaster> listLoginBonusMasters = [];

    /// <summary>The first that holds today and still has something to give; none while gifts are switched off.</summary>
    public LoginBonusMaster? Current => GameConfig.IS_LOGIN_BONUS_ENABLED < 1 ? null : listLoginBonusMasters.Find(master => master is { IsActive: true, IsOver: false });
}
