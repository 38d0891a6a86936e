using Hitline.Game.Story;
using Hitline.Rules.Config;

namespace Hitline.Game.Modes;

/// <summary>The story, which is played week by week and song by song.</summary>
static class Story
{
    public static readonly PlayMode Mode = new(GameMode.StoryMode)
    {
        Button = new("Story", "story", "StoryMode"),
        Screen = WeekSelect.Build,
    };
}
