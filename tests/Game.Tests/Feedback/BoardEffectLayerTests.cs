/*
 * Tests the layer that JuiceImpact24 draws over a board. Its static methods request an effect for
 * a field and return whether the request was accepted, while the layer component on the field's
 * object holds the counts of active effects. Requests are made inside RunInWorld, where no time
 * passes between them, so limits and merging can be checked before RunForSeconds lets the effects
 * run out. Further tests cover frozen time, pausing, failure, logging and memory use.
 */
using SkiaSharp;
using Tarnvik.Game.Tests.Specials;

namespace Tarnvik.Game.Tests.Feedback;

/// <summary>Tests the effects that are drawn over a board when pieces are destroyed: fragments, shock waves and moving light.</summary>
public class BoardEffectLayerTests
{
    /// <summary>
    /// Adds the layer if no effect has created it yet, so a test may ask for it before or after the
    /// first request.
    /// </summary>
    private static JuiceImpact24 GetEffectLayer(SpecialPieceTestBoard game) => game.Field.Object.GetOrAddComponent<JuiceImpact24>();

    /// <summary>
    /// Places effects on a grid with five in a row, 1.2 units apart: index 7 gives (2.4, 1.2). The
    /// positions must differ, because requests for the same position are merged.
    /// </summary>
    private static Vector2 GetEffectPosition(int index) => new(index % 5 * 1.2f, index / 5 * 1.2f);

    [Fact]
    public void Effects_beyond_the_limit_are_skipped_but_still_reported_as_shown()
    {
        using var game = SpecialPieceTestBoard.Open();
        game.RunInWorld(() =>
        {
            var layer = GetEffectLayer(game);
            // All twenty requests return true although only six waves become active, so true
            // doesn't prove that a wave was added.
            Assert.All(Enumerable.Range(0, 20), i => Assert.True(JuiceImpact24.Pulse(game.Field, GetEffectPosition(i), JuiceImpactKind.Bomb, 2, false)));
            Assert.All(Enumerable.Range(0, 20), i => Assert.True(JuiceImpact24.Stripe(game.Field, GetEffectPosition(i), true)));
            Assert.Equal((6, 12), (layer.ActiveWaveCount, layer.ActiveBeamCount));

            // After an explosion, each piece breaks into five fragments, and at most 240 fragments can be created per frame.
            var pieces = game.Field.GetItems();
            // Candy returns true for 48 pieces, and 48 times 5 fragments is exactly the limit of
            // 240. The bomb pulses above have to come first, as the number of fragments depends on
            // the blast.
            Assert.Equal(48, pieces.Count(static piece => JuiceImpact24.Candy(piece)));
            var fragmentCount = layer.ActiveFragments;
            Assert.Equal(240, fragmentCount);
            // Breaking the same piece again still returns true, but creates no more fragments.
            Assert.True(JuiceImpact24.Candy(pieces[0]));
            Assert.Equal(fragmentCount, layer.ActiveFragments);
        });
        game.World.RunForSeconds(1);
        // One second is enough for all three types of effect to end and free their places.
        Assert.Equal((0, 0, 0), (GetEffectLayer(game).ActiveFragments, GetEffectLayer(game).ActiveWaveCount, GetEffectLayer(game).ActiveBeamCount));
    }

    [Fact]
    public void The_largest_blast_breaks_pieces_near_its_centre_into_the_most_fragments()
    {
        using var game = SpecialPieceTestBoard.Open();
        foreach (var col in (int[])[4, 5]) game.SetPiece(col, 4, ItemsTypes.PACKAGE, 0);
        game.RunInWorld(() =>
        {
            var (layer, centerCell) = (GetEffectLayer(game), game.Field.GetSquare(4, 4)!);
            // The pulse comes before the pieces break, since Candy takes the number of fragments
            // from the blast around them.
            JuiceImpact24.Pulse(game.Field, centerCell.Object.WorldPosition, JuiceImpactKind.Bomb, 4, true);
            // Goes through the cells of the blast but leaves out the two special pieces, which are
            // not of type NONE.
            foreach (var piece in PowerUpTrial.Area(centerCell, 4).Select(static cell => cell.Item!)
                .Where(static piece => piece.currentType == ItemsTypes.NONE))
            {
                // The layer only knows a total, so the fragments of one piece are the difference
                // before and after its call.
                var fragmentsBefore = layer.ActiveFragments;
                Assert.True(JuiceImpact24.Candy(piece));
                // Near means the block of three by three cells around the centre: a piece at (5,
                // 3) gives five fragments, one at (6, 4) three.
                var isNearCenter = Math.Abs(piece.square!.col - centerCell.col) <= 1 && Math.Abs(piece.square.row - centerCell.row) <= 1;
                // The grid position is on both sides only so that a failure shows which cell is
                // wrong.
                Assert.Equal((piece.square.GridPosition, isNearCenter ? 5 : 3), (piece.square.GridPosition, layer.ActiveFragments - fragmentsBefore));
            }
        });
    }

