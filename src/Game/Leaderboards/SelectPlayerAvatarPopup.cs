using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Leaderboards;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Leaderboards;

/// <summary>A popup in which the player chooses the portrait of a singer as a picture.</summary>
public sealed class SelectPlayerAvatarPopup : Component
{
    const int Columns = 3, MaxRows = 5;
    const float Size = 250, Gap = 27;

    /// <summary>Number of visible rows. The row that is only partly visible shows that the list scrolls.</summary>
    const float VisibleRows = 4.6f;

    readonly List<(string Icon, Node Mark)> cells = [];
    Action? chosen;

    /// <summary>Adds the popup to a scene, hidden.</summary>
    public static SelectPlayerAvatarPopup Build(Node scene)
    {
        var popup = new SelectPlayerAvatarPopup();
        var (cover, panel) = scene.Cover("player picture", PanelOrders.PlayerPicture, popup.Hide);
        panel.Center(0, 60).Column(gap: 28, padding: new(24, 42, 48, 42)).Title("Choose your picture", popup.Hide);
        var icons = LevelController.ins.songData.CharacterIcons.ToList();
        var window = icons.Count > Columns * MaxRows ? panel.ScrollingPart(VisibleRows * (Size + Gap)) : panel;
        var grid = window.Box("pictures").Column(Gap, Columns, cellGap: Gap);
        foreach (var icon in icons) popup.AddCell(grid, icon);
        return cover.Add(popup);
    }

    /// <param name="then">Called when the player has chosen another picture.</param>
    public void Open(Action then)
    {
        chosen = then;
        Node.Active = true;
    }

    void Hide() => Node.Active = false;

    protected override void OnShow()
    {
        var current = LevelController.ins.songData.GetCharacterIcon(PlayerDataStore.PlayerAvatarId);
        foreach (var (icon, mark) in cells) mark.Active = icon == current;
    }

    void AddCell(Node grid, string icon)
    {
        var cell = grid.Box(icon).Tall(Size);
        var portrait = Portrait.Add(cell, Size);
        portrait.Show(icon);
        portrait.Node.Center();
        var mark = cell.Plate("frame", "frame").Stretch(-12, -12, -12, -12);
        cells.Add((icon, mark));
        cell.Add(new Button { Click = () => SelectAvatar(icon, isCurrent: mark.Active) });
        cell.Add<ButtonSound>();
    }

    void SelectAvatar(string icon, bool isCurrent)
    {
        Hide();
        if (isCurrent) return;
        PlayerDataStore.PlayerAvatarId.Value = SongData.IconName(icon);
        GameModeLeaderboard.Of(GameMode.StoryMode).PostAgain();
        chosen?.Invoke();
        AdsManager.ShowAdsAndLoading(isMain: true);
    }
}
