/*
 * Reads and leaves the windows that open over the game, and runs the errands of the garden.
 * AnswerWindows takes the front window again and again, lets Answer write what it gives and closes
 * it if it is still there. Many errands only tap something through TapAtHome and leave the window
 * that follows to the next round of AnswerWindows, at the latest the one in Run. The flag hasAsked
 * is cleared by Run before an errand and set by TapAtHome and MaybeAgain; it tells windows that
 * answer the player from those that came by themselves.
 */
namespace Tarnvik.Game.Tests.Month;

internal sealed partial class Regular
{
    /// <summary>Each start of the game tells how the tournament stands, also when nothing has changed since the last.</summary>
    private const string Standings = "panel_turnament_fardi_leaderbord";

    // ---- windows

    /// <summary>Reads each window that is open, takes what it gives, and leaves it.</summary>
    private void AnswerWindows()
    {
        while (game.Scene == "football" && game.TryTap("btn_bashe", 1)) game.Wait(1);
        // The introduction fills the tickets up to ten: with 4 in the ledger it brings 6, with 12
        // it brings none.
        if (game.TryTap("btn_introduced"))
        {
            game.Wait(1);
            // It completes those that came with packs.
            Write(new("introduction", (Goods.Tickets, Math.Max(0, 10 - Ledger[Goods.Tickets]))) { Receipt = "ten steps introduced" });
        }
        for (var count = 0; game.Front is { } window; count++)
        {
            // Twelve windows may follow each other in one call; a further one is taken for a loop
            // and fails.
            Assert.True(count < 12, $"{window.Name} comes again and again");
            game.Note($"[{window.Name}]");
            game.Wait(0.6f);
            // Another window may have come to the front during the wait, and it has to be read
            // from the beginning.
            if (game.Front != window) continue;
            Assert.Single(game.World.Scenes.Everything().OfType<Window>(), other => other.ActiveInHierarchy && other.Name == window.Name);
            // Both are taken before Answer, which may close the window and, through a double
            // click, set hasAsked.
            var (words, isUnasked) = (game.Text(window.Name), !hasAsked && game.Scene == "main" && window.Name != Standings);
            Answer(window.Name);
            if (habits.TakesCross && game.Front == window) game.TryTap($"{window.Name}/btn_close");
            // The first look doesn't wait, as Answer may have closed the window already. After
            // that each escape gets up to a second, and the check fails when eight haven't helped.
            for (var tries = 0; !game.Await(() => game.Front != window, tries == 0 ? 0 : 1); tries++)
            {
                Assert.True(tries < 8, $"{window.Name} is stuck");
                game.Escape();
            }
            // At each start the game tells how the tournament stands, and it may stand as before.
            if (window.Name is "panel_turnament_fardi_start" or "panel_turnament_fardi_leaderbord") words += $" {game.Began:T}";
            // The receipt holds day, name and words, so a window that comes by itself twice in a
            // day with the same text gives the same receipt twice.
            if (isUnasked) Write(new("came by itself") { Receipt = $"{game.Now:M} {window.Name} {words}" });
        }
    }

    private void Answer(string window)
    {
        switch (window)
        {
            case "Panel_kart_setare" or "Panel_kart_marhale":
                game.Expect("btn_edame");
                // The cards are read only when the third has its number.
                game.Await(() => game.Number("card_3") > 0, 5);
                Write(new(window == "Panel_kart_setare" ? "star chests" : "level chests", [Card("card_1"), Card("card_2"), Card("card_3")]));
                Press("btn_edame");
                break;
            // Without the prize button no case fits, nothing is written and AnswerWindows closes
            // the window.
            case "tozih_chalesh" when game.Offers("btn_daryaft_jayeze"):
                var prize = Promised(window, 100);
                Leave(window, "btn_daryaft_jayeze");
                Write(new("daily challenge", prize));
                break;
            case "panel_turnament_payan":
                TournamentPrize();
                break;
            case "panel_Battle_finish":
                // A battle without a prize is written too, with 0 coins, so that its receipt
                // stands for the day.
                var share = game.Says(window, "دریافت جایزه") ? Promised(window, 50) : (Goods.Coins, 0);
                Write(new("battle", share) { Receipt = $"battle {game.Now:M}" });
                break;
            case "panel_iranCup_end" or "panel_TVKcup_end":
                // Nothing is pressed here: the gift is read, and AnswerWindows then leaves the
                // window.
                Write(new("cups", GiftIn(window)));
                break;
            case "panel_festival_left" or "panel_chalesh_owed":
                Write(new("gifts that were left", GiftIn(window)));
                break;
            case "Panel_select_team":
                game.Tap("btn_clubA");
                Press("btn_select_team");
                break;
        }
    }

