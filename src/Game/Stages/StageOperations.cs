using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Play;
using Hitline.Rules.Achievements;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Stages;
using Hitline.Rules.Storage;

namespace Hitline.Game.Stages;

/// <summary>On what an operation acts: the run with its stage, and the thing that is named or that asks.</summary>
public readonly record struct Target(ScriptedStage Script, Node Thing)
{
    public StageCamera Camera => Script.Camera;
    public MapData Stage => Script.Stage;
    public GameController Run => Script.Run;
}

/// <summary>What the data of a stage can let happen without touching the result. What changes it stands in <see cref="RunOperations"/>.</summary>
public sealed class StageOperations : Operations<Target>
{
    public static readonly StageOperations All = new();

    protected override Dictionary<string, Operation> Table { get; } = new()
    {
        // The camera, and what it looks at
        ["SetCameraZoom"] = Pair((on, zoom, seconds) => on.Camera.SetCameraZoom(zoom, seconds)),
        ["SetMapZoom"] = Pair((on, zoom, seconds) => on.Camera.SetMapZoom(zoom, seconds)),
        ["SetMainCamZoom46"] = Halves(MoveMainCamera),
        ["ScreenShakePosition"] = Passing(Halves((on, map, field) => on.Camera.ScreenShakePosition(map, field))),
        ["ScreenShakeRotation"] = Passing(Halves((on, map, field) => on.Camera.ScreenShakeRotation(map, field))),
        ["ScreenShakeScale"] = Passing(Halves((on, map, field) => on.Camera.ScreenShakeScale(map, field))),
        ["Shake"] = Passing(Pair((on, seconds, strength) => on.Script.Shaker.Shake(seconds, strength))),
        ["FocusCharacter"] = Whole((on, who) =>
            on.Camera.FocusCharacter(on.Stage.Of(who switch { 0 => CharacterType.Companion, 1 => CharacterType.Player, _ => CharacterType.Opponent }))),
        ["FocusGameObject"] = Thing((on, thing) => on.Camera.FocusObject(thing)),
        ["UnFocusGameObjectIn"] = Number((on, seconds) => on.Camera.SetTimeCameraFocusObject(seconds)),
        ["LockFocusCharacter"] = Plain(on => on.Camera.LockFocusCharacter()),
        ["UnlockFocusCharacter"] = Plain(on => on.Camera.UnlockFocusCharacter()),

        // Things
        ["Play"] = Text(PlayClip),
        ["PlayRandomAnimation"] = Text((on, clips) => PlayClip(on, Dice.Common.Pick(clips.Split(',', StringSplitOptions.TrimEntries)))),
        ["ShakeCamera"] = Passing(Plain(on => PlayClip(on, "CameraShakeTrigger"))),
        ["MoveToLaneX"] = Whole((on, lane) => on.Thing.Get<MoveToLane>()?.MoveToLaneX(lane, on.Run)),
        ["MoveBy"] = Halves((on, way, seconds) => MoveBy(on, Point(way).AsVector2(), Read(seconds))),
        ["RotateObject"] = Text((on, turn) => RotateObject(on.Thing, turn, from: 0)),
        ["RotateObjectByValue"] = Text((on, turn) => RotateObject(on.Thing, turn, from: on.Thing.LocalRotation % 360)),
        ["ChangeColor"] = Text(ChangeColor),
        ["Count"] = Number((on, amount) => on.Thing.Get<GameCounter>()?.Count(amount)),
        ["SetCount"] = Number((on, count) => on.Thing.Get<GameCounter>()?.SetCount(count)),
        ["Write"] = Passing(Text((on, english) => on.Thing.Get<TextAnimation>()?.Play(TextTranslator.Translate(english)))),
        ["RandomPosition"] = Halves((on, from, to) => on.Thing.Position = Between(from, to).AsVector2() * StageThings.SideOf(on.Thing)),
        ["RandomRotation"] = Halves((on, from, to) => on.Thing.LocalRotation = Between(from, to).Z),

        // Singers
        ["ChangeMyPlayerInMap"] = Thing((on, singer) => on.Stage.ChangeMyPlayerInMap(singer)),
        ["ChangeOpPlayerInMap"] = Thing((on, singer) => on.Stage.ChangeOpPlayerInMap(singer)),
        ["ChangeCompanionInMap"] = Thing((on, singer) => on.Stage.ChangeCompanionInMap(singer)),
        ["ChangeMyPlayer"] = Text((on, id) => on.Stage.Recast(on.Stage.Of(CharacterType.Player), id)),
        ["ChangeOpponentPlayer"] = Text((on, id) => on.Stage.Recast(on.Stage.Of(CharacterType.Opponent), id)),
        ["ChangeCompanionPlayer"] = Text((on, id) => on.Stage.Recast(on.Stage.companionPlayer, id)),

        ["TintSinger"] = Halves((on, colour, seconds) => on.Thing.Get<Character>()?.SetColor(
            Color.TryHex(colour, out var tint) ? tint : throw new FormatException($"'{colour}' is no colour like #FFE98F"), on.Script.IsCatchingUp ? 0 : Read(seconds))),

        // The play field, and the picture of a loss
        ["ChangeTapArea"] = Text((on, page) => on.Run.Feedback.ChangeTapArea(page.Length == 0 ? page : Check(page, "receptor-left"))),
        ["ChangeTextScoreBonusEffect_48"] = Text((on, page) => on.Stage.textScoreBonusEffect = page),
        ["ChangeCustomGameOver"] = Text((on, thing) => on.Stage.animCustomGameOver = thing.Length == 0 ? null : on.Script.Find(thing)?.Get<Animator>()),

        // Sound, and what lies beyond the run
        ["PlaySound"] = Passing(Text((_, sound) => AudioManager2.Instance.PlaySFX(Find(sound)))),
        ["PlayBGMusic"] = Text((_, music) => AudioManager2.Instance.PlayBGMusic(Find(music), fade: true)),
        ["loopDeath"] = Text((_, music) => AudioManager2.Instance.PlayBGMusicTemp(Find(music), fade: true)),
        ["FireActionEvent"] = Text((_, id) => GameActivityCenter.Instance.PushActivity(new ActionEventActivity(id))),
        ["UnlockWeekStoryMode"] = Text((_, week) => PlayerDataStore.IsWeekUnlocked(GameMode.StoryMode, week).Value = true),
        ["UnlockWeekStoryModeNoteUp"] = Text((_, week) => PlayerDataStore.IsWeekUnlocked(GameMode.StoryModeNoteUp, week).Value = true),
        ["ChangeListSongWeekStoryMode"] = Text((_, songs) =>
        {
            if (LevelController.ins.IsStoryMode()) LevelController.ins.ChangeListSongWeek(songs);
        }),
        ["NextLevel"] = Plain(on => on.Run.NextLevel()),
        ["GoToHome"] = Plain(on => on.Run.GoToHome()),
    };

