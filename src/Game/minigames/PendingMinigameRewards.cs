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
    /// Call this at the start of the game, before the player can spend coins. An interrupted payment can be completed only while the player still has the same
    /// number of coins.
    /// </summary>
    public static void PayPendingRewards()
    {
        foreach (var payRewards in PaymentActions) SafeCall.Run(payRewards);
    }
}
