/*
 * Exercises the effect layer that draws fragments, waves and sweeps over a board, through its
 * static requests and the counters of what is active. A request's answer tells the caller whether
 * the layer took care of the effect, which isn't the same as something new being shown. Requests
 * meant to fall in one frame share a single Do call, and the world runs in between where time has
 * to pass. The later tests cover pausing, logging, failure and memory use.
 */
using SkiaSharp;
using Tarnvik.Game.Tests.Specials;

namespace Tarnvik.Game.Tests.Feedback;

/// <summary>Fragments, waves and sweeps over a board: what fits, what ends them, and what happens when they fail.</summary>
public class OverlayTests
{
    private static JuiceImpact24 EffectLayerOf(SpecialPieceBoard game) => game.Field.Object.GetOrAdd<JuiceImpact24>();

    /// <summary>
    /// Five positions to a row, 1.2 apart: index 7 gives (2.4, 1.2). The places must differ,
    /// because requests for one spot in the same frame are merged and the limits would never be
    /// reached.
    /// </summary>
    private static Vector2 EffectPosition(int i) => new(i % 5 * 1.2f, i / 5 * 1.2f);

    [Fact]
    public void What_does_not_fit_is_left_out_and_still_counts_as_shown()
    {
        using var game = SpecialPieceBoard.Open();
        game.Do(() =>
        {
            var layer = EffectLayerOf(game);
            Assert.All(Enumerable.Range(0, 20), i => Assert.True(JuiceImpact24.Pulse(game.Field, EffectPosition(i), JuiceImpactKind.Bomb, 2, false)));
            Assert.All(Enumerable.Range(0, 20), i => Assert.True(JuiceImpact24.Stripe(game.Field, EffectPosition(i), true)));
            // Of 20 requests each, 6 waves and 12 sweeps are active, yet each request was answered
            // with true. The caller therefore doesn't add a plain effect for those left out.
            Assert.Equal((6, 12), (layer.ActiveWaves, layer.ActiveSweeps));

            // Every piece of the board bursts: those beyond the frame's budget are left to the plain effect.
            var pieces = game.Field.GetItems();
            Assert.Equal(48, pieces.Count(static piece => JuiceImpact24.Candy(piece)));
            var flying = layer.ActiveFragments;
            // 48 pieces with 5 fragments each make 240.
            Assert.Equal(240, flying);
            // A piece that has already burst is answered with true again but adds no fragments.
            Assert.True(JuiceImpact24.Candy(pieces[0]));
            Assert.Equal(flying, layer.ActiveFragments);
        });
        game.World.Run(1);
        // After a second all three counters are back at 0, so the effects give their places back
        // by themselves.
        Assert.Equal((0, 0, 0), (EffectLayerOf(game).ActiveFragments, EffectLayerOf(game).ActiveWaves, EffectLayerOf(game).ActiveSweeps));
    }

    [Fact]
    public void The_largest_blast_breaks_every_piece_and_those_beside_it_into_the_most_parts()
    {
        using var game = SpecialPieceBoard.Open();
        // The swapped pair itself is excluded from the loop below by its type; only ordinary
        // pieces are counted.
        foreach (var col in (int[])[4, 5]) game.SetPiece(col, 4, ItemsTypes.PACKAGE, 0);
        game.Do(() =>
        {
            var (layer, centre) = (EffectLayerOf(game), game.Field.GetSquare(4, 4)!);
            JuiceImpact24.Pulse(game.Field, centre.Object.WorldPosition, JuiceImpactKind.Bomb, 4, true);
            foreach (var piece in PowerUpTrial.Area(centre, 4).Select(static cell => cell.Item!).Where(static piece => piece.currentType == ItemsTypes.NONE))
            {
                // The count before each piece is taken anew, so the difference belongs to this
                // piece alone.
                var before = layer.ActiveFragments;
                Assert.True(JuiceImpact24.Candy(piece));
                // Beside includes the diagonals: a cell one column and one row away gets 5
                // fragments, one two columns away gets 3.
                var beside = Math.Abs(piece.square!.col - centre.col) <= 1 && Math.Abs(piece.square.row - centre.row) <= 1;
                // The grid position stands on both sides only so that a failure names the cell.
                Assert.Equal((piece.square.GridPosition, beside ? 5 : 3), (piece.square.GridPosition, layer.ActiveFragments - before));
            }
        });
    }

