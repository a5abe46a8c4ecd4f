using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>
/// Shows special offers from the server or from the settings file. The game can only show offers, not sell them, so they are switched off by default.
/// </summary>
public sealed class sale_mgr : Component
{
    /// <summary>Whether an offer has already opened automatically. After each start of the game, only one offer opens this way.</summary>
    private static readonly PerWorldValue<bool> wasOfferAnnounced = new();

    private readonly MainPageController page;
    private readonly Func<int> tournamentRank, challengePercent;
    private readonly saleTimer serverOfferTimer;
    private readonly saleTimer_offline localSaleTimer;
    private SaleOffer? serverOffer;
    private (Window Window, SaleOffer Offer)? shownOffer;
    private bool hasUntimedOffer;

    private sale_mgr(MainPageController page, Func<int> tournamentRank, Func<int> challengePercent)
    {
        this.page = page;
        this.tournamentRank = tournamentRank;
        this.challengePercent = challengePercent;
        serverOfferTimer = page.Add(new saleTimer());
        localSaleTimer = page.Add(new saleTimer_offline(SaleSettings.Current.total_Time));
        page.Add(new MainPageIcon("Panel_icon_takhfif", IconSlot.Sale, "sale_tag", "حراج", Open)
        {
            IsAvailable = () => HasServerOffer || localSaleTimer.IsRunning,
            GetCountdownSeconds = () => (HasServerOffer ? serverOfferTimer : localSaleTimer) is { IsRunning: true } running ? running.SecondsLeft : null,
        });
        if (SaleSettings.Current.LocalSale) page.SettingsControls.AddButton("btn_sale", Skin.RedButton, "sale_tag", "حراج", StartLocalSale);
    }

    private bool HasServerOffer => hasUntimedOffer || serverOfferTimer.IsRunning;

    /// <summary>
    /// Adds special offers to the main page. The server chooses an offer that suits the player's tournament rank and progress in the daily challenge.
    /// </summary>
    public static void AddTo(MainPageController page, Shop shop, Func<int> tournamentRank, Func<int> challengePercent) =>
        shop.PurchaseHandler.ProductGranted.Add(page.Add(new sale_mgr(page, tournamentRank, challengePercent)).OnProductGranted);

    protected override void OnStart()
    {
        if (SaleSettings.Current.AskServer) CallAfter(1, start_displayUserPackAndStatus);
    }

    /// <summary>
    /// Replaces the current offer with the one in the server's record. If the record is invalid or has no visible offer, the current offer stays.
    /// </summary>
    public void insatiate_Panel_offer(ServerResponseRecord record)
    {
        if (TryReadOffer(record) is not { IsShown: true } offer) return;
        serverOffer = offer;
        hasUntimedOffer = !offer.IsTimed;
        serverOfferTimer.Reset();
        if (!offer.IsTimed) return;
        serverOfferTimer.onClick_timer_Start(offer.SecondsLeft);
        if (serverOfferTimer.IsRunning && !wasOfferAnnounced.Value) page.Windows.EnqueueWindow(CreateAnnouncementWindow);
    }

    private static SaleOffer? TryReadOffer(ServerResponseRecord record)
    {
        try
        {
            var offer = SaleOffer.ParseRecord(record);
            var difficulty = record.ReadInt(3);
            World.Current.Storage.Set("sakhtiSetServerDaste", difficulty);
            return offer;
        }
        catch (FormatException error)
        {
            Log.Warning($"Sale offer refused: {error.Message}");
            return null;
        }
    }

    private void start_displayUserPackAndStatus()
    {
        (string, object)[] playerStatus = [("rank_Tur_Star_curr", tournamentRank()), ("percent_Chalesh_progres_curr", challengePercent())];
        page.ServerClient.SendRequest(new(Endpoints.displayUserPackAndStatus, playerStatus)
        {
            HidesErrorMessage = true, ResponseReceived = response => Array.ForEach(ServerResponseRecord.SplitRecords(response, '~'), insatiate_Panel_offer),
        });
    }

    private Window? CreateAnnouncementWindow()
    {
        if (wasOfferAnnounced.Value || !serverOfferTimer.IsRunning) return null;
        wasOfferAnnounced.Value = true;
        return Build(serverOffer!, serverOfferTimer);
    }

    private void Open()
    {
        if (HasServerOffer) page.Windows.Open(Build(serverOffer!, serverOfferTimer));
        else OpenLocalOffer();
    }

    private void StartLocalSale()
    {
        localSaleTimer.onClick_saleTimer_Start();
        OpenLocalOffer();
    }

    private void OpenLocalOffer()
    {
        if (SaleOffer.ParseRecord(new ServerResponseRecord(SaleSettings.Current.LocalOffer, 0)) is { } localOffer)
            page.Windows.Open(Build(localOffer, localSaleTimer));
    }

    private Window Build(SaleOffer offer, saleTimer timer)
    {
        shownOffer = (SaleOfferWindow.Build(offer, timer), offer);
        return shownOffer.Value.Window;
    }

    /// <summary>Animates coins from the open offer's window to the coin counter, if the player has just received the offered product.</summary>
    private void OnProductGranted(int productIndex)
    {
        // Do nothing if the shop's tab is open, because the shop itself animates the bought coins.
        if (shownOffer is not { } openOffer || openOffer.Offer.productIndex_pack_offer != productIndex || page.TabSwitcher.ShownTab == MainTab.Shop) return;
        if (openOffer.Window.NullIfDestroyed()?.FindComponentInSelfOrDescendants<OfferCoinPile>() is not { } coinPile) return;
        coinPile.kharid_shop_coin_packOffer(page.CurrencyBar.Coins, Products.All[productIndex].Coins);
    }
}
