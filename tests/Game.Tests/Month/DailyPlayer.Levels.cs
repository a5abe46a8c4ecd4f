/*
 * Opens levels, plays them and enters their hearts, stars, coins and boosters in the Ledger.
 * PlayNextLevel finds the way to a level and enters the heart it costs, then PlayUntilDecided
 * takes over; the escape level joins at that same loop. The loop looks at the front window every
 * tenth of a second: a window settles how the level ends or goes on, and with none in front and
 * the board at rest, MakeMove plays. A win is noted by a callback and entered by the loop, in up
 * to two steps through AddStars.
 */
using Tarnvik.Forge;

namespace Tarnvik.Game.Tests.Month;

internal sealed partial class DailyPlayer
{
    /// <summary>Seconds of looking at a board that has come to rest, as the forge reckons them.</summary>
    private const float ThinkingSeconds = 2;

    private LevelManager Manager => game.World.Do(static () => LevelManager.THIS);

    private void PlayNextLevel()
    {
        // Without a heart the whole errand goes into getting one; the level waits for the next
        // call.
        if (!HasHeart)
        {
            GetHearts();
            return;
        }
        // The level is tapped on the map only when the map is already open and no cup is on: after
        // 7 wins that is Level_8. Otherwise the way leads through the start button.
        if (game.SceneName != "game" || IsPlayingCup || !game.TryTap($"Level_{LevelsWon + 1}", 3)) LeaveMainPage();
        Assert.True(game.WaitUntil(() => IsAtLevel, 20), "no level opens");
        // Null means that the level opened without its menu, so there is no play button to press.
        var along = game.IsVisible("MenuPlay") ? ChooseBoosters() : null;
        if (along != null) PressButton("btn_play");
        // The heart is entered as spent at the start, and a win gives it back in AddStars. A loss
        // therefore needs no entry of its own.
        AddEntry(new("level", along ?? []) { Hearts = -1 });
        PlayUntilDecided();
    }

    private bool IsPlayingCup => LevelsWon >= Main_marhaleHA.number_start_marhaleCup;
    private string StartButton => IsPlayingCup ? "btnStart_CUP" : "btnStart";
    private bool IsAtLevel => game.SceneName == "game" && (game.IsVisible("MenuPlay") || Manager.GameStatus != GameState.Map);

    private void LeaveMainPage()
    {
        TapOnMainPage(StartButton);
        Assert.True(game.WaitUntil(() => IsAtLevel || game.IsVisible("btn_introduced"), 20), "the start button leads nowhere");
        // The introduction came instead of a level. The next round takes it, because TapOnMainPage
        // handles open windows before it taps the start button again.
        if (!IsAtLevel) LeaveMainPage();
    }

    private (string, int)[] ChooseBoosters()
    {
        game.Wait(0.6f);
        List<(string, int)> chosen = [];
        foreach (var booster in Boosters.BeforePlay.Where(one => LevelsWon > one.OpensAfterLevel))
        {
            var kind = booster.Kind.ToString();
            // Buys only what it has none of and can pay for, and then in 4 of 1000 cases. One that
            // it owns is taken along in a quarter of the cases.
            var buys = Ledger[kind] == 0 && Coins >= game.World.Do(() => Prices.Current.Of(booster.Kind)) && random.Chance(0.004f);
            if (!buys && (Ledger[kind] == 0 || !random.Chance(0.25f))) continue;
            game.Tap($"Boost_{kind}");
            if (buys)
            {
                MaybeDoubleClick();
                game.WaitFor("BoostShop/btn_buy");
                // Price and count are read while the shop is open, because the buy button closes
                // it.
                var (price, count) = (game.ReadNumber("BoostShop/btn_buy/price"), game.ReadNumber("BoostShop/ring/count"));
                PressButton("BoostShop/btn_buy");
                AddEntry(new("boosters", (Inventory.Coins, -price), (kind, count)));
            }
            // A bought booster is used up here too: a ring of 3 enters 3 now and takes 1 off with
            // the level entry, which leaves 2.
            chosen.Add((kind, -1));
        }
        return [.. chosen];
    }

