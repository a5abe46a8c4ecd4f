/*
 * Tests the short accents that mark landing flyers and stripes, and the echo of a combined pair.
 * The first test calls JuiceAccentBoard directly to reach its limits and then lets the accents
 * expire. The second swaps two special pieces and records the peak counts under different
 * settings.
 */
using Tarnvik.Game.Tests.Specials;

namespace Tarnvik.Game.Tests.Feedback;

public class AccentTests
{
    [Fact]
    public void Of_bears_that_land_together_the_later_ones_are_calmer_and_only_so_many_are_marked()
    {
        using var game = SpecialPieceBoard.Open();
        game.Do(static () => DestructionJuice.Settings = new());
        var accents = game.Do(() => JuiceAccentBoard.Ensure(game.Field)!);
        game.Do(() =>
        {
            // ToArray makes all eight landings happen here, at one moment; left lazy, they would
            // run only as the tones are read.
            var tones = Enumerable.Range(0, 8).Select(_ => accents.FlyerImpact(default)).ToArray();
            Assert.Equal([(0.95f, 1), (0.95f, 1), (0.4f, 0.72f), (0.4f, 0.72f)], tones[..4].Select(static tone => (tone.Tint.A, tone.Size)));
            // Of eight landings six stay active. Counting also does the work: Stripe is called for
            // every piece and accepts twelve.
            Assert.Equal((6, 12), (accents.ActiveLandings, game.Field.GetItems().Count(piece => accents.Stripe(piece.Object, true))));
        });
        game.World.Run(0.35f);
        Assert.Equal((0, 0), (accents.ActiveLandings, accents.ActiveLines));
        // After the pause a landing is again the first of its group and has full size.
        Assert.Equal(1, game.Do(() => accents.FlyerImpact(default).Size));
    }

    [Theory]
    [InlineData(ItemsTypes.HORIZONTAL_STRIPED, true, 2, 0, 1)]
    [InlineData(ItemsTypes.MARMALADE, true, 0, 4, 1)]
    [InlineData(ItemsTypes.HORIZONTAL_STRIPED, false, 0, 0, 0)]
    [InlineData(ItemsTypes.MARMALADE, false, 0, 0, 0)]
    public void A_pair_shows_what_the_settings_allow(ItemsTypes kind, bool on, int lines, int arrivals, int echoes)
    {
        using var game = SpecialPieceBoard.Open();
        game.Do(() => DestructionJuice.Settings = new() { stripeAccents = on, flyerAccents = on });
        game.SetPiece(4, 4, kind, 0);
        game.SetPiece(5, 4, kind, 3);
        game.Swap(4, 4, Vector2.UnitX);
        // Accents are gone within a fraction of a second, so the highest count over 60 frames is
        // kept instead of the last one.
        var most = (Lines: 0, Arrivals: 0, Echoes: 0);
        for (var frame = 0; frame < 60; frame++)
        {
            game.World.Step();
            // Either component may be missing, which counts as zero.
            var (accents, echo) = (game.Field.Get<JuiceAccentBoard>(), game.Field.Get<JuiceComboEcho>());
            most.Lines = Math.Max(most.Lines, accents?.ActiveLines ?? 0);
            most.Arrivals = Math.Max(most.Arrivals, accents?.ActiveLandings ?? 0);
            most.Echoes = Math.Max(most.Echoes, echo?.ActiveCount ?? 0);
        }
        Assert.Equal((lines, arrivals, echoes), most);
        Assert.Equal(0, game.Field.Get<JuiceComboEcho>()?.ActiveCount ?? 0);
    }
}
