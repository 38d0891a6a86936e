using Hitline.Game.Songs;
using Hitline.Rules.Config;

namespace Hitline.Game.Modes;

/// <summary>Any song that is open.</summary>
static class FreePlay
{
    public static readonly PlayMode Mode = new(GameMode.FreePlay) { Button = new("Free play", "free-play", "FreePlay"), Screen = FreePlayController.Build };
}
