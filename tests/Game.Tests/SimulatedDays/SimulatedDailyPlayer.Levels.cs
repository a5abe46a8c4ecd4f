/*
 * Plays levels through the simulated screen and records the expected changes to hearts, coins,
 * stars and boosters in the ledger. PlayNextLevel opens a level, picks boosters, books the heart
 * and hands over to PlayLevelToEnd, which polls the front window and decides whether to move, book
 * a win, continue or leave. The ledger is compared with the game after an activity and on a normal
 * restart, so an inventory change without a matching entry shows up as a fault. Restart replaces
 * the game session, so a LevelManager fetched earlier belongs to the old one.
 */
using Tarnvik.Forge;

namespace Tarnvik.Game.Tests.SimulatedDays;

internal sealed partial class SimulatedDailyPlayer
{
    /// <summary>How long the player looks at the board before each move, after all pieces have stopped.</summary>
    private const float ThinkingSecondsPerMove = 2;

    private LevelManager Manager => game.World.RunAsCurrentWorld(static () => LevelManager.THIS);

    private void PlayNextLevel()
    {
        // Getting hearts uses up this whole activity. The level is left to a later one, even if a
        // heart arrives now.
        if (!HasHeart)
        {
            GetMoreHearts();
            return;
        }
        // On the map, tap the next level directly: with 11 levels won, that is Level_12. The
        // conditions short-circuit, so the tap is tried only on the map and before the cup rounds.
        // Otherwise, the main page leads to the level.
        if (game.SceneName != "game" || HasReachedCupRounds || !game.TryTap($"Level_{LevelsWon + 1}", 3)) OpenLevelFromMainPage();
        Assert.True(game.WaitUntil(() => IsLevelOpen, 20), "no level has opened");
        // A level can open without MenuPlay. Then null means that there is no play button to
        // press, whereas an empty array means that the menu was shown but no booster was chosen.
        var usedBoosters = game.IsVisible("MenuPlay") ? ChooseAndBuyBoosters() : null;
        if (usedBoosters != null) PressButtonAndWait("btn_play");
        AddLedgerEntry(new("level", usedBoosters ?? []) { HeartChange = -1 });
        PlayLevelToEnd();
    }

    private bool HasReachedCupRounds => LevelsWon >= Main_marhaleHA.number_start_marhaleCup;
    private string LevelStartButtonName => HasReachedCupRounds ? "btnStart_CUP" : "btnStart";
    /// <summary>
    /// The map belongs to the "game" scene too, so the scene name alone doesn't prove that a level
    /// is open.
    /// </summary>
    private bool IsLevelOpen => game.SceneName == "game" && (game.IsVisible("MenuPlay") || Manager.GameStatus != GameState.Map);

    private void OpenLevelFromMainPage()
    {
        TapOnMainPage(LevelStartButtonName);
        Assert.True(game.WaitUntil(() => IsLevelOpen || game.IsVisible("btn_introduced"), 20), "the start button opens nothing");
        // The introduction has opened instead of the level. The repeated call goes through
        // GoToMainPage, which closes the introduction and records its tickets before the start
        // button is tapped again.
        if (!IsLevelOpen) OpenLevelFromMainPage();
    }

    private (string, int)[] ChooseAndBuyBoosters()
    {
        game.Wait(0.6f);
        List<(string, int)> chosenBoosters = [];
        foreach (var booster in Boosters.BoostersUsableBeforeLevel.Where(candidate => LevelsWon > candidate.RequiredLevel))
        {
            var boosterName = booster.Kind.ToString();
            // Buying needs an empty stock, enough coins and a 0.4% chance. An owned booster is
            // chosen with a chance of 25% instead.
            var shouldBuy = Ledger[boosterName] == 0 && ExpectedCoins >= game.World.RunAsCurrentWorld(() => Prices.Current.GetBoosterPackPrice(booster.Kind))
                && random.NextBool(0.004f);
            if (!shouldBuy && (Ledger[boosterName] == 0 || !random.NextBool(0.25f))) continue;
            game.Tap($"Boost_{boosterName}");
            if (shouldBuy)
            {
                SometimesDoubleClick();
                game.WaitUntilVisible("BoostShop/btn_buy");
                var (price, count) = (game.ReadNumber("BoostShop/btn_buy/price"), game.ReadNumber("BoostShop/ring/count"));
                PressButtonAndWait("BoostShop/btn_buy");
                AddLedgerEntry(new("boosters", (PlayerInventory.CoinsItem, -price), (boosterName, count)));
            }
            // The use is recorded later, together with the heart. If a purchase adds 3, the
            // "level" entry then takes 1, which leaves 2.
            chosenBoosters.Add((boosterName, -1));
        }
        return [.. chosenBoosters];
    }

