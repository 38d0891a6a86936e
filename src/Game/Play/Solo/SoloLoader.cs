using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Game.Play;

/// <summary>Brings in a singer alone, before the scenery of the song, and a part of the song from anywhere in it.</summary>
public class SoloLoader : Loader
{
    const float Size = 1.35f;

    protected LevelData Level { get; private set; } = new();

    protected override RunSetup NewSetup()
    {
        var chosen = LevelController.ins;
        var usual = StageRecord.Load(chosen.GetCurrentSong()?.id ?? "", chosen.gameDifficultyText);
        var singer = new StageSinger { character = SingerOf(usual), at = new(0, usual.myPlayer.at.Y), scale = Size };
        var (mine, others) = chosen.isSwapCharacter ? (new StageSinger(), singer) : (singer, new());
        return RunSetup.Chosen(new()
        {
            backdrop = usual.backdrop, myPlayer = mine, opPlayer = others, companionPlayer = new(), isAllowChangeCharacter = false, isShowOpNote = false,
        }) with
        { Boosts = BoostType.None };
    }

    /// <summary>Id in the cast of who sings, on the stage that the song usually has.</summary>
    protected virtual string SingerOf(StageRecord usual) => usual.opPlayer.character;

    protected override ICourse NewCourse(LevelData level)
    {
        Level = level;
        foreach (var box in level.boxes) box.isSkip |= box.midi == 0; // traps and the like, which nobody sings
        return base.NewCourse(level);
    }

    protected override PlayRange Range(double length) =>
        PlayRange.Somewhere(Level, Controller.Setup.SwapSides, GameConfig.TIME_CHARACTER_TEST_SONG, length, Controller.Setup.Dice);
}
