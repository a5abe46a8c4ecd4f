using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>The offer of the server, or that of this device. Offers are only shown: none can be bought.</summary>
public sealed class sale_mgr : Component
{
    /// <summary>An offer opens by itself once in a run of the game, not after every level.</summary>
    private static readonly WorldLocal<bool> wasAnnounced = new();

    private readonly Page page;
    private readonly Func<int> tournamentRank, challengePercent;
    private readonly saleTimer serverTimer;
    private readonly saleTimer_offline localTimer;
    private SaleOffer? serverOffer;
    private (Window Window, SaleOffer Offer)? shownOffer;
    private bool hasUntimedOffer;

    private sale_mgr(Page page, Func<int> tournamentRank, Func<int> challengePercent)
    {
        this.page = page;
        this.tournamentRank = tournamentRank;
        this.challengePercent = challengePercent;
        serverTimer = page.Add(new saleTimer());
        localTimer = page.Add(new saleTimer_offline(SaleSettings.Current.total_Time));
        page.Add(new PageIcon("Panel_icon_takhfif", IconSlot.Sale, "sale_tag", "حراج", Open)
        {
            IsAvailable = () => HasServerOffer || localTimer.IsRunning,
            CountdownSeconds = () => (HasServerOffer ? serverTimer : localTimer) is { IsRunning: true } running ? running.SecondsLeft : null,
        });
        if (SaleSettings.Current.LocalSale) page.Options.AddButton("btn_sale", Skin.RedButton, "sale_tag", "حراج", StartLocalSale);
    }

    private bool HasServerOffer => hasUntimedOffer || serverTimer.IsRunning;

    /// <summary>The server chooses its offer by how the player stands.</summary>
    public static void AddTo(Page page, Shop shop, Func<int> tournamentRank, Func<int> challengePercent) =>
        shop.Purchasing.ProductGranted.Add(page.Add(new sale_mgr(page, tournamentRank, challengePercent)).OnProductGranted);

    protected override void OnStart()
    {
        if (SaleSettings.Current.AskServer) CallAfter(1, start_displayUserPackAndStatus);
    }

    /// <summary>A later record takes the place of an earlier one. One that is broken or not to be shown changes nothing.</summary>
    public void insatiate_Panel_offer(ServerRecord record)
    {
        if (TryReadOffer(record) is not { IsShown: true } read) return;
        serverOffer = read;
        hasUntimedOffer = !read.IsTimed;
        serverTimer.Reset();
        if (!read.IsTimed) return;
        serverTimer.onClick_timer_Start(read.SecondsLeft);
        if (serverTimer.IsRunning && !wasAnnounced.Value) page.Windows.Enqueue(Announcement);
    }

    private static SaleOffer? TryReadOffer(ServerRecord record)
    {
        try
        {
            var read = SaleOffer.Read(record);
            var hardness = record.Int(3);
            World.Current.Store.Set("sakhtiSetServerDaste", hardness);
            return read;
        }
        catch (FormatException error)
        {
            Log.Warning($"Sale offer refused: {error.Message}");
            return null;
        }
    }

    private void start_displayUserPackAndStatus()
    {
        (string, object)[] standing = [("rank_Tur_Star_curr", tournamentRank()), ("percent_Chalesh_progres_curr", challengePercent())];
        page.Server.SendRequest(new(Endpoints.displayUserPackAndStatus, standing)
        {
            HidesFailure = true, Answered = answer => Array.ForEach(ServerRecord.Split(answer, '~'), insatiate_Panel_offer),
        });
    }

    private Window? Announcement()
    {
        if (wasAnnounced.Value || !serverTimer.IsRunning) return null;
        wasAnnounced.Value = true;
        return Build(serverOffer!, serverTimer);
    }

    private void Open()
    {
        if (HasServerOffer) page.Windows.Open(Build(serverOffer!, serverTimer));
        else OpenLocalOffer();
    }

    private void StartLocalSale()
    {
        localTimer.onClick_saleTimer_Start();
        OpenLocalOffer();
    }

    private void OpenLocalOffer()
    {
        if (SaleOffer.Read(new ServerRecord(SaleSettings.Current.LocalOffer, 0)) is { } own) page.Windows.Open(Build(own, localTimer));
    }

    private Window Build(SaleOffer one, saleTimer time)
    {
        shownOffer = (SaleView.Build(one, time), one);
        return shownOffer.Value.Window;
    }

    /// <summary>The offered product arrives while its window is open. On the shop's tab the shelves show it.</summary>
    private void OnProductGranted(int product)
    {
        if (shownOffer is not { } open || open.Offer.productIndex_pack_offer != product || page.Views.ShownTab == MainTab.Shop) return;
        if (open.Window.Live()?.GetInChildren<OfferCoinPile>() is not { } coins) return;
        coins.kharid_shop_coin_packOffer(page.CurrencyBar.Coins, Products.All[product].Coins);
    }
}
