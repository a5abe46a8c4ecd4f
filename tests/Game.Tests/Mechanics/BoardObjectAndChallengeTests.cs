/*
 * Checks how objects on the board react to matches and special pieces, how faulty objects are
 * reported, and how destroyed objects count in the cash challenge. Most tests write a small level
 * as text, start it, hit cells with HitCellWithSpecialPiece or make a swap, and read the result
 * through GetObjectAt or the target counters. The hit value carries state from one call to the
 * next: passing it on continues the same hit, and leaving it out begins a new one. The last two
 * tests need no level and call the challenge classes directly.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Mechanics;

/// <summary>Tests the objects on the board, such as vases. Also tests the ten-step challenge, because some of its steps count destroyed objects.</summary>
public class BoardObjectAndChallengeTests
{
    /// <summary>
    /// Row numbers grow downwards, but the direction down has a negative y. Swapping column 1, row
    /// 0 with this direction therefore puts its heart into row 1, between the hearts in columns 0
    /// and 2.
    /// </summary>
    private static readonly Vector2 Down = new(0, -1);

    /// <summary>
    /// Creates a level with the given objects. In the board below, 0 is a heart. Moving the 0 in the first row down makes a match of three hearts.
    /// </summary>
    private static TestLevel CreateLevelWithObjects(string objects, string extraLines = "") => new($"""
        moves 9
        colours 5
        stars 10 20 30

        board
        pieces
        101234
        020340
        ......
        ......
        ......
        ......

        {string.Join('\n', objects.Split(", ").Select(static text => "mechanic " + text))}
        {extraLines}
        """);

    /// <summary>
    /// The level must be started, because the field is used without a null check. The result can
    /// still be null despite its type: a cell whose object was destroyed gives null, and one test
    /// relies on that.
    /// </summary>
    private static MechanicInstance GetObjectAt(TestLevel game, int col, int row) => game.Manager.field!.GetSquare(col, row)!.Mechanic!;

    /// <summary>
    /// Hits a cell in the same way as a special piece does. If the same special piece hits several cells, pass the returned value to the next call.
    /// </summary>
    private static MechanicHit HitCellWithSpecialPiece(TestLevel game, int col, int row, MechanicHit hit = default) => game.RunInWorld(() =>
    {
        // TryHitTop changes the hit through the reference. The lambda works on this method's own
        // copy, so the changed value reaches the caller only through the return value.
        MechanicInteractions.TryHitTop(game.Manager.field!.GetSquare(col, row), ref hit);
        return hit;
    });

    [Fact]
    public void A_match_hits_an_object_only_once_even_if_several_pieces_touch_it()
    {
        // Entries are separated by a comma and a space, while the coordinates have a comma without
        // a space, so this text gives two objects.
        using var game = CreateLevelWithObjects("1,2 puffs, 4,2 comb").Start();
        game.Swap(1, 0, Down);
        game.World.RunForSeconds(0.5f);
        // The match fills columns 0 to 2 of row 1, directly above the puffs. The comb in column 4
        // is away from the match and shows that distant objects are not hit.
        Assert.Equal((1, 0), (GetObjectAt(game, 1, 2).State.Progress, GetObjectAt(game, 4, 2).State.Progress));
    }

    [Fact]
    public void A_colour_bomb_swap_hits_a_neighbouring_object_exactly_twice()
    {
        using var game = new TestLevel("moves 9\ncolours 5\ngoal Hearts 99\n\nboard\npieces\n041234\n.*0142\n041323\n......\n\nmechanic 0,1 samovar\n").Start();
        // Swaps the bomb in column 1 with the heart on its right. The samovar in column 0 has the
        // bomb beside it and hearts above and below, yet its progress must be exactly 2.
        game.Swap(1, 1, new(1, 0));
        game.World.RunForSeconds(0.6f);
        Assert.Equal(2, GetObjectAt(game, 0, 1).State.Progress);
    }

    [Fact]
    public void Collected_items_count_when_they_land_but_destroyed_objects_count_at_once()
    {
        using var game = CreateLevelWithObjects("1,2 cupboard cover-hits=0, 4,2 vase hits=1").Start();
        var goals = game.LevelData.TargetCounters;
        HitCellWithSpecialPiece(game, 1, 2);
        HitCellWithSpecialPiece(game, 4, 2);
        // Counters run down to zero in the order of the objects in the level. The vase needs one
        // hit and is at 0 immediately, while the cupboard stays at 4 until its item lands and then
        // shows 3.
        Assert.Equal([4, 0], goals.Select(static goal => goal.count));
        game.World.RunForSeconds(1);
        Assert.Equal([3, 0], goals.Select(static goal => goal.count));
    }

    [Fact]
    public void The_hit_that_opens_a_cover_does_not_hit_the_object_below_it()
    {
        using var game = CreateLevelWithObjects("2,3 cover_1 width=2 height=1, 2,3 comb", "piece 3,3 colour=0").Start();
        var hit = HitCellWithSpecialPiece(game, 2, 3);
        Assert.False(GetObjectAt(game, 2, 3).IsCover);
        // Passes on the hit that opened the cover, so the comb now on top must stay at 0. The next
        // call starts a new hit, and that one counts.
        HitCellWithSpecialPiece(game, 2, 3, hit);
        Assert.Equal(0, GetObjectAt(game, 2, 3).State.Progress);
        HitCellWithSpecialPiece(game, 2, 3);
        Assert.Equal(1, GetObjectAt(game, 2, 3).State.Progress);

        // The cover also hid the cell in column 3, row 3. This cell must still contain its piece from the level file.
        HitCellWithSpecialPiece(game, 3, 3);
        // The extra level line gave this cell colour 0. The piece must survive the hit as well,
        // because a missing item would give null and not 0.
        Assert.Equal(0, game.RunInWorld(() => game.Manager.field!.GetSquare(3, 3)!.Item?.color));
    }

    [Fact]
    public void Lanterns_can_be_hit_only_in_the_order_of_their_numbers()
    {
        using var game = CreateLevelWithObjects("0,5 lantern relay=2, 2,3 lantern relay=1, 4,4 lantern relay=3").Start();
        HitCellWithSpecialPiece(game, 0, 5);
        // Lantern 1 is open from the start. Lantern 2 is still closed, so the hit on it has no
        // effect.
        Assert.Equal((false, true), (GetObjectAt(game, 0, 5).State.IsOpen, GetObjectAt(game, 2, 3).State.IsOpen));
        HitCellWithSpecialPiece(game, 2, 3);
        var lastHit = HitCellWithSpecialPiece(game, 2, 3);
        // The second hit on lantern 1 opens lantern 2. The same hit is passed on here, so lantern
        // 2 must be open but still have no progress, and lantern 3 must stay closed.
        HitCellWithSpecialPiece(game, 0, 5, lastHit);
        Assert.Equal((true, 0, false), (GetObjectAt(game, 0, 5).State.IsOpen, GetObjectAt(game, 0, 5).State.Progress, GetObjectAt(game, 4, 4).State.IsOpen));
        // The flame is only a passing effect: it must exist right after the relay and be gone half
        // a second later.
        Assert.NotNull(game.RunInWorld(() => game.World.Scenes.FindObject("Relay flame")));
        game.World.RunForSeconds(0.5f);
        Assert.Null(game.RunInWorld(() => game.World.Scenes.FindObject("Relay flame")));
    }

    [Fact]
    public void Destroying_a_honeycomb_also_destroys_the_honeycombs_that_touch_it()
    {
        using var game = CreateLevelWithObjects("2,3 comb, 3,3 comb, 3,4 comb, 0,5 comb").Start();
        HitCellWithSpecialPiece(game, 3, 4);
        // The second hit destroys the comb in column 3, row 4. The destruction spreads through
        // column 3, row 3 to column 2, row 3, which does not touch the first one. Of four combs
        // only the distant one in column 0 is left, so the counter shows 1.
        HitCellWithSpecialPiece(game, 3, 4);
        Assert.Null(GetObjectAt(game, 2, 3));
        Assert.Equal(1, game.LevelData.TargetCounters.Single().count);
        Assert.Equal(0, GetObjectAt(game, 0, 5).State.Progress);
    }

    [Fact]
    public void Only_neighbouring_covers_of_equal_thickness_are_drawn_as_one()
    {
        using var game = CreateLevelWithObjects("1,3 cover_2 width=2 height=2, 3,3 cover_1 width=1 height=1").Start();
        var (thick, thin) = (GetObjectAt(game, 1, 3), GetObjectAt(game, 3, 3));
        var mechanics = game.RunInWorld(() => MechanicBoard.Ensure(game.Manager.field!));
        // A local function, so each call computes the masks again from the current state of the
        // board and the two checks can be compared.
        int[] GetJoinMasks() => [mechanics.CoverSurfaceMask(thick, 1, 1), mechanics.CoverSurfaceMask(thick, 1, 2), mechanics.RoundedCoverMask(thin, 0)];
        Assert.Equal([2 + 4 + 8 + 64, 4 + 8 + 64, 8], GetJoinMasks());
        HitCellWithSpecialPiece(game, 3, 3);
        // With the thin cover gone, the first mask loses its 2 and the mask of the thin cover
        // drops from 8 to 0. The second mask is unchanged, so it did not depend on the thin cover.
        Assert.Equal([4 + 8 + 64, 4 + 8 + 64, 0], GetJoinMasks());
    }

    [Fact]
    public void A_move_advances_gates_and_time_bombs_only_on_the_current_board()
    {
        const string board = "\nboard bomb-turns=12\npieces\n......\n......\n......\n......\n.....t\n\nmechanic 1,1 gate\n";
        // The same text is used twice, which gives two identical boards. After one move any
        // difference between them comes from that move.
        using var game = new TestLevel("moves 9\ncolours 5\n" + board + board).Start();
        Assert.True(new Cells.RandomMovePlayer(game, 1).TryMakeRandomMove());
        game.WaitUntilBoardSettles();
        // Gates start open, so the move closes the one on the first board and leaves the second as
        // it was. In the same way the first bomb goes from 12 to 11 and the second keeps 12.
        Assert.Equal([false, true], game.Manager.fieldBoards.Select(static board => board.GetSquare(1, 1)!.Mechanic!.State.IsOpen));
        Assert.Equal([11, 12], game.Manager.fieldBoards.Select(static board => board.GetItems().OfType<itemTimeBomb>().Single().timer));
    }

    // ---- invalid levels

    private const string InvalidObjectHitCountMessage = "(1,2) Porcelain vase: Invalid per-placement override.";

    [Fact]
    public void Opening_a_level_with_an_invalid_object_shows_a_notice_on_the_map()
    {
        // The level is not started here, because the error must already be found when its menu
        // opens on the map.
        using var game = CreateLevelWithObjects("1,2 vase hits=-1");
        game.RunInWorld(() => InitScript.OpenMenuPlay(TestLevel.LevelNumber));
        Assert.NotNull(game.RunInWorld(() => game.World.Scenes.FindObject("LevelNotice")));
        Assert.Equal([$"Invalid mechanics: Board 1: {InvalidObjectHitCountMessage}"], game.LoggedErrors);
    }

    /// <summary>
    /// This test makes an object invalid after the player has paid a heart to start the level. The game therefore finds the error only when it creates the
    /// board.
    /// </summary>
    [Fact]
    public void A_board_that_fails_to_load_returns_the_heart_and_opens_the_map()
    {
        using var game = CreateLevelWithObjects("1,2 vase");
        game.RunInWorld(() =>
        {
            // The handler must be added before StartGame, because it changes level data that is
            // already loaded. The map has then seen a valid vase, and only the creation of the
            // board meets the count of -1.
            LevelManager.OnEnterGame += () => LevelManager.THIS.levelData!.fields[0].mechanics[0].hitsOverride = -1;
            GUIUtils.StartGame();
        });
        game.World.RunForSeconds(1);
        // The stored hearts must be back at 5 and the state back on the map, so the player pays
        // nothing for a level that could not begin.
        Assert.Equal((GameState.Map, 5), (game.State, game.World.Storage.GetInt("Lifes")));
        Assert.Equal([$"Invalid mechanics: {InvalidObjectHitCountMessage}"], game.LoggedErrors);
        Assert.NotNull(game.RunInWorld(() => game.World.Scenes.FindObject("LevelNotice")));
    }

    // ---- progress in the ten-step challenge

    [Theory]
    [InlineData(3, "1,3 nougat", 5 + 3)]
    [InlineData(4, "1,3 nougat", 5)]
    [InlineData(1, "1,3 nougat", 5 + 3)]
    public void Destroyed_objects_count_for_a_challenge_only_if_its_current_step_needs_them(int currentStep, string objects, int expectedCount)
    {
        using var game = CreateLevelWithObjects(objects);
        var storage = game.World.Storage;
        // The current step and its earlier count of 5 are stored before Start, so that the attempt
        // begins with them.
        storage.Set("user_step_num_chbig", currentStep);
        storage.Set($"chbig_tedadBeforLevel_{currentStep}", 5);
        game.Manager.ConfigureCashChallenge(enabled: true, "spring");
        game.Start();
        // Each call is a new hit on one of three cells in row 3. Steps 1 and 3 count all three, 5
        // + 3 = 8, while step 4 keeps its 5.
        for (var col = 1; col <= 3; col++) HitCellWithSpecialPiece(game, col, 3);
        // Raises the score far above the 30 points of the third star. The stored count is read
        // only after the win state is reached.
        game.RunInWorld(() => LevelManager.Score = 1000);
        Assert.True(game.WaitForState(GameState.Win), game.StateDescription);
        Assert.Equal((expectedCount, "spring"), (storage.GetInt($"chbig_tedadBeforLevel_{currentStep}"), storage.GetText("cash_v2.ui_event")));
    }

    [Fact]
    public void Challenge_progress_counts_only_for_the_current_attempt_and_step()
    {
        var attempt = new CashChallengeAttempt();
        attempt.Begin(true, "spring", 4);
        var previousGeneration = attempt.Generation;
        // Beginning again gives a new generation even with the same event and step, so the first
        // Add below, which still carries the old number, must be ignored.
        attempt.Begin(true, "spring", 4);
        attempt.Add(4, 2, previousGeneration);
        attempt.Add(3, 2, attempt.Generation);
        attempt.Add(4, int.MaxValue, attempt.Generation);
        // Adding 1 to int.MaxValue must leave the count at the maximum and not wrap round to a
        // negative number.
        attempt.Add(4, 1, attempt.Generation);
        Assert.Equal((int.MaxValue, 0), (attempt.Count(4), attempt.Count(3)));
        // Tuple elements are evaluated from left to right. The first call returns the count and
        // clears it, so the second returns 0 and nothing can be paid in twice.
        Assert.Equal((int.MaxValue, 0), (attempt.TakeCollectedCount(), attempt.TakeCollectedCount()));
        // An empty event name must leave the attempt closed, even though it is enabled.
        attempt.Begin(true, "", 4);
        Assert.False(attempt.Open);
    }

    [Fact]
    public void Every_third_win_in_a_row_earns_a_challenge_flag()
    {
        var (streak, flags) = (0, "");
        // The old streak is read as an argument before the call writes the new one back. The third
        // win gives the flag, and the fourth gives none because counting starts again.
        for (var win = 0; win < 4; win++) flags += CashChallengeRules.WinFlag(streak, out streak) ? "F" : ".";
        Assert.Equal("..F.", flags);
    }
}
