using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>The offer of the server, or that of this device. Offers are only shown: none can be bought.</summary>
public sealed class sale_mgr : Component
{
    /// <summary>An offer opens by itself once in a run of the game, not after every level.</summary>
    private static readonly WorldLocal<bool> wasAnnounced = new();

    private readonly Page page;
    private readonly Func<int> tournamentRank, challengePercent;
    private readonly saleTimer timer;
    private readonly saleTimer_offline local;
    private SaleOffer? offer;
    private (Window Window, SaleOffer Offer)? shown;
    private bool showsUntimed;

    private sale_mgr(Page page, Func<int> tournamentRank, Func<int> challengePercent)
    {
        this.page = page;
        this.tournamentRank = tournamentRank;
        this.challengePercent = challengePercent;
        timer = page.Add(new saleTimer());
        local = page.Add(new saleTimer_offline(SaleSettings.Current.total_Time));
        page.Add(new PageIcon("Panel_icon_takhfif", IconPlace.Sale, "sale_tag", "حراج", Open)
        {
            IsOpen = () => ServerOffers || local.IsRunning,
            Countdown = () => (ServerOffers ? timer : local) is { IsRunning: true } running ? running.SecondsLeft : null,
        });
        if (SaleSettings.Current.LocalSale) page.Options.AddButton("btn_sale", Skin.Red, "sale_tag", "حراج", StartLocalSale);
    }

    private bool ServerOffers => showsUntimed || timer.IsRunning;

    /// <summary>The server chooses its offer by how the player stands.</summary>
    public static void AddTo(Page page, Shop shop, Func<int> tournamentRank, Func<int> challengePercent) =>
        shop.Store.Granted.Add(page.Add(new sale_mgr(page, tournamentRank, challengePercent)).ShowGranted);

    protected override void OnStart()
    {
        if (SaleSettings.Current.AskServer) Later(1, start_displayUserPackAndStatus);
    }

    /// <summary>A later record takes the place of an earlier one. One that is broken or not to be shown changes nothing.</summary>
    public void insatiate_Panel_offer(Record record)
    {
        if (Read(record) is not { IsShown: true } read) return;
        offer = read;
        showsUntimed = !read.IsTimed;
        timer.Reset();
        if (!read.IsTimed) return;
        timer.onClick_timer_Start(read.SecondsLeft);
        if (timer.IsRunning && !wasAnnounced.Value) page.Windows.Announce(Announcement);
    }

    private static SaleOffer? Read(Record record)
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
        page.Server.Ask(new(Endpoints.displayUserPackAndStatus, standing)
        {
            Quiet = true, Answered = answer => Array.ForEach(Record.Split(answer, '~'), insatiate_Panel_offer),
        });
    }

    private Window? Announcement()
    {
        if (wasAnnounced.Value || !timer.IsRunning) return null;
        wasAnnounced.Value = true;
        return Build(offer!, timer);
    }

    private void Open()
    {
        if (ServerOffers) page.Windows.Open(Build(offer!, timer));
        else OpenLocal();
    }

    private void StartLocalSale()
    {
        local.onClick_saleTimer_Start();
        OpenLocal();
    }

    private void OpenLocal()
    {
        if (SaleOffer.Read(new Record(SaleSettings.Current.LocalOffer, 0)) is { } own) page.Windows.Open(Build(own, local));
    }

    private Window Build(SaleOffer one, saleTimer time)
    {
        shown = (SaleView.Build(one, time), one);
        return shown.Value.Window;
    }

    /// <summary>The offered product arrives while its window is open. On the shop's tab the shelves show it.</summary>
    private void ShowGranted(int product)
    {
        if (shown is not { } open || open.Offer.productIndex_pack_offer != product || page.Views.Shown == MainTab.Shop) return;
        if (open.Window.Live()?.GetInChildren<OfferCoins>() is not { } coins) return;
        coins.kharid_shop_coin_packOffer(page.Counters.Coins, Products.All[product].Coins);
    }
}
