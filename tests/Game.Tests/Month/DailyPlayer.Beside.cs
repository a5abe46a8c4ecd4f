/*
 * Plays what lies off the level path: festival, escape level, rescue, pins, puzzles and football,
 * and writes what each pays into the Ledger. The map errands enter through TapOnMap and end
 * without an entry when it returns false. Rescue, pins and puzzles come back through ReturnToMap,
 * while the escape level is handed to PlayUntilDecided. Football starts from the main page and
 * ends with the stadium chests.
 */
namespace Tarnvik.Game.Tests.Month;

/// <summary>What stands beside the levels. In the side games the player follows the hints, and so wins more than most.</summary>
internal sealed partial class DailyPlayer
{
    /// <summary>The festival's gifts: coins, stripes, wrapped sweets, bears, colour bombs.</summary>
    private static readonly int[][] festivalGifts = [[50, 1, 0, 0, 0], [100, 0, 0, 1, 0], [200, 0, 1, 0, 1]];

    /// <summary>False when the icon isn't there, or the way to the map is shut for want of a heart.</summary>
    private bool TapOnMap(string icon, int from)
    {
        // Exactly as many wins as asked are enough: with from at 30, 30 levels won pass and 29
        // don't.
        if (LevelsWon < from) return false;
        if (game.SceneName != "game")
        {
            // A heart matters only off the map, because LeaveMainPage gets there through the start
            // button of a level.
            if (!HasHeart) return false;
            LeaveMainPage();
        }
        // Looked at twice, half a second apart, so that a window that opens late is also gone
        // before the icon is tapped.
        HandleWindows();
        game.Wait(0.5f);
        HandleWindows();
        if (!game.TryTap(icon, 0.5f)) return false;
        game.Wait(1);
        return true;
    }

    private void ReturnToMap(string icon)
    {
        // Six presses at most: if the icon still can't be tapped after the sixth, the assertion
        // fails.
        for (var tries = 0; !game.CanTap(icon); tries++)
        {
            Assert.True(tries < 6, $"no way leads back to {icon}");
            game.PressEscape();
        }
    }

    private void CollectFestivalGifts()
    {
        if (!TapOnMap("btn_festival", 30)) return;
        // The stage is read before Collect is tapped. The var pattern matches any number, so only
        // the text and the tap can end the loop.
        while (game.ContainsText("Collect", "دریافت") && game.ReadNumber("Stage Title") is var stage && game.TryTap("Collect"))
        {
            Assert.True(game.WaitUntil(() => game.ContainsText("Status", "به موجودی اضافه شد"), 3), "the festival gives nothing");
            string[] goods = [Inventory.Coins, "Stripes", "Packages", "Marmalade", "MulticolorCandy"];
            // Whole weeks since midnight of the installation day: days 0 to 6 give week 0, day 7
            // gives week 1. The week gives a stage a new key when it comes round again.
            var week = (game.Now - InstalledAt.Date).Days / 7;
            // Zip pairs each name with its column: stage 2 takes the second row, 100 coins and one
            // Marmalade.
            AddEntry(new("festival", [.. goods.Zip(festivalGifts[stage - 1])]) { OneTimeKey = $"gift {stage} of week {week}" });
            game.Wait(4);
        }
        game.PressEscape();
    }

    private void PlayEscapeLevel()
    {
        if (!TapOnMap("btn_escape", 10)) return;
        game.Tap("btn_escape_start");
        // PlayUntilDecided reads the level data at once, so the board first gets up to five
        // seconds to leave the map state.
        game.WaitUntil(() => Manager.GameStatus != Board.GameState.Map, 5);
        PlayUntilDecided();
    }

    private void PlayRescue()
    {
        // The key is written only with a reward, so a rescue that paid nothing is tried again in a
        // later round.
        if (Ledger.ContainsOneTimeKey("rescue") || !TapOnMap("btn_rescue", 30)) return;
        game.RunScript("tap Primary\nplay rescue\nuntil \"Message Card\"\nwait 1");
        if (game.ReadNumber("Reward") is > 0 and var coins) AddEntry(new("rescue and pins", (Inventory.Coins, coins)) { OneTimeKey = "rescue" });
        ReturnToMap("btn_rescue");
    }

