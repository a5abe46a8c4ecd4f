/*
 * Opens a level in a named state, gives it pointer or key input, lets simulated time pass and
 * compares a short text about the game with the expected one. OpenLevelInState finds the steps for
 * a name in one of two dictionaries, one for states reached from the map and one for states
 * reached from a running level. Level texts and stored values that decide how a level opens are
 * set before it starts. The single tests reuse these helpers and then change hearts, coins, stars
 * or the clock to reach rarer situations.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

/// <summary>Tests pointer and keyboard input in every state of a level, such as a lesson, an open window or the celebration of a win.</summary>
public sealed class PlayerInputDuringLevelTests
{
    /// <summary>
    /// An empty line separates the header from the board. The time of 100 seconds is longer than
    /// the waits in most tests, so those that need the end set LevelData.limit to 1 themselves.
    /// </summary>
    private const string TimedLevelFileText = $"seconds 100\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\n{TestLevel.DefaultBoardLayout}\n";
    private const string SettingsButtonName = "btn_setting_gamPlay";

    /// <summary>Each key is the name of a state, such as "lesson". The value opens a level from the map and brings the level into the named state.</summary>
    private static readonly Dictionary<string, Action<TestLevel>> actionsToEnterStateFromMap = new()
    {
        ["lesson"] = static game =>
        {
            game.World.Assets.OverwriteTextInMemory("Levels/Level_1", TimedLevelFileText);
            game.World.Storage.Set("OpenLevel", 1);
            game.Start().World.RunForSeconds(1);
        },
        ["change of board"] = static game =>
        {
            // Adds a second board after another empty line, so that there is a board to change to
            // when ChangeSubLevel is forced.
            game.World.Assets.OverwriteTextInMemory($"Levels/Level_{TestLevel.LevelNumber}", $"{TimedLevelFileText}\n{TestLevel.DefaultBoardLayout}\n");
            EnterState(game.Start(), GameState.ChangeSubLevel);
        },
        ["gift"] = static game =>
        {
            var byChance = TimedLevelFileText.Replace("234012", "......").Replace("340123", "......").Replace("401234", "......");
            game.World.Assets.OverwriteTextInMemory($"Levels/Level_{TestLevel.LevelNumber}", byChance);
            game.World.Storage.Set(WinStreak.Key, 3);
            // StartGame is used instead of game.Start, because the state to catch comes before
            // play: the game is still in WaitForPopup when the gift appears.
            game.RunInWorld(GUIUtils.StartGame);
            Assert.True(game.World.RunUntil(() => DescribeStateAndWindows(game).Contains("gift"), 10));
        },
        ["escape"] = static game => StartHeroEscapeLevel(game, collectedHearts: 0, secondsAfter: 0),
        ["last jumps"] = static game => StartHeroEscapeLevel(game, EscapeLevelRules.HeartsToEscape, secondsAfter: 0),
        ["escaped"] = static game => StartHeroEscapeLevel(game, EscapeLevelRules.HeartsToEscape, secondsAfter: 12),
        ["caught"] = static game => StartHeroEscapeLevel(game, collectedHearts: 0, secondsAfter: 60),
    };

    /// <summary>
    /// Maps the name of each state to the test steps that bring a running level into this state. In "armed", for example, the player has selected a booster.
    /// </summary>
    private static readonly Dictionary<string, Action<TestLevel>> actionsToEnterStateDuringLevel = new()
    {
        ["glide"] = static game => EnterState(game, GameState.PrepareGame, secondsAfter: 0.3f),
        ["play"] = static _ => { },
        ["armed"] = static game => game.Tap("Boost_FreeMove"),
        ["settings"] = static game => game.Tap(SettingsButtonName),
        ["booster shop"] = static game => game.Tap("Boost_Bomb"),
        ["coin shop"] = static game => game.Tap("Boost_Bomb").Tap("btn_buy"),
        ["notice"] = static game =>
        {
            game.RunInWorld(static () => MessageWindow.Show("خبر"));
            game.World.RunForSeconds(0.4f);
        },
        ["reshuffle"] = static game => game.RunInWorld(game.Manager.NoMatches),
        ["time is up"] = RunOutOfTime,
        ["offer"] = OpenContinueOffer,
        ["receipt"] = static game =>
        {
            OpenContinueOffer(game);
            game.Tap("btn_continue");
        },
        ["lost"] = static game => EnterState(game, GameState.GameOver, secondsAfter: 0.4f),
        ["celebration"] = static game => EnterState(game, GameState.PreWinAnimations),
        ["after the celebration"] = static game => EnterState(game, GameState.Win),
        ["stars"] = static game => EnterState(game, GameState.Win, secondsAfter: 1),
        ["won"] = static game => EnterState(game, GameState.Win, secondsAfter: 5),
    };

    /// <summary>
    /// After the name of a state, four texts describe the game: before any input, after the Escape key, after the settings button and after a drag. An empty
    /// text means that the input changes nothing, and null means that it isn't tested. The last value is true if the level's time is running.
    /// </summary>
    [Theory]
    [InlineData("glide", "WaitForPopup", "WaitForPopup Settings still", "WaitForPopup Settings still", "", false)]
    [InlineData("play", "Playing", "Playing Settings still", "Playing Settings still", "Playing moved", true)]
    [InlineData("armed", "Playing armed", "Playing", "Playing Settings armed still", "Playing", true)] // With the selected booster, a swap costs no move.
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
    public void Each_input_has_the_expected_effect_in_every_state_of_a_level(
        string stateName, string stateBefore, string stateAfterEscapeKey, string? stateAfterSettingsButton, string? stateAfterDrag, bool? isClockRunning)
    {
        // Escape, button and drag are tried in separate games. Otherwise the pause window that
        // Escape opens in "play" would still be there for the next input and change its effect.
        Check(stateAfterEscapeKey, static game => game.PressKey("Escape"));
        // stateAfterSettingsButton and stateAfterDrag are null for the coin shop, because its products cover the settings button and the board.
        if (stateAfterSettingsButton != null) Check(stateAfterSettingsButton, static game => game.Tap(SettingsButtonName));
        if (stateAfterDrag != null) Check(stateAfterDrag, static game => game.PressPointerOnCell(1, 1).MovePointerToCell(1, 0).ReleasePointer());
        // The celebration has null here, so its clock isn't checked. For the other states a
        // further game is opened and left without input, as an open pause window would stop the
        // time.
        if (isClockRunning == null) return;
        using var idleGame = OpenLevelInState(stateName);
        var seconds = idleGame.LevelData.limit;
        idleGame.World.RunForSeconds(1.1f);
        Assert.Equal(isClockRunning, idleGame.LevelData.limit < seconds);

        // Compares the text before the input first, so that a state that wasn't reached fails
        // there and not as a wrong reaction. An empty expected text is replaced by stateBefore, as
        // for a drag in "settings", which must leave "Playing Settings still".
        void Check(string expected, Action<TestLevel> input)
        {
            using var game = OpenLevelInState(stateName);
            Assert.Equal(stateBefore, DescribeStateAndWindows(game));
            input(game);
            Assert.Equal(expected == "" ? stateBefore : expected, DescribeStateAndWindows(game));
            Assert.Empty(game.LoggedErrors);
        }
    }

    /// <summary>
    /// Combines five states with three buttons into 15 cases. In each of these states, the Escape
    /// key opens the pause window, as the rows of the theory above show.
    /// </summary>
    public static MatrixTheoryData<string, string> PausedStatesAndButtons => new(
        ["lesson", "reshuffle", "change of board", "gift", "escape"], ["btn_close", "btn_leave", "btn_again"]);

    [Theory]
    [MemberData(nameof(PausedStatesAndButtons))]
    public void The_board_can_be_played_after_leaving_the_pause_window_with_any_button(string stateName, string button)
    {
        using var game = OpenLevelInState(stateName).PressKey("Escape");
        // The time scale is 0 during these 12 seconds. A lesson, reshuffle or gift that was under
        // way must neither get lost behind the window nor block the board after it closes.
        game.World.RunForSeconds(12);
        game.Tap(button).World.RunForSeconds(0.5f);
        if (button == "btn_leave")
        {
            game.World.RunForSeconds(3);
            Assert.Equal("Map", DescribeStateAndWindows(game));
            // The way out through btn_leave ends on the map, so a level must be started again
            // before the board can be checked like that of the other two buttons.
            game.Start();
        }
        game.World.RunForSeconds(8);
        Assert.True(game.RunInWorld(() => game.Manager is { AllowedPlayerActions.CanMovePieces: true, DragBlocked: false, noMatchRunning: false }),
            DescribeStateAndWindows(game));
        // A piece with a scale of zero would be on the board but invisible, even though the
        // manager already lets the player move pieces.
        Assert.All(game.Manager.field!.GetItems(), static piece => Assert.NotEqual(Vector2.Zero, piece.Object.Scale));
        Assert.Empty(game.LoggedErrors);
    }

    [Theory]
    [InlineData("reshuffle")]
    [InlineData("change of board")]
    [InlineData("gift")]
    [InlineData("last jumps")]
    public void Boosters_cannot_be_selected_or_bought_while_the_board_is_locked(string stateName)
    {
        using var game = OpenLevelInState(stateName);
        var stateBefore = DescribeStateAndWindows(game);
        // On an unlocked board, these taps would select the one stored FreeMove and open BoostShop
        // for the missing Bomb. Here neither "armed" nor "BoostShop" may join the text.
        Assert.Equal(stateBefore, DescribeStateAndWindows(game.Tap("Boost_FreeMove").Tap("Boost_Bomb")));
    }

    [Theory]
    [InlineData("Boost_FreeMove", "Playing")]
    [InlineData("Boost_Bomb", "Playing")]
    [InlineData("Boost_ExtraTime", "Playing BoostShop still")]
    public void In_the_moment_after_the_last_second_only_a_booster_that_adds_time_can_be_selected_or_bought(string buttonName, string expectedState)
    {
        using var game = OpenLevelInState("play");
        game.LevelData.limit = 1;
        // Stops as soon as the countdown shows 0, while the game is still in Playing and hasn't
        // yet changed to PreFailed. Waiting for PreFailed, as RunOutOfTime does, would miss this
        // short moment.
        Assert.True(game.World.RunUntil(() => game.LevelData.limit == 0));
        // The tap is followed by just 0.1 seconds, so that the text is read before the state moves
        // on. One FreeMove is stored but must not be selected, and the missing Bomb must not open
        // BoostShop.
        Assert.Equal(expectedState, DescribeStateAndWindows(game.Tap(buttonName, secondsAfter: 0.1f)));
    }

    [Fact]
    public void Pressing_the_Escape_key_twice_after_a_lost_level_does_not_open_the_pause_window()
    {
        using var game = OpenLevelInState("caught");
        game.PressKey("Escape").PressKey("Escape");
        Assert.DoesNotContain("Settings", DescribeStateAndWindows(game));
    }

    [Fact]
    public void A_piece_pressed_before_the_time_is_up_cannot_be_swapped_afterwards()
    {
        // The press happens while swaps are still allowed and is held until the time is up. The
        // missing word "moved" at the end shows that the late drag had no effect.
        using var game = OpenLevelInState("play").PressPointerOnCell(1, 1);
        RunOutOfTime(game);
        game.MovePointerToCell(1, 0).ReleasePointer();
        Assert.Equal("PreFailed", DescribeStateAndWindows(game));
    }

    [Fact]
    public void The_offer_to_continue_replaces_a_pause_window_opened_in_the_same_frame()
    {
        using var firstGame = OpenLevelInState("time is up");
        var frames = 0;
        // A first game measures how many frames pass until the offer opens. This works because the
        // second game is set up in the same way and should take the same number of frames.
        for (; !DescribeStateAndWindows(firstGame).Contains("PreFailed PreFailed"); frames++) firstGame.World.RunFrame();

        using var game = OpenLevelInState("time is up");
        // Leaves out the last frame, at 60 frames a second: a count of 90 gives 89 / 60 seconds.
        // Escape then arrives together with the offer, while earlier it would open the pause
        // window.
        game.World.RunForSeconds((frames - 1) / 60f);
        Assert.Equal("PreFailed PreFailed", DescribeStateAndWindows(game.PressKey("Escape")));
    }

    [Fact]
    public void A_selected_booster_and_its_instructions_disappear_when_the_level_is_won()
    {
        using var game = OpenLevelInState("armed");
        // Without this check, the last assertion would also pass if the instructions had never
        // been shown.
        Assert.True(game.IsVisible("BoostInfo"));
        EnterState(game, GameState.PreWinAnimations);
        Assert.Equal(("PreWinAnimations", false), (DescribeStateAndWindows(game), game.IsVisible("BoostInfo")));
    }

    [Theory]
    [InlineData(0.2f)]
    [InlineData(2)]
    public void The_windows_after_a_win_do_not_open_once_the_player_is_back_on_the_map(float secondsAfterWin)
    {
        using var game = OpenLevelInState("play");
        // In the theory above, no window is open 0.05 seconds after the win, the stars are there
        // after 1 second and MenuComplete after 5. Leaving after 0.2 or 2 seconds therefore
        // interrupts the sequence at different points.
        EnterState(game, GameState.Win, secondsAfterWin);
        EnterState(game, GameState.Map, secondsAfter: 5);
        Assert.Equal("Map", DescribeStateAndWindows(game));
    }

    [Fact]
    public void Leaving_while_a_level_opens_shows_the_map_at_the_player_pin_again()
    {
        using var game = new TestLevel(TimedLevelFileText);
        for (var level = 1; level <= 120; level++) game.World.Storage.Set(Player.GetLevelStarsKey(level), 3);
        game.RunInWorld(static () => Player.HighestLevel = 120);
        EnterState(game, GameState.Map);
        // Taken on the map before the level opens. The final comparison allows no tolerance, so
        // the map must return to exactly this position.
        var mapPosition = game.Manager.Object.WorldPosition;
        game.RunInWorld(GUIUtils.StartGame);
        game.World.RunForSeconds(0.5f);
        game.Tap(SettingsButtonName).Tap("btn_leave").World.RunForSeconds(3);
        Assert.Equal(mapPosition, game.Manager.Object.WorldPosition);
    }

    [Theory]
    [InlineData(2, "Playing")]
    [InlineData(0, "Playing Settings LiveShop still")]
    public void Restarting_a_level_costs_a_heart_and_is_refused_without_one(int hearts, string expectedState)
    {
        using var game = OpenLevelInState("settings");
        var firstManager = game.Manager;
        // Spends all but the wanted number. From 2 hearts, the restart leaves 1 and creates a new
        // manager; from 0, the count stays at 0, the manager is the same and LiveShop opens.
        game.RunInWorld(() => Hearts.SpendHearts(Hearts.Count - hearts));
        game.Tap("btn_again").World.RunForSeconds(4);
        Assert.Equal((expectedState, hearts == 0, Math.Max(0, hearts - 1)),
            (DescribeStateAndWindows(game), game.Manager == firstManager, game.RunInWorld(static () => Hearts.Count)));
    }

    [Fact]
    public void A_refilled_heart_restarts_the_level_only_after_the_coin_shop_is_closed()
    {
        using var game = OpenLevelInState("settings");
        var firstManager = game.Manager;
        game.RunInWorld(static () => Hearts.SpendHearts(Hearts.num_heart_total));
        // OpenLevelInState has stored coins, so they are removed here. With none left, btn_fill
        // leads to GemsShop instead of buying hearts.
        game.World.Storage.Set("coinNumber", 0);
        game.Tap("btn_again").World.RunForSeconds(1);
        // One second more than a refill takes, so that a heart is due while GemsShop covers the
        // other windows. The next check shows that the level still waits.
        game.Tap("btn_fill").World.Clock.ShiftWallClock(TimeSpan.FromSeconds(Hearts.RefillSecondsPerHeart + 1));
        game.World.RunForSeconds(2);
        Assert.Equal("Playing Settings LiveShop GemsShop still", DescribeStateAndWindows(game));
        game.PressKey("Escape").World.RunForSeconds(4);
        Assert.Equal(("Playing", false), (DescribeStateAndWindows(game), game.Manager == firstManager));
    }

    [Fact]
    public void Replaying_a_won_level_logs_no_warnings_or_errors()
    {
        using var game = OpenLevelInState("play");
        game.World.Storage.Set(Player.GetLevelStarsKey(1), 3);
        // Twelve seconds let the celebration pass and the window with btn_again open. Messages
        // logged in this time count in the final check as well.
        EnterState(game, GameState.PreWinAnimations, secondsAfter: 12);
        game.Tap("btn_again").World.RunForSeconds(4);
        Assert.Equal("Playing", DescribeStateAndWindows(game));
        Assert.DoesNotContain(game.World.Log.Lines, static line => line.Level != LogLevel.Info);
    }

    private static TestLevel OpenLevelInState(string stateName)
    {
        var game = new TestLevel(TimedLevelFileText);
        game.World.Storage.Set("FreeMove", 1);
        game.World.Storage.Set("Bomb", 0);
        // With no coins, btn_buy opens GemsShop. Elsewhere the player has exactly FailedCost,
        // which is enough to pay for continuing once in "receipt".
        game.World.Storage.Set("coinNumber", stateName == "coin shop" ? 0 : new Prices().FailedCost);
        // Steps in the first dictionary receive a level that hasn't started, because they change
        // its texts or open it in their own way. The others receive a started one, and an unknown
        // name throws here.
        if (actionsToEnterStateFromMap.TryGetValue(stateName, out var setUpState)) setUpState(game);
        else actionsToEnterStateDuringLevel[stateName](game.Start());
        game.World.RunForSeconds(0.05f);
        return game;
    }

    /// <summary>
    /// Sets the state directly instead of playing up to it. The time that runs afterwards lets the
    /// game react, and its length decides which windows are already open, as "stars" and "won"
    /// show.
    /// </summary>
    private static void EnterState(TestLevel game, GameState state, float secondsAfter = 0.05f)
    {
        game.RunInWorld(() => game.Manager.GameStatus = state);
        game.World.RunForSeconds(secondsAfter);
    }

    private static void StartHeroEscapeLevel(TestLevel game, int collectedHearts, float secondsAfter)
    {
        // The same text goes into nine levels in a row, so the test behaves alike whichever of
        // them load_step_farar opens.
        for (var level = 0; level < 9; level++)
            game.World.Assets.OverwriteTextInMemory($"Levels/Level_{EscapeLevelRules.FirstEscapeLevelNumber + level}", TimedLevelFileText);
        var escape = (farar_zur)game.Manager.farar_zur_script!;
        game.RunInWorld(escape.load_step_farar);
        Assert.True(game.WaitForState(GameState.Playing, 5));
        // Comes after the wait for Playing, so that the hearts are added to the level that has
        // just opened.
        for (var heart = 0; heart < collectedHearts; heart++) game.RunInWorld(escape.afzayesh_ghalb);
        game.World.RunForSeconds(secondsAfter);
    }

    private static void RunOutOfTime(TestLevel game)
    {
        // Lets the last second run down, so the game changes to PreFailed by itself and goes
        // through its own steps at the end of the time.
        game.LevelData.limit = 1;
        Assert.True(game.WaitForState(GameState.PreFailed), game.StateDescription);
    }

    private static void OpenContinueOffer(TestLevel game)
    {
        RunOutOfTime(game);
        // The offer opens some time after the state has changed. Four seconds are enough for it.
        game.World.RunForSeconds(4);
    }

    /// <summary>Describes the level in words: its state, its open windows from back to front, and flags such as "still" for stopped time.</summary>
    private static string DescribeStateAndWindows(TestLevel game) => game.RunInWorld(() =>
    {
        string[] otherWindowNames = ["GemsShop", "LevelNotice", "PaidConfirmation", "Panel_win_levelCompelete"];
        var windows = game.World.Scenes.GetAllObjects()
            .Where(sceneObject => sceneObject.IsActiveInHierarchy && (sceneObject is Window || otherWindowNames.Contains(sceneObject.Name)));
        // The query runs here, inside RunInWorld. As the state is the first word, "PreFailed
        // PreFailed" means the state followed by its window.
        List<string> words = [game.State.ToString(), .. windows.Select(static window => window.Name)];
        if (game.World.Scenes.FindObject("SwipeHand") is { IsActiveInHierarchy: true }) words.Add("hand");
        if (game.World.Scenes.FindObject("Start gift presentation") != null) words.Add("gift");
        if (game.Manager.ActivatedBoost != null) words.Add("armed");
        if (game.Manager.moveID > 0) words.Add("moved");
        // The order of these checks fixes the order of the words, as in "Playing Settings armed
        // still". Expected texts must keep to it, because whole strings are compared.
        if (game.World.Clock.TimeScale == 0) words.Add("still");
        return string.Join(' ', words);
    });
}
