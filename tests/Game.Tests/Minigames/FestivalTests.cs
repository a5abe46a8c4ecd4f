namespace Tarnvik.Game.Tests.Minigames;

public sealed class FestivalTests : IDisposable
{
    private readonly TemporaryFolder folder = new();

    private sealed class SimulatedCrashException : Exception;

    public void Dispose() => folder.Dispose();

    private static BrenmarSweetFestival WinLevels(TestMinigameMap game, int levels)
    {
        var festival = game.FindOnly<BrenmarSweetFestival>();
        for (var i = 0; i < levels; i++) game.Do(() => festival.RecordLevelWin(new(30 + festival.Model!.State.wins, true, false, 1)));
        return festival;
    }

    /// <summary>A claim has three steps that reach the disk: the file, the store, and the file again.</summary>
    private int KillClaimAfter(int steps)
    {
        using var game = new TestMinigameMap(folder).OpenMap();
        var model = WinLevels(game, 3).Model!;
        game.Store.Set("Stripes", 0);
        game.Store.Save();
        // A balance may be ahead of the disk when the claim begins.
        var coins = game.Coins + 5;
        game.Store.Set("coinNumber", coins);
        var file = new FestivalStore(folder.Path, "local");
        var writes = (steps + 1) / 2;
        void Write(FestivalState state)
        {
            ((DiskStore)game.Store).SavesUntilCrash = state.pending != null && steps >= 2 ? 1 : 0;
            file.Save(writes-- > 0 ? state : throw new SimulatedCrashException());
        }
        Xunit.Record.Exception(() => game.Do(() => FestivalClaims.Claim(model, 0, Write)));
        if (steps < 3) File.WriteAllText(FestivalStore.FilePathOf(folder.Path, "local") + ".tmp", "half a fi");
        return coins;
    }

