using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Play;
using Hitline.Rules.Achievements;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Stages;
using Hitline.Rules.Storage;

namespace Hitline.Game.Stages;

/// <summary>What an operation acts on: the run with its stage, and the object that is named or that makes the call.</summary>
public readonly record struct Target(ScriptedStage Script, Node Thing)
{
    public StageCamera Camera => Script.Camera;
    public MapData Stage => Script.Stage;
    public GameController Run => Script.Run;
}

/// <summary>Stage operations that can't change the result of a run. Those that can are in <see cref="RunOperations"/>.</summary>
public sealed class StageOperations : Operations<Target>
{
    const string ShakeClip = "CameraShakeTrigger";

    public static readonly StageOperations All = new();

    protected override Dictionary<string, Operation> Table { get; } = new()
    {
        // The camera, and what it looks at
        ["SetCameraZoom"] = Pair((on, zoom, seconds) => on.Camera.SetCameraZoom(zoom, seconds)),
        ["SetMapZoom"] = Pair((on, zoom, seconds) => on.Camera.SetMapZoom(zoom, seconds)),
        ["SetMainCamZoom46"] = TwoValues(aim => aim, Read, MoveMainCamera).WithCheck((argument, stage) =>
        {
            var aim = argument.Split(':')[0].Trim();
            if (TextFormat.ReadNumber(aim) is null) CheckObject(aim, stage);
        }),
        ["ScreenShakePosition"] = Transient(Shake((on, map, field) => on.Camera.ScreenShakePosition(map, field))),
        ["ScreenShakeRotation"] = Transient(Shake((on, map, field) => on.Camera.ScreenShakeRotation(map, field))),
        ["ScreenShakeScale"] = Transient(Shake((on, map, field) => on.Camera.ScreenShakeScale(map, field))),
        ["Shake"] = Transient(Pair((on, seconds, strength) => on.Script.Shaker.Shake(seconds, strength))),
        ["FocusCharacter"] = Integer((on, who) => on.Camera.FocusCharacter(on.Stage.ByRole(RoleOf(who)))),
        ["FocusGameObject"] = Thing((on, thing) => on.Camera.FocusObject(thing)),
        ["UnFocusGameObjectIn"] = Number((on, seconds) => on.Camera.SetTimeCameraFocusObject(seconds)),
        ["LockFocusCharacter"] = NoArgs(on => on.Camera.LockFocusCharacter()),
        ["UnlockFocusCharacter"] = NoArgs(on => on.Camera.UnlockFocusCharacter()),

        // Things
        ["Play"] = Text(PlayClip).WithCheck(CheckClip),
        ["PlayRandomAnimation"] = Text((on, clips) => PlayClip(on, Dice.Shared.Pick(Split(clips))))
            .WithCheck((clips, stage) => Array.ForEach(Split(clips), clip => CheckClip(clip, stage))),
        ["ShakeCamera"] = Transient(NoArgs(on => PlayClip(on, ShakeClip))).WithCheck((_, stage) => CheckClip(ShakeClip, stage)),
        ["MoveToLaneX"] = Of(ReadLane, (on, lane) => on.Thing.Get<MoveToLane>()?.MoveToLaneX(lane, on.Run)),
        ["MoveBy"] = TwoValues(ReadPoint, Read, (on, distance, seconds) => MoveBy(on, distance.AsVector2(), seconds)),
        ["RotateObject"] = Text((on, turn) => RotateObject(on, turn, from: 0)).WithCheck(CheckRotation),
        ["RotateObjectByValue"] =
            Text((on, turn) => RotateObject(on, turn, from: on.Thing.LocalRotation % 360)).WithCheck(CheckRotation),
        ["ChangeColor"] = Of(colours => Array.ConvertAll(Split(colours), ReadColor), ChangeColor),
        ["Count"] = Number((on, amount) => on.Thing.Get<GameCounter>()?.Count(amount)),
        ["SetCount"] = Number((on, count) => on.Thing.Get<GameCounter>()?.SetCount(count)),
        ["Write"] = Text(Write),
        ["RandomPosition"] = TwoValues(ReadPoint, ReadPoint, (on, from, to) =>
            on.Thing.Position = RandomBetween(from, to).AsVector2() * StageThings.MirrorOf(on.Thing)),
        ["RandomRotation"] = TwoValues(ReadPoint, ReadPoint, (on, from, to) =>
            on.Thing.LocalRotation = RandomBetween(from, to).Z),

        // Singers
        ["ChangeMyPlayerInMap"] = Thing((on, singer) => on.Stage.ChangeMyPlayerInMap(singer)),
        ["ChangeOpPlayerInMap"] = Thing((on, singer) => on.Stage.ChangeOpPlayerInMap(singer)),
        ["ChangeCompanionInMap"] = Thing((on, singer) => on.Stage.ChangeCompanionInMap(singer)),
        ["ChangeMyPlayer"] = Text((on, id) => on.Stage.Recast(on.Stage.ByRole(CharacterType.Player), id)).WithCheck(CheckCast),
        ["ChangeOpponentPlayer"] =
            Text((on, id) => on.Stage.Recast(on.Stage.ByRole(CharacterType.Opponent), id)).WithCheck(CheckCast),
        ["ChangeCompanionPlayer"] = Text((on, id) => on.Stage.Recast(on.Stage.companionPlayer, id)).WithCheck(CheckCast),

        ["TakeOff"] = Text((on, part) => on.Thing.Get<Character>()?.HidePart(part)),
        ["TintSinger"] = TwoValues(ReadColor, Read, (on, tint, seconds) =>
            on.Thing.Get<Character>()?.SetColor(tint, on.Script.IsCatchingUp ? 0 : seconds)),

        // The play field, and the game-over animation
        ["ChangeTapArea"] = Of(page => ReadPage(page, "receptor-left"), (on, page) => on.Run.LaneFeedback?.ChangeTapArea(page)),
        ["ChangeTextScoreBonusEffect_48"] =
            Of(page => ReadPage(page, "perfect"), (on, page) => on.Stage.textScoreBonusEffect = page),
        ["ChangeCustomGameOver"] = Text(ChangeCustomGameOver).WithCheck((thing, stage) =>
        {
            if (thing.Length > 0) CheckObject(thing, stage);
        }),

        // Sound, progress and navigation
        ["PlaySound"] = Transient(Of(FindSound, (_, sound) => AudioManager2.Instance.PlaySFX(sound))),
        ["PlayBGMusic"] = Of(FindSound, (_, music) => AudioManager2.Instance.PlayBGMusic(music, fade: true)),
        ["loopDeath"] = Of(FindSound, (_, music) => AudioManager2.Instance.PlayBGMusicTemp(music, fade: true)),
        ["FireActionEvent"] = Text((_, id) => GameActivityCenter.Instance.PushActivity(new ActionEventActivity(id))),
        ["UnlockWeekStoryMode"] = Text((_, week) => UnlockWeek(GameMode.StoryMode, week)).WithCheck(CheckWeek),
        ["UnlockWeekStoryModeNoteUp"] = Text((_, week) => UnlockWeek(GameMode.StoryModeNoteUp, week)).WithCheck(CheckWeek),
        ["ChangeListSongWeekStoryMode"] = Text((_, songs) =>
        {
            if (LevelController.ins.IsStoryMode()) LevelController.ins.ChangeListSongWeek(songs);
        }).WithCheck(CheckSongs),
        ["NextLevel"] = NoArgs(on => on.Run.NextLevel()),
        ["GoToHome"] = NoArgs(on => on.Run.GoToHome()),
    };

