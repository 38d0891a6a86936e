using Hitline.Engine;

namespace Hitline.Game.UI;

/// <summary>Shows short messages over any screen. They disappear by themselves.</summary>
public sealed class ToastManager : Singleton<ToastManager>
{
    const float MaxWidth = 860;

    readonly GameObjectPool toastPool = new();
    Node? toastHolder;

    public static void BuildHolder(Node holder) => holder.Add(new Canvas { Order = PanelOrders.Toasts, MatchHeight = 0.5f });

    public static void BuildToast(Node toast)
    {
        toast.MakeArea();
        toast.Add(new Image { Sprite = Theme.Picture("toast") });
        var text = toast.Text("text", TextSize.Medium, Theme.Cream, Align.Center);
        text.Wraps = true;
        text.Node.Sized(MaxWidth, 400).Center();
        toast.Add<Toast>();
    }

    /// <summary>Shows an English text in the player's language.</summary>
    /// <param name="atTop">Whether to show the message at the top, away from the buttons of a form.</param>
    public static void Show(string english, bool atTop = false) => Instance?.showToast(english, atTop: atTop);

    /// <summary>Like <see cref="Show"/>, and calls back when the message has disappeared.</summary>
    public void showToast(string message, Action? onHidden = null, bool atTop = false)
    {
        if (!toastHolder.Exists()) toastHolder = Resources.Find<Node>("ToastHolder")!.Copy(Scenes.Persistent);
        if (toastPool.Get(grow: true) is not { } toast)
        {
            toastPool.AddInstance(Resources.Find<Node>("Toast")!, toastHolder);
            toast = toastPool.Get(grow: false)!;
        }
        toast.Get<Toast>()!.Show(toastPool, message, onHidden, atTop ? Toast.Top : Toast.Usual);
    }
}

/// <summary>A single message, which moves up while it is shown.</summary>
public sealed class Toast : Component
{
    /// <summary>Initial height as a fraction of the screen's height.</summary>
    public const float Usual = 0.29f, Top = 0.89f;
    const float Rise = 50, Duration = 2.5f, PaddingX = 100, PaddingY = 44;

    public void Show(GameObjectPool owner, string message, Action? onHidden, float from)
    {
        var label = Node.Find<Label>()!;
        label.ShowTranslated(message);
        var area = Node.MakeArea();
        area.AnchorMin = area.AnchorMax = new(0.5f, from);
        area.Position = default;
        area.Size = label.Extent + new System.Numerics.Vector2(PaddingX, PaddingY);
        Node.SiblingIndex = int.MaxValue;
        Tweens.Stop(Node);
        Tweens.MoveAnchored(Node, new(0, Rise), Duration).InRealTime().Then(() =>
        {
            owner.Release(Node, active: false);
            onHidden?.Invoke();
        });
    }
}
