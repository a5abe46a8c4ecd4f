/*
 * Plays what lies beside the levels, the side games on the map and the football in the stadium,
 * each as one errand that Run starts. A map errand enters through TapOnMap and simply ends when
 * that returns false, while Football sets out from the garden. Gains are mostly read from the
 * screen before the window is left, though the festival's amounts come from a table here. They go
 * into the ledger, which Run audits once the errand is over, so a gain that isn't written here
 * shows up there.
 */
namespace Tarnvik.Game.Tests.Month;

/// <summary>What stands beside the levels. In the side games the player follows the hints, and so wins more than most.</summary>
internal sealed partial class Regular
{
    /// <summary>The festival's gifts: coins, stripes, wrapped sweets, bears, colour bombs.</summary>
    private static readonly int[][] gifts = [[50, 1, 0, 0, 0], [100, 0, 0, 1, 0], [200, 0, 1, 0, 1]];

    /// <summary>False when the icon isn't there, or the way to the map is shut for want of a heart.</summary>
    private bool TapOnMap(string icon, int from)
    {
        if (Won < from) return false;
        if (game.Scene != "game")
        {
            // The way out of the garden is the start button, which needs a heart; a game that is
            // already on the map skips this.
            if (!HasHeart) return false;
            LeaveGarden();
        }
        // A window may open late over the map, so they are answered, given half a second and
        // answered again before the icon is tapped.
        AnswerWindows();
        game.Wait(0.5f);
        AnswerWindows();
        if (!game.TryTap(icon, 0.5f)) return false;
        game.Wait(1);
        return true;
    }

    private void BackToMap(string icon)
    {
        for (var tries = 0; !game.Offers(icon); tries++)
        {
            // Six escapes are allowed; after them the check throws, and Try counts a fault.
            Assert.True(tries < 6, $"no way leads back to {icon}");
            game.Escape();
        }
    }

    private void Festival()
    {
        if (!TapOnMap("btn_festival", 30)) return;
        while (game.Says("Collect", "دریافت") && game.Number("Stage Title") is var stage && game.TryTap("Collect"))
        {
            Assert.True(game.Await(() => game.Says("Status", "به موجودی اضافه شد"), 3), "the festival gives nothing");
            string[] goods = [Goods.Coins, "Stripes", "Packages", "Marmalade", "MulticolorCandy"];
            // Whole weeks since the day of installation: on the ninth day 8 / 7 gives week 1, so
            // the same stage gets a new receipt. The stage counts from 1, and the columns of gifts
            // follow the order of goods.
            var week = (game.Now - Installed.Date).Days / 7;
            Write(new("festival", [.. goods.Zip(gifts[stage - 1])]) { Receipt = $"gift {stage} of week {week}" });
            game.Wait(4);
        }
        game.Escape();
    }

    private void Escape()
    {
        if (!TapOnMap("btn_escape", 10)) return;
        game.Tap("btn_escape_start");
        // The result goes unused, since PlayOut has its own watch for a level that stands still
        // and also writes the reward.
        game.Await(() => Manager.GameStatus != Board.GameState.Map, 5);
        PlayOut();
    }

    private void Rescue()
    {
        if (Ledger.Has("rescue") || !TapOnMap("btn_rescue", 30)) return;
        game.Script("tap Primary\nplay rescue\nuntil \"Message Card\"\nwait 1");
        if (game.Number("Reward") is > 0 and var coins) Write(new("rescue and pins", (Goods.Coins, coins)) { Receipt = "rescue" });
        BackToMap("btn_rescue");
    }

    private void Pins()
    {
        // The receipt carries the reward: a prize of 20 writes "pins 20" and a later errand plays
        // again, but once "pins 60" is written the pins are left alone.
        if (Ledger.Has("pins 60") || !TapOnMap("btn_pins", 35)) return;
        game.Script("tap Primary\nplay pins\nuntil Reward\nwait 1");
        if (game.Number("Reward") is > 0 and var coins) Write(new("rescue and pins", (Goods.Coins, coins)) { Receipt = $"pins {coins}" });
        BackToMap("btn_pins");
    }

    private void Puzzles()
    {
        if (!TapOnMap("btn_puzzles", 18)) return;
        foreach (var puzzle in (string[])["secret", "memory", "rescue"])
        {
            game.Tap($"{puzzle}/btn_open");
            game.TryTap("btn_understood", 0.5f);
            if (game.TryTap("btn_new_period")) game.Wait(0.5f);
            SolveStage();
            game.Escape();
        }
        BackToMap("btn_puzzles");
    }

    private void SolveStage()
    {
        const int Chest = 10;
        // Read before the play, because the chests show only as a rise of the counter: from 130 to
        // 160, found runs through 30, 20 and 10 and gives three entries.
        var before = game.Number("Coins");
        game.Script("play puzzle");
        // The chests beside the way pay one by one.
        for (var found = game.Number("Coins") - before; found > 0; found -= Chest) WritePuzzle(Chest);
        if (!game.Await(() => game.Offers("btn_claim"), 1.5f)) return;
        var coins = game.Number("Result/Reward");
        Press("btn_claim");
        WritePuzzle(coins);
        // What a stage takes without the hints.
        game.Idle(60);
    }

    private void WritePuzzle(int coins) => Write(new("puzzles", (Goods.Coins, coins)) { MayBeLate = true });

    // ---- the stadium

    private void Football()
    {
        var began = game.Now;
        TapAtHome("tab_options");
        game.Script("wait 1\ntap btn_football\nwait 2");
        AnswerWindows();
        for (var matches = 0; matches < 2; matches++)
        {
            AnswerWindows();
            game.Script("tap btn_raghib_shansi\nuntil Panel_vs_found\nuntil place_1\nplay football\nuntil Panel_game_end");
            game.Script("tap btn_daryaft_coin_va_tajrobe\nwait 3");
            Count("matches");
        }
        AnswerWindows();
        StadiumChests();
        Count("seconds of football", (int)(game.Now - began).TotalSeconds);
    }

    /// <summary>Opens what is ready, and what the gems reach for.</summary>
    private void StadiumChests()
    {
        game.Tap("btn_sandoogh");
        game.TryTap("btn_free_sandoogh", 1);
        for (var slot = 1; slot <= 4; slot++)
        {
            if (!game.TryTap($"btn_sandugh{slot}", 0.5f)) continue;
            game.Wait(0.7f);
            // Gems are spent only when no timer can be started.
            if (game.Shows("panel_sandoogh_disc") && !game.TryTap("btn_start_timer")) game.Tap("btn_open_with_gem");
            game.Wait(1.5f);
            // A chest panel that is still open has to be closed, or it would lie over the next
            // slot.
            if (game.Shows("Panel_card_sandoogh")) TurnCards();
            else if (game.Shows("panel_sandoogh_disc")) game.Escape();
        }
    }

    private void TurnCards()
    {
        // Only cards with the coin word as a whole part count: coins 30, something else 5 and
        // coins 20 make one entry of 50.
        var coins = 0;
        for (var number = 1; !game.Shows("btn_ok"); number++)
        {
            Press($"card_{number}");
            if (game.Text($"card_{number}").Split('|').Contains("سکه")) coins += game.Number($"card_{number}");
        }
        Write(new("football", (Goods.Coins, coins)));
        Press("btn_ok");
    }
}
