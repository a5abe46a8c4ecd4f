/*
 * Plays twelve evenings in one folder, four levels each, and checks that stars and coins add up
 * and that each prize or story window comes the expected number of times. Each evening is a new
 * GameSession on what the last one left, ended in turn by Quit and by Kill. ReadWindows closes
 * whatever is in the way and notes the windows of interest in a list shared by all evenings, which
 * is compared only at the end. WinLevel forces a win and returns to the map.
 */
using Tarnvik.Game.Tests.Progression;

namespace Tarnvik.Game.Tests.Month;

/// <summary>A player who waits for no star: the start button is pressed a moment after each coming home, unless a window is in the way.</summary>
public class HastyTests
{
    private const float SecondsToWait = 1.5f;
    private const string TournamentResultWindow = "panel_turnament_payan", ChallengeWindow = "tozih_chalesh", TenStepsWindow = "Panel_chalesh_big_run", ChapterWindow = "newStep_dastan";

    /// <summary>
    /// Each entry is a window's name and its subject, such as the step or chapter it tells of, so
    /// the same window shown twice leaves two equal entries.
    /// </summary>
    private readonly List<string> shownWindows = [];

    [Fact]
    public void What_is_won_in_twelve_evenings_counts_and_is_told_once()
    {
        const int Levels = 4;
        using var folder = new TemporaryFolder();
        File.WriteAllText(Path.Combine(folder.Path, "device"), $"{7:x32}");
        for (var evening = 0; evening < 12; evening++)
        {
            var time = new DateTime(2026, 3, 21, 20, 0, 0).AddDays(evening);
            // Only the first evening starts with 55 levels won; the later ones go on from the
            // folder. Disposed at the end of each round, before the next session opens the same
            // store.
            using var game = new GameSession(folder.Path, time, seed: evening + 1, townSeed: 7, won: evening == 0 ? 55 : 0);
            ReadWindows(game);
            var store = game.World.Store;
            // Room for the stars of an evening, a challenge that its first level wins, and steps that ask for no chests.
            store.Set(("numberMatris_openStar", 9), ("SandughSetare_Number", 0), ("chaleshTedad_lazem", 1));
            // The count is moved from 8 straight to 9, which fits the windows expected below:
            // steps 7, 8 and 10, but no 9.
            if (store.Int(Player.ChallengeKey) is 0 or 8) store.Set(Player.ChallengeKey, evening == 0 ? 6 : 9);

            // Read after the opening windows are closed, so that only what the four levels bring
            // is measured.
            var (coins, stars) = (store.Int("coinNumber"), game.World.Do(static () => Tournament.Stars));
            // TryTap has no patience here: it looks once, and if the button is covered the windows
            // are read before the next try.
            for (var level = 0; level < Levels; level++)
            {
                while (!game.TryTap("btnStart")) ReadWindows(game);
                WinLevel(game);
                ReadWindows(game);
            }
            // Three stars for each of four levels make 12. The evening stands on both sides only
            // to show in the failure message.
            Assert.Equal((evening, stars + 3 * Levels), (evening, game.World.Do(static () => Tournament.Stars)));
            Assert.InRange(store.Int("coinNumber"), coins + 100, int.MaxValue);
            // Evenings 0, 2, 4 and so on quit, the odd ones are killed, so both endings are
            // followed by a start that must neither lose a win nor tell it again.
            if (evening % 2 == 0) game.Quit();
            else game.Kill(static () => { });
        }
        string[] once = [$"{TenStepsWindow} 7", $"{TenStepsWindow} 8", $"{TenStepsWindow} 10", $"{ChapterWindow} 61", .. Enumerable.Range(2, 5).Select(static number => $"{TournamentResultWindow} {number}")];
        // Both sides are sorted, so the order of windows doesn't matter, but a missing or repeated
        // one fails. Challenge windows are counted apart, one for each evening.
        Assert.Equal(once.Order(), shownWindows.Where(static one => !one.StartsWith(ChallengeWindow, StringComparison.Ordinal)).Order());
        Assert.Equal(12, shownWindows.Count(static one => one.StartsWith(ChallengeWindow, StringComparison.Ordinal)));
    }

    private void ReadWindows(GameSession game)
    {
        Assert.True(game.WaitUntil(() => game.SceneName == "main", 20), game.ScreenDescription);
        game.Wait(SecondsToWait);
        for (var row = 1; game.FrontWindow is { } window; row++)
        {
            // Two windows in a row are allowed, a third fails. Windows that are not noted count as
            // well.
            Assert.True(row <= 2, $"{window.Name} is one too many");
            if (window.Name is TournamentResultWindow or ChallengeWindow or TenStepsWindow or ChapterWindow) shownWindows.Add($"{window.Name} {WindowSubject(game, window.Name)}");
            game.Wait(2.5f);
            game.PressEscape();
            // Escape must have closed this window; another one may already be in front and is read
            // next.
            Assert.NotEqual(window, game.FrontWindow);
            game.Wait(SecondsToWait);
        }
    }

    /// <summary>Which of its kind it is.</summary>
    private static int WindowSubject(GameSession game, string window) => game.World.Do(() => window switch
    {
        TenStepsWindow => Player.ChallengeStep,
        ChapterWindow => Chapters.NewestTold.FirstLevel,
        ChallengeWindow => World.Current.Clock.LocalNow.DayOfYear,
        _ => World.Current.Store.Int("turCounter"),
    });

    private static void WinLevel(GameSession game)
    {
        // Read anew at each call, so that a level manager from an earlier level is not kept.
        static LevelManager Level() => LevelManager.THIS;
        // The festival may have something to say before.
        if (!game.WaitUntil(() => game.CanTap("btn_play"), 5)) game.PressEscape();
        game.Tap("btn_play");
        Assert.True(game.WaitUntil(() => game.World.Do(Level).GameStatus == Board.GameState.Playing, 30));
        game.World.Do(() =>
        {
            // The status is set last, so the score and the challenge counts are already there when
            // the game acts on the win.
            var level = Level();
            LevelManager.Score = 9_000_000;
            level.chaleshBig_rahrah = level.chaleshRuzane_multicolor = level.chaleshRuzane_Ingredient_1 = 10;
            level.chaleshRuzane_khersi = level.chaleshRuzane_SugarSquare = level.chaleshRuzane_jelly = 10;
            level.GameStatus = Board.GameState.PreWinAnimations;
        });
        Assert.True(game.WaitUntil(() => game.CanTap("btn_next"), 60));
        game.Tap("btn_next");
        // Then Escape is pressed up to eight times until the map is left. If that isn't enough,
        // ReadWindows fails when "main" doesn't come.
        game.Wait(1);
        // The map offers the next level.
        for (var tries = 0; tries < 8 && game.SceneName != "main"; tries++) game.PressEscape();
    }
}
