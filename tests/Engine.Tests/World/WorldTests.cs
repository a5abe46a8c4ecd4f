/*
 * Runs small worlds step by step and compares what happened with an exact list. Step advances one
 * frame and Run advances a span of time at 60 frames per second, so order and frame numbers can be
 * stated in advance. HookRecorder and the local iterator functions write into a list that belongs
 * to the test; the assertions read it after each phase and Clear starts the next one. Worlds are
 * entered before scenes or per-world values are used and are disposed at the end of the test.
 */
using System.Collections;

namespace Tarnvik.Engine.Tests;

public class WorldTests
{
    /// <summary>
    /// One static object serves all worlds, yet each world has its own Value, which begins at 10.
    /// </summary>
    private static readonly WorldLocal<int> counter = new(() => 10);

    /// <summary>Writes down when its hooks are called.</summary>
    private sealed class HookRecorder(List<string> said, string name) : Component, IUpdate, ILateUpdate
    {
        protected override void OnCreated() => said.Add(name + " created");
        protected override void OnEnabled() => said.Add(name + " enabled");
        protected override void OnStart() => said.Add(name + " started");
        protected override void OnDisabled() => said.Add(name + " disabled");
        protected override void OnDestroyed() => said.Add(name + " destroyed");
        public void Update() => said.Add(name + " update");
        public void LateUpdate() => said.Add(name + " late");
    }

    /// <summary>
    /// Exists only to own coroutines; it has no behaviour that could disturb the recorded order.
    /// </summary>
    private sealed class EmptyComponent : Component;

    /// <summary>
    /// Covers a component's life in three phases: loading, first frame and destruction. Clearing
    /// the list between them keeps each expected list to one phase.
    /// </summary>
    [Fact]
    public void Hooks_come_in_order_and_a_component_that_is_off_never_starts()
    {
        using var world = new World();
        var said = new List<string>();
        using (world.Enter())
        {
            world.Scenes.Define(1, "one", root =>
            {
                root.Add(new SceneObject("b") { Components = [new HookRecorder(said, "old")] });
                root.Add(new SceneObject("a") { Components = [new HookRecorder(said, "young"), new HookRecorder(said, "off") { Enabled = false }] });
            });
            world.Scenes.Load(1);
        }
        // Creation of the whole scene comes before any enabling. "off" appears among the created
        // but not among the enabled.
        Assert.Equal(["old created", "young created", "off created", "old enabled", "young enabled"], said);

        said.Clear();
        world.Step();
        // Both starts come before both updates, and both updates before the late ones.
        Assert.Equal(["old started", "young started", "old update", "young update", "old late", "young late"], said);

        said.Clear();
        using (world.Enter())
        {
            var old = world.Scenes.Find("b")!;
            old.Destroy();
            // The object stops existing for callers at once, while its remaining hooks follow
            // later.
            Assert.False(old.Exists());
            Assert.Null(world.Scenes.Find("b"));
        }
        world.Step();
        // The old component gets no further update. Its destruction is recorded only after the
        // late update of the younger one.
        Assert.Equal(["old disabled", "young update", "young late", "old destroyed"], said);
    }

    /// <summary>
    /// Cleaning up goes from the nested iterator outwards, so an inner finally block can still rely
    /// on what the outer one holds.
    /// </summary>
    [Fact]
    public void A_stopped_routine_cleans_up_inside_out_and_one_of_a_hidden_object_ends()
    {
        using var world = new World();
        using var _ = world.Enter();
        var said = new List<string>();
        var runner = world.Scenes.Add(new SceneObject("runner")).Add<EmptyComponent>();

        IEnumerator Inner()
        {
            try { yield return Wait.Seconds(5); }
            finally { said.Add("inner"); }
        }

        IEnumerator Outer()
        {
            said.Add("at once");
            try { yield return Inner(); }
            finally { said.Add("outer"); }
        }

        // No frame lies between start and stop. Both iterators must have run to their first wait
        // already, or their finally blocks would not be recorded.
        runner.RunCoroutine(Outer())!.Stop();
        Assert.Equal(["at once", "inner", "outer"], said);

        said.Clear();
        var hidden = runner.RunCoroutine(Outer())!;
        runner.Enabled = false;
        // A disabled component keeps its coroutine; only the inactive object ends it below.
        Assert.False(hidden.Done);
        runner.Object.Active = false;
        Assert.Equal(["at once", "inner", "outer"], said);
        // With the object inactive nothing is started and the caller gets null, hence the
        // null-forgiving marks on the earlier calls.
        Assert.Null(runner.RunCoroutine(Outer()));
    }

