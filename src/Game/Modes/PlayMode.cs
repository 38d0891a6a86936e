using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Hud;
using Hitline.Game.Play;
using Hitline.Game.Stages;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Modes;

/// <summary>A button of the hub.</summary>
/// <param name="Label">Names it in the log.</param>
/// <param name="Switch">The setting that can hide it.</param>
public sealed record HubButton(string Caption, string Icon, string Label, RemoteFeature? Switch = null)
{
    /// <summary>Says what the mode is to players who can't play it yet.</summary>
    public string Teaser { get; init; } = "";
}

/// <summary>What is seen of a way to play. What it is to the rules stands in <see cref="Mode"/>.</summary>
public sealed record PlayMode(GameMode Id)
{
    /// <summary>All that can be played, in the order of the hub. The first two have large buttons there.</summary>
    public static readonly List<PlayMode> All =
    [
        Story.Mode, FreePlay.Mode, Practice.Mode, RisingNotes.Story, RisingNotes.FreePlay, Landscape.Mode, TwoPlayers.Mode,
        CharacterTest.Mode, CharacterTest.OfSong, Landscape.Rising, StoneHop.Mode, Shooting.Mode, Challenges.Mode, FoodCart.Mode,
    ];

    /// <summary>Without one it is reached from somewhere else.</summary>
    public HubButton? Button { get; init; }

    /// <summary>Fills a hidden rectangle of the hub, on which its songs are chosen; none for modes with a scene for that.</summary>
    public Action<Node>? Screen { get; init; }

    /// <summary>Builds the scene on which its songs are chosen, if they have one of their own.</summary>
    public Action<Node>? List { get; init; }

    /// <summary>The mode whose sub-screen it uses.</summary>
    public GameMode ScreenOf { get; init; } = Id;

    /// <summary>Fills its scene, if there is more in it than the run of the chosen song. Players come there without choosing one.</summary>
    public Action<Node>? Scene { get; init; }

    /// <summary>What lies over its run.</summary>
    public Func<Node, GameController, IRunScreen> Hud { get; init; } = UprightHud.Place;

    /// <summary>The pieces of its run that differ from the usual ones.</summary>
    public Func<RunPieces> Pieces { get; init; } = () => new() { Script = new ScriptedStage() };

    public Mode Mode => Mode.Of(Id);
    /// <summary>The scene to which its button leads.</summary>
    public string Entrance => Scene is null ? Mode.List() : Mode.Scene;
    public bool IsInHub => Entrance == SceneNames.SCENE_MODE_SELECT;

    /// <summary>The hub has a button for it, which isn't switched off.</summary>
    public bool IsOffered => Button is { } button && (button.Switch is not { } feature || RemoteConfig.Has(feature));

    /// <summary>The story hasn't opened it yet.</summary>
    public bool IsLocked => !LevelController.ins.IsModeOpen(Mode);

    /// <summary>Tells a player what opens it.</summary>
    public string HowToOpen => string.Format(CultureInfo.InvariantCulture, TextTranslator.Translate(Button is { Teaser: { Length: > 0 } teaser }
        ? $"Clear {{0}} in STORY MODE to unlock.\n----------------\n<color=#1AA200>{teaser}</color>"
        : "Clear {0} in STORY MODE to unlock this mode"), LevelController.ins.WeekName(LevelController.ins.GetUnlockWeek(Mode)));

    public static PlayMode? Of(GameMode id) => All.Find(mode => mode.Id == id);

    /// <summary>The chosen mode, if it is played in this scene; else the first that is becomes the chosen one.</summary>
    public static PlayMode Enter(string scene)
    {
        var level = LevelController.ins;
        if (level.Choice.Scene != scene || level.Choice.Song.id.Length == 0)
        {
            var mode = All.Find(mode => mode.Id == level.gameMode && mode.Id != GameMode.Challenge && mode.Mode.Scene == scene)
                ?? All.Find(mode => mode.Mode.Scene == scene || mode.Mode.ChallengeScene == scene)!;
            level.SetGameMode(mode.Mode.Scene == scene ? mode.Id : GameMode.Challenge);
            level.Choose(new(level.GetCurrentSong() ?? new(), level.gameMode, level.gameDifficultMode) { gameModeChallenge = mode.Id });
        }
        return Of(level.Choice.gameMode) ?? All.Find(mode => mode.Mode.Scene == scene)!;
    }
}
