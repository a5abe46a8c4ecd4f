/*
 * Checks what keeps a board waiting, such as a posing pair, a bear in flight or a line of
 * boosters, and that the wait ends by a commit, a timeout or a change of state. A test places
 * pieces at fixed cells, starts the effect by a swap or a direct call, and runs the world to a
 * moment just before or after the wait should end. Time moves only through calls such as Run,
 * RunUntil and AssertBoardSettles, so checks within one Do block see a single moment.
 */
using Tarnvik.Game.Tests.Level;
using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Game.Tests.Specials;

/// <summary>What holds a board while special pieces get ready, and that it always lets go.</summary>
public class HoldingTests
{
    [Theory]
    [InlineData(0.35f)] // they pose
    [InlineData(1.2f)] // the sweets are being turned
    public void A_pair_ends_well_when_the_window_was_left_in_the_middle_of_it(float seconds)
    {
        using var game = SpecialPieceBoard.Open();
        game.SetPiece(4, 4, MULTICOLOR, 0);
        game.SetPiece(5, 4, VERTICAL_STRIPED, 3);
        game.Swap(4, 4, new Vector2(1, 0));
        game.World.Run(seconds);
        // Focus goes before the pause and returns after it, as when an app is sent to the
        // background and fetched back. No time runs in between, so the pair has to go on from
        // where it stood.
        game.World.Focus(false);
        game.World.Pause(true);
        game.World.Pause(false);
        game.World.Focus(true);
        game.AssertBoardSettles();
        // The limit is compared exactly, so a swap that the interruption charged twice or gave
        // back would fail here. The score shows that the pair did strike.
        Assert.Equal(29, game.Manager.levelData!.limit);
        Assert.True(game.Do(static () => LevelManager.Score) > 500);
    }

