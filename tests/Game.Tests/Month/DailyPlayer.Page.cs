/*
 * Answers the windows of the game and runs the errands of the main page: daily card, chests, pack,
 * contests, group and hearts. HandleWindows is the hub: it reads the front window, lets
 * HandleWindow enter what it gives, and sees that it closes. Errands that only tap something, such
 * as OpenChests and OpenContests, leave the gain to it. The field hasTouchedMainPage parts windows
 * that came by themselves from answers to a tap; RunActivity clears it before each errand.
 */
namespace Tarnvik.Game.Tests.Month;

internal sealed partial class DailyPlayer
{
    /// <summary>Each start of the game tells how the tournament stands, also when nothing has changed since the last.</summary>
    private const string StandingsWindow = "panel_turnament_fardi_leaderbord";

    // ---- windows

    /// <summary>Reads each window that is open, takes what it gives, and leaves it.</summary>
    private void HandleWindows()
    {
        while (game.SceneName == "football" && game.TryTap("btn_bashe", 1)) game.Wait(1);
        // The introduction fills the tickets up to 10: with 4 in the ledger it enters 6, with 12
        // it enters 0.
        if (game.TryTap("btn_introduced"))
        {
            game.Wait(1);
            // It completes those that came with packs.
            AddEntry(new("introduction", (Inventory.Tickets, Math.Max(0, 10 - Ledger[Inventory.Tickets]))) { OneTimeKey = "ten steps introduced" });
        }
        // Twelve rounds are allowed; a window still in front after them fails the run, which stops
        // two windows from calling each other forever.
        for (var count = 0; game.FrontWindow is { } window; count++)
        {
            Assert.True(count < 12, $"{window.Name} comes again and again");
            game.RecordAction($"[{window.Name}]");
            game.Wait(0.6f);
            // Another window has come to the front meanwhile, or none is left, so the loop starts
            // over with what is there now.
            if (game.FrontWindow != window) continue;
            // Two active windows of one name would mean that the game opened it twice.
            Assert.Single(game.World.Scenes.AllObjects().OfType<Window>(), other => other.ActiveInHierarchy && other.Name == window.Name);
            // The words are read before the window is handled, since it may be gone afterwards.
            // Unasked means that this errand has touched nothing and the main page is showing.
            var (words, isUnasked) = (game.TextOf(window.Name), !hasTouchedMainPage && game.SceneName == "main" && window.Name != StandingsWindow);
            HandleWindow(window.Name);
            if (habits.UsesCloseButton && game.FrontWindow == window) game.TryTap($"{window.Name}/btn_close");
            // The first look doesn't wait; after each escape the window gets up to a second to go,
            // and eight escapes are the limit.
            for (var tries = 0; !game.WaitUntil(() => game.FrontWindow != window, tries == 0 ? 0 : 1); tries++)
            {
                Assert.True(tries < 8, $"{window.Name} is stuck");
                game.PressEscape();
            }
            // At each start the game tells how the tournament stands, and it may stand as before.
            if (window.Name is "panel_turnament_fardi_start" or "panel_turnament_fardi_leaderbord") words += $" {game.StartedAt:T}";
            // Day, name and words form the key, so the same window with the same words on one day
            // yields the same key twice.
            if (isUnasked) AddEntry(new("came by itself") { OneTimeKey = $"{game.Now:M} {window.Name} {words}" });
        }
    }

    private void HandleWindow(string window)
    {
        switch (window)
        {
            case "Panel_kart_setare" or "Panel_kart_marhale":
                game.WaitFor("btn_edame");
                // The cards are read only once the third shows its number, or after five seconds.
                game.WaitUntil(() => game.ReadNumber("card_3") > 0, 5);
                AddEntry(new(window == "Panel_kart_setare" ? "star chests" : "level chests", [ReadCard("card_1"), ReadCard("card_2"), ReadCard("card_3")]));
                PressButton("btn_edame");
                break;
            // Without a reward button no case matches, and HandleWindows merely closes the window.
            case "tozih_chalesh" when game.CanTap("btn_daryaft_jayeze"):
                // Checks that the window names 100 coins while it is still open, and only then
                // closes it.
                var prize = ExpectCoins(window, 100);
                CloseWindow(window, "btn_daryaft_jayeze");
                AddEntry(new("daily challenge", prize));
                break;
            case "panel_turnament_payan":
                CollectTournamentPrize();
                break;
            case "panel_Battle_finish":
                // The share is 50 when the window offers a prize and 0 otherwise. Both are
                // entered, under one key per day.
                var share = game.ContainsText(window, "دریافت جایزه") ? ExpectCoins(window, 50) : (Inventory.Coins, 0);
                AddEntry(new("battle", share) { OneTimeKey = $"battle {game.Now:M}" });
                break;
            case "panel_iranCup_end" or "panel_TVKcup_end":
                AddEntry(new("cups", ReadGift(window)));
                break;
            case "panel_festival_left" or "panel_chalesh_owed":
                AddEntry(new("gifts that were left", ReadGift(window)));
                break;
            case "Panel_select_team":
                game.Tap("btn_clubA");
                PressButton("btn_select_team");
                break;
        }
    }

