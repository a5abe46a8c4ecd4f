using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Game.Tests.Specials;

public class SpecialPiecePredictionTests
{
    [Fact]
    public void The_pieces_that_one_swap_would_merge_into_a_special_piece_are_predicted()
    {
        using var game = SpecialPieceTestBoard.Open();
        Assert.False(game.RunInWorld(static () => BonusItemPrediction.IsItemPredicted(MULTICOLOR)));

        // Five pieces of one colour in a column, but the middle one is one cell to the right. A single swap completes the line.
        Item[] pieces = [.. new GridPos[] { (2, 2), (2, 3), (3, 4), (2, 5), (2, 6) }.Select(cell => game.SetPiece(cell.X, cell.Y, NONE, 0))];
        game.RunInWorld(() =>
        {
            Assert.True(BonusItemPrediction.IsItemPredicted(MULTICOLOR));
            Assert.True(pieces.ToHashSet().SetEquals(BonusItemPrediction.PridictCombines(game.Field, right: true, MULTICOLOR)));
            Assert.False(BonusItemPrediction.IsItemPredicted(PACKAGE));
            Assert.Empty(BonusItemPrediction.PridictCombines(game.Field, right: false, MULTICOLOR));
        });
    }
}
