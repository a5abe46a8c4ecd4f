/*
 * Most of these tests build a level from text, start it and then move the game clock themselves,
 * to check how the level manager treats a board on which no swap makes a match. The usual path
 * goes from Playing to RegenLevel, where a banner shows, and back to Playing with a move
 * available. Other tests cover the ways out of that path: too many shuffles in a row, boards
 * marked never-reshuffled, a player with a tool, goals already met, and leaving the level. Waits
 * must follow the order of the states, because a started level is already in Playing.
 */
namespace Tarnvik.Game.Tests.Level;

public class ReshuffleTests
{
    /// <summary>Nothing can be done here: colours in diagonals, and a cherry that nothing moves.</summary>
    private const string BoardWithoutMoves = """
        moves 9
        colours 5
        stars 1 2 3
        goal Hearts 90

        board{0}
        cells  pieces
        .....  01234
        .....  23401
        .....  40c23
        .....  12340
        .....  34012
        """;

    [Fact]
    public void A_board_without_a_move_gets_new_colours()
    {
        // The placeholder stands directly after "board", so an empty text leaves a plain board,
        // while " never-reshuffled" needs its leading space to become a separate word.
        using var game = new TestLevel(BoardWithoutMoves.Replace("{0}", "")).Start();
        var before = game.Do(Kinds);
        // RegenLevel has to be seen first. Waiting for Playing straight away would succeed before
        // any shuffle.
        Assert.True(game.WaitForState(GameState.RegenLevel, 5), game.StateDescription);
        Assert.True(game.Do(() => game.Manager.NoMoreMatches!.Active));
        Assert.True(game.WaitForState(GameState.Playing, 5), game.StateDescription);
        game.World.Run(1);

        // Kinds holds positions and types but not colours, so equal texts mean that the cherry and
        // the other pieces kept their type and cell.
        Assert.Equal(before, game.Do(Kinds));
        Assert.NotNull(game.Do(() => new MoveSearch().Find(game.Manager.field!)));
        Assert.All(game.Do(() => game.Manager.field!.GetItems()), piece => Assert.Equal(PieceTemplates.PieceScale, piece.Object.Scale.X, 0.001f));
        // Ten more seconds would reveal a second shuffle or a late repair of the board.
        game.World.Run(10);
        Assert.Equal((GameState.Playing, 0), (game.State, game.Manager.RepairCount));
        Assert.Empty(game.Errors);

        string Kinds() => string.Join(' ', game.Manager.field!.GetItems().Select(piece => $"{piece.square!.GridPosition}{piece.currentType}"));
    }

    [Fact]
    public void After_a_shuffle_special_pieces_breathe_on_and_a_bomb_still_warns()
    {
        using var game = new TestLevel("""
            moves 9
            colours 5
            stars 1 2 3
            goal Hearts 90

            board
            cells   pieces
            ......  t.|.b.
            ......  ......
            ......  w.*.-.
            """).Start();
        game.WaitUntilSettled();
        var bomb = game.Do(() => game.Manager.field!.GetItems().OfType<itemTimeBomb>().Single());
        // Calling NoMatches directly forces a shuffle, whether or not this board has a move. The
        // timer is set in the same step, so no frame can pass between the two.
        game.Do(() =>
        {
            bomb.timer = 1;
            game.Manager.NoMatches();
        });
        Assert.True(game.WaitForState(GameState.RegenLevel, 1) && game.WaitForState(GameState.Playing, 5), game.StateDescription);
        game.World.Run(0.1f);
        game.Do(() =>
        {
            Assert.Equal(new Color(1, 0, 0), bomb.Object.GetInChildren<TextRenderer>()!.Color);
            Assert.All(game.Manager.field!.GetItems().FindAll(static piece => piece.currentType.IsBooster()),
                static piece => Assert.Equal(PieceAnimations.Idle, piece.Get<Animator>()!.CurrentClipName));
        });
    }

    [Fact]
    public void The_score_bar_stays_full_while_the_board_is_shuffled()
    {
        using var game = new TestLevel(BoardWithoutMoves.Replace("{0}", "")).Start();
        // The level's star scores are 1, 2 and 3, so three points reach the last one and fill the
        // bar to 1.
        game.Do(() => game.Manager.TryAddScore(3));
        var bar = game.Do(() => (ProgressBar)game.World.Scenes.Find("ProgressBar")!);
        Assert.True(game.WaitForState(GameState.RegenLevel, 5) && bar.Value == 1, game.StateDescription);
        // RunUntil returns false if its condition never holds, so the bar must stay full for three
        // seconds. The shuffle must also end in that time, as the next check expects Playing.
        Assert.False(game.World.RunUntil(() => bar.Value < 1, 3));
        Assert.Equal(GameState.Playing, game.State);
    }

    [Fact]
    public void Three_shuffles_may_follow_each_other_then_the_level_is_over()
    {
        using var game = new TestLevel("moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\nboard\ncells\n......\n......\n......\n......\n").Start();
        // Two shuffles, a reset and three more make five. Without the reset, the second one of the
        // next round would be the fourth in a row and end the level.
        Shuffle(times: 2);
        // A move between them begins a new count.
        game.Do(game.Manager.FindMatches);
        game.WaitUntilSettled();
        Shuffle(times: 3);
        // The fourth call in a row must end the level during the call itself, as nothing waits
        // before the state is read.
        game.Do(game.Manager.NoMatches);
        Assert.Equal(GameState.GameOver, game.State);

        void Shuffle(int times)
        {
            for (var i = 0; i < times; i++)
            {
                game.Do(game.Manager.NoMatches);
                Assert.Equal(GameState.RegenLevel, game.State);
                Assert.True(game.WaitForState(GameState.Playing, 5), game.StateDescription);
            }
        }
    }

