using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Achievements;

namespace Hitline.Game.Achievements;

/// <summary>What an achievement looks like wherever it is shown.</summary>
static class AchievementLook
{
    const float RoundAt = 88; // in this size the picture is a circle

    /// <summary>Its badge, green when it is reached, else with a lock; beside it the texts, and who it is about.</summary>
    /// <returns>The column of the texts.</returns>
    public static Node Achievement(this Node parent, BaseAchievement achievement, bool isCollected, float badge, float size)
    {
        var row = parent.Box("achievement").Row(gap: badge * 0.2f);
        row.Badge(achievement.icon, isCollected, badge);
        var texts = row.Box("texts").Rest().Column(gap: 2);
        texts.Say("title", achievement.Title, size * 1.25f, isCollected ? Look.Ink : Look.Cream, Look.Title);
        texts.Say("content", achievement.Content, size, isCollected ? Look.Muted : Look.Mist, Look.Text);
        if (achievement.SecondaryIcon is { } singer) Portrait.Add(row, badge).Show(singer);
        return texts;
    }

    /// <summary>A text that is in the player's language already.</summary>
    public static void Say(this Node parent, string name, string text, float size, Color color, Font font)
    {
        var label = parent.Line(name, size, color, font: Look.ForLanguage(font));
        (label.Text, label.Wraps) = (text, true);
    }

    static void Badge(this Node row, string icon, bool isCollected, float size)
    {
        var badge = row.Box("badge").Sized(size, size);
        badge.Disc(size, isCollected ? Look.Leaf : Look.River);
        badge.Icon(icon, size * 0.52f, isCollected ? Look.Cream : Look.Mist).Center();
        if (isCollected) return;
        var mark = badge.Box("locked").Sized(size * 0.4f, size * 0.4f).BottomRight(-8, -8);
        mark.Disc(size * 0.4f, Look.Mist);
        mark.Icon("lock", size * 0.22f, Look.Ink).Center();
    }

    static void Disc(this Node parent, float size, Color color)
    {
        var edge = parent.Plate("disc", "pill").Sized(RoundAt, RoundAt).Center();
        edge.LocalScale = new(size / RoundAt);
        edge.Plate("color", "tab-on", color).Stretch(4, 4, 4, 4);
    }
}
