/*
 * Checks the gift of special pieces that a win streak earns at level start, and how the streak
 * itself changes. Most tests build a GiftTestLevel, which stores a streak, starts a level and
 * counts how often the start goes ahead without a gift. They then wait for a gift phase, interrupt
 * or let it finish, and end in the shared check that play begins exactly once. The last test needs
 * no level and measures the particle effects alone.
 */
using Tarnvik.Forge;
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

public class WinStreakGiftTests
{
    /// <summary>
    /// Owns a running level with a small board on which the gift has few places to go. The top row
    /// has two pieces set in advance, the two middle rows are covered by w layers, and the bottom
    /// row is chosen by the test.
    /// </summary>
    private sealed class GiftTestLevel : IDisposable
    {
        /// <summary>
        /// The layers are six characters, one for each cell of the bottom row, where w keeps the
        /// gift out: "ww..ww" leaves two free cells.
        /// </summary>
        public GiftTestLevel(int winStreak, string bottomRowLayers = "......", int levelNumber = TestLevel.LevelNumber)
        {
            Game = new TestLevel($"""
                moves 20
                colours 6
                stars 100 200 300
                goal Hearts 900

                board
                cells   layer   pieces
                ......  ......  001001
                ......  wwwwww  ......
                ......  wwwwww  ......
                ......  {bottomRowLayers}  ......
                """);
            // Streak and level number have to be stored before StartGame below, which starts the
            // level that uses them.
            Game.World.Storage.Set(WinStreak.Key, winStreak);
            Game.World.Storage.Set("OpenLevel", levelNumber);
            // Wraps the gift's own start hook to count real starts. True means that the gift has
            // taken over the start, so nothing is counted; once it is over the hook has to be
            // asked again and get false. With a streak of 3 the count is therefore 0 during the
            // gift and 1 after it.
            Game.RunInWorld(() => Game.Manager.TryRunAtLevelStart = (manager, resume) =>
            {
                var isGiftStarted = Gift.TryRunAtLevelStart(manager, resume);
                if (!isGiftStarted) LevelStartCount++;
                return isGiftStarted;
            });
            Game.RunInWorld(GUIUtils.StartGame);
        }

        public TestLevel Game { get; }
        public int LevelStartCount { get; private set; }
        /// <summary>
        /// Looked up anew at each use, so a test that restarts the level gets the component now in
        /// the scene. Single throws unless there is exactly one.
        /// </summary>
        public BrenmarStartGift Gift => Game.RunInWorld(() => Game.World.Scenes.GetAllComponents<BrenmarStartGift>().Single());

        public List<ItemsTypes> SpecialPieceTypes => Game.RunInWorld(() => Game.Manager.field!.GetAllExtaItems().ConvertAll(static piece => piece.currentType));

        public void WaitForGiftPhase(GiftPhase phase)
        {
            var gift = Gift;
            Assert.True(Game.World.RunUntil(() => gift.Phase == phase, 10), Game.StateDescription);
        }

        /// <summary>
        /// Being in the Playing state is not enough: input must be unblocked, and three more
        /// seconds are run so that a late second start would raise the count to 2. The gift's
        /// presentation object must be gone as well.
        /// </summary>
        public void AssertLevelStartsOnce()
        {
            Assert.True(Game.WaitForState(GameState.Playing, 10), Game.StateDescription);
            Assert.False(Game.RunInWorld(() => Game.Manager.DragBlocked));
            Game.World.RunForSeconds(3);
            Assert.Equal(1, LevelStartCount);
            Assert.Null(Game.RunInWorld(() => Game.World.Scenes.FindObject("Start gift presentation")));
            Assert.Empty(Game.LoggedErrors);
        }

        public void Dispose() => Game.Dispose();
    }

