using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Achievements;
using Hitline.Rules.Songs;

namespace Hitline.Game.Achievements;

/// <summary>
/// Tells over every menu what the player has just reached, a few at a time. Only a run is left in peace: what is reached
/// there is told after it.
/// </summary>
public sealed class AchievementNotificationController : Component
{
    const int Order = 70, AtOnce = 3;
    const float Seconds = 6, ShrinkSeconds = 0.5f;

    readonly Queue<BaseAchievement> waiting = [];
    Node list = null!;

    /// <summary>Once for the whole game.</summary>
    public static AchievementNotificationController Place(Node survivors)
    {
        var canvas = survivors.Canvas("achievement notices", Order);
        return canvas.Add(new AchievementNotificationController { list = canvas.Box("notices").Sized(820, 0).TopRight(36, 206).Column(gap: 16) });
    }

    public void Show(List<BaseAchievement> achievements) => achievements.ForEach(waiting.Enqueue);

    protected override void OnFrame()
    {
        if (waiting.Count == 0 && list.Children.Count == 0) return;
        if (Mode.IsRunScene(Scenes.Active)) list.DestroyChildren();
        else if (list.Children.Count == 0)
            for (var i = 0; i < AtOnce && waiting.TryDequeue(out var achievement); i++) Add(achievement);
    }

    void Add(BaseAchievement achievement)
    {
        var row = list.Plate(achievement.id, "cell").Column(padding: new(16, 20, 26, 18));
        row.Achievement(achievement, isCollected: true, badge: 104, size: 28);
        Arrival.Pop(row);
        Tweens.After(row, Seconds, () => Tweens.Scale(row, 0, ShrinkSeconds).InRealTime().Then(row.Destroy)).InRealTime();
    }
}
