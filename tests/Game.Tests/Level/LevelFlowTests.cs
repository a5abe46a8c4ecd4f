/*
 * Plays whole levels in a simulated game world to check how a level starts, ends, restarts and
 * hands over to the next board or level. Many tests build a level as text, often with
 * CreateLevelText, start it in a TestLevel, make the swap at 1,1 that collects three yellow stars,
 * let game time run and then compare state, storage, events or logged errors. Boosters, stored
 * values and windows are prepared before Start, since the level uses them from its opening on.
 * Static members of LevelManager are reached inside the world, through RunInWorld or Enter.
 */
using Tarnvik.Game.Tests.Cells;

namespace Tarnvik.Game.Tests.Level;

public class LevelFlowTests
{
    /// <summary>
    /// The y axis points up while rows are counted from the top, so a swap from 1,1 in this
    /// direction goes to 1,0.
    /// </summary>
    private static readonly Vector2 Up = new(0, 1);

    /// <summary>
    /// The argument supplies the line with the limit and the goal lines. The star scores are low
    /// enough that the short wins below earn all three stars, and tests that need other values
    /// replace parts of the finished text.
    /// </summary>
    private static string CreateLevelText(string limitAndGoals) => $"""
        colours 5
        stars 10 20 30
        {limitAndGoals}

        {TestLevel.DefaultBoardLayout}
        """;

    [Fact]
    public void A_win_is_saved_and_returns_the_heart_that_the_level_cost()
    {
        using var game = new TestLevel(CreateLevelText("moves 5\ngoal StarSweets 3")).Start();
        // Starting takes one of five hearts. The win below gives it back, so storage must read 5
        // again.
        Assert.Equal(4, game.World.Storage.GetInt("Lifes"));
        var raisedEvents = new List<string>();
        game.RunInWorld(() =>
        {
            LevelManager.OnTurnEnd += () => raisedEvents.Add("turn");
            LevelManager.OnMenuComplete += () => raisedEvents.Add("menu");
            LevelManager.OnWin += () => raisedEvents.Add("win");
        });

        game.Swap(1, 1, Up);
        Assert.True(game.WaitForState(GameState.Win), game.StateDescription);
        game.World.RunForSeconds(5);

        var storage = game.World.Storage;
        Assert.Equal(["turn", "menu", "win"], raisedEvents);
        Assert.Equal((5, TestLevel.LevelNumber, TestLevel.LevelNumber + 1, 1),
            (storage.GetInt("Lifes"), storage.GetInt("akharinMarhale"), storage.GetInt("ReachedLevel"), storage.GetInt("win_inDay_gerefteShode")));
        Assert.Equal(3, storage.GetInt($"Level.{TestLevel.LevelNumber}.StarsCount"));
        Assert.True(storage.GetInt($"Score{TestLevel.LevelNumber}") > 0);
        Assert.Empty(game.LoggedErrors);
    }

    /// <summary>
    /// The first opening measures how long the banner usually stays. The second is left early, and
    /// the third must show its banner for the same time: a timer still running from the second
    /// opening would hide it too soon.
    /// </summary>
    [Theory]
    [InlineData(0.5f)]
    [InlineData(2.5f)]
    public void Leaving_a_level_quickly_does_not_shorten_the_goal_banner_of_the_next_level(float secondsInOtherLevel)
    {
        using var game = new TestLevel(CreateLevelText("moves 5\ngoal StarSweets 3"));
        var firstBannerStart = OpenLevelAndGetBannerStart();
        game.World.RunUntil(() => !IsBannerVisible(), 5);
        var usualSeconds = game.World.Clock.GameTime - firstBannerStart;
        LeaveLevel();
        OpenLevelAndGetBannerStart();
        game.World.RunForSeconds(secondsInOtherLevel);
        LeaveLevel();
        var bannerStart = OpenLevelAndGetBannerStart();
        game.World.RunUntil(() => !IsBannerVisible(), 5);
        Assert.Equal(usualSeconds, game.World.Clock.GameTime - bannerStart, 0.05);

        void LeaveLevel() => game.RunInWorld(() => game.Manager.GameStatus = GameState.Map);

        bool IsBannerVisible() => game.Manager.panel_start_level_car!.IsActiveInHierarchy;

        double OpenLevelAndGetBannerStart()
        {
            game.RunInWorld(GUIUtils.StartGame);
            Assert.True(game.World.RunUntil(IsBannerVisible, 5), game.StateDescription);
            return game.World.Clock.GameTime;
        }
    }

