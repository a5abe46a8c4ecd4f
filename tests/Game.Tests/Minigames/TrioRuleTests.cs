/*
 * Tests the rules of the puzzles directly on TrioCore, with no game world or service around them.
 * Runs come from fixed seeds, and time is passed in as plain milliseconds, so results can be
 * compared with exact values. The tests change a RunState through the rules or by setting its
 * fields, then read the returned code and the state. The map test also works out the cheapest
 * routes itself and compares them with a greedy player.
 */
using Tarnvik.Minigames.BrenmarPuzzleTrio;

namespace Tarnvik.Game.Tests.Minigames;

public class TrioRuleTests
{
    private static readonly string ShippedConfigurationText = Assets.Open(AssetMode.NoPictures).Text("BrenmarPuzzleTrio/Configuration")!;

    /// <summary>
    /// Reads new objects from the text each time, so a test that alters its configuration cannot
    /// affect another.
    /// </summary>
    private static TrioConfiguration ReadShippedConfiguration() => Json.Read(ShippedConfigurationText, TestJsonContext.Default.TrioConfiguration)!;

    /// <summary>
    /// Demo runs start with chances to spend, so tests can play at once; tests that count chances
    /// set currency themselves.
    /// </summary>
    private static RunState CreateRun(string kind, uint seed = 1, TrioConfiguration? config = null) =>
        TrioCore.Create(config ?? ReadShippedConfiguration(), kind, 0, seed, "run", demo: true);

    [Fact]
    public void A_seed_always_deals_the_same_and_three_stages_pay_their_coins_once()
    {
        Assert.Equal([2, 5, 1, 3, 4, 1, 0, 5, 4, 2, 0, 3], CreateRun(PuzzleKind.Memory).cards);
        var run = CreateRun(PuzzleKind.Secret);
        var played = new List<(string, int)>();
        // Submits the right answer until a submission is no longer accepted. The claim moves the
        // run to its next stage, so the id and the answer are read before it.
        while (TrioCore.Submit(run, run.answer, 1).ok)
        {
            var id = $"run:stage:{run.stage}";
            played.Add((string.Concat(run.answer), TrioCore.Claim(run, id, 2).coins));
            Assert.Equal("alreadyClaimed", TrioCore.Claim(run, id, 2).code);
            Assert.True(TrioCore.Verify(run));
        }
        Assert.Equal([("421", 50), ("124", 50)], played[..2]);
        Assert.Equal((RunPhase.Complete, 300), (run.phase, run.coins));
    }

    [Fact]
    public void Only_a_new_and_whole_guess_costs_a_chance()
    {
        var run = CreateRun(PuzzleKind.Secret);
        run.currency = 2;
        // The answer is 4, 2, 1: the 2 is in its place, the 1 is elsewhere and the 3 does not
        // occur.
        Assert.True(TrioCore.Submit(run, [1, 2, 3], 1) is { code: "guess", exact: 1, misplaced: 1 });
        // One chance is left here, and [3, 2, 1] takes it. The second [1, 2, 3] is still called a
        // duplicate after that, so this check comes before the one for chances.
        int[]?[] guesses = [null, [1, 1, 2], [1, 2, 5], [1, 2, 3], [3, 2, 1], [1, 2, 3], [4, 2, 1]];
        Assert.Equal(
            ["invalidGuess", "invalidGuess", "invalidGuess", "duplicateGuess", "guess", "duplicateGuess", "noCurrency"],
            guesses.Select(guess => TrioCore.Submit(run, guess, 1).code));
    }

    [Theory]
    [InlineData(120_000, "revealed", 2)]
    [InlineData(120_001, "expired", 0)]
    public void A_pair_that_was_paid_for_can_be_finished_a_little_after_the_end(int late, string code, int matched)
    {
        var run = CreateRun(PuzzleKind.Memory);
        run.currency = 1;
        TrioCore.Flip(run, 0, run.endsAt - 1);
        Assert.Equal("locked", TrioCore.Flip(run, 0, 0).code);
        // With one card open, the run gets 120,000 ms beyond its end; 1000 ms after the end,
        // 119,000 are left.
        Assert.Equal(("idle", 119_000), (TrioCore.Tick(run, run.endsAt + 1000).code, TrioCore.MillisecondsLeft(run, run.endsAt + 1000)));
        Assert.Equal(code, TrioCore.Flip(run, 9, run.endsAt + late).code);
        // A pair stays open for 1200 ms before it is judged, so Tick has nothing to do at 1199.
        // Only then does the run expire, with both cards counted.
        Assert.Equal(matched == 0, TrioCore.Tick(run, run.endsAt + late + 1199).ok);
        TrioCore.Tick(run, run.endsAt + late + 1200);
        Assert.Equal((RunPhase.Expired, matched), (run.phase, run.matched.Count));
    }

