/*
 * Tests the rules of board objects on plain data, without a world or a running level. Most tests
 * build a MechanicState, apply MechanicHit values and compare the results; the event number and
 * move number in a hit decide whether it is a repeat or too late. The rest check the helpers
 * around it: colours, blind layouts, directional pieces, rule building, cover shapes and names.
 */
using static Tarnvik.Mechanics.MechanicHitResult;

namespace Tarnvik.Game.Tests.Mechanics;

public class BoardObjectRuleTests
{
    /// <summary>
    /// The fixed values matter to the expected results: colour 1 opens a colour lock, three cells
    /// make up a cover, and a container takes 1 cover hit plus 2 contents whatever the hits
    /// argument says.
    /// </summary>
    private static MechanicState CreateObjectState(MechanicMode mode, int hits = 2, params int[] colorSequence) =>
        new(new MechanicRules { Mode = mode, Hits = hits, Sequence = colorSequence, RequiredColor = 1, CellCount = 3, CoverHits = 1, ContentCount = 2 });

    /// <summary>Applies a series of hits to an object and returns their results as text.</summary>
    /// <param name="hits">
    /// "m1" is a match of colour 1 next to the object, "p" a special piece, and "t" a booster.
    /// "=" before a hit means that it belongs to the same event as the previous one. "/" ends the turn.
    /// </param>
    /// <returns>For each hit: "p" for progress, "c" for completed, "d" for a repeated event, or "-" for rejected.</returns>
    private static string ApplyHitsAndDescribeResults(MechanicState state, string hits)
    {
        // Moves count from 1 and events from 1 as well, since the number is raised before the
        // first hit is built.
        var (move, eventId, results) = (1, 0, "");
        foreach (var step in hits.Split(' '))
        {
            if (step == "/")
            {
                // EndTurn gets the number of the move that ends, and later hits carry the next
                // one.
                state.EndTurn(move++);
                results += "/";
                continue;
            }
            if (!step.StartsWith('=')) eventId++;
            var hitSymbol = step.TrimStart('=');
            var kind = hitSymbol[0] switch { 'm' => MechanicHitKind.Match, 'p' => MechanicHitKind.PowerUp, _ => MechanicHitKind.Tool };
            // The digit after the letter is the colour, and a hit without one gets -1. Only
            // matches are marked as adjacent, so the scripts can't express a distant match.
            var hit = new MechanicHit(eventId, move, kind, hitSymbol.Length > 1 ? hitSymbol[1] - '0' : -1, Adjacent: kind == MechanicHitKind.Match);
            results += state.Apply(hit) switch { Progressed => "p", Completed => "c", Duplicate => "d", _ => "-" };
        }
        return results;
    }

