/*
 * Tests the rules of objects on plain data, without a world or a board. Most tests feed a
 * MechanicState with hits and turn ends and compare its answers; the others check the helpers that
 * adapt colours, lay out blinds, order pieces, build rules, index cover shapes and choose names. A
 * hit carries an event number and a move number, and the state remembers both, so the order of
 * calls matters within a test.
 */
using static Tarnvik.Mechanics.MechanicHitResult;

namespace Tarnvik.Game.Tests.Mechanics;

public class RuleTests
{
    /// <summary>
    /// One set of rules serves all modes, and each uses only its part. A Container with hits = 9
    /// still completes after three hits: one for the cover and two for the contents.
    /// </summary>
    private static MechanicState CreateState(MechanicMode mode, int hits = 2, params int[] colors) =>
        new(new MechanicRules { Mode = mode, Hits = hits, Sequence = colors, RequiredColor = 1, CellCount = 3, CoverHits = 1, ContentCount = 2 });

    /// <summary>
    /// Plays hits and turns: "m1" a match of colour 1 beside the object, "p" a special piece, "t" a tool, "=" the last event once more,
    /// "/" the end of the turn. Each hit answers with a letter: progressed, completed, duplicate or "-".
    /// </summary>
    private static string ApplyHits(MechanicState state, string script)
    {
        var (move, serial, answers) = (1, 0, "");
        foreach (var step in script.Split(' '))
        {
            if (step == "/")
            {
                // The turn ends under the current number, and hits after it belong to the next
                // move.
                state.EndTurn(move++);
                answers += "/";
                continue;
            }
            // A step with "=" keeps the number of the event before it. "m0 =m0 m0 m0" therefore
            // sends events 1, 1, 2 and 3.
            if (!step.StartsWith('=')) serial++;
            var sign = step.TrimStart('=');
            var kind = sign[0] switch { 'm' => MechanicHitKind.Match, 'p' => MechanicHitKind.PowerUp, _ => MechanicHitKind.Tool };
            // "m1" gives colour 1, while "p" has no digit and gives -1. Only matches are marked as
            // adjacent.
            var hit = new MechanicHit(serial, move, kind, sign.Length > 1 ? sign[1] - '0' : -1, Adjacent: kind == MechanicHitKind.Match);
            answers += state.Apply(hit) switch { Progressed => "p", Completed => "c", Duplicate => "d", _ => "-" };
        }
        return answers;
    }

    /// <summary>
    /// In the ColorLock row, m0 has the wrong colour, =m1 is a duplicate although its colour fits,
    /// m1 progresses and p completes whatever its colour. For Consecutive, a third hit in the next
    /// turn completes the object, but a turn without a hit loses the progress, so three new hits
    /// are needed. ColorCollection with "020" has two places for colour 0: the third m0 is refused,
    /// and a special piece fills the place left for colour 2.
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
    public void Each_mode_takes_its_own_hits(MechanicMode mode, int hits, string colors, string script, string answers) =>
        Assert.Equal(answers, ApplyHits(CreateState(mode, hits, [.. colors.Select(static digit => digit - '0')]), script));

    [Fact]
    public void Matches_count_only_from_beside_and_never_late()
    {
        var box = CreateState(MechanicMode.Layers);
        // Refused because it isn't adjacent.
        Assert.Equal(Rejected, box.Apply(new MechanicHit(1, 5, MechanicHitKind.Match, 0)));
        // The refused hit has used up event 1, so a corrected copy is a duplicate.
        Assert.Equal(Duplicate, box.Apply(new MechanicHit(1, 5, MechanicHitKind.Match, 0, Adjacent: true)));
        // Move 4 is older than move 5, which the state has already seen.
        Assert.Equal(Rejected, box.Apply(new MechanicHit(2, 4, MechanicHitKind.PowerUp, 0)));
        Assert.Equal(Progressed, box.Apply(new MechanicHit(3, 5, MechanicHitKind.PowerUp, 0)));
    }