    [Fact]
    public void Requests_of_one_frame_for_one_spot_are_one()
    {
        using var game = SpecialPieceBoard.Open();
        game.Do(() =>
        {
            var place = game.Field.GetSquare(4, 4)!.Object.WorldPosition;
            JuiceImpact24.Pulse(game.Field, place, JuiceImpactKind.Stripe, 1, true);
            JuiceImpact24.PressureBlast(game.Field, place, 2, true);
            foreach (var horizontal in (bool[])[true, true, false]) JuiceImpact24.Stripe(game.Field, place, horizontal);
            // Pulse and PressureBlast at the same place share one wave, although they are
            // different calls. The second horizontal stripe is dropped, while the vertical one
            // counts, which makes two sweeps.
            Assert.Equal((1, 2), (EffectLayerOf(game).ActiveWaves, EffectLayerOf(game).ActiveSweeps));
            // One colour bomb, or one striped piece, has no wave of its own.
            Assert.False(JuiceImpact24.Pulse(game.Field, place, JuiceImpactKind.Rainbow, 1, false));
            Assert.False(JuiceImpact24.Pulse(game.Field, place, JuiceImpactKind.Stripe, 1, false));
        });
    }

    [Fact]
    public void Two_colour_bombs_stand_out_of_the_dark_until_they_go_off()
    {
        using var game = SpecialPieceBoard.Open();
        var (a, b) = (game.SetPiece(4, 4, ItemsTypes.MULTICOLOR, 0), game.SetPiece(5, 4, ItemsTypes.MULTICOLOR, 0));
        game.Do(() => JuiceImpact24.FocusPair(game.Field, 0.3f));
        // Halfway through the requested 0.3 seconds the focus is still up, with an opacity of 0.68
        // to two decimals.
        game.World.Run(0.15f);
        Assert.Equal(0.68f, game.Do(() => EffectLayerOf(game).FocusOpacity), 2);

        game.Do(() =>
        {
            Assert.True(JuiceImpact24.Double(game.Field, a, b));
            // While the double effect is active, the partner piece's own effect is suppressed.
            Assert.True(JuiceImpact24.DoubleActive(game.Field) && JuiceImpact24.SuppressSource(b));
            Assert.True(JuiceImpact24.Pulse(game.Field, default, JuiceImpactKind.Bomb, 2, false));
            // The double effect and the accepted Pulse together leave a single wave, so the Pulse
            // mustn't be read as a second one.
            Assert.Equal(1, EffectLayerOf(game).ActiveWaves);
        });
        // Once 0.9 seconds have passed, both the darkness and the active state must have ended
        // without any call to end them.
        game.World.Run(0.9f);
        game.Do(() => Assert.Equal((0, false), (EffectLayerOf(game).FocusOpacity, JuiceImpact24.DoubleActive(game.Field))));
    }

    [Fact]
    public void Frozen_time_keeps_the_picture_and_a_pause_clears_it()
    {
        using var game = SpecialPieceBoard.Open();
        game.Do(() =>
        {
            JuiceImpact24.Pulse(game.Field, default, JuiceImpactKind.Bomb, 2, false);
            // With a time factor of 0 the world still steps but effect time stands still, so the
            // wave outlives five seconds of running.
            World.Current.Clock.SetTimeFactor("test", 0);
        });
        game.World.Run(5);
        Assert.Equal(1, EffectLayerOf(game).ActiveWaves);
        game.World.Pause(true);
        Assert.Equal(0, EffectLayerOf(game).ActiveWaves);
        // While paused the layer also refuses new requests, which tells the caller that nothing
        // was shown.
        game.Do(() => Assert.False(JuiceImpact24.Pulse(game.Field, default, JuiceImpactKind.Bomb, 2, false)));
    }

