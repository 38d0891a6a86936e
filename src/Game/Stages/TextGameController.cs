using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.UI;
using Hitline.Rules.Play;

namespace Hitline.Game.Stages;

/// <summary>Shows a word puzzle over the water: the letters to press, and above them the letters found so far.</summary>
sealed class TextGameController : Component
{
    const int Columns = 3;
    const float SlotHeight = 168, LetterHeight = 140;

    /// <summary>Name of the picture for a letter that hasn't been found.</summary>
    const string Question = "1QUESTION";

    readonly Atlas pictures = Atlas.Get("letters");
    readonly Image[] slots = new Image[WordPuzzle.MaxLetters];
    readonly Label[] letters = new Label[WordPuzzle.MaxLetters];
    Node panel = null!;
    Slider time = null!;
    Label seconds = null!;
    (int Round, int Found) shown;
    int secondsLeft;

    public required ScriptedStage stage { get; init; }
    public required WordPuzzle puzzle { get; init; }

    public static void AddTo(ScriptedStage stage, WordPuzzle puzzle) =>
        stage.Run.Node.Parent!.Canvas("riddle", PanelOrders.Riddle)
            .Add(new TextGameController { stage = stage, puzzle = puzzle });

    protected override void OnCreate()
    {
        panel = Node.Plate("panel", "tile", Theme.Deep.Fade(0.86f), blocks: true)
            .Sized(960, 0).Column(gap: 26, padding: new(24, 30, 34, 30));
        if (Screen.Landscape) panel.Bottom(216).LocalScale = new(0.52f); // between the deck and the targets
        else panel.Top(884);

        var row = panel.Box("time").Row(gap: 40, align: 0.5f, minHeight: 64);
        var groove = row.Plate("groove", "tile", Theme.Dusk).Sized(560, 26);
        var bar = groove.Plate("left", "tile", Theme.Brass).Stretch().Get<Image>();
        time = groove.Add(new Slider { Bar = bar, Interactable = false });
        seconds = row.Text("seconds", 56, Theme.Brass, Align.Center, Theme.Title);
        seconds.Node.Sized(90, 64);

        row = panel.Box("word").Row(gap: 14, align: 0.5f, minHeight: SlotHeight);
        for (var i = 0; i < slots.Length; i++)
        {
            var slot = row.Plate("slot", "tile", Theme.River).Sized(134, SlotHeight);
            slots[i] = slot.Box("letter").Stretch(8, 8, 8, 8).Add(new Image { KeepRatio = true });
        }
        for (var i = 0; i < letters.Length; i++)
        {
            if (i % Columns == 0) row = panel.Box("letters").Row(gap: 18, align: 0.5f, minHeight: LetterHeight);
            letters[i] = AddLetter(row, i);
        }
        panel.Active = false;
    }

    protected override void OnFrame()
    {
        var isOpen = puzzle.IsOpen && !stage.Run.IsOver;
        if (panel.Active != isOpen)
        {
            panel.Active = isOpen;
            stage.Run.Layout.SetKeysEnabled(!isOpen); // the keys type letters now
        }
        if (!isOpen) return;
        if (shown.Round != puzzle.Round) Deal();
        if (stage.Run.isPlaying)
        {
            foreach (var typed in Input.Typed)
            {
                var index = FindTile(typed);
                if (index >= 0) Press(letters[index].Node.Parent!, index);
            }
        }
        if (shown.Found != puzzle.Found) ShowFound();
        var left = (float)(puzzle.EndsAt - stage.Run.CurrentRun.Now);
        time.SetSilently(left / (float)puzzle.Seconds);
        if (secondsLeft == (int)MathF.Ceiling(left)) return;
        secondsLeft = (int)MathF.Ceiling(left);
        seconds.Text = secondsLeft.ToString(CultureInfo.InvariantCulture);
    }

    Label AddLetter(Node row, int index)
    {
        var tile = row.Plate("letter", "sand").Sized(270, LetterHeight);
        tile.Add(new OnTapSprite
        {
            stage = stage, record = new() { isPreventTouchNoteBehide = false }, onTap = () => Press(tile, index),
        });
        var letter = tile.Text("text", 84, align: Align.Center, font: Theme.Title);
        letter.Node.Stretch(bottom: 12);
        return letter;
    }

    int FindTile(char letter)
    {
        for (var i = 0; i < puzzle.Letters.Length; i++)
        {
            var isSame = char.ToUpperInvariant(puzzle.Letters[i]) == char.ToUpperInvariant(letter);
            if (isSame && letters[i].Node.Parent!.LocalScale != FadeTransition.HiddenScale) return i;
        }
        return -1;
    }

    /// <summary>Presses a letter. A correct one disappears and leaves a gap, so that the others don't move.</summary>
    void Press(Node tile, int index)
    {
        var found = puzzle.Found;
        puzzle.Press(puzzle.Letters[index]);
        if (puzzle.Found == found) return;
        tile.LocalScale = FadeTransition.HiddenScale;
        AudioManager2.Instance.PlaySFX("clickText");
    }

    void Deal()
    {
        shown = (puzzle.Round, 0);
        for (var i = 0; i < letters.Length; i++)
        {
            var isUsed = i < puzzle.Word.Length;
            slots[i].Node.Parent!.Active = letters[i].Node.Parent!.Active = isUsed;
            if (!isUsed) continue;
            letters[i].Text = puzzle.Letters[i].ToString();
            letters[i].Node.Parent!.LocalScale = System.Numerics.Vector2.One;
            slots[i].Sprite = pictures[Question];
            slots[i].Color = Base.Color.White.Fade(0.35f);
        }
        letters[Columns].Node.Parent!.Parent!.Active = puzzle.Word.Length > Columns; // a short word needs no second row
    }

    void ShowFound()
    {
        for (var i = shown.Found; i < puzzle.Found; i++)
        {
            var letter = puzzle.Word[i];
            slots[i].Sprite = pictures[letter == '?' ? Question : letter.ToString()];
            slots[i].Color = Base.Color.White;
        }
        shown.Found = puzzle.Found;
    }
}