    /// <summary>By the button that is meant for it, or by the cross.</summary>
    private void Leave(string window, string button) => Press(habits.TakesCross ? $"{window}/btn_close" : button);

    /// <summary>A button that closes its window.</summary>
    private void Press(string name)
    {
        game.Tap(name);
        MaybeAgain();
        game.Wait(0.4f);
    }

    /// <summary>Some click everything twice: the second half must neither buy nor take anything.</summary>
    private void MaybeAgain()
    {
        if (!random.Chance(habits.Mishaps)) return;
        // The second click may open something of its own, which then must not count as unasked.
        hasAsked = true;
        game.TapAgain(random.Range(0, 0.35f));
        Count("double clicks");
    }

    /// <summary>Hearts on a card go to the inbox, and count when they are taken from there.</summary>
    private (string, int) Card(string card)
    {
        var texts = game.Text(card).Split('|');
        var booster = Array.Find(Boosters.All, one => texts.Contains(one.Name));
        // Coins go first, then a booster found by its name; a card that is neither is written as
        // "letters".
        return (texts.Contains("سکه") ? Goods.Coins : booster?.Kind.ToString() ?? "letters", game.Number(card));
    }

    /// <summary>What a gift window names: coins, and a few of each booster.</summary>
    private (string, int)[] GiftIn(string window)
    {
        var lines = game.Text(window).Split('|');
        // A gift without coins doesn't show the field, which then counts as 0. Boosters that
        // aren't named get 0 as well.
        var coins = game.Shows($"{window}/coins/txt_number") ? game.Number($"{window}/coins/txt_number") : 0;
        return [(Goods.Coins, coins), .. Boosters.All.Select(one => ($"{one.Kind}", Goods.CountIn(lines, one)))];
    }

    private void TournamentPrize()
    {
        const string Title = "panel_turnament_payan/ribbon/title";
        // The place appears only after a while, and until then the title has no number above 0.
        Assert.True(game.Await(() => game.Number(Title) > 0, 20), "the tournament tells no place");
        var place = game.Number(Title);
        // The next one may have begun.
        var receipt = $"tournament {string.Join(' ', game.World.Do(static () => TournamentResult.Waiting[0].Table.Select(static entry => entry.emtiaz)))}";
        // Until it is collected the window rightly comes again, but pays no more.
        if (!Ledger.Has(receipt))
        {
            // Places 1 to 3 bring coins alone and 4 to 10 three ExplodeArea; place 11 is written
            // with 0 of both, so its receipt exists all the same.
            var coins = place switch { 1 => 1000, 2 => 500, 3 => 250, _ => 0 };
            var crackers = place is > 3 and <= 10 ? 3 : 0;
            Write(new("tournament", (Goods.Coins, coins), (nameof(BoostType.ExplodeArea), crackers)) { Receipt = receipt });
            Count(place <= 3 ? $"times place {place}" : "lower places");
        }
        // Prize and collection have separate receipts. If the game ends in between, the window
        // comes again and the prize is skipped, but the collection is still written.
        Leave("panel_turnament_payan", "btn_daryaft_jayeze");
        Write(new("collected") { Receipt = receipt + " collected" });
    }

    // ---- errands

    private void DailyCard()
    {
        if (!TapAtHome("Panel_iconDailyReward_card")) return;
        // The day is fixed before the card is picked, so the receipt keeps it if midnight passes
        // meanwhile.
        var (card, day) = ($"card_{random.Range(1, 10)}", game.Now.Date);
        Assert.True(game.Await(() => game.Says("txt_hint", "انتخاب"), 10), "no card may be picked");
        game.Tap(card);
        game.Expect("btn_edame_select");
        game.Wait(0.3f);
        Write(new("daily card", Card(card)) { Receipt = $"card {day:M}" });
        Press("btn_edame_select");
    }

    private void Chests()
    {
        // Nothing is written here: an opened chest shows a window, and Answer writes its cards or
        // prize. A chest that isn't there is passed over.
        foreach (var chest in (string[])["SandughSetare_Open", "SandughMarhale_Open", "btn_daily_challenge"]) TapAtHome(chest);
    }

