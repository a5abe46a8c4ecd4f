using Tarnvik.Board;
using Tarnvik.Engine;
using Tarnvik.Feedback;
using Tarnvik.Game.Tests.Level;
using Tarnvik.Pieces;
using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Game.Tests.Specials;

/// <summary>
/// Special pieces on a board of nine by nine that isn't refilled and whose colours never come to lie together:
/// what is gone afterwards was destroyed by the special pieces alone.
/// </summary>
public class PairTests
{
    /// <summary>Colours 0 to 2 in even columns, 3 to 5 in odd ones.</summary>
    private static readonly string level = $"""
        moves 30
        colours 6
        stars 100000 200000 300000
        goal Hearts 999

        board
        cells      pieces
        {string.Join("\n", Enumerable.Range(0, 9).Select(row =>
            ".........  " + string.Concat(Enumerable.Range(0, 9).Select(col => Color(col, row)))))}
        """;

    private static int Color(int col, int row) => col % 2 * 3 + row % 3;

    private const int Partner = 0, Dragged = 3;

    /// <param name="variant">Which of the two sets of rules.</param>
    /// <param name="least">How many pieces go, the pair included.</param>
    /// <param name="most">The same number when chance decides nothing.</param>
    [Theory]
    [InlineData(true, MULTICOLOR, NONE, 17, 17)]
    [InlineData(false, MULTICOLOR, NONE, 17, 17)]
    [InlineData(true, MULTICOLOR, MULTICOLOR, 81, 81)]
    [InlineData(false, MULTICOLOR, MULTICOLOR, 81, 81)]
    [InlineData(true, HORIZONTAL_STRIPED, VERTICAL_STRIPED, 17, 17)]
    [InlineData(false, VERTICAL_STRIPED, VERTICAL_STRIPED, 17, 17)]
    [InlineData(true, VERTICAL_STRIPED, PACKAGE, 45, 45)]
    [InlineData(false, PACKAGE, HORIZONTAL_STRIPED, 45, 45)]
    [InlineData(true, PACKAGE, PACKAGE, 77, 77)]
    [InlineData(false, PACKAGE, PACKAGE, 12, 12)]
    [InlineData(true, MULTICOLOR, HORIZONTAL_STRIPED, 40, 81)]
    [InlineData(false, VERTICAL_STRIPED, MULTICOLOR, 40, 81)]
    [InlineData(true, MULTICOLOR, PACKAGE, 60, 81)]
    [InlineData(false, PACKAGE, MULTICOLOR, 40, 81)]
    [InlineData(true, MULTICOLOR, MARMALADE, 20, 81)]
    [InlineData(false, MARMALADE, MULTICOLOR, 20, 81)]
    [InlineData(true, MARMALADE, MARMALADE, 10, 16)]
    [InlineData(false, MARMALADE, MARMALADE, 6, 6)]
    [InlineData(true, MARMALADE, PACKAGE, 20, 60)]
    [InlineData(false, PACKAGE, MARMALADE, 12, 40)]
    [InlineData(true, HORIZONTAL_STRIPED, MARMALADE, 15, 40)]
    [InlineData(false, MARMALADE, VERTICAL_STRIPED, 15, 40)]
    public void A_pair_destroys_what_it_should_and_the_board_settles(bool variant, ItemsTypes dragged, ItemsTypes partner, int least, int most)
    {
        using var game = Open(variant);
        var before = game.Do(() =>
        {
            Place(game, 5, 4, dragged, Dragged);
            Place(game, 4, 4, partner, Partner);
            return Pieces(game);
        });
        game.Swap(5, 4, new(-1, 0));
        AssertSettles(game);
        Assert.InRange(game.Do(() => before.Count(static one => IsGone(one))), least, most);
    }

    [Theory]
    [InlineData(true, HORIZONTAL_STRIPED, 9, 9)]
    [InlineData(false, VERTICAL_STRIPED, 9, 9)]
    [InlineData(true, PACKAGE, 21, 21)]
    [InlineData(false, PACKAGE, 9, 9)]
    [InlineData(true, MULTICOLOR, 16, 16)]
    [InlineData(false, MULTICOLOR, 13, 16)]
    [InlineData(true, MARMALADE, 6, 7)]
    [InlineData(false, MARMALADE, 3, 3)]
    public void A_special_piece_that_is_hit_acts_alone(bool variant, ItemsTypes kind, int least, int most)
    {
        using var game = Open(variant);
        var before = game.Do(() =>
        {
            Place(game, 4, 4, kind, Partner);
            var pieces = Pieces(game);
            game.Manager.field!.GetSquare(4, 4)!.Item!.DestroyItem(showScore: true);
            return pieces;
        });
        AssertSettles(game);
        Assert.InRange(game.Do(() => before.Count(static one => IsGone(one))), least, most);
    }

    private static PlayedLevel Open(bool variant)
    {
        var game = new PlayedLevel(level);
        game.Do(() => PowerUpTrial.Settings = new PowerUpTrialSettings { enablePowerChanges = variant });
        game.Start();
        game.Do(() => Array.ForEach(game.Manager.field!.GetSquares(), static cell => cell.isEnterPoint = false));
        return game;
    }

    private static void Place(PlayedLevel game, int col, int row, ItemsTypes kind, int color)
    {
        var cell = game.Manager.field!.GetSquare(col, row)!;
        var old = cell.Item!;
        if (kind != NONE)
        {
            old.SetType(kind);
        }
        cell.Item!.color = color;
    }

    private static (Item Piece, int Generation)[] Pieces(PlayedLevel game) =>
        [.. game.Manager.field!.GetItems().Select(static piece => (piece, piece.Juice24Generation))];

    private static bool IsGone((Item Piece, int Generation) one) =>
        !one.Piece.Object.ActiveInHierarchy || one.Piece.Juice24Generation != one.Generation;

    /// <summary>Soon, without the help of any emergency repair, and with cells and pieces that agree.</summary>
    private static void AssertSettles(PlayedLevel game)
    {
        game.World.Run(0.5f);
        Assert.True(game.World.RunUntil(() => !game.Manager.HasPendingBoardWork67(), 8), "the board doesn't settle");
        game.Do(() =>
        {
            foreach (var cell in game.Manager.field!.GetSquares())
            {
                if (cell.Item is not { } piece) continue;
                Assert.Equal((cell, true, false), (piece.square, piece.IsActive, piece.IsBusy));
            }
        });
        Assert.DoesNotContain(game.World.Log.Lines, static line => line.Level != LogLevel.Info);
    }
}