    /// <summary>Returns the error for a call that this class doesn't know.</summary>
    public static FormatException Unknown(string name) =>
        new(RunOperations.All.Has(name) ? "clips can't change the result; call it from an event" : "there is no such operation");

    /// <summary>Marks a short-lived operation, which is left out while the script catches up after a start in mid-song.</summary>
    static Operation Transient(Operation operation) => operation with
    {
        Act = (on, argument) =>
        {
            if (!on.Script.IsCatchingUp) operation.Act(on, argument);
        },
    };

    // Reading arguments

    static CharacterType RoleOf(int who) => who switch
    {
        0 => CharacterType.Companion,
        1 => CharacterType.Player,
        _ => CharacterType.Opponent,
    };

    static Sound? FindSound(string sound)
    {
        if (sound.Length == 0) return null;
        return Resources.Find<Sound>("Audio/" + sound) ?? throw new FormatException($"there is no sound '{sound}'");
    }

    /// <summary>Checks that an atlas page has a picture. Otherwise, the old page stays in use.</summary>
    static string ReadPage(string page, string picture)
    {
        if (page.Length == 0) return page;
        if (Folder.Content.Has(AtlasFile.FileOf(page, Folder.Content)) && Atlas.Get(page).Has(picture)) return page;
        throw new FormatException($"there is no page '{page}' with a picture '{picture}'");
    }

    static Color ReadColor(string text) =>
        Color.TryHex(text, out var color) ? color : throw new FormatException($"'{text}' isn't a colour like #FFE98F");

    static int ReadLane(string text)
    {
        if (ReadWhole(text) is { } lane && lane is >= 0 and < BoxBaseData.Lanes) return lane;
        throw new FormatException($"there is no lane {text}; the lanes are 0 to 3");
    }

    static Operation Thing(Action<Target, Node> act) =>
        Text((on, name) => act(on, on.Script.Find(name) ?? throw StageCall.Missing(name))).WithCheck(CheckObject);

    /// <summary>Each half is "seconds,strength", or empty.</summary>
    static Operation Shake(Action<Target, string, string> act) => TwoValues(act).WithCheck((argument, _) =>
    {
        foreach (var number in argument.Split(':', ',')) if (number.Length > 0) Read(number);
    });

    // Checking that named things exist

    static void CheckObject(string name, IStageNames stage)
    {
        if (!stage.Has(name)) throw StageCall.Missing(name);
    }

    static void CheckClip(string name, IStageNames stage)
    {
        if (!stage.HasClip(name)) throw new FormatException($"there is no clip '{name}' to play");
    }

