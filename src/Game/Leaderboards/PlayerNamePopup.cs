using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Leaderboards;
using Hitline.Rules.Storage;

namespace Hitline.Game.Leaderboards;

/// <summary>Asks for the name that leaderboards show for the player.</summary>
public sealed class PlayerNamePopup : Component
{
    const int MaxLetters = 20;

    TextField nameField = null!;
    Action? onClose;

    /// <summary>Adds the popup to a scene, hidden.</summary>
    public static PlayerNamePopup Build(Node scene)
    {
        var popup = new PlayerNamePopup();
        var (cover, panel) = scene.Cover("player name", PanelOrders.PlayerName, popup.Hide);
        panel.Center(0, 260).Column(gap: 28, padding: new(24, 48, 48, 48)).Title("Your name", popup.Hide);
        panel.Paragraph("Letters from A to Z, digits and spaces.", 34, Theme.Muted);
        popup.nameField = SearchField.Add(panel, "Your name", popup.OnNameFieldChanged, "edit");
        popup.nameField.MaxLetters = MaxLetters;
        popup.nameField.Submitted = _ => popup.SaveName();
        popup.nameField.Node.Tall(100);
        panel.Button("Save", "main", TextSize.ExtraLarge, popup.SaveName).Node.Tall(Kit.MainButtonHeight);
        return cover.Add(popup);
    }

    /// <param name="closed">Called when the popup closes, with or without a new name.</param>
    public void Open(Action closed)
    {
        onClose = closed;
        Node.Active = true;
        nameField.Text = PlayerDataStore.HasPlayerName ? PlayerDataStore.PlayerName : "";
        nameField.Enter();
    }

    public void SaveName()
    {
        var name = nameField.Text.Trim();
        if (name.Length > 0) PlayerDataStore.PlayerName.Value = name;
        else PlayerDataStore.PlayerName.Reset();
        GameModeLeaderboard.Of(GameMode.StoryMode).PostAgain();
        Hide();
    }

    void Hide() => Node.Active = false;

    protected override void OnHide()
    {
        if (!Scenes.IsUnloading) onClose?.Invoke();
    }

    // Other characters have a special meaning where names are stored
    void OnNameFieldChanged(string text) =>
        nameField.Text = string.Concat(text.Where(letter => char.IsAsciiLetterOrDigit(letter) || letter == ' '));
}
