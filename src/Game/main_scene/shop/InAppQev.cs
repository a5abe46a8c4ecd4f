using System.Globalization;
using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>Sells products, and grants what they bring: those that were paid for, and those that the server gives.</summary>
/// <param name="failed">Tells the player that a purchase has failed.</param>
public sealed class InAppQev(group_mgr group_mgr_in_InAppStore, Action failed) : Component
{
    private const int Tries = 3;

    /// <summary>
    /// Under which the last purchase is stored that was granted. Each has a key of its own, too, which begins with this one:
    /// a store may tell a purchase again at any time.
    /// </summary>
    private const string GrantedKey = "kharid_last_token";

    private int selectedProductIndex, triesLeft;

    /// <summary>Of the last purchase.</summary>
    private string qev_Token = "";

    /// <summary>What was said with the store, the latest first.</summary>
    public string txtResult { get; private set; } = "";

    /// <summary>A product has been given: for the shelves, which show it.</summary>
    public Signal<int> Granted { get; } = new();

    /// <summary>Reports tell whether a product was bought in the main page's shop.</summary>
    public Func<bool> IsShopPage { get; init; } = static () => false;

    /// <summary>The store has been asked for a purchase, and the answer is still to come.</summary>
    public bool IsBuying { get; private set; }

    /// <summary>The shelves are open: they show by themselves what comes.</summary>
    public Func<bool> AreShelvesOpen { private get; set; } = static () => false;

    private static Store Store => World.Current.Store;

    /// <summary>The answer may come when the page has gone. The next scene has a road of its own.</summary>
    private group_mgr Road => group_mgr_in_InAppStore.Live() ?? World.Current.Scenes.All<group_mgr>().FirstOrDefault() ?? group_mgr_in_InAppStore;

    protected override void OnStart()
    {
        if (StoreService.Current is not { } service) return;
        Note($"Initializing Billing Service ...");
        service.Payload = Player.Code;
        service.Initialise(OnServiceInitializationFailed, OnServiceInitializedSuccessfully);
    }

    private void OnServiceInitializedSuccessfully() => Note($"Service Initialized.");

    private void OnServiceInitializationFailed(int code, string message) => Note($"Initialization Failed. ErrorCode: {code}, {message}");

    public void BuyProduct(int index)
    {
        triesLeft = Tries;
        Buy(index);
    }

    public void OnPurchasedSuccessfully(PurchaseRecord purchase, int index)
    {
        IsBuying = false;
        Note($"The product: {purchase.productId} purchased successfully.\nToken: {purchase.orderId}");
        if (IsGranted(purchase.purchaseToken)) return;
        qev_Token = purchase.purchaseToken;
        Grant(index, purchase.purchaseToken);
    }

    /// <summary>A present of the server.</summary>
    public void OnPurchasedSuccessfully_qev(int index) => Grant(index);

    public void OnPurchaseFailed(int code, string message)
    {
        Note($"ErrorCode: {code}, {message}");
        IsBuying = code == IStoreService.AskAgain && --triesLeft > 0;
        if (IsBuying) Run(AskAgain(Buy));
        else if (code is > 0 and <= IStoreService.AskAgain) failed();
    }

    /// <summary>Asks whether the player owns a product. The answer goes to the log and grants nothing.</summary>
    public void CheckInventory(int index)
    {
        triesLeft = Tries;
        Check(index);
    }

    private void Check(int index)
    {
        selectedProductIndex = index;
        StoreService.Current?.CheckInventory(index, OnInventoryCheckFailed, OnInventoryHadProduct);
    }

    private void OnInventoryHadProduct(PurchaseRecord purchase, int index) =>
        Note($"You had {purchase.productId} in your inventory.");

    private void OnInventoryCheckFailed(int code, string message)
    {
        Note($"ErrorCode: {code}, {message}");
        if (code == IStoreService.AskAgain && --triesLeft > 0) Run(AskAgain(Check));
    }

    /// <summary>Not at once: a service that answers at once would never come to an end.</summary>
    private IEnumerator AskAgain(Action<int> ask)
    {
        yield return null;
        ask(selectedProductIndex);
    }

    private void Buy(int index)
    {
        selectedProductIndex = index;
        IsBuying = true;
        if (StoreService.Current is { } service) service.Purchase(index, OnPurchaseFailed, OnPurchasedSuccessfully);
        else OnPurchaseFailed(3, "there is no store");
        if (Products.At(index) == null) throw new ArgumentException("error product_id: ");
    }

    /// <summary>All that a product brings, and the note that it was granted, come into the store with one save.</summary>
    private void Grant(int index, string? token = null)
    {
        using (Store.Batch())
        {
            Player.HasNews = true;
            if (Products.At(index) is not { } product) throw new ArgumentException("you forgot to give user the product after purchase. product: ");
            if (token is { Length: > 0 }) MarkGranted(token);
            if (product.IsPack && !AreShelvesOpen()) Store.Set(PendingRewards.Coins, product.Coins);
            foreach (var booster in product.Boosters) Boosters.Add(booster, product.Each);
            Wallet.Coins.Add(product.Coins);
            // The reports tell what the player has now; they bring tickets for the big challenge, too.
            var road = Road;
            road.startCreateNewChalesh_kharid(product.Price, product.Id);
            road.start_Post_CreateKharid("myket" + qev_Token, IsShopPage() ? product.Id + "_shop" : product.Id);
        }
        Audio.Play("purchase");
        Granted.Raise(index);
    }

    private static string KeyOf(string token) => $"{GrantedKey}_{token}";

    private static bool IsGranted(string token) => token.Length > 0 && (token == Store.Text(GrantedKey) || Store.Has(KeyOf(token)));

    private static void MarkGranted(string token)
    {
        Store.Set(GrantedKey, token);
        Store.Set(KeyOf(token), 1);
    }

    private void Note(FormattableString line)
    {
        var text = line.ToString(CultureInfo.InvariantCulture);
        Log.Info(text);
        txtResult = $"{text}\n{txtResult}";
    }
}
