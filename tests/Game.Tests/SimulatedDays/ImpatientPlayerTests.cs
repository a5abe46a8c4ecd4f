using Tarnvik.Game.Tests.Progression;

namespace Tarnvik.Game.Tests.SimulatedDays;

/// <summary>
/// Simulates a player who never waits for an animation. On the main page, the player presses the start button after 1.5 seconds, unless a window is open.
/// </summary>
public class ImpatientPlayerTests
{
    private const float SecondsBeforeNextAction = 1.5f;
    private const string TournamentResultWindow = "panel_turnament_payan", ChallengeWindow = "tozih_chalesh", TenStepsWindow = "Panel_chalesh_big_run",
        ChapterWindow = "newStep_dastan";

    private readonly List<string> shownWindows = [];

    [Fact]
    public void A_player_who_never_waits_gets_all_rewards_and_sees_each_window_once()
    {
        const int LevelsPerEvening = 4;
        using var folder = new TemporaryFolder();
        File.WriteAllText(Path.Combine(folder.Path, "device"), $"{7:x32}");
        for (var evening = 0; evening < 12; evening++)
        {
            var time = new DateTime(2026, 3, 21, 20, 0, 0).AddDays(evening);
            using var game = new SimulatedGameSession(folder.Path, time, seed: evening + 1, serverSeed: 7, wonLevels: evening == 0 ? 55 : 0);
            RecordAndCloseWindows(game);
            var storage = game.World.Storage;
            // Prevent the star chest from filling up, and let one win complete the daily challenge.
            storage.Set(("numberMatris_openStar", 9), ("SandughSetare_Number", 0), ("chaleshTedad_lazem", 1));
            // Start the ten-step challenge at step 6. Later, skip step 8, because it needs a full star chest.
            if (storage.GetInt(Player.TenStepChallengeStepKey) is 0 or 8) storage.Set(Player.TenStepChallengeStepKey, evening == 0 ? 6 : 9);

            var (coins, stars) = (storage.GetInt("coinNumber"), game.World.RunAsCurrentWorld(static () => Tournament.Stars));
            for (var level = 0; level < LevelsPerEvening; level++)
            {
                while (!game.TryTap("btnStart")) RecordAndCloseWindows(game);
                WinCurrentLevel(game);
                RecordAndCloseWindows(game);
            }
            Assert.Equal((evening, stars + 3 * LevelsPerEvening), (evening, game.World.RunAsCurrentWorld(static () => Tournament.Stars)));
            Assert.InRange(storage.GetInt("coinNumber"), coins + 100, int.MaxValue);
            if (evening % 2 == 0) game.Quit();
            else game.SimulateCrash(static () => { });
        }
        string[] expectedWindows = [
            $"{TenStepsWindow} 7", $"{TenStepsWindow} 8", $"{TenStepsWindow} 10", $"{ChapterWindow} 61",
            .. Enumerable.Range(2, 5).Select(static number => $"{TournamentResultWindow} {number}")];
        Assert.Equal(expectedWindows.Order(), shownWindows.Where(static window => !window.StartsWith(ChallengeWindow, StringComparison.Ordinal)).Order());
        Assert.Equal(12, shownWindows.Count(static window => window.StartsWith(ChallengeWindow, StringComparison.Ordinal)));
    }

    private void RecordAndCloseWindows(SimulatedGameSession game)
    {
        Assert.True(game.WaitUntil(() => game.SceneName == "main", 20), game.ScreenDescription);
        game.Wait(SecondsBeforeNextAction);
        for (var windowCount = 1; game.FrontWindow is { } window; windowCount++)
        {
            Assert.True(windowCount <= 2, $"{window.Name} opened although two windows had already opened");
            if (window.Name is TournamentResultWindow or ChallengeWindow or TenStepsWindow or ChapterWindow)
                shownWindows.Add($"{window.Name} {GetWindowContentId(game, window.Name)}");
            game.Wait(2.5f);
            game.PressEscape();
            Assert.NotEqual(window, game.FrontWindow);
            game.Wait(SecondsBeforeNextAction);
        }
    }

    /// <summary>Returns a number that distinguishes the contents of windows with the same name, such as the windows of two chapters.</summary>
    private static int GetWindowContentId(SimulatedGameSession game, string windowName) => game.World.RunAsCurrentWorld(() => windowName switch
    {
        TenStepsWindow => Player.TenStepChallengeStep,
        ChapterWindow => StoryChapters.NewestShownChapter.FirstLevel,
        ChallengeWindow => World.Current.Clock.LocalTime.DayOfYear,
        _ => World.Current.Storage.GetInt("turCounter"),
    });

    private static void WinCurrentLevel(SimulatedGameSession game)
    {
        static LevelManager GetLevelManager() => LevelManager.THIS;
        // If the play button can't be tapped, a window of the festival has opened in front of it.
        if (!game.WaitUntil(() => game.CanTap("btn_play"), 5)) game.PressEscape();
        game.Tap("btn_play");
        Assert.True(game.WaitUntil(() => game.World.RunAsCurrentWorld(GetLevelManager).GameStatus == Board.GameState.Playing, 30));
        game.World.RunAsCurrentWorld(() =>
        {
            var manager = GetLevelManager();
            LevelManager.Score = 9_000_000;
            manager.chaleshBig_rahrah = manager.chaleshRuzane_multicolor = manager.chaleshRuzane_Ingredient_1 = 10;
            manager.chaleshRuzane_khersi = manager.chaleshRuzane_SugarSquare = manager.chaleshRuzane_jelly = 10;
            manager.GameStatus = Board.GameState.PreWinAnimations;
        });
        Assert.True(game.WaitUntil(() => game.CanTap("btn_next"), 60));
        game.Tap("btn_next");
        game.Wait(1);
        // After the win, the map offers the next level. Leave the map and return to the main page.
        for (var attempts = 0; attempts < 8 && game.SceneName != "main"; attempts++) game.PressEscape();
    }
}
