/*
 * Carries out the player's moves and keeps account of the coins they earn. Each action passes a
 * change to Commit or CommitChangeIfPlayable, which hands it a save to edit and reports success as
 * a bool. Coins are recorded as deliveries in the same change that earns them, and only then
 * announced through onRewardReady. A delivery stays pending, and can be announced again by
 * RetryPendingRewards, until AcknowledgeReward marks it.
 */
using static Tarnvik.Minigames.BrenmarPuzzleTrio.OperationResult;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>This part of the service carries out the player's actions in the three puzzles, and hands out the coins that the player wins.</summary>
public sealed partial class PuzzleTrioService
{
    /// <summary>
    /// Raised when the player has won coins. The event may be repeated until <see cref="AcknowledgeReward"/> is called, so pay the coins for each ID only once.
    /// </summary>
    public Signal<(string Id, int Coins)> onRewardReady { get; } = new();

    public Signal onMainGameRequested { get; } = new();

    public bool StartEvent(string kind) =>
        CommitChangeIfPlayable(saveCopy => saveCopy.FindPuzzleRun(kind) != null ? CreateSuccess("resumed") : AddPuzzleRun(saveCopy, kind, tutorialSeen: false));

    public bool StartNewOccurrence(string kind) => CommitChangeIfPlayable(saveCopy =>
    {
        var last = saveCopy.FindPuzzleRun(kind);
        // Only a run that exists and is not over blocks a new one. Without an earlier run the
        // comparison is with null, and the method goes on.
        if (last?.IsRunOver() == false) return CreateRefusal("activeRun");
        saveCopy.games.RemoveAll(run => run.kind == kind);
        // Delete rewards that were already paid. This keeps the save file small, which matters because the file is rewritten after each move.
        saveCopy.deliveries.RemoveAll(delivery => delivery.kind == kind && delivery.acknowledged);
        // The tutorial counts as unseen only if the previous run left it unseen. With no previous
        // run it counts as seen, unlike in StartEvent.
        var result = AddPuzzleRun(saveCopy, kind, tutorialSeen: last is not { tutorialSeen: false });
        // AddPuzzleRun has just appended the new run, so games[^1] is that run. Unspent moves
        // carry over only from a run that was played.
        if (last is { playedAt: not null }) saveCopy.games[^1].currency += last.currency;
        return result;
    });

    public bool DismissTutorial(string kind) => CommitChangeIfPlayable(saveCopy =>
    {
        saveCopy.GetRun(kind).tutorialSeen = true;
        return CreateSuccess("tutorial");
    });

    public bool SubmitGuess(int[] symbols) => CommitChangeIfPlayable(saveCopy => TrioCore.Submit(saveCopy.GetRun(PuzzleKind.SecretRecipe), symbols, UtcNow));

    public bool FlipCard(int card)
    {
        var flipped = CommitChangeIfPlayable(saveCopy => TrioCore.Flip(saveCopy.GetRun(PuzzleKind.Memory), card, UtcNow));
        if (flipped) lastCardFlipTime = World.Current.Clock.RealTime;
        return flipped;
    }

    public bool RemoveObstacle(int cell) => DeliverRewardsIfSuccessful(CommitChangeIfPlayable(saveCopy =>
    {
        var run = saveCopy.GetRun(PuzzleKind.Rescue);
        var result = TrioCore.Remove(run, cell, UtcNow);
        // The ID joins the run, the stage and the chest's cell, so two chests opened by one
        // removal get separate deliveries.
        foreach (var chest in result.side) AddRewardDelivery(saveCopy, $"{run.runId}:side:{run.stage}:{chest}", run.kind, TrioCore.RescueChestCoins);
        return result;
    }));

    public bool ClaimStageReward(string kind, string rewardId) => DeliverRewardsIfSuccessful(Commit(saveCopy =>
    {
        var result = TrioCore.Claim(saveCopy.GetRun(kind), rewardId, UtcNow);
        // The reward's ID is also the delivery's ID, so a repeated claim could not add a second
        // delivery.
        if (result.ok) AddRewardDelivery(saveCopy, rewardId, kind, result.coins);
        return result;
    }));

    public void RequestMainGame() => onMainGameRequested.Raise();

    public List<RewardDelivery> PendingRewards() => [.. save?.deliveries.Where(static delivery => !delivery.acknowledged).Select(Copy) ?? []];

    public void RetryPendingRewards()
    {
        if (demoMode) return;
        // PendingRewards returns a separate list, so a handler may acknowledge a reward during the
        // loop without disturbing it.
        foreach (var delivery in PendingRewards()) onRewardReady.Raise((delivery.id, delivery.coins));
    }

    public bool AcknowledgeReward(string receiptId) => Commit(saveCopy =>
    {
        // An unknown ID is refused in the same way as a delivery that was already acknowledged.
        if (saveCopy.deliveries.Find(candidate => candidate.id == receiptId) is not { acknowledged: false } delivery)
            return CreateRefusal("alreadyAcknowledged");
        delivery.acknowledged = true;
        return CreateSuccess("acknowledged");
    });

    private OperationResult AddPuzzleRun(TrioSave saveCopy, string kind, bool tutorialSeen)
    {
        // A positive seed in the settings gives each new run the same seed. Zero or less draws a
        // random one from 1 upwards.
        var seed = settings.seed > 0 ? settings.seed : World.Current.GameplayRandom.NextInRange(1, int.MaxValue);
        var run = TrioCore.Create(Copy(defaultConfiguration!), kind, UtcNow, (uint)seed, CreateId(), demoMode);
        run.tutorialSeen = tutorialSeen;
        saveCopy.games.Add(run);
        return CreateSuccess("started");
    }

    private void AddRewardDelivery(TrioSave saveCopy, string id, string kind, int coins)
    {
        // The demo mode records no deliveries, so its rewards never become coins. An ID already on
        // the list is skipped, which keeps a reward from being paid twice.
        if (demoMode || saveCopy.deliveries.Exists(delivery => delivery.id == id)) return;
        saveCopy.deliveries.Add(new RewardDelivery { id = id, kind = kind, coins = coins });
    }

    private bool DeliverRewardsIfSuccessful(bool isSuccessful)
    {
        // This announces all pending deliveries, including older ones that were not acknowledged
        // yet.
        if (isSuccessful) RetryPendingRewards();
        return isSuccessful;
    }
}
