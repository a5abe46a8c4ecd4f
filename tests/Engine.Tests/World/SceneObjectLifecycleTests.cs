/*
 * Checks that the engine stays consistent when callbacks change the scene in the middle of an
 * engine operation. The tests plant delegates in CallbackComponent, trigger a load, a destruction
 * or a deactivation, and then compare the recorded events and the final state. Requests made
 * during a scene change have to wait for its end, and whatever is attached to a dying object has
 * to share its fate. Two further tests cover coroutines without an owner and tweens that lose
 * theirs.
 */
using System.Collections;

namespace Tarnvik.Engine.Tests;

/// <summary>
/// Tests callbacks that change the scene at a difficult moment, for example while another scene is being loaded or an object is being destroyed.
/// </summary>
public class SceneObjectLifecycleTests
{
    /// <summary>
    /// Turns the protected callbacks into delegates that are set in an object initializer. Unset
    /// ones are skipped, and the component is passed along so that shared functions such as GoOn
    /// fit all four.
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
    /// Runs the same change from scene 1 to scene 2 five times, with the request for scene 3 coming
    /// from another point each time.
    /// </summary>
    [Theory]
    [InlineData("created")]
    [InlineData("enabled")]
    [InlineData("disabled")]
    [InlineData("destroyed")]
    [InlineData("loaded")]
    public void Scene_requested_during_a_scene_change_is_loaded_afterwards(string requestingCallback)
    {
        using var world = new World();
        using var _ = world.Enter();
        var loaded = new List<int>();
        // Counts the components of scene 2 that were created and not yet destroyed.
        var living = 0;
        void GoOn(CallbackComponent component) => world.Scenes.LoadScene(3);
        world.Scenes.DefineScene(
            1, "one", root => root.Add(
                new SceneObject
                {
                    Components = [
                    new CallbackComponent
                    {
                        // Only scene 1 reacts to disabling and destruction. If scene 2 did so as
                        // well, its own unloading would request scene 3 a second time.
                        DisabledCallback = requestingCallback == "disabled" ? GoOn : null, DestroyedCallback = requestingCallback == "destroyed" ? GoOn : null
                    }]
                }));
        world.Scenes.DefineScene(2, "two", root => root.Add(new SceneObject
        {
            Components = [new CallbackComponent
            {
                CreatedCallback = requestingCallback == "created" ? GoOn : null, EnabledCallback = requestingCallback == "enabled" ? GoOn : null
            }, new CallbackComponent { CreatedCallback = _ => living++, DestroyedCallback = _ => living-- }],
        }));
        world.Scenes.DefineScene(3, "three", static root => root.Add(new SceneObject("end")));
        world.Scenes.LoadScene(1);
        // The listener is added once scene 1 is in place, so only the loads of scenes 2 and 3 are
        // recorded.
        world.Scenes.SceneLoaded.Add(() =>
        {
            loaded.Add(world.Scenes.ActiveSceneIndex);
            // Limited to the first notification, because loading scene 3 raises the signal again
            // and would otherwise request scene 3 without end.
            if (requestingCallback == "loaded" && loaded.Count == 1) world.Scenes.LoadScene(3);
        });

        world.Scenes.LoadScene(2);
        // The request is neither dropped nor carried out in the middle: scene 2 loads completely,
        // then scene 3, all before LoadScene(2) returns.
        Assert.Equal([2, 3], loaded);
        Assert.Equal(("three", 0), (world.Scenes.ActiveSceneName, living));
        // The root itself is named "scene". Only the object of scene 3 is left below it.
        Assert.Equal(["scene", "end"], world.Scenes.Root.GetSelfAndDescendants().Select(descendant => descendant.Name));
        // Errors in callbacks are written to the log, as a throwing coroutine is, so an empty log
        // helps to rule out a hidden failure.
        Assert.Empty(world.Log.Lines);
    }

