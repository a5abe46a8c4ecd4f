using static Tarnvik.Minigames.BrenmarPuzzleTrio.OperationResult;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The memory: six pairs among twelve cards.</summary>
public static partial class TrioCore
{
    public const int CardCount = 12;

    private static int[] Deck => [0, 0, 1, 1, 2, 2, 3, 3, 4, 4, 5, 5];

    /// <summary>The first card pays for the pair.</summary>
    public static OperationResult Flip(RunState run, int card, long time)
    {
        if (!Active(run, PuzzleKind.Memory, time)) return Refused("expired");
        if (!IsValidCard(card) || IsPairOpen(run) || run.matched.Contains(card) || run.open.Contains(card)) return Refused("locked");
        if (run.open.Count == 0)
        {
            if (run.currency <= 0) return Refused("noCurrency");
            run.currency--;
            run.pairStartedAt = run.lastSeen;
        }
        run.open.Add(card);
        run.revision++;
        if (!IsPairOpen(run)) return Success("opened");
        run.resolveAt = run.lastSeen + run.config.memoryRevealMs;
        return Success("revealed") with { pair = AreOpenCardsEqual(run) };
    }

    /// <summary>Milliseconds on the run's clock; once they are gone, what is left to finish a pair.</summary>
    public static long MillisecondsLeft(RunState run, long now) =>
        Math.Max(0, run.endsAt - now + (now >= run.endsAt && IsInGracePeriod(run, now) ? run.config.graceMs : 0));

    private static void SetupMemory(RunState run, uint shuffle)
    {
        run.cards = Shuffle(Deck, shuffle);
        run.matched.Clear();
        TurnBackOpenCards(run);
    }

    private static OperationResult ResolvePair(RunState run)
    {
        var match = AreOpenCardsEqual(run);
        if (match) run.matched.AddRange(run.open);
        TurnBackOpenCards(run);
        run.revision++;
        if (run.matched.Count < CardCount) return Success(match ? "pair" : "mismatch");
        Win(run);
        return Success("solved");
    }

    private static void TurnBackOpenCards(RunState run)
    {
        run.open.Clear();
        run.resolveAt = run.pairStartedAt = 0;
    }

    private static bool IsValidCard(int card) => card is >= 0 and < CardCount;

    private static bool AreOpenCardsEqual(RunState run) => run.cards[run.open[0]] == run.cards[run.open[1]];

    private static bool IsPairOpen(RunState run) => run is { kind: PuzzleKind.Memory, open.Count: 2 };

    private static bool IsPairResolutionDue(RunState run, long now) => run.phase == RunPhase.Active && IsPairOpen(run) && now >= run.resolveAt;

    /// <summary>Who has paid for a pair may turn its second card a little after the end.</summary>
    private static bool IsInGracePeriod(RunState run, long now) =>
        run is { kind: PuzzleKind.Memory, open.Count: 1 } && now <= run.endsAt + run.config.graceMs;

    private static bool VerifyMemory(RunState run)
    {
        if (run is not { cards: not null, matched: not null, open.Count: <= 2 }) return false;
        int[] faceUp = [.. run.open, .. run.matched];
        return run.cards.Order().SequenceEqual(Deck) && faceUp.All(IsValidCard) && AreDistinct(faceUp);
    }
}
