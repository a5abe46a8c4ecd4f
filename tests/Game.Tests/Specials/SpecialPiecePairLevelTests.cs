using Tarnvik.Game.Tests.Cells;
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Specials;

/// <summary>
/// Swaps random pairs of special pieces in many of the game's levels, and interrupts the game while they explode. Afterwards, the board must always be in a
/// valid state.
/// </summary>
public class SpecialPiecePairLevelTests
{
    private const int MovesPerLevel = 12;

    /// <summary>
    /// Warnings that contain one of these texts don't mean an error. For example, the game logs a warning if a special piece disappears before it can explode.
    /// </summary>
    private static readonly string[] harmlessWarnings = ["timeout=False", "T026 sequence ended: Completed", "Juice39 board observation"];

    [Theory]
    [InlineData(31)]
    [InlineData(44)]
    [InlineData(63)]
    [InlineData(74)]
    [InlineData(80)]
    public void Special_pairs_work_in_all_levels_even_if_the_game_is_interrupted(int firstLevel)
    {
        for (var level = firstLevel; level <= 800; level += 97) PlayLevelWithSpecialPairs(level);
    }

    private static void PlayLevelWithSpecialPairs(int levelNumber)
    {
        var text = Assets.Open(AssetLoadingMode.NoImages).FindText($"Levels/Level_{levelNumber}")!;
        using var game = new TestLevel(text, seed: levelNumber);
        game.RunInWorld(() => PowerUpTrial.Settings = new PowerUpTrialSettings { enablePowerChanges = levelNumber % 4 != 0 });
        game.Start();
        var boardChecker = new RandomMovePlayer(game, seed: levelNumber);
        var random = new RandomStream((ulong)levelNumber);
        for (var move = 0; move < MovesPerLevel && game.State == GameState.Playing; move++)
        {
            var pairDescription = game.RunInWorld(() => SwapRandomSpecialPair(game, random));
            game.World.RunForSeconds(random.NextInRange(0, 1.5f));
            InterruptGame(game.World, random.NextInRange(0, 4));
            game.World.RunFrame();
            game.World.RunUntil(() => !game.Manager.HasPendingBoardWork67() || game.Manager.GameStatus != GameState.Playing, 30);
            // Pieces that are still fading out have already left their cells. Wait until they are gone.
            game.World.RunForSeconds(1);
            if (game.State == GameState.Playing && boardChecker.FindBoardProblem() is { } problem)
                Assert.Fail($"level {levelNumber}, {pairDescription}: {problem}\n{game.RunInWorld(() => boardChecker.BoardAsText)}");
        }
        Assert.DoesNotContain(game.World.Log.Lines, static line =>
            line.Level != LogLevel.Info && !Array.Exists(harmlessWarnings, part => line.Text.Contains(part, StringComparison.Ordinal)));
    }

    /// <summary>Turns two neighbouring ordinary pieces into special pieces and swaps them. Sometimes, the second piece stays ordinary.</summary>
    private static string SwapRandomSpecialPair(TestLevel game, RandomStream random)
    {
        static bool IsPlain(Square? cell) => cell is { Item: { currentType: ItemsTypes.NONE, IsBusy: false }, Mechanic: null } && cell.CanGoOut();
        var pairs = new List<(Square, Square, Vector2)>();
        foreach (var cell in game.Manager.field!.squaresArray.Where(IsPlain))
        {
            if (cell.GetNeighborRight() is { } right && IsPlain(right)) pairs.Add((cell, right, Directions.Right));
            if (cell.GetNeighborBottom() is { } below && IsPlain(below)) pairs.Add((cell, below, Directions.Down));
        }
        if (pairs.Count == 0) return "no pair";
        var (from, to, direction) = random.PickItem(pairs);
        from.Item!.SetType((ItemsTypes)random.NextInRange(1, 6), destroyBlock: false);
        if (random.NextInRange(0, 6) is var partnerType and > 0) to.Item!.SetType((ItemsTypes)partnerType, destroyBlock: false);
        game.Swap(from.col, from.row, direction);
        return $"{from.Item?.currentType} at {from.GridPosition} and {to.Item?.currentType} at {to.GridPosition}";
    }

    private static void InterruptGame(World world, int interruptionKind)
    {
        if (interruptionKind == 0)
        {
            world.NotifyFocus(false);
            world.NotifyFocus(true);
        }
        else if (interruptionKind == 1)
        {
            world.NotifyPause(true);
            world.NotifyPause(false);
        }
        else if (interruptionKind == 2)
        {
            world.Clock.SetTimeScaleFactor("window", 0);
            world.RunForSeconds(0.3f);
            world.Clock.SetTimeScaleFactor("window", 1);
        }
    }
}
