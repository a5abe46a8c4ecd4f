/*
 * Checks the special pieces that a streak of wins puts on the board before a level begins.
 * GiftGame builds a small board, stores the streak and level number, hooks the level start to
 * count how often it goes ahead, and then starts the game. Most tests wait for a phase of the
 * gift, disturb it, and finish with AssertPlayBegins, which demands a playable level that began
 * exactly once. Others cover the streak's own bookkeeping, and one measures the sparkle effects
 * without a level.
 */
using Tarnvik.Forge;
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

public class GiftTests
{
    private sealed class GiftGame : IDisposable
    {
        public GiftGame(int wins, string free = "......", int number = TestLevel.LevelNumber)
        {
            // The top row holds pieces set by hand and the next two are covered with w, so only
            // the bottom row can take a gift. The free argument says which of its six cells are
            // open.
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
                ......  {free}  ......
                """);
            // The streak and the level number must be stored before StartGame, because the gift is
            // decided while the level starts.
            Game.World.Store.Set(WinStreak.Key, wins);
            Game.World.Store.Set("OpenLevel", number);
            // The hook still lets the gift decide. A start counts only when the gift declines to
            // take it over, so the count stays 0 while a show holds the level back and must reach
            // 1 once it is over.
            Game.Do(() => Game.Manager.TryRunAtLevelStart = (manager, resume) =>
            {
                var taken = Gift.TryRunAtLevelStart(manager, resume);
                if (!taken) StartCount++;
                return taken;
            });
            Game.Do(GUIUtils.StartGame);
        }

        public TestLevel Game { get; }
        public int StartCount { get; private set; }
        public BrenmarStartGift Gift => Game.Do(() => Game.World.Scenes.AllComponents<BrenmarStartGift>().Single());

        public List<ItemsTypes> SpecialPieces => Game.Do(() => Game.Manager.field!.GetAllExtaItems().ConvertAll(static piece => piece.currentType));

        public void WaitForPhase(GiftPhase phase)
        {
            var gift = Gift;
            Assert.True(Game.World.RunUntil(() => gift.Phase == phase, 10), Game.StateDescription);
        }

        /// <summary>
        /// Waits for play, then runs three more seconds so that a late second start would raise
        /// StartCount above 1. The presentation object must be gone and dragging allowed, or the
        /// player would be stuck in a level that looks ready.
        /// </summary>
        public void AssertPlayBegins()
        {
            Assert.True(Game.WaitForState(GameState.Playing, 10), Game.StateDescription);
            Assert.False(Game.Do(() => Game.Manager.DragBlocked));
            Game.World.Run(3);
            Assert.Equal(1, StartCount);
            Assert.Null(Game.Do(() => Game.World.Scenes.Find("Start gift presentation")));
            Assert.Empty(Game.Errors);
        }

        public void Dispose() => Game.Dispose();
    }

    /// <summary>
    /// One win gives 2 pieces, two give 3, and seven give only 4, the most there is. Three wins are
    /// worth 4 as well, but with ww..ww just two cells are open, so 2 land and the outcome is
    /// Partial; with none open it is NoSpace.
    /// </summary>
    [Theory]
    [InlineData(0, "......", 0, GiftOutcome.None)]
    [InlineData(1, "......", 2, GiftOutcome.Completed)]
    [InlineData(2, "......", 3, GiftOutcome.Completed)]
    [InlineData(7, "......", 4, GiftOutcome.Completed)]
    [InlineData(3, "ww..ww", 2, GiftOutcome.Partial)]
    [InlineData(3, "wwwwww", 0, GiftOutcome.NoSpace)]
    public void A_gift_lands_on_free_cells_only_and_the_level_begins(int wins, string free, int pieces, GiftOutcome outcome)
    {
        using var game = new GiftGame(wins, free);
        game.AssertPlayBegins();
        Assert.Equal((outcome, pieces), (game.Gift.LastOutcome, game.SpecialPieces.Count));
        // The multicolour piece comes only with the full gift of four, so a smaller or partial one
        // must not contain it.
        Assert.Equal(pieces == 4, game.SpecialPieces.Contains(ItemsTypes.MULTICOLOR));
        Assert.All(game.Game.Manager.field!.GetAllExtaItems(), static piece => Assert.Equal(3, piece.square!.row));
    }

    /// <summary>
    /// The matrix pairs each of the seven ways with each of the three phases, which makes 21 cases.
    /// </summary>
    public static MatrixTheoryData<string, GiftPhase> InterruptionCases => new(
        ["skip", "cancel", "switch off", "pause", "settings", "blocked", "listener"],
        [GiftPhase.WaitingForIntro, GiftPhase.Dispensing, GiftPhase.Exiting]);

    [Theory]
    [MemberData(nameof(InterruptionCases))]
    public void However_it_is_interrupted_the_level_begins_once(string how, GiftPhase phase)
    {
        using var game = new GiftGame(3);
        var (gift, manager, level) = (game.Gift, game.Game.Manager, game.Game);
        // The listener cancels the gift from inside its own phase notification, so it must be
        // added before that phase is reached. The other ways wait for the phase and interrupt from
        // outside.
        if (how == "listener") gift.onPhaseChanged.Add(now => (now == phase ? gift : null)?.CancelGift());
        else game.WaitForPhase(phase);

        if (how == "skip") level.Do(gift.SkipAnimation);
        if (how == "cancel") level.Do(gift.CancelGift);
        if (how == "switch off") level.Do(() => gift.Enabled = false);
        if (how == "blocked") level.Do(() => manager.GameStatus = GameState.BlockedGame);
        if (how == "pause") Meanwhile(() => manager.GameStatus = GameState.Pause, () => manager.GameStatus = GameState.WaitForPopup);
        if (how == "settings") Meanwhile(() => MenuReference.THIS!.Settings!.Active = true, () => MenuReference.THIS!.Settings!.Active = false);

        game.AssertPlayBegins();
        // Skipping and opening the settings must still deliver the whole gift of four. For the
        // other ways only the single start is checked, as the number of pieces already placed
        // depends on the phase.
        if (how is "skip" or "settings") Assert.Equal(4, game.SpecialPieces.Count);

        // Holds the interruption for eight seconds and checks that the level has not begun behind
        // it, then lifts it so that the gift can go on.
        void Meanwhile(Action begin, Action end)
        {
            level.Do(begin);
            level.World.Run(8);
            Assert.Equal(0, game.StartCount);
            level.Do(end);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_restart_or_the_map_ends_the_gift_and_the_next_try_gets_a_whole_one(bool restart)
    {
        using var game = new GiftGame(3);
        game.WaitForPhase(GiftPhase.Dispensing);
        // Stops part of the way through dispensing, when some pieces may already be on the board.
        game.Game.World.Run(0.75f);
        if (restart) game.Game.Do(game.Game.Manager.RestartLevel);
        else
        {
            game.Game.Do(() => game.Game.Manager.GameStatus = GameState.Map);
            game.Game.World.Run(5);
            Assert.Equal((GameState.Map, false), (game.Game.State, game.Gift.IsPlaying));
            game.Game.Do(GUIUtils.StartGame);
        }
        game.Game.World.Run(10);
        // Exactly four pieces shows that nothing from the broken-off gift was added to the new
        // one, and that the streak was not used up by the first try.
        Assert.Equal((GameState.Playing, 4), (game.Game.State, game.SpecialPieces.Count));
        Assert.Empty(game.Game.Errors);
    }

    [Fact]
    public void A_tap_skips_the_show()
    {
        using var game = new GiftGame(3);
        game.WaitForPhase(GiftPhase.Entering);
        // The tap falls on a board cell while the gift is still entering. It must end the show and
        // place all four pieces at once, not merely shorten the animation.
        game.Game.PressCell(1, 1).ReleasePointer();
        Assert.Equal((false, 4), (game.Gift.IsPlaying, game.Gift.PlacedCount));
        game.AssertPlayBegins();
    }

    [Fact]
    public void Riddles_get_no_gift()
    {
        foreach (var number in Enumerable.Range(1, RoadReview.LevelCount).Where(LevelDifficulty.IsRiddle))
        {
            using var game = new GiftGame(3, number: number);
            // Waits for the start itself. A streak of 3 would otherwise earn a gift, so None can
            // only come from the level being a riddle.
            Assert.True(game.Game.World.RunUntil(() => game.StartCount > 0, 10));
            Assert.True(game.Gift.LastOutcome == GiftOutcome.None, $"level {number}");
        }
    }

    [Theory]
    [InlineData(4), InlineData(7), InlineData(11)] // a lesson
    [InlineData(69), InlineData(800)] // each sweet is set by hand
    [InlineData(762)] // a bird holds the only cell that is left to chance
    public void Where_a_gift_would_spoil_what_was_laid_there_is_none_and_none_is_promised(int number)
    {
        using var game = new GiftGame(3, number: number);
        Assert.False(game.Gift.IsLevelSuitable);
        game.AssertPlayBegins();
        // Lets the automatic player make one move, so a moveID of 1 proves that the level can
        // really be played. Even then a gift asked for directly must be refused.
        game.Game.Do(() => game.Game.Manager.RunCoroutine(game.Game.World.AutoPlayer!(1)));
        game.Game.World.Run(8);
        Assert.Equal((1, GiftOutcome.None, false), (game.Game.Manager.moveID, game.Gift.LastOutcome, game.Game.Do(game.Gift.PlayGiftNow)));
    }

    /// <summary>
    /// The state change already moves the streak, so the extra RecordWin must do nothing: 1 becomes
    /// 2, not 3. A streak of 3 stays at 3, and after a loss the streak of 2 stays at 0 and does not
    /// climb back to 1.
    /// </summary>
    [Theory]
    [InlineData(GameState.PreWinAnimations, 1, 2)]
    [InlineData(GameState.PreWinAnimations, 3, 3)]
    [InlineData(GameState.GameOver, 2, 0)]
    public void An_attempt_moves_the_streak_once(GameState end, int before, int after)
    {
        using var game = new GiftGame(before);
        game.AssertPlayBegins();
        game.Game.Do(() => game.Game.Manager.GameStatus = end);
        game.Game.Do(game.Gift.RecordWin);
        Assert.Equal(after, game.Game.World.Store.Int(WinStreak.Key));
    }

    [Theory]
    [InlineData("btn_leave", 0, 2)]
    [InlineData("btn_leave", 1, 0)]
    [InlineData("btn_again", 0, 2)]
    [InlineData("btn_again", 1, 0)]
    public void Giving_up_after_the_first_move_ends_the_streak_and_the_pause_says_so(string button, int moves, int wins)
    {
        using var game = new GiftGame(2);
        var level = game.Game;
        game.AssertPlayBegins();
        // The move counter is set by hand, so no swap is needed. With 0 moves leaving costs
        // nothing and the streak stays 2; with 1 it falls to 0.
        level.Manager.moveID = moves;
        level.PressKey("Escape");
        // The warning must be there exactly when the streak is about to be lost. Showing it before
        // the first move would be a false alarm.
        Assert.Equal(wins == 0, level.Do(() => level.World.Scenes.Find("streak_warning")!.ActiveInHierarchy));
        level.Tap(button).World.Run(1);
        Assert.Equal(wins, level.World.Store.Int(WinStreak.Key));
    }

    [Theory]
    [InlineData(true, GiftOutcome.Completed)]
    [InlineData(false, GiftOutcome.Failed)]
    public void An_intro_holds_the_gift_but_not_for_ever(bool released, GiftOutcome outcome)
    {
        using var game = new GiftGame(1);
        game.Gift.HoldForIntro();
        // After 25 seconds the gift is still waiting. If nobody releases it, AssertPlayBegins
        // allows 10 more, so it has to give up by itself within that time and report Failed.
        game.Game.World.Run(25);
        Assert.Equal(GiftPhase.WaitingForIntro, game.Gift.Phase);
        if (released) game.Gift.ReleaseIntro();
        game.AssertPlayBegins();
        Assert.Equal(outcome, game.Gift.LastOutcome);
    }

    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 0)]
    public void A_gift_asked_for_in_play_gives_the_play_back(bool paused, int pieces)
    {
        using var game = new GiftGame(0);
        var (gift, level) = (game.Gift, game.Game);
        game.AssertPlayBegins();
        // With no wins the level began without a gift, so the two pieces counted later come from
        // this level 1 gift alone.
        level.Do(() => gift.SetGiftLevel(1));
        Assert.True(level.Do(gift.PlayGiftNow));
        if (paused)
        {
            level.Do(() => level.Manager.GameStatus = GameState.Pause);
            level.World.Run(1);
            // Going from the pause to a blocked game ends the gift with no pieces placed, yet play
            // must still come back.
            level.Do(() => level.Manager.GameStatus = GameState.BlockedGame);
        }
        game.AssertPlayBegins();
        // The pieces are counted before the second request, which must be refused. StartCount is
        // still 1 here, since a gift in play does not start the level again.
        Assert.Equal((pieces, false), (game.SpecialPieces.Count, level.Do(gift.PlayGiftNow)));
    }

    [Fact]
    public void A_full_pool_of_sparkles_makes_room_for_a_landing_and_leaves_no_garbage()
    {
        using var world = new World();
        using var _ = world.Enter();
        var effects = new BrenmarGiftEffects(new SceneObject(), 1.2f, 0, 0, budget: 10, intensity: 1.5f);
        Assert.Equal(24, effects.Capacity);
        Burst();

        // The first burst has already caused the one-time allocations, such as those of compiling
        // the methods, so the second measures only what each further burst costs.
        var before = GC.GetAllocatedBytesForCurrentThread();
        Burst();
        // The count is read before any time passes, when the pool should be full at 24. After 0.73
        // seconds all the sparkles must have died.
        var (full, garbage) = (effects.ActiveCount, GC.GetAllocatedBytesForCurrentThread() - before);
        effects.Step(0.73f);
        Assert.Equal((24, 0, 0), (full, garbage, effects.ActiveCount));

        void Burst()
        {
            effects.Open(default, 3);
            effects.Trail(default, 0, 0.5f);
            effects.Land(default);
            effects.Step(0.01f);
        }
    }
}
