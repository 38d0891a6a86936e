using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Net;
using Hitline.Rules.Songs;

namespace Hitline.Game.App;

/// <summary>What holds for changes between scenes of every kind.</summary>
public static class SceneFlow
{
    /// <summary>Turns the picture to the shape of a scene; called just before it loads.</summary>
    public static void SetScreenOrientation(string scene) =>
        Screen.Landscape = scene == SceneNames.SCENE_GAME_LANDSCAPE || scene == SceneNames.SCENE_GAME_NOTE_UP_LANDSCAPE;

    /// <summary>Whether a banner pressed in this scene may earn a reward: the runs, but for that of two players.</summary>
    public static bool IsSceneCanGetRewardFromBannerAd(string scene) => scene is
        "Game" or "GameLandscape" or "GameDownToUp" or "GameDownToUpLandscape" or "GameChallenge" or "SkywayGame"
        or "ShottingGame" or "GameCharTestSimulator" or "GameChallengeDownToUp" or "GameChallengeSkyway"
        or "GameChallengeShooting" or "GameCharTestSimulatorV2";

    /// <summary>A song can't be had: tells the player, and leads home.</summary>
    public static void DownloadSongFailPopup(Song song)
    {
        AnalyticsEvents.OnDesignEvent($"DownloadSongFail:{song.id}", 1);
        if (CommonPopup.ins.OrNone() is not { } popup)
        {
            ToastManager.Say("Download failed");
            Scenes.Load(SceneNames.SCENE_HOME);
            return;
        }
        popup.ShowWithIcon(CommonPopup.iconGame, $"<color=#C23517>Hitline {song.id}</color>",
            "Download song fail, Please turn on internet connection.\n\nContact us to request songs and features!",
            closeWhenTouchOut: false,
            new Choice("OK", () =>
            {
                popup.Hide();
                Scenes.Load(SceneNames.SCENE_HOME);
            }),
            new Choice("Contact Us", () => Links.Open(GameConfig.DISCORD_URL)));
    }
}
