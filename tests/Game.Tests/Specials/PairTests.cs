/*
 * Measures what special pieces clear, alone or as a swapped pair, under both sets of rules. A test
 * places the pieces, takes a snapshot with CapturePieces, swaps, and lets CountRemoved compare the
 * snapshot with the board. Effects that strike at once are counted when WaitForFall sees the first
 * falling piece, and the count is exact. Waves and flights are counted after the board has
 * settled, when later matches have added to them, so only a lower bound is checked. Further tests
 * cover swaps on a board that has just landed, third pieces in the way, and bears in ordinary
 * matches.
 */
using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Game.Tests.Specials;

/// <summary>
/// Special pieces on a board of nine by nine without any match: what is gone before the first piece falls
/// was destroyed by the special pieces alone.
/// </summary>
public class PairTests
{
    /// <summary>
    /// The names fit PlacePair, which puts the dragged piece on (5, 4) and its partner on (4, 4).
    /// OpenJustLanded and the test with a third piece give the two colours the other way round.
    /// </summary>
    private const int PartnerColor = 0, DraggedColor = 3;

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
        // On nine by nine, a row and a column share one cell: 9 + 9 - 1 = 17. Three rows and three
        // columns share nine: 27 + 27 - 9 = 45.
        using var game = SpecialPieceBoard.Open(variant);
        var before = PlacePair(game, dragged, partner);
        game.Swap(5, 4, new(-1, 0));
        // Counting has to happen here, because pieces that fall can make matches of their own and
        // raise the number.
        WaitForFall(game);
        Assert.Equal(pieces, CountRemoved(game, before));
        game.AssertBoardSettles();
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
        using var game = SpecialPieceBoard.Open(variant);
        var before = PlacePair(game, dragged, partner);
        game.Swap(5, 4, new(-1, 0));
        game.AssertBoardSettles();
        Assert.InRange(CountRemoved(game, before), least, 81);
        // Without a colour bomb no colour has to vanish as a whole.
        if (dragged != MULTICOLOR && partner != MULTICOLOR) return;
        // A colour bomb takes the colour of the other piece. If the partner is the bomb, that is
        // the dragged piece's colour, 3, otherwise the partner's, 0. Two bombs give 3, which holds
        // as well, since all 81 pieces must go.
        var color = partner == MULTICOLOR ? DraggedColor : PartnerColor;
        Assert.Equal(before.Count(one => one.Color == color), CountRemoved(game, before, color));
    }

    [Theory]
    [InlineData(MULTICOLOR, MULTICOLOR, "ColourBombs 2")]
    [InlineData(VERTICAL_STRIPED, HORIZONTAL_STRIPED, "Striped 2")]
    [InlineData(PACKAGE, PACKAGE, "Wrapped 2")]
    [InlineData(MARMALADE, MARMALADE, "Bears 2")]
    [InlineData(PACKAGE, MARMALADE, "Wrapped 1", "Bears 1")]
    [InlineData(MARMALADE, VERTICAL_STRIPED, "Bears 1", "Striped 1")]
    public void Both_pieces_of_a_pair_count_for_their_goals(ItemsTypes dragged, ItemsTypes partner, params string[] goals)
    {
        foreach (var variant in new[] { true, false })
        {
            // Declared inside the loop, so each board is closed before the next one opens.
            using var game = SpecialPieceBoard.Open(variant, goals: goals);
            PlacePair(game, dragged, partner);
            game.Swap(5, 4, new(-1, 0));
            WaitForFall(game);
            // The goals must be down to 0 when the first piece falls, so matches made by falling
            // pieces cannot help to reach them.
            Assert.All(game.Manager.levelData!.TargetCounters, static goal => Assert.Equal(0, goal.count));
        }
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
        using var game = SpecialPieceBoard.Open(variant);
        // The snapshot comes after SetPiece, so that it holds the special piece itself, and before
        // DestroyItem, so that nothing is missing from it.
        var before = game.Do(() =>
        {
            game.SetPiece(4, 4, kind, PartnerColor);
            var pieces = CapturePieces(game);
            game.Field.GetSquare(4, 4)!.Item!.DestroyItem(showScore: true);
            return pieces;
        });
        // These kinds strike at once and are counted exactly before anything falls. Colour bombs
        // and bears have only the lower bound below.
        if (kind is HORIZONTAL_STRIPED or VERTICAL_STRIPED or PACKAGE)
        {
            WaitForFall(game);
            Assert.Equal(least, CountRemoved(game, before));
        }
        game.AssertBoardSettles();
        Assert.InRange(CountRemoved(game, before), least, 81);
    }

    [Theory]
    [InlineData(HORIZONTAL_STRIPED)]
    [InlineData(PACKAGE)]
    public void Every_converted_piece_fires_also_when_the_swap_lays_a_line_of_four(ItemsTypes kind)
    {
        using var game = SpecialPieceBoard.Open();
        game.SetPiece(4, 5, MULTICOLOR, DraggedColor);
        game.SetPiece(4, 4, kind, PartnerColor);
        // A swap by (0, 1) goes one row up, from row 5 to row 4. The partner of colour 0 therefore
        // comes down to (4, 5) and completes columns 2 to 5 of row 5.
        foreach (var col in (int[])[2, 3, 5]) game.SetPiece(col, 5, NONE, PartnerColor);
        game.Swap(4, 5, new(0, 1));
        // A sequence that loses one of its pieces warns of it.
        game.AssertBoardSettles();
    }

    /// <summary>What has just landed has yet to look for its matches, and finds the one that the swap is about to bring.</summary>
    [Theory]
    [InlineData(NONE, MULTICOLOR, 16)]
    [InlineData(HORIZONTAL_STRIPED, MULTICOLOR, 45)]
    [InlineData(MARMALADE, MULTICOLOR, 45)]
    [InlineData(VERTICAL_STRIPED, HORIZONTAL_STRIPED, 17)]
    [InlineData(PACKAGE, VERTICAL_STRIPED, 45)]
    [InlineData(PACKAGE, PACKAGE, 77)]
    [InlineData(PACKAGE, MARMALADE, 30)]
    public void A_pair_is_not_lost_on_who_swaps_as_soon_as_the_board_lies_still(ItemsTypes dragged, ItemsTypes partner, int least)
    {
        using var game = OpenJustLanded(dragged, partner);
        // Taken after the landing, so the piece destroyed to make the column fall is not counted.
        var before = game.Do(() => CapturePieces(game));
        game.Swap(5, 4, new(-1, 0));
        game.AssertBoardSettles();
        Assert.InRange(CountRemoved(game, before), least, 81);
    }

    [Fact]
    public void What_a_quick_match_earns_lies_where_the_hand_was()
    {
        using var game = OpenJustLanded(NONE, NONE);
        game.Swap(5, 4, new(-1, 0));
        Assert.True(game.World.RunUntil(() => game.Field.GetItems().Exists(static piece => piece.currentType.IsStriped()), 2));
        // The new striped piece must lie on (4, 4), the cell into which the piece was dragged, and
        // not elsewhere in the line.
        Assert.True(game.Do(() => game.Field.GetSquare(4, 4)!.Item!.currentType.IsStriped()));
    }

    /// <summary>Column 4 has fallen by one. The dragged piece is to complete a line of four in it.</summary>
    private static SpecialPieceBoard OpenJustLanded(ItemsTypes dragged, ItemsTypes partner)
    {
        var game = SpecialPieceBoard.Open();
        game.SetPiece(5, 4, dragged, PartnerColor);
        game.SetPiece(4, 3, partner, DraggedColor);
        // After the fall these lie in rows 3, 5 and 6, and the partner has come from row 3 to row
        // 4. Dragging the piece of the same colour from (5, 4) to (4, 4) fills the gap and makes
        // rows 3 to 6 a line of four.
        foreach (var row in (int[])[2, 4, 5]) game.SetPiece(4, row, NONE, PartnerColor);
        // Another colour below the line: it lands in row 7 and keeps the line from growing longer
        // than four.
        game.SetPiece(4, 6, NONE, 1);
        game.Do(() => game.Field.GetSquare(4, 8)!.Item!.DestroyItem());
        // The wait below would also pass on a board where nothing has started yet, so the
        // destruction gets a moment first.
        game.World.Run(0.1f);
        Assert.True(game.World.RunUntil(() => !game.Manager.HasPendingBoardWork67(), 8));
        return game;
    }

    [Theory]
    [InlineData(HORIZONTAL_STRIPED, VERTICAL_STRIPED)]
    [InlineData(PACKAGE, PACKAGE)]
    [InlineData(MULTICOLOR, PACKAGE)]
    [InlineData(MULTICOLOR, MARMALADE)]
    public void A_third_special_piece_in_the_line_of_a_pair_goes_off_as_what_it_is(ItemsTypes dragged, ItemsTypes partner)
    {
        using var game = SpecialPieceBoard.Open();
        game.SetPiece(5, 4, dragged, PartnerColor);
        game.SetPiece(4, 4, partner, DraggedColor);
        // It has the colour of the partner, so a colour bomb that goes for that colour reaches it,
        // too. The handle tells whether it is still the same piece.
        var third = game.SetPiece(5, 5, HORIZONTAL_STRIPED, DraggedColor).Handle;
        game.Swap(5, 4, new(-1, 0));
        // The wait ends either way, when the piece is gone or when it goes off. The handle is
        // checked first, so Item is read only while it is valid, and the last assertion then tells
        // the two cases apart.
        Assert.True(game.World.RunUntil(() => !third.IsValid || third.Item!.destroying, 8));
        Assert.True(third.IsValid);
    }

    [Fact]
    public void The_swapped_pair_is_known_while_it_poses()
    {
        using var game = SpecialPieceBoard.Open();
        var (dragged, partner) = (game.SetPiece(5, 4, PACKAGE, DraggedColor), game.SetPiece(4, 4, PACKAGE, PartnerColor));
        game.Swap(5, 4, new(-1, 0));
        Assert.True(game.World.RunUntil(() => JuiceCombo24.IsPairHeld(dragged), 1));
        // Item.usedItem and Item.usedItemSecond are static and name the swapped pair. Once they no
        // longer name these two, the hold must be over as well and usedItem must be empty.
        Assert.True(game.World.RunUntil(() => (Item.usedItem, Item.usedItemSecond) != (dragged, partner), 1));
        Assert.False(game.Do(() => JuiceCombo24.IsPairHeld(dragged)));
        Assert.Null(game.Do(() => Item.usedItem));
    }

    /// <summary>
    /// Both pieces are set before the snapshot is taken, so the pair itself is part of every count.
    /// </summary>
    private static PieceState[] PlacePair(SpecialPieceBoard game, ItemsTypes dragged, ItemsTypes partner) => game.Do(() =>
    {
        game.SetPiece(5, 4, dragged, DraggedColor);
        game.SetPiece(4, 4, partner, PartnerColor);
        return CapturePieces(game);
    });

    /// <summary>
    /// The generation is kept beside the reference, because an active piece whose generation has
    /// changed no longer counts as the one that was captured.
    /// </summary>
    private sealed record PieceState(Item Piece, int Generation, int Color);

    /// <summary>
    /// Reads the live field, so callers run it inside Do.
    /// </summary>
    private static PieceState[] CapturePieces(SpecialPieceBoard game) =>
        [.. game.Field.GetItems().Select(static piece => new PieceState(piece, piece.Juice24Generation, piece.color))];

    /// <summary>
    /// Fails after eight seconds without a falling piece, so a strike that never came is not
    /// mistaken for one that cleared nothing.
    /// </summary>
    private static void WaitForFall(SpecialPieceBoard game) =>
        Assert.True(game.World.RunUntil(() => game.Field.GetItems().Exists(static piece => piece.falling), 8), "nothing falls");

    /// <summary>How many have left their cells for good or are about to.</summary>
    private static int CountRemoved(SpecialPieceBoard game, PieceState[] before, int? color = null) => game.Do(() => before.Count(one =>
        (color == null || one.Color == color)
        && (!one.Piece.IsActive || one.Piece.destroying || one.Piece.Juice24Generation != one.Generation || one.Piece.square?.Item != one.Piece)));

    /// <summary>A bear that bursts in a match takes off alone: a fruit it was swapped with is no partner and stays on the board.</summary>
    [Fact]
    public void A_bear_leaves_the_fruit_it_was_swapped_with()
    {
        const string Level = """
            moves 30
            colours 6
            stars 1 2 3
            goal Cherries 1

            board
            cells   pieces
            ......  012345
            ......  345012
            ......  00c234
            ......  24.501
            ......  012345
            ......  345012

            piece 2,3 kind=MARMALADE colour=0
            """;
        using var game = new Level.TestLevel(Level).Start();
        // The bear goes up from row 3 to row 2 and completes three of colour 0 in columns 0 to 2,
        // while the fruit marked c comes down to (2, 3).
        game.Swap(2, 3, new(0, 1));
        game.World.Run(0.1f);
        game.WaitUntilSettled();
        Assert.Contains(game.Manager.field!.squaresArray, cell => cell.Item?.currentType == INGREDIENT);
    }

    [Fact]
    public void A_bear_takes_off_with_a_time_bomb_although_only_the_bomb_is_matched()
    {
        using var game = SpecialPieceBoard.Open();
        foreach (var col in (int[])[2, 3]) game.SetPiece(col, 5, NONE, PartnerColor);
        game.SetPiece(4, 4, TimeBomb, PartnerColor);
        var bear = game.SetPiece(4, 5, MARMALADE, DraggedColor);
        // The time bomb comes down to (4, 5) and completes columns 2 to 4 of row 5. The bear, of
        // another colour, lands on (4, 4) outside that line and must still be on its way out 0.4
        // seconds later.
        game.Swap(4, 5, new(0, 1));
        game.World.Run(0.4f);
        Assert.True(bear.destroying);
        game.AssertBoardSettles();
    }
}