    /// <summary>
    /// The symbol replaces the last piece of the row 401234 with a special piece. The single move
    /// is used up by the swap, and when the celebration begins, that piece must be the only special
    /// one.
    /// </summary>
    [Theory]
    [InlineData('*')]
    [InlineData('w')]
    public void Special_pieces_left_on_the_board_explode_before_the_win_window_appears(char pieceSymbol)
    {
        using var game = new TestLevel(CreateLevelText("moves 1\ngoal StarSweets 3").Replace("401234", $"40123{pieceSymbol}")).Start();
        game.Swap(1, 1, Up);
        Assert.True(game.WaitForState(GameState.PreWinAnimations), game.StateDescription);
        Assert.Single(game.RunInWorld(() => game.Manager.field!.GetAllExtaItems()));
        // The limit stays just below the two seconds or so after which the game skips the
        // celebration, so the explosion must happen without the skip.
        Assert.True(game.World.RunUntil(() => game.Manager.field!.GetAllExtaItems().Count == 0, 1.9f), game.StateDescription);
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void No_word_of_praise_sounds_at_the_same_time_as_the_fanfare_of_a_win()
    {
        using var game = new TestLevel(CreateLevelText("moves 9\ngoal StarSweets 3")).Start();
        game.Swap(1, 1, Up);
        Assert.True(game.World.RunUntil(() => game.Manager.findMatchesStarted, 1));
        game.Manager.combo = 3;
        Assert.True(game.WaitForState(GameState.PreWinAnimations), game.StateDescription);
        Assert.DoesNotContain(game.World.SoundPlayer.PlayingSources, static source => source.Clip!.Name.StartsWith("praise", StringComparison.Ordinal));
    }

    /// <summary>The celebration of a win creates more special pieces. All special pieces must explode, even if the celebration is skipped.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1.5f)]
    [InlineData(9)]
    public void All_special_pieces_explode_and_score_before_the_stars_appear_even_if_skipped(float secondsBeforeSkip)
    {
        using var game = new TestLevel("""
            moves 20
            colours 5
            stars 10 20 30
            goal StarSweets 3

            board
            cells   layer   pieces
            ......  ......  |01*3-
            ......  ......  w1234b
            ......  ..w...  1-340b
            ......  ......  2340*w
            ......  ......  |4012b
            ......  ......  *0-w3|
            """).Start();
        // The state is set directly instead of winning with a swap, so all 20 moves are still left
        // when the celebration begins.
        game.RunInWorld(() => game.Manager.GameStatus = GameState.PreWinAnimations);
        // After about two seconds, the game skips the celebration by itself.
        game.World.RunForSeconds(Math.Min(secondsBeforeSkip, 2));
        // With 0 and 1.5 seconds, the test asks for the skip itself. With 9, it waits only 2
        // seconds, and |= leaves skipWin as the game has set it.
        game.RunInWorld(() => game.Manager.skipWin |= secondsBeforeSkip < 2);
        Assert.True(game.WaitForState(GameState.Win, 0.5f), game.StateDescription);
        var scoreBefore = game.RunInWorld(static () => LevelManager.Score);
        game.World.RunForSeconds(0.72f);
        // Pieces that are already exploding are still in the list, so they are filtered out here.
        // The last check, five seconds later, expects the list to be empty.
        Assert.Empty(game.RunInWorld(() => game.Manager.field!.GetAllExtaItems().FindAll(static piece => !piece.destroying)));
        var score = game.RunInWorld(static () => LevelManager.Score);
        Assert.True(score > scoreBefore);
        game.World.RunForSeconds(5);
        Assert.Equal((score, score, 0), (game.World.Storage.GetInt($"Score{TestLevel.LevelNumber}"), game.RunInWorld(static () => LevelManager.Score),
            game.RunInWorld(() => game.Manager.field!.GetAllExtaItems().Count)));
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void A_win_with_a_low_score_still_earns_one_star()
    {
        // No star score is within reach of this short level, so the one star comes from the win
        // itself.
        using var game = new TestLevel(CreateLevelText("moves 5\ngoal StarSweets 3").Replace("stars 10 20 30", "stars 900000 900001 900002")).Start();
        game.Swap(1, 1, Up);
        Assert.True(game.WaitForState(GameState.Win), game.StateDescription);
        Assert.Equal(1, game.World.Storage.GetInt($"Level.{TestLevel.LevelNumber}.StarsCount"));
    }

    /// <summary>
    /// In the first case, the player wins an old level again. In the second case, the level isn't on the map, so its number must not become the player's
    /// highest won level.
    /// </summary>
    [Theory]
    [InlineData(TestLevel.LevelNumber, 950)]
    [InlineData(20_001, 3)]
    public void Winning_an_old_level_again_changes_only_the_results_of_that_level(int level, int highestWonLevel)
    {
        using var game = new TestLevel(CreateLevelText("moves 5\ngoal StarSweets 3"));
        var storage = game.World.Storage;
        storage.Set("akharinMarhale", highestWonLevel);
        storage.Set("ReachedLevel", highestWonLevel + 1);
        // One swap can't beat a stored score of 1,000,000, so the win must leave it in place while
        // still storing the three stars.
        storage.Set($"Score{level}", 1_000_000);
        // The usual test level is opened and only its number is changed afterwards, so that the
        // win is booked under the number of the case.
        game.Start().Manager.currentLevel = level;
        game.Swap(1, 1, Up);
        Assert.True(game.WaitForState(GameState.Win), game.StateDescription);
        Assert.Equal((highestWonLevel, highestWonLevel + 1, 1_000_000, 0, 3), (storage.GetInt("akharinMarhale"), storage.GetInt("ReachedLevel"),
            storage.GetInt($"Score{level}"), storage.GetInt("show_iconFararZur_inMainScene"), storage.GetInt($"Level.{level}.StarsCount")));
    }

    /// <summary>
    /// One swap collects the three stars and uses the only move. The first two goals are met by
    /// then, with or without until-moves-out, while 90 hearts are out of reach.
    /// </summary>
    [Theory]
    [InlineData("goal StarSweets 3", GameState.PreWinAnimations)]
    [InlineData("goal StarSweets 3 until-moves-out", GameState.PreWinAnimations)]
    [InlineData("goal Hearts 90", GameState.PreFailed)]
    public void The_last_move_ends_the_level_with_a_win_or_a_loss(string goal, GameState expectedState)
    {
        using var game = new TestLevel(CreateLevelText("moves 1\n" + goal)).Start();
        game.Swap(1, 1, Up);
        Assert.True(game.WaitForState(expectedState, 15), game.StateDescription);
    }

    /// <summary>
    /// The turn ends as soon as the board is at rest. The win or the next board comes later, because the collected marshmallow must first fly to the goal's
    /// icon.
    /// </summary>
    [Theory]
    [InlineData(1, "turn win")]
    [InlineData(2, "turn board")]
    public void The_turn_ends_before_the_win_or_the_next_board_begins(int boardCount, string expectedEvents)
    {
        // The empty lines at the start end the line before, so copies can follow the goal line and
        // each other directly. The swap moves the 1 from 1,1 to 1,0 and makes 111 in the top row,
        // right where the sugar and the marshmallow are.
        const string BoardText = """


            board
            cells   layer   pieces
            ......  sss...  101234
            ......  ......  012340
            ......  ......  123401
            ......  ......  234012

            big 1,0 Marshmallow 1x1
            """;
        using var game = new TestLevel($"moves 9\ncolours 5\nstars 10 20 30\ngoal Marshmallow{string.Concat(Enumerable.Repeat(BoardText, boardCount))}")
            .Start();
        var raisedEvents = new List<string>();
        game.RunInWorld(() =>
        {
            game.Manager.WinStarted.Add(_ => raisedEvents.Add("win"));
            LevelManager.OnTurnEnd += () => raisedEvents.Add("turn");
            LevelManager.OnSublevelChanged += () => raisedEvents.Add("board");
        });
        game.Swap(1, 1, Up);
        game.World.RunForSeconds(8);
        Assert.Equal(expectedEvents, string.Join(' ', raisedEvents));
    }

    [Fact]
    public void A_level_can_be_set_to_continue_until_all_moves_are_used()
    {
        using var game = new TestLevel(CreateLevelText("moves 3\ngoal StarSweets 3 until-moves-out")).Start();
        game.Swap(1, 1, Up);
        game.World.RunForSeconds(10);
        Assert.Equal(GameState.Playing, game.State);
    }

    [Fact]
    public void A_level_that_continues_after_a_failure_shows_only_the_latest_failure_window()
    {
        using var game = new TestLevel(CreateLevelText("moves 1\ngoal Hearts 90"));
        var (panel, failedText) = game.RunInWorld(() => (new SceneObject("PreFailed") { Active = false }, game.Manager.FailedWord!));
        game.RunInWorld(() =>
        {
            var menus = new MenuReference { PreFailed = panel };
            game.World.Scenes.Add(new SceneObject("menus") { Components = [menus], Children = [panel] });
            game.Manager.SetLevelWindows(new LevelWindows(game.Manager, menus));
        });
        game.Start().Swap(1, 1, Up);
        Assert.True(game.WaitForState(GameState.PreFailed, 15), game.StateDescription);
        game.World.RunForSeconds(0.5f);

        // The player continues at once and fails again. The text and the window of the first failure must not appear any more.
        game.RunInWorld(() =>
        {
            // The failed level has no moves left, so it gets one back before play goes on.
            game.LevelData.limit = 1;
            game.Manager.GameStatus = GameState.Playing;
            game.Manager.GameStatus = GameState.PreFailed;
        });
        // A failure shows its text after 0.8 to 1.1 seconds. At the next check, about 1.3 seconds
        // have passed since the first failure but only 0.8 since the second, so a visible text
        // could only belong to the first. The window follows later, between 1.1 and 3.1 seconds
        // after the second failure.
        game.World.RunForSeconds(0.8f);
        Assert.False(failedText.Active);
        game.World.RunForSeconds(0.3f);
        Assert.True(failedText.Active);
        Assert.False(panel.Active);
        game.World.RunForSeconds(2);
        Assert.True(panel.Active);
    }

    [Fact]
    public void A_finished_board_leads_to_the_next_and_the_last_one_stays_until_the_level_ends()
    {
        const string text = """
            moves 9
            colours 5
            stars 10 20 30
            goal SugarSquare
            goal Hearts 90

            board
            cells   layer   pieces
            ......  sss...  101234
            ......  ......  012340
            ......  ......  123401
            ......  ......  234012

            board
            cells   layer   pieces
            ......  ......  101234
            ......  ......  012340
            ......  ......  123401
            ......  ...s..  234012
            """;
        using var game = new TestLevel(text).Start();
        Assert.Equal([-0.9f, 14.1f], game.Manager.fieldBoards.Select(board => MathF.Round(board.Object.Position.X, 3)));
        // Allow the level to continue on its second board, although the goal for hearts isn't met yet.
        game.LevelData.TargetCounters[1].targetLevel.CanSwithSublevel = true;

        game.Swap(1, 1, Up);
        // CurrentSubLevel counts from 1 and currentSublevelIndex from 0, so 2 and 1 mean the same
        // board.
        Assert.True(game.World.RunUntil(() => game.Manager.CurrentSubLevel == 2 && game.Manager.GameStatus == GameState.Playing, 30), game.StateDescription);
        Assert.Equal(1, game.LevelData.currentSublevelIndex);
        game.Manager.noTip = true;
        // Even with this switch on, the last board has no successor and must stay. Its sugar
        // square at 3,3 isn't part of the match in the top row, so the level can't be won yet.
        game.RunInWorld(() => game.Manager.field!.fieldData.switchSublevelNoMatch = true);
        game.Swap(1, 1, Up);
        game.World.RunForSeconds(10);
        Assert.Equal(GameState.Playing, game.State);
    }

    /// <summary>If too few yellow stars remain for a match, the next board must start, even if other pieces can still be matched.</summary>
    [Theory]
    [InlineData("130021", "......", 2)]
    [InlineData("130021", "...|..", 1)]
    [InlineData("131021", "......", 1)]
    public void The_next_board_starts_when_no_more_goal_pieces_can_be_collected(string thirdRow, string specialPieceRow, int expectedBoard)
    {
        // In the rows of the board further below, the digit 1 stands for a yellow star (StarSweets). The swap in this test destroys three of these pieces.
        var text = $"""
            moves 9
            colours 5
            stars 1 2 3
            goal StarSweets 20

            board never-reshuffled left-when-stuck
            cells   pieces  pieces
            ......  101234  ......
            ......  012340  {specialPieceRow}
            ......  {thirdRow}  ......
            ......  003302  ......

            {string.Join('\n', Enumerable.Range(0, 6).Select(static column => $"cell {column},0 entry=no"))}

            {TestLevel.DefaultBoardLayout}
            """;
        // The first board holds five yellow stars with 130021 and six with 131021. The swap
        // destroys three, which leaves either two, too few for a match, or three. In the second
        // case two are left as well, but the special piece at 3,1 could still collect them, so the
        // board stays. The cells of the top row let no new pieces in, so no more stars arrive.
        using var game = new TestLevel(text).Start();
        game.Swap(1, 1, Up);
        game.World.RunForSeconds(6);
        Assert.Equal((expectedBoard, GameState.Playing, 8), (game.Manager.CurrentSubLevel, game.State, game.LevelData.limit));
    }

    [Fact]
    public void A_timed_level_counts_down_and_fails_when_the_time_is_over()
    {
        using var game = new TestLevel(CreateLevelText("seconds 4\ngoal Hearts 90")).Start();
        game.World.RunForSeconds(2.5f);
        // The limit drops by whole seconds: after 2.5 seconds, 4 has become 2.
        Assert.Equal(2, game.LevelData.limit);
        game.RunInWorld(() => game.Manager.GameStatus = GameState.Map);
        // When the level is opened again, the time starts from 4. As 0.9 seconds is less than one
        // step, a lower number would mean that the old countdown had gone on.
        game.Start().World.RunForSeconds(0.9f);
        Assert.Equal(4, game.LevelData.limit);
        Assert.True(game.WaitForState(GameState.PreFailed, 5), game.StateDescription);
    }

    [Fact]
    public void Opening_an_invalid_level_costs_no_heart_and_returns_to_the_map()
    {
        // The arrows form a ring: 0,0 leads right to 1,0, then down to 1,1, left to 0,1 and up to
        // 0,0 again.
        using var game = new TestLevel("moves 5\ncolours 5\nboard\ncells\n>v..\n^<..\n....");
        game.RunInWorld(GUIUtils.StartGame);
        game.World.RunForSeconds(1);
        Assert.Equal((GameState.Map, 5), (game.State, game.World.Storage.GetInt("Lifes")));
        Assert.NotNull(game.RunInWorld(() => game.World.Scenes.FindObject("LevelNotice")));
        Assert.Equal($"Level {TestLevel.LevelNumber}, board 1, cell 0,0: pieces would fall in an endless loop", Assert.Single(game.LoggedErrors));
    }

    [Fact]
    public void Launching_the_game_directly_into_a_missing_level_opens_the_map()
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.NoImages) });
        GameLauncher.Start(world, new LaunchOptions { StartLevel = 99_999, HighestWonLevel = 5 });
        world.RunForSeconds(1);
        using var _ = world.Enter();
        Assert.Equal(GameState.Map, LevelManager.GetGameStatus);
        Assert.Single(world.Scenes.GetAllObjects(), sceneObject => sceneObject.Name == "LevelNotice");
    }

    [Fact]
    public void The_state_of_an_abandoned_level_is_reset_before_the_next_one()
    {
        using var game = new TestLevel(CreateLevelText("moves 5\ngoal StarSweets 3")).Start();
        var manager = game.Manager;
        var hasLanded = false;
        game.RunInWorld(() =>
        {
            // The sprite is still in flight when the level is left. Its callback belongs to the
            // old level, so it must not run in the three seconds after the next start.
            MechanicBoard.Ensure(manager.field!)
                .FlySprite(game.World.Assets.GetSprite("item_01"), Vector2.Zero, Vector2.One, null, 0, () => hasLanded = true);
            manager.noTip = manager.skipWin = true;
            manager.chaleshRuzane_khersi = 3;
            manager.chaleshBig_rahrah = 2;
            manager.GameStatus = GameState.Map;
            Assert.DoesNotContain(game.World.Scenes.GetAllComponents<Item>(), piece => piece.IsActive);
        });
        game.Start();
        game.World.RunForSeconds(3);

        Assert.False(hasLanded);
        Assert.Empty(manager.animateItems);
        Assert.Single(manager.fieldBoards);
        // The same manager serves the next level, so values from the old one would stay unless the
        // game resets them.
        Assert.Equal((false, false, 0, 0f),
            (manager.noTip, manager.skipWin, manager.chaleshRuzane_khersi, manager.chaleshBig_rahrah));
        game.Swap(1, 1, Up);
        Assert.True(game.WaitForState(GameState.Win), game.StateDescription);
    }

    [Fact]
    public void Restarting_a_level_reloads_the_scene_and_costs_another_heart()
    {
        using var game = new TestLevel(CreateLevelText("moves 5\ngoal StarSweets 3")).Start();
        var previousManager = game.Manager;
        game.RunInWorld(previousManager.RestartLevel);
        // The old manager may still be in Playing right after the call, so the wait also asks for
        // a new manager object.
        Assert.True(game.World.RunUntil(() => game.Manager != previousManager && game.Manager.GameStatus == GameState.Playing, 30), game.StateDescription);
        Assert.Equal(3, game.World.Storage.GetInt("Lifes"));
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void Boosters_selected_before_the_level_appear_as_special_pieces_on_the_board()
    {
        using var game = new TestLevel(CreateLevelText("moves 5\ngoal Hearts 90"));
        // Storage counts the uses of a booster, while the manager holds how many pieces to place:
        // three striped pieces cost one use, which leaves 1 of 2. No multicolour booster is
        // stored, and its count must stay 0 and not fall below.
        game.World.Storage.Set("Stripes", 2);
        (game.Manager.BoostStriped, game.Manager.BoostColorfullBomb) = (3, 1);
        game.Start();
        var kinds = game.RunInWorld(() => game.Manager.field!.GetItems().Select(piece => piece.currentType).ToList());
        Assert.Equal(3, kinds.Count(kind => kind is ItemsTypes.VERTICAL_STRIPED or ItemsTypes.HORIZONTAL_STRIPED));
        Assert.Single(kinds, ItemsTypes.MULTICOLOR);
        Assert.Equal((1, 0, 0), (game.World.Storage.GetInt("Stripes"), game.World.Storage.GetInt("MulticolorCandy"), game.Manager.BoostStriped));
    }

    [Fact]
    public void Placing_the_selected_boosters_does_not_damage_objects_on_the_board()
    {
        using var game = new TestLevel(
            "moves 5\ncolours 5\ngoal SugarSquare\n\nboard\ncells  layer\n.....  sssss\n.....  sssss\n.....  sssss\n.....  .....\n\nmechanic 2,3 comb\n");
        // The board has 20 cells and 15 of them hold sugar, so at least seven of the twelve
        // striped pieces stand on sugar. If placing them hit the cells, the count would fall below
        // 15.
        game.Manager.BoostStriped = 12;
        game.Start();
        Assert.Equal([15, 1], game.RunInWorld(() => game.LevelData.TargetCounters.Select(static goal => goal.GetCount(false)).ToArray()));
        Assert.Equal(0, game.RunInWorld(() => game.Manager.field!.GetSquare(2, 3)!.Mechanic!.State.Progress));
    }

    [Fact]
    public void Setting_the_current_game_state_again_does_not_count_as_a_change()
    {
        using var game = new TestLevel(CreateLevelText("moves 5\ngoal Hearts 90")).Start();
        var manager = game.Manager;
        // The revision must rise by one for each real change and stay the same otherwise: Playing
        // to Playing adds 0, while PreFailed and back add 2.
        var revision = manager.stateRevision67;
        game.RunInWorld(() =>
        {
            manager.GameStatus = GameState.Playing;
            Assert.Equal(revision, manager.stateRevision67);
            Assert.False(manager.findMatchesStarted);
            manager.GameStatus = GameState.PreFailed;
            manager.GameStatus = GameState.Playing;
            Assert.Equal(revision + 2, manager.stateRevision67);
            Assert.True(manager.findMatchesStarted);
        });
    }

    [Fact]
    public void A_match_opens_a_cage_and_the_caged_piece_stays_unchanged()
    {
        // The swap puts the 1 from 2,1 at 1,1. Together with 0,1, 0,2 and 1,2 it forms the square,
        // and the w in the layer grid is the cage on 0,1.
        using var game = new TestLevel("""
            moves 9
            colours 5
            stars 10 20 30
            goal Hearts 90

            board
            cells  layer  pieces
            ....   ....   0234
            ....   w...   1012
            ....   ....   1123
            ....   ....   3402
            """).Start();
        // This swap matches four pieces in a square, one of them in a cage. The match creates a bear, which must replace one of the three free pieces.
        game.Swap(2, 1, new Vector2(-1, 0));
        game.World.RunForSeconds(1);
        game.WaitUntilBoardSettles();
        Assert.Null(new RandomMovePlayer(game, 1).FindBoardProblem());
        var pieces = game.RunInWorld(() => game.Manager.field!.GetItems());
        Assert.Single(pieces, piece => piece.currentType == ItemsTypes.MARMALADE);
        Assert.DoesNotContain(pieces, piece => piece.NextType != ItemsTypes.NONE);
    }

    [Fact]
    public void A_piece_destroyed_during_its_swap_is_not_moved_after_it_is_recycled()
    {
        using var game = new TestLevel(CreateLevelText("moves 9\ngoal Hearts 90")).Start();
        game.Swap(4, 3, new Vector2(0, -1));
        game.World.RunForSeconds(0.05f);
        // Just 0.05 seconds after the swap begins, the piece is still on its way. Destroying it
        // frees the object for reuse, so the swap must let go of it, or it would move whichever
        // piece uses the object next.
        game.RunInWorld(() => game.Manager.field!.GetSquare(4, 3)!.Item!.DestroyItem());
        game.World.RunForSeconds(0.5f);
        game.WaitUntilBoardSettles();
        Assert.Null(new RandomMovePlayer(game, 1).FindBoardProblem());
        Assert.Empty(game.LoggedErrors);
    }

    [Theory]
    [InlineData("board", 3)]
    [InlineData("board never-reshuffled", 0)]
    public void A_board_that_shuffling_cannot_help_ends_the_level(string boardLine, int expectedShuffles)
    {
        // The holes in the middle split the board into two columns of two cells, so no arrangement
        // can put three pieces in a row.
        using var game = new TestLevel($"moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 9\n\n{boardLine}\ncells\n.#.\n.#.");
        var boardLoadCount = 0;
        // The handler is added before the start so that the first load is counted. Each shuffle
        // raises the event again, so the number of shuffles is the count minus one.
        game.RunInWorld(() => LevelManager.OnLevelLoaded += () => boardLoadCount++);
        game.Start();
        Assert.True(game.WaitForState(GameState.GameOver, 60), game.StateDescription);
        Assert.Equal(expectedShuffles, boardLoadCount - 1);
    }
}
