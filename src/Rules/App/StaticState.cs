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

/// <summary>All that there is once for the whole game, below its screens.</summary>
public static class StaticState
{
    /// <summary>As in a program that has just started. The folders stay as they are.</summary>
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

    /// <summary>Deletes all that the player has done and chosen. The game stands as after its first start.</summary>
    public static void StartAfresh() => Prefs.Together(() =>
    {
        Prefs.DeleteAll();
        PlayerDataStore.Reset();
        AchievementCollection.Reset(); // counts until then what is lost
        RewardSystem.Reset(); // would still tell of it
        BoostSpeedState.ResetAll();
        SettingController.SettingDefaultLanguage();
        var level = LevelController.ins;
        level.SetGameMode(GameMode.FreePlay); // not every list has the lesson
        (level.gameDifficultMode, level.currentWeek) = ((Difficulty)GameConfig.DEFAULT_GAME_DIFFICULT_MODE, LevelController.NoWeek);
        level.PrepareListSong();
    });
}
