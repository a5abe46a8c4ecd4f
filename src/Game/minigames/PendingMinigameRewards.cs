namespace Tarnvik.Minigames;

/// <summary>What the games on the map may still owe after a kill.</summary>
public static class PendingMinigameRewards
{
    private static readonly Action[] PaymentActions =
    [
        BrenmarSweetFestival.PayPendingClaim,
        BrenmarMiniGameHub.PayPendingRewards,
        CindralPinGame.PayPendingRewards,
    ];

    /// <summary>At the start of the game: once the player has spent a coin, a journal can no longer tell whether it was paid.</summary>
    public static void PayPendingRewards()
    {
        foreach (var payRewards in PaymentActions) SafeCall.Run(payRewards);
    }
}
