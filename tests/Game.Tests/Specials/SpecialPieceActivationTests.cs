using Tarnvik.Game.Tests.Level;
using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Game.Tests.Specials;

/// <summary>
/// Tests how special pieces start to explode. Two swapped special pieces first pause the board, and the board must always continue afterwards.
/// </summary>
public class SpecialPieceActivationTests
{
    [Theory]
    [InlineData(0.35f)] // during the short animation before the effect
    [InlineData(1.2f)] // while the colour bomb is changing other pieces
    public void A_special_pair_finishes_after_the_app_was_paused_during_its_activation(float secondsBeforePause)
    {
        using var game = SpecialPieceTestBoard.Open();
        game.SetPiece(4, 4, MULTICOLOR, 0);
        game.SetPiece(5, 4, VERTICAL_STRIPED, 3);
        game.Swap(4, 4, new Vector2(1, 0));
        game.World.RunForSeconds(secondsBeforePause);
        game.World.NotifyFocus(false);
        game.World.NotifyPause(true);
        game.World.NotifyPause(false);
        game.World.NotifyFocus(true);
        game.AssertBoardSettles();
        Assert.Equal(29, game.Manager.levelData!.limit);
        Assert.True(game.RunInWorld(static () => LevelManager.Score) > 500);
    }

    [Fact]
    public void A_flying_bear_that_gets_stuck_hits_its_target_after_a_timeout()
    {
        using var game = SpecialPieceTestBoard.Open().AddPossibleMove();
        var bear = game.SetPiece(4, 4, MARMALADE, 0);
        game.RunInWorld(() => bear.DestroyItem());
        game.World.RunForSeconds(0.3f);
        var flight = game.RunInWorld(() => game.World.Scenes.GetAllComponents<MarmaladeFly>().First(static component => component.IsActive));
        game.RunInWorld(() => flight.Object.CancelTweens());
        game.World.RunForSeconds(2);
        Assert.True(flight.IsActive);
        Assert.True(game.World.RunUntil(() => !flight.IsActive && !game.Manager.HasPendingBoardWork67(), 8));
        Assert.Contains(game.World.Log.Lines, static line => line.Text.Contains("BearFinish", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(VERTICAL_STRIPED, MARMALADE, 0.18f)]
    [InlineData(PACKAGE, HORIZONTAL_STRIPED, 0.3f)]
    [InlineData(PACKAGE, NONE, 0)]
    public void A_special_pair_cannot_be_destroyed_during_its_pause_before_activation(ItemsTypes firstType, ItemsTypes secondType, float expectedPauseSeconds)
    {
        using var game = SpecialPieceTestBoard.Open();
        var (firstPiece, secondPiece) = (game.SetPiece(2, 2, firstType, 0), game.SetPiece(3, 2, secondType, 3));
        game.RunInWorld(() =>
        {
            var activationPause = JuiceCombo24.BeginPair(firstPiece, secondPiece);
            Assert.Equal(expectedPauseSeconds, activationPause?.Duration ?? 0);
            if (activationPause == null) return;
            Assert.Same(activationPause, JuiceCombo24.BeginPair(secondPiece, firstPiece));
            Assert.Null(JuiceCombo24.Begin(firstPiece, secondPiece, 0.2f, isPairAnimation: false));
            firstPiece.DestroyItem();
            Assert.Equal((false, true, true, false), (firstPiece.destroying, game.Manager.StopFall, activationPause.Waiting, activationPause.Commit()));
        });
    }

    [Fact]
    public void A_special_pair_activates_only_once_and_without_a_second_pause()
    {
        using var game = SpecialPieceTestBoard.Open();
        var (firstPiece, secondPiece) = (game.SetPiece(2, 2, VERTICAL_STRIPED, 0), game.SetPiece(3, 2, PACKAGE, 3));
        var activationPause = game.RunInWorld(() => JuiceCombo24.BeginPair(firstPiece, secondPiece))!;
        game.World.RunForSeconds(0.32f);
        game.RunInWorld(() =>
        {
            Assert.True(activationPause.Commit());
            var activation = JuiceCombo24.Begin(firstPiece, secondPiece, 0.16f, isPairAnimation: false)!;
            Assert.Equal((0, false, true), (activation.Duration, activation.Waiting, activation.Commit()));
            Assert.Null(JuiceCombo24.Begin(firstPiece, secondPiece, 0.16f, isPairAnimation: false));
        });
    }

    [Fact]
    public void A_special_pair_that_never_finishes_its_activation_stops_blocking_the_board()
    {
        using var game = SpecialPieceTestBoard.Open();
        var (firstPiece, secondPiece) = (game.SetPiece(2, 2, VERTICAL_STRIPED, 0), game.SetPiece(3, 2, VERTICAL_STRIPED, 3));
        Assert.NotNull(game.RunInWorld(() => JuiceCombo24.Begin(firstPiece, secondPiece, 0.16f, isPairAnimation: false)));
        game.World.RunForSeconds(1.1f);
        Assert.True(game.RunInWorld(() => game.Manager.StopFall));
        game.World.RunForSeconds(0.2f);
        Assert.Equal((false, false, false), game.RunInWorld(() => (game.Manager.StopFall, firstPiece.IsActive, secondPiece.IsActive)));
        game.RunInWorld(game.Manager.FindMatches);
        game.AssertBoardSettles();
    }

    [Fact]
    public void Swapping_a_colour_bomb_with_a_time_bomb_does_not_activate_the_colour_bomb()
    {
        using var game = SpecialPieceTestBoard.Open();
        game.SetPiece(4, 4, TimeBomb, 0);
        var colorBomb = game.SetPiece(5, 4, MULTICOLOR, 3);
        // The time bomb and the colour bomb change places. Add two pieces that match the time bomb in its new cell, because otherwise the swap would be undone.
        game.SetPiece(5, 3, NONE, 0);
        game.SetPiece(5, 2, NONE, 0);
        game.Swap(5, 4, new(-1, 0));
        game.AssertBoardSettles();
        Assert.True(game.RunInWorld(() => colorBomb.IsActive && colorBomb.square?.Item == colorBomb));
    }

    /// <summary>
    /// A colour bomb that is swapped with a bear piece turns other pieces into bear pieces. When these are hit, they release bears that fly to a target.
    /// If one of these bear pieces is in a cage, the cage absorbs the first hit, and the piece only releases its bears after a second one.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_bear_piece_held_back_by_its_cage_releases_its_bears_when_it_is_hit_again(int movesLater)
    {
        using var game = SpecialPieceTestBoard.Open().AddPossibleMove();
        game.RunInWorld(() => game.Field.GetSquare(7, 4)!.CreateObstacle(SquareTypes.WireBlock, 1));
        game.SetPiece(4, 4, MULTICOLOR, 0);
        game.SetPiece(5, 4, MARMALADE, 4);
        game.Swap(4, 4, new(1, 0));
        game.AssertBoardSettles();
        game.RunInWorld(() =>
        {
            game.Manager.moveID += movesLater;
            Assert.Single(game.Field.GetItems().OfType<ItemMarmalade>()).DestroyItem();
        });
        Assert.True(game.World.RunUntil(
            () => game.World.Scenes.GetAllComponents<MarmaladeFly>().Any(static component => component is { IsActive: true, TargetItem: not null }), 2));
    }

    /// <summary>
    /// When a bear piece is destroyed, bears fly to targets on the board and hit them. Here, the only target is a rose, which needs several hits.
    /// </summary>
    [Fact]
    public void Bear_pieces_destroy_the_last_target_of_a_board_before_the_next_board_opens()
    {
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
        var rose = level.RunInWorld(() =>
        {
            foreach (var col in (ReadOnlySpan<int>)[0, 1]) level.Manager.field!.GetSquare(col, 0)!.Item!.SetType(MARMALADE);
            return level.Manager.field!.Object.Get<MechanicBoard>()!.Instances.Single();
        });
        level.Swap(0, 0, new(1, 0));
        Assert.True(level.World.RunUntil(() => level.Manager.CurrentSubLevel == 2, 4), level.StateDescription);
        Assert.True(rose.IsComplete);
    }

    /// <summary>If the level ends while special pieces created by a colour bomb explode one after another, the remaining explosions are cancelled.</summary>
    [Fact]
    public void Special_pieces_from_an_interrupted_colour_bomb_sequence_become_normal_again()
    {
        using var game = SpecialPieceTestBoard.Open();
        game.SetPiece(5, 4, MULTICOLOR, 0);
        game.SetPiece(4, 4, PACKAGE, 0);
        game.Swap(5, 4, new(-1, 0));
        Assert.True(game.World.RunUntil(() => game.Field.GetItems().Exists(static item => item.RainbowSequenceDispatched), 5));
        game.RunInWorld(() =>
        {
            Assert.True(RainbowBoosterSequence.BlocksResult(game.Field));
            RainbowBoosterSequence.GameStateChanging(game.Manager, GameState.PreFailed);
            var unfiredPieces = game.Field.GetItems().FindAll(static item => item is ItemPackage { destroying: false });
            Assert.NotEmpty(unfiredPieces);
            Assert.All(unfiredPieces, static piece => Assert.False(RainbowBoosterSequence.DeferActivation(piece)));
            Assert.False(RainbowBoosterSequence.BlocksResult(game.Field));
            Assert.DoesNotContain(game.Field.GetItems(), static piece => piece is ItemMulticolor);
        });
    }
}
