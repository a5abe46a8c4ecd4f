/*
 * Tests the rules of the three puzzles in TrioCore: guessing a recipe, finding memory pairs and
 * clearing a rescue path. CreatePuzzleRun builds a RunState from the shipped configuration or a
 * custom map, and the tests then pass that state and a time in milliseconds to the rule methods,
 * which change it in place. Fixed seeds make cards, answers and maps repeatable, so exact values
 * can be expected. FindLeastEnergyToReachCells supplies independent path costs for judging the
 * shipped maps.
 */
using Tarnvik.Minigames.BrenmarPuzzleTrio;

namespace Tarnvik.Game.Tests.Minigames;

public class PuzzleRuleTests
{
    private static readonly string ShippedPuzzleConfigurationText = Assets.Open(AssetLoadingMode.NoImages).FindText("BrenmarPuzzleTrio/Configuration")!;

    /// <summary>
    /// Parses the text anew on each call, because tests replace maps or damage the configuration
    /// and must not affect one another.
    /// </summary>
    private static TrioConfiguration ReadShippedPuzzleConfiguration() => Json.Read(ShippedPuzzleConfigurationText, TestJsonContext.Default.TrioConfiguration)!;

    /// <summary>
    /// The id "run" reappears in reward ids such as "run:stage:0", and the start time is 0.
    /// </summary>
    private static RunState CreatePuzzleRun(string puzzleKind, uint seed = 1, TrioConfiguration? config = null) =>
        TrioCore.Create(config ?? ReadShippedPuzzleConfiguration(), puzzleKind, 0, seed, "run", demo: true);

    [Fact]
    public void A_seed_always_creates_the_same_puzzle_and_each_stage_pays_its_coins_once()
    {
        // Six values appear twice each. The memory test below relies on this order: cards 0 and 9
        // are both 2.
        Assert.Equal([2, 5, 1, 3, 4, 1, 0, 5, 4, 2, 0, 3], CreatePuzzleRun(PuzzleKind.Memory).cards);
        var run = CreatePuzzleRun(PuzzleKind.SecretRecipe);
        var solvedStages = new List<(string, int)>();
        while (TrioCore.Submit(run, run.answer, 1).ok)
        {
            // Built before the claim, since claiming moves the run on to its next stage and the
            // second claim needs the same id.
            var rewardId = $"run:stage:{run.stage}";
            solvedStages.Add((string.Concat(run.answer), TrioCore.Claim(run, rewardId, 2).coins));
            Assert.Equal("alreadyClaimed", TrioCore.Claim(run, rewardId, 2).code);
            Assert.True(TrioCore.Verify(run));
        }
        Assert.Equal([("421", 50), ("124", 50)], solvedStages[..2]);
        // The first two stages pay 50 each; the rest of the 300 comes from what follows.
        Assert.Equal((PuzzleRunPhase.Complete, 300), (run.phase, run.coins));
    }

    [Fact]
    public void Repeated_or_incomplete_guesses_cost_no_chance()
    {
        var run = CreatePuzzleRun(PuzzleKind.SecretRecipe);
        // Enough for two counted guesses.
        run.currency = 2;
        // Against the answer 421, the 2 of 123 is in place, the 1 is misplaced and the 3 is wrong.
        Assert.True(TrioCore.Submit(run, [1, 2, 3], 1) is { code: "guess", exact: 1, misplaced: 1 });
        int[]?[] guesses = [null, [1, 1, 2], [1, 2, 5], [1, 2, 3], [3, 2, 1], [1, 2, 3], [4, 2, 1]];
        // Only 123 and 321 use up the two chances. The sixth guess still reports a duplicate with
        // nothing left, so that check comes before the currency check; the last guess is the right
        // answer and is refused all the same.
        Assert.Equal(
            ["invalidGuess", "invalidGuess", "invalidGuess", "duplicateGuess", "guess", "duplicateGuess", "noCurrency"],
            guesses.Select(guess => TrioCore.Submit(run, guess, 1).code));
    }

