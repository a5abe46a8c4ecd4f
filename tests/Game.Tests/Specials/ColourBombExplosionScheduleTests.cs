/*
 * Drives a RainbowBoosterSchedule over plain strings, so that its timing can be checked without a
 * board. A test fills a schedule through CreateSchedule, seals it and moves time on with
 * AdvanceSchedule, whose callbacks read the two sets and write the list of the test class. Putting
 * a name into one of the sets makes the schedule see that piece as lost or as exploded at the next
 * tick.
 */
using Schedule = Tarnvik.Pieces.RainbowBoosterSchedule<string>;

namespace Tarnvik.Game.Tests.Specials;

/// <summary>Tests the schedule by which special pieces explode one after another, after a colour bomb has created them.</summary>
public class ColourBombExplosionScheduleTests
{
    private readonly List<string> activatedPieces = [];
    private readonly HashSet<string> explodedPieces = [];
    private readonly HashSet<string> missingPieces = [];

    /// <summary>
    /// The schedule comes back unsealed, so nothing fires until the test calls Seal. The names must
    /// differ, because Add refuses a duplicate.
    /// </summary>
    private static Schedule CreateSchedule(float secondsBetweenPieces, params string[] pieces)
    {
        var schedule = new Schedule(secondsBetweenPieces);
        foreach (var piece in pieces) Assert.True(schedule.Add(piece));
        return schedule;
    }

    /// <summary>
    /// "dud" is recorded as activated but answers false, which the schedule counts as rejected.
    /// </summary>
    private void AdvanceSchedule(Schedule schedule, float seconds, bool isPaused = false) =>
        schedule.Tick(seconds, isPaused, text => !missingPieces.Contains(text), explodedPieces.Contains, text =>
        {
            activatedPieces.Add(text);
            return text != "dud";
        });

    /// <summary>
    /// Requests are held between 0.04 and 0.5 seconds. NaN is neither below nor above a limit, so
    /// it gets a value of its own, 0.1.
    /// </summary>
    [Theory]
    [InlineData(0.01f, 0.04f)]
    [InlineData(0.2f, 0.2f)]
    [InlineData(2, 0.5f)]
    [InlineData(float.NaN, 0.1f)]
    public void The_interval_between_activations_is_limited_to_a_valid_range(float requestedSeconds, float expectedSeconds) =>
        Assert.Equal(expectedSeconds, new Schedule(requestedSeconds).Interval);

    [Fact]
    public void Pieces_activate_one_at_a_time_and_the_schedule_ends_when_all_are_gone()
    {
        var schedule = CreateSchedule(0.1f, "a", "lost", "b", "c");
        Assert.False(schedule.Add("a"));
        missingPieces.Add("lost");
        AdvanceSchedule(schedule, 1);
        Assert.Empty(activatedPieces);

        schedule.Seal();
        AdvanceSchedule(schedule, 0.01f);
        Assert.Equal(["a"], activatedPieces);
        // 0.05 and 0.06 make 0.11 seconds, just over the interval of 0.1, and the nine paused
        // seconds count for nothing. "lost" is passed over without costing an interval of its own.
        AdvanceSchedule(schedule, 0.05f);
        AdvanceSchedule(schedule, 9, isPaused: true);
        Assert.Equal(["a"], activatedPieces);
        AdvanceSchedule(schedule, 0.06f);
        Assert.Equal(["a", "b"], activatedPieces);
        AdvanceSchedule(schedule, 0.1f);
        Assert.Equal((Schedule.Phase.Draining, 1), (schedule.State, schedule.InvalidatedCount));

        // Having fired is not enough: the schedule stays open until "c", too, is reported as
        // exploded.
        explodedPieces.UnionWith(["a", "b"]);
        AdvanceSchedule(schedule, 0.1f);
        Assert.False(schedule.Finished);
        explodedPieces.Add("c");
        AdvanceSchedule(schedule, 0.1f);
        Assert.Equal((Schedule.Phase.Completed, 3), (schedule.State, schedule.DispatchCount));
    }

    [Fact]
    public void A_schedule_that_never_finishes_times_out()
    {
        var unsealedSchedule = CreateSchedule(0.1f, "a");
        AdvanceSchedule(unsealedSchedule, 8);
        Assert.Equal(Schedule.Phase.TimedOut, unsealedSchedule.State);

        var stuckSchedule = CreateSchedule(0.1f, "a", "dud");
        stuckSchedule.Seal();
        AdvanceSchedule(stuckSchedule, 0.1f);
        AdvanceSchedule(stuckSchedule, 0.1f);
        Assert.Equal(1, stuckSchedule.RejectedCount);
        // "a" never enters explodedPieces, so waiting for it can only end by the timeout.
        AdvanceSchedule(stuckSchedule, 5);
        Assert.Equal(Schedule.Phase.TimedOut, stuckSchedule.State);
    }

    [Fact]
    public void A_callback_cannot_advance_the_schedule_but_cancels_it_by_throwing_an_exception()
    {
        var schedule = CreateSchedule(0.1f, "a", "b");
        schedule.Seal();
        schedule.Tick(0.1f, false, _ => true, _ => false, text =>
        {
            activatedPieces.Add(text);
            // If this nested call got through, "b" would be recorded as well.
            AdvanceSchedule(schedule, 1);
            return true;
        });
        Assert.Equal(["a"], activatedPieces);
        Assert.Throws<InvalidOperationException>(() =>
            schedule.Tick(1, false, _ => true, _ => false, _ => throw new InvalidOperationException()));
        Assert.Equal(Schedule.Phase.Cancelled, schedule.State);
    }
}
