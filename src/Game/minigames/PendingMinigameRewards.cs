namespace Tarnvik.Minigames;

/// <summary>What the games on the map may still owe after a kill.</summary>
public static class PendingMinigameRewards
{
    private static readonly Action[] RecoveryActions =
    [
        BrenmarSweetFestival.FinishPendingClaim,
        BrenmarMiniGameHub.RecoverRewards,
        CindralPinGame.RecoverRewards,
    ];

    /// <summary>At the start of the game: once the player has spent a coin, a journal can no longer tell whether it was paid.</summary>
    public static void Recover()
    {
        foreach (var recovery in RecoveryActions) SafeCall.Run(recovery);
    }
}
