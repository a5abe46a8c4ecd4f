/*
 * Compares games with and without reuse of piece objects, and checks two cases in which an object
 * is reused at an awkward moment. The comparison plays the same seeded swipes twice on a level and
 * describes all cells after each swipe, so a difference between the two texts points to reuse. The
 * other tests recycle a piece by hand, with DestroyBehaviour and then GenItem on its cell, and
 * assert that the same object came back before they check the effect.
 */
using Tarnvik.Game.Tests.Level;
using Tarnvik.Game.Tests.Specials;

namespace Tarnvik.Game.Tests.Pieces;

/// <summary>New pieces reuse the objects of destroyed ones, to which other code may still refer. These tests check that this doesn't affect the game.</summary>
public class RecycledPieceTests
{
    private const int SwipeCount = 200;

    private static readonly Vector2[] swipeDirections = [Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY];

    /// <summary>
    /// No expected boards are stored. A change to the game's rules therefore doesn't break this
    /// test as long as it affects both runs alike.
    /// </summary>
    [Theory]
    [InlineData(19)]
    [InlineData(25)]
    [InlineData(97)]
    [InlineData(401)]
    public void Recycled_pieces_behave_like_newly_created_ones(int levelNumber) =>
        Assert.Equal(PlayRandomSwipesAndDescribeBoards(levelNumber, isRecyclingDisabled: true),
            PlayRandomSwipesAndDescribeBoards(levelNumber, isRecyclingDisabled: false));

    private static string PlayRandomSwipesAndDescribeBoards(int levelNumber, bool isRecyclingDisabled)
    {
        using var game = new TestLevel(Assets.Open(AssetLoadingMode.NoImages).FindText($"Levels/Level_{levelNumber}")!, levelNumber);
        // Set this before the start, so that it already applies to the pieces of the first board.
        game.RunInWorld(() => ObjectPooler.Instance.IsPieceReuseDisabled = isRecyclingDisabled);
        game.Start();
        // Both runs use the same seed, but the choices also depend on the board. After a first
        // difference the later swipes may differ too, so look at the first line that doesn't
        // match.
        var random = new RandomStream((ulong)levelNumber);
        var search = new PossibleMoveSearch();
        var boardHistory = "";
        for (var swipe = 0; swipe < SwipeCount; swipe++)
        {
            // Renew the moves and goals, so that the level never ends.
            game.LevelData.limit = 20;
            foreach (var goal in game.LevelData.TargetCounters) goal.count = Math.Max(goal.count, 30);
            // Three of four swipes are possible moves. Swipes 0, 4, 8 and so on, and those for
            // which no move is found, take a random cell and direction, and so may match nothing.
            if (swipe % 4 > 0 && game.RunInWorld(() => search.FindAllMoves(game.Manager.field!)) is { Count: > 0 } moves)
                game.RunInWorld(() => AI.Drag(random.PickItem(moves)));
            else
            {
                var cell = random.PickItem(game.Manager.field!.squaresArray);
                game.Swap(cell.col, cell.row, random.PickItem(swipeDirections));
            }
            // Wait for a random short time, so that some swipes come just after pieces have landed. These swipes are the most likely to reveal errors.
            game.World.RunForSeconds(random.NextInRange(0.02f, 0.3f));
            // The result is ignored on purpose: after one second the board is described even if it
            // is still busy, and DescribeCell marks the busy pieces.
            game.World.RunUntil(() => !game.Manager.HasPendingBoardWork67(), 1);
            boardHistory += $"{swipe}: {game.RunInWorld(() => string.Concat(game.Manager.field!.squaresArray.Select(DescribeCell)))}\n";
        }
        return boardHistory;
    }

    /// <summary>
    /// An ordinary piece of colour 3 at rest gives "N3 ", and "N3~" while it is busy. Pieces that
    /// can't be combined show 0 in place of their colour.
    /// </summary>
    private static string DescribeCell(Square cell) => cell.Item is not { } piece ? "."
        : $"{piece.currentType.ToString()[0]}{(piece.Combinable ? piece.color : 0)}{(piece.IsBusy ? '~' : ' ')}";

    [Fact]
    public void A_colour_bomb_clears_the_colour_of_the_piece_that_hit_it_even_if_that_piece_is_recycled()
    {
        using var game = SpecialPieceTestBoard.Open();
        var bomb = game.SetPiece(5, 4, ItemsTypes.MULTICOLOR, 0);
        var stripedPiece = game.SetPiece(1, 1, ItemsTypes.HORIZONTAL_STRIPED, 2);
        var piecesToClear = game.RunInWorld(() =>
        {
            // Handles are used because a reference to the object could later mean a new piece.
            // ToArray collects them now, before anything is destroyed. The striped piece is left
            // out because it is recycled below.
            var sameColorPieces = game.Field.GetItemsByColor(2).Where(piece => piece != stripedPiece).Select(static piece => piece.CurrentHandle).ToArray();
            bomb.DestroyItem(destroyer: stripedPiece);
            stripedPiece.DestroyBehaviour();
            // The object returns with colour 4 before any time has passed. If the bomb read the
            // colour from the object later, it would clear colour 4 instead of 2.
            Assert.Same(stripedPiece, game.Field.GetSquare(1, 1)!.GenItem(falling: false, ItemsTypes.HORIZONTAL_STRIPED, color: 4));
            return sameColorPieces;
        });
        game.World.RunForSeconds(0.5f);
        Assert.All(piecesToClear, static piece => Assert.False(piece.IsStillValid));
    }

    [Fact]
    public void A_piece_recycled_during_a_shuffle_has_its_normal_size()
    {
        using var game = new TestLevel(SpecialPieceTestBoard.LevelFileText).Start();
        // The level must enter the shuffle and then return to play, in this order, within 5
        // seconds each.
        Assert.True(game.WaitForState(GameState.RegenLevel, 5) && game.WaitForState(GameState.Playing, 5), game.StateDescription);
        var piece = game.RunInWorld(() =>
        {
            var cell = game.Manager.field!.GetSquare(4, 4)!;
            var shuffledPiece = cell.Item!;
            shuffledPiece.DestroyBehaviour();
            Assert.Same(shuffledPiece, cell.GenItem(falling: false));
            return shuffledPiece;
        });
        // One frame gives anything left over from the shuffle the chance to change the new piece's
        // size.
        game.World.RunFrame();
        Assert.Equal(PieceCatalog.PieceObjectScale, piece.Object.Scale.X, 0.001f);
    }
}
