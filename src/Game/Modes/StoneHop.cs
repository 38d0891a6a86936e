using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Songs;
using Hitline.Game.Stages;
using Hitline.Rules.Config;

namespace Hitline.Game.Modes;

/// <summary>A mode in which the notes are stones on a road, and a ball hops along them.</summary>
static class StoneHop
{
    public static readonly PlayMode Mode = new(GameMode.SkywayFreePlay)
    {
        Button = new("Stone hop", "hopping", "SkywayFreePlay", RemoteFeature.SKYWAY_MODE)
        {
            Teaser = "Hop the ball follow the music.",
        },
        List = BuildList,
        Hud = StoneHopHud.Build,
        Pieces = () => new()
        {
            Layout = new StoneHopLayout(),
            Feedback = new StoneHopFeedback(),
            Loader = new StoneHopLoader(),
            StageAnimations = new NoAnimations(),
            Script = new ScriptedStage(),
        },
    };

    static void BuildList(Node scene)
    {
        var songs = FreePlayController.BuildScene(scene, "Stone hop", GameMode.SkywayFreePlay);
        songs.PlaceBesideSearch(SoundSwitch.Build(songs.Node, on => AudioManager2.Instance.MuteMusic(!on)));
    }
}
