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
    /// Completes interrupted payments of minigame rewards. Call this at startup, because a payment can't be completed after the player has spent coins.
    /// </summary>
    public static void PayPendingRewards()
    {
        foreach (var payRewards in PaymentActions) SafeCall.Run(payRewards);
    }
}
