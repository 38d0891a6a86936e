using Hitline.Engine;
using Hitline.Game.Hud;
using Hitline.Game.Play;
using Hitline.Game.Songs;
using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Game.Modes;

/// <summary>
/// Two modes with a single singer, who sings the next note at every tap, wherever it is: with the voice of a chosen character, or
/// with the vocals of a song.
/// </summary>
static class CharacterTest
{
    public static readonly PlayMode Mode = new(GameMode.CharacterTest)
    {
        Button = new("Character test", "character-test", "CharacterTest", RemoteFeature.CHARACTER_TEST_MODE)
        {
            Teaser = "Play test your character",
        },
        Screen = ListCharacterController.Build,
        Hud = BuildHud,
        Pieces = () => new() { Layout = new SoloLayout(), Loader = new VoiceLoader(), Script = new SoloScript() },
    };

    public static readonly PlayMode ModeV2 = new(GameMode.CharacterTestV2)
    {
        Button = new("Character test 2", "character-test-2", "CharacterTestV2", RemoteFeature.CHARACTER_TEST_MODE2),
        List = scene => FreePlayController.BuildScene(scene, "Character test 2", GameMode.CharacterTestV2,
            new() { IsByWeek = true, HasBoosts = false, Switches = () => [] }),
        Hud = BuildHud,
        Pieces = () => new() { Layout = new SoloLayout(), Script = new VocalsScript() },
    };

    static GameUI BuildHud(Node scene, GameController controller)
    {
        var ui = UprightHud.Build(scene, controller);
        ui.InfoFormat = "{4} | Speed:x{5:0.#}\n Score:{0} | Accuracy:{2}% | Rating:{7}";
        ui.HasBars = false;
        ui.ShowHint("Tap anywhere. The next note is yours.");
        return ui;
    }
}

/// <summary>Treats the whole screen and all keys alike. The keys aren't shown, as the hint is shown there.</summary>
sealed class SoloLayout : Layout
{
    public override bool HasRoomForBanner => false;

    public override LaneKeys KeysOf(Side side) => LaneKeys.Unlabelled;
}
