/*
 * Takes the player from the garden or the map through one level and writes what it costs and
 * brings. NextLevel opens the level, lets ChooseBoosters pick, writes the heart that is spent and
 * hands over to PlayOut, which the Escape errand uses too. PlayOut looks ten times a second at the
 * front window: an end is read and left, an offer goes to ConsiderGoingOn, and a board at rest
 * gets a Move. A win may be written in two steps by WriteStars, first when it is won and again
 * when its celebration is over.
 */
using Tarnvik.Forge;

namespace Tarnvik.Game.Tests.Month;

internal sealed partial class Regular
{
    /// <summary>Seconds of looking at a board that has come to rest, as the forge reckons them.</summary>
    private const float Thought = 2;

    private LevelManager Manager => game.World.Do(static () => LevelManager.THIS);

    private void NextLevel()
    {
        // Without a heart this errand only looks for some; the level waits for a later errand.
        if (!HasHeart)
        {
            GetHearts();
            return;
        }
        // The map's own button serves only outside the cup: with 40 levels won it is Level_41.
        // Otherwise the way leads through the garden's start button.
        if (game.Scene != "game" || IsCup || !game.TryTap($"Level_{Won + 1}", 3)) LeaveGarden();
        Assert.True(game.Await(() => IsAtLevel, 20), "no level opens");
        // Null means that the level has opened without its menu, so there is nothing to press; an
        // empty choice still needs the play button. The heart is written in both cases.
        var along = game.Shows("MenuPlay") ? ChooseBoosters() : null;
        if (along != null) Press("btn_play");
        Write(new("level", along ?? []) { Hearts = -1 });
        PlayOut();
    }

    private bool IsCup => Won >= Main_marhaleHA.number_start_marhaleCup;
    private string StartButton => IsCup ? "btnStart_CUP" : "btnStart";
    /// <summary>
    /// The scene is checked first, so that the manager is asked only where levels are played. A
    /// level that runs without its menu counts as well.
    /// </summary>
    private bool IsAtLevel => game.Scene == "game" && (game.Shows("MenuPlay") || Manager.GameStatus != GameState.Map);

    private void LeaveGarden()
    {
        TapAtHome(StartButton);
        Assert.True(game.Await(() => IsAtLevel || game.Shows("btn_introduced"), 20), "the start button leads nowhere");
        // The wait also ends at the introduction of the ten steps. Starting over answers it on the
        // way home and then taps the start button again.
        if (!IsAtLevel) LeaveGarden();
    }

    private (string, int)[] ChooseBoosters()
    {
        game.Wait(0.6f);
        List<(string, int)> chosen = [];
        foreach (var booster in Boosters.BeforePlay.Where(one => Won > one.OpensAfter))
        {
            var kind = booster.Kind.ToString();
            // Buying is considered only for a booster that has run out and that the coins reach,
            // and then 4 times in 1000. One in stock is taken along with a chance of 1 in 4.
            var buys = Ledger[kind] == 0 && Coins >= game.World.Do(() => Prices.Current.Of(booster.Kind)) && random.Chance(0.004f);
            if (!buys && (Ledger[kind] == 0 || !random.Chance(0.25f))) continue;
            game.Tap($"Boost_{kind}");
            if (buys)
            {
                MaybeAgain();
                game.Expect("BoostShop/btn_buy");
                // Price and count have to be read while the shop is open, as the next press closes
                // it. A purchase of 3 is written as +3 here, and the one taken along as -1 with
                // the level's heart.
                var (price, count) = (game.Number("BoostShop/btn_buy/price"), game.Number("BoostShop/ring/count"));
                Press("BoostShop/btn_buy");
                Write(new("boosters", (Goods.Coins, -price), (kind, count)));
            }
            chosen.Add((kind, -1));
        }
        return [.. chosen];
    }

