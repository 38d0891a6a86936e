using Hitline.Rules.Config;
using Hitline.Rules.Play;

namespace Hitline.Game.Play;

/// <summary>The script for a singer who is alone on the stage: nothing else happens there.</summary>
public class SoloScript : Script
{
    public override void Begin()
    {
        if (Controller.mapData.myPlayer is { } singer) singer.focusCameraTranform = Controller.background; // the camera stays put
    }
}

/// <summary>Plays only the voice track of the song, and only the part that the player sings.</summary>
public sealed class VocalsScript : SoloScript
{
    double sungUntil = double.NegativeInfinity;

    public override void Begin()
    {
        base.Begin();
        foreach (var voice in (bool[])[false, true]) Controller.musicController.musicPlayer.SetVolume(voice, 0);
    }

    public override void OnRunEvent(in RunEvent runEvent)
    {
        if (runEvent is not { Type: RunEventType.Hit, Note: { } note }) return;
        if (note.Side == Side.Player) sungUntil = note.Data.end_time;
        var isOthers = note.Side == Side.Opponent && note.Start - sungUntil > GameConfig.OFFSET_TIME_TURN_OFF_PLAYER_VOICE;
        Controller.musicController.musicPlayer.SetVolume(voice: true, isOthers ? 0 : 1);
    }
}
