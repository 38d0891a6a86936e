using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Rules.Chart;

namespace Hitline.Game.Characters;

/// <summary>
/// Makes the singer of a menu sing a random note on every second beat, and the companion cheer at the end of each bar.
/// </summary>
sealed class MenuSinging(MapData stage) : Component, ITickable
{
    const int BeatsPerBar = 4, Up = 2;

    int beat;

    public void Tick(int bpm)
    {
        if (beat % 2 == 0) stage.myPlayer?.Sing(Dice.Shared.Int(0, BoxBaseData.Lanes));
        if (beat % BeatsPerBar == BeatsPerBar - 1) stage.companionPlayer?.Sing(Up);
        beat++;
    }
}
