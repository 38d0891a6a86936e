/*
 * Checks which lifecycle callbacks components receive, and in which order, while nodes are added,
 * hidden, moved and destroyed and while scenes change. A CallbackRecorder writes one word per
 * callback into the shared Recorded list, and Take returns and empties that list, so each
 * assertion sees only what happened since the previous Take. Maker and Restless run a test's own
 * code from inside callbacks, which changes the tree while the engine is still going through it.
 */
namespace Hitline.Engine.Tests;

public class LifeTests : World
{
    [Fact]
    public void Lifecycle_callbacks_of_a_component_run_in_order()
    {
        var node = new Node("lamp");
        node.Add(new CallbackRecorder(Recorded));
        // Nothing is recorded yet, because the node is not part of the scene before AddToScene.
        Assert.Equal("", Take());

        AddToScene(node);
        Assert.Equal("create show", Take());
        // A frame of 0.02 s is long enough to include a fixed step. The frames of 0.001 s used
        // further down are too short for one, so "fixed" is missing from what they record.
        Frame(0.02);
        Assert.Equal("start fixed frame late", Take());

        node.Active = false;
        Frame();
        Assert.Equal("hide", Take());
        node.Active = true;
        Assert.Equal("show", Take());

        // Destroy only marks the node: it still exists and takes part in one more frame, and is
        // hidden and destroyed at the end of it. DestroyNow, used in other tests, does this at
        // once.
        node.Destroy();
        Assert.True(node.Exists());
        Frame(0.001);
        Assert.Equal("frame late hide destroy", Take());
        Assert.Null(node.OrNull());
    }

    [Fact]
    public void A_component_created_during_a_frame_starts_in_the_next_frame()
    {
        // The inner node is made within the frame callback of the first frame. Its recorder is
        // created and shown immediately, but "start" has to wait for the second frame.
        AddToScene(new Node("maker")).Add(new Maker(() => AddToScene(new Node("made")).Add(new CallbackRecorder(Recorded))));
        Frame(0.001);
        Assert.Equal("create show", Take());
        Frame(0.001);
        Assert.Equal("start frame late", Take());
    }

    [Fact]
    public void A_component_is_shown_only_if_it_is_enabled_and_all_its_ancestors_are_active()
    {
        var house = AddToScene(new Node("house"));
        var room = new Node("room", house);
        var diary = room.Add(new CallbackRecorder(Recorded));
        Take();

        // Only the first of these three changes alters whether the diary is shown. Deactivating
        // the room adds no second "hide", and reactivating the house shows nothing since the room
        // is still inactive.
        house.Active = false;
        room.Active = false;
        house.Active = true;
        Assert.Equal("hide", Take());
        Assert.False(room.IsActive);

        diary.Enabled = false;
        room.Active = true;
        Assert.Equal("", Take());
        diary.Enabled = true;
        Assert.Equal("show", Take());
    }

    [Fact]
    public void Siblings_that_move_or_destroy_themselves_in_callbacks_do_not_affect_the_others()
    {
        // The house starts inactive so that its four children are all shown by the single change
        // of Active below.
        var house = AddToScene(new Node("house") { Active = false });
        // The three restless siblings come before the calm one and change the list of children
        // during show, hide and destroy. A loop by index over the live list could then skip the
        // calm node or call it twice.
        new Node("to front", house).Add(new Restless { Shown = node => node.SiblingIndex = int.MaxValue });
        new Node("flees", house).Add(new Restless { Hidden = node => node.SetParent(Scenes.Root) });
        new Node("ends itself", house).Add(new Restless { Destroyed = node => node.DestroyNow() });
        new Node("calm", house).Add(new CallbackRecorder(Recorded));
        house.Active = true;
        Assert.Equal("create show", Take());
        house.Active = false;
        Assert.Equal("hide", Take());
        house.DestroyNow();
        Assert.Equal("destroy", Take());
    }

