using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>The button on the main page that shows the player's credit, a percentage bonus on cash prizes. Shows "--" while the credit is unknown.</summary>
public sealed class PelvariCreditHomeButton(group_mgr server, Label percentLabel, Action openWindow) : Component, IUpdate
{
    private const float CheckIntervalSeconds = 0.5f, MinSecondsBetweenClicks = 0.35f, MinRefreshSeconds = 15, ForcedRefreshSeconds = 5;
    private const int RequestTimeoutSeconds = 15;
    private const string CreditUnavailableError = "credit_unavailable";

    /// <summary>
    /// The last response for each player, which may be an error. Kept across scene changes, so that a quick return to the main page needs no new request.
    /// </summary>
    private static readonly PerWorldValue<Dictionary<CreditAccountKey, CacheEntry>> creditCache = new(static () => []);

    private CreditAccountKey? shownAccount;
    private bool isFetchingCredit;
    private double checkAt, clickAfter;

    /// <summary>How long the player's cached bonus percentage (<see cref="CreditPercent"/>) stays valid. Values below 15 count as 15.</summary>
    public float refreshAfterSeconds { get; init; } = 60;

    public int? CreditPercent { get; private set; }

    /// <summary>The error code that says why the player's credit couldn't be loaded. Null if there was no error.</summary>
    public string? LastError { get; private set; }

    private static double Now => World.Current.Clock.RealTime;

    /// <summary>
    /// The server address and player ID that are needed to request the player's credit, a bonus on cash prizes. Null if one of them is missing.
    /// </summary>
    private static CreditAccountKey? Ready => Player.Id.Length > 0 && ServerAddress.Current.Length > 0 ? new(ServerAddress.Current, Player.Id) : null;

    public static void BindPelvariCreditHomeButton(MainPageController page)
    {
        var percent = new Label("percent", "--", TextStyles.CounterNumber with { FontSize = 31, Color = TextStyles.Title.Color }) { Offset = (38, -2) };
        var button = new Button("btn_credit", "name_plate")
        {
            Anchor = Anchor.Right, Size = (170, 64), ScalesBordersWithHeight = true, SpriteSheetsToPreload = ["credit_frame_v2", "credit"],
            Children = [percent, new Image("crest", "credit_badge") { Offset = (-55, 0), Size = (104, 104), BlocksTouches = true }],
        };
        var badge = button.Add(new PelvariCreditHomeButton(page.ServerClient, percent, () => OpenPelvariCredit(page)));
        button.OnClicked.Add(badge.OpenCredit);
        page.PlaceInGarden(GardenPosition.Credit, button);
    }

    public static void ResetCache() => creditCache.Value.Clear();

    /// <summary>Fetches the player's credit (a bonus on cash prizes) from the server, unless the last response is only a few seconds old.</summary>
    public void RefreshCredit()
    {
        CheckAccount(refresh: false);
        if (IsActive) FetchOrCache(ForcedRefreshSeconds);
    }

    public void Update()
    {
        if (Now < checkAt) return;
        checkAt = Now + CheckIntervalSeconds;
        CheckAccount(refresh: false);
    }

    protected override void OnEnabled() => checkAt = 0;

    protected override void OnDisabled() => CancelCreditRequest();

    protected override void OnFocus(bool focused)
    {
        if (focused && IsActive) CheckAccount(refresh: true);
    }

    private static void OpenPelvariCredit(MainPageController page)
    {
        switch (AccountSettings.Current.credit)
        {
            case PrizeCreditViewKind.Demo: PelvariCreditWindow.OpenDemo(page.Windows); break;
            case PrizeCreditViewKind.Panel: PrizeCreditPanelBuilder.Open(page); break;
            default: PelvariCreditWindow.Open(page.Windows, page.ServerClient); break;
        }
    }

    private void OpenCredit()
    {
        if (Now < clickAfter) return;
        clickAfter = Now + MinSecondsBetweenClicks;
        if (Ready == null) Log.Warning("Pelvari Credit: account/binding is not ready. Are there hosts in content/settings/Server.txt?");
        // Open the window even after an error, because the window tells the player what is wrong.
        openWindow();
        RefreshCredit();
    }

    private void CheckAccount(bool refresh)
    {
        var changed = Ready != shownAccount;
        if (changed)
        {
            CancelCreditRequest();
            shownAccount = Ready;
            ShowPercent(null, null);
        }
        if (refresh || changed) FetchOrCache(MathF.Max(refreshAfterSeconds, MinRefreshSeconds));
    }

    private void CancelCreditRequest()
    {
        server.CancelRequest(this);
        isFetchingCredit = false;
        shownAccount = null;
    }

    private void FetchOrCache(float maxAgeSeconds)
    {
        if (isFetchingCredit || shownAccount is not { } account) return;
        if (creditCache.Value.TryGetValue(account, out var cachedCredit) && Now - cachedCredit.checkedAt < maxAgeSeconds)
            ShowPercent(cachedCredit.percent, cachedCredit.error);
        else if (ServerSettings.Current.secretKey2.Length == 0) ShowPercent(null, "signature_missing");
        else if (!ServerAddress.HasServer) ShowPercent(null, "invalid_gateway");
        else Fetch(account);
    }

    private void Fetch(CreditAccountKey account)
    {
        isFetchingCredit = true;
        Response.Request(server, this, "get", RequestTimeoutSeconds, (response, errorCode) =>
        {
            isFetchingCredit = false;
            if (Ready != account) return;
            var entry = response?.credit is { credit_percent: >= 0 and <= Credit.DefaultMaxPercent } credit
                ? new CacheEntry(Now, credit.credit_percent, null)
                : new CacheEntry(Now, null, errorCode.Length > 0 ? errorCode : CreditUnavailableError);
            creditCache.Value[account] = entry;
            ShowPercent(entry.percent, entry.error);
        });
    }

    private void ShowPercent(int? percent, string? error)
    {
        CreditPercent = percent;
        LastError = error;
        percentLabel.Text = percent is { } value ? PrizeCreditTexts.FormatPercent(value) : "--";
    }

    private readonly record struct CreditAccountKey(string ServerUrl, string PlayerCode);

    private sealed record CacheEntry(double checkedAt, int? percent, string? error);
}
