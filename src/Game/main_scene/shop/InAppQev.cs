using System.Globalization;
using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>Sells products, and grants what they bring: those that were paid for, and those that the server gives.</summary>
/// <param name="showPurchaseFailure">Tells the player that a purchase has failed.</param>
public sealed class InAppQev(group_mgr group_mgr_in_InAppStore, Action showPurchaseFailure) : Component
{
    private const int MaxAttempts = 3;

    /// <summary>
    /// Under which the last purchase is stored that was granted. Each has a key of its own, too, which begins with this one:
    /// a store may tell a purchase again at any time.
    /// </summary>
    private const string LastPurchaseTokenKey = "kharid_last_token";

    private int selectedProductIndex, attemptsLeft;

    /// <summary>Of the last purchase.</summary>
    private string qev_Token = "";

    /// <summary>What was said with the store, the latest first.</summary>
    public string txtResult { get; private set; } = "";

    /// <summary>A product has been given: for the shelves, which show it.</summary>
    public Signal<int> ProductGranted { get; } = new();

    /// <summary>Reports tell whether a product was bought in the main page's shop.</summary>
    public Func<bool> IsInMainPageShop { get; init; } = static () => false;

    /// <summary>The store has been asked for a purchase, and the answer is still to come.</summary>
    public bool IsBuying { get; private set; }

    /// <summary>The shelves are open: they show by themselves what comes.</summary>
    public Func<bool> IsShopVisible { private get; set; } = static () => false;

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>The answer may come when the page has gone. The next scene has a road of its own.</summary>
    private group_mgr Server => group_mgr_in_InAppStore.NullIfDestroyed() ?? World.Current.Scenes.GetAllComponents<group_mgr>().FirstOrDefault() ?? group_mgr_in_InAppStore;

    protected override void OnStart()
    {
        if (StoreService.Current is not { } service) return;
        AppendLog($"Initializing Billing Service ...");
        service.BuyerCode = Player.Code;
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
        if (IsPurchaseGranted(purchase.purchaseToken)) return;
        qev_Token = purchase.purchaseToken;
        GrantProduct(productIndex, purchase.purchaseToken);
    }

    /// <summary>A present of the server.</summary>
    public void OnPurchasedSuccessfully_qev(int productIndex) => GrantProduct(productIndex);

    public void OnPurchaseFailed(int code, string message)
    {
        AppendLog($"ErrorCode: {code}, {message}");
        IsBuying = code == IStoreService.RetryErrorCode && --attemptsLeft > 0;
        if (IsBuying) RunCoroutine(Retry(StartPurchase));
        else if (code is > 0 and <= IStoreService.RetryErrorCode) showPurchaseFailure();
    }

    /// <summary>Asks whether the player owns a product. The answer goes to the log and grants nothing.</summary>
    public void CheckInventory(int productIndex)
    {
        attemptsLeft = MaxAttempts;
        StartInventoryCheck(productIndex);
    }

    private void StartInventoryCheck(int productIndex)
    {
        selectedProductIndex = productIndex;
        StoreService.Current?.CheckInventory(productIndex, OnInventoryCheckFailed, OnInventoryHadProduct);
    }

    private void OnInventoryHadProduct(PurchaseRecord purchase, int productIndex) =>
        AppendLog($"You had {purchase.productId} in your inventory.");

    private void OnInventoryCheckFailed(int code, string message)
    {
        AppendLog($"ErrorCode: {code}, {message}");
        if (code == IStoreService.RetryErrorCode && --attemptsLeft > 0) RunCoroutine(Retry(StartInventoryCheck));
    }

    /// <summary>Not at once: a service that answers at once would never come to an end.</summary>
    private IEnumerator Retry(Action<int> retryAction)
    {
        yield return null;
        retryAction(selectedProductIndex);
    }

    private void StartPurchase(int productIndex)
    {
        selectedProductIndex = productIndex;
        IsBuying = true;
        if (StoreService.Current is { } service) service.Purchase(productIndex, OnPurchaseFailed, OnPurchasedSuccessfully);
        else OnPurchaseFailed(3, "there is no store");
        if (Products.At(productIndex) == null) throw new ArgumentException("error product_id: ");
    }

    /// <summary>All that a product brings, and the note that it was granted, come into the store with one save.</summary>
    private void GrantProduct(int productIndex, string? purchaseToken = null)
    {
        using (Store.BeginBatch())
        {
            Player.HasUnsentChanges = true;
            if (Products.At(productIndex) is not { } product) throw new ArgumentException("you forgot to give user the product after purchase. product: ");
            if (purchaseToken is { Length: > 0 }) MarkPurchaseGranted(purchaseToken);
            if (product.IsPack && !IsShopVisible()) Store.Set(PendingRewards.PendingCoinsKey, product.Coins);
            foreach (var booster in product.Boosters) Boosters.Add(booster, product.AmountPerBooster);
            Wallet.Coins.Add(product.Coins);
            // The reports tell what the player has now; they bring tickets for the big challenge, too.
            var server = Server;
            server.startCreateNewChalesh_kharid(product.PriceRials, product.Id);
            server.start_Post_CreateKharid("myket" + qev_Token, IsInMainPageShop() ? product.Id + "_shop" : product.Id);
        }
        Audio.Play("purchase");
        ProductGranted.Raise(productIndex);
    }

    private static string CreateTokenKey(string purchaseToken) => $"{LastPurchaseTokenKey}_{purchaseToken}";

    private static bool IsPurchaseGranted(string purchaseToken) => purchaseToken.Length > 0 && (purchaseToken == Store.GetText(LastPurchaseTokenKey) || Store.HasKey(CreateTokenKey(purchaseToken)));

    private static void MarkPurchaseGranted(string purchaseToken)
    {
        Store.Set(LastPurchaseTokenKey, purchaseToken);
        Store.Set(CreateTokenKey(purchaseToken), 1);
    }

    private void AppendLog(FormattableString line)
    {
        var text = line.ToString(CultureInfo.InvariantCulture);
        Log.Info(text);
        txtResult = $"{text}\n{txtResult}";
    }
}