    [Theory]
    [InlineData(120_000, "revealed", 2)]
    [InlineData(120_001, "expired", 0)]
    public void A_pair_of_memory_cards_can_be_completed_shortly_after_the_time_limit(int millisecondsLate, string expectedCode, int expectedMatches)
    {
        var run = CreatePuzzleRun(PuzzleKind.Memory);
        run.currency = 1;
        // Spends the last currency one millisecond before the end. A move remains because the
        // second card of a pair costs nothing more.
        TrioCore.Flip(run, 0, run.endsAt - 1);
        Assert.Equal((0, true), (run.currency, TrioCore.HasAvailableMove(run)));
        Assert.Equal("locked", TrioCore.Flip(run, 0, 0).code);
        // With one card open, the run gets 120,000 ms beyond its end: 1000 ms later, 119,000 are
        // left. The limit itself is still in time, one millisecond more is not.
        Assert.Equal(("idle", 119_000), (TrioCore.Tick(run, run.endsAt + 1000).code, TrioCore.GetMillisecondsLeft(run, run.endsAt + 1000)));
        Assert.Equal(expectedCode, TrioCore.Flip(run, 9, run.endsAt + millisecondsLate).code);
        // A revealed pair stays for 1200 ms, so at 1199 Tick has nothing to do yet; without a pair
        // it acts at once.
        Assert.Equal(expectedMatches == 0, TrioCore.Tick(run, run.endsAt + millisecondsLate + 1199).ok);
        TrioCore.Tick(run, run.endsAt + millisecondsLate + 1200);
        // Counts cards, not pairs, so one pair gives 2.
        Assert.Equal((PuzzleRunPhase.Expired, expectedMatches), (run.phase, run.matched.Count));
    }

    [Fact]
    public void Removing_one_obstacle_can_open_the_path_to_the_door_and_all_chests()
    {
        var config = ReadShippedPuzzleConfiguration();
        // The grid is 5 cells wide and 6 high, numbered row by row: cell 0 touches 1 and 5. Three
        // identical maps make the choice of map irrelevant.
        var map = new MapDefinition { start = 0, key = 2, door = 3, sides = [4, 7], costs = [.. Enumerable.Repeat(3, 30)] };
        foreach (var freeCell in (int[])[0, 2, 3, 4, 7]) map.costs[freeCell] = 0;
        config.maps = [map, map, map];
        var run = CreatePuzzleRun(PuzzleKind.Rescue, seed: 4, config);
        // Cell 6 touches the free cell 7, but the rescuer cannot reach that yet, so it cannot be
        // removed.
        Assert.Equal("notAdjacent", TrioCore.Remove(run, 6, 1).code);
        // Clearing cell 1 joins 0 to the key at 2, the door at 3 and both chests, 4 behind the
        // door and 7 below the key.
        var result = TrioCore.Remove(run, 1, 1);
        Assert.Equal(("rescued", "0123", "47", 20), (result.code, string.Concat(result.path), string.Concat(result.side), run.coins));
        Assert.Equal(50, TrioCore.Claim(run, "run:stage:0", run.endsAt).coins);
        // The second stage uses the same map, but mirrored horizontally and vertically.
        Assert.Equal((PuzzleRunPhase.Expired, 29, 27, 3), (run.phase, run.map.start, run.map.key, run.map.costs[28]));
    }

    [Fact]
    public void The_rescuer_takes_no_way_through_the_locked_door_to_the_key()
    {
        var config = ReadShippedPuzzleConfiguration();
        var map = new MapDefinition { start = 0, key = 2, door = 1, costs = [.. Enumerable.Repeat(3, 30)] };
        foreach (var freeCell in (int[])[0, 1, 2, 5, 7]) map.costs[freeCell] = 0;
        config.maps = [map, map, map];
        // The short way 0, 1, 2 would cross the door without the key. Clearing 6 opens the detour
        // to the key, and only then does the path step onto the door.
        Assert.Equal([0, 5, 6, 7, 2, 1], TrioCore.Remove(CreatePuzzleRun(PuzzleKind.Rescue, seed: 4, config), 6, 1).path);
    }

