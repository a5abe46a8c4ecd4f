/*
 * Plays up to 60 moves on differently shaped boards, with three seeds for each shape, and prints
 * how each run went. After a move the board has to settle; Check then looks for cells in a wrong
 * state, while Busy describes a board that didn't settle. The first problem found ends the run for
 * that seed and goes into the printed line.
 */
using Tarnvik.Board;
using Tarnvik.Engine;
using Tarnvik.Pieces;

namespace Tarnvik.Game.Tests.Cells;
public class Try
{
    [Theory]
    [InlineData("plain", ".......\n.......\n.......\n.......\n.......\n.......\n")]
    [InlineData("holes", "#.....#\n...#...\n.......\n..###..\n.......\n#.....#\n")]
    [InlineData("teleport", ".......\n.......\n..A.B..\n#######\n..a.b..\n.......\n.......\n")]
    [InlineData("turn", ">>>>v\n>>>>v\n^...v\n^<<<<\n^<<<<\n")]
    public void Plays(string name, string rows)
    {
        for (var seed = 1; seed < 4; seed++)
        {
        using var game = new PlayedBoard($"moves 3000\ncolours 5\nstars 1 2 3\nboard\ncells\n{rows}", seed);
        var t = System.Diagnostics.Stopwatch.StartNew();
        string? bad = null;
        var moves = 0;
        for (; moves < 60 && bad == null; moves++)
        {
            // Taken before the move, so that a problem can be printed with the board that led to
            // it.
            var before = game.Colours;
            // With no move left the pieces are recoloured with the same five colours as the level,
            // and the attempt still counts towards the 60.
            if (!game.Move()) { using var _ = game.World.Enter(); MatchFree.Recolour(game.Field, 5); game.World.Run(1); continue; }
            game.World.Step();
            if (!game.Settle(20)) bad = "hangs " + Busy(game);
            else bad = Check(game);
            if (bad != null) Console.WriteLine(before);
        }
        // The counter also goes up after a failing move, so a problem in the very first one prints
        // 1.
        Console.WriteLine($"{name} {seed} {moves} {game.World.Clock.Time:0} s in {t.ElapsedMilliseconds} ms, repairs {game.Manager.Repairs} {bad} {game.Colours}");
        foreach (var e in game.World.Log.Lines.Distinct().Take(20)) Console.WriteLine(e);
        }
    }
    static string Busy(PlayedBoard g) { using var _ = g.World.Enter(); var m = g.Manager; return $"swaps {m.activeSwaps67} pass {m.findMatchesStarted} again {m.checkMatchesAgain} stop {m.StopFall} drag {m.DragBlocked} fly {m.animateItems.Count} check {m.checkTarget} wait {m.waitForIngredients} queue {DestroyingPipeline.THIS.HasPendingFor67(g.Field)} "
        + string.Join(" ", g.Field.GetItems().Where(p => p.IsBusy).Select(p => $"{p.square?.Place}{p.currentType} d{p.destroying} f{p.falling} n{p.needFall} x{p.destroyNext} {p.fallingID}")); }
    /// <summary>
    /// Returns the first problem in board order, or null. An empty cell is wrong only if a piece
    /// could enter it, and a piece must point back to the cell that holds it.
    /// </summary>
    static string? Check(PlayedBoard g)
    {
        using var _ = g.World.Enter();
        foreach (var c in g.Field.squaresArray)
        {
            if (c.IsNone()) continue;
            if (c.Item == null) { if (c.CanGoInto()) return $"empty {c.Place}"; continue; }
            if (c.Item.square != c) return $"square {c.Place}";
            if (!c.Item.IsActive) return $"inactive {c.Place}";
            if (c.Item.IsBusy) return $"busy {c.Place}";
        }
        return null;
    }
}
