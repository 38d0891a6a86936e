using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Songs;

/// <summary>Asks before a match which character player 1 takes, or picks at random. Player 2 gets the other one.</summary>
public sealed class TwoRumblerSongUIDetail : Component
{
    const float PortraitSize = 300;

    record struct Choice(Image Ground, Portrait Portrait, Label Player);

    readonly Choice[] choices = new Choice[2];
    Action? play;

    /// <summary>Whether a random choice is in progress, during which other input is ignored.</summary>
    public bool isRandomPicking { get; private set; }

    public static TwoRumblerSongUIDetail Build(Node screen)
    {
        var detail = new TwoRumblerSongUIDetail();
        var (cover, panel) = screen.PanelOver("characters", detail.Hide);
        panel.Column(gap: 30, padding: new(56, 60, 60, 60));
        var head = panel.Box("head").Row(gap: 20);
        head.Caption("Who is player 1?", 56, font: Theme.Title).Node.Flex();
        head.IconButton("close", "sand", 88, detail.Hide);
        var row = panel.Box("choices").Row(gap: 20);
        detail.choices[0] = AddChoice(row, detail.SelectCharacter1);
        detail.choices[1] = AddChoice(row, detail.SelectCharacter2);
        panel.Caption("Whoever has fewer notes gets more points for each.", 34, Theme.Muted, Align.Center);
        var buttons = panel.Box("buttons").Row(gap: 20);
        buttons.Button("Random", "sand", TextSize.Large, detail.SelectRandomCharacter, "dice").Node.Tall(160).Flex();
        buttons.Button("Play", "main", TextSize.ExtraLarge, detail.PlaySong, "play").Node.Tall(160).Flex();
        return cover.Add(detail);
    }

    static Choice AddChoice(Node row, Action click)
    {
        var cell = row.Plate("character", "well").Tall(440).Flex();
        cell.Add(new Button { Click = click });
        var portrait = Portrait.Add(cell, PortraitSize);
        portrait.Node.Center(0, 36);
        var player = cell.Text("player", TextSize.Large, align: Align.Center, font: Theme.Title);
        player.Node.BottomBar(60, up: 20, margin: 14);
        return new(cell.Get<Image>()!, portrait, player);
    }

    /// <param name="start">Starts the song, once the players have chosen.</param>
    public void Show(SongState chosen, Action start)
    {
        play = start;
        var stage = StageRecord.Load(chosen.Song.id, LevelController.ins.gameDifficultyText);
        SelectedCharacterResource.Instance.Enter(stage); // includes characters chosen for all songs
        choices[0].Portrait.Show($"portraits/{stage.myPlayer.character}");
        choices[1].Portrait.Show($"portraits/{stage.opPlayer.character}");
        Choose(LevelController.ins.isSelectPlayer1);
        Node.Active = true;
    }

    public void Hide() => Node.Active = false;

    public void SelectCharacter1()
    {
        if (!isRandomPicking) Choose(first: true);
    }

    public void SelectCharacter2()
    {
        if (!isRandomPicking) Choose(first: false);
    }

    public void SelectRandomCharacter()
    {
        if (!isRandomPicking) Run(PickRandomly());
    }

    public void PlaySong()
    {
        if (!isRandomPicking) play?.Invoke();
    }

    protected override void OnHide() => isRandomPicking = false;

    IEnumerator PickRandomly()
    {
        isRandomPicking = true;
        var steps = Dice.Shared.Int(15, 31);
        for (var step = 0; step < steps; step++)
        {
            Choose(first: step % 2 == 0);
            yield return Wait.For(GameConfig.ANIM_TIME);
        }
        yield return Wait.For(GameConfig.ANIM_TIME);
        isRandomPicking = false;
    }

    /// <summary>Selects player 1's character. Player 2's is shown upside down, for someone who sits across the screen.</summary>
    void Choose(bool first)
    {
        LevelController.ins.isSelectPlayer1 = first;
        for (var i = 0; i < choices.Length; i++)
        {
            var isPlayer1 = (i == 0) == first;
            var (ground, portrait, player) = choices[i];
            ground.Sprite = Theme.Picture(isPlayer1 ? "chosen" : "well");
            player.Color = isPlayer1 ? Theme.Cream : Theme.Ink;
            player.ShowTranslated(isPlayer1 ? "Player 1" : "Player 2", Theme.Title);
            portrait.Node.LocalRotation = isPlayer1 ? 0 : 180;
        }
    }
}