    /// <summary>
    /// A rejected hit uses up its event too: a colour lock refuses "m0", so "=m1" is a repeat and
    /// only the next "m1" progresses. Consecutive objects lose their progress in a turn without a
    /// hit: "m0 m0 / m0" completes, but after "m0 m0 / /" three more hits are needed. A turn gate
    /// that was hit stays closed for the whole next turn, which gives "p/--/c". In a collection of
    /// "020", two matches of colour 0 are taken, the third is refused, and a special piece takes
    /// the 2.
    /// </summary>
    [Theory]
    [InlineData(MechanicMode.Layers, 2, "", "m0 =m0 m0 m0", "pdc-")]
    [InlineData(MechanicMode.ColorLock, 2, "", "m0 =m1 m1 p", "-dpc")]
    [InlineData(MechanicMode.Sequence, 9, "02", "m2 m0 m0 m2", "-p-c")]
    [InlineData(MechanicMode.TurnGate, 2, "", "m0 / m0 p / m0", "p/--/c")]
    [InlineData(MechanicMode.Container, 9, "", "m0 p m0", "ppc")]
    [InlineData(MechanicMode.FallingBird, 1, "", "m0 p t", "---")]
    [InlineData(MechanicMode.Consecutive, 3, "", "m0 m0 / m0 / / m0 m0 m0", "pp/c//---")]
    [InlineData(MechanicMode.Consecutive, 3, "", "m0 m0 / / m0 m0 m0", "pp//ppc")]
    [InlineData(MechanicMode.SquirrelNest, 2, "", "m0 / m0", "p/c")]
    [InlineData(MechanicMode.TwoStage, 2, "", "m0 m0 p t", "p-pc")]
    [InlineData(MechanicMode.CyclingLamps, 2, "02", "m2 m0 / m0 m2", "-p/-c")]
    [InlineData(MechanicMode.ColorCollection, 9, "020", "m0 m0 m0 m1 p", "pp--c")]
    [InlineData(MechanicMode.ColorRescue, 9, "13", "p m1 m3", "p-c")]
    [InlineData(MechanicMode.Alternating, 3, "", "p m0 m0 p t", "-p-pc")]
    [InlineData(MechanicMode.MoveShield, 2, "", "m0 p / p", "p-/c")]
    [InlineData(MechanicMode.RelayLantern, 2, "", "m0 p", "--")]
    public void Each_object_type_accepts_only_the_hits_that_its_rules_allow(
        MechanicMode mode, int requiredHits, string colors, string hitScript, string expectedResults) =>
        Assert.Equal(expectedResults,
            ApplyHitsAndDescribeResults(CreateObjectState(mode, requiredHits, [.. colors.Select(static digit => digit - '0')]), hitScript));

    [Fact]
    public void An_object_ignores_distant_matches_and_late_hits_from_an_earlier_move()
    {
        var box = CreateObjectState(MechanicMode.Layers);
        // The match isn't adjacent, so it is refused, yet event 1 is now known and the same event
        // is a repeat even once it is adjacent.
        Assert.Equal(Rejected, box.Apply(new MechanicHit(1, 5, MechanicHitKind.Match, 0)));
        Assert.Equal(Duplicate, box.Apply(new MechanicHit(1, 5, MechanicHitKind.Match, 0, Adjacent: true)));
        // Move 4 comes after move 5 was seen, so the hit is late in spite of its new event number.
        Assert.Equal(Rejected, box.Apply(new MechanicHit(2, 4, MechanicHitKind.PowerUp, 0)));
        Assert.Equal(Progressed, box.Apply(new MechanicHit(3, 5, MechanicHitKind.PowerUp, 0)));
    }

    [Fact]
    public void Objects_with_several_cells_count_the_hits_on_each_cell_separately()
    {
        var cover = CreateObjectState(MechanicMode.CoverGrid);
        var blast = new MechanicHit(1, 1, MechanicHitKind.PowerUp, -1);
        // A cover of cells needs to know which cell was hit, so a hit without one is refused.
        Assert.Equal(Rejected, cover.Apply(blast));
        // Repeats are tracked per cell: the same blast counts once for cell 0 and once for cell 2.
        // Cell 3 lies outside the three cells 0 to 2.
        Assert.Equal([Progressed, Duplicate, Progressed, Rejected], new[] { 0, 0, 2, 3 }.Select(cell => cover.Apply(blast.AtCell(cell))));
        Assert.Equal(Progressed, cover.Apply(new MechanicHit(2, 1, MechanicHitKind.PowerUp, -1).AtCell(0)));
        // Cell 0 took both of its 2 hits and cell 2 one, so 0, 2 and 1 remain and the progress is
        // 3.
        Assert.Equal((0, 2, 1, 3), (cover.CellRemaining(0), cover.CellRemaining(1), cover.CellRemaining(2), cover.Progress));
        Assert.Equal((0, 1), (cover.LastCell, cover.LastClearedCells));

        var conveyor = new MechanicState(new MechanicRules { Mode = MechanicMode.JarShelf, CellCount = 3, RotateContents = true });
        conveyor.Apply(blast.AtCell(2));
        conveyor.EndTurn(1);
        conveyor.EndTurn(1);
        // The hit left cell 2 one jar short. After both calls for move 1 the shortage has moved
        // round to cell 0, and the total is unchanged.
        Assert.Equal([1, 2, 2], new[] { 0, 1, 2 }.Select(conveyor.CellRemaining));
    }

