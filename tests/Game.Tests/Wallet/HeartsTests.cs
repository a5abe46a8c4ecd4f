/*
 * Checks how hearts are spent, refilled one per 1200 seconds up to five, made infinite for a time
 * and taken from the inbox. xUnit creates a new instance for each test, so each starts with an
 * empty storage and a world at StartTime. Tests set the device clock to an offset from that moment
 * and run no frames, except where a whole main page is opened. Calls to Hearts go through
 * RunInWorld, so that they act on this test's world.
 */
namespace Tarnvik.Game.Tests.Wallet;

public sealed class HeartsTests : IDisposable
{
    private static readonly DateTime StartTime = new(2026, 3, 1, 12, 0, 0);

    private readonly KeyValueStorage storage = new();
    /// <summary>
    /// Not readonly, because a test replaces it with a second world on the same storage to stand
    /// for closing and reopening the game.
    /// </summary>
    private World world;

    public HeartsTests() => world = new World(new WorldOptions { ClockStartTime = StartTime, Storage = storage });

    private T RunInWorld<T>(Func<T> action) => world.RunAsCurrentWorld(action);

    private void RunInWorld(Action action) => world.RunAsCurrentWorld(action);

    /// <summary>
    /// The offset counts from StartTime and not from the present reading, so calls don't add up. A
    /// negative one sets the clock back before the start.
    /// </summary>
    private void SetDeviceClock(int secondsAfterStart) => RunInWorld(() => world.Clock.SetLocalTime(StartTime.AddSeconds(secondsAfterStart)));

    /// <summary>
    /// Both stored numbers must equal the count at each reading, so every test that counts hearts
    /// this way also checks that they stay in step.
    /// </summary>
    private int CountHearts()
    {
        var count = RunInWorld(() => Hearts.Count);
        Assert.Equal((count, count), (storage.GetInt("heartPlayerMarhaleii"), storage.GetInt("Lifes")));
        return count;
    }

    [Fact]
    public void Missing_hearts_are_refilled_one_by_one_every_twenty_minutes()
    {
        // Three hearts are spent at different times, but the timer runs from the first: refills
        // are due at 1200, 2400 and 3600, and the later spending doesn't move them.
        foreach (var secondsAfterStart in (int[])[0, 100, 200])
        {
            SetDeviceClock(secondsAfterStart);
            RunInWorld(() => Hearts.SpendHearts());
        }
        Assert.Equal(2, CountHearts());
        foreach (var (secondsAfterStart, expectedHearts, expectedSecondsToNext) in ((int, int, int)[])
        [
            (1199, 2, 1),
            (1200, 3, 1200),
            (2000, 3, 400),
            (2400, 4, 1200),
            (3599, 4, 1),
            (3600, 5, 0),
        ])
        {
            SetDeviceClock(secondsAfterStart);
            // The time stands on both sides only so that a failure shows which row it belongs to.
            Assert.Equal((secondsAfterStart, expectedHearts, expectedSecondsToNext),
                (secondsAfterStart, CountHearts(), (int)RunInWorld(() => Hearts.SecondsToNextHeart)));
        }
    }

    [Fact]
    public void Hearts_are_also_refilled_while_the_game_is_closed()
    {
        RunInWorld(() => Hearts.SpendHearts(5));
        // Of the 2500 seconds, 2400 give two hearts, and the other 100 count towards the third,
        // which leaves 1100.
        world = new World(new WorldOptions { ClockStartTime = StartTime.AddSeconds(2500), Storage = storage });
        Assert.Equal((2, 1100), (CountHearts(), (int)RunInWorld(() => Hearts.SecondsToNextHeart)));
    }

    /// <summary>
    /// The hearts are spent at 0 and one is received at 300, so 900 of the 1200 seconds remain. In
    /// the last row the gift fills the hearts up, and there is nothing left to wait for.
    /// </summary>
    [Theory]
    [InlineData(5, 1, 900)] // the timer continues even if there was no heart left
    [InlineData(2, 4, 900)]
    [InlineData(1, 5, 0)]
    public void Receiving_a_heart_does_not_restart_the_refill_timer(int spentHearts, int expectedHearts, int expectedSecondsToNext)
    {
        RunInWorld(() => Hearts.SpendHearts(spentHearts));
        SetDeviceClock(300);
        RunInWorld(() => Hearts.Add());
        Assert.Equal((expectedHearts, expectedSecondsToNext), (CountHearts(), (int)RunInWorld(() => Hearts.SecondsToNextHeart)));
        SetDeviceClock(1200);
        // The refill due at 1200 adds one heart, except where five are already there.
        Assert.Equal(Math.Min(5, expectedHearts + 1), CountHearts());
    }

    [Fact]
    public void Setting_the_clock_back_neither_removes_hearts_nor_delays_the_next_refill()
    {
        RunInWorld(() => Hearts.SpendHearts(2));
        // One refill came at 1200, and 100 seconds of the next have passed. The 1100 left must
        // survive the jump back, so the fifth heart comes 1100 seconds after the new time.
        SetDeviceClock(1300);
        Assert.Equal(4, CountHearts());
        SetDeviceClock(-100_000);
        Assert.Equal((4, 1100), (CountHearts(), (int)RunInWorld(() => Hearts.SecondsToNextHeart)));
        SetDeviceClock(-100_000 + 1100);
        Assert.Equal(5, CountHearts());
    }

