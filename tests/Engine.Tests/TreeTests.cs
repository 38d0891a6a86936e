using System.Numerics;

namespace Hitline.Engine.Tests;

public class TreeTests : World
{
    [Fact]
    public void Positions_follow_the_rotation_scale_and_mirroring_of_the_parent()
    {
        var arm = new Node("arm") { LocalPosition = new(10, 0), LocalRotation = 90, LocalScale = new(-2, 2) };
        var hand = new Node("hand", arm) { LocalPosition = new(0, 1) };
        Near(new(8, 0), hand.Position);
        hand.Position = new(10, 4);
        Near(new(-2, 0), hand.LocalPosition);

        hand.SetParent(null);
        Near(new(10, 4), hand.Position);
        Near(new(-2, 2), new(-MathF.Abs(hand.LocalScale.X), MathF.Abs(hand.LocalScale.Y)));
    }

    [Fact]
    public void Areas_follow_the_size_of_their_parent()
    {
        var panel = new Node("panel");
        panel.MakeArea().Size = new(400, 200);
        var bar = new Node("bar", panel);
        bar.MakeArea().Fill(left: 20, right: 40, top: 50);
        Near(new(340, 150), bar.Area!.ActualSize);
        Near(new(-10, -25), bar.LocalPosition);
        panel.Area!.Size = new(500, 200);
        Near(new(440, 150), bar.Area.ActualSize);
        Assert.True(bar.Area.Contains(new(-220, -90)) && !bar.Area.Contains(new(-235, -90)));
    }

    [Fact]
    public void An_area_keeps_its_position_when_it_moves_to_a_parent_of_another_size()
    {
        var small = new Node("small").Sized(100, 100);
        var large = new Node("large").Sized(500, 500);
        var knob = new Node("knob", small).BottomLeft(10, 10);
        knob.SetParent(large);
        Near(new(-40, -40), knob.Position);
    }

    [Fact]
    public void A_copied_node_refers_to_its_own_children_but_to_the_same_assets()
    {
        var template = new Node("lamp");
        var bulb = new Node("bulb", template);
        var links = template.Add(new Links { Bulb = bulb, Outside = Scenes.Root, Picture = Sprite.Missing });
        links.All.Add(bulb);
        links.ByName["bulb"] = bulb;
        links.Lit.Add(bulb);
        links.Switch = () => bulb.Active = false;
        links.Dim = links.DimBulb;

        var copy = template.Copy();
        var copiedLinks = copy.Get<Links>()!;
        var copiedBulb = copy.Child("bulb")!;
        Assert.Same(copiedBulb, copiedLinks.Bulb);
        Assert.Same(copiedBulb, copiedLinks.All[0]);
        Assert.Same(copiedBulb, copiedLinks.ByName["BULB"]);
        Assert.Contains(copiedBulb, copiedLinks.Lit);
        Assert.Same(Scenes.Root, copiedLinks.Outside);
        Assert.Same(Sprite.Missing, copiedLinks.Picture);
        copiedLinks.Switch();
        copiedLinks.Dim();
        Assert.False(copiedBulb.Active);
        Assert.Equal(new Vector2(0.5f), copiedBulb.LocalScale);
        Assert.True(bulb.Active);
        Assert.Equal(Vector2.One, bulb.LocalScale);
    }

    [Fact]
    public void Copied_components_get_their_own_helper_objects_but_share_records()
    {
        var template = new Node("gun");
        template.Add<Gun>();
        var (first, second) = (template.Copy().Get<Gun>()!, template.Copy().Get<Gun>()!);
        first.Shots.Left--;
        Assert.Equal((5, 6, 6), (first.Shots.Left, second.Shots.Left, template.Get<Gun>()!.Shots.Left));
        Assert.Same(first.Kind, second.Kind);
    }

    [Fact]
    public void Searches_skip_hidden_nodes_unless_told_otherwise()
    {
        var root = AddToScene(new Node("root"));
        var hidden = new Node("hidden", root) { Active = false };
        hidden.Add(new CallbackRecorder(Recorded, "h"));
        var deep = new Node("deep", new Node("shown", root)).Add(new CallbackRecorder(Recorded, "d"));
        Assert.Same(deep, root.Find<CallbackRecorder>());
        Assert.Same(hidden.Get<CallbackRecorder>(), root.Find<CallbackRecorder>(withHidden: true));
        Assert.Same(deep.Node, root.Child("shown/deep"));
        Assert.Null(root.Child("shown/none"));
    }

    static void Near(Vector2 expected, Vector2 actual) =>
        Assert.True((expected - actual).Length() < 0.001f, $"{actual} instead of {expected}");

    sealed class Gun : Component
    {
        public Magazine Shots { get; } = new();
        public GunRecord Kind { get; } = new();
    }

    sealed class Magazine
    {
        public int Left = 6;
    }

    sealed class GunRecord : IShared;

    sealed class Links : Component
    {
        public Node? Bulb, Outside;
        public Sprite? Picture;
        public List<Node> All = [];
        public Dictionary<string, Node> ByName = new(StringComparer.OrdinalIgnoreCase);
        public HashSet<Node> Lit = [];
        public Action Switch = () => { }, Dim = () => { };

        public void DimBulb() => Bulb!.LocalScale = new(0.5f);
    }
}
