using System.Globalization;
using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>Sells products and gives the player their contents. Also handles products that the server gives as a present.</summary>
public sealed class InAppQev(group_mgr group_mgr_in_InAppStore, Action showPurchaseFailure) : Component
{
    private const int MaxAttempts = 3;

    /// <summary>The key for the last purchase's token, and the prefix of the keys that <see cref="CreateTokenKey"/> creates.</summary>
    private const string LastPurchaseTokenKey = "kharid_last_token";

    private int selectedProductIndex, attemptsLeft;

    /// <summary>The token that identifies the last purchase.</summary>
    private string qev_Token = "";

    /// <summary>The log of the store's responses, latest first.</summary>
    public string txtResult { get; private set; } = "";

    /// <summary>Raised with the product's index after the player has received a product. The shop or a special offer can then animate the new coins.</summary>
    public Signal<int> ProductGranted { get; } = new();

    /// <summary>Returns whether the player is buying in the main page's shop. Only the report to the server uses this information.</summary>
    public Func<bool> IsInMainPageShop { get; init; } = static () => false;

    /// <summary>True while a purchase is waiting for the store's response.</summary>
    public bool IsBuying { get; private set; }

    /// <summary>Returns true while the shop is visible. The shop then animates bought coins itself.</summary>
    public Func<bool> IsShopVisible { private get; set; } = static () => false;

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>The client that reports purchases to the server. If the scene changed during the payment, this is the new scene's client.</summary>
    private group_mgr Server =>
        group_mgr_in_InAppStore.NullIfDestroyed() ?? World.Current.Scenes.GetAllComponents<group_mgr>().FirstOrDefault() ?? group_mgr_in_InAppStore;

    protected override void OnStart()
    {
        if (PurchaseService.Current is not { } service) return;
        AppendLog($"Initializing Billing Service ...");
        service.PlayerId = Player.Id;
        service.Initialise(OnServiceInitializationFailed, OnServiceInitializedSuccessfully);
    }

    private void OnServiceInitializedSuccessfully() => AppendLog($"Service Initialized.");

    private void OnServiceInitializationFailed(int code, string message) => AppendLog($"Initialization Failed. ErrorCode: {code}, {message}");

    public void BuyProduct(int productIndex)
    {
        attemptsLeft = MaxAttempts;
        StartPurchase(productIndex);
    }

    public void OnPurchasedSuccessfully(PurchaseRecord purchase, int productIndex)
    {
        IsBuying = false;
        AppendLog($"The product: {purchase.productId} purchased successfully.\nToken: {purchase.orderId}");
        // Ignore a purchase whose product the player has already received, because the store may report old purchases again at any time.
        if (IsPurchaseGranted(purchase.purchaseToken)) return;
        qev_Token = purchase.purchaseToken;
        GrantProduct(productIndex, purchase.purchaseToken);
    }

    /// <summary>Gives the player a product as a present from the server. The player hasn't bought it, despite the method's name.</summary>
    public void OnPurchasedSuccessfully_qev(int productIndex) => GrantProduct(productIndex);

    public void OnPurchaseFailed(int code, string message)
    {
        AppendLog($"ErrorCode: {code}, {message}");
        IsBuying = code == IPurchaseService.TryAgainErrorCode && --attemptsLeft > 0;
        if (IsBuying) RunCoroutine(Retry(StartPurchase));
        else if (code is > 0 and <= IPurchaseService.TryAgainErrorCode) showPurchaseFailure();
    }

    /// <summary>Checks whether the player owns a product. The result is only written to the log.</summary>
    public void CheckInventory(int productIndex)
    {
        attemptsLeft = MaxAttempts;
        StartInventoryCheck(productIndex);
    }

    private void StartInventoryCheck(int productIndex)
    {
        selectedProductIndex = productIndex;
        PurchaseService.Current?.CheckInventory(productIndex, OnInventoryCheckFailed, OnInventoryHadProduct);
    }

    private void OnInventoryHadProduct(PurchaseRecord purchase, int productIndex) =>
        AppendLog($"You had {purchase.productId} in your inventory.");

    private void OnInventoryCheckFailed(int code, string message)
    {
        AppendLog($"ErrorCode: {code}, {message}");
        if (code == IPurchaseService.TryAgainErrorCode && --attemptsLeft > 0) RunCoroutine(Retry(StartInventoryCheck));
    }

    /// <summary>Repeats a call to the store in the next frame, so that the failed call can finish first.</summary>
    private IEnumerator Retry(Action<int> retryAction)
    {
        yield return null;
        retryAction(selectedProductIndex);
    }

    private void StartPurchase(int productIndex)
    {
        selectedProductIndex = productIndex;
        IsBuying = true;
        if (PurchaseService.Current is { } service) service.Purchase(productIndex, OnPurchaseFailed, OnPurchasedSuccessfully);
        else OnPurchaseFailed(3, "there is no store");
        if (Products.At(productIndex) == null) throw new ArgumentException("error product_id: ");
    }

    /// <summary>
    /// Gives the player everything that a product contains. The completed purchase is recorded in the same save, so nothing is lost or given twice.
    /// </summary>
    private void GrantProduct(int productIndex, string? purchaseToken = null)
    {
        using (Storage.BeginBatch())
        {
            Player.HasUnsentChanges = true;
            if (Products.At(productIndex) is not { } product) throw new ArgumentException("you forgot to give user the product after purchase. product: ");
            if (purchaseToken is { Length: > 0 }) MarkPurchaseGranted(purchaseToken);
            // If the shop isn't visible, the main page animates the pack's coins later. Store their number for this animation.
            if (product.IsPack && !IsShopVisible()) Storage.Set(PendingRewards.PendingCoinsKey, product.Coins);
            foreach (var booster in product.Boosters) Boosters.Add(booster, product.AmountPerBooster);
            Wallet.Coins.Add(product.Coins);
            // Send the reports after the product has been given, because one of them contains the player's new number of coins.
            var server = Server;
            // Besides sending a report, this call gives the player tickets for the ten-step challenge.
            server.startCreateNewChalesh_kharid(product.PriceRials, product.Id);
            server.start_Post_CreateKharid("myket" + qev_Token, IsInMainPageShop() ? product.Id + "_shop" : product.Id);
        }
        Audio.Play("purchase");
        ProductGranted.Raise(productIndex);
    }

    private static string CreateTokenKey(string purchaseToken) => $"{LastPurchaseTokenKey}_{purchaseToken}";

    private static bool IsPurchaseGranted(string purchaseToken) =>
        purchaseToken.Length > 0 && (purchaseToken == Storage.GetText(LastPurchaseTokenKey) || Storage.HasKey(CreateTokenKey(purchaseToken)));

    private static void MarkPurchaseGranted(string purchaseToken)
    {
        Storage.Set(LastPurchaseTokenKey, purchaseToken);
        Storage.Set(CreateTokenKey(purchaseToken), 1);
    }

    private void AppendLog(FormattableString line)
    {
        var text = line.ToString(CultureInfo.InvariantCulture);
        Log.Info(text);
        txtResult = $"{text}\n{txtResult}";
    }
}
