using Hitline.Game.Songs;
using Hitline.Rules.Config;

namespace Hitline.Game.Modes;

/// <summary>The mode in which any unlocked song can be played.</summary>
static class FreePlay
{
    public static readonly PlayMode Mode = new(GameMode.FreePlay)
    {
        Button = new("Free play", "free-play", "FreePlay"),
        Screen = FreePlayController.Build,
    };
}
