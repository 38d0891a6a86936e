using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Economy;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Achievements;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Settings;

namespace Hitline.Game.Achievements;

/// <summary>
/// Shows a notice for each achievement or game mode that the player has just unlocked, one at a time. Notices wait until the
/// reward popup is closed and the current screen has room for them.
/// </summary>
public sealed class AchievementNotificationController : Component
{
    const float VisibleSeconds = 5, ShrinkSeconds = 0.5f, ReadSeconds = 2, Badge = 88;

    readonly Queue<News> waiting = [];
    Node list = null!;
    RewardReceivedPopup rewards = null!;
    Func<GameMode, string> nameOf = null!;

    sealed record News(string Name, string Icon, string Title, string Content);

    /// <summary>Adds the notices to the game. Called once, as they stay across scenes.</summary>
    /// <param name="nameOf">Returns the English caption of a mode in the hub.</param>
    public static AchievementNotificationController Build(Node survivors, RewardReceivedPopup rewards,
        Func<GameMode, string> nameOf)
    {
        var canvas = survivors.Canvas("achievement notices", PanelOrders.AwardNotices);
        var list = canvas.Box("notices").Sized(Kit.PageWidth, 0).Column();
        return canvas.Add(new AchievementNotificationController { rewards = rewards, nameOf = nameOf, list = list });
    }

    /// <summary>
    /// Queues a notice for each achievement, followed by the newly unlocked modes. Several modes share one notice.
    /// </summary>
    /// <param name="received">Rewards that are shown in a popup; achievements named there get no notice.</param>
    public void Show(List<BaseAchievement> achievements, List<RewardReceivedItem> received)
    {
        var modes = achievements.OfType<ModeAchievement>().ToList();
        var others = achievements.Where(achievement =>
            achievement is not ModeAchievement && !received.Exists(item => item.Award == achievement.Title));
        var separate = modes.Count == 1 ? others.Concat(modes) : others;
        foreach (var achievement in separate)
            waiting.Enqueue(new(achievement.id, achievement.icon, achievement.Title, achievement.Content));
        if (modes.Count < 2) return;
        var title = string.Format(CultureInfo.InvariantCulture, TextTranslator.Translate("{0} new ways to play"), modes.Count);
        var names = modes.Select(news => TextTranslator.Translate(nameOf(news.Mode)));
        waiting.Enqueue(new("modes", modes[0].icon, title, string.Join(" / ", names)));
    }

    /// <summary>Discards all pending notices, as the player's progress was deleted.</summary>
    public void Clear()
    {
        list.DestroyChildren();
        waiting.Clear();
    }

    protected override void OnFrame()
    {
        if (waiting.Count == 0 && list.Children.Count == 0) return;
        if (GetNoticeTop() is not { } top) list.DestroyChildren();
        else if (list.Children.Count == 0 && waiting.TryPeek(out var news)) Add(news, top);
    }

    float? GetNoticeTop()
    {
        if (RewardSystem.ins.HasNews || rewards.IsShown || !SceneController.CanShowNotifications) return null;
        return Scenes.Root.Find<SceneController>() is { } screen ? screen.NotificationTop : 0;
    }

    void Add(News news, float top)
    {
        list.Top(top);
        var row = list.Plate(news.Name, "cell").Row(gap: 20, padding: new(10, 24, 16, 20));
        row.Mark(news.Icon, Badge, Theme.Leaf, Theme.Cream);
        var texts = row.Box("texts").Flex().Column();
        texts.TextBlock("title", news.Title, TextSize.Medium, font: Theme.Title).PrefersOneLine = true;
        texts.TextBlock("content", news.Content, 28, Theme.Muted).PrefersOneLine = true;
        FadeTransition.PopIn(row);
        Tweens.After(row, ReadSeconds, () => waiting.TryDequeue(out _)).InRealTime(); // a notice removed earlier is shown again
        Tweens.After(row, VisibleSeconds, Shrink).InRealTime();

        void Shrink() => Tweens.Scale(row, 0, ShrinkSeconds).InRealTime().Then(row.Destroy);
    }
}