    [Fact]
    public void Repeated_effect_requests_for_one_position_in_one_frame_are_shown_once()
    {
        using var game = SpecialPieceTestBoard.Open();
        game.RunInWorld(() =>
        {
            var position = game.Field.GetSquare(4, 4)!.Object.WorldPosition;
            JuiceImpact24.Pulse(game.Field, position, JuiceImpactKind.Stripe, 1, true);
            // A pressure blast at the same position shares the wave of the pulse before it, so one
            // wave is counted, not two.
            JuiceImpact24.PressureBlast(game.Field, position, 2, true);
            // The two horizontal beams merge and the vertical one stays separate, which makes two.
            foreach (var horizontal in (bool[])[true, true, false]) JuiceImpact24.Stripe(game.Field, position, horizontal);
            Assert.Equal((1, 2), (GetEffectLayer(game).ActiveWaveCount, GetEffectLayer(game).ActiveBeamCount));
            // A colour bomb or striped piece that isn't combined with another special piece has no shock wave.
            Assert.False(JuiceImpact24.Pulse(game.Field, position, JuiceImpactKind.Rainbow, 1, false));
            Assert.False(JuiceImpact24.Pulse(game.Field, position, JuiceImpactKind.Stripe, 1, false));
        });
    }

    [Fact]
    public void The_board_is_darkened_around_two_colour_bombs_until_they_explode()
    {
        using var game = SpecialPieceTestBoard.Open();
        var (firstBomb, secondBomb) = (game.SetPiece(4, 4, ItemsTypes.MULTICOLOR, 0), game.SetPiece(5, 4, ItemsTypes.MULTICOLOR, 0));
        game.RunInWorld(() => JuiceImpact24.FocusPair(game.Field, 0.3f));
        // Half of the 0.3 seconds has passed, so the darkness is measured before the bombs
        // explode.
        game.World.RunForSeconds(0.15f);
        Assert.Equal(0.68f, game.RunInWorld(() => GetEffectLayer(game).FocusOpacity), 2);

        game.RunInWorld(() =>
        {
            Assert.True(JuiceImpact24.Double(game.Field, firstBomb, secondBomb));
            // While the double explosion is active, the bombs' own effects are suppressed.
            Assert.True(JuiceImpact24.DoubleActive(game.Field) && JuiceImpact24.SuppressSource(secondBomb));
            Assert.True(JuiceImpact24.Pulse(game.Field, default, JuiceImpactKind.Bomb, 2, false));
            // Double and the bomb pulse together leave a single wave, though both calls returned
            // true.
            Assert.Equal(1, GetEffectLayer(game).ActiveWaveCount);
        });
        game.World.RunForSeconds(0.9f);
        game.RunInWorld(() => Assert.Equal((0, false), (GetEffectLayer(game).FocusOpacity, JuiceImpact24.DoubleActive(game.Field))));
    }

    [Fact]
    public void Effects_stay_visible_while_time_is_frozen_and_disappear_when_the_app_is_paused()
    {
        using var game = SpecialPieceTestBoard.Open();
        game.RunInWorld(() =>
        {
            JuiceImpact24.Pulse(game.Field, default, JuiceImpactKind.Bomb, 2, false);
            // With a factor of zero the game clock stands still, so the wave doesn't age during
            // the five seconds below.
            World.Current.Clock.SetTimeScaleFactor("test", 0);
        });
        game.World.RunForSeconds(5);
        Assert.Equal(1, GetEffectLayer(game).ActiveWaveCount);
        // Pausing removes the wave at once, without another frame, and new requests are refused
        // from then on.
        game.World.NotifyPause(true);
        Assert.Equal(0, GetEffectLayer(game).ActiveWaveCount);
        game.RunInWorld(() => Assert.False(JuiceImpact24.Pulse(game.Field, default, JuiceImpactKind.Bomb, 2, false)));
    }