    [Fact]
    public void A_routine_that_ends_its_own_object_finishes_its_step_before_it_cleans_up()
    {
        using var world = new World();
        using var _ = world.Enter();
        var said = new List<string>();
        var runner = world.Scenes.Add(new SceneObject("runner")).Add<EmptyComponent>();

        IEnumerator Steps()
        {
            try
            {
                yield return null;
                // Destroying the owner does not cut off the running step. "body" is still
                // recorded, and cleaning up follows at the next yield.
                runner.Object.Destroy();
                said.Add("body");
                yield return null;
                said.Add("never");
            }
            finally { said.Add("clean"); }
        }

        runner.RunCoroutine(Steps());
        world.Run(0.2f);
        Assert.Equal(["body", "clean"], said);
    }

    /// <summary>
    /// The seven runs are numbered across the whole test, so the numbers in the expected lists say
    /// which Begin a line belongs to.
    /// </summary>
    [Fact]
    public void A_kept_routine_begins_anew_while_its_last_run_still_ends_and_after_it_was_stopped()
    {
        using var world = new World();
        using var _ = world.Enter();
        var (said, runs) = (new List<string>(), 0);
        var runner = world.Scenes.Add(new SceneObject("runner")).Add<EmptyComponent>();
        ReusableCoroutine kept = null!;

        IEnumerable Steps()
        {
            // A while loop with frames++ < 2 yields for the values 0 and 1, so each run waits
            // twice before it ends.
            var (mine, frames) = (++runs, 0);
            try
            {
                while (frames++ < 2) yield return null;
                // Run 6 is the first one begun in the last phase below, so the earlier phases are
                // not affected by the exception.
                if (mine == 6) throw new InvalidOperationException("on purpose");
                said.Add($"{mine} ends");
                // Begins run 2 from inside run 1, which has yet to run its finally block. The two
                // must not be mistaken for each other.
                if (mine == 1) kept.Begin();
            }
            finally { said.Add($"{mine} cleans"); }
        }

        kept = new ReusableCoroutine(runner, Steps);
        kept.Begin();
        world.Run(0.2f);
        Assert.Equal(["1 ends", "1 cleans", "2 ends", "2 cleans"], said);
        // IsRunning must be false once run 2 has ended as well, and not be left over from the
        // overlap.
        Assert.False(kept.IsRunning);

        said.Clear();
        kept.Begin();
        // Deactivation ends run 3, and reactivation does not revive it. Run 4 needs its own Begin
        // and is ended by Stop, so only run 5 gets to its end.
        runner.Object.Active = false;
        runner.Object.Active = true;
        kept.Begin();
        kept.Stop();
        kept.Begin();
        world.Run(0.2f);
        Assert.Equal(["3 cleans", "4 cleans", "5 ends", "5 cleans"], said);

        said.Clear();
        kept.Begin();
        world.Run(0.2f);
        kept.Begin();
        world.Run(0.2f);
        // Run 6 has no "ends" because it throws just before that line. It still cleans up, and
        // kept can begin run 7 afterwards.
        Assert.Equal(["6 cleans", "7 ends", "7 cleans"], said);
    }

    [Fact]
    public void Routines_wait_for_frames_times_conditions_and_each_other()
    {
        using var world = new World();
        using var _ = world.Enter();
        var runner = world.Scenes.Add(new SceneObject("runner")).Add<EmptyComponent>();
        var said = new List<string>();
        var open = false;

        IEnumerator First()
        {
            yield return Wait.Seconds(0.5f);
            said.Add($"first {world.Clock.FrameNumber}");
        }

        IEnumerator Second(Coroutine first)
        {
            // Waiting for a coroutine that someone else started, as opposed to an enumerator
            // nested in this one.
            yield return first;
            said.Add($"second {world.Clock.FrameNumber}");
            yield return Wait.Until(() => open);
            said.Add($"open {world.Clock.FrameNumber}");
            throw new InvalidOperationException("on purpose");
        }

        runner.RunCoroutine(Second(runner.RunCoroutine(First())!));
        world.Run(1);
        // 0.5 seconds times 60 is frame 30. The waiting coroutine continues in that same frame.
        Assert.Equal(["first 30", "second 30"], said);
        open = true;
        world.Run(0.1f);
        // Run(1) ended with frame 60 while open was still false; the condition is met in the next
        // frame.
        Assert.Equal("open 61", said[^1]);
        // The exception is kept in the log instead of reaching the caller of Run, and the failed
        // coroutine is taken off the list.
        Assert.Contains(world.Log.Lines, line => line.Text.Contains("on purpose"));
        Assert.Equal(0, world.Coroutines.Count);
    }

