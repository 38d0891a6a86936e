using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Storage;

namespace Hitline.Game.Wardrobe;

/// <summary>Lets the player mix a colour for the notes of each lane from red, green and blue.</summary>
public sealed class ColorPicker : Component
{
    /// <summary>Lowest value of each component. Darker notes would be hard to see on the water.</summary>
    const float Darkest = 0.45f;

    static readonly (string Name, Color Color)[] parts =
        [("red", Color.Hex("#E5484D")), ("green", Color.Hex("#3F9E5A")), ("blue", Color.Hex("#3E7BD6"))];

    readonly (Image Ground, Image Icon)[] lanes = new (Image, Image)[BoxBaseData.Lanes];
    readonly Slider[] sliders = new Slider[3];
    CharacterResource skin = new();
    int selectedLane;

    /// <param name="changed">Called when the player has finished changing a colour.</param>
    public static ColorPicker Build(Node parent, Action changed)
    {
        var picker = new ColorPicker();
        var column = parent.PinnedPanel(Kit.PageWidth, 0).Column(gap: 10, padding: new(20, 46, 16, 46));
        column.Caption("Lane colours", TextSize.Small, Theme.Muted);
        var row = column.Box("lanes").Row(gap: 16);
        for (var lane = 0; lane < picker.lanes.Length; lane++)
        {
            var number = lane;
            var cell = row.Plate("lane", "well").Tall(104).Flex();
            cell.Add(new Button { Click = () => picker.OnSelectNote(number) });
            var note = cell.Box("note").Sized(84, 84).Center();
            picker.lanes[lane] = (cell.Get<Image>()!, note.Add(new Image { KeepRatio = true }));
        }
        var mixer = column.Box("mixer").Row(gap: 36, padding: new(0, 24, 0, 24));
        for (var i = 0; i < parts.Length; i++)
        {
            var channel = mixer.Box(parts[i].Name).Tall(84).Flex();
            var groove = channel.Plate("groove", "slider").TopBar(28, down: 28);
            var fill = groove.Plate("fill", "tile", parts[i].Color).Stretch(4, 4, 4, 4);
            var knob = channel.Plate("knob", "slider-knob").Sized(56, 56);
            picker.sliders[i] = channel.Add(new Slider
            {
                Min = Darkest, Bar = fill.Get<Image>(), Handle = knob,
                Changed = _ => picker.OnColorChangedSlider(), Released = changed,
            });
        }
        return column.Add(picker);
    }

    public void OpenCustomNoteColorDetail(CharacterResource opened)
    {
        skin = opened;
        var looks = NoteSkin.Of(skin).Lanes;
        for (var lane = 0; lane < lanes.Length; lane++)
        {
            lanes[lane].Icon.Sprite = looks[lane].Head;
            lanes[lane].Icon.Color = looks[lane].Tint;
        }
        OnSelectNote(selectedLane);
    }

    void OnSelectNote(int chosen)
    {
        selectedLane = chosen;
        for (var lane = 0; lane < lanes.Length; lane++)
            lanes[lane].Ground.Sprite = Theme.Picture(lane == chosen ? "chosen" : "well");
        var color = lanes[chosen].Icon.Color;
        foreach (var (slider, value) in sliders.Zip([color.R, color.G, color.B])) slider.SetSilently(value);
    }

    void OnColorChangedSlider()
    {
        var color = new Color(sliders[0].Value, sliders[1].Value, sliders[2].Value);
        lanes[selectedLane].Icon.Color = color;
        PlayerDataStore.SetNoteColor($"{skin.id}_{selectedLane}", color);
    }
}
