using Hitline.Engine;
using Hitline.Game.UI;

namespace Hitline.Game.Flow;

/// <summary>A small icon that shows that something is being loaded, while the scene stays visible.</summary>
public sealed class SceneLoadingIcon : Component
{
    static SceneLoadingIcon? instance;

    Node icon = null!;

    /// <summary>Seconds that the icon takes to appear. Callers wait for it.</summary>
    public float animTime = 0.2f;

    public static SceneLoadingIcon Instance => instance.OrNull()
        ?? (instance = Resources.Find<Node>("SceneLoadingIcon")!.Copy(Scenes.Persistent).Get<SceneLoadingIcon>()!);

    public static void Build(Node canvas)
    {
        canvas.Add(new Canvas { Order = PanelOrders.LoadingIcon });
        var icon = canvas.Plate("icon", "pill", blocks: true).Sized(120, 120).BottomRight(Kit.Margin, Kit.Margin);
        icon.Icon("spinner", 72, Theme.Cream).Center().Add<Spinner>();
        icon.Active = false;
        canvas.Add(new SceneLoadingIcon { icon = icon });
    }

    public bool IsShown => icon.Active;

    public void StartLoading()
    {
        icon.Active = true;
        icon.LocalScale = new(0.1f);
        Tweens.Scale(icon, 1, animTime).With(Ease.OutBack).InRealTime();
    }

    public void EndLoading() => icon.Active = false;
}