    [Theory]
    [InlineData(0), InlineData(1), InlineData(2), InlineData(3)]
    public void Killed_at_any_step_of_a_claim_the_gift_comes_once_even_if_coins_are_spent_before_the_map_opens(int steps)
    {
        var coins = KillClaimAfter(steps);
        using var game = new TestMinigameMap(folder);
        game.Do(() => Common.Wallet.Coins.TrySpend(7));
        var festival = game.OpenMap().FindOnly<BrenmarSweetFestival>();
        Assert.Equal(steps == 0, game.Do(() => festival.Claim(0)));
        Assert.Equal((coins + 43, 1, 1), (game.Coins, game.Store.Int("Stripes"), festival.Model!.NextStage));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_balance_that_was_changed_from_outside_stops_the_claim_before_its_first_line()
    {
        var coins = KillClaimAfter(1);
        using (var store = DiskStore.Open(Path.Combine(folder.Path, "store.db")))
        {
            store.Set("Stripes", 9);
            store.Save();
        }
        using var game = new TestMinigameMap(folder).OpenMap();
        Assert.EndsWith("review: Stripes", game.FindOnly<BrenmarSweetFestival>().LastError);
        Assert.Equal((coins, 9), (game.Coins, game.Store.Int("Stripes")));
    }

    [Fact]
    public void Only_new_levels_and_new_rounds_of_the_cup_count()
    {
        using var game = new TestMinigameMap().OpenMap();
        var festival = game.FindOnly<BrenmarSweetFestival>();
        LevelWin[] wins =
        [
            new(30, true, false, 1), new(30, true, false, 1), new(12, false, false, 1), new(20_000, true, false, 1),
            new(19_999, true, false, 1), new(40, false, true, 2), new(41, false, true, 2),
        ];
        foreach (var win in wins) game.Do(() => festival.RecordLevelWin(win));
        Assert.Equal(["level:30", "level:19999", "cup:2"], festival.Model!.State.winsSeen);
    }

    [Fact]
    public void Without_its_settings_nothing_is_shown_counted_or_written()
    {
        using var game = new TestMinigameMap(folder);
        game.World.Assets.ReplaceText("Settings/Festival", "");
        WinLevels(game.OpenMap(), 1);
        game.World.Quit();
        Assert.False(game.IsVisible("btn_festival") || Directory.Exists(Path.Combine(folder.Path, "BrenmarSweetFestival")));
    }

    [Theory]
    [InlineData(24, false, true), InlineData(25, true, true), InlineData(29, true, false)]
    public void The_jar_comes_to_the_map_a_little_before_its_level_with_its_count_and_time_beside_a_lock(int won, bool shown, bool locked)
    {
        using var game = new TestMinigameMap();
        game.Do(() => Player.HighestLevel = won);
        Assert.Equal(shown, game.OpenMap().IsVisible("btn_festival"));
        if (!shown) return;
        var icon = game.FindNamed<Tarnvik.LevelUi.MapIcon>("btn_festival_icon");
        Assert.Equal((locked, "5 روز"), (game.IsVisible("Lock"), icon.Caption.Text));
        Assert.Contains(icon.SelfAndDescendants().OfType<Label>(), static label => label.Text == "0 / 15");
    }

    /// <summary>From Friday on there is nothing to win.</summary>
    [Theory]
    [InlineData(29, 0, 5, true), InlineData(29, 1, 6, false), InlineData(29, 3, 6, true), InlineData(28, 0, 6, true), InlineData(29, 0, 7, true)]
    public void On_its_last_day_the_jar_stands_only_for_who_has_a_gift_to_take(int won, int sweets, int days, bool shown)
    {
        using var game = new TestMinigameMap().OpenMap();
        WinLevels(game, sweets);
        game.Do(() => Player.HighestLevel = won);
        game.World.Clock.ShiftWallClock(TimeSpan.FromDays(days));
        game.World.Run(1.1f);
        Assert.Equal(shown, game.IsVisible("btn_festival"));
    }

    [Fact]
    public void The_next_festival_begins_while_the_map_stays_open()
    {
        using var game = new TestMinigameMap().OpenMap();
        var state = WinLevels(game, 2).Model!.State;
        game.World.Clock.ShiftWallClock(TimeSpan.FromDays(7));
        game.World.Run(1.1f);
        Assert.Equal((0, 1), (state.wins, state.retiredEvents.Count));
    }

    [Theory]
    [InlineData(7), InlineData(22)]
    public void Gifts_that_were_won_and_not_collected_come_once_with_the_next_festival(int days)
    {
        int coins;
        using (var first = new TestMinigameMap(folder).OpenMap())
        {
            var festival = WinLevels(first, 9);
            Assert.True(first.Do(() => festival.Claim(0)));
            coins = first.Coins;
            first.World.Quit();
        }
        for (var visit = 0; visit < 2; visit++)
        {
            using var game = new TestMinigameMap(folder);
            game.World.Clock.ShiftWallClock(TimeSpan.FromDays(days));
            game.OpenMap().World.Run(3);
            Assert.Equal((visit == 0, coins + 100, 1), (game.IsVisible("panel_festival_left"), game.Coins, game.Store.Int("Marmalade")));
            var next = game.FindOnly<BrenmarSweetFestival>();
            Assert.Equal((0, FestivalStatus.Active), game.Do(() => (next.Model!.State.wins, next.Status)));
            if (visit == 0) game.PressButton("btn_ok");
            game.World.Quit();
            Assert.Empty(game.Errors);
        }
    }

    [Fact]
    public void A_second_controller_stays_off()
    {
        using var game = new TestMinigameMap().OpenMap();
        var first = game.FindOnly<BrenmarSweetFestival>();
        var second = game.Do(() => first.Object.Add(new BrenmarSweetFestival(null!, first.Settings)));
        Assert.Equal((false, first), (second.Enabled, game.Do(() => BrenmarSweetFestival.Current)));
        Assert.Equal(["Only one Sweet Festival controller is allowed."], game.Errors);
    }

    [Fact]
    public void With_a_time_server_the_device_clock_has_no_say()
    {
        var server = new TimeServerStub();
        using var game = new TestMinigameMap(festival: "serverTimeUrl = https://time.invalid\nrefreshClockSeconds = 10", road: server).OpenMap();
        var festival = game.FindOnly<BrenmarSweetFestival>();
        server.Reply = """{"utcUnixSeconds":1774100000}""";
        game.World.Run(29);
        // The puzzles ask, too.
        Assert.Equal((false, 2, false), (festival.ClockReady, server.RequestCount, game.IsVisible("btn_festival")));

        game.World.Run(6.5f);
        game.World.Clock.ShiftWallClock(TimeSpan.FromDays(6));
        Assert.Equal((1_774_100_005, FestivalStatus.Active), game.Do(() => (festival.NowUtc, festival.Status)));

        game.World.Focus(true);
        game.World.Pause(false);
        game.World.Run(0.1f);
        Assert.Equal(6, server.RequestCount);
    }

    [Fact]
    public void A_time_address_without_https_is_never_asked()
    {
        var server = new TimeServerStub();
        using var game = new TestMinigameMap(festival: "serverTimeUrl = http://time.invalid", road: server).OpenMap();
        Assert.Equal((0, false), (server.RequestCount, game.FindOnly<BrenmarSweetFestival>().ClockReady));
    }

    [Fact]
    public void Setting_the_device_back_does_not_reopen_a_festival_that_has_ended()
    {
        using (var first = new TestMinigameMap(folder).OpenMap())
        {
            first.World.Clock.ShiftWallClock(TimeSpan.FromHours(140));
            first.World.Quit();
        }
        using var game = new TestMinigameMap(folder).OpenMap();
        Assert.Equal(FestivalStatus.ClaimOnly, game.Do(() => game.FindOnly<BrenmarSweetFestival>().Status));
    }

    /// <summary>The festival of the false date is the next one, one years ahead, or none because its last day has come.</summary>
    [Theory]
    [InlineData(7d), InlineData(6 * 364d), InlineData(6 * 364 + 6.5), InlineData(14d, -14d)]
    public void A_clock_that_was_wrong_for_a_while_takes_neither_sweets_nor_gifts(params double[] days)
    {
        using (var first = new TestMinigameMap(folder).OpenMap())
        {
            WinLevels(first, 3);
            first.World.Quit();
        }
        foreach (var off in days)
        {
            using var wrong = new TestMinigameMap(folder);
            wrong.World.Clock.ShiftWallClock(TimeSpan.FromDays(off));
            wrong.OpenMap().World.Run(2);
            wrong.World.Quit();
        }
        using var game = new TestMinigameMap(folder).OpenMap();
        game.World.Run(2);
        var festival = game.FindOnly<BrenmarSweetFestival>();
        Assert.Equal((3, FestivalStatus.Active), game.Do(() => (festival.Model!.State.wins, festival.Status)));
        // The false date may have brought the gift already.
        game.Do(() => festival.Claim(0));
        Assert.Equal((1, 1), (game.Store.Int("Stripes"), festival.Model!.NextStage));

        game.World.Clock.ShiftWallClock(TimeSpan.FromDays(7));
        game.World.Run(2);
        Assert.Equal((0, FestivalStatus.Active, false), game.Do(() => (festival.Model!.State.wins, festival.Status, festival.Claim(0))));
    }

    [Fact]
    public void With_both_files_damaged_the_festival_goes_on_and_no_gift_is_paid_twice()
    {
        int coins;
        using (var first = new TestMinigameMap(folder).OpenMap())
        {
            var festival = WinLevels(first, 4);
            first.Do(() => festival.Claim(0));
            coins = first.Coins;
        }
        var file = FestivalStore.FilePathOf(folder.Path, "local");
        foreach (var ending in (string[])["", ".bak"]) File.WriteAllText(file + ending, "torn");

        using var game = new TestMinigameMap(folder).OpenMap();
        var again = WinLevels(game, 5);
        Assert.Equal((8, 1, false, true), game.Do(() => (again.Model!.State.wins, again.Model.NextStage, again.Claim(0), again.Claim(1))));
        Assert.Equal(coins + 100, game.Coins);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_sweet_that_the_disk_refuses_is_kept_and_written_later()
    {
        var blocked = FestivalStore.FilePathOf(folder.Path, "local") + ".tmp";
        using (var game = new TestMinigameMap(folder).OpenMap())
        {
            Directory.CreateDirectory(blocked);
            WinLevels(game, 1);
            game.OpenMap().PressButton("btn_festival");
            Assert.True(game.IsVisible("Event Window"));
            WinLevels(game, 1);
            Directory.Delete(blocked);
            game.World.Run(1.1f);
            Assert.Empty(game.Errors);
        }
        using var next = new TestMinigameMap(folder).OpenMap();
        Assert.Equal(2, next.FindOnly<BrenmarSweetFestival>().Model!.State.wins);
    }

    [Fact]
    public void A_festival_that_is_shut_says_so()
    {
        using var game = new TestMinigameMap().OpenMap();
        var festival = WinLevels(game, 3);
        Directory.CreateDirectory(FestivalStore.FilePathOf(game.World.DataFolder, "local") + ".tmp");
        var coins = game.Coins;
        Assert.False(game.Do(() => festival.Claim(0)));
        game.PressButton("btn_festival");
        Assert.Equal((true, false, coins), (game.IsVisible("anim_text_game_shut"), game.IsVisible("Event Window"), game.Coins));
    }

    [Fact]
    public void The_window_stays_on_the_claimed_gift_while_the_jar_opens_and_hides_the_other_icons()
    {
        using var game = new TestMinigameMap(festival: "usePersian = false").OpenMap();
        WinLevels(game, 5);
        game.PressButton("btn_festival");
        game.World.Run(0.2f);
        Assert.False(game.IsVisible("btn_rescue"));
        var coins = game.Coins;
        game.PressButton("Collect");
        game.PressButton("Collect");
        game.World.Run(1.3f);
        (string, string, string) Texts() => (Text("Stage Title"), Text("Progress Count"), Text("Status"));
        string Text(string name) => game.FindNamed<Label>(name).Text;
        Assert.Equal(("Gift  1 / 3", "3 / 3", "Reward added to your balance!"), Texts());

        game.World.Run(0.5f);
        Assert.Equal(("Gift  2 / 3", "2 / 5", "Losing never removes your sweets"), Texts());
        Assert.Equal(coins + 50, game.Coins);
        Assert.Equal(["list_row", "list_row_me", "list_row"], Enumerable.Range(1, 3).Select(i => game.FindNamed<Image>($"Stage {i}").Sprite!.Name));
        game.PressButton("Collect");
        game.World.Run(0.3f);
        Assert.Null(game.Do(() => game.World.Scenes.Find("Event Window")));
    }
}
