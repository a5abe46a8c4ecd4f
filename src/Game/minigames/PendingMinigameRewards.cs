namespace Tarnvik.Minigames;

/// <summary>Pays minigame rewards that the player has won but not received, because the game was closed or crashed.</summary>
public static class PendingMinigameRewards
{
    private static readonly Action[] PaymentActions =
    [
        BrenmarSweetFestival.PayPendingClaim,
        BrenmarMiniGameHub.PayPendingRewards,
        CindralPinGame.PayPendingRewards,
    ];

    /// <summary>
    /// Completes interrupted payments of minigame rewards. Call this at startup, before the player's balance changes: after a change, a payment can't be
    /// completed.
    /// </summary>
    public static void PayPendingRewards()
    {
        foreach (var payRewards in PaymentActions) SafeCall.Run(payRewards);
    }
}