    [Fact]
    public void Covers_are_hit_cell_by_cell_and_contents_ride_on()
    {
        var cover = CreateState(MechanicMode.CoverGrid);
        var blast = new MechanicHit(1, 1, MechanicHitKind.PowerUp, -1);
        // A cover has to know which cell is struck.
        Assert.Equal(Rejected, cover.Apply(blast));
        // Duplicates are told apart by cell: the same blast counts at cells 0 and 2, but not twice
        // at 0. Cell 3 lies outside the three cells.
        Assert.Equal([Progressed, Duplicate, Progressed, Rejected], new[] { 0, 0, 2, 3 }.Select(cell => cover.Apply(blast.AtCell(cell))));
        Assert.Equal(Progressed, cover.Apply(new MechanicHit(2, 1, MechanicHitKind.PowerUp, -1).AtCell(0)));
        // Each cell started with 2. Cell 0 took two hits and cell 2 one, which makes a progress of
        // 3.
        Assert.Equal((0, 2, 1, 3), (cover.CellRemaining(0), cover.CellRemaining(1), cover.CellRemaining(2), cover.Progress));
        Assert.Equal((0, 1), (cover.LastCell, cover.LastClearedCells));

        var belt = new MechanicState(new MechanicRules { Mode = MechanicMode.JarShelf, CellCount = 3, RotateContents = true });
        belt.Apply(blast.AtCell(2));
        belt.EndTurn(1);
        belt.EndTurn(1);
        // Cell 2 was the one with a hit less, and now cell 0 is: the damage moves with the
        // contents and doesn't stay with the cell.
        Assert.Equal([1, 2, 2], new[] { 0, 1, 2 }.Select(belt.CellRemaining));
    }

    [Fact]
    public void What_opened_a_lantern_doesnt_burn_it()
    {
        var lantern = CreateState(MechanicMode.RelayLantern);
        var hit = new MechanicHit(4, 2, MechanicHitKind.PowerUp, -1);
        lantern.UnlockRelay(hit);
        // The lantern is open now, but the event that opened it is already used up.
        Assert.Equal(Duplicate, lantern.Apply(hit));
        Assert.Equal(Progressed, lantern.Apply(hit with { EventId = 5 }));
    }

    [Fact]
    public void A_cluster_completes_together_but_never_twice()
    {
        var (comb, hit) = (CreateState(MechanicMode.FocusCluster), new MechanicHit(4, 2, MechanicHitKind.Match, 0, Adjacent: true));
        // An empty hit completes nothing, and the cluster stays ready for a real one.
        Assert.False(comb.CompleteLinkedCluster(default));
        Assert.True(comb.CompleteLinkedCluster(hit));
        Assert.True(comb.IsComplete);
        Assert.False(comb.CompleteLinkedCluster(hit));
    }

    /// <summary>
    /// With three colours, 0 stays, both 4s become 1 and 5 becomes 2. With two colours there is no
    /// number left for 5, so it shares 1. The values -1 and 7 pass through unchanged.
    /// </summary>
    [Theory]
    [InlineData("0 4 4 5", 3, "0 1 1 2")]
    [InlineData("0 4 4 5", 2, "0 1 1 1")]
    [InlineData("5 3 -1 7", 1, "0 0 -1 7")]
    [InlineData("2 5", 9, "2 5")]
    public void Colours_fit_the_palette_of_the_level(string sequence, int palette, string adapted) =>
        Assert.Equal(adapted, string.Join(' ', MechanicPalette.Adapt([.. sequence.Split(' ').Select(int.Parse)], palette)));

    /// <summary>
    /// Up frees the bottom row first, Down the top row and Right the left column. Progress beyond
    /// the size, such as 9, frees all cells.
    /// </summary>
    [Theory]
    [InlineData(MechanicBlindDirection.Up, 1, "....xx")]
    [InlineData(MechanicBlindDirection.Down, 2, "xxxx..")]
    [InlineData(MechanicBlindDirection.Right, 1, "x.x.x.")]
    [InlineData(MechanicBlindDirection.Left, 9, "xxxxxx")]
    public void Blinds_open_from_their_hem(MechanicBlindDirection direction, int progress, string released)
    {
        var blind = new MechanicBlindLayout(2, 3, direction);
        // Cells are read row by row in two columns, so i = 4 is column 0 of row 2.
        var cells = string.Concat(Enumerable.Range(0, 6).Select(i => blind.IsReleased(i % 2, i / 2, progress) ? 'x' : '.'));
        Assert.Equal(released, cells);
    }

