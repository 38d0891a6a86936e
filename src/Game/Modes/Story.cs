using Hitline.Game.Story;
using Hitline.Rules.Config;

namespace Hitline.Game.Modes;

/// <summary>Week after week, song after song.</summary>
static class Story
{
    public static readonly PlayMode Mode = new(GameMode.StoryMode) { Button = new("Story", "story", "StoryMode"), Screen = WeekSelect.Build };
}