    private void PlayLevelToEnd()
    {
        var (manager, player) = (Manager, new SimulatedPlayer(random, habits.MistakeRate));
        var layouts = SimulatedLevel.CreateLayouts(manager.levelData!);
        var hasContinued = false;
        int? starsAtWin = null;
        // A value here means that a win has started but isn't in the ledger yet. Whichever case
        // below records it first must prevent the other from recording the heart and coins again.
        manager.WinStarted.Add(_ => starsAtWin = Math.Max(1, manager.stars));
        for (var (lastMoveTime, lastMoveId) = (game.World.Clock.RealTime, manager.moveID); ; game.Wait(0.1f))
        {
            // A changed move ID restarts the limit of 120 seconds, so a long level passes as long
            // as moves keep happening.
            if (lastMoveId != manager.moveID) (lastMoveTime, lastMoveId) = (game.World.Clock.RealTime, manager.moveID);
            Assert.True(game.World.Clock.RealTime < lastMoveTime + 120, $"the level makes no progress in the state {manager.GameStatus}");
            switch (game.FrontWindow?.Name)
            {
                // This case must stay above the one for moves, so that a pending win is recorded
                // before another move is considered.
                case null when starsAtWin is { } stars:
                    starsAtWin = null;
                    AddWinRewardsToLedger(manager, stars, hearts: 1);
                    if (!random.NextBool(habits.InterruptionRate / 5)) break;
                    // Count before the crash, because CountEvent adds 0 once the game has crashed.
                    CountEvent("kills in celebrations");
                    game.SimulateCrash(() => ledgerEntryCountAtCrash = Ledger.Entries.Count);
                    return;
                case "MenuComplete":
                    // If the win isn't in the ledger yet, record its heart, coins and stars.
                    if (starsAtWin is { } pendingStars) AddWinRewardsToLedger(manager, pendingStars, hearts: 1);
                    // Then record any stars that the celebration has added. After level 1, the window doesn't show the stars, so read them from the level
                    // manager.
                    AddWinRewardsToLedger(manager, manager.currentLevel == 1 ? manager.stars : game.ReadNumber("reward_star"));
                    Assert.Equal(manager.winRewardAmount, game.ReadNumber("reward_coin"));
                    CountEvent("wins");
                    PressButtonAndWait("btn_next");
                    game.Wait(1);
                    return;
                case "Panel_payanBazi":
                    game.Wait(0.5f);
                    AddLedgerEntry(new("escape", (PlayerInventory.CoinsItem, game.ReadNumber("Panel_payanBazi/reward"))));
                    PressButtonAndWait("btn_escape_done");
                    game.Wait(1);
                    return;
                // The window stays open here. CollectRewardsAndCloseWindows closes it after the
                // activity.
                case "MenuFailed" or "Panel_timeOver":
                    return;
                case "PreFailed":
                    hasContinued = ContinueLevelOrGiveUp(hasContinued);
                    break;
                case not null:
                    CollectRewardsAndCloseWindows();
                    break;
                case null when IsReadyForMove(manager):
                    // This is checked at each poll that is ready for a move, so the rate is
                    // divided by 100: 0.08 becomes 0.0008.
                    if (!manager.chalesh_fararZur_Active && random.NextBool(habits.InterruptionRate / 100))
                    {
                        Restart(game.Now.AddSeconds(10));
                        return;
                    }
                    MakeMove(manager, player, layouts);
                    break;
            }
        }
    }

