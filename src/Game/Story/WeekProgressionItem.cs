using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Songs;

namespace Hitline.Game.Story;

/// <summary>One week in a row of weeks: its opponent, and whether the week is unlocked and cleared.</summary>
public sealed class WeekProgressionItem : Component
{
    const float ChosenScale = 1.1f, PulseScale = 1.5f;

    Portrait weekIcon = null!;
    Node container = null!, border = null!;
    Fader lockIcon = null!, clearIcon = null!;
    Label? weekName;
    Tooltip? tooltip;

    public WeekInfo Week { get; private set; } = new();

    /// <summary>Whether the week is shown without a lock.</summary>
    public bool IsOpen => lockIcon.Color.A == 0;

    /// <summary>The picture, at whose centre lines start and end.</summary>
    public Node Anchor => container;

    /// <param name="margin">Space around the picture, in pixels.</param>
    /// <param name="nameHeight">Height of the name, in pixels; 0 to show the name in a tooltip.</param>
    public static WeekProgressionItem Build(
        Node row, float size, float margin, float nameHeight, Action<WeekProgressionItem> click)
    {
        var item = new WeekProgressionItem();
        var node = row.Box("week").Sized(size + 2 * margin, size + 2 * margin + nameHeight);
        item.container = node.Box("container").Sized(size, size).Center(0, nameHeight / 2);
        item.border = item.container.Plate("border", "frame").Stretch(-12, -12, -12, -12);
        if (nameHeight > 0) item.container.Plate("edge", "tile", Theme.Cream).Stretch(-6, -6, -6, -6);
        item.weekIcon = Portrait.Add(item.container, size);
        item.weekIcon.Node.Center();
        item.lockIcon = AddMark("lock", Theme.Deep);
        item.clearIcon = AddMark("check", Theme.Leaf);
        if (nameHeight > 0)
        {
            item.weekName = node.Text("name", 34, Theme.Cream, Align.Center);
            item.weekName.Wraps = true;
            item.weekName.Node.BottomBar(nameHeight);
        }
        else item.tooltip = node.Add(new Tooltip { English = "", StandsBelow = true });
        node.Add(new Button { Click = () => click(item) });
        return node.Add(item);

        Fader AddMark(string icon, Base.Color ground) =>
            item.container.Mark(icon, size * 0.4f, ground).BottomRight(-size * 0.1f, -size * 0.1f).Add<Fader>();
    }

    public void SetInfo(WeekInfo week, bool isUnlocked, bool isCleared)
    {
        Week = week;
        Node.Name = week.weekId;
        weekIcon.Show(week.iconOP, isUnlocked);
        weekName?.Text = week.weekName;
        weekName?.Color = isUnlocked ? Theme.Cream : Theme.Mist;
        tooltip?.English = week.weekName;
        lockIcon.Color = Base.Color.White.Fade(isUnlocked ? 0 : 1);
        clearIcon.Color = Base.Color.White.Fade(isCleared ? 1 : 0);
    }

    public void Pulse(float duration) =>
        Tweens.Scale(weekIcon.Node, PulseScale, duration).Then(() => Tweens.Scale(weekIcon.Node, 1, duration));

    /// <summary>Fades in the tick of a cleared week.</summary>
    public void ShowCleared(float wait, float duration) => Tweens.Fade(clearIcon, 1, duration).Delay(wait);

    /// <summary>Fades out the lock, then reveals the opponent.</summary>
    public void ShowUnlocked(float wait, float duration) =>
        Tweens.Fade(lockIcon, 0, duration).Delay(wait).Then(() => weekIcon.Show(Week.iconOP));

    public void SetWeekSelected(bool isSelected)
    {
        border.Active = isSelected;
        SetScale(isSelected);
    }

    public void SetScale(bool isLarge) => container.LocalScale = new(isLarge ? ChosenScale : 1);
}