    /// <summary>
    /// The gift grows with the streak and then stops: 1 win gives 2 pieces, 2 give 3, and both 3
    /// and 7 are worth 4. Too few free cells cut it down, so 3 wins with two free cells give 2
    /// pieces and Partial.
    /// </summary>
    [Theory]
    [InlineData(0, "......", 0, GiftOutcome.None)]
    [InlineData(1, "......", 2, GiftOutcome.Completed)]
    [InlineData(2, "......", 3, GiftOutcome.Completed)]
    [InlineData(7, "......", 4, GiftOutcome.Completed)]
    [InlineData(3, "ww..ww", 2, GiftOutcome.Partial)]
    [InlineData(3, "wwwwww", 0, GiftOutcome.NoSpace)]
    public void The_win_streak_gift_places_special_pieces_only_on_free_cells(int wins, string bottomRowLayers, int expectedPieces, GiftOutcome expectedOutcome)
    {
        using var game = new GiftTestLevel(wins, bottomRowLayers);
        game.AssertLevelStartsOnce();
        Assert.Equal((expectedOutcome, expectedPieces), (game.Gift.LastOutcome, game.SpecialPieceTypes.Count));
        // The multicolour piece comes only with the full gift of four.
        Assert.Equal(expectedPieces == 4, game.SpecialPieceTypes.Contains(ItemsTypes.MULTICOLOR));
        // Rows count from 0 at the top, so 3 is the bottom row, the only one open to the gift.
        Assert.All(game.Game.Manager.field!.GetAllExtaItems(), static piece => Assert.Equal(3, piece.square!.row));
    }

    /// <summary>
    /// The matrix pairs each of the 7 interruptions with each of the 3 phases, which makes 21
    /// cases.
    /// </summary>
    public static MatrixTheoryData<string, GiftPhase> InterruptionCases => new(
        ["skip", "cancel", "switch off", "pause", "settings", "blocked", "listener"],
        [GiftPhase.WaitingForIntro, GiftPhase.Dispensing, GiftPhase.Exiting]);

