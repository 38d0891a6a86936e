using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Game.Play;

/// <summary>Brings in the chosen singer with a voice, and silence in place of the song's music.</summary>
public sealed class VoiceLoader : SoloLoader
{
    const int SilenceRate = 1000;

    /// <summary>After the last note.</summary>
    const double Rest = 1;

    static CharacterData? Tested => LevelController.ins.TestedSinger;

    protected override string SingerOf(StageRecord usual) => Tested?.characterID ?? usual.myPlayer.character;

    protected override ICourse NewCourse(LevelData level)
    {
        if (Tested is { } tested && Controller.mapData.myPlayer is { } singer) SungNotes.Place(Controller, level, tested, singer);
        return base.NewCourse(level);
    }

    // The song's clock follows its music
    protected override void LoadMusic()
    {
        if (Tested is null)
        {
            Controller.GoToHome();
            return;
        }
        var end = Level.boxes.Count == 0 ? 0 : Level.boxes.Max(box => box.end_time);
        var samples = new short[(int)((end + Rest + RunClock.Tail + NoteDelay) * SilenceRate)];
        Controller.musicController.musicPlayer.LoadSongAudio(Controller.Setup.Song, new Sound("silence", samples, channels: 1, SilenceRate));
    }

    /// <summary>It begins with the player: nobody else sings.</summary>
    protected override PlayRange Range(double length) => PlayRange.FromNote(Level, Controller.Setup.SwapSides, 0, length);
}
