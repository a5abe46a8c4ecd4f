/*
 * Checks what a swap or hit of special pieces does to the board, mostly by comparing pieces
 * recorded beforehand with the pieces left afterwards. In the counting tests, a board is opened,
 * special pieces are written into cells next to each other, and CapturePieceStates takes a
 * snapshot before the swap or hit. The test then either stops at the first falling piece, where an
 * exact count is possible, or lets the board settle, where later matches can add to the count and
 * only a minimum holds. CountRemovedPieces compares the snapshot with the live pieces. The
 * remaining tests watch single pieces, goals or the game's record of the swapped pair.
 */
using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Game.Tests.Specials;

/// <summary>
/// Tests swaps of two special pieces, on a board of 9 × 9 cells without any matches.
/// Until the first piece falls, only the two special pieces can destroy others. So the tests can count what the pair has destroyed.
/// </summary>
public class SpecialPiecePairTests
{
    /// <summary>
    /// The board has colours 0 to 2 in even columns and 3 to 5 in odd ones. The partner starts in
    /// column 4 and the dragged piece in column 5, so after the swap each stands among colours of
    /// the other group. The rest of row 4 has only colours 1 and 4, so neither piece completes a
    /// line, and the removed pieces are due to the pair alone.
    /// </summary>
    private const int PartnerPieceColor = 0, DraggedPieceColor = 3;

    /// <param name="usesReleasedRules">True for the rules of the released game. False for simpler rules that only tests use.</param>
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
    public void Swapping_a_special_pair_immediately_destroys_the_expected_number_of_pieces(
        bool usesReleasedRules, ItemsTypes draggedType, ItemsTypes partnerType, int expectedPieces)
    {
        using var game = SpecialPieceTestBoard.Open(usesReleasedRules);
        var before = PlaceSpecialPair(game, draggedType, partnerType);
        game.Swap(5, 4, new(-1, 0));
        // The count must be taken at this moment. Once pieces fall, new matches can form and
        // destroy more than the pair did, so the board may settle only after the exact comparison.
        WaitUntilPiecesFall(game);
        Assert.Equal(expectedPieces, CountRemovedPieces(game, before));
        game.AssertBoardSettles();
    }

    /// <summary>
    /// These pairs destroy pieces one after another while others are already falling, so the test can only check the minimum number of destroyed pieces.
    /// </summary>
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
    public void Special_pairs_with_a_gradual_effect_destroy_at_least_the_expected_pieces(
        bool usesReleasedRules, ItemsTypes draggedType, ItemsTypes partnerType, int minPieces)
    {
        using var game = SpecialPieceTestBoard.Open(usesReleasedRules);
        var before = PlaceSpecialPair(game, draggedType, partnerType);
        game.Swap(5, 4, new(-1, 0));
        game.AssertBoardSettles();
        Assert.InRange(CountRemovedPieces(game, before), minPieces, 81);
        // A colour bomb destroys all pieces that have its partner's colour.
        if (draggedType != MULTICOLOR && partnerType != MULTICOLOR) return;
        // The bomb takes the colour of the other piece. With a dragged bomb that is colour 0:
        // three rows in each of five even columns make 15, and the partner, recoloured from 1 to
        // 0, makes 16. With the bomb as partner it is colour 3: 4 × 3 = 12 plus the dragged piece,
        // so 13.
        var color = partnerType == MULTICOLOR ? DraggedPieceColor : PartnerPieceColor;
        Assert.Equal(before.Count(state => state.Color == color), CountRemovedPieces(game, before, color));
    }

