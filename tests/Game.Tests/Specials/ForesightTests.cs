/*
 * Checks that BonusItemPrediction finds the colour bomb that a single swap would make, names its
 * five pieces and reports nothing for another kind or the other direction.
 */
using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Game.Tests.Specials;

public class ForesightTests
{
    [Fact]
    public void The_pieces_of_a_special_one_are_known_a_swap_ahead()
    {
        // The first answer must be no, which shows that the pieces set below cause the later yes.
        using var game = SpecialPieceBoard.Open();
        Assert.False(game.Do(static () => BonusItemPrediction.IsItemPredicted(MULTICOLOR)));

        // A column of five with its middle one step to the right.
        Item[] five = [.. new GridPos[] { (2, 2), (2, 3), (3, 4), (2, 5), (2, 6) }.Select(cell => game.SetPiece(cell.X, cell.Y, NONE, 0))];
        game.Do(() =>
        {
            Assert.True(BonusItemPrediction.IsItemPredicted(MULTICOLOR));
            // Compared as sets, because the order of the pieces does not matter.
            Assert.True(five.ToHashSet().SetEquals(BonusItemPrediction.PridictCombines(game.Field, right: true, MULTICOLOR)));
            Assert.False(BonusItemPrediction.IsItemPredicted(PACKAGE));
            Assert.Empty(BonusItemPrediction.PridictCombines(game.Field, right: false, MULTICOLOR));
        });
    }
}
