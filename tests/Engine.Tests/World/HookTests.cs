using System.Collections;

namespace Tarnvik.Engine.Tests;

/// <summary>Hooks that change the very things they are called for.</summary>
public class HookTests
{
    private sealed class Hooked : Component
    {
        public Action<Hooked>? Created { get; init; }
        public Action<Hooked>? On { get; init; }
        public Action<Hooked>? Off { get; init; }
        public Action<Hooked>? Gone { get; init; }

        protected override void OnCreated() => Created?.Invoke(this);
        protected override void OnEnabled() => On?.Invoke(this);
        protected override void OnDisabled() => Off?.Invoke(this);
        protected override void OnDestroyed() => Gone?.Invoke(this);
    }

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
        var living = 0;
        void GoOn(Hooked one) => world.Scenes.Load(3);
        world.Scenes.Define(1, "one", root => root.Add(new SceneObject { Components = [new Hooked { Off = hook == "disabled" ? GoOn : null, Gone = hook == "destroyed" ? GoOn : null }] }));
        world.Scenes.Define(2, "two", root => root.Add(new SceneObject
        {
            Components = [new Hooked { Created = hook == "created" ? GoOn : null, On = hook == "enabled" ? GoOn : null }, new Hooked { Created = _ => living++, Gone = _ => living-- }],
        }));
        world.Scenes.Define(3, "three", static root => root.Add(new SceneObject("end")));
        world.Scenes.Load(1);
        world.Scenes.Loaded.Add(() =>
        {
            loaded.Add(world.Scenes.ActiveIndex);
            if (hook == "loaded" && loaded.Count == 1) world.Scenes.Load(3);
        });

        world.Scenes.Load(2);
        Assert.Equal([2, 3], loaded);
        Assert.Equal(("three", 0), (world.Scenes.ActiveName, living));
        Assert.Equal(["scene", "end"], world.Scenes.Root.Tree().Select(one => one.Name));
        Assert.Empty(world.Log.Lines);
    }

    [Fact]
    public void What_is_put_on_something_destroyed_goes_with_it()
    {
        using var world = new World();
        using var _ = world.Enter();
        var said = new List<string>();
        var late = new SceneObject("late") { Components = [new Hooked { Created = _ => said.Add("late came to life") }] };
        var guest = world.Scenes.Add(new SceneObject("guest") { Components = [new Hooked { Gone = _ => said.Add("guest destroyed") }] });
        var host = world.Scenes.Add(new SceneObject("host")
        {
            Components =
            [
                new Hooked
                {
                    Gone = one =>
                    {
                        one.Object.Add(new Hooked { Created = _ => said.Add("part came to life") });
                        one.Object.Add(late);
                        guest.SetParent(one.Object);
                    },
                },
                new Hooked { Gone = _ => said.Add("host destroyed") },
            ],
        });
        host.Destroy();
        world.Step();
        Assert.Equal(["host destroyed", "guest destroyed"], said);
        Assert.False(late.Exists());
        Assert.False(host.InScene);
    }

    [Fact]
    public void An_object_that_a_hook_switches_on_again_keeps_what_has_begun_since()
    {
        using var world = new World();
        using var _ = world.Enter();
        Routine? begun = null;
        IEnumerator Steps()
        {
            yield return Wait.Seconds(1);
        }

        var thing = world.Scenes.Add(new SceneObject());
        thing.Add(new Hooked { Off = one => one.Object.Active = true });
        thing.Add(new Hooked { On = one => begun = one.Run(Steps()) });
        var second = thing.Components[1];
        second.Enabled = false;
        second.Enabled = true;
        thing.Active = false;
        Assert.True(thing.ActiveInHierarchy);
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
            world.Routines.Start(Steps());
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
        world.Tweens.To(0.1f, t => { if (t >= 1) thing.Destroy(); }, thing).Then(() => ended = true);
        world.Run(1);
        Assert.False(thing.Exists());
        Assert.False(ended);
    }
}
