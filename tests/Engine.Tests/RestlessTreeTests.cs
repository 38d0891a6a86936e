/*
 * Each Witness holds its current stage as a word and reports a fault when a callback arrives at a
 * stage that does not allow it. The test keeps copying a template into the tree, alters the tree
 * through Change, and after each round compares the surviving witnesses with the state of their
 * nodes. Callbacks may call Change as well, so changes can nest. The static lists, the counter and
 * the dice are shared by all witnesses and must be reset at the start of each run.
 */
using Hitline.Base;

namespace Hitline.Engine.Tests;

/// <summary>Tests object trees that change at random, even from within their components' callbacks.</summary>
public class RestlessTreeTests : World
{
    // Static, because a copied component would get lists of its own.
    static readonly List<Witness> witnesses = [];
    static readonly List<string> faults = [];
    static Dice dice = new(0);
    static int born;

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Lifecycle_callbacks_run_once_and_in_order_while_the_tree_changes_at_random(ulong seed)
    {
        witnesses.Clear();
        faults.Clear();
        (dice, born) = (new(seed), 0);
        var template = new Node("template");
        template.Add(new Witness());
        new Node("part", template).Add(new Witness());
        new Node("hidden part", template) { Active = false }.Add(new Witness());
        // Stops at the first fault, since later ones may merely follow from it.
        for (var i = 0; i < 10_000 && faults.Count == 0; i++)
        {
            // With no witness left there is no parent to pick, so the copy is made with null.
            if (witnesses.Count < 50) template.Copy(witnesses.Count == 0 ? null : dice.Pick(witnesses).Node);
            Change();
            if (i % 5 == 0) Frame(0.02);
            // Destroyed witnesses have to go before Check, which would otherwise read the state of
            // nodes that no longer exist.
            witnesses.RemoveAll(witness => !witness.Exists());
            foreach (var witness in witnesses) witness.Check();
        }
        Assert.Empty(faults);
        // Guards against a run that passes only because hardly anything was created.
        Assert.True(born > 1000);
    }

    static void Change()
    {
        if (witnesses.Count == 0) return;
        var (one, other) = (dice.Pick(witnesses), dice.Pick(witnesses).Node);
        var node = one.Node;
        switch (dice.Int(0, 7))
        {
            case 0 or 1: node.Active = !node.Active; break;
            case 2: one.Enabled = !one.Enabled; break;
            case 3: node.SiblingIndex = dice.Int(0, 5); break;
            // Refuses a new parent whose text contains this node's name, to avoid putting a node
            // below itself.
            case 4 when !other.ToString().Contains(node.Name): node.SetParent(other); break;
            case 5: node.Destroy(); break;
            case 6: node.DestroyNow(); break;
        }
    }

    sealed class Witness : Component
    {
        string life = "new";

        public void Check()
        {
            // Read as (life == "shown") != (active and enabled): a fault is either being shown
            // without reason or being hidden without reason.
            if (life == "shown" != (Node.IsActive && Enabled)) faults.Add($"{Node} is {life}");
        }

        protected override void OnCreate()
        {
            // The number makes the name unique, and the brackets keep the name of node 1 from
            // being found within that of node 12.
            Node.Name = $"<{born++}>";
            witnesses.Add(this);
            Live("new", "created");
        }

        protected override void OnShow() => Live("created hidden", "shown");
        protected override void OnFrame() => Live("shown", "shown");
        protected override void OnHide() => Live("shown", "hidden");
        protected override void OnDestroy() => Live("created hidden", "destroyed");

        /// <summary>
        /// The first argument lists the permitted stages, separated by spaces: "created hidden"
        /// accepts either of the two.
        /// </summary>
        void Live(string before, string now)
        {
            if (!before.Split(' ').Contains(life)) faults.Add($"{Node} was {life} when it was {now}");
            // Must be set before Change, which can trigger further callbacks of this same witness.
            life = now;
            if (dice.Int(0, 8) == 0) Change();
        }
    }
}
