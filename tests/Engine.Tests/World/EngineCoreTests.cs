/*
 * Drives the engine through whole simulated frames and checks what its parts do and in which
 * order: component callbacks, coroutines, signals, random numbers, clock and transforms. Each test
 * creates its own World, enters it while it works with scenes or per-world values, and advances it
 * by hand with RunFrame or RunForSeconds. Most tests collect entries in a list and compare the
 * whole list, so an extra, missing or misplaced call fails. Expected frame numbers rest on a step
 * of 1/60 second.
 */
using System.Collections;

namespace Tarnvik.Engine.Tests;

public class EngineCoreTests
{
    /// <summary>
    /// The field is static and so shared by all threads, but Value belongs to the world that is
    /// entered. Each world starts from the factory's 10.
    /// </summary>
    private static readonly PerWorldValue<int> counterPerWorld = new(() => 10);

    /// <summary>
    /// Several recorders write to one list, so the entries show the order across components and not
    /// only within one. The name tells them apart.
    /// </summary>
    private sealed class CallbackRecorder(List<string> recordedEvents, string name) : Component, IUpdate, ILateUpdate
    {
        protected override void OnCreated() => recordedEvents.Add(name + " created");
        protected override void OnEnabled() => recordedEvents.Add(name + " enabled");
        protected override void OnStart() => recordedEvents.Add(name + " started");
        protected override void OnDisabled() => recordedEvents.Add(name + " disabled");
        protected override void OnDestroyed() => recordedEvents.Add(name + " destroyed");
        public void Update() => recordedEvents.Add(name + " update");
        public void LateUpdate() => recordedEvents.Add(name + " late");
    }

    /// <summary>
    /// Adds nothing to Component. It gives the coroutine tests an owner to start coroutines on.
    /// </summary>
    private sealed class EmptyComponent : Component;

    /// <summary>
    /// The "off" component is created with the others but gets no other callback. The world is
    /// entered only around the scene calls; RunFrame is called from outside.
    /// </summary>
    [Fact]
    public void Component_callbacks_run_in_order_and_disabled_components_never_start()
    {
        using var world = new World();
        var recordedEvents = new List<string>();
        using (world.Enter())
        {
            world.Scenes.DefineScene(1, "one", root =>
            {
                root.Add(new SceneObject("b") { Components = [new CallbackRecorder(recordedEvents, "old")] });
                root.Add(new SceneObject(
                    "a")
                { Components = [new CallbackRecorder(recordedEvents, "young"), new CallbackRecorder(recordedEvents, "off") { Enabled = false }] });
            });
            world.Scenes.LoadScene(1);
        }
        // All components are created before the first one is enabled. Both passes follow the order
        // of adding: "b" comes before "a", so names do not decide it.
        Assert.Equal(["old created", "young created", "off created", "old enabled", "young enabled"], recordedEvents);

        recordedEvents.Clear();
        world.RunFrame();
        // OnStart waits for the first frame. Each phase covers both components before the next
        // begins, so LateUpdate can rely on finished updates.
        Assert.Equal(["old started", "young started", "old update", "young update", "old late", "young late"], recordedEvents);

        recordedEvents.Clear();
        using (world.Enter())
        {
            var old = world.Scenes.FindObject("b")!;
            old.Destroy();
            // Lookups treat the object as gone straight after Destroy, although its OnDestroyed
            // has not been recorded yet.
            Assert.False(old.Exists());
            Assert.Null(world.Scenes.FindObject("b"));
        }
        world.RunFrame();
        // The old component is disabled in time to miss this frame's update, while OnDestroyed
        // comes after the late updates.
        Assert.Equal(["old disabled", "young update", "young late", "old destroyed"], recordedEvents);
    }

    /// <summary>
    /// RunCoroutine runs the body up to its first wait, nested enumerator included. That is why "at
    /// once" is recorded, and both finally blocks have been entered, without a single frame.
    /// </summary>
    [Fact]
    public void Stopped_coroutine_runs_its_finally_blocks_innermost_first()
    {
        using var world = new World();
        // Using variables are disposed in reverse order, so the world is left before it is
        // disposed.
        using var _ = world.Enter();
        var recordedEvents = new List<string>();
        var runner = world.Scenes.Add(new SceneObject("runner")).Add<EmptyComponent>();

        IEnumerator Inner()
        {
            try { yield return Wait.Seconds(5); }
            finally { recordedEvents.Add("inner"); }
        }

        IEnumerator Outer()
        {
            recordedEvents.Add("at once");
            try { yield return Inner(); }
            finally { recordedEvents.Add("outer"); }
        }

        runner.RunCoroutine(Outer())!.Stop();
        Assert.Equal(["at once", "inner", "outer"], recordedEvents);

        recordedEvents.Clear();
        var hidden = runner.RunCoroutine(Outer())!;
        // Disabling the component leaves its coroutine alive. Deactivating the object ends it, and
        // RunCoroutine then returns null for as long as the object is inactive.
        runner.Enabled = false;
        Assert.False(hidden.IsDone);
        runner.Object.Active = false;
        Assert.Equal(["at once", "inner", "outer"], recordedEvents);
        Assert.Null(runner.RunCoroutine(Outer()));
    }

