using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Songs;

namespace Hitline.Game.Songs;

/// <summary>Asks for the layout of the lanes before a song on a wide screen. The choice lasts until the game closes.</summary>
public sealed class SelectTapAreaControlMode : Component
{
    const float Padding = 60, PictureWidth = Kit.PanelWidth - 2 * Padding, PictureHeight = 432, PictureEdge = 12;
    const float LaneWidth = 40, LaneHeight = PictureHeight / 2, TargetHeight = 14, TargetUp = 44;

    /// <summary>Centres of the player's and of the opponent's lanes, as fractions of the width.</summary>
    static readonly (string Name, float[] Player, float[] Opponent)[] layouts =
    [
        ("Side by side", [0.58f, 0.67f, 0.76f, 0.85f], [0.15f, 0.24f, 0.33f, 0.42f]),
        ("Two thumbs", [0.06f, 0.15f, 0.85f, 0.94f], [0.365f, 0.455f, 0.545f, 0.635f]),
        ("Full width", [0.125f, 0.375f, 0.625f, 0.875f], []),
    ];

    readonly List<Node> targets = [];
    readonly Node[] pictures = new Node[layouts.Length];
    readonly (Image Ground, Label Name)[] choices = new (Image, Label)[layouts.Length];
    Action? play;

    public static SelectTapAreaControlMode Build(Node screen)
    {
        var select = new SelectTapAreaControlMode();
        var (cover, panel) = screen.PanelOver("layouts", select.Hide);
        panel.Column(gap: 26, padding: new(44, Padding, Padding, Padding)).Title("Choose a layout", select.Hide);
        var frame = panel.Plate("picture", "well").Tall(PictureHeight);
        var choices = panel.Box("choices").Row(gap: 14);
        for (var i = 0; i < layouts.Length; i++)
        {
            var number = i + 1;
            select.pictures[i] = select.Picture(frame, layouts[i].Player, layouts[i].Opponent);
            var choice = choices.Plate(layouts[i].Name, "well").Tall(112).Flex();
            choice.Add(new Button { Click = () => select.OnSelectControlMode(number) });
            var name = choice.Caption(layouts[i].Name, TextSize.Small, align: Align.Center);
            name.Node.Stretch(left: 12, right: 12);
            select.choices[i] = (choice.Get<Image>()!, name);
        }
        panel.Button("Play", "main", TextSize.ExtraLarge, select.OnPlaySong, "play").Node.Tall(160);
        return cover.Add(select);
    }

    /// <param name="song">Starts the song, once the player has chosen.</param>
    /// <param name="rises">Whether the notes rise from below.</param>
    public void Show(Action song, bool rises = false)
    {
        play = song;
        foreach (var target in targets) target.Bottom(rises ? LaneHeight - TargetHeight - TargetUp : TargetUp);
        ShowControlMode(LevelController.ins.tapAreaControlMode);
        Node.Active = true;
    }

    public void Hide() => Node.Active = false;

    public void OnSelectControlMode(int layout)
    {
        LevelController.ins.tapAreaControlMode = layout;
        ShowControlMode(layout);
    }

    public void OnPlaySong() => play?.Invoke();

    void ShowControlMode(int layout)
    {
        for (var i = 0; i < layouts.Length; i++)
        {
            pictures[i].Active = i + 1 == layout;
            var (ground, name) = choices[i];
            var isChosen = i + 1 == layout;
            ground.Sprite = Theme.Picture(isChosen ? "chosen" : "well");
            name.Color = isChosen ? Theme.Cream : Theme.Ink;
        }
    }

    Node Picture(Node frame, float[] player, float[] opponent)
    {
        var picture = frame.Plate("screen", "", Theme.River).Stretch(PictureEdge, PictureEdge, PictureEdge, PictureEdge);
        picture.Plate("stage", "", Theme.Dusk).TopBar(PictureHeight * 0.44f);
        foreach (var x in opponent) AddLane(picture, x, Theme.Mist.Fade(0.4f));
        foreach (var x in player) AddLane(picture, x, Theme.Brass);
        return picture;
    }

    void AddLane(Node picture, float x, Color color)
    {
        var lane = picture.Plate("lane", "", color.Fade(color.A * 0.25f))
            .Sized(LaneWidth, LaneHeight).BottomLeft(x * PictureWidth - LaneWidth / 2 - PictureEdge, 0);
        targets.Add(lane.Plate("target", "", color).Sized(LaneWidth, TargetHeight));
    }
}
