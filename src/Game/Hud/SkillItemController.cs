using System.Globalization;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Play;

namespace Hitline.Game.Hud;

/// <summary>
/// The button of a skill. It counts down while the skill is active, and is covered until the skill has recharged.
/// </summary>
public sealed class SkillItemController : Component
{
    const float Size = 136, IconSize = 72;

    SkillInRun skill = null!;
    Image imgRefill = null!;
    Label countDown = null!;
    int shownSeconds = -1;

    /// <summary>Adds a row with the buttons of all skills that the player's singer has.</summary>
    public static void AddAll(GameUI ui)
    {
        var powerUps = ui.controller.PowerUps;
        var skills = powerUps.Skills;
        if (skills.Count == 0) return;
        // The buttons are on the left if the centre is taken: in a tutorial by the skip button, and with rising notes by the
        // judgement words. Below a goal they stay in the centre, as on the left they would cover the singer's face
        var isAside = Screen.Landscape
            || ui.controller.Setup.HasLesson
            || (ui.controller.Layout.HasRisingNotes && ui.underBars.Children.Count == 0);
        var row = ui.underBars.Box("skills").Row(gap: 24, align: isAside ? 0 : 0.5f, minHeight: Size);
        foreach (var skill in skills) Build(row, ui, skill, () => powerUps.Use(skill));
    }

    static void Build(Node row, GameUI ui, SkillInRun skill, Action use)
    {
        var pictures = Atlas.Get("run");
        var node = row.Box(skill.Skill.skillName).Sized(Size, Size);
        node.Add(new Image { Sprite = pictures["skill"], KeepRatio = true });
        node.Icon(skill.Skill.icon, IconSize, Theme.Cream).Center(0, 3);
        var cover = node.Box("refill").Sized(Size * 0.88f, Size * 0.88f).Center(0, 3);
        cover.LocalScale = new(-1, 1); // the cover shrinks towards the right
        var badge = node.Plate("count-down", "toast").Sized(64, 64).BottomRight(-16, -16);
        var seconds = badge.Text("seconds", TextSize.Medium, Theme.Cream, Align.Center, Theme.Title);
        seconds.Node.Sized(60, 50).Center();
        node.Add(new RunButton { controller = ui.controller, Click = use });
        node.Add(new SkillItemController
        {
            skill = skill,
            countDown = seconds,
            imgRefill = cover.Add(new Image { Sprite = pictures["skill-cover"], Fill = 0 }),
        });
    }

    protected override void OnLateFrame()
    {
        imgRefill.Fill = skill.CooldownFraction;
        countDown.Node.Parent!.Active = skill.SecondsLeft > 0;
        var seconds = (int)skill.SecondsLeft;
        if (seconds == shownSeconds) return;
        shownSeconds = seconds;
        countDown.Text = seconds.ToString(CultureInfo.InvariantCulture);
    }
}
