using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>Loads the voice of the chosen singer, and silence instead of the song's music.</summary>
public sealed class VoiceLoader : Loader
{
    const int SilenceRate = 1000;

    /// <summary>Seconds of silence after the last note.</summary>
    const double TailSeconds = 1;

    CharacterData? Tested => Controller.Setup.TestedSinger;

    protected override void Prepare(LevelData level)
    {
        if (Tested is { } tested && Controller.mapData.myPlayer is { } singer) TapSinger.AddTo(Controller, level, tested, singer);
    }

    // The song's clock follows the music, so a silent track of the right length is needed
    protected override void LoadMusic()
    {
        if (Tested is null)
        {
            Controller.GoToHome();
            return;
        }
        var end = Controller.musicController.levelData.boxes.Select(box => box.end_time).DefaultIfEmpty().Max();
        var samples = new short[(int)((end + TailSeconds + RunClock.TailSeconds + NoteDelay) * SilenceRate)];
        var silence = new Sound("silence", samples, channels: 1, SilenceRate);
        Controller.musicController.musicPlayer.LoadSongAudio(Controller.Setup.Song, silence);
    }
}