    [Fact]
    public void Some_boards_are_never_shuffled()
    {
        using var game = new TestLevel(BoardWithoutMoves.Replace("{0}", " never-reshuffled")).Start();
        Assert.True(game.WaitForState(GameState.GameOver, 5), game.StateDescription);
        Assert.False(game.Do(() => game.Manager.NoMoreMatches!.Active));
        // The text is compared exactly, so a change to this message in the game must be made here
        // too.
        Assert.Equal("دیگر هیچ حرکتی ممکن نبود", game.Do(() => ((Label)game.World.Scenes.Find("MenuFailed")!.Find("reason")!).Text));
    }

    [Fact]
    public void A_stuck_board_waits_for_a_player_who_has_a_tool()
    {
        using var game = new TestLevel(BoardWithoutMoves.Replace("{0}", " never-reshuffled")).Start();
        // The tool must be added before the game notices the stuck board. Otherwise the level
        // would end, as in the test above.
        game.Do(() => Boosters.Add(BoostType.Bomb, 1));
        game.World.Run(10);
        Assert.True(game.Manager.IsStuck);
        Assert.True(game.Do(() => game.World.Scenes.Find("BoostInfo")!.ActiveInHierarchy));

        game.Do(() => ((Button)game.World.Scenes.Find("Boost_Bomb")!).Press());
        // A zero direction makes the drag end where it began, which is a tap on the cell, so the
        // selected bomb is used there.
        game.Swap(0, 0, Vector2.Zero);
        Assert.True(game.World.RunUntil(() => !game.Manager.IsStuck, 3));
    }

    [Fact]
    public void A_feast_whose_goals_are_met_is_won_when_its_board_is_stuck()
    {
        using var game = new TestLevel(BoardWithoutMoves.Replace("{0}", " never-reshuffled").Replace("Hearts 90", "Hearts 90 until-moves-out")).Start();
        // Setting the remaining count to zero meets the goal without a move, so the stuck board is
        // what has to end the level, with a win.
        game.Data.TargetCounters[0].count = 0;
        Assert.True(game.WaitForState(GameState.Win, 10), game.StateDescription);
    }

    /// <summary>Some two of three fillings of a board as narrow as this have no move.</summary>
    [Theory]
    [InlineData("")]
    [InlineData(" never-reshuffled")]
    public void No_level_begins_without_a_move_if_chance_can_help_it(string word)
    {
        // If two of three fillings have no move, twelve lucky ones in a row have a chance of 1 in
        // 3^12, about 1 in 531,000.
        for (var seed = 1; seed <= 12; seed++)
        {
            var text = $"moves 9\ncolours 6\nstars 1 2 3\ngoal Hearts 90\n\nboard{word}\ncells pieces\n....  ..5.\n....  ....\n....  0...\n";
            using var game = new TestLevel(text, seed).Start();
            game.Do(() =>
            {
                var board = game.Manager.field!;
                Assert.NotNull(new MoveSearch().Find(board));
                Assert.Empty(game.Manager.CombineManager.GetCombines(board));
                // GetSquare takes the column first: the drawn 5 is in column 2, row 0, and the 0
                // in column 0, row 2. Both must survive the search for a good filling.
                Assert.Equal((5, 0), (board.GetSquare(2, 0)!.Item!.color, board.GetSquare(0, 2)!.Item!.color));
            });
        }
    }

    /// <summary>Chance doesn't reach below the iron, and few colourings of so small a board have a move.</summary>
    [Fact]
    public void One_shuffle_finds_a_move_below_obstacles_too()
    {
        for (var seed = 1; seed <= 5; seed++)
        {
            // The six drawn pieces all differ in colour, so they can't make a match of three among
            // themselves.
            using var game = new TestLevel("moves 9\ncolours 6\nstars 1 2 3\ngoal Hearts 90\n\nboard\nlayer pieces\niii   ...\n...   012\n...   345\n", seed);
            Assert.True(game.Start().WaitForState(GameState.RegenLevel, 5), game.StateDescription);
            Assert.True(game.WaitForState(GameState.Playing, 5), game.StateDescription);
            Assert.NotNull(game.Do(() => new MoveSearch().Find(game.Manager.field!)));
        }
    }

    [Fact]
    public void A_level_that_is_left_during_the_banner_is_not_shuffled()
    {
        using var game = new TestLevel(BoardWithoutMoves.Replace("{0}", "")).Start();
        Assert.True(game.WaitForState(GameState.RegenLevel, 5), game.StateDescription);
        // This changes the state while the shuffle is pending. If the shuffle still ran to its
        // end, the state would return to Playing and the check below would fail.
        game.Do(() => game.Manager.GameStatus = GameState.Map);
        game.World.Run(3);
        Assert.Equal(GameState.Map, game.State);
        Assert.Empty(game.Errors);
    }
}