    /// <summary>Until the map is back, or the game has ended.</summary>
    private void PlayUntilDecided()
    {
        var (manager, player) = (Manager, new SimulatedPlayer(random, habits.MistakeRate));
        var grounds = SimulatedLevel.CreateLayouts(manager.levelData!);
        var hasGoneOn = false;
        int? starsAtFirst = null;
        // Not null means a win that has yet to be entered. At least one star is noted, even if the
        // manager still shows none.
        manager.WinStarted.Add(_ => starsAtFirst = Math.Max(1, manager.stars));
        for (var (progress, moves) = (game.World.Clock.RealTime, manager.moveID); ; game.Wait(0.1f))
        {
            // Each new moveID starts the clock afresh; 120 seconds without one fail the run.
            if (moves != manager.moveID) (progress, moves) = (game.World.Clock.RealTime, manager.moveID);
            Assert.True(game.World.Clock.RealTime < progress + 120, $"the level stands still in {manager.GameStatus}");
            switch (game.FrontWindow?.Name)
            {
                case null when starsAtFirst is { } stars:
                    // Cleared first, so that the window at the end doesn't enter the same win
                    // again.
                    starsAtFirst = null;
                    AddStars(manager, stars, hearts: 1);
                    // This break leaves only the switch, and the loop goes on. At the usual rate
                    // of 0.08 the kill comes in 1.6 percent of wins.
                    if (!random.Chance(habits.InterruptionRate / 5)) break;
                    CountEvent("kills in celebrations");
                    // The callback notes how many entries there were at the kill; Restart hands
                    // that number to the ledger to drop what was lost.
                    game.Kill(() => entriesBeforeKill = Ledger.Entries.Count);
                    return;
                case "MenuComplete":
                    // Hands that were still swiping have skipped the celebration.
                    if (starsAtFirst is { } first) AddStars(manager, first, hearts: 1);
                    // The stars of the first level go into no chest, and so are not among the prizes.
                    AddStars(manager, manager.currentLevel == 1 ? manager.stars : game.ReadNumber("reward_star"));
                    // The window must name the same coins that AddStars has entered from the
                    // manager.
                    Assert.Equal(manager.winRewardAmount, game.ReadNumber("reward_coin"));
                    CountEvent("wins");
                    PressButton("btn_next");
                    game.Wait(1);
                    return;
                case "Panel_payanBazi":
                    game.Wait(0.5f);
                    AddEntry(new("escape", (Inventory.Coins, game.ReadNumber("Panel_payanBazi/reward"))));
                    PressButton("btn_escape_done");
                    game.Wait(1);
                    return;
                case "MenuFailed" or "Panel_timeOver":
                    return;
                case "PreFailed":
                    hasGoneOn = DecideToContinue(hasGoneOn);
                    break;
                case not null:
                    HandleWindows();
                    break;
                case null when IsAtRest(manager):
                    // Drawn before each move, so the chance is small: 0.08 / 100 is 0.0008.
                    // Restart replaces the game session, and this manager belongs to the old one,
                    // hence the return.
                    if (!manager.chalesh_fararZur_Active && random.Chance(habits.InterruptionRate / 100))
                    {
                        Restart(game.Now.AddSeconds(10));
                        return;
                    }
                    MakeMove(manager, player, grounds);
                    break;
            }
        }
    }

    /// <summary>
    /// The pattern binds before the &amp;&amp;, so pending board work rules out rest in a tutorial
    /// as well as in play.
    /// </summary>
    private bool IsAtRest(LevelManager manager) =>
        game.World.Do(() => manager.GameStatus is GameState.Playing or GameState.Tutorial && !manager.HasPendingBoardWork67());

    /// <summary>A win comes with its heart and the stars that it has when the celebration begins, which may add some.</summary>
    private void AddStars(LevelManager manager, int stars, int hearts = 0)
    {
        var level = $"level {manager.currentLevel}";
        var before = Ledger.Entries.Where(entry => entry.Reason == level).Sum(static entry => entry.AmountOf(Inventory.Stars));
        // The cup plays old levels again.
        var receipt = manager.cupStateLevel ? null : $"{level}, {(hearts > 0 ? "won" : "celebrated")}";
        var coins = hearts > 0 ? manager.winRewardAmount : 0;
        // Only the improvement counts: with 2 stars entered for the level, a win with 3 gains 1
        // and a win with 1 gains 0.
        var gained = Math.Max(0, stars - before);
        // The celebration saves twice, so a kill may leave one star of two.
        for (; hearts == 0 && gained > 1; gained--) AddEntry(new(level, (Inventory.Stars, 1)));
        // After a celebration at most one star is left for this entry, the others having gone out
        // singly. It is written even for a gain of 0, so that the receipt is kept.
        AddEntry(new(level, (Inventory.Stars, gained), (Inventory.Coins, coins)) { Hearts = hearts, OneTimeKey = receipt });
    }

    /// <summary>Goes on once in a level, whenever the coins reach.</summary>
    private bool DecideToContinue(bool hasGoneOn)
    {
        game.Wait(0.6f);
        // A second offer in the same level belongs to the same loss and isn't counted again.
        if (!hasGoneOn) CountEvent("losses");
        var booster = $"{(Manager.levelData!.limitType == LIMIT.TIME ? BoostType.ExtraTime : BoostType.ExtraMoves)}";
        var hasOwn = game.IsVisible("btn_own");
        // The button for an owned booster must show exactly when the status is PreFailed and the
        // ledger holds one.
        Assert.Equal(Manager.GameStatus == GameState.PreFailed && Ledger[booster] > 0, hasOwn);
        // An owned booster is paid with 1 of itself, otherwise the price in coins stands on the
        // button.
        var (button, paidWith, price) = hasOwn ? ("btn_own", booster, 1) : ("btn_continue", Inventory.Coins, game.ReadNumber("btn_continue"));
        var goesOn = !hasGoneOn && Ledger[paidWith] >= price;
        PressButton(goesOn ? button : "btn_giveUp");
        if (!goesOn) return hasGoneOn;
        AddEntry(new("continues", (paidWith, -price)));
        CountEvent("continues");
        Assert.True(game.WaitUntil(() => !game.IsVisible("PreFailed"), 10), "PreFailed is stuck");
        return true;
    }

