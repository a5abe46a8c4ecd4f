using Tarnvik.Board;
using Tarnvik.Engine;
using Tarnvik.Feedback;
using Tarnvik.Game.Tests.Level;
using Tarnvik.Pieces;
using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Game.Tests.Specials;

/// <summary>
/// Special pieces on a board of nine by nine without any match: what is gone before the first piece falls
/// was destroyed by the special pieces alone.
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
    /// <param name="pieces">How many go, the pair included.</param>
    [Theory]
    [InlineData(true, MULTICOLOR, MULTICOLOR, 81)]
    [InlineData(true, HORIZONTAL_STRIPED, VERTICAL_STRIPED, 17)]
    [InlineData(false, VERTICAL_STRIPED, VERTICAL_STRIPED, 17)]
    [InlineData(true, VERTICAL_STRIPED, PACKAGE, 45)]
    [InlineData(false, PACKAGE, HORIZONTAL_STRIPED, 45)]
    [InlineData(true, PACKAGE, PACKAGE, 77)]
    [InlineData(false, PACKAGE, PACKAGE, 12)]
    [InlineData(true, MARMALADE, MARMALADE, 9)]
    [InlineData(false, MARMALADE, MARMALADE, 6)]
    public void A_pair_strikes_at_once_what_its_shape_covers(bool variant, ItemsTypes dragged, ItemsTypes partner, int pieces)
    {
        using var game = Open(variant);
        var before = PlacePair(game, dragged, partner);
        game.Swap(5, 4, new(-1, 0));
        WaitForFall(game);
        Assert.Equal(pieces, Gone(game, before));
        AssertSettles(game);
    }

    /// <summary>These act in waves or flights, while pieces already fall.</summary>
    /// <param name="least">The pair, the partner's colour where a colour bomb takes part, and what the new boosters reach at least.</param>
    [Theory]
    [InlineData(true, MULTICOLOR, NONE, 16)]
    [InlineData(false, NONE, MULTICOLOR, 14)]
    [InlineData(false, MULTICOLOR, MULTICOLOR, 81)]
    [InlineData(true, MULTICOLOR, HORIZONTAL_STRIPED, 45)]
    [InlineData(false, VERTICAL_STRIPED, MULTICOLOR, 45)]
    [InlineData(true, MULTICOLOR, PACKAGE, 60)]
    [InlineData(false, PACKAGE, MULTICOLOR, 45)]
    [InlineData(true, MULTICOLOR, MARMALADE, 30)]
    [InlineData(false, MARMALADE, MULTICOLOR, 30)]
    [InlineData(true, MARMALADE, PACKAGE, 20)]
    [InlineData(false, PACKAGE, MARMALADE, 12)]
    [InlineData(true, HORIZONTAL_STRIPED, MARMALADE, 15)]
    [InlineData(false, MARMALADE, VERTICAL_STRIPED, 15)]
    public void A_pair_reaches_over_the_board(bool variant, ItemsTypes dragged, ItemsTypes partner, int least)
    {
        using var game = Open(variant);
        var before = PlacePair(game, dragged, partner);
        game.Swap(5, 4, new(-1, 0));
        AssertSettles(game);
        Assert.InRange(Gone(game, before), least, 81);
        if (dragged != MULTICOLOR && partner != MULTICOLOR) return;
        var color = partner == MULTICOLOR ? Dragged : Partner;
        Assert.Equal(0, Gone(game, before, color) - before.Count(one => one.Color == color));
    }

    [Theory]
    [InlineData(true, HORIZONTAL_STRIPED, 9)]
    [InlineData(false, VERTICAL_STRIPED, 9)]
    [InlineData(true, PACKAGE, 21)]
    [InlineData(false, PACKAGE, 9)]
    [InlineData(true, MULTICOLOR, 16)]
    [InlineData(false, MULTICOLOR, 13)]
    [InlineData(true, MARMALADE, 7)]
    [InlineData(false, MARMALADE, 3)]
    public void A_special_piece_that_is_hit_acts_alone(bool variant, ItemsTypes kind, int least)
    {
        using var game = Open(variant);
        var before = game.Do(() =>
        {
            Place(game, 4, 4, kind, Partner);
            var pieces = Pieces(game);
            game.Manager.field!.GetSquare(4, 4)!.Item!.DestroyItem(showScore: true);
            return pieces;
        });
        if (kind is HORIZONTAL_STRIPED or VERTICAL_STRIPED or PACKAGE)
        {
            WaitForFall(game);
            Assert.Equal(least, Gone(game, before));
        }
        AssertSettles(game);
        Assert.InRange(Gone(game, before), least, 81);
    }

    private static PlayedLevel Open(bool variant)
    {
        var game = new PlayedLevel(level);
        game.Do(() => PowerUpTrial.Settings = new PowerUpTrialSettings { enablePowerChanges = variant });
        return game.Start();
    }

    private static void Place(PlayedLevel game, int col, int row, ItemsTypes kind, int color)
    {
        var cell = game.Manager.field!.GetSquare(col, row)!;
        if (kind != NONE) cell.Item!.SetType(kind);
        cell.Item!.color = color;
    }

    private static Before[] PlacePair(PlayedLevel game, ItemsTypes dragged, ItemsTypes partner) => game.Do(() =>
    {
        Place(game, 5, 4, dragged, Dragged);
        Place(game, 4, 4, partner, Partner);
        return Pieces(game);
    });

    private sealed record Before(Item Piece, int Generation, int Color);

    private static Before[] Pieces(PlayedLevel game) =>
        [.. game.Manager.field!.GetItems().Select(static piece => new Before(piece, piece.Juice24Generation, piece.color))];

    private static void WaitForFall(PlayedLevel game) =>
        Assert.True(game.World.RunUntil(() => game.Manager.field!.GetItems().Exists(static piece => piece.falling), 8), "nothing falls");

    /// <summary>How many have left their cells for good or are about to.</summary>
    private static int Gone(PlayedLevel game, Before[] before, int? color = null) => game.Do(() => before.Count(one =>
        (color == null || one.Color == color)
        && (!one.Piece.IsActive || one.Piece.destroying || one.Piece.Juice24Generation != one.Generation || one.Piece.square?.Item != one.Piece)));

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
