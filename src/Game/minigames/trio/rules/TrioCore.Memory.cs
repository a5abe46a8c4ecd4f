using static Tarnvik.Minigames.BrenmarPuzzleTrio.OperationResult;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The rules of the memory puzzle, in which the player finds six pairs among twelve cards.</summary>
public static partial class TrioCore
{
    public const int MemoryCardCount = 12;

    private static int[] MemoryCardSymbols => [0, 0, 1, 1, 2, 2, 3, 3, 4, 4, 5, 5];

    /// <summary>Turns a card face up. The first card of a pair uses up one of the player's moves, and the second card is free.</summary>
    public static OperationResult Flip(RunState run, int card, long time)
    {
        if (!Active(run, PuzzleKind.Memory, time)) return CreateRefusal("expired");
        if (!IsValidCard(card) || IsPairOpen(run) || run.matched.Contains(card) || run.open.Contains(card)) return CreateRefusal("locked");
        if (run.open.Count == 0)
        {
            if (run.currency <= 0) return CreateRefusal("noCurrency");
            run.currency--;
            run.pairStartedAt = run.lastSeen;
        }
        run.open.Add(card);
        run.revision++;
        if (!IsPairOpen(run)) return CreateSuccess("opened");
        run.resolveAt = run.lastSeen + run.config.memoryRevealMs;
        return CreateSuccess("revealed") with { pair = AreOpenCardsEqual(run) };
    }

    /// <summary>
    /// Returns the time that the player has left. After the time limit, this is the rest of the grace period, in which the player can still turn up the second
    /// card of a pair.
    /// </summary>
    public static long GetMillisecondsLeft(RunState run, long now) =>
        Math.Max(0, run.endsAt - now + (now >= run.endsAt && IsInGracePeriod(run, now) ? run.config.graceMs : 0));

    private static void SetUpMemoryPuzzle(RunState run, uint shuffleSeed)
    {
        run.cards = Shuffle(MemoryCardSymbols, shuffleSeed);
        run.matched.Clear();
        TurnBackOpenCards(run);
    }

    private static OperationResult ResolveOpenPair(RunState run)
    {
        var isMatch = AreOpenCardsEqual(run);
        if (isMatch) run.matched.AddRange(run.open);
        TurnBackOpenCards(run);
        run.revision++;
        if (run.matched.Count < MemoryCardCount) return CreateSuccess(isMatch ? "pair" : "mismatch");
        Win(run);
        return CreateSuccess("solved");
    }

    private static void TurnBackOpenCards(RunState run)
    {
        run.open.Clear();
        run.resolveAt = run.pairStartedAt = 0;
    }

    private static bool IsValidCard(int card) => card is >= 0 and < MemoryCardCount;

    private static bool AreOpenCardsEqual(RunState run) => run.cards[run.open[0]] == run.cards[run.open[1]];

    private static bool IsPairOpen(RunState run) => run is { kind: PuzzleKind.Memory, open.Count: 2 };

    private static bool IsPairResolutionDue(RunState run, long now) => run.phase == PuzzleRunPhase.Active && IsPairOpen(run) && now >= run.resolveAt;

    /// <summary>
    /// True if one card is face up and the player still has time to turn over the second one. A pair that was begun in time may be finished shortly after the
    /// time limit.
    /// </summary>
    private static bool IsInGracePeriod(RunState run, long now) =>
        run is { kind: PuzzleKind.Memory, open.Count: 1 } && now <= run.endsAt + run.config.graceMs;

    private static bool IsMemoryStateValid(RunState run)
    {
        if (run is not { cards: not null, matched: not null, open.Count: <= 2 }) return false;
        int[] faceUpCards = [.. run.open, .. run.matched];
        return run.cards.Order().SequenceEqual(MemoryCardSymbols) && faceUpCards.All(IsValidCard) && AreAllDistinct(faceUpCards);
    }
}
