using static Tarnvik.Minigames.BrenmarPuzzleTrio.OperationResult;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>
/// The rules of the three puzzle minigames: secret recipe, memory and rescue. All random choices depend only on the seed in the puzzle's state.
/// </summary>
public static partial class TrioCore
{
    public static RunState Create(TrioConfiguration config, string kind, long time, uint seed, string runId, bool demo)
    {
        if (config?.IsValid() != true || config.events.Get(kind) is not { } definition || string.IsNullOrEmpty(runId))
            throw new ArgumentException("Invalid event configuration");
        var run = new RunState
        {
            config = config,
            kind = kind,
            runId = runId,
            seed = seed,
            startedAt = time,
            lastSeen = time,
            endsAt = time + definition.minutes * 60_000L,
            currency = demo ? definition.initial : 0,
        };
        Setup(run);
        return run;
    }

    /// <summary>Called after each attempt at a level of the main game. A win gives the player more moves (or energy) in a puzzle minigame.</summary>
    public static OperationResult Credit(RunState run, string attempt, long time, bool won)
    {
        var now = Now(run, time);
        if (string.IsNullOrWhiteSpace(attempt)) return CreateRefusal("invalidAttempt");
        if (run.seenWins.Contains(attempt)) return CreateRefusal("duplicateResult");
        if (now >= run.endsAt || run.IsRunOver()) return CreateRefusal("expired");
        run.seenWins.Add(attempt);
        if (won) run.currency += run.config.events.Get(run.kind)!.perWin;
        run.revision++;
        return CreateSuccess(won ? "credited" : "lossRecorded");
    }

    /// <summary>
    /// Updates the puzzle to the current time. Two open memory cards are marked as a found pair or turned face down, and the puzzle ends if its time is over.
    /// </summary>
    public static OperationResult Tick(RunState run, long time)
    {
        var now = Now(run, time);
        var result = IsPairResolutionDue(run, now) ? ResolveOpenPair(run) : CreateRefusal("idle");
        if (!IsTimeUp(run, now)) return result;
        run.revision++;
        run.phase = PuzzleRunPhase.Expired;
        return CreateSuccess("expired");
    }

    public static bool IsTickNeeded(RunState run, long now) => IsPairResolutionDue(run, now) || IsTimeUp(run, now);

    /// <summary>
    /// Collects the reward for a won stage and prepares the next stage. After the time limit, the reward can still be collected, but the puzzle then ends.
    /// </summary>
    public static OperationResult Claim(RunState run, string rewardId, long time)
    {
        Now(run, time);
        if (run.claimed.Contains(rewardId)) return CreateRefusal("alreadyClaimed");
        if (run.phase != PuzzleRunPhase.StageWon || run.rewards.Find(candidate => candidate.id == rewardId) is not { } reward) return CreateRefusal("noReward");
        reward.claimed = true;
        run.claimed.Add(rewardId);
        run.coins += reward.coins;
        run.revision++;
        if (++run.stage >= run.config.stages)
        {
            run.phase = PuzzleRunPhase.Complete;
        }
        else
        {
            Setup(run);
            if (run.lastSeen >= run.endsAt) run.phase = PuzzleRunPhase.Expired;
        }
        return CreateSuccess("claimed") with { coins = reward.coins, complete = run.phase == PuzzleRunPhase.Complete };
    }

    /// <summary>True if the player can collect a reward, or can make at least one move. The second card of a pair is free.</summary>
    public static bool HasAvailableMove(RunState run) => run.phase switch
    {
        PuzzleRunPhase.StageWon => true,
        PuzzleRunPhase.Active when run.kind != PuzzleKind.Rescue => run.currency > 0 || run.open.Count == 1,
        PuzzleRunPhase.Active => Enumerable.Range(0, MapDefinition.CellCount).Any(cell => run.map.costs[cell] <= run.currency && Available(run, cell)),
        _ => false,
    };

    /// <summary>Checks the state of a puzzle that was read from a file. Returns false if it is damaged.</summary>
    public static bool Verify(RunState? run) =>
        run is { schema: 1, runId.Length: > 0, currency: >= 0 and <= 1_000_000, stage: >= 0 and <= 3, coins: >= 0 }
            and { config: not null, seenWins: not null, claimed: not null, rewards: not null, open: not null }
            and { phase: PuzzleRunPhase.Active or PuzzleRunPhase.StageWon or PuzzleRunPhase.Complete or PuzzleRunPhase.Expired }
        && run.config.IsValid()
        && run.startedAt < run.endsAt
        && run.lastSeen >= run.startedAt
        && run.phase == PuzzleRunPhase.Complete == (run.stage == 3)
        && run.rewards.All(static reward => reward is { id.Length: > 0, coins: >= 0, stage: >= 0 and <= 2 })
        && AreAllDistinct(run.rewards.ConvertAll(static reward => reward.id))
        && (run.phase != PuzzleRunPhase.StageWon || run.rewards.Exists(reward => !reward.claimed && reward.stage == run.stage))
        && run.kind switch
        {
            PuzzleKind.SecretRecipe => IsSecretStateValid(run),
            PuzzleKind.Memory => IsMemoryStateValid(run),
            PuzzleKind.Rescue => IsRescueStateValid(run),
            _ => false,
        };

    private static long Now(RunState run, long time) => run.lastSeen = Math.Max(run.lastSeen, time);

    private static bool Active(RunState run, string kind, long time)
    {
        if (run.kind != kind) return false;
        var now = Now(run, time);
        return run.phase == PuzzleRunPhase.Active && (now < run.endsAt || IsInGracePeriod(run, now));
    }

    private static bool IsTimeUp(RunState run, long now) =>
        run.phase == PuzzleRunPhase.Active && now >= run.endsAt && !IsPairOpen(run) && !IsInGracePeriod(run, now);

    private static void Setup(RunState run)
    {
        var seed = unchecked((uint)run.seed);
        var shuffleSeed = unchecked(seed + (uint)run.stage * 7919);
        run.phase = PuzzleRunPhase.Active;
        if (run.kind == PuzzleKind.SecretRecipe) SetUpSecretPuzzle(run, shuffleSeed);
        else if (run.kind == PuzzleKind.Memory) SetUpMemoryPuzzle(run, shuffleSeed);
        else SetUpRescuePuzzle(run, seed);
    }

    private static void Win(RunState run)
    {
        var id = $"{run.runId}:stage:{run.stage}";
        var coins = run.config.stageCoins + (run.stage + 1 == run.config.stages ? run.config.completionCoins : 0);
        if (!run.rewards.Exists(reward => reward.id == id)) run.rewards.Add(new RewardRecord { id = id, stage = run.stage, coins = coins });
        run.revision++;
        run.phase = PuzzleRunPhase.StageWon;
    }

    /// <summary>
    /// Shuffles the values with the Fisher-Yates algorithm and the random number generator mulberry32. The results must never change, because a saved puzzle
    /// contains only the seed for its next stages.
    /// </summary>
    private static int[] Shuffle(int[] values, uint seed)
    {
        for (var i = values.Length - 1; i > 0; i--)
        {
            seed += 0x6D2B79F5;
            var x = (seed ^ seed >> 15) * (seed | 1);
            x ^= x + (x ^ x >> 7) * (x | 61);
            var j = (int)((x ^ x >> 14) / 4294967296.0 * (i + 1));
            (values[i], values[j]) = (values[j], values[i]);
        }
        return values;
    }

    private static bool AreAllDistinct<T>(IReadOnlyCollection<T> values) => values.Distinct().Count() == values.Count;
}
