/*
 * Plays long runs of moves on 8 by 8 boards with different layouts and checks the board after each
 * swap. NextMove lists the swaps that would do something and picks one, PlayedBoard carries it
 * out, and Check then compares cells and pieces. When no swap is left, the board is recoloured and
 * the loop goes on. Reads and changes of the board go through Inside, and the check relies on Swap
 * having let the board come to rest.
 */
using System.Diagnostics;
using Tarnvik.Board;
using Tarnvik.Common;
using Tarnvik.Pieces;

namespace Tarnvik.Game.Tests.Pieces;

/// <summary>Many moves in a row: after each the board must come to rest in good order.</summary>
public class LongPlayTests
{
    /// <summary>
    /// The environment variable MOVES sets the length of a run, and 60 applies when it is missing.
    /// Text that is not a whole number makes the parse throw, and the tests of this class then fail
    /// before they start.
    /// </summary>
    private static readonly int Moves = int.Parse(Environment.GetEnvironmentVariable("MOVES") ?? "60");
    private const string Open = "......../......../......../......../......../......../......../........";

    [Theory]
    [InlineData("open", Open, null, null)]
    [InlineData("holes", "##....##/#......#/...##.../...##.../#......#/##....##", null, null)]
    [InlineData("gravities", Open, "vvvvvvvv/vvvvvvvv/vvvv<<<</>>>>vvvv/vvvvvvvv/^^^^^^^^/^^^^^^^^/^^^^^^^^", null)]
    [InlineData("teleports", Open, "....a.../......../......../......b./......../......../......../B.A.....", null)]
    [InlineData("cages and blocks", Open, null, "......../.w....w./...bb.../..BccB../...bb.../.W....W./ssssssss/jjjjjjjj")]
    public void A_board_stays_in_order(string name, string pieces, string? flow, string? layer)
    {
        var watch = Stopwatch.StartNew();
        // The limit of 100,000 keeps a run from ending for want of moves. The five colours match
        // the number given to Recolour below.
        using var board = new PlayedBoard(pieces, flow, layer, refill: true, change: static level => (level.limit, level.colorLimit) = (100_000, 5));
        var moves = 0;
        for (; moves < Moves; moves++)
        {
            if (NextMove(board) is not { } move)
            {
                // Recolouring uses up one pass of the loop, so a run of 60 may hold fewer than 60
                // swaps. Inside wants a result, hence the 0.
                board.Inside(() => { MatchFree.Recolour(board.Field, 5); return 0; });
                continue;
            }
            board.Swap(move.From.X, move.From.Y, move.To.X, move.To.Y);
            Check(board, moves);
            Assert.Equal(board.Manager.moveID, board.Turns);
            Assert.Empty(board.Restless);
            Assert.True(board.Manager.Repairs == 0, $"after move {moves} the board had to be repaired:\n{board}" + board.Trace(""));
        }
        TestContext.Current.TestOutputHelper?.WriteLine($"{name}: {moves} moves, {board.Inside(() => board.World.Clock.Time):0} s played in {watch.Elapsed.TotalSeconds:0.00} s");
        Assert.Empty(board.Errors);
    }

    /// <summary>
    /// Returns null when no swap would do anything. Otherwise the choice is left to the rules of
    /// the world.
    /// </summary>
    private static (GridPos From, GridPos To)? NextMove(PlayedBoard board) => board.Inside<(GridPos, GridPos)?>(() =>
    {
        var grid = CombineManager.Read(board.Field);
        var moves = new List<(GridPos, GridPos)>();
        for (var y = 0; y < grid.Rows; y++)
        {
            for (var x = 0; x < grid.Cols; x++)
            {
                // Looking only right and down meets each pair of neighbours once. On a full 8 by 8
                // board that makes 56 pairs across and 56 down, 112 in all.
                foreach (GridPos step in (GridPos[])[(1, 0), (0, 1)])
                {
                    GridPos from = (x, y), to = from + step;
                    if (board.Field.GetSquare(from.X, from.Y)?.Item is not { } a || board.Field.GetSquare(to.X, to.Y)?.Item is not { } b) continue;
                    // A swap counts if it makes a match, joins two boosters, or joins a
                    // multicolour piece with a combinable one. As && binds before ||, these are
                    // three separate ways.
                    if (grid.MatchesOfSwap(from, to).Count > 0 || a.currentType.IsBooster() && b.currentType.IsBooster()
                        || a.currentType == ItemsTypes.MULTICOLOR && b.Combinable || b.currentType == ItemsTypes.MULTICOLOR && a.Combinable) moves.Add((from, to));
                }
            }
        }
        return moves.Count == 0 ? null : board.World.Rules.Pick(moves);
    });

    private static void Check(PlayedBoard board, int move) => board.Inside(() =>
    {
        foreach (var cell in board.Field.squaresArray)
        {
            if (cell.IsNone() || !cell.CanGoInto()) continue;
            if (cell.Item == null)
            {
                // Only below a block may a cell stay free.
                var comes = cell.isEnterPoint || cell.GetPreviousSquare() is { Item: not null } before && before.CanGoOut();
                // A cell may not be empty if new pieces enter there, or if the cell before it in
                // the stream holds a piece that can leave. Either would have filled it before the
                // board came to rest.
                Assert.False(comes, $"after move {move} the cell {cell.Place} is empty:\n{board}\n{board.Errors}");
                continue;
            }
            // The link must hold both ways: the cell names the piece, and the piece names the
            // cell.
            Assert.True(cell.Item.square == cell && cell.Item.IsActive && !cell.Item.IsBusy, $"after move {move} {cell.Item.Object.Name} at {cell.Place} is in disorder:\n{board}");
        }
        // The loop over the cells cannot see a piece that no cell holds, so the active pieces of
        // the scene are checked from their own side.
        foreach (var piece in board.World.Scenes.All<Item>())
        {
            if (piece.IsActive && piece.square?.Item != piece) Assert.Fail($"after move {move} {piece.Object.Name} has no cell: near {piece.Object.WorldPosition}, {piece.square?.Place}, {piece.destroying} {piece.falling} {piece.needFall} {piece.fallingID} {piece.nextType} {piece.dontDestroyForThisCombine} {piece.explodedItem?.Object.Name}\n{board}\n{board.Errors}" + board.Trace(piece.square!.Place.ToString()));
        }
        // A match still lying here would mean that the cascade stopped too early.
        Assert.Empty(CombineManager.Read(board.Field).Matches());
        return 0;
    });
}
