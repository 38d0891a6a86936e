using Hitline.Base;
using Hitline.Rules.Achievements;
using Hitline.Rules.Ads;
using Hitline.Rules.Challenges;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Content;
using Hitline.Rules.Economy;
using Hitline.Rules.Leaderboards;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.App;

/// <summary>The static state of the whole game, without its screens.</summary>
public static class StaticState
{
    /// <summary>Resets everything to the state of a program that has just started, except the folders in use.</summary>
    public static void Reset()
    {
        Prefs.Reset();
        Links.Reset();
        Web.Reset();
        Log.Reset();
        Clock.Reset();
        GameConfig.Reset();
        LevelController.Reset();
        RemoteConfig.Reset();
        GameActivityCenter.Reset();
        AchievementCollection.Reset();
        ChallengeRoadMap.Reset();
        AdsManager.Reset();
        BannerAds.Reset();
        GameModeLeaderboard.Reset();
        BoostSpeedState.ResetAll();
        DataTransaction.Reset();
        DownloadManager.Reset();
        FileDownloader.Reset();
        SongDataLoaderController.Reset();
        RewardSystem.Reset();
        PlayerDataStore.Reset();
        SelectedCharacterResource.Reset();
        SelectedCosmetics.Reset();
        SettingController.Reset();
        TextTranslator.Reset();
    }

    /// <summary>Deletes all progress and settings, as if the game had never been started.</summary>
    public static void ResetPlayerData() => Prefs.RunTransaction(() =>
    {
        Prefs.DeleteAll();
        PlayerDataStore.Reset();
        AchievementCollection.Reset(); // its counters belong to the deleted progress
        RewardSystem.Reset(); // would still announce deleted rewards
        BoostSpeedState.ResetAll();
        SettingController.SettingDefaultLanguage();
        var level = LevelController.ins;
        level.SetGameMode(GameMode.FreePlay); // not every mode lists the tutorial
        level.gameDifficultMode = (Difficulty)GameConfig.DEFAULT_GAME_DIFFICULT_MODE;
        level.currentWeek = LevelController.NoWeek;
        level.PrepareListSong();
    });
}
