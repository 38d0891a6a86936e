using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Events;
using Hitline.Game.Hud;
using Hitline.Rules.Play;
using Hitline.Rules.Settings;

namespace Hitline.Game.Tests;

public sealed class HitEffectTests : GameTest
{
    readonly GameObjectPool pool = new();

    TextScoreBonusEffect TakeText(Action<Node>? change = null)
    {
        if (pool.template is null)
        {
            var template = new Node("text");
            TextScoreBonusEffect.Build(template);
            change?.Invoke(template);
            pool.AddInstance(template, Scenes.Root);
        }
        return pool.Get(grow: true)!.Get<TextScoreBonusEffect>()!;
    }

    [Theory]
    [InlineData(0, "")]
    [InlineData(7, "007")]
    [InlineData(42, "042")]
    [InlineData(305, "305")]
    [InlineData(1234, "1234")]
    [InlineData(12345, "1234")]
    public void A_combo_is_drawn_with_at_least_three_digits(int combo, string digits)
    {
        var text = TakeText();
        text.PlayEffectByState(JudgementKind.BAD, 888, "", 20);
        text.PlayEffectByState(JudgementKind.GOOD, combo, "-3.5ms", 30);
        Assert.Equal(digits,
            string.Concat(text.numSprites.Where(view => view.Node.Active).Select(view => view.Sprite!.Name[^1])));
        Assert.Equal(["good"], text.ratings.Where(word => word.Node.Active).Select(word => word.Sprite!.Name));
        Assert.Equal("-3.5ms", text.mainText.Text);
    }

    [Fact]
    public void A_reused_rating_text_starts_at_its_original_position()
    {
        var text = TakeText();
        var (word, combo) = (text.ratingContainer.LocalPosition, text.comboContainer.LocalPosition);
        for (var i = 0; i < 8; i++)
        {
            text.PlayEffectByState(JudgementKind.PERFECT, i, "", 20);
            Assert.Equal((word, combo, 1f),
                (text.ratingContainer.LocalPosition, text.comboContainer.LocalPosition, text.container!.Color.A));
            Run(0.7);
            Assert.NotEqual(word, text.ratingContainer.LocalPosition);
        }
        Assert.Empty(pool.Free);
        Run(0.4);
        Assert.Single(pool.Free);
    }

    [Fact]
    public void Plain_rating_texts_are_reused_from_the_pool()
    {
        for (var i = 0; i < 5; i++)
        {
            var text = TakeText(template =>
            {
                var effect = template.Get<TextScoreBonusEffect>()!;
                effect.container!.Node.Active = true;
                (effect.container, effect.colorEffectCool) = (null, Color.Hex("#FF0000"));
            });
            text.PlayEffectByState(JudgementKind.COOL, 12, "", 20);
            Assert.Equal(("x12", Color.Hex("#FF0000")), (text.mainText.Text, text.mainText.Color));
            Run(1.1);
        }
        Assert.Equal((1, 0), (pool.Free.Count, pool.InUse.Count));
    }

    [Fact]
    public void Hidden_rating_texts_still_return_to_their_pool()
    {
        SettingController.IsShowHUD.Value = false;
        var text = TakeText();
        text.PlayEffectByState(JudgementKind.PERFECT, 5, "1ms", 20);
        Assert.False(text.ratingContainer.Active || text.comboContainer.Active || text.mainText.Node.Active);
        text.PlayEffectByState((JudgementKind)9, 6, "", 20);
        Run(1.1);
        Assert.Single(pool.Free);
    }

    [Theory]
    [InlineData(4, 4, "2")]
    [InlineData(3, 4, "2")]
    [InlineData(4, 8, "2 6")]
    [InlineData(4, 2, "")]
    public void A_splash_uses_the_colour_and_triggers_of_its_lane(int colours, int triggers, string expected)
    {
        var node = NewNode();
        var particle = node.Add(new Sparks(new(Sprite.Missing)) { Color = Color.Black });
        HashSet<int> fired = [];
        var effect = node.Add(new TouchEffect
        {
            particle = particle,
            colorLane = [.. Enumerable.Range(1, colours).Select(i => new Color(i, 0, 0, 1))],
            listTrigger =
            [
                .. Enumerable.Range(0, triggers).Select(i => node.Add(new CallbackTrigger { Callback = () => fired.Add(i) })),
            ],
        });
        for (var i = 0; i < 40; i++) effect.Play(6);
        Assert.Equal((3f, expected), (particle.Color.R, string.Join(' ', fired.Order())));
        effect.SetEffectDirection(isDownToUp: true);
        Assert.True(particle.FlipY && particle.IsPlaying);
    }

    sealed class CallbackTrigger : DoTrigger
    {
        public required Action Callback { get; init; }

        public override void Trigger() => Callback();
    }
}
