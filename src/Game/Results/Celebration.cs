using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;

namespace Hitline.Game.Results;

/// <summary>
/// Celebrates a cleared week on the stage: confetti falls, or snow during the winter event, and the opponent makes way for a
/// singer of the new week.
/// </summary>
static class Celebration
{
    /// <summary>World units from the middle of the stage to a position out of view.</summary>
    const float OffStage = 4.8f;
    const float WalkSeconds = 1.5f, Steps = 5, StepHeight = 0.14f;

    static readonly Color[] colours = [Theme.Brass, Theme.Coral, Color.Hex("#6FE0E2"), Color.Hex("#A98BFF"), Theme.Cream];

    static readonly Color[] snow = [Color.White, Color.Hex("#DCE9FF"), Color.White, Color.Hex("#DCE9FF"), Color.White];

    public static void Begin(MapData stage, bool isHoliday)
    {
        AudioManager2.Instance.PlaySFX("cheeringppl");
        var confetti = new SparkStyle(Atlas.Get("run")["drop"])
        {
            Count = (int)(24 * SettingController.EffectsAmount), EmitSeconds = 3, Loops = true, Life = (2.4f, 3.2f),
            Speed = (0.8f, 2), Direction = (200, 340), Gravity = -0.5f, Size = (0.9f, 0.7f), Spin = (-300, 300),
        };
        var flakes = confetti with
        {
            Sprite = Atlas.Get("stage-things")["puff"],
            EmitSeconds = 7,
            Life = (6, 8),
            Speed = (0.6f, 1.1f),
            Direction = (240, 300),
            Gravity = 0,
            Size = (0.5f, 0.3f),
        };
        for (var i = 0; i < colours.Length; i++)
        {
            var source = new Node("confetti", stage.Node) { LocalPosition = new((i - 2) * 1.3f, Metrics.HalfHeight) };
            var color = (isHoliday ? snow : colours)[i];
            source.Add(new Sparks(isHoliday ? flakes : confetti) { Color = color, Order = Layers.WaterOrder - 1 }).Play();
        }
    }

    /// <summary>Replaces the opponent with the first one of the new songs who isn't on the stage yet.</summary>
    public static void WalkIn(MapData stage, List<Song> songs)
    {
        var last = stage.CurrentOpPlayer.OrNull();
        var singer = songs.Select(song => StageRecord.Load(song.id, "").opPlayer)
            .FirstOrDefault(singer => singer.character != last?.Id);
        if (singer is null) return;
        if (last is not null)
        {
            last.Node.LocalScale *= new Vector2(-1, 1); // faces the way out
            Walk(last.Node, last.Node.LocalPosition.X, OffStage).Then(last.Node.Destroy);
        }
        if (StageBuilder.Add(stage.Node, singer, CharacterType.Opponent) is not { } newcomer) return;
        stage.Node.Find<BPMTick>()?.Add(newcomer.Node);
        Walk(newcomer.Node, OffStage, singer.at.X).Then(() => newcomer.Sing(2));
    }

    static Tween Walk(Node walker, float from, float to)
    {
        var floor = walker.LocalPosition.Y;
        return Tweens.Number(walker, 0, 1, WalkSeconds, (node, progress) =>
        {
            var step = StepHeight * MathF.Abs(MathF.Sin(progress * Steps * MathF.PI));
            node.LocalPosition = new(from + (to - from) * progress, floor + step);
        }).With(Ease.Linear);
    }
}