    [Fact]
    public void The_hit_that_unlocks_a_lantern_does_not_damage_it()
    {
        var lantern = CreateObjectState(MechanicMode.RelayLantern);
        var hit = new MechanicHit(4, 2, MechanicHitKind.PowerUp, -1);
        // Unlocking records the event of the hit, which is why the same hit is then a repeat and
        // only event 5 does damage.
        lantern.UnlockRelay(hit);
        Assert.Equal(Duplicate, lantern.Apply(hit));
        Assert.Equal(Progressed, lantern.Apply(hit with { EventId = 5 }));
    }

    [Fact]
    public void A_honeycomb_can_be_destroyed_together_with_its_neighbours_only_once()
    {
        var (comb, hit) = (CreateObjectState(MechanicMode.FocusCluster), new MechanicHit(4, 2, MechanicHitKind.Match, 0, Adjacent: true));
        // An empty hit can't complete the cluster. A real one finishes the comb at once, without
        // the hits it still needed, and afterwards the call returns false, so a caller can't count
        // the comb twice.
        Assert.False(comb.CompleteLinkedCluster(default));
        Assert.True(comb.CompleteLinkedCluster(hit));
        Assert.True(comb.IsComplete);
        Assert.False(comb.CompleteLinkedCluster(hit));
    }

    /// <summary>
    /// Colours that don't fit are renumbered: with 3 colours, 0, 4 and 5 become 0, 1 and 2, and
    /// with 2 colours the last falls back to 1. The values -1 and 7 pass unchanged, as does a
    /// sequence that already fits.
    /// </summary>
    [Theory]
    [InlineData("0 4 4 5", 3, "0 1 1 2")]
    [InlineData("0 4 4 5", 2, "0 1 1 1")]
    [InlineData("5 3 -1 7", 1, "0 0 -1 7")]
    [InlineData("2 5", 9, "2 5")]
    public void Object_colours_are_limited_to_the_colours_of_the_level(string sequence, int colorCount, string expectedSequence) =>
        Assert.Equal(expectedSequence, string.Join(' ', MechanicPalette.Adapt([.. sequence.Split(' ').Select(int.Parse)], colorCount)));

    /// <summary>
    /// The text lists a blind of 2 columns and 3 rows from the top left. Up frees the bottom row
    /// first, Down the top row, and Right the left column, so sideways blinds open by column.
    /// Progress beyond the size, such as 9, frees all cells.
    /// </summary>
    [Theory]
    [InlineData(MechanicBlindDirection.Up, 1, "....xx")]
    [InlineData(MechanicBlindDirection.Down, 2, "xxxx..")]
    [InlineData(MechanicBlindDirection.Right, 1, "x.x.x.")]
    [InlineData(MechanicBlindDirection.Left, 9, "xxxxxx")]
    public void Window_blinds_free_their_cells_row_by_row_in_their_opening_direction(MechanicBlindDirection direction, int progress, string expectedFreeCells)
    {
        var blind = new MechanicBlindLayout(2, 3, direction);
        var cells = string.Concat(Enumerable.Range(0, 6).Select(i => blind.IsReleased(i % 2, i / 2, progress) ? 'x' : '.'));
        Assert.Equal(expectedFreeCells, cells);
    }