    [Fact]
    public void Coroutine_that_destroys_its_object_finishes_the_current_step()
    {
        using var world = new World();
        using var _ = world.Enter();
        var recordedEvents = new List<string>();
        var runner = world.Scenes.Add(new SceneObject("runner")).Add<EmptyComponent>();

        IEnumerator Steps()
        {
            try
            {
                yield return null;
                // The coroutine is ended from inside its own step. The step still runs to its next
                // yield, so "body" comes before "clean", and the code after that yield is not
                // reached.
                runner.Object.Destroy();
                recordedEvents.Add("body");
                yield return null;
                recordedEvents.Add("never");
            }
            finally { recordedEvents.Add("clean"); }
        }

        runner.RunCoroutine(Steps());
        world.RunForSeconds(0.2f);
        Assert.Equal(["body", "clean"], recordedEvents);
    }

    [Fact]
    public void Reusable_coroutine_can_restart_while_its_last_run_is_ending()
    {
        using var world = new World();
        using var _ = world.Enter();
        var (recordedEvents, runs) = (new List<string>(), 0);
        var runner = world.Scenes.Add(new SceneObject("runner")).Add<EmptyComponent>();
        // Steps refers to kept and the constructor needs Steps, so the variable is declared first
        // and filled before the first run.
        ReusableCoroutine kept = null!;

        IEnumerable Steps()
        {
            // Each run takes its own number. The loop tests frames as 0, 1 and 2, which gives two
            // yields before the run goes on.
            var (mine, frames) = (++runs, 0);
            try
            {
                while (frames++ < 2) yield return null;
                if (mine == 6) throw new InvalidOperationException("on purpose");
                recordedEvents.Add($"{mine} ends");
                // Run 2 starts while run 1 is still executing. The ending of run 1 must not take
                // run 2 with it: "1 cleans" is followed by "2 ends".
                if (mine == 1) kept.StartRun();
            }
            finally { recordedEvents.Add($"{mine} cleans"); }
        }

        kept = new ReusableCoroutine(runner, Steps);
        kept.StartRun();
        world.RunForSeconds(0.2f);
        Assert.Equal(["1 ends", "1 cleans", "2 ends", "2 cleans"], recordedEvents);
        Assert.False(kept.IsRunning);

        recordedEvents.Clear();
        kept.StartRun();
        // Run 3 is ended by deactivation and run 4 by StopAllRuns, so both clean up without an
        // "ends" entry. Run 5 shows that a new run is possible after either.
        runner.Object.Active = false;
        runner.Object.Active = true;
        kept.StartRun();
        kept.StopAllRuns();
        kept.StartRun();
        world.RunForSeconds(0.2f);
        Assert.Equal(["3 cleans", "4 cleans", "5 ends", "5 cleans"], recordedEvents);

        recordedEvents.Clear();
        // Run 6 throws after its two yields. Its finally block still runs, the exception does not
        // come out of RunForSeconds, and run 7 completes normally.
        kept.StartRun();
        world.RunForSeconds(0.2f);
        kept.StartRun();
        world.RunForSeconds(0.2f);
        Assert.Equal(["6 cleans", "7 ends", "7 cleans"], recordedEvents);
    }

    [Fact]
    public void Coroutine_can_wait_for_a_time_a_condition_or_another_coroutine()
    {
        using var world = new World();
        using var _ = world.Enter();
        var runner = world.Scenes.Add(new SceneObject("runner")).Add<EmptyComponent>();
        var recordedEvents = new List<string>();
        var open = false;

        IEnumerator First()
        {
            yield return Wait.Seconds(0.5f);
            recordedEvents.Add($"first {world.Clock.FrameNumber}");
        }

        IEnumerator Second(Coroutine first)
        {
            yield return first;
            recordedEvents.Add($"second {world.Clock.FrameNumber}");
            yield return Wait.Until(() => open);
            recordedEvents.Add($"open {world.Clock.FrameNumber}");
            throw new InvalidOperationException("on purpose");
        }

        // The argument is evaluated first, so First is already waiting when Second starts and
        // waits for it.
        runner.RunCoroutine(Second(runner.RunCoroutine(First())!));
        world.RunForSeconds(1);
        // Half a second is 30 frames of 1/60 second. Second resumes in the very frame in which
        // First ends, not one later.
        Assert.Equal(["first 30", "second 30"], recordedEvents);
        open = true;
        world.RunForSeconds(0.1f);
        // The first second used frames 1 to 60, so frame 61 is the first that can see open as
        // true.
        Assert.Equal("open 61", recordedEvents[^1]);
        Assert.Contains(world.Log.Lines, line => line.Text.Contains("on purpose"));
        // The exception thrown after "open" ends up in the log, and the failed coroutine no longer
        // counts as running.
        Assert.Equal(0, world.Coroutines.RunningCoroutineCount);
    }