    [Fact]
    public void Components_of_a_node_that_is_being_destroyed_are_never_shown()
    {
        var node = AddToScene(new Node("stillborn") { Active = false });
        // This component comes first, so its OnShow destroys the node before the recorder's turn.
        // The recorder gets "create" and "destroy" without a "show" or "hide" between them.
        node.Add(new Restless { Shown = node => node.DestroyNow() });
        node.Add(new CallbackRecorder(Recorded));
        node.Active = true;
        Assert.Equal("create destroy", Take());

        node = AddToScene(new Node("clinging"));
        // A component added while its node is being destroyed gets no callback at all, not even
        // "create".
        node.Add(new Restless { Hidden = node => node.Add(new CallbackRecorder(Recorded)) });
        node.DestroyNow();
        Assert.Equal("", Take());
    }

    [Fact]
    public void An_exception_in_one_component_does_not_stop_the_others()
    {
        // The failing node is added first, so its exception is thrown before the good node's frame
        // callback is due.
        AddToScene(new Node("bad")).Add(new Maker(() => throw new InvalidOperationException("on purpose")));
        AddToScene(new Node("good")).Add(new CallbackRecorder(Recorded));
        Frame(0.001);
        Assert.Equal("create show start frame late", Take());
    }

    [Fact]
    public void A_scene_is_destroyed_before_the_next_is_created_and_persistent_nodes_are_kept()
    {
        Scenes.Register("first", root => new Node("a", root).Add(new CallbackRecorder(Recorded, "first-")));
        Scenes.Register("second", root => new Node("b", root).Add(new CallbackRecorder(Recorded, "second-")));
        Scenes.Unloaded += name => Recorded.Add($"unloaded:{name}");
        Scenes.Loaded += name => Recorded.Add($"loaded:{name}:{Scenes.Active}");
        Scenes.Load("first");
        Frame(0.001);
        var music = AddToScene(new Node("music"));
        music.Add(new CallbackRecorder(Recorded, "music-"));
        music.MakePersistent();
        Take();

        // A held load does not replace the current scene until Activate is called, so the next
        // frame still runs the first scene.
        var held = Scenes.LoadHeld("second");
        Frame(0.001);
        // Each phase runs for all components before the next phase begins, hence both starts, then
        // both frames, then both lates.
        Assert.Equal("first-start music-start first-frame music-frame first-late music-late", Take());
        Assert.False(held.IsDone);

        held.Activate();
        // Ending the frame without running one performs the switch alone, which keeps frame
        // callbacks out of the expected text.
        Loop.EndFrame();
        // The last word shows that Scenes.Active already names the new scene when Loaded is
        // raised.
        Assert.Equal("first-hide first-destroy unloaded:first second-create second-show loaded:second:second", Take());
        Assert.True(held.IsDone && music.IsActive);
    }

    [Fact]
    public void Loading_a_scene_discards_another_load_that_is_held_back()
    {
        Scenes.Register("menu", _ => { });
        Scenes.Register("run", _ => { });
        var held = Scenes.LoadHeld("run");
        Scenes.Load("menu");
        // The later Load has already discarded this one, so activating it must have no effect. Two
        // frames give it time to take over if it still could.
        held.Activate();
        Frame(times: 2);
        Assert.Equal("menu", Scenes.Active);
    }

    sealed class Restless : Component
    {
        public Action<Node>? Shown, Hidden, Destroyed;

        protected override void OnShow() => Shown?.Invoke(Node);
        protected override void OnHide() => Hidden?.Invoke(Node);
        protected override void OnDestroy() => Destroyed?.Invoke(Node);
    }

    sealed class Maker(Action make) : Component
    {
        bool hasMade;

        protected override void OnFrame()
        {
            if (hasMade) return;
            // Set before the call, so that an action that throws is not repeated in the next
            // frame.
            hasMade = true;
            make();
        }
    }
}