    /// <summary>By the button that is meant for it, or by the cross.</summary>
    private void CloseWindow(string window, string button) => PressButton(habits.UsesCloseButton ? $"{window}/btn_close" : button);

    /// <summary>A button that closes its window.</summary>
    private void PressButton(string name)
    {
        game.Tap(name);
        MaybeDoubleClick();
        game.Wait(0.4f);
    }

    /// <summary>Some click everything twice: the second half must neither buy nor take anything.</summary>
    private void MaybeDoubleClick()
    {
        if (!random.Chance(habits.InterruptionRate)) return;
        // The second tap may hit what lies behind a closed window, so whatever opens next mustn't
        // count as having come by itself.
        hasTouchedMainPage = true;
        game.TapAgain(random.Range(0, 0.35f));
        CountEvent("double clicks");
    }

    /// <summary>Hearts on a card go to the inbox, and count when they are taken from there.</summary>
    private (string, int) ReadCard(string card)
    {
        var texts = game.TextOf(card).Split('|');
        var booster = Array.Find(Boosters.All, one => texts.Contains(one.Name));
        // The word for coins is tried first, then the name of a booster; a card with neither
        // counts as letters.
        return (texts.Contains("سکه") ? Inventory.Coins : booster?.Kind.ToString() ?? "letters", game.ReadNumber(card));
    }

    /// <summary>What a gift window names: coins, and a few of each booster.</summary>
    private (string, int)[] ReadGift(string window)
    {
        var lines = game.TextOf(window).Split('|');
        var coins = game.IsVisible($"{window}/coins/txt_number") ? game.ReadNumber($"{window}/coins/txt_number") : 0;
        // Each booster gets a pair, even when its amount is 0.
        return [(Inventory.Coins, coins), .. Boosters.All.Select(one => ($"{one.Kind}", Inventory.CountBoosterIn(lines, one)))];
    }

    private void CollectTournamentPrize()
    {
        const string Title = "panel_turnament_payan/ribbon/title";
        // The title may fill in late, and without its number the prize below can't be told.
        Assert.True(game.WaitUntil(() => game.ReadNumber(Title) > 0, 20), "the tournament tells no place");
        var place = game.ReadNumber(Title);
        // The next one may have begun.
        var receipt = $"tournament {string.Join(' ', game.World.Do(static () => TournamentResult.Unseen[0].Table.Select(static entry => entry.emtiaz)))}";
        // Until it is collected the window rightly comes again, but pays no more.
        if (!Ledger.ContainsOneTimeKey(receipt))
        {
            // Place 2 brings 500 coins and no crackers, place 7 no coins and 3 crackers, place 11
            // neither.
            var coins = place switch { 1 => 1000, 2 => 500, 3 => 250, _ => 0 };
            var crackers = place is > 3 and <= 10 ? 3 : 0;
            AddEntry(new("tournament", (Inventory.Coins, coins), (nameof(BoostType.ExplodeArea), crackers)) { OneTimeKey = receipt });
            CountEvent(place <= 3 ? $"times place {place}" : "lower places");
        }
        CloseWindow("panel_turnament_payan", "btn_daryaft_jayeze");
        // Written after the window is closed, under a second key: the first key alone tells that
        // the prize was entered, not that the window was left.
        AddEntry(new("collected") { OneTimeKey = receipt + " collected" });
    }

    // ---- errands

    private void PickDailyCard()
    {
        if (!TapOnMainPage("Panel_iconDailyReward_card")) return;
        // The day is fixed before the waits, so a pick close to midnight keeps the day on which it
        // began.
        var (card, day) = ($"card_{random.Range(1, 10)}", game.Now.Date);
        Assert.True(game.WaitUntil(() => game.ContainsText("txt_hint", "انتخاب"), 10), "no card may be picked");
        game.Tap(card);
        game.WaitFor("btn_edame_select");
        game.Wait(0.3f);
        AddEntry(new("daily card", ReadCard(card)) { OneTimeKey = $"card {day:M}" });
        PressButton("btn_edame_select");
    }

    private void OpenChests()
    {
        foreach (var chest in (string[])["SandughSetare_Open", "SandughMarhale_Open", "btn_daily_challenge"]) TapOnMainPage(chest);
    }