    /// <summary>What lasts only a moment, and isn't wanted of what a song that begins in the middle leaves out.</summary>
    static Operation Passing(Operation what) => (on, argument) =>
    {
        if (!on.Script.IsCatchingUp) what(on, argument);
    };

    static Sound? Find(string sound) => sound.Length == 0 ? null
        : Resources.Find<Sound>("Audio/" + sound) ?? throw new FormatException($"there is no sound '{sound}'");

    /// <summary>A page of art has to have one picture at least, or the old one stays.</summary>
    static string Check(string page, string picture) =>
        Folder.Content.Has(ArtPage.FileOf(page, Folder.Content)) && Atlas.Get(page).Has(picture) ? page : throw new FormatException($"there is no page '{page}' with a picture '{picture}'");

    static Operation Thing(Action<Target, Node> act) => (on, argument) =>
        act(on, on.Script.Find(argument) ?? throw new FormatException($"there is no '{argument}' on the stage"));

    /// <summary>The size to which the camera of the play field goes, or a thing that shows place, turn and size.</summary>
    static void MoveMainCamera(Target on, string aim, string seconds)
    {
        if (TextFormat.ReadNumber(aim) is { } size) on.Camera.SetMainCamZoom46(size, Read(seconds));
        else on.Camera.SetMainCamZoom46(on.Script.Find(aim) ?? throw new FormatException($"there is no '{aim}' on the stage"), Read(seconds));
    }

    /// <summary>Without a name the first one. What flashes waits until the player allows it.</summary>
    static void PlayClip(Target on, string name)
    {
        var thing = on.Thing;
        if (name.Contains("flash", StringComparison.OrdinalIgnoreCase) && !SettingController.isFlashLightEnable) return;
        if (thing.Get<Sparks>() is { } sparks) sparks.Play();
        else if (thing.Get<Animator>() is not { Motions: { } motions } animator
            || !animator.Play(name.Length > 0 ? name : motions.States.First(state => state.Name.Length > 0).Name, on.Script.IsCatchingUp ? 1 : 0))
            throw new FormatException($"{thing.Name} has no clip '{name}'");
    }

    static void MoveBy(Target on, Vector2 way, float seconds)
    {
        var to = on.Thing.LocalPosition + way;
        if (on.Script.IsCatchingUp) on.Thing.LocalPosition = to; // the next one goes on from there
        else Tweens.Move(on.Thing, to, seconds).With(Ease.InOutSine);
    }

    /// <summary>Turns a thing the whole way, as "0,0,degrees:seconds:times"; −1 times for without end.</summary>
    /// <param name="from">The angle from which the degrees count.</param>
    static void RotateObject(Node thing, string turn, float from)
    {
        if (turn.Split(':') is not [var angles, var seconds, var times, ..]) throw new FormatException($"'{turn}' is no turn like 0,0,90:1:1");
        var (angle, duration, loops) = (Point(angles).Z, Read(seconds), (int)Read(times));
        Tweens.Stop(thing);
        thing.LocalRotation %= 360; // a full turn has led to 360 degrees, and the next one begins at 0
        Tweens.Start(thing, Channel.Rotation, new(from + angle, 0, 0, 0), duration).Loop(loops);
    }

    /// <summary>One of several colours; as much can be seen through it as before.</summary>
    static void ChangeColor(Target on, string colors)
    {
        var chosen = Dice.Common.Pick(colors.Split(',', StringSplitOptions.TrimEntries));
        if (!Color.TryHex(chosen, out var color)) throw new FormatException($"'{chosen}' is no colour like #RRGGBB");
        if (on.Thing.Get<IColored>() is { } picture) picture.Color = color.Fade(picture.Color.A);
    }

    /// <summary>A point between two, each given as "x,y,z".</summary>
    static Vector3 Between(string from, string to)
    {
        var (low, high) = (Point(from), Point(to));
        return new(Dice.Common.Float(low.X, high.X), Dice.Common.Float(low.Y, high.Y), Dice.Common.Float(low.Z, high.Z));
    }

    static Vector3 Point(string text) =>
        text.Split(',') is [var x, var y, var z, ..] ? new(Read(x), Read(y), Read(z)) : throw new FormatException($"'{text}' is no point like 1,2,0");
}
