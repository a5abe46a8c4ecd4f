namespace Tarnvik.MainPage;

/// <summary>A purchase that the player has paid for.</summary>
/// <param name="purchaseToken">Identifies the purchase. If the store reports a purchase twice, the token is the same.</param>
public sealed record PurchaseRecord(string productId, string orderId, string purchaseToken);

/// <summary>The connection to the store where the player pays. Each method calls exactly one of its two callbacks, at once or in a later frame.</summary>
public interface IPurchaseService
{
    /// <summary>
    /// The error code after which the caller should try again, because the store has only just become ready. Codes from 1 to 11 are other errors.
    /// </summary>
    const int TryAgainErrorCode = 12;

    /// <summary>The error code if the player has declined the purchase. The game then needn't show an error message.</summary>
    const int PurchaseDeclinedErrorCode = 0;

    void Initialise(Action<int, string> onFailed, Action onSucceeded);

    /// <summary>The player's ID. The store adds it to each purchase.</summary>
    string PlayerId { set; }

    /// <param name="productIndex">The index in <see cref="Products.All"/>.</param>
    void Purchase(int productIndex, Action<int, string> onFailed, Action<PurchaseRecord, int> onSucceeded);

    /// <summary>Calls <paramref name="onSucceeded"/> if the player has paid for the product and hasn't used it up yet.</summary>
    void CheckInventory(int productIndex, Action<int, string> onFailed, Action<PurchaseRecord, int> onSucceeded);
}

public static class PurchaseService
{
    private static readonly PerWorldValue<IPurchaseService?> current = new(static () => new WaitingDaysPurchaseService());

    /// <summary>The store that the game uses. Null if the player can't buy anything.</summary>
    public static IPurchaseService? Current { get => current.Value; set => current.Value = value; }
}
