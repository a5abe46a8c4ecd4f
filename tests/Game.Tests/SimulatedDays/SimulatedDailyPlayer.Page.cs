namespace Tarnvik.Game.Tests.SimulatedDays;

internal sealed partial class SimulatedDailyPlayer
{
    /// <summary>The window with the standings of the tournament. The test allows this window to open by itself several times a day.</summary>
    private const string TournamentStandingsWindow = "panel_turnament_fardi_leaderbord";

    // ---- windows

    private void CollectRewardsAndCloseWindows()
    {
        while (game.SceneName == "football" && game.TryTap("btn_bashe", 1)) game.Wait(1);
        if (game.TryTap("btn_introduced"))
        {
            game.Wait(1);
            // The introduction of the ten-step challenge tops up the player's tickets to ten. The player may already have some from packs bought in the shop.
            AddLedgerEntry(new("introduction",
                (PlayerInventory.TicketsItem, Math.Max(0, 10 - Ledger[PlayerInventory.TicketsItem])))
            { OneTimeEventKey = "ten steps introduced" });
        }
        for (var count = 0; game.FrontWindow is { } window; count++)
        {
            Assert.True(count < 12, $"{window.Name} opens again and again");
            game.RecordAction($"[{window.Name}]");
            game.Wait(0.6f);
            if (game.FrontWindow != window) continue;
            Assert.Single(game.World.Scenes.GetAllObjects().OfType<Window>(), other => other.IsActiveInHierarchy && other.Name == window.Name);
            var (windowText, hasOpenedByItself) = (game.ReadText(window.Name),
                !hasTappedMainPage && game.SceneName == "main" && window.Name != TournamentStandingsWindow);
            CollectWindowReward(window.Name);
            if (habits.UsesCloseButton && game.FrontWindow == window) game.TryTap($"{window.Name}/btn_close");
            for (var attempts = 0; !game.WaitUntil(() => game.FrontWindow != window, attempts == 0 ? 0 : 1); attempts++)
            {
                Assert.True(attempts < 8, $"{window.Name} doesn't close");
                game.PressEscape();
            }
            // These windows may open once after each start of the game. Add the start time, so that the ledger doesn't reject the next opening as a repetition.
            if (window.Name is "panel_turnament_fardi_start" or "panel_turnament_fardi_leaderbord") windowText += $" {game.StartedAt:T}";
            if (hasOpenedByItself) AddLedgerEntry(new("came by itself") { OneTimeEventKey = $"{game.Now:M} {window.Name} {windowText}" });
        }
    }

    private void CollectWindowReward(string windowName)
    {
        switch (windowName)
        {
            case "Panel_kart_setare" or "Panel_kart_marhale":
                game.WaitUntilVisible("btn_edame");
                game.WaitUntil(() => game.ReadNumber("card_3") > 0, 5);
                AddLedgerEntry(new(windowName == "Panel_kart_setare"
                    ? "star chests"
                    : "level chests", [ReadCardReward("card_1"), ReadCardReward("card_2"), ReadCardReward("card_3")]));
                PressButtonAndWait("btn_edame");
                break;
            case "tozih_chalesh" when game.CanTap("btn_daryaft_jayeze"):
                var prize = CheckShownCoinReward(windowName, 100);
                CloseWindow(windowName, "btn_daryaft_jayeze");
                AddLedgerEntry(new("daily challenge", prize));
                break;
            case "panel_turnament_payan":
                CollectTournamentPrize();
                break;
            case "panel_Battle_finish":
                var battleCoins = game.ContainsText(windowName, "دریافت جایزه") ? CheckShownCoinReward(windowName, 50) : (PlayerInventory.CoinsItem, 0);
                AddLedgerEntry(new("battle", battleCoins) { OneTimeEventKey = $"battle {game.Now:M}" });
                break;
            case "panel_iranCup_end" or "panel_TVKcup_end":
                AddLedgerEntry(new("cups", ReadGiftRewards(windowName)));
                break;
            case "panel_festival_left" or "panel_chalesh_owed":
                AddLedgerEntry(new("gifts that were left", ReadGiftRewards(windowName)));
                break;
            case "Panel_select_team":
                game.Tap("btn_clubA");
                PressButtonAndWait("btn_select_team");
                break;
        }
    }