    [Fact]
    public void An_event_is_heard_in_order_over_a_snapshot_and_a_failing_listener_stops_nobody()
    {
        using var world = new World();
        using var _ = world.Enter();
        var said = new List<int>();
        var signal = new Signal();
        void Third() => said.Add(3);
        // Changes the listeners while they are being called. Third is taken out before its turn
        // and a new listener is put in.
        signal.Add(() => { said.Add(1); signal.Remove(Third); signal.Add(() => said.Add(4)); });
        signal.Add(() => throw new InvalidOperationException());
        signal.Add(Third);
        signal.Raise();
        // Third is still heard because the call goes over a snapshot, despite the exception thrown
        // just before it.
        Assert.Equal([1, 3], said);
        signal.Raise();
        // The second call hears 1 and one 4. The 4 added during this very call would be heard only
        // in a third.
        Assert.Equal([1, 3, 1, 4], said);
        signal.Remove(Third);
    }

    /// <summary>
    /// Three worlds run in parallel, two of them with the same seed, so both mixing of values and
    /// disturbed random sequences would show.
    /// </summary>
    [Fact]
    public async Task Two_worlds_side_by_side_share_nothing()
    {
        static List<int> Live(int seed)
        {
            using var world = new World(new WorldSetup { Seed = seed });
            var drawn = new List<int>();
            for (var i = 0; i < 2000; i++)
            {
                // The world is entered anew for every round and left again before Step.
                using (world.Enter())
                {
                    counter.Value += seed;
                    drawn.Add(world.GameRandom.Range(0, 1000));
                }
                world.Step();
            }
            using (world.Enter()) drawn.Add(counter.Value);
            return drawn;
        }

        var stop = TestContext.Current.CancellationToken;
        var together = await Task.WhenAll(Task.Run(() => Live(1), stop), Task.Run(() => Live(2), stop), Task.Run(() => Live(1), stop));
        // 2000 rounds add the seed each time: 10 + 2000 is 2010, and 10 + 4000 is 4010.
        Assert.Equal(2010, together[0][^1]);
        Assert.Equal(4010, together[1][^1]);
        // Compares all 2000 random numbers and the final counter of the two worlds with seed 1.
        Assert.Equal(together[0], together[2]);
    }

    [Fact]
    public void Time_scale_is_a_product_and_real_time_goes_on()
    {
        using var world = new World();
        using var _ = world.Enter();
        world.Run(1);
        world.Clock.SetTimeFactor("pause", 0);
        world.Clock.SetTimeFactor("lesson", 0.5f);
        world.Run(1);
        // Game time stops at 1 because the product of 0 and 0.5 is 0, while real time reaches 2.
        Assert.Equal((1, 2), ((int)Math.Round(world.Clock.Time), (int)Math.Round(world.Clock.RealTime)));
        world.Clock.SetTimeFactor("pause", 1);
        // With "pause" back at 1, the 0.5 set during the pause comes into force.
        Assert.Equal(0.5f, world.Clock.TimeScale);
    }

    [Fact]
    public void Places_follow_their_parents()
    {
        using var world = new World();
        using var _ = world.Enter();
        var parent = world.Scenes.Add(new SceneObject("parent") { Position = new(10, 0), Rotation = 90, Scale = new(2, 2) });
        var child = parent.Add(new SceneObject("child") { Position = new(1, 0) });
        // Scale comes first, then rotation, then position: (1, 0) becomes (2, 0), then (0, 2),
        // then (10, 2). Rounding hides the small error of the trigonometry.
        Assert.Equal((10, 2), (MathF.Round(child.WorldPosition.X, 3), MathF.Round(child.WorldPosition.Y, 3)));
        parent.Position = new(0, 0);
        // Moving the parent alone is enough; the child's world position follows without being set.
        Assert.Equal((0, 2), (MathF.Round(child.WorldPosition.X, 3), MathF.Round(child.WorldPosition.Y, 3)));
        child.SetParent(world.Scenes.Root);
        // Under the new parent the local values change so that the child stays where it was, at
        // height 2 and turned by 90 degrees.
        Assert.Equal((2, 90), (MathF.Round(child.Position.Y, 3), MathF.Round(child.Rotation, 3)));
    }
}