    [Fact]
    public void Signal_calls_all_listeners_in_order_even_if_one_throws()
    {
        using var world = new World();
        using var _ = world.Enter();
        var recordedEvents = new List<int>();
        var signal = new Signal();
        void Third() => recordedEvents.Add(3);
        signal.Add(() => { recordedEvents.Add(1); signal.Remove(Third); signal.Add(() => recordedEvents.Add(4)); });
        signal.Add(() => throw new InvalidOperationException());
        signal.Add(Third);
        signal.Raise();
        // Raise works on the listeners present when it began: the removed Third is still called
        // and the added one is not. The throwing listener in between stops neither.
        Assert.Equal([1, 3], recordedEvents);
        signal.Raise();
        // Now Third is gone and one listener adds 4. The first listener adds another during this
        // call, which again has to wait.
        Assert.Equal([1, 3, 1, 4], recordedEvents);
        // Third was removed long ago; removing it again must not throw.
        signal.Remove(Third);
    }

    [Fact]
    public async Task Worlds_on_different_threads_share_no_state()
    {
        // As a static local function it can capture nothing from the test, so whatever two runs
        // share would have to come from the engine or the static counter.
        static List<int> Live(int seed)
        {
            using var world = new World(new WorldOptions { RandomSeed = seed });
            var drawn = new List<int>();
            for (var i = 0; i < 2000; i++)
            {
                using (world.Enter())
                {
                    counterPerWorld.Value += seed;
                    drawn.Add(world.GameplayRandom.NextInRange(0, 1000));
                }
                world.RunFrame();
            }
            using (world.Enter()) drawn.Add(counterPerWorld.Value);
            return drawn;
        }

        var stop = TestContext.Current.CancellationToken;
        var together = await Task.WhenAll(Task.Run(() => Live(1), stop), Task.Run(() => Live(2), stop), Task.Run(() => Live(1), stop));
        // 10 plus 2000 times seed 1 is 2010, and with seed 2 it is 4010. A counter shared between
        // worlds would mix these sums.
        Assert.Equal(2010, together[0][^1]);
        Assert.Equal(4010, together[1][^1]);
        // Equal seeds must give the same 2000 draws, even with another world drawing at the same
        // time.
        Assert.Equal(together[0], together[2]);
    }

    [Fact]
    public void Time_factors_are_multiplied_and_do_not_affect_real_time()
    {
        using var world = new World();
        using var _ = world.Enter();
        world.RunForSeconds(1);
        world.Clock.SetTimeScaleFactor("pause", 0);
        world.Clock.SetTimeScaleFactor("lesson", 0.5f);
        world.RunForSeconds(1);
        // The factors 0 and 0.5 multiply to 0, so the second run adds only real time. Rounding
        // absorbs the error of summing many small steps.
        Assert.Equal((1, 2), ((int)Math.Round(world.Clock.GameTime), (int)Math.Round(world.Clock.RealTime)));
        // Setting a name again replaces its factor, leaving 1 times 0.5.
        world.Clock.SetTimeScaleFactor("pause", 1);
        Assert.Equal(0.5f, world.Clock.TimeScale);
    }

    [Fact]
    public void Child_objects_move_with_their_parent()
    {
        using var world = new World();
        using var _ = world.Enter();
        var parent = world.Scenes.Add(new SceneObject("parent") { Position = new(10, 0), Rotation = 90, Scale = new(2, 2) });
        var child = parent.Add(new SceneObject("child") { Position = new(1, 0) });
        // The child's (1, 0) is scaled to (2, 0), turned by 90 degrees to (0, 2) and moved by (10,
        // 0), which gives (10, 2).
        Assert.Equal((10, 2), (MathF.Round(child.WorldPosition.X, 3), MathF.Round(child.WorldPosition.Y, 3)));
        parent.Position = new(0, 0);
        Assert.Equal((0, 2), (MathF.Round(child.WorldPosition.X, 3), MathF.Round(child.WorldPosition.Y, 3)));
        child.SetParent(world.Scenes.Root);
        // SetParent keeps the place in the world and recalculates the local values, so the child
        // takes over the 2 and the 90 degrees its parent gave it.
        Assert.Equal((2, 90), (MathF.Round(child.Position.Y, 3), MathF.Round(child.Rotation, 3)));
    }
}
