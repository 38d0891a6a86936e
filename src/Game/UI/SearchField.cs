using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>A text field with an icon, a hint while it is empty, and a button that clears it.</summary>
public static class SearchField
{
    const float Inset = 84;

    /// <summary>Room for the caret before the hint, in pixels.</summary>
    const float CaretWidth = 12;

    public static TextField Add(Node parent, string hint, Action<string> changed, string icon = "search")
    {
        var node = parent.Plate("search", "field");
        node.Icon(icon, 46, Theme.Mist).Left(24);
        var words = node.Caption(hint, TextSize.Small, Theme.Mist).Node.Stretch(left: Inset + CaretWidth, right: Inset);
        var text = node.Text("text", TextSize.Small, Theme.Cream);
        text.Node.Stretch(left: Inset, right: Inset);
        var field = node.Add(new TextField { Label = text });
        var clear = node.Box("clear").Sized(Inset, Inset).Right(0);
        clear.Icon("close", 36, Theme.Mist).Center();
        clear.Add(new Button
        {
            Click = () =>
            {
                field.Text = "";
                field.Enter();
            },
        });
        clear.Active = false;
        field.Changed = typed =>
        {
            (words.Active, clear.Active) = (typed.Length == 0, typed.Length > 0);
            changed(typed);
        };
        return field;
    }
}
