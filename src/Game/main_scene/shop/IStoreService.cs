namespace Tarnvik.MainPage;

/// <summary>A purchase that the player has paid for.</summary>
/// <param name="purchaseToken">The same each time the purchase is told.</param>
public sealed record PurchaseRecord(string productId, string orderId, string purchaseToken);

/// <summary>
/// Where the player pays. Each call is answered by exactly one of its two callbacks, at once or in a later frame. A purchase
/// may be told again when the game has ended before it could note it.
/// </summary>
public interface IStoreService
{
    /// <summary>The reason that asks for the same again: the service has just become ready. Those below it are plain failures.</summary>
    const int RetryErrorCode = 12;

    /// <summary>The reason of a player who knows why nothing was bought: no window need tell it.</summary>
    const int DeclinedErrorCode = 0;

    void Initialise(Action<int, string> onFailed, Action onSucceeded);

    /// <summary>Goes along with each purchase: who buys.</summary>
    string BuyerCode { set; }

    /// <param name="productIndex">Its place among the products.</param>
    void Purchase(int productIndex, Action<int, string> onFailed, Action<PurchaseRecord, int> onSucceeded);

    /// <summary>Succeeds when the player has paid for the product and not used it up.</summary>
    void CheckInventory(int productIndex, Action<int, string> onFailed, Action<PurchaseRecord, int> onSucceeded);
}

/// <summary>The store of this game; none while there is nothing to pay with.</summary>
public static class StoreService
{
    private static readonly PerWorldValue<IStoreService?> current = new(static () => new TrialStore());

    public static IStoreService? Current { get => current.Value; set => current.Value = value; }
}