    [Fact]
    public void Setting_the_clock_ahead_refills_hearts_only_up_to_the_maximum()
    {
        RunInWorld(() => Hearts.SpendHearts(4));
        // This is time for more than 33,000 refills, yet the count stops at five. None of the
        // surplus is saved: the next heart spent starts a full 1200 seconds.
        SetDeviceClock(40_000_000);
        Assert.Equal((5, 0), (CountHearts(), (int)RunInWorld(() => Hearts.SecondsToNextHeart)));
        RunInWorld(() => Hearts.SpendHearts());
        Assert.Equal((4, 1200), (CountHearts(), (int)RunInWorld(() => Hearts.SecondsToNextHeart)));
    }

    [Fact]
    public void While_hearts_are_infinite_spending_one_does_not_reduce_their_number()
    {
        RunInWorld(() => Hearts.SpendHearts(3));
        // The argument is in hours: 1 gives 3600 seconds. Meanwhile the count reads five, although
        // three hearts had been spent.
        RunInWorld(() => Hearts.HeartInfinityTimer_instatiate(1));
        RunInWorld(() => Hearts.SpendHearts());
        Assert.Equal((5, true, 3600), (CountHearts(), RunInWorld(() => Hearts.AreHeartsInfinite), (int)RunInWorld(() => Hearts.InfiniteHeartsSecondsLeft)));
        // At exactly 3600 the time is over, so spending takes a heart again and leaves four.
        SetDeviceClock(3600);
        RunInWorld(() => Hearts.SpendHearts());
        Assert.Equal((4, false), (CountHearts(), RunInWorld(() => Hearts.AreHeartsInfinite)));
    }

    [Fact]
    public void Setting_the_clock_back_does_not_extend_the_time_with_infinite_hearts()
    {
        RunInWorld(() => Hearts.HeartInfinityTimer_instatiate(1));
        // Of 3600 seconds, 600 are used up. Setting the clock back must keep the other 3000, which
        // then run out 3000 seconds after the new time.
        SetDeviceClock(600);
        Assert.Equal(3000, (int)RunInWorld(() => Hearts.InfiniteHeartsSecondsLeft));
        SetDeviceClock(-100_000);
        Assert.Equal(3000, (int)RunInWorld(() => Hearts.InfiniteHeartsSecondsLeft));
        SetDeviceClock(-100_000 + 3000);
        Assert.False(RunInWorld(() => Hearts.AreHeartsInfinite));
    }

    [Fact]
    public void Heart_timers_with_unreadable_stored_end_times_count_as_finished()
    {
        // With both refill times unreadable, the single stored heart must become a full five. The
        // unreadable end of the infinite hearts must switch them off, though their flag is set.
        foreach (var key in (string[])["end_Time_heart", "end_Time_hadAksar_heart", "end_HeartInfinityTimer"]) storage.Set(key, "soon");
        storage.Set("timer_on_heart", "true");
        storage.Set("heartPlayerMarhaleii", 1);
        storage.Set("HeartInfinityTimer_on3", 1);
        Assert.Equal((5, false), (CountHearts(), RunInWorld(() => Hearts.AreHeartsInfinite)));
    }

    [Fact]
    public void A_heart_from_the_inbox_can_be_used_only_if_the_player_is_missing_one()
    {
        // The player has four hearts and two more in the inbox, in slots 3 and 7. The first use
        // takes the one in slot 3, marks that slot with "---" and lowers the inbox number to 1.
        using var page = new MainScene.MainPage(prepareStorage: static storage =>
        {
            storage.Set("heart_id3", "3");
            storage.Set("heart_id7", "7");
            storage.Set("tedad_heart_in_inbox1", 2);
            storage.Set("heartPlayerMarhaleii", 4);
            storage.Set("Lifes", 4);
        });
        page.RunInWorld(ReceivedHeartSlots.use_ghalb_inbox);
        Assert.Equal((5, "---", "7", 1),
            (page.RunInWorld(() => Hearts.Count), page.Storage.GetText("heart_id3"), page.Storage.GetText("heart_id7"),
                page.Storage.GetInt("tedad_heart_in_inbox1")));
        // With five hearts the second use must change nothing, so the heart in slot 7 is kept for
        // later.
        page.RunInWorld(ReceivedHeartSlots.use_ghalb_inbox);
        Assert.Equal((5, "7"), (page.RunInWorld(() => Hearts.Count), page.Storage.GetText("heart_id7")));
    }

    [Fact]
    public void The_heart_inbox_holds_at_most_ten_hearts()
    {
        // Each call tells whether the heart found a slot, and Count adds up the successes: of
        // twelve tries, the last two must be refused.
        var addedHearts = RunInWorld(() => Enumerable.Range(0, 12).Count(static _ => ReceivedHeartSlots.save_heart_in_myGame_sandoogh("friend")));
        Assert.Equal((10, 10), (addedHearts, RunInWorld(() => ReceivedHeartSlots.FilledSlotCount)));
    }

    public void Dispose() => world.Dispose();
}