    [Fact]
    public void On_shipped_maps_always_removing_the_cheapest_obstacle_costs_more_than_the_cheapest_path()
    {
        var config = ReadShippedPuzzleConfiguration();
        Assert.InRange(config.maps.Length, 6, 9);
        foreach (var map in config.maps)
        {
            var (energyFromStart, energyFromKey, energyFromDoor) = (FindLeastEnergyToReachCells(map, map.start), FindLeastEnergyToReachCells(map, map.key),
                FindLeastEnergyToReachCells(map, map.door));
            // Start, key and door are joined by three paths meeting in one cell. Each path
            // includes that cell's cost, so two of the three are subtracted: paths of 5, 4 and 3
            // meeting in a cell of cost 2 need 12 - 4 = 8. The door cannot be the meeting point,
            // as no path may lead through it.
            var leastEnergy = energyFromStart.Keys.Where(cell => cell != map.door)
                .Min(cell => energyFromStart[cell] + energyFromKey[cell] + energyFromDoor[cell] - 2 * map.costs[cell]);
            // Reaching the key must cost at least 4, and the door at least 2 more, so the key
            // alone never opens the whole way.
            Assert.InRange(energyFromStart[map.key], 4, leastEnergy - 2);
            Assert.InRange(leastEnergy, 7, 10);
            Assert.InRange(map.sides.Length, 1, 3);
            // A chest lies on a free cell but cannot be reached from the start without removing
            // something.
            Assert.All(map.sides, chest => Assert.True(map.costs[chest] == 0 && energyFromStart[chest] > 0));

            // A player who always removes the cheapest obstacle needs at least 3 units of energy more than the cheapest path costs.
            var run = CreatePuzzleRun(PuzzleKind.Rescue, seed: 0, config: new() { events = config.events, maps = [map, map, map] });
            run.currency = 100;
            while (run.phase == PuzzleRunPhase.Active)
            {
                // On equal costs MinBy takes the lowest cell number, which keeps the run
                // repeatable.
                TrioCore.Remove(run, Enumerable.Range(0, 30).Where(cell => TrioCore.Available(run, cell)).MinBy(cell => map.costs[cell]), 1);
            }
            Assert.InRange(100 - run.currency, leastEnergy + 3, 100);
        }
    }

    [Fact]
    public void Invalid_puzzle_states_are_rejected()
    {
        (string Kind, Action<RunState> Damage)[] cases =
        [
            (PuzzleKind.SecretRecipe, run => run.answer = [1, 1, 2]),
            (PuzzleKind.SecretRecipe, run => run.guesses.Add(null!)),
            (PuzzleKind.SecretRecipe, run => run.phase = PuzzleRunPhase.StageWon),
            (PuzzleKind.SecretRecipe, run => run.stage = 3),
            (PuzzleKind.SecretRecipe, run => run.kind = "Secret"),
            (PuzzleKind.SecretRecipe, run => run.config.events.rescue.minutes = 10_081),
            (PuzzleKind.Memory, run => run.cards[0] = 5),
            (PuzzleKind.Memory, run => run.open = run.matched = [3]),
            (PuzzleKind.Memory, run => run.config.maps[0].costs[run.config.maps[0].door] = 1),
            (PuzzleKind.Rescue, run => run.map.sides = [30]),
            (PuzzleKind.Rescue, run => run.map.key = run.map.start),
            (PuzzleKind.Rescue, run => run.position = -1),
            (PuzzleKind.Rescue, run => run.config = null!),
        ];
        // Each run is verified before the damage, so the later refusal can come from the damage
        // alone. Some cases harm settings that the puzzle itself does not use, such as a map in a
        // memory run, because the whole configuration is checked.
        Assert.All(cases, candidate =>
        {
            var run = CreatePuzzleRun(candidate.Kind);
            Assert.True(TrioCore.Verify(run));
            candidate.Damage(run);
            Assert.False(TrioCore.Verify(run));
        });
    }

    /// <summary>Returns the least energy that a player needs to reach each cell from the start cell. No path leads through the door.</summary>
    private static Dictionary<int, int> FindLeastEnergyToReachCells(MapDefinition map, int startCell)
    {
        var energyByCell = new Dictionary<int, int>();
        // Cells leave the queue in order of energy. As costs are not negative, the first time a
        // cell appears its energy is the least possible, and later entries for it are dropped.
        var queue = new PriorityQueue<int, int>([(startCell, 0)]);
        while (queue.TryDequeue(out var cell, out var energy))
        {
            // The door is recorded but not left again, unless the search starts there. In the
            // locked door map above, cell 1 is reached for 0, yet the key at 2 costs 3 by way of
            // cell 6.
            if (!energyByCell.TryAdd(cell, energy) || cell == map.door && cell != startCell) continue;
            foreach (var neighbor in TrioCore.Neighbors(cell)) queue.Enqueue(neighbor, energy + map.costs[neighbor]);
        }
        return energyByCell;
    }
}