    private void CloseWindow(string windowName, string buttonName) => PressButtonAndWait(habits.UsesCloseButton ? $"{windowName}/btn_close" : buttonName);

    private void PressButtonAndWait(string buttonName)
    {
        game.Tap(buttonName);
        SometimesDoubleClick();
        game.Wait(0.4f);
    }

    /// <summary>Sometimes clicks a second time, because some people double-click everything. The second click must neither buy nor collect anything.</summary>
    private void SometimesDoubleClick()
    {
        if (!random.NextBool(habits.InterruptionRate)) return;
        hasTappedMainPage = true;
        game.TapSamePositionAgain(random.NextInRange(0, 0.35f));
        CountEvent("double clicks");
    }

    private (string, int) ReadCardReward(string cardName)
    {
        var texts = game.ReadText(cardName).Split('|');
        var booster = Array.Find(Boosters.AllBoosters, candidate => texts.Contains(candidate.Name));
        // Hearts go to the player's inbox, so the player doesn't own them yet. They are recorded as "letters", an item name that the ledger's checks ignore.
        return (texts.Contains("سکه") ? PlayerInventory.CoinsItem : booster?.Kind.ToString() ?? "letters", game.ReadNumber(cardName));
    }

    private (string, int)[] ReadGiftRewards(string windowName)
    {
        var lines = game.ReadText(windowName).Split('|');
        var coins = game.IsVisible($"{windowName}/coins/txt_number") ? game.ReadNumber($"{windowName}/coins/txt_number") : 0;
        return [(PlayerInventory.CoinsItem, coins),
            .. Boosters.AllBoosters.Select(booster => ($"{booster.Kind}", PlayerInventory.CountBoosterInGift(lines, booster)))];
    }

    private void CollectTournamentPrize()
    {
        const string Title = "panel_turnament_payan/ribbon/title";
        Assert.True(game.WaitUntil(() => game.ReadNumber(Title) > 0, 20), "the tournament doesn't show the player's rank");
        var rank = game.ReadNumber(Title);
        // The next tournament may have begun already, so identify the finished one by the stars in its result.
        var eventKey = $"tournament {string.Join(' ', game.World.RunAsCurrentWorld(static () => TournamentResult.UnseenResults[0].Table.Select(static entry => entry.emtiaz)))}";
        // The result window may open several times, until the player presses its button. The prize is paid only once, so record it only the first time.
        if (!Ledger.HasRecordedEvent(eventKey))
        {
            var coins = rank switch { 1 => 1000, 2 => 500, 3 => 250, _ => 0 };
            var boosterCount = rank is > 3 and <= 10 ? 3 : 0;
            AddLedgerEntry(new("tournament", (PlayerInventory.CoinsItem, coins), (nameof(BoostType.ExplodeArea), boosterCount)) { OneTimeEventKey = eventKey });
            CountEvent(rank <= 3 ? $"times place {rank}" : "lower places");
        }
        CloseWindow("panel_turnament_payan", "btn_daryaft_jayeze");
        AddLedgerEntry(new("collected") { OneTimeEventKey = eventKey + " collected" });
    }

    // ---- activities on the main page

    private void PickDailyCard()
    {
        if (!TapOnMainPage("Panel_iconDailyReward_card")) return;
        var (cardName, day) = ($"card_{random.NextInRange(1, 10)}", game.Now.Date);
        Assert.True(game.WaitUntil(() => game.ContainsText("txt_hint", "انتخاب"), 10), "the player can't choose a card");
        game.Tap(cardName);
        game.WaitUntilVisible("btn_edame_select");
        game.Wait(0.3f);
        AddLedgerEntry(new("daily card", ReadCardReward(cardName)) { OneTimeEventKey = $"card {day:M}" });
        PressButtonAndWait("btn_edame_select");
    }

    private void OpenMainPageChests()
    {
        foreach (var chestName in (string[])["SandughSetare_Open", "SandughMarhale_Open", "btn_daily_challenge"]) TapOnMainPage(chestName);
    }