    [Fact]
    public void A_hit_on_an_object_removes_the_item_nearest_to_the_hit_cell()
    {
        var pieces = new MechanicDirectionalPieces(4, 5, 2);
        Assert.Equal(2, pieces.RemainingAt(3));
        // Five pieces lie on four cells, with two on cell 3. Hits on cell 0 take its own piece,
        // then the nearest one left, and -1 means that nothing remains.
        Assert.Equal([0, 1, 2, 3, 3, -1], Enumerable.Range(0, 6).Select(_ => pieces.Consume(0)));
        Assert.Equal(-1, pieces.Select(4));
        Assert.Throws<ArgumentOutOfRangeException>(() => new MechanicDirectionalPieces(2, 1, 3));
    }

    [Fact]
    public void A_placed_object_can_override_only_the_options_that_its_type_allows()
    {
        MechanicRules BuildRules(MechanicMode mode, MechanicPlacement placement, int colorCount = 6) => new MechanicDefinition
        {
            mode = mode, footprint = (3, 1), requiredColor = 5, cyclingSlotLimit = 3,
        }.BuildRules(placement, colorCount);

        // Segmented ignores both overrides and keeps one hit for each of its 3 cells.
        Assert.Equal(3, BuildRules(MechanicMode.Segmented, new() { hitsOverride = 2, widthOverride = 2 }).Hits);
        // Blinds take their hits from the height, here 2 in place of the footprint's 1.
        Assert.Equal(2, BuildRules(MechanicMode.Blinds, new() { heightOverride = 2 }).Hits);
        // The 7 is held to cyclingSlotLimit, which is 3.
        Assert.Equal(3, BuildRules(MechanicMode.CyclingLamps, new() { hitsOverride = 7 }).Hits);
        Assert.Equal([0, 1, 2, 3], BuildRules(MechanicMode.CyclingLamps, new(), 4).Sequence);
        Assert.Equal(4, BuildRules(MechanicMode.CoverGrid, new() { widthOverride = 4 }).CellCount);
        // An override of 0 is a real value and not read as "not set".
        Assert.Equal((0, 4),
            (BuildRules(MechanicMode.Container, new() { coverHitsOverride = 0 }).CoverHits, BuildRules(MechanicMode.Container, new()).ContentCount));
        // Colour 5 wraps into the level's colours: 5 mod 4 is 1 and 5 mod 1 is 0. With
        // strictColors it stays 5 even though the level has only 4.
        Assert.Equal([1, 5, 0], new[]
        {
            BuildRules(MechanicMode.ColorLock, new(), 4),
            BuildRules(MechanicMode.ColorLock, new() { strictColors = true }, 4),
            BuildRules(MechanicMode.ColorLock, new(), 1),
        }
            .Select(static rules => rules.RequiredColor));
    }

    [Fact]
    public void Connected_cover_tiles_have_47_different_shapes()
    {
        Assert.Equal(47, MechanicCoverTopology.Masks.Count);
        // The low bits stand for sides and 16 for the corner between sides 1 and 2. A corner
        // matters only if both sides are joined, so 16 alone becomes 0 while 19, which is 16 + 2 +
        // 1, stays. Indices run from 0 to 46.
        Assert.Equal((0, 19, 0, 46), (MechanicCoverTopology.Normalize(16), MechanicCoverTopology.Normalize(19),
            MechanicCoverTopology.Index(0), MechanicCoverTopology.Index(255)));
    }

    [Fact]
    public void An_object_without_an_English_name_gets_a_name_derived_from_its_id()
    {
        // Names in another script are passed over. The id then supplies the name from the part
        // after its dot, split before a capital, and if that isn't usable either, "Mechanic"
        // remains. A name in the skin goes before the one in the definition.
        Assert.Equal("Mechanic", MechanicNames.DisplayName(new() { displayName = "گلدان", targetId = "گل" }, null));
        Assert.Equal("honey Comb", MechanicNames.DisplayName(new() { displayName = "شان", targetId = "a.honeyComb" }, null));
        Assert.Equal("Tall vase", MechanicNames.DisplayName(new() { displayName = "Vase" }, new() { targetDisplayName = "Tall vase" }));
    }
}
