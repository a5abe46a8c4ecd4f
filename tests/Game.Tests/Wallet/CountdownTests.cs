namespace Tarnvik.Game.Tests.Wallet;

public class CountdownTests
{
    private static readonly DateTime Epoch = new(1970, 1, 1);

    private static World CreateWorldAt(double seconds, Store? store = null) => new(new WorldSetup { StartsAt = Epoch.AddSeconds(seconds), Store = store });

    [Theory]
    [InlineData(1, 1)]
    [InlineData(0.5, 0)]
    [InlineData(1.5, 2)]
    public void The_clock_rounds_to_even_seconds(double time, long seconds)
    {
        using var world = CreateWorldAt(time);
        using var _ = world.Enter();
        Assert.Equal(seconds, DeviceClock.Now);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Countdowns_run_side_by_side_and_catch_up_after_a_pause(bool isHidden)
    {
        using var world = CreateWorldAt(1000);
        StoredCountdown[] all = world.Do(static () => new StoredCountdown[] { new timer(), new timer2 { total_Time = 2 }, new timer3() });
        world.Do(() =>
        {
            world.Scenes.Add(new SceneObject("timers") { Components = [.. all] });
            foreach (var countdown in all) countdown.onClick_timer_Start();
        });
        Rest(true);
        world.Clock.ShiftWallClock(TimeSpan.FromMinutes(90));
        Rest(false);
        world.Run(2);
        Assert.Equal([false, true, false], world.Do(() => all.Select(static countdown => countdown.IsRunning).ToArray()));
        Assert.InRange(all[1].SecondsLeft, 1797, 1800);

        void Rest(bool rests)
        {
            if (isHidden) world.Pause(rests);
            else world.Focus(!rests);
        }
    }

    [Fact]
    public void A_countdown_shows_its_seconds_and_survives_a_restart()
    {
        var store = new Store();
        var world = CreateWorldAt(1000, store);
        var (countdown, text) = CreateCountdown(world);
        using (world.Enter())
        {
            countdown.onClick_timer_Start();
            countdown.onClick_timer_Start();
        }
        Assert.Equal(("true", "1480", ""), (store.Text("timer_on3"), store.Text("end_Time3"), text.Text));
        world.Run(1.1f);
        Assert.Equal("08:00", text.Text);
        world.Run(2);
        Assert.Equal("07:58", text.Text);

        world = CreateWorldAt(1470, store);
        (countdown, text) = CreateCountdown(world);
        world.Run(9.5f);
        Assert.Equal(("00:02", true), (text.Text, store.Text("timer_on3") == "true"));
        world.Run(2);
        Assert.Equal(("00:01", false, true), (text.Text, store.Text("timer_on3") == "true", world.Do(() => countdown.IsOver)));
    }

    [Theory]
    [InlineData(120, false)]
    [InlineData(-120, true)]
    public void The_machines_sleep_counts_and_a_clock_that_is_put_back_does_not(int minutes, bool runs)
    {
        using var world = CreateWorldAt(90_000);
        var (countdown, _) = CreateCountdown(world);
        world.Do(countdown.onClick_timer_Start);
        world.Run(2);
        world.Clock.ShiftWallClock(TimeSpan.FromMinutes(minutes));
        world.Run(2);
        Assert.Equal(runs, world.Do(() => countdown.IsRunning));
        Assert.InRange(countdown.SecondsLeft, 0, 477);
    }

    [Fact]
    public void A_clock_that_was_put_back_costs_one_whole_wait_at_most()
    {
        var store = new Store();
        using (var day = CreateWorldAt(90_000, store)) day.Do(CreateCountdown(day).Item1.onClick_timer_Start);
        foreach (var (now, left) in ((int, int)[])[(1000, 480), (1300, 180), (1480, 0)])
        {
            using var world = CreateWorldAt(now, store);
            var (countdown, _) = CreateCountdown(world);
            world.Step();
            Assert.Equal((left, left > 0), (countdown.SecondsLeft, store.Text("timer_on3") == "true"));
        }
    }

    [Fact]
    public void An_end_that_cant_be_read_has_passed()
    {
        var store = new Store();
        store.Set("timer_on3", "true");
        store.Set("end_Time3", "?");
        var world = CreateWorldAt(1000, store);
        CreateCountdown(world);
        world.Step();
        Assert.Equal("false", store.Text("timer_on3"));
    }

    [Theory]
    [InlineData("2026-01-03 00:00:00", "7 روز 0 ساعت 0 دقیقه 0 ثانیه ")] // a Saturday
    [InlineData("2026-01-02 23:59:59", "0 روز 0 ساعت 0 دقیقه 1 ثانیه ")]
    [InlineData("2026-01-05 10:20:30", "4 روز 13 ساعت 39 دقیقه 30 ثانیه ")]
    public void A_week_ends_on_Saturday(string now, string left)
    {
        using var world = new World(new WorldSetup { StartsAt = DateTime.Parse(now, System.Globalization.CultureInfo.InvariantCulture) });
        using var _ = world.Enter();
        Assert.Equal(left, Tarnvik.Social.timer_leader_h_mande.getTime_ta_payan_hafte());
    }

    private static (timer3, Label) CreateCountdown(World world)
    {
        using var _ = world.Enter();
        var text = new Label("", new TextStyle());
        var countdown = new timer3 { txt_Time_remaining = text };
        world.Scenes.Add(new SceneObject("timer") { Components = [countdown] });
        return (countdown, text);
    }
}
