using System.Globalization;
using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Songs;

namespace Hitline.Game.Hud;

/// <summary>
/// The background of all panels after a loss: the dark stage, the singer in a spotlight, and the buttons for leaving.
/// </summary>
public sealed class GameOverBackground : Component
{
    const float Arrival = 1, SighSeconds = 1.3f;

    /// <summary>
    /// Offset from the centre in pixels. On a wide screen the singer is on the left, and texts and buttons are on the right.
    /// </summary>
    public static float PanelOffsetX => Screen.Landscape ? 480 : 0;

    /// <summary>Scale of the singer. On an upright screen it leaves room for the line under the title.</summary>
    static float SingerScale => Screen.Landscape ? 1.3f : 1.12f;

    static float ButtonsUp => Screen.Landscape ? 64 : 184;

    static Vector2 Spot => new(-PanelOffsetX, -812);

    /// <summary>
    /// Characters of the stage that are hidden behind the scenery: the player's, who is in the spotlight instead, and the
    /// opponents.
    /// </summary>
    readonly List<Node> hiddenSingers = [];

    Node singer = null!;
    Label cause = null!;
    GameUI ui = null!;

    public static GameOverBackground Build(Node canvas, GameUI ui)
    {
        var scenery = canvas.Plate("loss", "", Theme.River.Fade(0.74f), blocks: true).Stretch();
        scenery.Add(new BackKey { Press = () => ui.GameOverFlow.OnBtnHomeClick() });
        Picture("spotlight", alpha: 0.14f).Top(-20, -PanelOffsetX);
        Picture("light-pool", alpha: 0.22f).Top(766, -PanelOffsetX);
        var mode = LevelController.ins.Choice.Mode;
        var (heading, color) = mode.IsPractice ? ("PRACTICE MODE", Theme.Brass) : ("GAME OVER", Theme.Coral);
        var title = scenery.Headline(heading, color).Top(Screen.Landscape ? 8 : 22, PanelOffsetX);
        title.LocalRotation = 2;
        if (Screen.Landscape) title.LocalScale = new(0.9f); // as wide as the buttons below it
        var cause = scenery.Text("cause", 38, Theme.Cream, Align.Center);
        cause.Node.Sized(Kit.PanelWidth, 56).Top(Screen.Landscape ? 212 : 242, PanelOffsetX);
        var singer = scenery.Box("singer").Sized(0, 0).Top(0);
        AddButton(mode.WayBack.Name, mode.WayBack.Icon, () => ui.GameOverFlow.OnBtnHomeClick(), x: -228);
        AddButton("Play again", "replay", () => ui.GameOverFlow.OnBtnReplayClick(), x: 228);
        scenery.Active = false;
        return scenery.Add(new GameOverBackground { singer = singer, cause = cause, ui = ui });

        Node Picture(string name, float alpha)
        {
            var sprite = Atlas.Get("titles")[name];
            var picture = scenery.Picture(name, sprite);
            picture.Color = Color.Hex("#FFE98F").Fade(alpha);
            return picture.Node;
        }

        void AddButton(string english, string icon, Action click, float x) =>
            scenery.Button(english, "dusk", 40, click, icon).Node.Sized(432, 126).Bottom(ButtonsUp, PanelOffsetX + x);
    }

    /// <summary>Shows the scenery with the player's singer. A singer that is already there is kept.</summary>
    /// <param name="from">Where the singer comes from, in screen pixels; null if it stands there at once.</param>
    public void Show(Character? player, Vector2? from = null, Action? arrived = null)
    {
        Node.Active = true;
        ShowCause(cause);
        if (singer.Children.Count == 0 && player.Exists())
        {
            AddSinger(player.Id);
            hiddenSingers.Add(player.Node);
            var opponents = ui.controller.mapData.opPlayers.Where(other => other.Exists() && other.IsActive);
            hiddenSingers.AddRange(opponents.Select(other => other.Node));
            foreach (var node in hiddenSingers) node.Active = false;
        }
        Tweens.Stop(singer);
        if (from is { } start)
        {
            singer.Position = start;
            singer.LocalScale = Vector2.One;
            Tweens.Scale(singer, SingerScale, Arrival);
            Tweens.MoveAnchored(singer, Spot, Arrival).Then(() => arrived?.Invoke());
            return;
        }
        singer.Area!.Position = Spot;
        singer.LocalScale = new(SingerScale);
        arrived?.Invoke();
    }

    /// <summary>Writes why the run is lost.</summary>
    public void ShowCause(Label line) => line.ShowTranslated(ui.Get<PreGameOverController>()!.Cause,
        finish: text => string.Format(CultureInfo.InvariantCulture, text, ui.controller.CurrentRun.Tally.MissedInARow));

    public void Hide()
    {
        singer.DestroyChildren();
        foreach (var node in hiddenSingers) node.Active = true;
        hiddenSingers.Clear();
        Node.Active = false;
    }

    void AddSinger(string id)
    {
        var character = Cast.Build(id);
        character.SetParent(singer, keepWorldTransform: false);
        character.LocalScale *= Metrics.PixelsPerUnit;
        character.Get<Character>()!.GiveUp();
        var sunken = character.LocalScale * new Vector2(1.015f, 0.965f);
        Tweens.Scale(character, sunken, SighSeconds).With(Ease.InOutSine).Loop(backAndForth: true);
    }
}
