using System.Globalization;
using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Modes;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Settings;
using Hitline.Rules.Storage;

namespace Hitline.Game.Results;

/// <summary>The result screen of the food cart: the number of dishes eaten and the score, each with the player's best.</summary>
static class FoodResultScene
{
    const float StageHeight = 936, LineWait = 1;
    const int MaxPlates = 14;

    public static void Build(Node scene)
    {
        var outcome = DataTransaction.Instance;
        var (eaten, score, isFull) = (outcome.totalDisk, outcome.currentScore, outcome.IsWin);
        var tune = isFull ? Tune.Perfect : Tune.Poor;
        MenuStage.Build(scene, StageRecord.Read(FoodScreen.Stage), StageHeight, sings: isFull, tune: tune);
        var stage = scene.Find<MapData>()!;
        HungrySinger.AddTo(stage);
        PileUp(stage.Node, eaten);

        var canvas = scene.Canvas("result");
        canvas.Add(new FadeTransition(canvas));
        var panel = canvas.Add(new GameResultPanel { FirstWait = LineWait, LineWait = LineWait });
        canvas.Add(new BackKey { Press = panel.OnClickBtnHome });
        var headline = isFull ? "Full up!"
            : eaten > 0 ? "Hungry again!"
            : "Still hungry!";
        canvas.Headline(headline, isFull ? Theme.Brass : Theme.Coral);

        var page = canvas.Box("page").Sized(Kit.PageWidth, 0).Top(StageHeight + 30).Column(gap: 40);
        var figures = page.Plate("figures", "toast").Column(gap: 30, padding: new(44, 44, 44, 44));
        Add("food", "\nDisk:{0} - <color=#FBEF73>Best : {1}</color>",
            eaten.ToString(CultureInfo.InvariantCulture), Math.Max(eaten, Best(FoodTable.HighScoreId)));
        Add("trophy", "\nScore:{0} - <color=#FBEF73>High score: {1}</color>",
            TextFormat.FormatScore(score), Math.Max(score, Best("mode-story")));
        page.AddButtons(panel, ResultOffers.Now(isWin: false), isWin: false);
        scene.Add(new GameResultSceneController { gGameResult = canvas });

        void Add(string icon, string line, string value, int best)
        {
            var row = figures.Box(icon).Row(gap: 30, minHeight: 90);
            row.Icon(icon, 72, Theme.Cream);
            var format = TextTranslator.Translate(line);
            var text = string.Format(CultureInfo.InvariantCulture, format, value, TextFormat.FormatScore(best));
            row.Text("line", 46, Theme.Cream).Text = text.Trim();
            panel.lines.Add(row);
        }
    }

    static int Best(string key) => PlayerDataStore.GetHighScore(GameMode.Food, key);

    /// <summary>Piles up the emptied plates on the stage.</summary>
    static void PileUp(Node stage, int plates)
    {
        for (var i = 0; i < Math.Min(plates, MaxPlates); i++)
        {
            var position = new Vector2(1.2f + i % 2 * 0.04f, 0.95f + i * 0.12f);
            var plate = new Node("plate", stage) { Layer = Layers.Map, LocalPosition = position, LocalScale = new(0.86f) };
            plate.Add(new SpriteView { Sprite = Atlas.Get("food")["plate"], Order = Layers.WaterOrder + 200 + i });
        }
    }
}
