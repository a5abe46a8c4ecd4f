using static Tarnvik.Minigames.BrenmarPuzzleTrio.OperationResult;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>What the player does in the puzzles, and the coins that it brings.</summary>
public sealed partial class PuzzleTrioService
{
    /// <summary>Raised for the same coins again and again until they are acknowledged: the receiver must pay each id only once.</summary>
    public Signal<(string Id, int Coins)> onRewardReady { get; } = new();

    public Signal onMainGameRequested { get; } = new();

    public bool StartEvent(string kind) => CommitIfPlayable(copy => copy.FindRun(kind) != null ? Success("resumed") : AddRun(copy, kind, tutorialSeen: false));

    public bool StartNewOccurrence(string kind) => CommitIfPlayable(copy =>
    {
        var last = copy.FindRun(kind);
        if (last?.IsOver() == false) return Refused("activeRun");
        copy.games.RemoveAll(run => run.kind == kind);
        // The whole save is copied and written at every move, so it must not grow from period to period.
        copy.deliveries.RemoveAll(delivery => delivery.kind == kind && delivery.acknowledged);
        var result = AddRun(copy, kind, tutorialSeen: last is not { tutorialSeen: false });
        if (last is { playedAt: not null }) copy.games[^1].currency += last.currency;
        return result;
    });

    public bool DismissTutorial(string kind) => CommitIfPlayable(copy =>
    {
        copy.RequireRun(kind).tutorialSeen = true;
        return Success("tutorial");
    });

    public bool SubmitGuess(int[] symbols) => CommitIfPlayable(copy => TrioCore.Submit(copy.RequireRun(PuzzleKind.Secret), symbols, UtcNow));

    public bool FlipCard(int card)
    {
        var flipped = CommitIfPlayable(copy => TrioCore.Flip(copy.RequireRun(PuzzleKind.Memory), card, UtcNow));
        if (flipped) lastFlipTime = World.Current.Clock.RealTime;
        return flipped;
    }

    public bool RemoveObstacle(int cell) => DeliverRewardsIf(CommitIfPlayable(copy =>
    {
        var run = copy.RequireRun(PuzzleKind.Rescue);
        var result = TrioCore.Remove(run, cell, UtcNow);
        foreach (var chest in result.side) AddDelivery(copy, $"{run.runId}:side:{run.stage}:{chest}", run.kind, TrioCore.ChestCoins);
        return result;
    }));

    public bool ClaimStageReward(string kind, string rewardId) => DeliverRewardsIf(Commit(copy =>
    {
        var result = TrioCore.Claim(copy.RequireRun(kind), rewardId, UtcNow);
        if (result.ok) AddDelivery(copy, rewardId, kind, result.coins);
        return result;
    }));

    public void RequestMainGame() => onMainGameRequested.Raise();

    public List<RewardDelivery> PendingRewards() => [.. save?.deliveries.Where(static one => !one.acknowledged).Select(Copy) ?? []];

    public void RetryPendingRewards()
    {
        if (demoMode) return;
        foreach (var delivery in PendingRewards()) onRewardReady.Raise((delivery.id, delivery.coins));
    }

    public bool AcknowledgeReward(string receiptId) => Commit(copy =>
    {
        if (copy.deliveries.Find(one => one.id == receiptId) is not { acknowledged: false } delivery) return Refused("alreadyAcknowledged");
        delivery.acknowledged = true;
        return Success("acknowledged");
    });

    private OperationResult AddRun(TrioSave copy, string kind, bool tutorialSeen)
    {
        var seed = settings.seed > 0 ? settings.seed : World.Current.GameRandom.Range(1, int.MaxValue);
        var run = TrioCore.Create(Copy(defaultConfiguration!), kind, UtcNow, (uint)seed, NewId(), demoMode);
        run.tutorialSeen = tutorialSeen;
        copy.games.Add(run);
        return Success("started");
    }

    private void AddDelivery(TrioSave copy, string id, string kind, int coins)
    {
        if (demoMode || copy.deliveries.Exists(delivery => delivery.id == id)) return;
        copy.deliveries.Add(new RewardDelivery { id = id, kind = kind, coins = coins });
    }

    private bool DeliverRewardsIf(bool done)
    {
        if (done) RetryPendingRewards();
        return done;
    }
}