    /// <summary>
    /// The "or" belongs to the pattern, so the check for pending board work applies to both states.
    /// </summary>
    private bool IsReadyForMove(LevelManager manager) =>
        game.World.RunAsCurrentWorld(() => manager.GameStatus is GameState.Playing or GameState.Tutorial && !manager.HasPendingBoardWork67());

    /// <summary>
    /// Records the rewards of a won level. Called twice for each win: before the celebration, and afterwards, because the celebration may add stars.
    /// </summary>
    /// <param name="hearts">1 in the first call, which also records the coins. 0 in the second call.</param>
    private void AddWinRewardsToLedger(LevelManager manager, int stars, int hearts = 0)
    {
        var reason = $"level {manager.currentLevel}";
        // The reason names the level, so this sum covers the stars from the first call and from
        // earlier wins of the same level. Only the difference is added.
        var starsBefore = Ledger.Entries.Where(entry => entry.Reason == reason).Sum(static entry => entry.GetItemChange(PlayerInventory.StarsItem));
        // The ledger accepts each key only once. Cup levels get no key, because the player can win them several times.
        var eventKey = manager.cupStateLevel ? null : $"{reason}, {(hearts > 0 ? "won" : "celebrated")}";
        var coins = hearts > 0 ? manager.winRewardAmount : 0;
        var newStars = Math.Max(0, stars - starsBefore);
        // Record each new star separately, because the game can crash after saving only one of them.
        for (; hearts == 0 && newStars > 1; newStars--) AddLedgerEntry(new(reason, (PlayerInventory.StarsItem, 1)));
        // With 1 star recorded before the celebration and 3 after it, newStars is 2: the loop
        // records one and this entry the other. The entry is written even with 0 stars, because it
        // also carries the event key.
        AddLedgerEntry(new(reason, (PlayerInventory.StarsItem, newStars), (PlayerInventory.CoinsItem, coins))
        {
            HeartChange = hearts, OneTimeEventKey = eventKey
        });
    }

    /// <summary>Continues a lost level if the player can pay. Gives up otherwise, or if the player has continued this level before.</summary>
    /// <returns>True if the player has ever continued this level, even if the player gives up now.</returns>
    private bool ContinueLevelOrGiveUp(bool hasContinued)
    {
        game.Wait(0.6f);
        if (!hasContinued) CountEvent("losses");
        var booster = $"{(Manager.levelData!.limitType == LIMIT.TIME ? BoostType.ExtraTime : BoostType.ExtraMoves)}";
        var hasOwnBooster = game.IsVisible("btn_own");
        // The button for an owned booster must be shown exactly when the ledger says that the
        // player has one.
        Assert.Equal(Manager.GameStatus == GameState.PreFailed && Ledger[booster] > 0, hasOwnBooster);
        var (continueButton, paymentItem, price) = hasOwnBooster
            ? ("btn_own", booster, 1)
            : ("btn_continue", PlayerInventory.CoinsItem, game.ReadNumber("btn_continue"));
        var shouldContinue = !hasContinued && Ledger[paymentItem] >= price;
        PressButtonAndWait(shouldContinue ? continueButton : "btn_giveUp");
        if (!shouldContinue) return hasContinued;
        AddLedgerEntry(new("continues", (paymentItem, -price)));
        CountEvent("continues");
        // Wait for the window to close. Otherwise, the next poll would find it again and give up,
        // because the level now counts as continued.
        Assert.True(game.WaitUntil(() => !game.IsVisible("PreFailed"), 10), "PreFailed doesn't close");
        return true;
    }

