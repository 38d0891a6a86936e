using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Hud;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Play;

namespace Hitline.Game.Modes;

/// <summary>
/// The screen between the songs, with the singer at the counter, the health bar, and what the player can do next.
/// </summary>
public sealed class FoodScreen : Component
{
    /// <summary>Name of the stage in content/maps.</summary>
    public const string Stage = "food-cart";

    const float PanelTop = 930;

    HealthBar healthBar = null!;
    Label eaten = null!;
    Node skip = null!, card = null!, hand = null!;
    Image dish = null!;
    Label dishName = null!, dishText = null!, dishWorth = null!;
    Disk? served;

    public HungrySinger Singer { get; private set; } = null!;
    public BPMTick Beat { get; private set; } = null!;

    public static FoodScreen Build(Node scene, FoodTable table, Action<Disk> touched, Action skipped, Action left)
    {
        var node = new Node("table", scene);
        View.Stage.AddCamera(node, "stage camera", new() { IsMain = true, Layers = Layers.Map });
        View.Field.AddCamera(node, "front camera", new() { Layers = Layers.Field, Order = 1 });
        var stage = StageBuilder.Build(StageRecord.Read(Stage));
        stage.Node.SetParent(node, keepWorldTransform: false);
        MenuStage.PlayMusic(node, Tune.Menu);

        var screen = new FoodScreen { Singer = HungrySinger.AddTo(stage), Beat = MenuStage.AddBeat(node, Tune.Menu) };
        screen.Beat.AddRange(stage.BeatListeners);
        var canvas = node.Canvas("table");
        canvas.Add(new BackKey { Press = left });
        canvas.Header("Food cart", left);
        var count = canvas.Plate("eaten", "pill").Sized(190, 84).TopRight(Kit.Margin, 42);
        count.Icon("food", 56, Theme.Cream).Left(28);
        screen.eaten = count.Text("count", TextSize.Large, Theme.Cream, Align.Center, Theme.Title);
        screen.eaten.Node.Sized(90, 60).Right(20);
        var bar = SelectedCosmetics.Instance.HealthBarPage;
        screen.healthBar = HealthBar.Build(canvas, bar);
        screen.healthBar.Node.TopLeft(Kit.Margin, 196);
        screen.healthBar.ShowSingers(stage.myPlayer, null);
        // There is no opponent to whom the missing health belongs
        screen.healthBar.opHealthImage.Sprite = Atlas.Get(bar)["health-fill"];
        screen.healthBar.opHealthImage.Color = Theme.Sand;
        screen.healthBar.ShowsMaximum = true;
        screen.healthBar.Init(table.Health);

        for (var i = 0; i < table.disks.Count; i++)
        {
            var disk = table.disks[i];
            var (x, y) = DiskView.PixelsOf(i);
            var touch = canvas.Box($"plate {i + 1}").Sized(210, 230).TopLeft(x - 105, y - 180);
            touch.Add(new Button { Click = () => touched(disk) });
        }
        screen.AddPanel(canvas, touched, skipped);
        screen.hand = canvas.Picture("hand", Atlas.Get("run")["hand"]).Node;
        screen.hand.Active = false;
        screen.hand.Add<PulseMotion>();
        return node.Add(screen);
    }

    void AddPanel(Node canvas, Action<Disk> touched, Action skipped)
    {
        var page = canvas.Box("page").Sized(Kit.PageWidth, 0).Top(PanelTop).Column(gap: 24);
        card = page.Section("dish", gap: 20, padding: new(30, 36, 36, 36));
        var row = card.Box("row").Row(gap: 30, minHeight: 190);
        dish = row.Picture("picture", Atlas.Get("food")["food-rice"]);
        var words = row.Box("words").Flex().Column(gap: 4);
        dishName = words.Text("name", TextSize.ExtraLarge, font: Theme.Title);
        dishText = words.Text("text", TextSize.Medium, Theme.Muted);
        dishText.Wraps = true;
        var eat = card.Button("Eat", "main", () => touched(served!));
        eat.Node.Tall(Kit.MainButtonHeight);
        var content = eat.Content!.Box("row").Stretch().Row(gap: 20, align: 0.5f);
        content.Caption("Eat", TextSize.Huge, font: Theme.Title);
        content.Icon("heart", 60, Theme.Ink);
        dishWorth = content.Text("worth", TextSize.Huge, font: Theme.Title);

        var steps = page.Section("steps", gap: 30, padding: new(40, 44, 44, 44));
        Step("hand", "Lift a cover.");
        Step("song", "Sing the short song under it.");
        Step("food", "Eat the dish you get. Nothing else restores health.");
        skip = page.Box("skip").Row(align: 1);
        skip.Button("Skip", "dusk", 38, skipped, "skip").Node.Sized(360, 108);
        card.Active = false;

        void Step(string icon, string english)
        {
            var step = steps.Box(icon).Row(gap: 34, minHeight: 96);
            step.Icon(icon, 76, Theme.Ink);
            step.Paragraph(english, 44).Node.Flex();
        }
    }

    /// <summary>Shows the current state of the table and what the player can do next.</summary>
    public void Show(FoodTable table)
    {
        skip.Active = false;
        eaten.Text = table.totalDisk.ToString(CultureInfo.InvariantCulture);
        served = table.disks.FirstOrDefault(disk => disk.State == DiskState.Served);
        card.Active = served is not null;
        if (served is { food: { } food })
        {
            dish.Sprite = Atlas.Get("food")[food.drawing];
            dishName.ShowTranslated(food.name, Theme.Title);
            dishText.ShowTranslated(food.text);
            dishWorth.Text = string.Create(CultureInfo.InvariantCulture, $"+{served.HealthValue}");
        }
        ShowHealth();

        // The hand points to a plate until the first dish has been eaten
        hand.Active = table.totalDisk == 0;
        var next = served is null ? 1 : table.disks.ToList().IndexOf(served);
        var (x, y) = DiskView.PixelsOf(next);
        hand.TopLeft(x, y + 10);
    }

    /// <summary>Hides what the player can do while something else happens.</summary>
    public void Clear() => card.Active = hand.Active = false;

    public void ShowHealth() => healthBar.UpdateBar();
}