    [Theory]
    [MemberData(nameof(InterruptionCases))]
    public void The_level_starts_exactly_once_after_any_interruption_of_the_gift_animation(string interruption, GiftPhase phase)
    {
        using var game = new GiftTestLevel(3);
        var (gift, manager, level) = (game.Gift, game.Game.Manager, game.Game);
        // The listener cancels from inside the phase notification itself, while the gift is still
        // changing phase. It must be added before the phase is reached, so this case does not wait
        // here; the others interrupt from outside once the phase has come.
        if (interruption == "listener") gift.onPhaseChanged.Add(newPhase => (newPhase == phase ? gift : null)?.CancelGift());
        else game.WaitForGiftPhase(phase);

        if (interruption == "skip") level.RunInWorld(gift.SkipAnimation);
        if (interruption == "cancel") level.RunInWorld(gift.CancelGift);
        if (interruption == "switch off") level.RunInWorld(() => gift.Enabled = false);
        if (interruption == "blocked") level.RunInWorld(() => manager.GameStatus = GameState.BlockedGame);
        // The pause ends in WaitForPopup, not Playing, so reaching Playing is still left to the
        // level's own start.
        if (interruption == "pause") InterruptForEightSeconds(() => manager.GameStatus = GameState.Pause, () => manager.GameStatus = GameState.WaitForPopup);
        if (interruption == "settings")
            InterruptForEightSeconds(() => MenuReference.THIS!.Settings!.Active = true, () => MenuReference.THIS!.Settings!.Active = false);

        game.AssertLevelStartsOnce();
        // Skipping and opening the settings must not cost any pieces. For the other interruptions
        // the number is left open, and only the single start is required.
        if (interruption is "skip" or "settings") Assert.Equal(4, game.SpecialPieceTypes.Count);

        // Holds the interruption for eight seconds and requires that the level has not started
        // behind it, then lifts it so that the start can go on.
        void InterruptForEightSeconds(Action begin, Action end)
        {
            level.RunInWorld(begin);
            level.World.RunForSeconds(8);
            Assert.Equal(0, game.LevelStartCount);
            level.RunInWorld(end);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Restarting_or_leaving_during_the_gift_gives_the_full_gift_again_next_time(bool isRestart)
    {
        using var game = new GiftTestLevel(3);
        game.WaitForGiftPhase(GiftPhase.Dispensing);
        // Lets the dispensing get under way, so the attempt is broken off in the middle of the
        // gift.
        game.Game.World.RunForSeconds(0.75f);
        if (isRestart) game.Game.RunInWorld(game.Game.Manager.RestartLevel);
        else
        {
            game.Game.RunInWorld(() => game.Game.Manager.GameStatus = GameState.Map);
            game.Game.World.RunForSeconds(5);
            Assert.Equal((GameState.Map, false), (game.Game.State, game.Gift.IsPlaying));
            game.Game.RunInWorld(GUIUtils.StartGame);
        }
        game.Game.World.RunForSeconds(10);
        // Exactly 4 shows both that the streak was not used up by the broken attempt and that no
        // pieces of it were added to the new gift.
        Assert.Equal((GameState.Playing, 4), (game.Game.State, game.SpecialPieceTypes.Count));
        Assert.Empty(game.Game.LoggedErrors);
    }

    [Fact]
    public void A_tap_skips_the_gift_animation()
    {
        using var game = new GiftTestLevel(3);
        game.WaitForGiftPhase(GiftPhase.Entering);
        game.Game.PressPointerOnCell(1, 1).ReleasePointer();
        // All four pieces must count as placed as soon as the tap is over, without waiting for the
        // animation.
        Assert.Equal((false, 4), (game.Gift.IsPlaying, game.Gift.PlacedCount));
        game.AssertLevelStartsOnce();
    }

    [Fact]
    public void Riddle_levels_with_a_prepared_solution_start_without_a_gift()
    {
        // A streak of 3 would earn a full gift on an ordinary level, so the outcome None has to
        // come from the level itself. Each number gets a fresh level, disposed before the next.
        foreach (var number in Enumerable.Range(1, LevelOrderChecker.MapLevelCount).Where(LevelDifficultyPlan.HasPreparedSolution))
        {
            using var game = new GiftTestLevel(3, levelNumber: number);
            Assert.True(game.Game.World.RunUntil(() => game.LevelStartCount > 0, 10));
            Assert.True(game.Gift.LastOutcome == GiftOutcome.None, $"level {number}");
        }
    }

    [Theory]
    [InlineData(4), InlineData(7), InlineData(11)] // These levels begin with a lesson.
    [InlineData(69), InlineData(800)] // The level file sets all pieces of these levels.
    [InlineData(762)] // The level file sets all pieces except one, and a bird occupies that cell.
    public void Lessons_and_levels_with_hand_placed_pieces_start_without_a_gift(int levelNumber)
    {
        using var game = new GiftTestLevel(3, levelNumber: levelNumber);
        Assert.False(game.Gift.CanLevelHaveGift);
        game.AssertLevelStartsOnce();
        // One move is played to show that the level works normally afterwards, and that asking for
        // a gift during play is refused here too.
        game.Game.RunInWorld(() => game.Game.Manager.RunCoroutine(game.Game.World.PlayMovesAutomatically!(1)));
        game.Game.World.RunForSeconds(8);
        Assert.Equal((1, GiftOutcome.None, false), (game.Game.Manager.moveID, game.Gift.LastOutcome, game.Game.RunInWorld(game.Gift.PlayGiftNow)));
    }

    [Theory]
    [InlineData(GameState.PreWinAnimations, 1, 2)]
    [InlineData(GameState.PreWinAnimations, 3, 3)]
    [InlineData(GameState.GameOver, 2, 0)]
    public void Each_attempt_changes_the_win_streak_only_once(GameState finalState, int winsBefore, int expectedWins)
    {
        using var game = new GiftTestLevel(winsBefore);
        game.AssertLevelStartsOnce();
        game.Game.RunInWorld(() => game.Game.Manager.GameStatus = finalState);
        // The final state has already settled the streak, so this extra call must change nothing:
        // 1 win becomes 2 and not 3, and a streak lost to GameOver stays at 0. A streak of 3 is
        // not raised further.
        game.Game.RunInWorld(game.Gift.RecordWin);
        Assert.Equal(expectedWins, game.Game.World.Storage.GetInt(WinStreak.Key));
    }

    [Theory]
    [InlineData("btn_leave", 0, 2)]
    [InlineData("btn_leave", 1, 0)]
    [InlineData("btn_again", 0, 2)]
    [InlineData("btn_again", 1, 0)]
    public void The_pause_window_warns_that_leaving_after_the_first_move_ends_the_win_streak(string button, int movesMade, int expectedWins)
    {
        using var game = new GiftTestLevel(2);
        var level = game.Game;
        game.AssertLevelStartsOnce();
        // Sets the move counter directly, as only the number of moves matters here. With 0 moves
        // the streak of 2 survives leaving or restarting and no warning shows; with 1 it drops to
        // 0 and the warning must be visible.
        level.Manager.moveID = movesMade;
        level.PressKey("Escape");
        Assert.Equal(expectedWins == 0, level.RunInWorld(() => level.World.Scenes.FindObject("streak_warning")!.IsActiveInHierarchy));
        level.Tap(button).World.RunForSeconds(1);
        Assert.Equal(expectedWins, level.World.Storage.GetInt(WinStreak.Key));
    }

    [Theory]
    [InlineData(true, GiftOutcome.Completed)]
    [InlineData(false, GiftOutcome.Failed)]
    public void The_gift_waits_for_the_level_intro_but_fails_after_a_time_limit(bool isIntroFinished, GiftOutcome expectedOutcome)
    {
        using var game = new GiftTestLevel(1);
        // Held before the world runs any further, so the gift cannot get past the intro. After 25
        // seconds it must still be waiting; if it is not released, the time limit has to expire
        // during the wait in the check below.
        game.Gift.HoldForIntro();
        game.Game.World.RunForSeconds(25);
        Assert.Equal(GiftPhase.WaitingForIntro, game.Gift.Phase);
        if (isIntroFinished) game.Gift.ReleaseIntro();
        game.AssertLevelStartsOnce();
        Assert.Equal(expectedOutcome, game.Gift.LastOutcome);
    }

    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 0)]
    public void The_level_continues_after_a_gift_animation_during_play(bool isPausedDuringGift, int expectedPieces)
    {
        using var game = new GiftTestLevel(0);
        var (gift, level) = (game.Gift, game.Game);
        game.AssertLevelStartsOnce();
        // The stored streak is 0, so the level began without a gift. Gift level 1 is set by hand
        // and is worth 2 pieces.
        level.RunInWorld(() => gift.SetGiftLevel(1));
        Assert.True(level.RunInWorld(gift.PlayGiftNow));
        if (isPausedDuringGift)
        {
            level.RunInWorld(() => level.Manager.GameStatus = GameState.Pause);
            level.World.RunForSeconds(1);
            level.RunInWorld(() => level.Manager.GameStatus = GameState.BlockedGame);
        }
        // The count must still be 1: a gift during play returns to Playing without starting the
        // level again. This holds for the paused gift too, which places nothing.
        game.AssertLevelStartsOnce();
        Assert.Equal((expectedPieces, false), (game.SpecialPieceTypes.Count, level.RunInWorld(gift.PlayGiftNow)));
    }