    [Theory]
    [InlineData(MULTICOLOR, MULTICOLOR, "ColourBombs 2")]
    [InlineData(VERTICAL_STRIPED, HORIZONTAL_STRIPED, "Striped 2")]
    [InlineData(PACKAGE, PACKAGE, "Wrapped 2")]
    [InlineData(MARMALADE, MARMALADE, "Bears 2")]
    [InlineData(PACKAGE, MARMALADE, "Wrapped 1", "Bears 1")]
    [InlineData(MARMALADE, VERTICAL_STRIPED, "Bears 1", "Striped 1")]
    public void Both_pieces_of_a_special_pair_count_toward_their_goals(ItemsTypes draggedType, ItemsTypes partnerType, params string[] goals)
    {
        // Each set of rules gets its own board, which is disposed at the end of its pass, before
        // the next one opens.
        foreach (var usesReleasedRules in new[] { true, false })
        {
            using var game = SpecialPieceTestBoard.Open(usesReleasedRules, goals: goals);
            PlaceSpecialPair(game, draggedType, partnerType);
            game.Swap(5, 4, new(-1, 0));
            WaitUntilPiecesFall(game);
            // The counters run down to 0. They are read at the first fall, so both pieces must
            // have been counted by then, without help from later matches.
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
    public void A_special_piece_that_is_hit_destroys_the_pieces_in_its_own_range(bool usesReleasedRules, ItemsTypes specialPieceType, int minPieces)
    {
        using var game = SpecialPieceTestBoard.Open(usesReleasedRules);
        // The snapshot comes after SetPiece, so that it holds the new colour 0, and before
        // DestroyItem, so that the hit piece itself is counted too.
        var before = game.RunInWorld(() =>
        {
            game.SetPiece(4, 4, specialPieceType, PartnerPieceColor);
            var pieces = CapturePieceStates(game);
            game.Field.GetSquare(4, 4)!.Item!.DestroyItem(showScore: true);
            return pieces;
        });
        // For these types the count is exact when the first piece falls. The other types are
        // checked only against the minimum, after the board has settled.
        if (specialPieceType is HORIZONTAL_STRIPED or VERTICAL_STRIPED or PACKAGE)
        {
            WaitUntilPiecesFall(game);
            Assert.Equal(minPieces, CountRemovedPieces(game, before));
        }
        game.AssertBoardSettles();
        Assert.InRange(CountRemovedPieces(game, before), minPieces, 81);
    }

    [Theory]
    [InlineData(HORIZONTAL_STRIPED)]
    [InlineData(PACKAGE)]
    public void All_pieces_converted_by_a_colour_bomb_explode_even_if_the_swap_makes_a_match(ItemsTypes partnerType)
    {
        using var game = SpecialPieceTestBoard.Open();
        game.SetPiece(4, 5, MULTICOLOR, DraggedPieceColor);
        game.SetPiece(4, 4, partnerType, PartnerPieceColor);
        // The swap moves the partner up to down, from row 4 to row 5, where it joins columns 2, 3
        // and 5 in a line of four with colour 0. So a match and the effect of the colour bomb
        // start from the same swap.
        foreach (var col in (int[])[2, 3, 5]) game.SetPiece(col, 5, NONE, PartnerPieceColor);
        game.Swap(4, 5, new(0, 1));
        // If a piece converted by the colour bomb doesn't explode, the game logs a warning, and AssertBoardSettles fails.
        game.AssertBoardSettles();
    }

    /// <summary>Each case contains the two swapped pieces and the smallest number of pieces that the swap must destroy.</summary>
    [Theory]
    [InlineData(NONE, MULTICOLOR, 16)]
    [InlineData(HORIZONTAL_STRIPED, MULTICOLOR, 45)]
    [InlineData(MARMALADE, MULTICOLOR, 45)]
    [InlineData(VERTICAL_STRIPED, HORIZONTAL_STRIPED, 17)]
    [InlineData(PACKAGE, VERTICAL_STRIPED, 45)]
    [InlineData(PACKAGE, PACKAGE, 77)]
    [InlineData(PACKAGE, MARMALADE, 30)]
    public void A_special_pair_swapped_right_after_a_fall_has_its_full_effect(ItemsTypes draggedType, ItemsTypes partnerType, int minPieces)
    {
        using var game = CreateBoardAfterPairLanded(draggedType, partnerType);
        // The snapshot is taken after the fall, because the fall has already removed one piece and
        // moved others.
        var before = game.RunInWorld(() => CapturePieceStates(game));
        game.Swap(5, 4, new(-1, 0));
        game.AssertBoardSettles();
        Assert.InRange(CountRemovedPieces(game, before), minPieces, 81);
    }

    [Fact]
    public void A_special_piece_created_right_after_a_fall_appears_where_the_drag_ends()
    {
        using var game = CreateBoardAfterPairLanded(NONE, NONE);
        game.Swap(5, 4, new(-1, 0));
        // The position is checked as soon as the striped piece exists. The line of four covers
        // rows 3 to 6 of column 4, so the piece could also appear in another of these cells, or
        // fall later.
        Assert.True(game.World.RunUntil(() => game.Field.GetItems().Exists(static piece => piece.currentType.IsStriped()), 2));
        Assert.True(game.RunInWorld(() => game.Field.GetSquare(4, 4)!.Item!.currentType.IsStriped()));
    }

    /// <summary>
    /// Creates a board on which the pieces in column 4 have just fallen by one cell. Moving the dragged piece into this column completes a line of four.
    /// </summary>
    private static SpecialPieceTestBoard CreateBoardAfterPairLanded(ItemsTypes draggedType, ItemsTypes partnerType)
    {
        // The caller owns the returned board and must dispose it.
        var game = SpecialPieceTestBoard.Open();
        game.SetPiece(5, 4, draggedType, PartnerPieceColor);
        game.SetPiece(4, 3, partnerType, DraggedPieceColor);
        foreach (var row in (int[])[2, 4, 5]) game.SetPiece(4, row, NONE, PartnerPieceColor);
        // Row 6 would otherwise have colour 0 (6 % 3) and form a line of three with rows 4 and 5
        // before anything is swapped.
        game.SetPiece(4, 6, NONE, 1);
        // Removing the bottom piece lowers the column by one. The partner goes from row 3 to row
        // 4, beside the dragged piece, and the pieces of colour 0 go from rows 2, 4 and 5 to rows
        // 3, 5 and 6. Only row 4 is then missing from the line.
        game.RunInWorld(() => game.Field.GetSquare(4, 8)!.Item!.DestroyItem());
        // Lets the destruction get under way first, since the wait below could otherwise end
        // before the column has fallen.
        game.World.RunForSeconds(0.1f);
        Assert.True(game.World.RunUntil(() => !game.Manager.HasPendingBoardWork67(), 8));
        return game;
    }

    [Theory]
    [InlineData(HORIZONTAL_STRIPED, VERTICAL_STRIPED)]
    [InlineData(PACKAGE, PACKAGE)]
    [InlineData(MULTICOLOR, PACKAGE)]
    [InlineData(MULTICOLOR, MARMALADE)]
    public void A_special_piece_hit_by_a_special_pair_explodes_with_its_own_effect(ItemsTypes draggedType, ItemsTypes partnerType)
    {
        using var game = SpecialPieceTestBoard.Open();
        game.SetPiece(5, 4, draggedType, PartnerPieceColor);
        game.SetPiece(4, 4, partnerType, DraggedPieceColor);
        // The third piece shares colour 3 with the partner, so a colour bomb dragged onto the
        // partner targets it as well. The handle tells this piece apart from a later one.
        var thirdPiece = game.SetPiece(5, 5, HORIZONTAL_STRIPED, DraggedPieceColor).CurrentHandle;
        game.Swap(5, 4, new(-1, 0));
        // The wait also ends if the piece vanishes without exploding. The next assertion tells the
        // two outcomes apart: the handle is still valid only if the piece was seen while being
        // destroyed.
        Assert.True(game.World.RunUntil(() => !thirdPiece.IsStillValid || thirdPiece.Item!.destroying, 8));
        Assert.True(thirdPiece.IsStillValid);
    }

    [Fact]
    public void The_game_remembers_the_swapped_pieces_until_they_explode()
    {
        using var game = SpecialPieceTestBoard.Open();
        var (dragged, partner) = (game.SetPiece(5, 4, PACKAGE, DraggedPieceColor), game.SetPiece(4, 4, PACKAGE, PartnerPieceColor));
        game.Swap(5, 4, new(-1, 0));
        Assert.True(game.World.RunUntil(() => JuiceCombo24.IsPairHeld(dragged), 1));
        // The tuples differ as soon as either of the two references changes. At that moment the
        // pair must no longer be held, and usedItem must already be null.
        Assert.True(game.World.RunUntil(() => (Item.usedItem, Item.usedItemSecond) != (dragged, partner), 1));
        Assert.False(game.RunInWorld(() => JuiceCombo24.IsPairHeld(dragged)));
        Assert.Null(game.RunInWorld(() => Item.usedItem));
    }

    private static PieceState[] PlaceSpecialPair(SpecialPieceTestBoard game, ItemsTypes draggedType, ItemsTypes partnerType) => game.RunInWorld(() =>
    {
        game.SetPiece(5, 4, draggedType, DraggedPieceColor);
        game.SetPiece(4, 4, partnerType, PartnerPieceColor);
        return CapturePieceStates(game);
    });

    /// <summary>
    /// Keeps the values from the time of the snapshot, because the Item is a live object whose
    /// colour and generation can change afterwards.
    /// </summary>
    private sealed record PieceState(Item Piece, int Generation, int Color);

    private static PieceState[] CapturePieceStates(SpecialPieceTestBoard game) =>
        [.. game.Field.GetItems().Select(static piece => new PieceState(piece, piece.Juice24Generation, piece.color))];

    /// <summary>
    /// Fails if no piece starts to fall within the limit, so a swap without any effect is reported
    /// here and not as a wrong count.
    /// </summary>
    private static void WaitUntilPiecesFall(SpecialPieceTestBoard game) =>
        Assert.True(game.World.RunUntil(() => game.Field.GetItems().Exists(static piece => piece.falling), 8), "nothing falls");

    /// <summary>Counts the pieces that have left their cells for good, or are being destroyed.</summary>
    private static int CountRemovedPieces(SpecialPieceTestBoard game, PieceState[] before, int? color = null) => game.RunInWorld(() => before.Count(state =>
        (color == null || state.Color == color)
        && (!state.Piece.IsActive || state.Piece.destroying || state.Piece.Juice24Generation != state.Generation || state.Piece.square?.Item != state.Piece)));

    /// <summary>A matched bear flies away to destroy a target. The fruit that was swapped with the bear must stay on the board.</summary>
    [Fact]
    public void A_matched_bear_does_not_remove_the_fruit_it_was_swapped_with()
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
        // In a type name, Level means the namespace and not the constant above, which is the
        // argument.
        using var game = new Level.TestLevel(Level).Start();
        game.Swap(2, 3, new(0, 1));
        game.World.RunForSeconds(0.1f);
        game.WaitUntilBoardSettles();
        Assert.Contains(game.Manager.field!.squaresArray, cell => cell.Item?.currentType == INGREDIENT);
    }

    [Fact]
    public void A_bear_swapped_with_a_time_bomb_activates_even_if_only_the_bomb_is_matched()
    {
        using var game = SpecialPieceTestBoard.Open();
        foreach (var col in (int[])[2, 3]) game.SetPiece(col, 5, NONE, PartnerPieceColor);
        // Swapped down to row 5, the bomb completes a line of colour 0 with columns 2 and 3. The
        // bear moves up to row 4 with colour 3, where it matches nothing, so only the swap can
        // activate it.
        game.SetPiece(4, 4, TimeBomb, PartnerPieceColor);
        var bear = game.SetPiece(4, 5, MARMALADE, DraggedPieceColor);
        game.Swap(4, 5, new(0, 1));
        game.World.RunForSeconds(0.4f);
        Assert.True(bear.destroying);
        game.AssertBoardSettles();
    }
}
