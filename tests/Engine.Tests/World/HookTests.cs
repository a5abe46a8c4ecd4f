/*
 * Puts actions into component callbacks that interfere with the operation calling them: loading a
 * scene during a scene change, adding to an object being destroyed, reactivating an object being
 * deactivated. CallbackComponent carries these actions as optional delegates, so each test wires
 * up just the moments it needs. The last two tests look at endings instead: a world disposed with
 * a coroutine still waiting, and a tween whose owner disappears in its final step.
 */
using System.Collections;

namespace Tarnvik.Engine.Tests;

/// <summary>Hooks that change the very things they are called for.</summary>
public class HookTests
{
    /// <summary>
    /// Each callback passes the component itself, so a lambda can reach its Object without a
    /// captured variable. A delegate left null makes that callback do nothing.
    /// </summary>
    private sealed class CallbackComponent : Component
    {
        public Action<CallbackComponent>? CreatedCallback { get; init; }
        public Action<CallbackComponent>? EnabledCallback { get; init; }
        public Action<CallbackComponent>? DisabledCallback { get; init; }
        public Action<CallbackComponent>? DestroyedCallback { get; init; }

        protected override void OnCreated() => CreatedCallback?.Invoke(this);
        protected override void OnEnabled() => EnabledCallback?.Invoke(this);
        protected override void OnDisabled() => DisabledCallback?.Invoke(this);
        protected override void OnDestroyed() => DestroyedCallback?.Invoke(this);
    }

    /// <summary>
    /// Scene 1 supplies the hooks of an ending scene and scene 2 those of a beginning one, so the
    /// request for scene 3 is made once in each case, at a different point of the same change.
    /// </summary>
    [Theory]
    [InlineData("created")]
    [InlineData("enabled")]
    [InlineData("disabled")]
    [InlineData("destroyed")]
    [InlineData("loaded")]
    public void A_scene_wanted_while_another_begins_or_ends_comes_after_it(string hook)
    {
        using var world = new World();
        using var _ = world.Enter();
        var loaded = new List<int>();
        // Goes up on creation and down on destruction, so 0 at the end means that scene 2 left no
        // such component behind.
        var living = 0;
        void GoOn(CallbackComponent one) => world.Scenes.Load(3);
        world.Scenes.Define(1, "one", root => root.Add(new SceneObject { Components = [new CallbackComponent { DisabledCallback = hook == "disabled" ? GoOn : null, DestroyedCallback = hook == "destroyed" ? GoOn : null }] }));
        world.Scenes.Define(2, "two", root => root.Add(new SceneObject
        {
            Components = [new CallbackComponent { CreatedCallback = hook == "created" ? GoOn : null, EnabledCallback = hook == "enabled" ? GoOn : null }, new CallbackComponent { CreatedCallback = _ => living++, DestroyedCallback = _ => living-- }],
        }));
        world.Scenes.Define(3, "three", static root => root.Add(new SceneObject("end")));
        world.Scenes.Load(1);
        // Added after scene 1 has loaded, so the list starts with scene 2.
        world.Scenes.Loaded.Add(() =>
        {
            loaded.Add(world.Scenes.ActiveIndex);
            // Scene 3 raises Loaded too. Without the count check it would request itself again and
            // again.
            if (hook == "loaded" && loaded.Count == 1) world.Scenes.Load(3);
        });

        world.Scenes.Load(2);
        // Scene 2 is finished and announced before scene 3 begins, whichever hook asked for it. By
        // the time the outer Load returns, both are done.
        Assert.Equal([2, 3], loaded);
        Assert.Equal(("three", 0), (world.Scenes.ActiveName, living));
        Assert.Equal(["scene", "end"], world.Scenes.Root.SelfAndDescendants().Select(one => one.Name));
        Assert.Empty(world.Log.Lines);
    }

    [Fact]
    public void What_is_put_on_something_destroyed_goes_with_it()
    {
        using var world = new World();
        using var _ = world.Enter();
        var said = new List<string>();
        var late = new SceneObject("late") { Components = [new CallbackComponent { CreatedCallback = _ => said.Add("late came to life") }] };
        var guest = world.Scenes.Add(new SceneObject("guest") { Components = [new CallbackComponent { DestroyedCallback = _ => said.Add("guest destroyed") }] });
        var host = world.Scenes.Add(new SceneObject("host")
        {
            Components =
            [
                new CallbackComponent
                {
                    // Runs while the host is already being destroyed. A new component, an object
                    // that was never in a scene and a living object are all attached at that
                    // moment.
                    DestroyedCallback = one =>
                    {
                        one.Object.Add(new CallbackComponent { CreatedCallback = _ => said.Add("part came to life") });
                        one.Object.Add(late);
                        guest.SetParent(one.Object);
                    },
                },
                new CallbackComponent { DestroyedCallback = _ => said.Add("host destroyed") },
            ],
        });
        host.Destroy();
        world.Step();
        // The host's second component still gets its turn before the guest. Neither "came to life"
        // entry appears, so the new component and the late object are never created.
        Assert.Equal(["host destroyed", "guest destroyed"], said);
        Assert.False(late.Exists());
        Assert.False(host.InScene);
    }

    [Fact]
    public void An_object_that_a_hook_switches_on_again_keeps_what_has_begun_since()
    {
        using var world = new World();
        using var _ = world.Enter();
        Coroutine? begun = null;
        IEnumerator Steps()
        {
            yield return Wait.Seconds(1);
        }

        var thing = world.Scenes.Add(new SceneObject());
        thing.Add(new CallbackComponent { DisabledCallback = one => one.Object.Active = true });
        // Every enabling starts a new coroutine and overwrites begun, so the check at the end
        // concerns the latest one.
        thing.Add(new CallbackComponent { EnabledCallback = one => begun = one.RunCoroutine(Steps()) });
        var second = thing.Components[1];
        second.Enabled = false;
        second.Enabled = true;
        // The first component sets Active back to true from inside this assignment. The rest of
        // the deactivation must not undo that or stop the newer coroutine.
        thing.Active = false;
        Assert.True(thing.ActiveInHierarchy);
        // No frame is run, so the one-second wait cannot have elapsed. Done could be true only if
        // the coroutine had been stopped.
        Assert.False(begun!.Done);
    }

    [Fact]
    public void A_world_that_ends_cleans_up_after_the_routines_that_belong_to_nobody()
    {
        var cleaned = false;
        IEnumerator Steps()
        {
            try { yield return Wait.Seconds(5); }
            finally { cleaned = true; }
        }

        using (var world = new World())
        {
            using var _ = world.Enter();
            // Started on the world and not on a component, so no object can end it. It enters its
            // try block at once, which the finally block needs in order to run later.
            world.Coroutines.Start(Steps());
        }
        Assert.True(cleaned);
    }

    [Fact]
    public void A_change_that_destroys_its_owner_is_not_carried_on()
    {
        using var world = new World();
        using var _ = world.Enter();
        var ended = false;
        var thing = world.Scenes.Add(new SceneObject());
        // The last step, at t = 1, destroys the owner passed as third argument. Then must not be
        // called after that, although the tween has reached its end.
        world.Tweens.Start(0.1f, t => { if (t >= 1) thing.Destroy(); }, thing).Then(() => ended = true);
        world.Run(1);
        // Also proves that the last step was reached; otherwise ended would be false for the wrong
        // reason.
        Assert.False(thing.Exists());
        Assert.False(ended);
    }
}