    [Fact]
    public void A_full_pool_of_gift_particles_reuses_old_ones_without_allocating_memory()
    {
        using var world = new World();
        using var _ = world.Enter();
        var effects = new BrenmarGiftEffects(new SceneObject(), 1.2f, 0, 0, maxParticles: 10, intensity: 1.5f);
        // The pool is larger than the 10 asked for, so the checks below go by this capacity.
        Assert.Equal(24, effects.Capacity);
        // The first round fills the pool and takes any one-time allocations, so that the second
        // measures only reuse.
        PlayAllEffects();

        var allocatedBytesBefore = GC.GetAllocatedBytesForCurrentThread();
        PlayAllEffects();
        // Both values are read before the next step, which lets all particles run out.
        var (activeParticles, allocatedBytes) = (effects.ActiveCount, GC.GetAllocatedBytesForCurrentThread() - allocatedBytesBefore);
        effects.Step(0.73f);
        Assert.Equal((24, 0, 0), (activeParticles, allocatedBytes, effects.ActiveCount));

        // One round of all three effects with a short step, so that the particles are still alive
        // when the next round needs their places.
        void PlayAllEffects()
        {
            effects.Open(default, 3);
            effects.Trail(default, 0, 0.5f);
            effects.Land(default);
            effects.Step(0.01f);
        }
    }
}
