using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Leaderboards;
using Hitline.Rules.Storage;

namespace Hitline.Game.Leaderboards;

/// <summary>The leaderboard of a mode. Players without a name are asked for one first.</summary>
public sealed class LeaderboardController : SceneController
{
    PlayerList list = null!;
    PlayerNamePopup playerNamePopup = null!;

    static GameModeLeaderboard Board => GameModeLeaderboard.Of(ModeBoard.Chosen.Mode);

    public static void Build(Node scene)
    {
        var controller = new LeaderboardController();
        var screen = HubStage.BuildScreen(scene);
        screen.Plate("ground", "", ModeBoard.Chosen.Color, blocks: true).Stretch();
        screen.Header(ModeBoard.Chosen.Caption, controller.OnBackButtonClicked);
        screen.Add(new BackKey { Press = controller.OnBackButtonClicked });
        controller.list = PlayerList.Build(screen.Box("list").Stretch(top: Kit.PageTop), controller.LoadLeaderboard);
        controller.playerNamePopup = PlayerNamePopup.Build(scene);
        NormalPlayerUI.Build(screen, SelectPlayerAvatarPopup.Build(scene), controller.list.Refresh).TopRight(Kit.Margin, 40);
        scene.Add(controller);
    }

    public void OnBackButtonClicked() => LoadScene(SceneNames.SCENE_MODE_SELECT);

    protected override void OnStart()
    {
        base.OnStart();
        if (PlayerDataStore.HasPlayerName) LoadLeaderboard();
        else playerNamePopup.Open(LoadLeaderboard);
    }

    void LoadLeaderboard()
    {
        if (!LeaderboardClient.IsAvailable)
        {
            OnLoadFailed();
            return;
        }
        list.ShowWaiting();
        Board.GetTopPlayers(OnTopPlayersLoaded, OnLoadFailed);
    }

    void OnTopPlayersLoaded(IReadOnlyList<LeaderboardPlayer> players)
    {
        if (!this.Exists()) return; // the player has left meanwhile
        list.Show(players);
        // Sends the best score, in case it has never reached the service
        if (ModeBoard.Chosen.Mode == GameMode.StoryMode)
            Board.PostScore(PlayerDataStore.GetHighScore(GameMode.StoryMode, "mode-story"), OnTopPlayersLoaded);
    }

    void OnLoadFailed()
    {
        if (this.Exists()) list.ShowFailure();
    }
}