    [Fact]
    public void One_removal_can_reach_key_chests_and_door_and_a_late_claim_still_pays()
    {
        var config = ReadShippedConfiguration();
        var map = new MapDefinition { start = 0, key = 2, door = 3, sides = [4, 7], costs = [.. Enumerable.Repeat(3, 30)] };
        foreach (var open in (int[])[0, 2, 3, 4, 7]) map.costs[open] = 0;
        config.maps = [map, map, map];
        var run = CreateRun(PuzzleKind.Rescue, seed: 4, config);
        Assert.Equal("notAdjacent", TrioCore.Remove(run, 6, 1).code);
        var result = TrioCore.Remove(run, 1, 1);
        Assert.Equal(("rescued", "0123", "47", 20), (result.code, string.Concat(result.path), string.Concat(result.side), run.coins));
        // Claimed exactly at the end: the reward is paid and the next stage is laid out, yet the
        // run expires. Cell n becomes 29 - n there, so start 0 moves to 29 and key 2 to 27.
        Assert.Equal(50, TrioCore.Claim(run, "run:stage:0", run.endsAt).coins);
        // The second stage is mirrored both ways.
        Assert.Equal((RunPhase.Expired, 29, 27, 3), (run.phase, run.map.start, run.map.key, run.map.costs[28]));
    }

    [Fact]
    public void Every_shipped_map_needs_thought()
    {
        var config = ReadShippedConfiguration();
        Assert.InRange(config.maps.Length, 6, 9);
        foreach (var map in config.maps)
        {
            var (fromStart, fromKey, fromDoor) = (LeastEnergyToCells(map, map.start), LeastEnergyToCells(map, map.key), LeastEnergyToCells(map, map.door));
            // Finds the cell where the ways from start, key and door meet most cheaply. Its own
            // cost is in all three sums, so two are taken off: with a cost of 2 and sums of 3, 4
            // and 2, the total is 9 - 4 = 5.
            var best = fromStart.Keys.Where(cell => cell != map.door)
                .Min(cell => fromStart[cell] + fromKey[cell] + fromDoor[cell] - 2 * map.costs[cell]);
            Assert.InRange(fromStart[map.key], 4, best - 2);
            Assert.InRange(best, 7, 10);
            Assert.InRange(map.sides.Length, 1, 3);
            Assert.All(map.sides, chest => Assert.True(map.costs[chest] == 0 && fromStart[chest] > 0));

            // Who always takes what is cheapest now pays much more.
            var run = CreateRun(PuzzleKind.Rescue, seed: 0, config: new() { events = config.events, maps = [map, map, map] });
            run.currency = 100;
            while (run.phase == RunPhase.Active)
            {
                // Ties go to the lowest cell number, as MinBy keeps the first. Costs come from
                // map, so the first stage has to be laid out just like it.
                TrioCore.Remove(run, Enumerable.Range(0, 30).Where(cell => TrioCore.Available(run, cell)).MinBy(cell => map.costs[cell]), 1);
            }
            Assert.InRange(100 - run.currency, best + 3, 100);
        }
    }

    [Fact]
    public void Runs_that_cannot_be_true_are_refused()
    {
        (string Kind, Action<RunState> Damage)[] cases =
        [
            (PuzzleKind.Secret, run => run.answer = [1, 1, 2]),
            (PuzzleKind.Secret, run => run.guesses.Add(null!)),
            (PuzzleKind.Secret, run => run.phase = RunPhase.StageWon),
            (PuzzleKind.Secret, run => run.stage = 3),
            (PuzzleKind.Secret, run => run.kind = "Secret"),
            (PuzzleKind.Secret, run => run.config.events.rescue.minutes = 10_081),
            (PuzzleKind.Memory, run => run.cards[0] = 5),
            (PuzzleKind.Memory, run => run.open = run.matched = [3]),
            (PuzzleKind.Memory, run => run.config.maps[0].costs[run.config.maps[0].door] = 1),
            (PuzzleKind.Rescue, run => run.map.sides = [30]),
            (PuzzleKind.Rescue, run => run.map.key = run.map.start),
            (PuzzleKind.Rescue, run => run.position = -1),
            (PuzzleKind.Rescue, run => run.config = null!),
        ];
        // Each case starts from a new run that passes, so the one change must cause the refusal.
        // Setting card 0 from 2 to 5, for example, leaves three fives and a single 2.
        Assert.All(cases, one =>
        {
            var run = CreateRun(one.Kind);
            Assert.True(TrioCore.Verify(run));
            one.Damage(run);
            Assert.False(TrioCore.Verify(run));
        });
    }

    /// <summary>The least energy that leads to each cell; no way leads through the door.</summary>
    private static Dictionary<int, int> LeastEnergyToCells(MapDefinition map, int from)
    {
        var found = new Dictionary<int, int>();
        var queue = new PriorityQueue<int, int>([(from, 0)]);
        while (queue.TryDequeue(out var cell, out var cost))
        {
            // Cells leave the queue in order of cost, so the first entry for a cell is its lowest
            // and later ones are dropped. The door gets its cost but is not passed, unless the
            // search starts there.
            if (!found.TryAdd(cell, cost) || cell == map.door && cell != from) continue;
            foreach (var next in TrioCore.Neighbors(cell)) queue.Enqueue(next, cost + map.costs[next]);
        }
        return found;
    }
}
