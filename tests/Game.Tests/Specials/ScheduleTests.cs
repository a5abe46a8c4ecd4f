/*
 * Checks the pace and the end of a RainbowBoosterSchedule with strings as members. CreateSchedule
 * fills it and TickSchedule moves its time on, handing it the sets of blocked and removed members
 * and a callback that lists what was fired. The tests change those sets between ticks and then
 * read the state and the counters, so the order of ticks and changes matters.
 */
using Schedule = Tarnvik.Pieces.RainbowBoosterSchedule<string>;

namespace Tarnvik.Game.Tests.Specials;

/// <summary>Converted boosters go off one by one.</summary>
public class ScheduleTests
{
    private readonly List<string> firedMembers = [];
    private readonly HashSet<string> removedMembers = [];
    private readonly HashSet<string> blockedMembers = [];

    /// <summary>
    /// Sealing is left to the test, because one of them needs a schedule that never gets sealed.
    /// </summary>
    private static Schedule CreateSchedule(float interval, params string[] members)
    {
        var schedule = new Schedule(interval);
        foreach (var member in members) Assert.True(schedule.Add(member));
        return schedule;
    }

    /// <summary>
    /// Only "dud" is refused. It still appears in firedMembers, since the callback adds it before
    /// answering.
    /// </summary>
    private void TickSchedule(Schedule schedule, float seconds, bool paused = false) =>
        schedule.Tick(seconds, paused, one => !blockedMembers.Contains(one), removedMembers.Contains, one =>
        {
            firedMembers.Add(one);
            return one != "dud";
        });

    [Theory]
    [InlineData(0.01f, 0.04f)]
    [InlineData(0.2f, 0.2f)]
    [InlineData(2, 0.5f)]
    [InlineData(float.NaN, 0.1f)]
    public void Keeps_a_sound_pace(float asked, float given) => Assert.Equal(given, new Schedule(asked).Interval);

    [Fact]
    public void Fires_one_at_a_time_skips_the_lost_and_ends_when_all_have_gone()
    {
        var schedule = CreateSchedule(0.1f, "a", "lost", "b", "c");
        Assert.False(schedule.Add("a"));
        blockedMembers.Add("lost");
        // A whole second, ten intervals, fires nothing while members may still be added.
        TickSchedule(schedule, 1);
        Assert.Empty(firedMembers);

        schedule.Seal();
        // The first member goes off at the first tick after sealing, without waiting for an
        // interval.
        TickSchedule(schedule, 0.01f);
        Assert.Equal(["a"], firedMembers);
        TickSchedule(schedule, 0.05f);
        TickSchedule(schedule, 9, paused: true);
        Assert.Equal(["a"], firedMembers);
        TickSchedule(schedule, 0.06f);
        Assert.Equal(["a", "b"], firedMembers);
        TickSchedule(schedule, 0.1f);
        // "c" was the last to fire, so the schedule now only waits for members to go. "lost" is
        // the one counted as invalidated and is missing from the three dispatched.
        Assert.Equal((Schedule.Phase.Draining, 1), (schedule.State, schedule.InvalidatedCount));

        removedMembers.UnionWith(["a", "b"]);
        TickSchedule(schedule, 0.1f);
        Assert.False(schedule.Finished);
        removedMembers.Add("c");
        TickSchedule(schedule, 0.1f);
        Assert.Equal((Schedule.Phase.Completed, 3), (schedule.State, schedule.DispatchCount));
    }

    [Fact]
    public void Gives_up_what_never_comes_to_an_end()
    {
        var unsealed = CreateSchedule(0.1f, "a");
        // Without Seal the schedule would wait for more members forever, so this state has a time
        // limit, too.
        TickSchedule(unsealed, 8);
        Assert.Equal(Schedule.Phase.TimedOut, unsealed.State);

        var stuck = CreateSchedule(0.1f, "a", "dud");
        stuck.Seal();
        TickSchedule(stuck, 0.1f);
        TickSchedule(stuck, 0.1f);
        Assert.Equal(1, stuck.RejectedCount);
        // Neither member is ever reported as removed, so only the timeout can end the wait.
        TickSchedule(stuck, 5);
        Assert.Equal(Schedule.Phase.TimedOut, stuck.State);
    }

    [Fact]
    public void Survives_a_member_that_fires_it_again_and_stops_at_an_error()
    {
        var schedule = CreateSchedule(0.1f, "a", "b");
        schedule.Seal();
        schedule.Tick(0.1f, false, _ => true, _ => false, one =>
        {
            firedMembers.Add(one);
            // The nested tick brings more than enough time for "b", yet only "a" may be listed.
            TickSchedule(schedule, 1);
            return true;
        });
        Assert.Equal(["a"], firedMembers);
        // The exception of the callback reaches the caller of Tick, and the schedule is cancelled
        // on the way out.
        Assert.Throws<InvalidOperationException>(() =>
            schedule.Tick(1, false, _ => true, _ => false, _ => throw new InvalidOperationException()));
        Assert.Equal(Schedule.Phase.Cancelled, schedule.State);
    }
}
