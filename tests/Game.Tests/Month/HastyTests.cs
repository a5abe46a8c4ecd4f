using Tarnvik.Game.Tests.Progression;

namespace Tarnvik.Game.Tests.Month;

/// <summary>A player who waits for no star: the start button is pressed a moment after each coming home, unless a window is in the way.</summary>
public class HastyTests
{
    private const float Patience = 1.5f;
    private const string Result = "panel_turnament_payan", Challenge = "tozih_chalesh", Stairs = "Panel_chalesh_big_run", Chapter = "newStep_dastan";

    private readonly List<string> told = [];

    [Fact]
    public void What_is_won_in_twelve_evenings_counts_and_is_told_once()
    {
        const int Levels = 4;
        using var folder = new KeptFolder();
        File.WriteAllText(Path.Combine(folder.Path, "device"), $"{7:x32}");
        for (var evening = 0; evening < 12; evening++)
        {
            var time = new DateTime(2026, 3, 21, 20, 0, 0).AddDays(evening);
            using var game = new Sitting(folder.Path, time, seed: evening + 1, townSeed: 7, won: evening == 0 ? 55 : 0);
            ReadWindows(game);
            var store = game.World.Store;
            // Room for the stars of an evening, a challenge that its first level wins, and steps that ask for no chests.
            store.Set(("numberMatris_openStar", 9), ("SandughSetare_Number", 0), ("chaleshTedad_lazem", 1));
            if (store.Int(Player.ChallengeKey) is 0 or 8) store.Set(Player.ChallengeKey, evening == 0 ? 6 : 9);

            var (coins, stars) = (store.Int("coinNumber"), game.World.Do(static () => Tournament.Stars));
            for (var level = 0; level < Levels; level++)
            {
                while (!game.TryTap("btnStart")) ReadWindows(game);
                Win(game);
                ReadWindows(game);
            }
            Assert.Equal((evening, stars + 3 * Levels), (evening, game.World.Do(static () => Tournament.Stars)));
            Assert.InRange(store.Int("coinNumber"), coins + 100, int.MaxValue);
            if (evening % 2 == 0) game.Quit();
            else game.Kill(static () => { });
        }
        string[] once = [$"{Stairs} 7", $"{Stairs} 8", $"{Stairs} 10", $"{Chapter} 61", .. Enumerable.Range(2, 5).Select(static number => $"{Result} {number}")];
        Assert.Equal(once.Order(), told.Where(static one => !one.StartsWith(Challenge, StringComparison.Ordinal)).Order());
        Assert.Equal(12, told.Count(static one => one.StartsWith(Challenge, StringComparison.Ordinal)));
    }

    private void ReadWindows(Sitting game)
    {
        Assert.True(game.Await(() => game.Scene == "main", 20), game.Sight);
        game.Wait(Patience);
        for (var row = 1; game.Front is { } window; row++)
        {
            Assert.True(row <= 2, $"{window.Name} is one too many");
            if (window.Name is Result or Challenge or Stairs or Chapter) told.Add($"{window.Name} {Number(game, window.Name)}");
            game.Wait(2.5f);
            game.Escape();
            Assert.NotEqual(window, game.Front);
            game.Wait(Patience);
        }
    }

    /// <summary>Which of its kind it is.</summary>
    private static int Number(Sitting game, string window) => game.World.Do(() => window switch
    {
        Stairs => Player.ChallengeStep,
        Chapter => Chapters.Newest.First,
        Challenge => World.Current.Clock.LocalNow.DayOfYear,
        _ => World.Current.Store.Int("turCounter"),
    });

    private static void Win(Sitting game)
    {
        static LevelManager Level() => LevelManager.THIS;
        // The festival may have something to say before.
        if (!game.Await(() => game.Offers("btn_play"), 5)) game.Escape();
        game.Tap("btn_play");
        Assert.True(game.Await(() => game.World.Do(Level).GameStatus == Board.GameState.Playing, 30));
        game.World.Do(() =>
        {
            var level = Level();
            LevelManager.Score = 9_000_000;
            level.chaleshBig_rahrah = level.chaleshRuzane_multicolor = level.chaleshRuzane_Ingredient_1 = 10;
            level.chaleshRuzane_khersi = level.chaleshRuzane_SugarSquare = level.chaleshRuzane_jelly = 10;
            level.GameStatus = Board.GameState.PreWinAnimations;
        });
        Assert.True(game.Await(() => game.Offers("btn_next"), 60));
        game.Tap("btn_next");
        game.Wait(1);
        // The map offers the next level.
        for (var tries = 0; tries < 8 && game.Scene != "main"; tries++) game.Escape();
    }
}
