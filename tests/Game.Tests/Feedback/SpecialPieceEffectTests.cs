using Tarnvik.Game.Tests.Specials;

namespace Tarnvik.Game.Tests.Feedback;

public class SpecialPieceEffectTests
{
    [Fact]
    public void When_many_bears_land_together_the_later_landing_effects_are_weaker()
    {
        using var game = SpecialPieceTestBoard.Open();
        game.RunInWorld(static () => DestructionJuice.Settings = new());
        var accents = game.RunInWorld(() => JuiceAccentBoard.Ensure(game.Field)!);
        game.RunInWorld(() =>
        {
            var landingEffects = Enumerable.Range(0, 8).Select(_ => accents.FlyerImpact(default)).ToArray();
            Assert.Equal([(0.95f, 1), (0.95f, 1), (0.4f, 0.72f), (0.4f, 0.72f)], landingEffects[..4].Select(static effect => (effect.Tint.A, effect.Size)));
            Assert.Equal((6, 12), (accents.ActiveLandingCount, game.Field.GetItems().Count(piece => accents.Stripe(piece.Object, true))));
        });
        game.World.RunForSeconds(0.35f);
        Assert.Equal((0, 0), (accents.ActiveLandingCount, accents.ActiveStripeLineCount));
        Assert.Equal(1, game.RunInWorld(() => accents.FlyerImpact(default).Size));
    }

    [Theory]
    [InlineData(ItemsTypes.HORIZONTAL_STRIPED, true, 2, 0, 1)]
    [InlineData(ItemsTypes.MARMALADE, true, 0, 4, 1)]
    [InlineData(ItemsTypes.HORIZONTAL_STRIPED, false, 0, 0, 0)]
    [InlineData(ItemsTypes.MARMALADE, false, 0, 0, 0)]
    public void Two_combined_special_pieces_show_extra_effects_only_if_the_settings_allow_them(
        ItemsTypes pieceType, bool areExtraEffectsEnabled, int expectedLines, int expectedLandings, int expectedEchoes)
    {
        using var game = SpecialPieceTestBoard.Open();
        game.RunInWorld(() => DestructionJuice.Settings = new() { stripeAccents = areExtraEffectsEnabled, flyerAccents = areExtraEffectsEnabled });
        game.SetPiece(4, 4, pieceType, 0);
        game.SetPiece(5, 4, pieceType, 3);
        game.Swap(4, 4, Vector2.UnitX);
        var maxCounts = (Lines: 0, Arrivals: 0, Echoes: 0);
        for (var frame = 0; frame < 60; frame++)
        {
            game.World.RunFrame();
            var (accents, echo) = (game.Field.Get<JuiceAccentBoard>(), game.Field.Get<JuiceComboEcho>());
            maxCounts.Lines = Math.Max(maxCounts.Lines, accents?.ActiveStripeLineCount ?? 0);
            maxCounts.Arrivals = Math.Max(maxCounts.Arrivals, accents?.ActiveLandingCount ?? 0);
            maxCounts.Echoes = Math.Max(maxCounts.Echoes, echo?.ActiveCount ?? 0);
        }
        Assert.Equal((expectedLines, expectedLandings, expectedEchoes), maxCounts);
        Assert.Equal(0, game.Field.Get<JuiceComboEcho>()?.ActiveCount ?? 0);
    }
}
