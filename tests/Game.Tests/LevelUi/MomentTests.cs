/*
 * Brings a level into a named moment, sends it input and compares a line of text that sums up the
 * game before and after. OpenMoment looks the name up in two tables: the actions in momentsFromMap
 * get a level that isn't started and open it themselves, the others get one in play. The other
 * tests build on the same helpers and add their own changes to hearts, coins or time. Most checks
 * compare the text of DescribeState, so a change to its words or their order also touches the
 * theory data.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

/// <summary>The states and windows of a level against what a player can do, with the real pointer and keys.</summary>
public sealed class MomentTests
{
    /// <summary>
    /// The board follows the header after an empty line, and a second board can follow in the same
    /// way. The level is timed, so Data.limit is a countdown, which RunOutOfTime and the clock
    /// check rely on.
    /// </summary>
    private const string TimedLevel = $"seconds 100\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\n{TestLevel.BoardText}\n";
    private const string SettingsButton = "btn_setting_gamPlay";

    /// <summary>How a moment that lies in no ordinary level's play is reached from the map.</summary>
    private static readonly Dictionary<string, Action<TestLevel>> momentsFromMap = new()
    {
        ["lesson"] = static game =>
        {
            game.World.Assets.ReplaceText("Levels/Level_1", TimedLevel);
            game.World.Store.Set("OpenLevel", 1);
            game.Start().World.Run(1);
        },
        ["change of board"] = static game =>
        {
            game.World.Assets.ReplaceText($"Levels/Level_{TestLevel.LevelNumber}", $"{TimedLevel}\n{TestLevel.BoardText}\n");
            EnterState(game.Start(), GameState.ChangeSubLevel);
        },
        ["gift"] = static game =>
        {
            // Replace changes nothing where it finds no match. If the digits of BoardText change,
            // these three patterns must follow, or the level keeps its digits without any error at
            // this point.
            var byChance = TimedLevel.Replace("234012", "......").Replace("340123", "......").Replace("401234", "......");
            game.World.Assets.ReplaceText($"Levels/Level_{TestLevel.LevelNumber}", byChance);
            game.World.Store.Set(WinStreak.Key, 3);
            game.Do(GUIUtils.StartGame);
            Assert.True(game.World.RunUntil(() => DescribeState(game).Contains("gift"), 10));
        },
        ["escape"] = static game => StartEscape(game, hearts: 0, seconds: 0),
        ["last jumps"] = static game => StartEscape(game, EscapeRules.HeartsToEscape, seconds: 0),
        ["escaped"] = static game => StartEscape(game, EscapeRules.HeartsToEscape, seconds: 12),
        ["caught"] = static game => StartEscape(game, hearts: 0, seconds: 60),
    };

    /// <summary>How each other moment is reached from a level in play.</summary>
    private static readonly Dictionary<string, Action<TestLevel>> momentsFromPlay = new()
    {
        ["glide"] = static game => EnterState(game, GameState.PrepareGame, seconds: 0.3f),
        ["play"] = static _ => { },
        ["armed"] = static game => game.Tap("Boost_FreeMove"),
        ["settings"] = static game => game.Tap(SettingsButton),
        ["booster shop"] = static game => game.Tap("Boost_Bomb"),
        ["coin shop"] = static game => game.Tap("Boost_Bomb").Tap("btn_buy"),
        ["notice"] = static game =>
        {
            game.Do(static () => LevelNotice.Show("خبر"));
            game.World.Run(0.4f);
        },
        ["reshuffle"] = static game => game.Do(game.Manager.NoMatches),
        ["time is up"] = RunOutOfTime,
        ["offer"] = OpenContinueOffer,
        ["receipt"] = static game =>
        {
            OpenContinueOffer(game);
            game.Tap("btn_continue");
        },
        ["lost"] = static game => EnterState(game, GameState.GameOver, seconds: 0.4f),
        ["celebration"] = static game => EnterState(game, GameState.PreWinAnimations),
        ["after the celebration"] = static game => EnterState(game, GameState.Win),
        ["stars"] = static game => EnterState(game, GameState.Win, seconds: 1),
        ["won"] = static game => EnterState(game, GameState.Win, seconds: 5),
    };

    /// <summary>An empty text: nothing changes. The armed booster is the free move, which counts as no move.</summary>
    [Theory]
    // moment, what is seen, after Escape, after the gear, after a drag on the board, does the clock run
    [InlineData("glide", "WaitForPopup", "WaitForPopup Settings still", "WaitForPopup Settings still", "", false)]
    [InlineData("play", "Playing", "Playing Settings still", "Playing Settings still", "Playing moved", true)]
    [InlineData("armed", "Playing armed", "Playing", "Playing Settings armed still", "Playing", true)]
    [InlineData("settings", "Playing Settings still", "Playing", "", "", false)]
    [InlineData("booster shop", "Playing BoostShop still", "Playing", "", "", false)]
    [InlineData("coin shop", "Playing BoostShop GemsShop still", "Playing BoostShop still", null, null, false)]
    [InlineData("notice", "Playing LevelNotice Panel_notice still", "Playing", "", "", false)]
    [InlineData("lesson", "Tutorial hand", "Tutorial Settings still", "Tutorial Settings still", "Playing moved", false)]
    [InlineData("reshuffle", "RegenLevel", "RegenLevel Settings still", "RegenLevel Settings still", "", false)]
    [InlineData("change of board", "ChangeSubLevel", "ChangeSubLevel Settings still", "ChangeSubLevel Settings still", "", false)]
    [InlineData("gift", "WaitForPopup gift", "WaitForPopup Settings gift still", "WaitForPopup Settings gift still", "Playing", false)]
    [InlineData("escape", "Playing", "Playing Settings still", "Playing Settings still", "Playing moved", true)]
    [InlineData("last jumps", "Playing", "", "", "", false)]
    [InlineData("escaped", "BlockedGame Panel_payanBazi", "BlockedGame", "", "", false)]
    [InlineData("caught", "BlockedGame Panel_timeOver", "BlockedGame", "", "", false)]
    [InlineData("time is up", "PreFailed", "PreFailed Settings still", "PreFailed Settings still", "", false)]
    [InlineData("offer", "PreFailed PreFailed", "GameOver MenuFailed", "", "", false)]
    [InlineData("receipt", "Playing PaidConfirmation", "", "", "", false)]
    [InlineData("lost", "GameOver MenuFailed", "Map", "", "", false)]
    [InlineData("celebration", "PreWinAnimations", "Win", "Win", "Win", null)]
    [InlineData("after the celebration", "Win", "", "", "", false)]
    [InlineData("stars", "Win Panel_win_levelCompelete", "", "", "", false)]
    [InlineData("won", "Win MenuComplete", "Map", "", "", false)]
    public void Every_input_does_something_sensible_or_nothing(string moment, string seen, string escape, string? gear, string? drag, bool? runs)
    {
        // Each input gets a game of its own, so that one can't hide the effect of another. Escape
        // in "play", for example, opens a pause window, behind which a drag would do nothing.
        Check(escape, static game => game.PressKey("Escape"));
        // In the coin shop, wares lie where gear and board are.
        if (gear != null) Check(gear, static game => game.Tap(SettingsButton));
        if (drag != null) Check(drag, static game => game.PressCell(1, 1).DragTo(1, 0).ReleasePointer());
        // Null leaves the clock unchecked, as for the celebration. The check below uses a game
        // without input, since a pause would stop the clock.
        if (runs == null) return;
        using var waiting = OpenMoment(moment);
        var seconds = waiting.Data.limit;
        waiting.World.Run(1.1f);
        Assert.Equal(runs, waiting.Data.limit < seconds);

        // The first comparison proves that the moment was reached, so a broken setup isn't
        // mistaken for a wrong reaction. An empty expectation stands for seen: a drag in
        // "settings" must leave "Playing Settings still".
        void Check(string expected, Action<TestLevel> input)
        {
            using var game = OpenMoment(moment);
            Assert.Equal(seen, DescribeState(game));
            input(game);
            Assert.Equal(expected == "" ? seen : expected, DescribeState(game));
            Assert.Empty(game.Errors);
        }
    }

    public static MatrixTheoryData<string, string> PauseCases => new(
        ["lesson", "reshuffle", "change of board", "gift", "escape"], ["btn_close", "btn_leave", "btn_again"]);

    [Theory]
    [MemberData(nameof(PauseCases))]
    public void Every_way_out_of_a_pause_leads_to_a_board_that_can_be_played(string moment, string button)
    {
        using var game = OpenMoment(moment).PressKey("Escape");
        // Twelve seconds pass behind the pause window while the time scale is 0. Whatever the
        // moment had begun, such as a reshuffle, must still come to its end after the window is
        // left.
        game.World.Run(12);
        game.Tap(button).World.Run(0.5f);
        if (button == "btn_leave")
        {
            game.World.Run(3);
            Assert.Equal("Map", DescribeState(game));
            game.Start();
        }
        game.World.Run(8);
        Assert.True(game.Do(() => game.Manager is { PlayState.CanMovePieces: true, DragBlocked: false, noMatchRunning: false }), DescribeState(game));
        Assert.All(game.Manager.field!.GetItems(), static piece => Assert.NotEqual(Vector2.Zero, piece.Object.Scale));
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData("reshuffle")]
    [InlineData("change of board")]
    [InlineData("gift")]
    [InlineData("last jumps")]
    public void No_booster_is_armed_or_sold_while_the_board_is_not_the_players(string moment)
    {
        using var game = OpenMoment(moment);
        var seen = DescribeState(game);
        // In "play", the same taps would arm the free move and open BoostShop, because OpenMoment
        // stores one FreeMove and no Bomb. Here the text must stay the same.
        Assert.Equal(seen, DescribeState(game.Tap("Boost_FreeMove").Tap("Boost_Bomb")));
    }

    [Fact]
    public void A_second_Escape_after_an_escape_opens_no_pause_on_the_way_home()
    {
        using var game = OpenMoment("caught");
        // The first Escape closes Panel_timeOver and leaves the state BlockedGame with no window
        // open. The second then finds nothing to close, and a pause must not open instead.
        game.PressKey("Escape").PressKey("Escape");
        Assert.DoesNotContain("Settings", DescribeState(game));
    }

    [Fact]
    public void A_piece_that_was_pressed_in_time_is_not_swapped_after_it()
    {
        // The pointer stays down while the time runs out, so the later drag belongs to a press
        // from before the end. A swap would add "moved" to the text.
        using var game = OpenMoment("play").PressCell(1, 1);
        RunOutOfTime(game);
        game.DragTo(1, 0).ReleasePointer();
        Assert.Equal("PreFailed", DescribeState(game));
    }

    [Fact]
    public void The_offer_to_go_on_takes_the_place_of_a_pause_that_comes_in_the_same_frame()
    {
        using var other = OpenMoment("time is up");
        var frames = 0;
        // Counts the frames until both the state and a window are named PreFailed. The second game
        // repeats the same steps, so it should need the same number.
        for (; !DescribeState(other).Contains("PreFailed PreFailed"); frames++) other.World.Step();

        using var game = OpenMoment("time is up");
        // Stops one frame before the offer, at 60 frames a second: if 120 frames were counted, 119
        // / 60 seconds are run. The key press then meets the frame in which the offer opens.
        game.World.Run((frames - 1) / 60f);
        Assert.Equal("PreFailed PreFailed", DescribeState(game.PressKey("Escape")));
    }

    [Theory]
    [InlineData(0.2f)]
    [InlineData(2)]
    public void The_windows_of_a_win_never_open_over_the_map(float seconds)
    {
        using var game = OpenMoment("play");
        // The theory above sees no window 0.05 seconds after the win, the stars after 1 second and
        // MenuComplete after 5. The two times leave the level at different points of that
        // sequence.
        EnterState(game, GameState.Win, seconds);
        EnterState(game, GameState.Map, seconds: 5);
        Assert.Equal("Map", DescribeState(game));
    }

    [Fact]
    public void Who_leaves_during_the_glide_finds_the_map_where_the_pin_stands()
    {
        using var game = new TestLevel(TimedLevel);
        for (var level = 1; level <= 120; level++) game.World.Store.Set(Player.StarsKey(level), 3);
        game.Do(static () => Player.HighestLevel = 120);
        EnterState(game, GameState.Map);
        // The comparison at the end is exact, so the map must return to this very position, not
        // just near it.
        var place = game.Manager.Object.WorldPosition;
        game.Do(GUIUtils.StartGame);
        game.World.Run(0.5f);
        game.Tap(SettingsButton).Tap("btn_leave").World.Run(3);
        Assert.Equal(place, game.Manager.Object.WorldPosition);
    }

    [Theory]
    [InlineData(2, "Playing")]
    [InlineData(0, "Playing Settings LiveShop still")]
    public void Starting_anew_costs_a_heart_and_without_one_the_level_stays(int hearts, string seen)
    {
        using var game = OpenMoment("settings");
        var first = game.Manager;
        // Spending the difference leaves exactly the wanted number. With 2, the restart brings a
        // new manager and leaves 1 heart; with 0, the old manager stays, LiveShop opens and the
        // count remains 0.
        game.Do(() => Hearts.Spend(Hearts.Count - hearts));
        game.Tap("btn_again").World.Run(4);
        Assert.Equal((seen, hearts == 0, Math.Max(0, hearts - 1)), (DescribeState(game), game.Manager == first, game.Do(static () => Hearts.Count)));
    }

    [Fact]
    public void A_heart_that_comes_back_behind_the_coin_shop_waits_until_that_is_closed()
    {
        using var game = OpenMoment("settings");
        var first = game.Manager;
        game.Do(static () => Hearts.Spend(Hearts.num_heart_total));
        game.World.Store.Set("coinNumber", 0);
        game.Tap("btn_again").World.Run(1);
        // Moves the wall clock one second past a refill, so that a heart comes back while GemsShop
        // is open.
        game.Tap("btn_fill").World.Clock.ShiftWallClock(TimeSpan.FromSeconds(Hearts.RefillSeconds + 1));
        game.World.Run(2);
        Assert.Equal("Playing Settings LiveShop GemsShop still", DescribeState(game));
        // After Escape has closed the coin shop, the new manager proves that the level restarts by
        // itself, without another tap on btn_again.
        game.PressKey("Escape").World.Run(4);
        Assert.Equal(("Playing", false), (DescribeState(game), game.Manager == first));
    }

    [Fact]
    public void A_won_level_is_played_again_without_a_complaint_in_the_log()
    {
        using var game = OpenMoment("play");
        game.World.Store.Set(Player.StarsKey(1), 3);
        // Twelve seconds let the celebration run on to the window with btn_again. The log check at
        // the end covers these seconds too.
        EnterState(game, GameState.PreWinAnimations, seconds: 12);
        game.Tap("btn_again").World.Run(4);
        Assert.Equal("Playing", DescribeState(game));
        Assert.DoesNotContain(game.World.Log.Lines, static line => line.Level != LogLevel.Info);
    }

    /// <summary>
    /// The caller owns the returned game and must dispose of it. A name that is in neither table
    /// throws a KeyNotFoundException.
    /// </summary>
    private static TestLevel OpenMoment(string moment)
    {
        var game = new TestLevel(TimedLevel);
        game.World.Store.Set("FreeMove", 1);
        game.World.Store.Set("Bomb", 0);
        // Without coins, btn_buy leads on to GemsShop. The other moments get exactly FailedCost,
        // which pays for going on in "receipt".
        game.World.Store.Set("coinNumber", moment == "coin shop" ? 0 : new Prices().FailedCost);
        if (momentsFromMap.TryGetValue(moment, out var open)) open(game);
        else momentsFromPlay[moment](game.Start());
        game.World.Run(0.05f);
        return game;
    }

    private static void EnterState(TestLevel game, GameState state, float seconds = 0.05f)
    {
        game.Do(() => game.Manager.GameStatus = state);
        game.World.Run(seconds);
    }

    private static void StartEscape(TestLevel game, int hearts, float seconds)
    {
        // Nine levels from FirstLevel on get the same timed text, so it doesn't matter which of
        // them is opened.
        for (var level = 0; level < 9; level++) game.World.Assets.ReplaceText($"Levels/Level_{EscapeRules.FirstLevel + level}", TimedLevel);
        var escape = (farar_zur)game.Manager.farar_zur_script!;
        game.Do(escape.load_step_farar);
        Assert.True(game.WaitForState(GameState.Playing, 5));
        for (var heart = 0; heart < hearts; heart++) game.Do(escape.afzayesh_ghalb);
        game.World.Run(seconds);
    }

    private static void RunOutOfTime(TestLevel game)
    {
        game.Data.limit = 1;
        Assert.True(game.WaitForState(GameState.PreFailed), game.StateDescription);
    }

    private static void OpenContinueOffer(TestLevel game)
    {
        RunOutOfTime(game);
        // The state PreFailed comes first and its window later. Four seconds cover the gap between
        // them.
        game.World.Run(4);
    }

    /// <summary>The state, the windows from back to front, and what else has happened.</summary>
    private static string DescribeState(TestLevel game) => game.Do(() =>
    {
        // Names accepted besides objects of the type Window. A new window of another type stays
        // out of the text until its name is added here.
        string[] others = ["GemsShop", "LevelNotice", "PaidConfirmation", "Panel_win_levelCompelete"];
        var windows = game.World.Scenes.AllObjects().Where(thing => thing.ActiveInHierarchy && (thing is Window || others.Contains(thing.Name)));
        // The state comes first and the windows follow in scene order, so "PreFailed PreFailed" is
        // the state and then the window of the same name.
        List<string> words = [game.State.ToString(), .. windows.Select(static window => window.Name)];
        if (game.World.Scenes.Find("SwipeHand") is { ActiveInHierarchy: true }) words.Add("hand");
        // The gift counts as soon as its object exists, while the hand above must also be active.
        if (game.World.Scenes.Find("Start gift presentation") != null) words.Add("gift");
        if (game.Manager.ActivatedBoost != null) words.Add("armed");
        if (game.Manager.moveID > 0) words.Add("moved");
        if (game.World.Clock.TimeScale == 0) words.Add("still");
        return string.Join(' ', words);
    });
}