    /// <summary>Until the map is back, or the game has ended.</summary>
    private void PlayOut()
    {
        var (manager, player) = (Manager, new DecentPlayer(random, habits.Mistakes));
        var grounds = QuickGame.Prepare(manager.levelData!);
        var hasGoneOn = false;
        int? starsAtFirst = null;
        // Noted at the moment of winning, before the celebration can add stars; 0 is raised to 1.
        // Null means that no win waits to be written.
        manager.Winning.Add(_ => starsAtFirst = Math.Max(1, manager.stars));
        // The time of the last change of moveID is kept: if that was at second 300, the check
        // fails from second 420 on. Windows and celebrations must get by within the same two
        // minutes.
        for (var (progress, moves) = (game.World.Clock.RealTime, manager.moveID); ; game.Wait(0.1f))
        {
            if (moves != manager.moveID) (progress, moves) = (game.World.Clock.RealTime, manager.moveID);
            Assert.True(game.World.Clock.RealTime < progress + 120, $"the level stands still in {manager.GameStatus}");
            switch (game.Front?.Name)
            {
                case null when starsAtFirst is { } stars:
                    starsAtFirst = null;
                    WriteStars(manager, stars, hearts: 1);
                    if (!random.Chance(habits.Mishaps / 5)) break;
                    // Counted before the kill, because Count adds nothing once the game is dead.
                    Count("kills in celebrations");
                    game.Kill(() => certain = Ledger.Entries.Count);
                    return;
                case "MenuComplete":
                    // Hands that were still swiping have skipped the celebration.
                    if (starsAtFirst is { } first) WriteStars(manager, first, hearts: 1);
                    // The stars of the first level go into no chest, and so are not among the prizes.
                    WriteStars(manager, manager.currentLevel == 1 ? manager.stars : game.Number("reward_star"));
                    Assert.Equal(manager.winRewardAmount, game.Number("reward_coin"));
                    Count("wins");
                    Press("btn_next");
                    game.Wait(1);
                    return;
                case "Panel_payanBazi":
                    game.Wait(0.5f);
                    Write(new("escape", (Goods.Coins, game.Number("Panel_payanBazi/reward"))));
                    Press("btn_escape_done");
                    game.Wait(1);
                    return;
                // The window stays open here; Run answers it when the errand returns.
                case "MenuFailed" or "Panel_timeOver":
                    return;
                case "PreFailed":
                    hasGoneOn = ConsiderGoingOn(hasGoneOn);
                    break;
                // Has to stand below the windows named above, which need their own handling. With
                // no window and a board still in motion no case fits, and the loop just waits.
                case not null:
                    AnswerWindows();
                    break;
                case null when IsAtRest(manager):
                    if (!manager.chalesh_fararZur_Active && random.Chance(habits.Mishaps / 100))
                    {
                        // The manager and the grounds belong to the sitting that Restart closes,
                        // so this level can't be played on.
                        Restart(game.Now.AddSeconds(10));
                        return;
                    }
                    Move(manager, player, grounds);
                    break;
            }
        }
    }

    /// <summary>
    /// The "or" belongs to the pattern, so pending work on the board rules out both states.
    /// </summary>
    private bool IsAtRest(LevelManager manager) =>
        game.World.Do(() => manager.GameStatus is GameState.Playing or GameState.Tutorial && !manager.HasPendingBoardWork67());

    /// <summary>A win comes with its heart and the stars that it has when the celebration begins, which may add some.</summary>
    private void WriteStars(LevelManager manager, int stars, int hearts = 0)
    {
        var level = $"level {manager.currentLevel}";
        // Only what exceeds the stars already written for this level is new. A win with 1 star
        // writes 1; if the celebration ends at 3, the second call finds 1 before, gains 2 and
        // writes them as two entries of 1.
        var before = Ledger.Entries.Where(entry => entry.Why == level).Sum(static entry => entry.Of(Goods.Stars));
        // The cup plays old levels again.
        var receipt = manager.cupStateLevel ? null : $"{level}, {(hearts > 0 ? "won" : "celebrated")}";
        // Coins go with the heart into the entry of the win, so the second call can't write them
        // again.
        var coins = hearts > 0 ? manager.winRewardAmount : 0;
        var gained = Math.Max(0, stars - before);
        // The celebration saves twice, so a kill may leave one star of two.
        for (; hearts == 0 && gained > 1; gained--) Write(new(level, (Goods.Stars, 1)));
        Write(new(level, (Goods.Stars, gained), (Goods.Coins, coins)) { Hearts = hearts, Receipt = receipt });
    }

    /// <summary>Goes on once in a level, whenever the coins reach.</summary>
    private bool ConsiderGoingOn(bool hasGoneOn)
    {
        game.Wait(0.6f);
        // A level that has been continued and fails again is one loss, not two.
        if (!hasGoneOn) Count("losses");
        var booster = $"{(Manager.levelData!.limitType == LIMIT.TIME ? BoostType.ExtraTime : BoostType.ExtraMoves)}";
        var hasOwn = game.Shows("btn_own");
        // The game must offer the player's own booster just when the ledger holds one, which
        // checks the stock in the middle of a level.
        Assert.Equal(Manager.GameStatus == GameState.PreFailed && Ledger[booster] > 0, hasOwn);
        var (button, paidWith, price) = hasOwn ? ("btn_own", booster, 1) : ("btn_continue", Goods.Coins, game.Number("btn_continue"));
        var goesOn = !hasGoneOn && Ledger[paidWith] >= price;
        Press(goesOn ? button : "btn_giveUp");
        if (!goesOn) return hasGoneOn;
        Write(new("continues", (paidWith, -price)));
        Count("continues");
        // PlayOut must not meet the same window again, for with hasGoneOn set it would give up the
        // level just paid for.
        Assert.True(game.Await(() => !game.Shows("PreFailed"), 10), "PreFailed is stuck");
        return true;
    }