    private void MakeMove(LevelManager manager, SimulatedPlayer player, SimulatedBoardLayout[] layouts)
    {
        var level = manager.levelData!;
        if (level.limit <= 0) return;
        if (level.limitType == LIMIT.TIME) game.Wait(ThinkingSecondsPerMove - 0.3f);
        else game.SkipTime(ThinkingSecondsPerMove);
        // The level may have ended or the board may have started moving during the thinking time.
        if (!IsReadyForMove(manager)) return;

        if (manager.GameStatus == GameState.Tutorial)
        {
            var (swipeStart, swipeEnd) = game.World.RunAsCurrentWorld(() =>
            {
                var tutorialMove = new PossibleMoveSearch().Find(manager.field!)!.Value;
                var start = tutorialMove.Pieces[0].square!.Object.WorldPosition;
                return (Camera.Main!.WorldToScreen(start), Camera.Main.WorldToScreen(start + tutorialMove.Swipe));
            });
            game.Drag(swipeStart, swipeEnd);
            return;
        }
        var board = game.World.RunAsCurrentWorld(() => SimulatedBoardFactory.CreateFromGame(manager, layouts[level.currentSublevelIndex]));
        Vector2 GetCellPosition(int cell) => game.World.RunAsCurrentWorld(() =>
            Camera.Main!.WorldToScreen(
                manager.field!.GetSquare(board.Layout.GetGridPosition(cell).X, board.Layout.GetGridPosition(cell).Y)!.Object.WorldPosition));
        if (player.ChooseMove(board) is not var (from, to))
        {
            if (manager.IsBoardStuck) Restart(game.Now.AddSeconds(10));
            return;
        }
        // Remember the ID before the swipe, or the wait below couldn't tell whether the move was
        // accepted.
        var previousMoveId = manager.moveID;
        var booster = level.limit <= (level.limitType == LIMIT.TIME ? 8 : 2) && random.NextBool(0.3f) ? UseRandomBooster(level.limitType) : null;
        // Equal start and end points make a tap on one cell. A free move needs a swipe like a
        // normal move, and other boosters need no gesture on the board.
        if (booster is BoostType.Bomb or BoostType.ExplodeArea) game.Drag(GetCellPosition(from), GetCellPosition(from));
        else if (booster is null or BoostType.FreeMove) game.Drag(GetCellPosition(from), GetCellPosition(to));
        if (booster != null)
        {
            // The booster counts as spent only once it is no longer active. If it is still active
            // after 5 seconds, nothing is recorded and its button is tapped again.
            if (game.WaitUntil(() => manager.ActivatedBoost == null, 5)) AddLedgerEntry(new("tool", ($"{booster}", -1)));
            else game.Tap($"Boost_{booster}");
        }
        else game.WaitUntil(() => manager.moveID != previousMoveId, 1);
        if (level.limit <= (level.limitType == LIMIT.TIME ? 2 : 0) && random.NextBool(0.3f)) KeepSwipingAfterLastMove();
    }

    /// <summary>Keeps swiping after the last move, as people do. If a window with an offer opens under the finger, the swipes must not buy anything.</summary>
    private void KeepSwipingAfterLastMove()
    {
        var swipeStart = new Vector2(300, 960);
        for (var swipes = 0; swipes < 20 && game.FrontWindow == null; swipes++) game.Drag(swipeStart, swipeStart + new Vector2(80, 0));
        if (game.FrontWindow?.Name != "PreFailed") return;
        // One swipe and one tap go into the window without a ledger entry, so an accidental
        // purchase would make the totals differ.
        game.Drag(swipeStart, swipeStart + new Vector2(80, 0));
        game.Drag(swipeStart, swipeStart);
        CountEvent("swipes into a window");
    }

    private BoostType? UseRandomBooster(LIMIT limitType)
    {
        var unsuitableBooster = limitType == LIMIT.TIME ? BoostType.ExtraMoves : BoostType.ExtraTime;
        BoostType[] ownedBoosters = [
            .. Boosters.BoostersUsableDuringLevel.Select(static candidate => candidate.Kind).Where(kind => kind != unsuitableBooster && Ledger[$"{kind}"] > 0)];
        if (ownedBoosters.Length == 0) return null;
        var (booster, manager) = (random.PickItem(ownedBoosters), Manager);
        var limitBefore = manager.levelData!.limit;
        // Some boosters wait for a target and become active, while others raise the limit at once.
        // If neither happens, the tap had no effect, and null makes MakeMove play a normal move.
        return game.TryTap($"Boost_{booster}") && (manager.ActivatedBoost != null || manager.levelData.limit > limitBefore) ? booster : null;
    }
}
