using Hitline.Game.Songs;
using Hitline.Rules.Config;

namespace Hitline.Game.Modes;

/// <summary>The songs of free play, without points.</summary>
static class Practice
{
    public static readonly PlayMode Mode = new(GameMode.PracticeFreePlay)
    {
        Button = new("Practice", "practice", "PracticeFreePlay", RemoteFeature.PRACTICE_MODE_ENABLE),
        Screen = FreePlayController.BuildPractice,
    };
}