    [Fact]
    public void A_bear_that_hangs_in_the_air_is_made_to_strike()
    {
        using var game = SpecialPieceBoard.Open().WithPossibleMove();
        var bear = game.SetPiece(4, 4, MARMALADE, 0);
        game.Do(() => bear.DestroyItem());
        game.World.Run(0.3f);
        // First throws if no bear is in the air after these 0.3 seconds.
        var flight = game.Do(() => game.World.Scenes.AllComponents<MarmaladeFly>().First(static one => one.IsActive));
        // Without its motion the bear cannot arrive by itself. It still hangs there two seconds
        // later and must be finished within the next eight. The log has to mention BearFinish, so
        // a flight that merely vanished would not pass.
        game.Do(() => flight.Object.StopMotion());
        game.World.Run(2);
        Assert.True(flight.IsActive);
        Assert.True(game.World.RunUntil(() => !flight.IsActive && !game.Manager.HasPendingBoardWork67(), 8));
        Assert.Contains(game.World.Log.Lines, static line => line.Text.Contains("BearFinish", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(VERTICAL_STRIPED, MARMALADE, 0.18f)]
    [InlineData(PACKAGE, HORIZONTAL_STRIPED, 0.3f)]
    [InlineData(PACKAGE, NONE, 0)]
    public void A_pair_poses_and_nothing_else_may_take_it(ItemsTypes one, ItemsTypes other, float seconds)
    {
        using var game = SpecialPieceBoard.Open();
        var (a, b) = (game.SetPiece(2, 2, one, 0), game.SetPiece(3, 2, other, 3));
        game.Do(() =>
        {
            var pose = JuiceCombo24.BeginPair(a, b);
            // The types decide the length of the pose. With an ordinary piece as partner (NONE)
            // there is none: BeginPair returns null, which is read here as 0.
            Assert.Equal(seconds, pose?.Duration ?? 0);
            if (pose == null) return;
            // Asking again with the pieces exchanged returns the running pose and starts no second
            // one, while Begin is refused as long as the pair is held.
            Assert.Same(pose, JuiceCombo24.BeginPair(b, a));
            Assert.Null(JuiceCombo24.Begin(a, b, 0.2f, presentation: false));
            // The blow must leave the held piece as it is. Commit returns false because no time
            // has passed and the pose is still waiting.
            a.DestroyItem();
            Assert.Equal((false, true, true, false), (a.destroying, game.Manager.StopFall, pose.Waiting, pose.Commit()));
        });
    }

    [Fact]
    public void What_has_posed_acts_at_once_and_only_once()
    {
        using var game = SpecialPieceBoard.Open();
        var (a, b) = (game.SetPiece(2, 2, VERTICAL_STRIPED, 0), game.SetPiece(3, 2, PACKAGE, 3));
        var pose = game.Do(() => JuiceCombo24.BeginPair(a, b))!;
        // Long enough for the pose to stop waiting, so that Commit succeeds below.
        game.World.Run(0.32f);
        game.Do(() =>
        {
            Assert.True(pose.Commit());
            // The pair has already posed, so the 0.16 seconds asked for are dropped: the charge
            // lasts 0 and commits at once. After that commit Begin returns null, which keeps the
            // pair from acting twice.
            var charge = JuiceCombo24.Begin(a, b, 0.16f, presentation: false)!;
            Assert.Equal((0, false, true), (charge.Duration, charge.Waiting, charge.Commit()));
            Assert.Null(JuiceCombo24.Begin(a, b, 0.16f, presentation: false));
        });
    }

    [Fact]
    public void A_beat_that_nobody_commits_lets_the_board_go()
    {
        using var game = SpecialPieceBoard.Open();
        var (a, b) = (game.SetPiece(2, 2, VERTICAL_STRIPED, 0), game.SetPiece(3, 2, VERTICAL_STRIPED, 3));
        Assert.NotNull(game.Do(() => JuiceCombo24.Begin(a, b, 0.16f, presentation: false)));
        // The hold lasts well beyond its 0.16 seconds, since a commit may still come. It is there
        // after 1.1 seconds and gone after 1.3, and both pieces leave the board with it.
        game.World.Run(1.1f);
        Assert.True(game.Do(() => game.Manager.StopFall));
        game.World.Run(0.2f);
        Assert.Equal((false, false, false), game.Do(() => (game.Manager.StopFall, a.IsActive, b.IsActive)));
        // No swap has been made, so the test itself starts the search for matches.
        game.Do(game.Manager.FindMatches);
        game.AssertBoardSettles();
    }

    [Fact]
    public void A_colour_bomb_beside_a_time_bomb_stays_as_it_is()
    {
        using var game = SpecialPieceBoard.Open();
        game.SetPiece(4, 4, TimeBomb, 0);
        var bomb = game.SetPiece(5, 4, MULTICOLOR, 3);
        // The time bomb completes a line where it lands, so the swap stands.
        game.SetPiece(5, 3, NONE, 0);
        game.SetPiece(5, 2, NONE, 0);
        game.Swap(5, 4, new(-1, 0));
        game.AssertBoardSettles();
        // The cell must still point back to the bomb, so a bomb that is active but has lost its
        // place would not pass.
        Assert.True(game.Do(() => bomb.IsActive && bomb.square?.Item == bomb));
    }

    /// <summary>A colour bomb turns caged sweets into bears, too, but a cage takes the blow that lets the others fly.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_bear_that_its_cage_has_kept_back_flies_on_its_own(int movesLater)
    {
        using var game = SpecialPieceBoard.Open().WithPossibleMove();
        game.Do(() => game.Field.GetSquare(7, 4)!.CreateObstacle(SquareTypes.WireBlock, 1));
        game.SetPiece(4, 4, MULTICOLOR, 0);
        game.SetPiece(5, 4, MARMALADE, 4);
        game.Swap(4, 4, new(1, 0));
        game.AssertBoardSettles();
        game.Do(() =>
        {
            // With 0 the second blow falls in the same move as the first, with 1 in a later one,
            // and the bear must fly in both cases. Single also demands that exactly one bear was
            // kept back.
            game.Manager.moveID += movesLater;
            Assert.Single(game.Field.GetItems().OfType<ItemMarmalade>()).DestroyItem();
        });
        Assert.True(game.World.RunUntil(() => game.World.Scenes.AllComponents<MarmaladeFly>().Any(static one => one is { IsActive: true, TargetItem: not null }), 2));
    }

    /// <summary>Where nothing comes in, bears wait as long as one of them flies to what can take several blows, and no longer.</summary>
    [Fact]
    public void Bears_take_turns_at_the_last_object_of_a_bare_board_and_then_let_the_next_one_come()
    {
        // With entry=no in all four columns nothing refills the first board, so the pieces that
        // lie there must be enough to finish the rose.
        using var level = new TestLevel("""
            moves 30
            colours 4
            stars 100000 200000 300000
            goal Hearts 99

            board never-reshuffled left-when-stuck
            cells
            ....
            ##..

            mechanic 2,0 rose goal=no
            cell 0,0 entry=no
            cell 1,0 entry=no
            cell 2,0 entry=no
            cell 3,0 entry=no

            board
            cells
            ...
            ...
            ...
            """).Start();
        // The rose is fetched before the swap, because the field may be that of the second board
        // afterwards.
        var rose = level.Do(() =>
        {
            foreach (var col in (ReadOnlySpan<int>)[0, 1]) level.Manager.field!.GetSquare(col, 0)!.Item!.SetType(MARMALADE);
            return level.Manager.field!.Object.Get<MechanicBoard>()!.Instances.Single();
        });
        level.Swap(0, 0, new(1, 0));
        Assert.True(level.World.RunUntil(() => level.Manager.CurrentSubLevel == 2, 4), level.StateDescription);
        Assert.True(rose.IsComplete);
    }

    /// <summary>A line of boosters that one colour bomb has made is broken off when the game leaves the state.</summary>
    [Fact]
    public void Boosters_that_were_not_fired_are_ordinary_ones_again()
    {
        using var game = SpecialPieceBoard.Open();
        game.SetPiece(5, 4, MULTICOLOR, 0);
        game.SetPiece(4, 4, PACKAGE, 0);
        game.Swap(5, 4, new(-1, 0));
        // The wait stops at the first booster that has been fired, while others of the line have
        // yet to go off.
        Assert.True(game.World.RunUntil(() => game.Field.GetItems().Exists(static one => one.RainbowSequenceDispatched), 5));
        game.Do(() =>
        {
            Assert.True(RainbowBoosterSequence.BlocksResult(game.Field));
            RainbowBoosterSequence.GameStateChanging(game.Manager, GameState.PreFailed);
            var waiting = game.Field.GetItems().FindAll(static one => one is ItemPackage { destroying: false });
            // Assert.All passes on an empty list, so at least one waiting booster has to be found
            // first.
            Assert.NotEmpty(waiting);
            Assert.All(waiting, static one => Assert.False(RainbowBoosterSequence.DeferActivation(one)));
            Assert.False(RainbowBoosterSequence.BlocksResult(game.Field));
            Assert.DoesNotContain(game.Field.GetItems(), static one => one is ItemMulticolor);
        });
    }
}