    private void TenSteps()
    {
        if (Won >= 12 && TapAtHome("btn_ten_steps") && game.TryTap("btn_start_inter_to_chalesh", 1.5f)) Count("starts of the ten steps");
    }

    /// <summary>Takes the smallest pack whenever enough days have passed.</summary>
    private void Shop()
    {
        const string Pack = "product_6";
        TapAtHome("tab_shop");
        game.Wait(1);
        game.Script($"scroll {Pack}\nwait 1");
        // Checks the promise before buying, while the pack is in view.
        var coins = Promised(Pack, 250);
        game.Tap($"{Pack}/btn_buy");
        // If no confirmation comes, the pack can't be had now; the notice is closed and nothing is
        // written.
        if (!game.TryTap("btn_yes", 1))
        {
            Press("btn_ok");
            return;
        }
        game.Expect("boosters_arrived");
        game.Wait(1.5f);
        // The query runs only when the entry below is built, so both have to stay ahead of
        // whatever closes the window.
        var boosters = Boosters.All.Select(one => ($"{one.Kind}", game.Number($"boosters_arrived/boosters/{one.Kind}")));
        Write(new("shop", [coins, (Goods.Tickets, 2), .. boosters]));
    }

    private void Contests()
    {
        foreach (var icon in (string[])["btn_tournament", "btn_battle", "icon_iranCup"])
        {
            if (TapAtHome(icon)) game.Wait(1.5f);
        }
    }

    /// <summary>Takes a name and joins, once; then helps whoever asks, and asks for hearts.</summary>
    private void Group()
    {
        if (Won < 20) return;
        TapAtHome("tab_dustan");
        game.Wait(1.5f);
        // Only a player without a name meets this panel; later visits go straight to the groups.
        if (game.Shows("Panel_Guest_sabte_nam"))
        {
            game.Script("tap btn_go\ntap InputFieldUserName\ntype آرمان\ntap btn_complete_reg\nuntil group_town01\nwait 2");
        }
        if (game.TryTap("group_town01/btn_ozvit"))
        {
            game.Tap("btn_join");
            game.Expect("chat_Input");
            // The receipt keeps the 100 coins to the first time, even if the player joins again.
            if (!Ledger.Has("group")) Write(new("first group", (Goods.Coins, 100)) { Receipt = "group" });
        }
        game.Wait(3);
        // Each help brings one coin and is written by itself, until nobody's button is left.
        while (game.TryTap("btn_Help"))
        {
            game.Wait(1);
            Write(new("hearts given", (Goods.Coins, 1)));
        }
        if (game.TryTap("btn_Ask_lives")) game.Wait(1);
    }

    /// <summary>Now and then for coins; else from the inbox, or by waiting.</summary>
    private void GetHearts()
    {
        Count("times without a heart");
        // The cheap checks come first, so the player walks to the start button only when the coins
        // reach and the chance of 1 in 4 has come up.
        if (Coins >= game.World.Do(static () => Prices.Current.Hearts) && random.Chance(0.25f) && TapAtHome(StartButton))
        {
            game.Await(() => IsAtLevel || game.Shows("btn_fill"), 20);
            // A heart may have come on the way.
            if (IsAtLevel) return;
            game.Expect("btn_fill");
            // The price is read before the tap that closes the offer. The player has no heart
            // here, so the refill is written as 5.
            var price = game.Number("btn_fill/price");
            game.Tap("btn_fill");
            Write(new("hearts", (Goods.Coins, -price)) { Hearts = 5 });
            game.Wait(3);
            return;
        }
        if (TapAtHome("btn_inbox"))
        {
            game.Wait(2);
            // At most three hearts are taken from the inbox, each with an entry of its own.
            for (var taken = 0; taken < 3 && game.TryTap("btn_get"); taken++) Write(new("inbox") { Hearts = 1 });
        }
        if (!HasHeart) Group();
        // Four minutes at most, and fewer once a heart is there. If none has come the errand ends,
        // and the next level asks again.
        for (var minutes = 0; minutes < 4 && !HasHeart; minutes++)
        {
            game.Idle(60);
            Count(Won < 50 ? "minutes waited before level 50" : "minutes waited");
        }
    }

    /// <summary>
    /// Asks the game itself and not the ledger, as hearts also come back with time.
    /// </summary>
    private bool HasHeart => game.World.Do(static () => Hearts.Count) > 0;
}