    static void CheckRotation(string turn, IStageNames stage) => ReadRotation(turn);

    static void CheckCast(string id, IStageNames stage)
    {
        if (!Folder.IsPlainName(id) || !Folder.Content.Has(PuppetRecord.FileOf(id)))
            throw new FormatException($"there is no '{id}' in the cast");
    }

    static void CheckWeek(string id, IStageNames stage)
    {
        if (!LevelController.ins.weeksInfo.Exists(week => week.weekId == id))
            throw new FormatException($"there is no week '{id}'");
    }

    static void CheckSongs(string change, IStageNames stage)
    {
        if (change.Split(':', 2) is not [var week, var ids])
            throw new FormatException("it needs a week and its songs, separated by a colon");
        if (week != "all") CheckWeek(week, stage);
        foreach (var id in ids.Split(','))
        {
            if (!LevelController.ins.songData.listSong.Exists(song => song.id == id))
                throw new FormatException($"there is no song '{id}'");
        }
    }

    /// <summary>Moves the camera of the play field to a size, or to the position, rotation and size of a marker.</summary>
    static void MoveMainCamera(Target on, string aim, float seconds)
    {
        if (TextFormat.ReadNumber(aim) is { } size) on.Camera.SetMainCamZoom46(size, seconds);
        else on.Camera.SetMainCamZoom46(on.Script.Find(aim) ?? throw StageCall.Missing(aim), seconds);
    }

    /// <summary>Plays a clip; the first one if the name is empty. Flashing clips only play if the player allows them.</summary>
    static void PlayClip(Target on, string name)
    {
        var thing = on.Thing;
        if (name.Contains("flash", StringComparison.OrdinalIgnoreCase) && !SettingController.isFlashLightEnable) return;
        if (thing.Get<Sparks>() is { } sparks)
        {
            sparks.Play();
            return;
        }
        if (thing.Get<Animator>() is { StateMachine: { } motions } animator)
        {
            var clip = name.Length > 0 ? name : motions.States.First(state => state.Name.Length > 0).Name;
            if (animator.Play(clip, on.Script.IsCatchingUp ? 1 : 0)) return;
        }
        throw new FormatException($"{thing.Name} has no clip '{name}'");
    }

    static void Write(Target on, string english)
    {
        if (on.Thing.Get<TextAnimation>() is not { } words) return;
        words.textUI.Enabled = !on.Run.CurrentRun.Rules.TwoPlayers; // the end of a run hides only earlier texts
        on.Script.ShowText(words, TextTranslator.Translate(english));
    }

    static void ChangeCustomGameOver(Target on, string thing) =>
        on.Stage.animCustomGameOver = thing.Length == 0 ? null : on.Script.Find(thing)?.Get<Animator>();

    static void UnlockWeek(GameMode mode, string week) => PlayerDataStore.IsWeekUnlocked(mode, week).Value = true;

    static void MoveBy(Target on, Vector2 distance, float seconds)
    {
        var to = on.Thing.LocalPosition + distance;
        if (on.Script.IsCatchingUp) on.Thing.LocalPosition = to; // the next move starts there
        else Tweens.Move(on.Thing, to, seconds).With(Ease.InOutSine);
    }

    /// <summary>Rotates an object by the full angle, given as "0,0,degrees:seconds:times"; −1 times repeats it forever.</summary>
    /// <param name="from">The angle to which the degrees are added.</param>
    static void RotateObject(Target on, string turn, float from)
    {
        var thing = on.Thing;
        var (angle, duration, loops) = ReadRotation(turn);
        Tweens.Stop(thing);
        if (on.Script.IsCatchingUp && loops > 0)
        {
            thing.LocalRotation = from + angle; // the next rotation starts there
            return;
        }
        thing.LocalRotation %= 360; // a full turn ends at 360 degrees, but the next one starts at 0
        Tweens.Start(thing, Channel.Rotation, new(from + angle, 0, 0, 0), duration).Loop(loops);
    }

    static (float Angle, float Seconds, int Times) ReadRotation(string turn)
    {
        if (turn.Split(':') is not [var angles, var seconds, var times, ..])
            throw new FormatException($"'{turn}' isn't a rotation like 0,0,90:1:1");
        return (ReadPoint(angles).Z, Read(seconds), (int)Read(times));
    }

    /// <summary>Applies one of several colours at random; the transparency stays the same.</summary>
    static void ChangeColor(Target on, Color[] colors)
    {
        if (on.Thing.Get<IColored>() is { } picture) picture.Color = Dice.Shared.Pick(colors).Fade(picture.Color.A);
    }

    static Vector3 RandomBetween(Vector3 low, Vector3 high) =>
        new(Dice.Shared.Float(low.X, high.X), Dice.Shared.Float(low.Y, high.Y), Dice.Shared.Float(low.Z, high.Z));

    static Vector3 ReadPoint(string text)
    {
        if (text.Split(',') is [var x, var y, var z, ..]) return new(Read(x), Read(y), Read(z));
        throw new FormatException($"'{text}' isn't a point like 1,2,0");
    }
}
