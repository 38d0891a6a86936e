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
/// <param name="Label">Name of the button in analytics.</param>
/// <param name="Switch">Remote setting that can hide the button; null if nothing hides it.</param>
public sealed record HubButton(string Caption, string Icon, string Label, RemoteFeature? Switch = null)
{
    /// <summary>Describes the mode to players who haven't unlocked it yet.</summary>
    public string Teaser { get; init; } = "";
}

/// <summary>How a game mode is presented and built. Its rules are in <see cref="Mode"/>.</summary>
public sealed record PlayMode(GameMode Id)
{
    /// <summary>All modes, in the order of the hub. The first two have large buttons there.</summary>
    public static readonly List<PlayMode> All =
    [
        Story.Mode, FreePlay.Mode, Practice.Mode, RisingNotes.Story, RisingNotes.FreePlay, Landscape.Mode, TwoPlayers.Mode,
        CharacterTest.Mode, CharacterTest.ModeV2, Landscape.Rising, StoneHop.Mode, Shooting.Mode, Challenges.Mode, FoodCart.Mode,
    ];

    /// <summary>The mode's button in the hub; null if the mode is reached from somewhere else.</summary>
    public HubButton? Button { get; init; }

    /// <summary>Builds the sub-screen of the hub on which songs are chosen; null for modes without one.</summary>
    public Action<Node>? Screen { get; init; }

    /// <summary>Builds the mode's own scene for choosing songs; null for modes without one.</summary>
    public Action<Node>? List { get; init; }

    /// <summary>The mode whose sub-screen is used; by default its own.</summary>
    public GameMode ScreenOwner { get; init; } = Id;

    /// <summary>
    /// Builds a scene that contains more than the run of a chosen song, and that players enter without choosing one; null for a
    /// plain run.
    /// </summary>
    public Action<Node>? Scene { get; init; }

    /// <summary>Builds the HUD of a run.</summary>
    public Func<Node, GameController, IRunScreen> Hud { get; init; } = UprightHud.Build;

    /// <summary>Creates the parts of a run that differ from the default ones.</summary>
    public Func<RunPieces> Pieces { get; init; } = () => new() { Script = new ScriptedStage() };

    public Mode Mode => Mode.Of(Id);
    /// <summary>The scene that the mode's button opens.</summary>
    public string EntryScene => Scene is null ? Mode.List() : Mode.Scene;
    public bool IsInHub => EntryScene == SceneNames.SCENE_MODE_SELECT;

    /// <summary>Whether the hub offers the mode: it has a button that no setting hides.</summary>
    public bool IsOffered => Button is not null && (Button.Switch is null || RemoteConfig.Has(Button.Switch.Value));

    /// <summary>Whether the player hasn't unlocked the mode in the story yet.</summary>
    public bool IsLocked => !LevelController.ins.IsModeOpen(Mode);

    /// <summary>Tells the player how to unlock the mode.</summary>
    public string UnlockHint
    {
        get
        {
            var teaser = Button?.Teaser ?? "";
            var hint = TextTranslator.Translate(teaser.Length > 0
                ? $"Clear {{0}} in STORY MODE to unlock.\n----------------\n<color=#1AA200>{teaser}</color>"
                : "Clear {0} in STORY MODE to unlock this mode");
            var week = LevelController.ins.Weeks.NameOf(LevelController.ins.GetUnlockWeek(Mode));
            return string.Format(CultureInfo.InvariantCulture, hint, week);
        }
    }

    public static PlayMode? Of(GameMode id) => All.Find(mode => mode.Id == id);

    /// <summary>
    /// Returns the current mode if it is played in the given scene. Otherwise the first mode that is becomes the current one.
    /// </summary>
    public static PlayMode Enter(string scene)
    {
        var level = LevelController.ins;
        if (level.Choice.Scene != scene || level.Choice.Song.id.Length == 0)
        {
            var mode = All.Find(mode => mode.Id == level.gameMode && mode.Id != GameMode.Challenge && mode.Mode.Scene == scene)
                ?? All.Find(mode => mode.Mode.Scene == scene || mode.Mode.ChallengeScene == scene)!;
            level.SetGameMode(mode.Mode.Scene == scene ? mode.Id : GameMode.Challenge);
            var song = level.GetCurrentSong() ?? new();
            level.Choose(new(song, level.gameMode, level.gameDifficultMode) { gameModeChallenge = mode.Id });
        }
        return Of(level.Choice.gameMode) ?? All.Find(mode => mode.Mode.Scene == scene)!;
    }
}