    private void Move(LevelManager manager, DecentPlayer player, Ground[] grounds)
    {
        var level = manager.levelData!;
        if (level.limit <= 0) return;
        if (level.limitType == LIMIT.TIME) game.Wait(Thought - 0.3f);
        else game.Idle(Thought);
        // Thinking takes time, and the board may have changed state meanwhile.
        if (!IsAtRest(manager)) return;

        if (manager.GameStatus == GameState.Tutorial)
        {
            var (marked, target) = game.World.Do(() =>
            {
                var taught = new MoveSearch().Find(manager.field!)!.Value;
                var start = taught.Items[0].square!.Object.WorldPosition;
                return (Camera.Main!.ToScreen(start), Camera.Main.ToScreen(start + taught.Swipe));
            });
            game.Drag(marked, target);
            return;
        }
        var board = game.World.Do(() => Snapshot.Read(manager, grounds[level.currentSublevelIndex]));
        Vector2 Place(int cell) => game.World.Do(() =>
            Camera.Main!.ToScreen(manager.field!.GetSquare(board.Ground.PlaceOf(cell).X, board.Ground.PlaceOf(cell).Y)!.Object.WorldPosition));
        // Null is no move at all, and then nothing is dragged.
        if (player.Choose(board) is not var (from, to))
        {
            if (manager.IsStuck) Restart(game.Now.AddSeconds(10));
            return;
        }
        var before = manager.moveID;
        // Tools come out only near the end, with 2 moves or 8 on a timed level's limit, and then 3
        // times in 10.
        var tool = level.limit <= (level.limitType == LIMIT.TIME ? 8 : 2) && random.Chance(0.3f) ? TakeTool(level.limitType) : null;
        // These two are aimed at one cell, hence a drag that ends where it began. Other tools
        // besides FreeMove need no touch on the board.
        if (tool is BoostType.Bomb or BoostType.ExplodeArea) game.Drag(Place(from), Place(from));
        else if (tool is null or BoostType.FreeMove) game.Drag(Place(from), Place(to));
        if (tool != null)
        {
            // The tool counts as spent only when it is no longer active. Otherwise its button is
            // tapped again and nothing is written.
            if (game.Await(() => manager.ActivatedBoost == null, 5)) Write(new("tool", ($"{tool}", -1)));
            else game.Tap($"Boost_{tool}");
        }
        else game.Await(() => manager.moveID != before, 1);
        if (level.limit <= (level.limitType == LIMIT.TIME ? 2 : 0) && random.Chance(0.3f)) SwipeOn();
    }

    /// <summary>Nobody stops at once when the moves are used up, and the offer to go on opens under the finger.</summary>
    private void SwipeOn()
    {
        var place = new Vector2(300, 960);
        for (var swipes = 0; swipes < 20 && game.Front == null; swipes++) game.Drag(place, place + new Vector2(80, 0));
        if (game.Front?.Name != "PreFailed") return;
        // This swipe and this tap fall on the offer that has just opened. Nothing is written for
        // them, so the audit would show whatever they paid.
        game.Drag(place, place + new Vector2(80, 0));
        game.Drag(place, place);
        Count("swipes into a window");
    }

    private BoostType? TakeTool(LIMIT limit)
    {
        var useless = limit == LIMIT.TIME ? BoostType.ExtraMoves : BoostType.ExtraTime;
        BoostType[] owned = [.. Boosters.InPlay.Select(static one => one.Kind).Where(kind => kind != useless && Ledger[$"{kind}"] > 0)];
        if (owned.Length == 0) return null;
        var (tool, manager) = (random.Pick(owned), Manager);
        // Some tools become active and wait for a target, others act at once and only raise the
        // limit, say from 2 to 7. Either sign means that the tap has worked; without one Move
        // makes a plain move.
        var before = manager.levelData!.limit;
        return game.TryTap($"Boost_{tool}") && (manager.ActivatedBoost != null || manager.levelData.limit > before) ? tool : null;
    }
}
