/*
 * Checks what happens when a board offers no possible move: the game shuffles it, or the level is
 * lost or won. Most tests start from LevelTextWithoutPossibleMoves and change it with Replace,
 * while others call NoMatches to force a shuffle on a board of their own. A shuffle shows itself
 * as a change of state from Playing to RegenLevel and back, so tests wait for these states in that
 * order. PossibleMoveSearch then tells whether the new arrangement can be played.
 */
namespace Tarnvik.Game.Tests.Level;

public class BoardShuffleTests
{
    /// <summary>A level in which no swap makes a match. The cherry in the middle can't be matched. "{0}" is replaced by a board option.</summary>
    private const string LevelTextWithoutPossibleMoves = """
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
    public void A_board_without_a_possible_move_is_shuffled()
    {
        using var game = new TestLevel(LevelTextWithoutPossibleMoves.Replace("{0}", "")).Start();
        var before = game.RunInWorld(DescribePieceTypes);
        Assert.True(game.WaitForState(GameState.RegenLevel, 5), game.StateDescription);
        Assert.True(game.RunInWorld(() => game.Manager.NoMoreMatches!.Active));
        Assert.True(game.WaitForState(GameState.Playing, 5), game.StateDescription);
        game.World.RunForSeconds(1);

        // The description holds positions and piece types but no colours. Equality therefore means
        // that a shuffle leaves each type in its cell, such as the cherry in the middle, while
        // colours are free to change.
        Assert.Equal(before, game.RunInWorld(DescribePieceTypes));
        Assert.NotNull(game.RunInWorld(() => new PossibleMoveSearch().Find(game.Manager.field!)));
        Assert.All(game.RunInWorld(() => game.Manager.field!.GetItems()), piece => Assert.Equal(PieceCatalog.PieceObjectScale, piece.Object.Scale.X, 0.001f));
        // The longer run shows that the game stays in Playing, without a second shuffle at its
        // end, without stuck cells and without logged errors.
        game.World.RunForSeconds(10);
        Assert.Equal((GameState.Playing, 0), (game.State, game.Manager.StuckCellCount));
        Assert.Empty(game.LoggedErrors);

        string DescribePieceTypes() => string.Join(' ', game.Manager.field!.GetItems().Select(piece => $"{piece.square!.GridPosition}{piece.currentType}"));
    }

    [Fact]
    public void After_a_shuffle_special_pieces_stay_animated_and_time_bombs_keep_their_warning()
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
        game.WaitUntilBoardSettles();
        // Single also checks that the layout yields exactly one time bomb. The reference is kept
        // across the shuffle, so the later colour check concerns this same bomb.
        var bomb = game.RunInWorld(() => game.Manager.field!.GetItems().OfType<itemTimeBomb>().Single());
        game.RunInWorld(() =>
        {
            // With the timer at 1 the bomb must show its warning, which the test recognises by the
            // red text. Calling NoMatches directly starts the shuffle even if this board still has
            // a move.
            bomb.timer = 1;
            game.Manager.NoMatches();
        });
        // RegenLevel has to be awaited first. A wait for Playing alone could succeed before the
        // shuffle has begun.
        Assert.True(game.WaitForState(GameState.RegenLevel, 1) && game.WaitForState(GameState.Playing, 5), game.StateDescription);
        game.World.RunForSeconds(0.1f);
        game.RunInWorld(() =>
        {
            Assert.Equal(new Color(1, 0, 0), bomb.Object.FindComponentInSelfOrDescendants<TextRenderer>()!.Color);
            Assert.All(game.Manager.field!.GetItems().FindAll(static piece => piece.currentType.IsBooster()),
                static piece => Assert.Equal(PieceAnimations.IdleAnimationName, piece.Get<Animator>()!.CurrentClipName));
        });
    }

    /// <summary>The goals are sorted by the number of pieces that they require. At the time of the shuffle, this order has changed.</summary>
    [Fact]
    public void The_goals_keep_their_places_when_the_board_is_shuffled()
    {
        using var game = new TestLevel(LevelTextWithoutPossibleMoves.Replace("{0}", "").Replace("Hearts 90", "Hearts 90\ngoal Gems 80")).Start();
        // At the start Gems with 80 stands before Hearts with 90. With Hearts lowered to 5, a new
        // sort during the shuffle would put Hearts first, so the expected order shows that the
        // icons keep their places.
        game.LevelData.TargetCounters.Single(static goal => goal.GetTargetName() == "Hearts").count = 5;
        Assert.True(game.WaitForState(GameState.RegenLevel, 5) && game.WaitForState(GameState.Playing, 5), game.StateDescription);
        Assert.Equal(["Gems", "Hearts"], game.RunInWorld(() => game.World.Scenes.FindObject("TopPanel")!.FindComponentInSelfOrDescendants<TargetGUIGroup>()!
            .list.Select(static icon => icon.subTargetContainer!.GetTargetName())));
    }

    [Fact]
    public void The_score_bar_does_not_drop_while_the_board_is_shuffled()
    {
        using var game = new TestLevel(LevelTextWithoutPossibleMoves.Replace("{0}", "")).Start();
        // The third star needs 3 points, so this score fills the bar to 1 before the shuffle
        // begins.
        game.RunInWorld(() => game.Manager.TryAddScore(3));
        var bar = game.RunInWorld(() => (ProgressBar)game.World.Scenes.FindObject("ProgressBar")!);
        Assert.True(game.WaitForState(GameState.RegenLevel, 5) && bar.Progress == 1, game.StateDescription);
        // RunUntil returns false when its condition isn't met in time, so the bar is watched for
        // all 3 seconds. The state check after it shows that the shuffle ended within that span.
        Assert.False(game.World.RunUntil(() => bar.Progress < 1, 3));
        Assert.Equal(GameState.Playing, game.State);
    }

    [Fact]
    public void The_board_is_not_shuffled_while_the_last_marshmallow_leaves_it()
    {
        var text = LevelTextWithoutPossibleMoves.Replace("{0}", "").Replace("Hearts 90", "Marshmallow");
        using var game = new TestLevel($"{text}\n\nlayers 0,0 EmptySquare Marshmallow").Start();
        game.RunInWorld(game.Manager.FindMatches);
        // Stops at the first state other than Playing. A shuffle would show up here as RegenLevel,
        // so PreWinAnimations proves that the win came first.
        Assert.True(game.World.RunUntil(() => game.State != GameState.Playing, 10));
        Assert.Equal(GameState.PreWinAnimations, game.State);
    }

    [Fact]
    public void The_level_is_lost_when_three_shuffles_in_a_row_bring_no_move()
    {
        using var game = new TestLevel("moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\nboard\ncells\n......\n......\n......\n......\n").Start();
        ShuffleBoard(times: 2);
        // Let pieces fall, as after a normal move. The game then counts the shuffles from 0 again.
        game.RunInWorld(game.Manager.FindMatches);
        game.WaitUntilBoardSettles();
        ShuffleBoard(times: 3);
        // Three shuffles have been used since the count went back to 0, so the fourth call must
        // lose the level at once, without any time being run.
        game.RunInWorld(game.Manager.NoMatches);
        Assert.Equal(GameState.GameOver, game.State);

        // Waits for Playing after each shuffle, so that the next call doesn't interrupt a running
        // one. No match search is started between the calls, which keeps the shuffles in a row.
        void ShuffleBoard(int times)
        {
            for (var i = 0; i < times; i++)
            {
                game.RunInWorld(game.Manager.NoMatches);
                Assert.Equal(GameState.RegenLevel, game.State);
                Assert.True(game.WaitForState(GameState.Playing, 5), game.StateDescription);
            }
        }
    }

    [Fact]
    public void A_level_whose_board_may_not_be_shuffled_is_lost_when_no_move_is_left()
    {
        // The option begins with a space because the placeholder directly follows the word
        // "board".
        using var game = new TestLevel(LevelTextWithoutPossibleMoves.Replace("{0}", " never-reshuffled")).Start();
        Assert.True(game.WaitForState(GameState.GameOver, 5), game.StateDescription);
        Assert.False(game.RunInWorld(() => game.Manager.NoMoreMatches!.Active));
        Assert.Equal("دیگر هیچ حرکتی ممکن نبود", game.RunInWorld(() => ((Label)game.World.Scenes.FindObject("MenuFailed")!.Find("reason")!).Text));
    }

    [Fact]
    public void A_level_without_moves_is_not_lost_while_the_player_has_a_booster()
    {
        using var game = new TestLevel(LevelTextWithoutPossibleMoves.Replace("{0}", " never-reshuffled")).Start();
        // The booster must be added before the game reacts to the stuck board. Without one, the
        // same level reaches GameOver within 5 seconds.
        game.RunInWorld(() => Boosters.Add(BoostType.Bomb, 1));
        game.World.RunForSeconds(10);
        Assert.True(game.Manager.IsBoardStuck);
        Assert.True(game.RunInWorld(() => game.World.Scenes.FindObject("BoostInfo")!.IsActiveInHierarchy));

        // The button selects the bomb, and the swap without a direction then only touches cell
        // (0,0). Using the bomb must end the stuck state within 3 seconds.
        game.RunInWorld(() => ((Button)game.World.Scenes.FindObject("Boost_Bomb")!).ClickIfUsable());
        game.Swap(0, 0, Vector2.Zero);
        Assert.True(game.World.RunUntil(() => !game.Manager.IsBoardStuck, 3));
    }

    [Fact]
    public void A_level_whose_goals_are_reached_is_won_when_no_move_is_left()
    {
        // The goal runs until the moves are out, so a count of 0 alone doesn't end the level. As
        // shuffling is forbidden too, the missing move has to end it, and the reached goal makes
        // it a win.
        using var game = new TestLevel(LevelTextWithoutPossibleMoves.Replace("{0}", " never-reshuffled").Replace("Hearts 90", "Hearts 90 until-moves-out"))
            .Start();
        game.LevelData.TargetCounters[0].count = 0;
        Assert.True(game.WaitForState(GameState.Win, 10), game.StateDescription);
    }

    /// <summary>
    /// The board is so small that about two thirds of all random arrangements have no possible move. So the game must try several arrangements.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData(" never-reshuffled")]
    public void The_random_pieces_of_a_new_level_always_allow_a_move(string boardOption)
    {
        // If only a third of the arrangements have a move, a game that tried just one would pass
        // all 12 seeds with a chance of about 1 in 530,000.
        for (var seed = 1; seed <= 12; seed++)
        {
            var text = $"moves 9\ncolours 6\nstars 1 2 3\ngoal Hearts 90\n\nboard{boardOption}\ncells pieces\n....  ..5.\n....  ....\n....  0...\n";
            using var game = new TestLevel(text, seed).Start();
            game.RunInWorld(() =>
            {
                var board = game.Manager.field!;
                Assert.NotNull(new PossibleMoveSearch().Find(board));
                // A new board needs a possible move but must not already contain a finished match.
                // The two pieces written in the layout, 5 at (2,0) and 0 at (0,2), must keep their
                // colours however many arrangements are tried.
                Assert.Empty(game.Manager.CombineManager.GetCombines(board));
                Assert.Equal((5, 0), (board.GetSquare(2, 0)!.Item!.color, board.GetSquare(0, 2)!.Item!.color));
            });
        }
    }

    /// <summary>
    /// A shuffle first recolours only the pieces that aren't below iron blocks ("i"). If no move is possible after that, the shuffle must recolour all pieces.
    /// </summary>
    [Fact]
    public void One_shuffle_creates_a_move_even_below_obstacles()
    {
        for (var seed = 1; seed <= 5; seed++)
        {
            // The two open rows hold each of the six colours once, so they can't form a match by
            // themselves and the level asks for a shuffle.
            using var game = new TestLevel("moves 9\ncolours 6\nstars 1 2 3\ngoal Hearts 90\n\nboard\nlayer pieces\niii   ...\n...   012\n...   345\n", seed);
            Assert.True(game.Start().WaitForState(GameState.RegenLevel, 5), game.StateDescription);
            Assert.True(game.WaitForState(GameState.Playing, 5), game.StateDescription);
            // The search runs at the first return to Playing, so a move that only a second shuffle
            // would bring isn't enough.
            Assert.NotNull(game.RunInWorld(() => new PossibleMoveSearch().Find(game.Manager.field!)));
        }
    }

    [Fact]
    public void Leaving_the_level_during_the_shuffle_banner_cancels_the_shuffle()
    {
        using var game = new TestLevel(LevelTextWithoutPossibleMoves.Replace("{0}", "")).Start();
        Assert.True(game.WaitForState(GameState.RegenLevel, 5), game.StateDescription);
        // The state changes while the banner is shown. A shuffle that ran on would end by setting
        // Playing, so the state must still be Map 3 seconds later.
        game.RunInWorld(() => game.Manager.GameStatus = GameState.Map);
        game.World.RunForSeconds(3);
        Assert.Equal(GameState.Map, game.State);
        Assert.Empty(game.LoggedErrors);
    }
}