    [Fact]
    public void Only_the_first_effects_of_each_type_are_written_to_the_log()
    {
        using var game = SpecialPieceTestBoard.Open();
        for (var i = 0; i < 30; i++)
        {
            game.RunInWorld(() =>
            {
                // Each round uses another cell, row by row with nine columns: round 29 is column
                // 2, row 3. So no beam is merged with an earlier one.
                game.Manager.StripedShow(game.Field.GetSquare(i % 9, i / 9)!.Object, isHorizontal: true);
                JuiceImpact24.FocusPair(game.Field, 0.3f);
            });
            game.World.RunForSeconds(0.05f);
        }
        int CountLogLines(string prefix) => game.World.Log.Lines.Count(line => line.Text.StartsWith(prefix, StringComparison.Ordinal));
        // Of the 30 requests made for each effect, the log keeps only the first 24 or 12,
        // depending on the type of line.
        Assert.Equal((24, 12), (CountLogLines("Juice33 stripe route"), CountLogLines("Juice33 stripe mesh")));
        Assert.Equal((12, 12), (CountLogLines("Juice35 focus requested"), CountLogLines("Juice36 focus geometry")));
    }

    [Fact]
    public void The_effect_layer_shows_no_more_effects_after_it_has_failed()
    {
        using var game = SpecialPieceTestBoard.Open();
        game.RunInWorld(() =>
        {
            var cells = game.Field.squaresArray;
            // Without its cells the field can't serve the request. It must return false instead of
            // throwing, and the next request must work again once the cells are back.
            game.Field.squaresArray = null!;
            Assert.False(JuiceImpact24.Stripe(game.Field, default, true));
            game.Field.squaresArray = cells;
            Assert.True(JuiceImpact24.Stripe(game.Field, default, true));

            // Unlike the refused request above, this failure is final: it clears the active beams
            // and turns down later ones.
            GetEffectLayer(game).Fail(new InvalidOperationException("no image"));
            Assert.Equal(0, GetEffectLayer(game).ActiveBeamCount);
            Assert.False(JuiceImpact24.Stripe(game.Field, default, true));
        });
        Assert.Contains(game.World.Log.Lines, static line => line.Text == "Juice24 textures fell back: no image");
    }

    [Fact]
    public void Playing_effects_allocates_no_additional_memory()
    {
        using var surface = SKSurface.Create(new SKImageInfo(360, 640, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var game = SpecialPieceTestBoard.Open(assets: Assets.Open(AssetLoadingMode.Images1x)).AddPossibleMove();
        game.RunInWorld(() =>
        {
            World.Current.WorldRenderer.SetSurface(surface, null, new Vector2(720, 1280));
            DestructionJuice.Settings = new();
        });
        // Lets the board and the drawing code warm up, so that one-time allocations don't count
        // towards the baseline.
        game.World.RunForSeconds(1);
        var bytesWithoutEffects = MeasureAllocatedBytes(game.World);
        // A garbage collection that other tests cause may increase the measured number of bytes. So measure several times and use the lowest result.
        var minBytes = long.MaxValue;
        for (var round = 0; round < 4; round++)
        {
            game.RunInWorld(() =>
            {
                foreach (var piece in game.Field.GetItems())
                {
                    // Candy makes no more fragments for a piece it has already broken, so the
                    // generation is raised before each call to let every round break the pieces
                    // again.
                    piece.Juice24Generation++;
                    JuiceImpact24.Candy(piece);
                }
                JuiceImpact24.Pulse(game.Field, default, JuiceImpactKind.Bomb, 2, true);
                JuiceImpact24.Stripe(game.Field, default, true);
                JuiceImpact24.FocusPair(game.Field, 0.3f);
                var (accents, firstPiece) = (JuiceAccentBoard.Ensure(game.Field)!, game.Field.GetItems()[0]);
                accents.Stripe(firstPiece.Object, isHorizontal: true);
                accents.FlyerImpact(default);
                JuiceComboEcho.Play(firstPiece, null, default, 0.1f);
            });
            // Only the frames after the requests are measured, so memory that starting an effect
            // may need is not part of the result.
            minBytes = Math.Min(minBytes, MeasureAllocatedBytes(game.World));
            // The effects of this round must be over before the next one starts, or the limits and
            // merging would leave it with less to draw.
            game.World.RunForSeconds(1);
        }
        // Compared with the same number of frames without effects; 64 bytes for all 15 frames are
        // tolerated.
        Assert.InRange(minBytes, 0, bytesWithoutEffects + 64);
    }

    /// <summary>
    /// Counts the bytes that this thread allocates in 15 frames. Allocations by tests on other
    /// threads are not in this counter.
    /// </summary>
    private static long MeasureAllocatedBytes(World world)
    {
        // Run the first frame before measuring. In this frame, the board also checks the changed pieces, but the test measures only the memory that the effects
        // use.
        world.RunFrame();
        var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 15; i++) world.RunFrame();
        return GC.GetAllocatedBytesForCurrentThread() - bytesBefore;
    }
}
