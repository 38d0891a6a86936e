namespace Hitline.Rules.Storage;

/// <summary>The player's saved progress and belongings, in one file for each subject.</summary>
public static partial class PlayerDataStore
{
    // Kept only until the game is closed
    /// <summary>Whether a free revival has been offered.</summary>
    public static bool freeRevivalUsed;
    /// <summary>True until the home screen has counted this launch.</summary>
    public static bool isFirstHomeVisit = true;
    /// <summary>Whether the first launch went straight into the tutorial.</summary>
    public static bool isTutorialRun;
    /// <summary>Whether the daily gifts have opened automatically.</summary>
    public static bool loginBonusPopupShown;

    public static void Reset()
    {
        freeRevivalUsed = false;
        isFirstHomeVisit = true;
        isTutorialRun = false;
        loginBonusPopupShown = false;
    }
}