    [Fact]
    public void Objects_added_to_a_destroyed_object_are_destroyed_too()
    {
        using var world = new World();
        using var _ = world.Enter();
        var recordedEvents = new List<string>();
        var late = new SceneObject("late") { Components = [new CallbackComponent { CreatedCallback = _ => recordedEvents.Add("late came to life") }] };
        var guest = world.Scenes.Add(
            new SceneObject("guest") { Components = [new CallbackComponent { DestroyedCallback = _ => recordedEvents.Add("guest destroyed") }] });
        var host = world.Scenes.Add(new SceneObject("host")
        {
            Components =
            [
                new CallbackComponent
                {
                    // Called in the course of the host's destruction, with the host's second
                    // component still to come. The three additions differ: a bare component, an
                    // object new to the scene and an object already living in it.
                    DestroyedCallback = component =>
                    {
                        component.Object.Add(new CallbackComponent { CreatedCallback = _ => recordedEvents.Add("part came to life") });
                        component.Object.Add(late);
                        guest.SetParent(component.Object);
                    },
                },
                new CallbackComponent { DestroyedCallback = _ => recordedEvents.Add("host destroyed") },
            ],
        });
        host.Destroy();
        // OnDestroyed is not called by Destroy itself but comes with the frame, so the additions
        // above happen in here.
        world.RunFrame();
        // The guest was alive and so gets its OnDestroyed, after the host's own components. The
        // other two were never created and so record nothing.
        Assert.Equal(["host destroyed", "guest destroyed"], recordedEvents);
        Assert.False(late.Exists());
        Assert.False(host.IsInScene);
    }

    [Fact]
    public void Coroutine_started_while_its_object_is_reactivated_keeps_running()
    {
        using var world = new World();
        using var _ = world.Enter();
        Coroutine? begun = null;
        IEnumerator Steps()
        {
            yield return Wait.Seconds(1);
        }

        var sceneObject = world.Scenes.Add(new SceneObject());
        // Reactivates the object from within its own deactivation, so one change of Active is
        // nested in another.
        sceneObject.Add(new CallbackComponent { DisabledCallback = component => component.Object.Active = true });
        // Stores the coroutine of the latest enabling; earlier ones are overwritten.
        sceneObject.Add(new CallbackComponent { EnabledCallback = component => begun = component.RunCoroutine(Steps()) });
        var second = sceneObject.Components[1];
        second.Enabled = false;
        second.Enabled = true;
        sceneObject.Active = false;
        Assert.True(sceneObject.IsActiveInHierarchy);
        // Time stands still in this test, so a finished coroutine would mean that the outer
        // deactivation had stopped it.
        Assert.False(begun!.IsDone);
    }

    [Fact]
    public void Disposing_a_world_stops_coroutines_without_an_owner()
    {
        var cleaned = false;
        IEnumerator Steps()
        {
            try { yield return Wait.Seconds(5); }
            finally { cleaned = true; }
        }

        // The block ends before the assertion, so the world is already disposed when cleaned is
        // read. The flag is declared outside for that reason.
        using (var world = new World())
        {
            using var _ = world.Enter();
            // The body runs to its first wait here. An iterator that had not entered its try block
            // would have no finally block to run on disposal.
            world.Coroutines.Start(Steps());
        }
        Assert.True(cleaned);
    }

    [Fact]
    public void Tween_that_destroys_its_owner_does_not_complete()
    {
        using var world = new World();
        using var _ = world.Enter();
        var ended = false;
        var sceneObject = world.Scenes.Add(new SceneObject());
        // The owner is destroyed by the tween's own final step, the narrowest case: the end is
        // reached, but OnCompleted must stay silent.
        world.Tweens.Start(0.1f, t => { if (t >= 1) sceneObject.Destroy(); }, sceneObject).OnCompleted(() => ended = true);
        // One second is ten times the tween's length, so a missing completion cannot be a matter
        // of too little time.
        world.RunForSeconds(1);
        Assert.False(sceneObject.Exists());
        Assert.False(ended);
    }
}
