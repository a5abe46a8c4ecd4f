namespace Tarnvik.Game.Tests.SimulatedDays;

/// <summary>
/// The simulated player's activities besides levels, such as minigames and the festival.
/// In these activities, the player follows all hints, and so wins more often than most people.
/// </summary>
internal sealed partial class SimulatedDailyPlayer
{
    /// <summary>For each of the festival's three gifts, the numbers of coins, striped pieces, wrapped pieces, bears and colour bombs.</summary>
    private static readonly int[][] festivalGiftAmounts = [[50, 1, 0, 0, 0], [100, 0, 0, 1, 0], [200, 0, 1, 0, 1]];

    /// <summary>Taps an icon on the map. Returns false if this isn't possible. For example, a player on the main page needs a heart to open the map.</summary>
    private bool TryTapMapIcon(string iconName, int requiredWonLevels)
    {
        if (LevelsWon < requiredWonLevels) return false;
        if (game.SceneName != "game")
        {
            if (!HasHeart) return false;
            OpenLevelFromMainPage();
        }
        CollectRewardsAndCloseWindows();
        game.Wait(0.5f);
        CollectRewardsAndCloseWindows();
        if (!game.TryTap(iconName, 0.5f)) return false;
        game.Wait(1);
        return true;
    }

    private void ReturnToMap(string iconName)
    {
        for (var attempts = 0; !game.CanTap(iconName); attempts++)
        {
            Assert.True(attempts < 6, $"can't get back to {iconName}");
            game.PressEscape();
        }
    }

    private void CollectFestivalGifts()
    {
        if (!TryTapMapIcon("btn_festival", 30)) return;
        while (game.ContainsText("Collect", "دریافت") && game.ReadNumber("Stage Title") is var stage && game.TryTap("Collect"))
        {
            Assert.True(game.WaitUntil(() => game.ContainsText("Status", "به موجودی اضافه شد"), 3), "the festival gives no reward");
            string[] itemNames = [PlayerInventory.CoinsItem, "Stripes", "Packages", "Marmalade", "MulticolorCandy"];
            var week = (game.Now - GameInstalledAt.Date).Days / 7;
            AddLedgerEntry(new("festival", [.. itemNames.Zip(festivalGiftAmounts[stage - 1])]) { OneTimeEventKey = $"gift {stage} of week {week}" });
            game.Wait(4);
        }
        game.PressEscape();
    }

    private void PlayAnimalEscapeLevel()
    {
        if (!TryTapMapIcon("btn_escape", 10)) return;
        game.Tap("btn_escape_start");
        game.WaitUntil(() => Manager.GameStatus != Board.GameState.Map, 5);
        PlayLevelToEnd();
    }

    private void PlayDuckRescue()
    {
        if (Ledger.HasRecordedEvent("rescue") || !TryTapMapIcon("btn_rescue", 30)) return;
        game.RunScript("tap Primary\nplay rescue\nuntil \"Message Card\"\nwait 1");
        if (game.ReadNumber("Reward") is > 0 and var coins)
            AddLedgerEntry(new("rescue and pins", (PlayerInventory.CoinsItem, coins)) { OneTimeEventKey = "rescue" });
        ReturnToMap("btn_rescue");
    }

    private void PlayPinPuzzles()
    {
        if (Ledger.HasRecordedEvent("pins 60") || !TryTapMapIcon("btn_pins", 35)) return;
        game.RunScript("tap Primary\nplay pins\nuntil Reward\nwait 1");
        if (game.ReadNumber("Reward") is > 0 and var coins)
            AddLedgerEntry(new("rescue and pins", (PlayerInventory.CoinsItem, coins)) { OneTimeEventKey = $"pins {coins}" });
        ReturnToMap("btn_pins");
    }

    private void PlayThreePuzzles()
    {
        if (!TryTapMapIcon("btn_puzzles", 18)) return;
        foreach (var puzzleName in (string[])["secret", "memory", "rescue"])
        {
            game.Tap($"{puzzleName}/btn_open");
            game.TryTap("btn_understood", 0.5f);
            if (game.TryTap("btn_new_period")) game.Wait(0.5f);
            SolvePuzzleStage();
            game.PressEscape();
        }
        ReturnToMap("btn_puzzles");
    }

    private void SolvePuzzleStage()
    {
        const int ChestCoins = 10;
        var coinsBefore = game.ReadNumber("Coins");
        game.RunScript("play puzzle");
        // The game has paid separately for each chest on the puzzle's path, so record each of them separately, too.
        for (var remainingChestCoins = game.ReadNumber("Coins") - coinsBefore; remainingChestCoins > 0; remainingChestCoins -= ChestCoins)
            AddPuzzleCoinsToLedger(ChestCoins);
        if (!game.WaitUntil(() => game.CanTap("btn_claim"), 1.5f)) return;
        var coins = game.ReadNumber("Result/Reward");
        PressButtonAndWait("btn_claim");
        AddPuzzleCoinsToLedger(coins);
        // The simulated player follows the hints. Add the time that a player without hints would need for this stage.
        game.SkipTime(60);
    }

    private void AddPuzzleCoinsToLedger(int coins) => AddLedgerEntry(new("puzzles", (PlayerInventory.CoinsItem, coins)) { CanRewardBeDelayedByCrash = true });

    // ---- the football stadium (a separate game with penalty shoot-outs)

    private void PlayFootballMatches()
    {
        var startedAt = game.Now;
        TapOnMainPage("tab_options");
        game.RunScript("wait 1\ntap btn_football\nwait 2");
        CollectRewardsAndCloseWindows();
        for (var matchCount = 0; matchCount < 2; matchCount++)
        {
            CollectRewardsAndCloseWindows();
            game.RunScript("tap btn_raghib_shansi\nuntil Panel_vs_found\nuntil place_1\nplay football\nuntil Panel_game_end");
            game.RunScript("tap btn_daryaft_coin_va_tajrobe\nwait 3");
            CountEvent("matches");
        }
        CollectRewardsAndCloseWindows();
        OpenStadiumChests();
        CountEvent("seconds of football", (int)(game.Now - startedAt).TotalSeconds);
    }

    /// <summary>Opens all chests that are ready. Starts the timers of the other chests, or pays gems to open a chest whose timer can't be started.</summary>
    private void OpenStadiumChests()
    {
        game.Tap("btn_sandoogh");
        game.TryTap("btn_free_sandoogh", 1);
        for (var slot = 1; slot <= 4; slot++)
        {
            if (!game.TryTap($"btn_sandugh{slot}", 0.5f)) continue;
            game.Wait(0.7f);
            if (game.IsVisible("panel_sandoogh_disc") && !game.TryTap("btn_start_timer")) game.Tap("btn_open_with_gem");
            game.Wait(1.5f);
            if (game.IsVisible("Panel_card_sandoogh")) CollectStadiumChestCards();
            else if (game.IsVisible("panel_sandoogh_disc")) game.PressEscape();
        }
    }

    private void CollectStadiumChestCards()
    {
        var coins = 0;
        for (var cardNumber = 1; !game.IsVisible("btn_ok"); cardNumber++)
        {
            PressButtonAndWait($"card_{cardNumber}");
            if (game.ReadText($"card_{cardNumber}").Split('|').Contains("سکه")) coins += game.ReadNumber($"card_{cardNumber}");
        }
        AddLedgerEntry(new("football", (PlayerInventory.CoinsItem, coins)));
        PressButtonAndWait("btn_ok");
    }
}