    private void PlayPins()
    {
        // The key carries the amount: a reward of 60 closes this errand for good, any other leaves
        // it open.
        if (Ledger.ContainsOneTimeKey("pins 60") || !TapOnMap("btn_pins", 35)) return;
        game.RunScript("tap Primary\nplay pins\nuntil Reward\nwait 1");
        if (game.ReadNumber("Reward") is > 0 and var coins) AddEntry(new("rescue and pins", (Inventory.Coins, coins)) { OneTimeKey = $"pins {coins}" });
        ReturnToMap("btn_pins");
    }

    private void PlayPuzzles()
    {
        if (!TapOnMap("btn_puzzles", 18)) return;
        foreach (var puzzle in (string[])["secret", "memory", "rescue"])
        {
            game.Tap($"{puzzle}/btn_open");
            game.TryTap("btn_understood", 0.5f);
            if (game.TryTap("btn_new_period")) game.Wait(0.5f);
            SolvePuzzleStage();
            game.PressEscape();
        }
        ReturnToMap("btn_puzzles");
    }

    private void SolvePuzzleStage()
    {
        const int Chest = 10;
        // Read before the play, since the chests pay during it: a rise from 100 to 130 gives three
        // entries of 10.
        var before = game.ReadNumber("Coins");
        game.RunScript("play puzzle");
        // The chests beside the way pay one by one.
        for (var found = game.ReadNumber("Coins") - before; found > 0; found -= Chest) AddPuzzleCoins(Chest);
        // Without a claim button the stage pays nothing, but the coins of the chests stay entered.
        if (!game.WaitUntil(() => game.CanTap("btn_claim"), 1.5f)) return;
        var coins = game.ReadNumber("Result/Reward");
        PressButton("btn_claim");
        AddPuzzleCoins(coins);
        // What a stage takes without the hints.
        game.SkipTime(60);
    }

    private void AddPuzzleCoins(int coins) => AddEntry(new("puzzles", (Inventory.Coins, coins)) { MayBePaidLater = true });

    // ---- the stadium

    private void PlayFootball()
    {
        var began = game.Now;
        TapOnMainPage("tab_options");
        game.RunScript("wait 1\ntap btn_football\nwait 2");
        HandleWindows();
        for (var matches = 0; matches < 2; matches++)
        {
            HandleWindows();
            game.RunScript("tap btn_raghib_shansi\nuntil Panel_vs_found\nuntil place_1\nplay football\nuntil Panel_game_end");
            game.RunScript("tap btn_daryaft_coin_va_tajrobe\nwait 3");
            CountEvent("matches");
        }
        HandleWindows();
        OpenStadiumChests();
        CountEvent("seconds of football", (int)(game.Now - began).TotalSeconds);
    }

    /// <summary>Opens what is ready, and what the gems reach for.</summary>
    private void OpenStadiumChests()
    {
        game.Tap("btn_sandoogh");
        game.TryTap("btn_free_sandoogh", 1);
        for (var slot = 1; slot <= 4; slot++)
        {
            if (!game.TryTap($"btn_sandugh{slot}", 0.5f)) continue;
            game.Wait(0.7f);
            // The timer comes first; gems are used only when no timer can be started.
            if (game.IsVisible("panel_sandoogh_disc") && !game.TryTap("btn_start_timer")) game.Tap("btn_open_with_gem");
            game.Wait(1.5f);
            if (game.IsVisible("Panel_card_sandoogh")) TurnChestCards();
            else if (game.IsVisible("panel_sandoogh_disc")) game.PressEscape();
        }
    }

    private void TurnChestCards()
    {
        var coins = 0;
        // Cards are turned in order from 1 until the OK button shows. Only cards that carry the
        // word for coins add to the sum, which becomes one entry.
        for (var number = 1; !game.IsVisible("btn_ok"); number++)
        {
            PressButton($"card_{number}");
            if (game.TextOf($"card_{number}").Split('|').Contains("سکه")) coins += game.ReadNumber($"card_{number}");
        }
        AddEntry(new("football", (Inventory.Coins, coins)));
        PressButton("btn_ok");
    }
}