    private void MakeMove(LevelManager manager, SimulatedPlayer player, BoardLayout[] grounds)
    {
        var level = manager.levelData!;
        // With the limit used up no move is made; the loop waits for the window that decides.
        if (level.limit <= 0) return;
        if (level.limitType == LIMIT.TIME) game.Wait(ThinkingSeconds - 0.3f);
        else game.SkipTime(ThinkingSeconds);
        // Time has passed while thinking, so the board may no longer be at rest.
        if (!IsAtRest(manager)) return;

        if (manager.GameStatus == GameState.Tutorial)
        {
            // In a tutorial the first move that the search finds is played, and one must exist.
            // Both ends are turned from world into screen places for the drag.
            var (marked, target) = game.World.Do(() =>
            {
                var taught = new MoveSearch().Find(manager.field!)!.Value;
                var start = taught.Items[0].square!.Object.WorldPosition;
                return (Camera.Main!.ToScreen(start), Camera.Main.ToScreen(start + taught.Swipe));
            });
            game.Drag(marked, target);
            return;
        }
        // The board is read anew for each move, with the layout of the sublevel being played; the
        // layouts are made once per level.
        var board = game.World.Do(() => GameBoardReader.ReadBoard(manager, grounds[level.currentSublevelIndex]));
        Vector2 Place(int cell) => game.World.Do(() =>
            Camera.Main!.ToScreen(manager.field!.GetSquare(board.Layout.PositionOf(cell).X, board.Layout.PositionOf(cell).Y)!.Object.WorldPosition));
        // The pattern fails on null, which means that no move was chosen. Unless the manager is
        // stuck, the loop simply asks again.
        if (player.ChooseMove(board) is not var (from, to))
        {
            if (manager.IsStuck) Restart(game.Now.AddSeconds(10));
            return;
        }
        var before = manager.moveID;
        // A tool is considered only near the end, with 8 seconds or 2 moves left, and then in 3 of
        // 10 cases.
        var tool = level.limit <= (level.limitType == LIMIT.TIME ? 8 : 2) && random.Chance(0.3f) ? UseBooster(level.limitType) : null;
        // A bomb or an area blast needs one cell, so the drag starts and ends there. A free move
        // swipes, and other tools need no place.
        if (tool is BoostType.Bomb or BoostType.ExplodeArea) game.Drag(Place(from), Place(from));
        else if (tool is null or BoostType.FreeMove) game.Drag(Place(from), Place(to));
        if (tool != null)
        {
            // The tool counts as spent once the manager no longer holds it. If it is still held
            // after five seconds, its button is tapped again and nothing is entered.
            if (game.WaitUntil(() => manager.ActivatedBoost == null, 5)) AddEntry(new("tool", ($"{tool}", -1)));
            else game.Tap($"Boost_{tool}");
        }
        else game.WaitUntil(() => manager.moveID != before, 1);
        if (level.limit <= (level.limitType == LIMIT.TIME ? 2 : 0) && random.Chance(0.3f)) KeepSwiping();
    }

    /// <summary>Nobody stops at once when the moves are used up, and the offer to go on opens under the finger.</summary>
    private void KeepSwiping()
    {
        var place = new Vector2(300, 960);
        // Ends at the first window or after 20 swipes. Only if that window is PreFailed do one
        // more swipe and a tap land on it.
        for (var swipes = 0; swipes < 20 && game.FrontWindow == null; swipes++) game.Drag(place, place + new Vector2(80, 0));
        if (game.FrontWindow?.Name != "PreFailed") return;
        game.Drag(place, place + new Vector2(80, 0));
        game.Drag(place, place);
        CountEvent("swipes into a window");
    }

    private BoostType? UseBooster(LIMIT limit)
    {
        // Extra moves don't help against the clock, nor extra time against a move limit.
        var useless = limit == LIMIT.TIME ? BoostType.ExtraMoves : BoostType.ExtraTime;
        BoostType[] owned = [.. Boosters.InPlay.Select(static one => one.Kind).Where(kind => kind != useless && Ledger[$"{kind}"] > 0)];
        if (owned.Length == 0) return null;
        var (tool, manager) = (random.Pick(owned), Manager);
        var before = manager.levelData!.limit;
        // A tool has worked if it now waits for its target or has raised the limit at once.
        // Otherwise null lets MakeMove play a plain swipe.
        return game.TryTap($"Boost_{tool}") && (manager.ActivatedBoost != null || manager.levelData.limit > before) ? tool : null;
    }
}
