using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Achievements;

namespace Hitline.Game.Achievements;

/// <summary>Builds the display of an achievement, which is the same on all screens.</summary>
static class AchievementLook
{
    /// <summary>
    /// Adds the achievement's badge, texts and, if it is about a character, that character's portrait. The badge is green once
    /// earned; until then it has a lock.
    /// </summary>
    /// <returns>The column with the texts.</returns>
    public static Node Achievement(this Node parent, BaseAchievement achievement, bool isCollected, float badge, float size)
    {
        var row = parent.Box("achievement").Row(gap: badge * 0.2f);
        row.Badge(achievement.icon, isCollected, badge);
        var texts = row.Box("texts").Flex().Column(gap: 2);
        texts.TextBlock("title", achievement.Title, size * 1.25f, isCollected ? Theme.Ink : Theme.Cream, font: Theme.Title);
        texts.TextBlock("content", achievement.Content, size, isCollected ? Theme.Muted : Theme.Mist);
        if (achievement.SecondaryIcon is { } singer) Portrait.Add(row, badge).Show(singer);
        return texts;
    }

    static void Badge(this Node row, string icon, bool isCollected, float size)
    {
        var badge = row.Mark(icon, size, isCollected ? Theme.Leaf : Theme.River, isCollected ? Theme.Cream : Theme.Mist);
        if (!isCollected) badge.Mark("lock", size * 0.4f, Theme.Mist, Theme.Ink).BottomRight(-8, -8);
    }
}