    [Fact]
    public void The_nearest_piece_goes_first()
    {
        var pieces = new MechanicDirectionalPieces(4, 5, 2);
        Assert.Equal(2, pieces.RemainingAt(3));
        // Five pieces lie on four places, the last of which holds two. Once all are gone, the
        // answer is -1.
        Assert.Equal([0, 1, 2, 3, 3, -1], Enumerable.Range(0, 6).Select(_ => pieces.Consume(0)));
        Assert.Equal(-1, pieces.Select(4));
        Assert.Throws<ArgumentOutOfRangeException>(() => new MechanicDirectionalPieces(2, 1, 3));
    }

    [Fact]
    public void Placements_override_what_their_mode_allows()
    {
        MechanicRules Rules(MechanicMode mode, MechanicPlacement placement, int palette = 6) => new MechanicDefinition
        {
            mode = mode, footprint = (3, 1), requiredColor = 5, cyclingSlotLimit = 3,
        }.BuildRules(placement, palette);

        // The three columns of the footprint decide the hits here, and both overrides are ignored.
        Assert.Equal(3, Rules(MechanicMode.Segmented, new() { hitsOverride = 2, widthOverride = 2 }).Hits);
        Assert.Equal(2, Rules(MechanicMode.Blinds, new() { heightOverride = 2 }).Hits);
        Assert.Equal(3, Rules(MechanicMode.CyclingLamps, new() { hitsOverride = 7 }).Hits);
        Assert.Equal([0, 1, 2, 3], Rules(MechanicMode.CyclingLamps, new(), 4).Sequence);
        Assert.Equal(4, Rules(MechanicMode.CoverGrid, new() { widthOverride = 4 }).CellCount);
        // An override of 0 is taken as a real value and removes the cover.
        Assert.Equal((0, 4),
            (Rules(MechanicMode.Container, new() { coverHitsOverride = 0 }).CoverHits, Rules(MechanicMode.Container, new()).ContentCount));
        // Colour 5 doesn't exist among four colours and wraps to 1, or to 0 when there is only
        // one. With strictColors it stays 5, for validation to report.
        Assert.Equal([1, 5, 0], new[]
        {
            Rules(MechanicMode.ColorLock, new(), 4),
            Rules(MechanicMode.ColorLock, new() { strictColors = true }, 4),
            Rules(MechanicMode.ColorLock, new(), 1),
        }
            .Select(static rules => rules.RequiredColor));
    }

    [Fact]
    public void Joined_tiles_have_forty_seven_shapes()
    {
        // A corner counts only when both edges beside it are joined, which reduces the 256
        // combinations of eight neighbours to 47. Mask 16 is a lone corner and becomes 0; 19 has
        // the two edges as well and stays.
        Assert.Equal(47, MechanicCoverTopology.Masks.Count);
        Assert.Equal((0, 19, 0, 46), (MechanicCoverTopology.Normalize(16), MechanicCoverTopology.Normalize(19),
            MechanicCoverTopology.Index(0), MechanicCoverTopology.Index(255)));
    }

    [Fact]
    public void Names_are_English_or_made_from_what_is()
    {
        // Neither text is usable here, so the general name is left. Below, the last part of the
        // target ID is split at its capital.
        Assert.Equal("Mechanic", MechanicNames.DisplayName(new() { displayName = "گلدان", targetId = "گل" }, null));
        Assert.Equal("honey Comb", MechanicNames.DisplayName(new() { displayName = "شان", targetId = "a.honeyComb" }, null));
        Assert.Equal("Tall vase", MechanicNames.DisplayName(new() { displayName = "Vase" }, new() { targetDisplayName = "Tall vase" }));
    }
}