    private void StartTenSteps()
    {
        // Counted only when both the icon and the start button could be tapped.
        if (LevelsWon >= 12 && TapOnMainPage("btn_ten_steps") && game.TryTap("btn_start_inter_to_chalesh", 1.5f)) CountEvent("starts of the ten steps");
    }

    /// <summary>Takes the smallest pack whenever enough days have passed.</summary>
    private void BuyPack()
    {
        const string Pack = "product_6";
        TapOnMainPage("tab_shop");
        game.Wait(1);
        game.RunScript($"scroll {Pack}\nwait 1");
        var coins = ExpectCoins(Pack, 250);
        game.Tap($"{Pack}/btn_buy");
        // Without a question to confirm nothing is bought: the OK button closes the window and no
        // entry is made.
        if (!game.TryTap("btn_yes", 1))
        {
            PressButton("btn_ok");
            return;
        }
        game.WaitFor("boosters_arrived");
        game.Wait(1.5f);
        // Select is lazy: the numbers are read when the next line spreads them, so the arrival
        // panel must still be showing there.
        var boosters = Boosters.All.Select(one => ($"{one.Kind}", game.ReadNumber($"boosters_arrived/boosters/{one.Kind}")));
        AddEntry(new("shop", [coins, (Inventory.Tickets, 2), .. boosters]));
    }

    private void OpenContests()
    {
        // Only opens the contests; their windows are handled on the way to the next icon, or by
        // RunActivity after the last.
        foreach (var icon in (string[])["btn_tournament", "btn_battle", "icon_iranCup"])
        {
            if (TapOnMainPage(icon)) game.Wait(1.5f);
        }
    }

    /// <summary>Takes a name and joins, once; then helps whoever asks, and asks for hearts.</summary>
    private void VisitGroup()
    {
        if (LevelsWon < 20) return;
        TapOnMainPage("tab_dustan");
        game.Wait(1.5f);
        // A guest has to register a name before joining a group.
        if (game.IsVisible("Panel_Guest_sabte_nam"))
        {
            game.RunScript("tap btn_go\ntap InputFieldUserName\ntype آرمان\ntap btn_complete_reg\nuntil group_town01\nwait 2");
        }
        if (game.TryTap("group_town01/btn_ozvit"))
        {
            game.Tap("btn_join");
            game.WaitFor("chat_Input");
            // The joining coins come once, so a later joining is entered no more.
            if (!Ledger.ContainsOneTimeKey("group")) AddEntry(new("first group", (Inventory.Coins, 100)) { OneTimeKey = "group" });
        }
        game.Wait(3);
        // Each help pays one coin and has its own entry, until no button is left.
        while (game.TryTap("btn_Help"))
        {
            game.Wait(1);
            AddEntry(new("hearts given", (Inventory.Coins, 1)));
        }
        if (game.TryTap("btn_Ask_lives")) game.Wait(1);
    }

    /// <summary>Now and then for coins; else from the inbox, or by waiting.</summary>
    private void GetHearts()
    {
        CountEvent("times without a heart");
        // The conditions run from cheap to costly: the main page is touched only when the coins
        // reach and the draw of one in four succeeds.
        if (Coins >= game.World.Do(static () => Prices.Current.Hearts) && random.Chance(0.25f) && TapOnMainPage(StartButton))
        {
            game.WaitUntil(() => IsAtLevel || game.IsVisible("btn_fill"), 20);
            // A heart may have come on the way.
            if (IsAtLevel) return;
            game.WaitFor("btn_fill");
            // The price is read before the tap that spends it, and the five hearts go into the
            // same entry.
            var price = game.ReadNumber("btn_fill/price");
            game.Tap("btn_fill");
            AddEntry(new("hearts", (Inventory.Coins, -price)) { Hearts = 5 });
            game.Wait(3);
            return;
        }
        if (TapOnMainPage("btn_inbox"))
        {
            game.Wait(2);
            // At most three hearts are taken, with an entry for each.
            for (var taken = 0; taken < 3 && game.TryTap("btn_get"); taken++) AddEntry(new("inbox") { Hearts = 1 });
        }
        if (!HasHeart) VisitGroup();
        // Waits up to four minutes in steps of one and stops at the first heart. It may end
        // without any, and the next PlayNextLevel then comes here again.
        for (var minutes = 0; minutes < 4 && !HasHeart; minutes++)
        {
            game.SkipTime(60);
            CountEvent(LevelsWon < 50 ? "minutes waited before level 50" : "minutes waited");
        }
    }

    private bool HasHeart => game.World.Do(static () => Hearts.Count) > 0;
}