    [Fact]
    public void The_log_tells_of_the_first_effects_only()
    {
        using var game = SpecialPieceBoard.Open();
        for (var i = 0; i < 30; i++)
        {
            game.Do(() =>
            {
                // The index walks along the rows of nine squares, so each round uses a new one: 29
                // gives column 2, row 3. The pause after each round keeps the requests in separate
                // frames.
                game.Manager.StripedShow(game.Field.GetSquare(i % 9, i / 9)!.Object, horizontal: true);
                JuiceImpact24.FocusPair(game.Field, 0.3f);
            });
            game.World.Run(0.05f);
        }
        int Lines(string start) => game.World.Log.Lines.Count(line => line.Text.StartsWith(start, StringComparison.Ordinal));
        // Thirty rounds exceed both limits: route lines stop at 24 and mesh lines at 12. Matching
        // only the start of a line leaves room for details that differ.
        Assert.Equal((24, 12), (Lines("Juice33 stripe route"), Lines("Juice33 stripe mesh")));
        Assert.Equal((12, 12), (Lines("Juice35 focus requested"), Lines("Juice36 focus geometry")));
    }

    [Fact]
    public void A_layer_that_fails_leaves_the_plain_effects()
    {
        using var game = SpecialPieceBoard.Open();
        game.Do(() =>
        {
            var cells = game.Field.squaresArray;
            // Taking the squares away makes the request fail inside the layer. It has to answer
            // false instead of throwing, and once they are back the next request works, so a
            // single failure isn't final.
            game.Field.squaresArray = null!;
            Assert.False(JuiceImpact24.Stripe(game.Field, default, true));
            game.Field.squaresArray = cells;
            Assert.True(JuiceImpact24.Stripe(game.Field, default, true));

            // Fail is final, by contrast: running sweeps are cleared and later requests are
            // refused, even though the board is intact.
            EffectLayerOf(game).Fail(new InvalidOperationException("no picture"));
            Assert.Equal(0, EffectLayerOf(game).ActiveSweeps);
            Assert.False(JuiceImpact24.Stripe(game.Field, default, true));
        });
        Assert.Contains(game.World.Log.Lines, static line => line.Text == "Juice24 textures fell back: no picture");
    }

    [Fact]
    public void Playing_makes_no_garbage()
    {
        using var picture = SKSurface.Create(new SKImageInfo(360, 640, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var game = SpecialPieceBoard.Open(assets: Assets.Open(AssetMode.Pictures1x)).WithPossibleMove();
        game.Do(() =>
        {
            World.Current.Stage.SetTarget(picture, null, new Vector2(720, 1280));
            DestructionJuice.Settings = new();
        });
        game.World.Run(1);
        // The resting board sets the measure, after a second in which start-up work can finish.
        var rest = AllocatedBytesPerFrame(game.World);
        // A collection that other tests cause may be counted here: not in each round.
        var least = long.MaxValue;
        for (var round = 0; round < 4; round++)
        {
            game.Do(() =>
            {
                foreach (var piece in game.Field.GetItems())
                {
                    // A new generation lets the same pieces burst again in every round; otherwise
                    // the later rounds would measure hardly anything.
                    piece.Juice24Generation++;
                    JuiceImpact24.Candy(piece);
                }
                JuiceImpact24.Pulse(game.Field, default, JuiceImpactKind.Bomb, 2, true);
                JuiceImpact24.Stripe(game.Field, default, true);
                JuiceImpact24.FocusPair(game.Field, 0.3f);
                var (accents, first) = (JuiceAccentBoard.Ensure(game.Field)!, game.Field.GetItems()[0]);
                accents.Stripe(first.Object, horizontal: true);
                accents.FlyerImpact(default);
                JuiceComboEcho.Play(first, null, default, 0.1f);
            });
            // Measured right after the requests, while the effects are running. The second that
            // follows lets them end before the next round.
            least = Math.Min(least, AllocatedBytesPerFrame(game.World));
            game.World.Run(1);
        }
        // Over the 15 measured steps the effects may add at most 64 bytes to what the resting
        // board allocates.
        Assert.InRange(least, 0, rest + 64);
    }

    /// <summary>
    /// The result is the sum over 15 steps, and both callers use it the same way, so the values can
    /// be compared. Only allocations of the calling thread are counted, which requires the world to
    /// be stepped on this thread.
    /// </summary>
    private static long AllocatedBytesPerFrame(World world)
    {
        // The board looks at its pieces once because their generations changed.
        world.Step();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 15; i++) world.Step();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
