/*
 * Checks the stored countdowns, the rounding of the device clock and the time left in the
 * leaderboard week. Each test builds a world whose clock starts at a chosen moment and calls the
 * game's code while that world is current. Time then moves either by running frames or by shifting
 * the wall clock, which runs no frames. A second world on the same storage plays the part of a
 * restart.
 */
namespace Tarnvik.Game.Tests.Wallet;

public class CountdownTests
{
    private static readonly DateTime UnixEpoch = new(1970, 1, 1);

    private static World CreateWorldAtUnixTime(double unixSeconds, KeyValueStorage? storage = null) =>
        new(new WorldOptions { ClockStartTime = UnixEpoch.AddSeconds(unixSeconds), Storage = storage });

    /// <summary>
    /// A half goes to the even neighbour: 0.5 becomes 0, but 1.5 becomes 2.
    /// </summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(0.5, 0)]
    [InlineData(1.5, 2)]
    public void The_device_clock_rounds_to_the_nearest_second(double unixTime, long expectedSeconds)
    {
        using var world = CreateWorldAtUnixTime(unixTime);
        using var _ = world.Enter();
        Assert.Equal(expectedSeconds, DeviceClock.Now);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Countdowns_continue_while_the_game_is_in_the_background(bool isMinimized)
    {
        using var world = CreateWorldAtUnixTime(1000);
        // The value 2 means two hours here: 7200 seconds less 90 minutes leaves 1800, and the two
        // seconds run afterwards bring it to about 1798. The other two countdowns are shorter than
        // the jump and must be over.
        StoredCountdown[] countdowns = world.RunAsCurrentWorld(static () => new StoredCountdown[] { new timer(), new timer2 { total_Time = 2 }, new timer3() });
        world.RunAsCurrentWorld(() =>
        {
            world.Scenes.Add(new SceneObject("timers") { Components = [.. countdowns] });
            foreach (var countdown in countdowns) countdown.onClick_timer_Start();
        });
        SetInBackground(true);
        world.Clock.ShiftWallClock(TimeSpan.FromMinutes(90));
        SetInBackground(false);
        world.RunForSeconds(2);
        Assert.Equal([false, true, false], world.RunAsCurrentWorld(() => countdowns.Select(static countdown => countdown.IsRunning).ToArray()));
        Assert.InRange(countdowns[1].SecondsLeft, 1797, 1800);

        // The two notifications have opposite senses: true means leaving the game for a pause, but
        // coming back to it for focus.
        void SetInBackground(bool isInBackground)
        {
            if (isMinimized) world.NotifyPause(isInBackground);
            else world.NotifyFocus(!isInBackground);
        }
    }

    [Fact]
    public void A_countdown_displays_the_remaining_time_and_continues_after_a_restart()
    {
        var storage = new KeyValueStorage();
        var world = CreateWorldAtUnixTime(1000, storage);
        var (countdown, timeLabel) = CreateCountdownWithLabel(world);
        using (world.Enter())
        {
            // Starting twice at the same moment must leave the countdown on, with its end at 1000
            // + 480 = 1480. The label is still empty because no frame has run.
            countdown.onClick_timer_Start();
            countdown.onClick_timer_Start();
        }
        Assert.Equal(("true", "1480", ""), (storage.GetText("timer_on3"), storage.GetText("end_Time3"), timeLabel.Text));
        world.RunForSeconds(1.1f);
        Assert.Equal("08:00", timeLabel.Text);
        world.RunForSeconds(2);
        Assert.Equal("07:58", timeLabel.Text);

        // The new world opens ten seconds before the stored end, and nobody presses start again:
        // the countdown has to resume from storage alone.
        world = CreateWorldAtUnixTime(1470, storage);
        (countdown, timeLabel) = CreateCountdownWithLabel(world);
        world.RunForSeconds(9.5f);
        Assert.Equal(("00:02", true), (timeLabel.Text, storage.GetText("timer_on3") == "true"));
        world.RunForSeconds(2);
        // The end at 1480 has passed by now, yet the label keeps the last time it showed, 00:01.
        Assert.Equal(("00:01", false, true), (timeLabel.Text, storage.GetText("timer_on3") == "true", world.RunAsCurrentWorld(() => countdown.IsOver)));
    }

    [Theory]
    [InlineData(120, false)]
    [InlineData(-120, true)]
    public void A_countdown_ends_if_the_clock_jumps_ahead_and_goes_on_if_it_is_set_back(int clockJumpMinutes, bool shouldBeRunning)
    {
        using var world = CreateWorldAtUnixTime(90_000);
        var (countdown, _) = CreateCountdownWithLabel(world);
        world.RunAsCurrentWorld(countdown.onClick_timer_Start);
        world.RunForSeconds(2);
        world.Clock.ShiftWallClock(TimeSpan.FromMinutes(clockJumpMinutes));
        world.RunForSeconds(2);
        Assert.Equal(shouldBeRunning, world.RunAsCurrentWorld(() => countdown.IsRunning));
        // The upper limit matters when the clock is set back two hours: the time left must go on
        // from where it was, and not grow by 7200 seconds.
        Assert.InRange(countdown.SecondsLeft, 0, 477);
    }

    [Fact]
    public void Setting_the_clock_back_restarts_a_countdown_with_at_most_its_full_duration()
    {
        var storage = new KeyValueStorage();
        using (var earlierWorld = CreateWorldAtUnixTime(90_000, storage)) earlierWorld.RunAsCurrentWorld(
            CreateCountdownWithLabel(earlierWorld).Item1.onClick_timer_Start);
        // The rounds build on each other through the storage. The stored end is 90,480, so at 1000
        // the time left would be 89,480 seconds; it is cut to 480 and the end moves to 1480. That
        // leaves 180 seconds at 1300 and none at 1480.
        foreach (var (unixSeconds, expectedSecondsLeft) in ((int, int)[])[(1000, 480), (1300, 180), (1480, 0)])
        {
            using var world = CreateWorldAtUnixTime(unixSeconds, storage);
            var (countdown, _) = CreateCountdownWithLabel(world);
            world.RunFrame();
            Assert.Equal((expectedSecondsLeft, expectedSecondsLeft > 0), (countdown.SecondsLeft, storage.GetText("timer_on3") == "true"));
        }
    }

    [Fact]
    public void A_countdown_with_an_unreadable_end_time_counts_as_finished()
    {
        var storage = new KeyValueStorage();
        storage.Set("timer_on3", "true");
        // The countdown is marked as running, but its end can't be parsed. A single frame must
        // switch it off.
        storage.Set("end_Time3", "?");
        var world = CreateWorldAtUnixTime(1000, storage);
        CreateCountdownWithLabel(world);
        world.RunFrame();
        Assert.Equal("false", storage.GetText("timer_on3"));
    }

    /// <summary>
    /// At midnight on Saturday the full seven days are left, not zero. From Monday 10:20:30 it is
    /// 13:39:30 to midnight and four more days to Saturday.
    /// </summary>
    [Theory]
    [InlineData("2026-01-03 00:00:00", "7 روز 0 ساعت 0 دقیقه 0 ثانیه ")] // Saturday, the first day of a new week
    [InlineData("2026-01-02 23:59:59", "0 روز 0 ساعت 0 دقیقه 1 ثانیه ")]
    [InlineData("2026-01-05 10:20:30", "4 روز 13 ساعت 39 دقیقه 30 ثانیه ")]
    public void The_leaderboard_week_ends_when_Saturday_begins(string currentTime, string expectedTimeLeft)
    {
        using var world = new World(new WorldOptions { ClockStartTime = DateTime.Parse(currentTime, System.Globalization.CultureInfo.InvariantCulture) });
        using var _ = world.Enter();
        Assert.Equal(expectedTimeLeft, Tarnvik.Social.timer_leader_h_mande.getTime_ta_payan_hafte());
    }

    /// <summary>
    /// The world is current only inside this helper, so callers must enter it again to use the
    /// countdown. It is not started here, which lets a test see whether it resumes by itself.
    /// </summary>
    private static (timer3, Label) CreateCountdownWithLabel(World world)
    {
        using var _ = world.Enter();
        var timeLabel = new Label("", new TextStyle());
        var countdown = new timer3 { txt_Time_remaining = timeLabel };
        world.Scenes.Add(new SceneObject("timer") { Components = [countdown] });
        return (countdown, timeLabel);
    }
}
