using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Achievements;
using Hitline.Rules.Config;
using Hitline.Rules.Economy;
using Hitline.Rules.Net;

namespace Hitline.Game.Achievements;

/// <summary>
/// The list of achievements: first those that have been earned, then the open ones. Pressing an open one leads to the mode in
/// which it can be earned.
/// </summary>
public sealed class AchievementCenterController : Component
{
    // Read when the scene is built, so that no run has to wait for it later
    readonly List<BaseAchievement> achievements = AchievementCollection.Instance.allAchievements;
    Node list = null!;
    Func<AchievementDestination, Action?> getNavigationTo = null!;

    /// <summary>Adds the list to a scene, hidden.</summary>
    /// <param name="getNavigationTo">Returns the action that opens the given destination; null if it isn't available.</param>
    /// <returns>The action that opens the list.</returns>
    public static Action Build(Node scene, Func<AchievementDestination, Action?> getNavigationTo)
    {
        var canvas = scene.Canvas("awards", PanelOrders.Awards);
        canvas.Active = false;
        canvas.Add(new FadeTransition(canvas));
        canvas.Background();
        var center = new AchievementCenterController { getNavigationTo = getNavigationTo };
        canvas.Add(new BackKey { Press = center.Hide });
        canvas.Header("Awards", center.Hide);
        center.list = canvas.Page(top: Kit.PageTop, bottom: 0, gap: 26);
        canvas.Add(center);
        return center.ShowAchievementList;
    }

    public void ShowAchievementList()
    {
        Node.Active = true;
        AnalyticsEvents.OnMenuClick("Achievement");
    }

    public void Hide() => Node.Active = false;

    protected override void OnShow()
    {
        list.DestroyChildren();
        var shown = achievements.Where(achievement => achievement.Show).OrderBy(achievement => !achievement.Collected);
        foreach (var achievement in shown) Add(achievement, achievement.Collected);
        list.Space(10);
    }

    void Add(BaseAchievement achievement, bool isCollected)
    {
        var leave = isCollected ? null : getNavigationTo(AchievementDestination.Of(achievement));
        if (!isCollected && leave is null) return; // its mode isn't available
        var row = list.Plate(achievement.id, isCollected ? "cell" : "cell-locked").Column(gap: 16, padding: new(24, 30, 34, 28));
        var texts = row.Achievement(achievement, isCollected, badge: 136, size: 34);
        var progress = achievement.Progress;
        if (!isCollected && progress.Total > 0) AddProgress(row, progress);
        AddRewards(texts, achievement, isCollected);
        if (leave is null) return;
        row.Add(new Button
        {
            Click = () =>
            {
                Hide();
                leave();
            },
        });
        row.Add<ButtonSound>();
    }

    static void AddProgress(Node row, AchievementProgress progress)
    {
        var line = row.Box("progress").Row(gap: 36);
        var groove = line.Plate("groove", "progress").Tall(40).Flex();
        var reached = groove.Plate("reached", "progress-fill").Stretch(6, 6, 6, 6).Get<Image>()!;
        reached.Fill = Math.Clamp((float)progress.Current / progress.Total, 0, 1);
        var count = line.Text("count", TextSize.Large, Theme.Cream, font: Theme.Title);
        count.Text = string.Create(CultureInfo.InvariantCulture, $"{progress.Current} / {progress.Total}");
    }

    static void AddRewards(Node texts, BaseAchievement achievement, bool isCollected)
    {
        if (GameConfig.IS_REWARD_ACHIEVEMENT_ENABLED < 1) return;
        foreach (var id in achievement.rewards)
        {
            var reward = RewardSystem.ins.Find(id);
            if (reward is null || !reward.IsAvailable) continue;
            var line = texts.Box("reward").Row(gap: 14, padding: new(8, 0, 0, 0));
            line.Icon("gift", 40, isCollected ? Theme.Leaf : Theme.Brass);
            line.Caption(reward.OfferText, TextSize.Small, isCollected ? Theme.Ink : Theme.Cream);
        }
    }
}
