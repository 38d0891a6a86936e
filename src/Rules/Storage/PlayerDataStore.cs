namespace Hitline.Rules.Storage;

/// <summary>The player's progress and belongings, one file for each subject.</summary>
public static partial class PlayerDataStore
{
    // For the life of the process
    /// <summary>A free revival has been offered.</summary>
    public static bool freeRevivalUsed;
    /// <summary>The home screen hasn't counted this launch yet.</summary>
    public static bool isFirstHomeVisit = true;
    /// <summary>The first launch went straight into the tutorial.</summary>
    public static bool isTutorialRun;
    /// <summary>The daily gifts have opened by themselves.</summary>
    public static bool loginBonusPopupShown;

    public static void Reset() =>
        (freeRevivalUsed, isFirstHomeVisit, isTutorialRun, loginBonusPopupShown) = (false, true, false, false);
}