    private void StartTenStepChallenge()
    {
        if (LevelsWon >= 12 && TapOnMainPage("btn_ten_steps") && game.TryTap("btn_start_inter_to_chalesh", 1.5f)) CountEvent("starts of the ten steps");
    }

    /// <summary>Buys the smallest pack in the shop, unless the shop refuses because the last purchase was too recent.</summary>
    private void BuySmallestPack()
    {
        const string Pack = "product_6";
        TapOnMainPage("tab_shop");
        game.Wait(1);
        game.RunScript($"scroll {Pack}\nwait 1");
        var coins = CheckShownCoinReward(Pack, 250);
        game.Tap($"{Pack}/btn_buy");
        if (!game.TryTap("btn_yes", 1))
        {
            PressButtonAndWait("btn_ok");
            return;
        }
        game.WaitUntilVisible("boosters_arrived");
        game.Wait(1.5f);
        var boosters = Boosters.AllBoosters.Select(booster => ($"{booster.Kind}", game.ReadNumber($"boosters_arrived/boosters/{booster.Kind}")));
        AddLedgerEntry(new("shop", [coins, (PlayerInventory.TicketsItem, 2), .. boosters]));
    }

    private void OpenContestWindows()
    {
        foreach (var icon in (string[])["btn_tournament", "btn_battle", "icon_iranCup"])
        {
            if (TapOnMainPage(icon)) game.Wait(1.5f);
        }
    }

    private void JoinGroupAndShareHearts()
    {
        if (LevelsWon < 20) return;
        TapOnMainPage("tab_dustan");
        game.Wait(1.5f);
        if (game.IsVisible("Panel_Guest_sabte_nam"))
        {
            game.RunScript("tap btn_go\ntap InputFieldUserName\ntype آرمان\ntap btn_complete_reg\nuntil group_town01\nwait 2");
        }
        if (game.TryTap("group_town01/btn_ozvit"))
        {
            game.Tap("btn_join");
            game.WaitUntilVisible("chat_Input");
            if (!Ledger.HasRecordedEvent("group")) AddLedgerEntry(new("first group", (PlayerInventory.CoinsItem, 100)) { OneTimeEventKey = "group" });
        }
        game.Wait(3);
        while (game.TryTap("btn_Help"))
        {
            game.Wait(1);
            AddLedgerEntry(new("hearts given", (PlayerInventory.CoinsItem, 1)));
        }
        if (game.TryTap("btn_Ask_lives")) game.Wait(1);
    }

    /// <summary>Sometimes buys hearts for coins. Otherwise, collects hearts from the inbox, asks the group for hearts, or waits for the refill.</summary>
    private void GetMoreHearts()
    {
        CountEvent("times without a heart");
        if (ExpectedCoins >= game.World.RunAsCurrentWorld(static () => Prices.Current.Hearts) && random.NextBool(0.25f) && TapOnMainPage(LevelStartButtonName))
        {
            game.WaitUntil(() => IsLevelOpen || game.IsVisible("btn_fill"), 20);
            // If a heart was refilled in the meantime, the level has opened instead of the shop for hearts.
            if (IsLevelOpen) return;
            game.WaitUntilVisible("btn_fill");
            var price = game.ReadNumber("btn_fill/price");
            game.Tap("btn_fill");
            AddLedgerEntry(new("hearts", (PlayerInventory.CoinsItem, -price)) { HeartChange = 5 });
            game.Wait(3);
            return;
        }
        if (TapOnMainPage("btn_inbox"))
        {
            game.Wait(2);
            for (var takenHearts = 0; takenHearts < 3 && game.TryTap("btn_get"); takenHearts++) AddLedgerEntry(new("inbox") { HeartChange = 1 });
        }
        if (!HasHeart) JoinGroupAndShareHearts();
        for (var waitedMinutes = 0; waitedMinutes < 4 && !HasHeart; waitedMinutes++)
        {
            game.SkipTime(60);
            CountEvent(LevelsWon < 50 ? "minutes waited before level 50" : "minutes waited");
        }
    }

    private bool HasHeart => game.World.RunAsCurrentWorld(static () => Hearts.Count) > 0;
}
