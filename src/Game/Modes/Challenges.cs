using Hitline.Game.Hud;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Modes;

/// <summary>
/// A road of goals. Each is played in one of the other modes, and the run ends when its goal can no longer be reached.
/// </summary>
static class Challenges
{
    public static readonly PlayMode Mode = new(GameMode.Challenge)
    {
        Button = new("Challenges", "challenges", "Challenge", RemoteFeature.CHALLENGE_MODE)
        {
            Teaser = "Hard mode with multi target, dare you to play.",
        },
        Screen = ChallengeController.Build,
        Hud = (scene, controller) =>
        {
            var ui = (GameUI)Played.Hud(scene, controller);
            GoalText.AddTo(ui);
            ui.pause.AddChoice("Menu", "menu", () =>
            {
                PlayerDataStore.SubScreen(SceneNames.SCENE_MODE_SELECT).Value = ""; // opens the hub's main screen, not the road
                controller.LoadScene(SceneNames.SCENE_MODE_SELECT);
            });
            return ui;
        },
        Pieces = () => Played.Pieces() with { Ending = new ChallengeEnding() },
    };

    static PlayMode Played => PlayMode.Of(LevelController.ins.Choice.RunMode.Id)!;
}
