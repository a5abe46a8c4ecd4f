using Tarnvik.Game.Tests.Cells;
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Specials;

/// <summary>Any pair, anywhere on the levels as they are, with trouble in the middle: the board always comes to rest in good order.</summary>
public class AnywhereTests
{
    private const int MovesPerLevel = 12;

    /// <summary>What is no fault: a bear that had to wait, a cage that took a booster's hit, a board that is slow to fill.</summary>
    private static readonly string[] expectedWarnings = ["timeout=False", "T026 sequence ended: Completed", "Juice39 board observation"];

    [Theory]
    [InlineData(31)]
    [InlineData(44)]
    [InlineData(63)]
    [InlineData(74)]
    [InlineData(80)]
    public void Every_pair_ends_well(int first)
    {
        for (var level = first; level <= 800; level += 97) PlayLevel(level);
    }

    private static void PlayLevel(int level)
    {
        var text = Assets.Open(AssetMode.NoPictures).Text($"Levels/Level_{level}")!;
        using var game = new TestLevel(text, seed: level);
        game.Do(() => PowerUpTrial.Settings = new PowerUpTrialSettings { enablePowerChanges = level % 4 != 0 });
        game.Start();
        var board = new RandomMovePlayer(game, seed: level);
        var random = new RandomStream((ulong)level);
        for (var move = 0; move < MovesPerLevel && game.State == GameState.Playing; move++)
        {
            var pair = game.Do(() => SwapSpecialPair(game, random));
            game.World.Run(random.Range(0, 1.5f));
            DisturbGame(game.World, random.Range(0, 4));
            game.World.Step();
            game.World.RunUntil(() => !game.Manager.HasPendingBoardWork67() || game.Manager.GameStatus != GameState.Playing, 30);
            // What still fades has left its cell already.
            game.World.Run(1);
            if (game.State == GameState.Playing && board.FindFault() is { } fault) Assert.Fail($"level {level}, {pair}: {fault}\n{game.Do(() => board.BoardText)}");
        }
        Assert.DoesNotContain(game.World.Log.Lines, static line =>
            line.Level != LogLevel.Info && !Array.Exists(expectedWarnings, part => line.Text.Contains(part, StringComparison.Ordinal)));
    }

    /// <summary>Turns two plain neighbours into special pieces, the second one not always, and swaps them.</summary>
    private static string SwapSpecialPair(TestLevel game, RandomStream random)
    {
        static bool IsPlain(Square? cell) => cell is { Item: { currentType: ItemsTypes.NONE, IsBusy: false }, Mechanic: null } && cell.CanGoOut();
        var pairs = new List<(Square, Square, Vector2)>();
        foreach (var cell in game.Manager.field!.squaresArray.Where(IsPlain))
        {
            if (cell.GetNeighborRight() is { } right && IsPlain(right)) pairs.Add((cell, right, Directions.Right));
            if (cell.GetNeighborBottom() is { } below && IsPlain(below)) pairs.Add((cell, below, Directions.Down));
        }
        if (pairs.Count == 0) return "no pair";
        var (from, to, way) = random.Pick(pairs);
        from.Item!.SetType((ItemsTypes)random.Range(1, 6), destroyBlock: false);
        if (random.Range(0, 6) is var kind and > 0) to.Item!.SetType((ItemsTypes)kind, destroyBlock: false);
        game.Swap(from.col, from.row, way);
        return $"{from.Item?.currentType} at {from.GridPosition} and {to.Item?.currentType} at {to.GridPosition}";
    }

    private static void DisturbGame(World world, int how)
    {
        if (how == 0)
        {
            world.Focus(false);
            world.Focus(true);
        }
        else if (how == 1)
        {
            world.Pause(true);
            world.Pause(false);
        }
        else if (how == 2)
        {
            world.Clock.SetTimeFactor("window", 0);
            world.Run(0.3f);
            world.Clock.SetTimeFactor("window", 1);
        }
    }
}
