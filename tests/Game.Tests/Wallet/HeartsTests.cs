namespace Tarnvik.Game.Tests.Wallet;

public sealed class HeartsTests : IDisposable
{
    private static readonly DateTime StartTime = new(2026, 3, 1, 12, 0, 0);

    private readonly Store store = new();
    private World world;

    public HeartsTests() => world = new World(new WorldSetup { StartsAt = StartTime, Store = store });

    private T RunInWorld<T>(Func<T> action) => world.Do(action);

    private void RunInWorld(Action action) => world.Do(action);

    /// <summary>Sets the device's clock, in seconds after the start.</summary>
    private void SetClock(int seconds) => RunInWorld(() => world.Clock.SetLocalTime(StartTime.AddSeconds(seconds)));

    private int CountHearts()
    {
        var count = RunInWorld(() => Hearts.Count);
        Assert.Equal((count, count), (store.Int("heartPlayerMarhaleii"), store.Int("Lifes")));
        return count;
    }

    [Fact]
    public void Each_missing_heart_comes_back_after_its_own_twenty_minutes()
    {
        foreach (var moment in (int[])[0, 100, 200])
        {
            SetClock(moment);
            RunInWorld(() => Hearts.Spend());
        }
        Assert.Equal(2, CountHearts());
        foreach (var (moment, hearts, next) in ((int, int, int)[])
        [
            (1199, 2, 1),
            (1200, 3, 1200),
            (2000, 3, 400),
            (2400, 4, 1200),
            (3599, 4, 1),
            (3600, 5, 0),
        ])
        {
            SetClock(moment);
            Assert.Equal((moment, hearts, next), (moment, CountHearts(), (int)RunInWorld(() => Hearts.SecondsToNext)));
        }
    }

    [Fact]
    public void A_closed_game_catches_up()
    {
        RunInWorld(() => Hearts.Spend(5));
        world = new World(new WorldSetup { StartsAt = StartTime.AddSeconds(2500), Store = store });
        Assert.Equal((2, 1100), (CountHearts(), (int)RunInWorld(() => Hearts.SecondsToNext)));
    }

    [Theory]
    [InlineData(5, 1, 900)] // the last heart is no exception
    [InlineData(2, 4, 900)]
    [InlineData(1, 5, 0)]
    public void A_heart_that_was_sent_leaves_the_running_period_alone(int spent, int hearts, int next)
    {
        RunInWorld(() => Hearts.Spend(spent));
        SetClock(300);
        RunInWorld(() => Hearts.Add());
        Assert.Equal((hearts, next), (CountHearts(), (int)RunInWorld(() => Hearts.SecondsToNext)));
        SetClock(1200);
        Assert.Equal(Math.Min(5, hearts + 1), CountHearts());
    }

    [Fact]
    public void A_clock_that_is_put_back_takes_no_heart_and_makes_none_wait_longer()
    {
        RunInWorld(() => Hearts.Spend(2));
        SetClock(1300);
        Assert.Equal(4, CountHearts());
        SetClock(-100_000);
        Assert.Equal((4, 1100), (CountHearts(), (int)RunInWorld(() => Hearts.SecondsToNext)));
        SetClock(-100_000 + 1100);
        Assert.Equal(5, CountHearts());
    }

    [Fact]
    public void A_clock_that_is_put_ahead_fills_the_hearts_and_no_more()
    {
        RunInWorld(() => Hearts.Spend(4));
        SetClock(40_000_000);
        Assert.Equal((5, 0), (CountHearts(), (int)RunInWorld(() => Hearts.SecondsToNext)));
        RunInWorld(() => Hearts.Spend());
        Assert.Equal((4, 1200), (CountHearts(), (int)RunInWorld(() => Hearts.SecondsToNext)));
    }

    [Fact]
    public void Infinite_hearts_cost_nothing_until_their_time_is_over()
    {
        RunInWorld(() => Hearts.Spend(3));
        RunInWorld(() => Hearts.HeartInfinityTimer_instatiate(1));
        RunInWorld(() => Hearts.Spend());
        Assert.Equal((5, true, 3600), (CountHearts(), RunInWorld(() => Hearts.IsInfinite), (int)RunInWorld(() => Hearts.InfiniteSecondsLeft)));
        SetClock(3600);
        RunInWorld(() => Hearts.Spend());
        Assert.Equal((4, false), (CountHearts(), RunInWorld(() => Hearts.IsInfinite)));
    }

    [Fact]
    public void A_clock_that_is_put_back_makes_infinite_hearts_last_no_longer()
    {
        RunInWorld(() => Hearts.HeartInfinityTimer_instatiate(1));
        SetClock(600);
        Assert.Equal(3000, (int)RunInWorld(() => Hearts.InfiniteSecondsLeft));
        SetClock(-100_000);
        Assert.Equal(3000, (int)RunInWorld(() => Hearts.InfiniteSecondsLeft));
        SetClock(-100_000 + 3000);
        Assert.False(RunInWorld(() => Hearts.IsInfinite));
    }

    [Fact]
    public void Stored_times_that_cant_be_read_have_passed()
    {
        foreach (var key in (string[])["end_Time_heart", "end_Time_hadAksar_heart", "end_HeartInfinityTimer"]) store.Set(key, "soon");
        store.Set("timer_on_heart", "true");
        store.Set("heartPlayerMarhaleii", 1);
        store.Set("HeartInfinityTimer_on3", 1);
        Assert.Equal((5, false), (CountHearts(), RunInWorld(() => Hearts.IsInfinite)));
    }

    [Fact]
    public void Hearts_leave_the_inbox_from_the_first_and_only_when_one_is_missing()
    {
        using var page = new MainScene.MainPage(prepare: static store =>
        {
            store.Set("heart_id3", "3");
            store.Set("heart_id7", "7");
            store.Set("tedad_heart_in_inbox1", 2);
            store.Set("heartPlayerMarhaleii", 4);
            store.Set("Lifes", 4);
        });
        page.Do(HeartSlots.use_ghalb_inbox);
        Assert.Equal((5, "---", "7", 1),
            (page.Do(() => Hearts.Count), page.Store.Text("heart_id3"), page.Store.Text("heart_id7"), page.Store.Int("tedad_heart_in_inbox1")));
        page.Do(HeartSlots.use_ghalb_inbox);
        Assert.Equal((5, "7"), (page.Do(() => Hearts.Count), page.Store.Text("heart_id7")));
    }

    [Fact]
    public void Ten_hearts_wait_at_most()
    {
        var put = RunInWorld(() => Enumerable.Range(0, 12).Count(static _ => HeartSlots.save_heart_in_myGame_sandoogh("friend")));
        Assert.Equal((10, 10), (put, RunInWorld(() => HeartSlots.FilledCount)));
    }

    public void Dispose() => world.Dispose();
}
