/*
 * Plays the town game at random, 120 rounds for each seed, then checks that pressing Escape
 * repeatedly brings back a home page at rest. Escape, Tap and Elapse draw on one seeded Random, so
 * a seed fixes the order of the random draws. The names of what was pressed are kept in a trail,
 * which is printed if the final comparison fails.
 */
using Purses = Tarnvik.Common.Wallet;

namespace Tarnvik.Game.Tests.MainScene;

/// <summary>A player who taps whatever shows, at any moment, and presses Escape in between.</summary>
public class StrayTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Escape_always_leads_back_to_a_garden_that_is_in_order(int seed)
    {
        var random = new Random(seed);
        // The seed also varies the setup. Seed 4 has no player name, odd seeds have a group, and
        // seeds 1 and 4 get the two-second server delay below because they leave remainder 1 when
        // divided by 3.
        using var game = new TownGame(won: 60, name: seed % 4 == 0 ? null : "سارا", group: seed % 2 == 1 ? "town01" : null);
        game.Store.Set("SandughSetare_Number", 4);
        game.Store.Set("numberMatris_sandughLevels", 3);
        game.Store.Set("afzayesh_star_level_morv", 3);
        game.Store.Set(PendingRewards.Coins, 25);
        game.Do(() => Hearts.Spend(seed % 6));
        if (seed % 3 == 1) game.Server.Order("", static truth => truth() with { Delay = TimeSpan.FromSeconds(2) });
        game.Do(static () => ContestSettings.Current.opensByItself = true);
        game.Return(0.2f);

        var trail = new List<string>();
        for (var i = 0; i < 120; i++)
        {
            if (game.World.Scenes.ActiveName != "main") game.Do(() => game.World.Scenes.Load(SceneIndex.Main));
            else trail.Add(random.Next(6) == 0 ? Escape(game) : Tap(game, random));
            if (i % 20 == 10) Elapse(game, random);
            game.World.Run(random.GetItems([0.02f, 0.1f, 0.25f, 0.6f, 1.5f], 1)[0]);
        }
        game.World.Run(1);
        if (game.World.Scenes.ActiveName != "main") game.Do(() => game.World.Scenes.Load(SceneIndex.Main));
        game.World.Run(25);
        for (var i = 0; i < 30 && !game.Page.IsHome; i++)
        {
            Escape(game);
            game.World.Run(7);
        }
        game.World.Run(25);

        var page = game.Page;
        // One tuple compares the whole state at once, so a failure shows all the values together,
        // including the text of logged errors. The expected coin label is computed from the purse,
        // because random taps may change the amount.
        var seen = (page.IsHome, page.Turns.IsRunning, page.Rewards.IsFlying, game.One<press_mainPage_navarPaiin>().Chosen?.Name,
            page.Counters.Alpha, page.Counters.Coins.Label.Text, string.Join('\n', game.Errors));
        var sound = (true, false, false, "main", 1f, game.Do(static () => Figures.Grouped(Purses.Coins.Amount)), "");
        Assert.True(sound == seen, $"{seen} after {string.Join(' ', trail)}");
    }

    /// <summary>Competitions end and begin under whatever is open.</summary>
    private static void Elapse(TownGame game, Random random)
    {
        game.Do(() => Contests.Count(random.Next(400)));
        game.Later(random.GetItems([1, 17, 70, 24 * 7, -30], 1)[0]);
    }

    private static string Escape(TownGame game)
    {
        // The step between press and release lets the game see the key held down. The release is
        // only queued here and waits for the next run of the world.
        game.World.Input.PostKey("Escape", true);
        game.World.Step();
        game.World.Input.PostKey("Escape", false);
        return "Escape";
    }

    /// <summary>By the pointer, so what is covered stays untouched. Mostly on what came last.</summary>
    private static string Tap(TownGame game, Random random)
    {
        var buttons = game.Do(() => game.World.Scenes.Everything().OfType<Button>().Where(static one => one.ActiveInHierarchy).ToArray());
        if (buttons.Length == 0) return "-";
        // Taking the larger of two draws favours late entries. With 10 buttons, the last has a
        // chance of 19 in 100 and the first only 1 in 100.
        var button = buttons[Math.Max(random.Next(buttons.Length), random.Next(buttons.Length))];
        game.World.Input.PostPointer(game.Do(() => button.ScreenCentre));
        foreach (var down in (bool[])[true, false])
        {
            game.World.Input.PostButton(PointerButton.Primary, down);
            game.World.Step();
        }
        return button.Name;
    }
}
