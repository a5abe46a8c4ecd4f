using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Account;

/// <summary>The credit under the page's counters, and the way into its window. It shows "--" while it knows none.</summary>
public sealed class PelvariCreditHomeButton(group_mgr server, Label percentLabel, Action openWindow) : Component, IUpdate
{
    private const float CheckIntervalSeconds = 0.5f, MinSecondsBetweenClicks = 0.35f, MinRefreshSeconds = 15, ForcedRefreshSeconds = 5;
    private const int TimeoutSeconds = 15;
    private const string UnavailableError = "credit_unavailable";

    /// <summary>Outlives the page, so that coming back from a level asks nothing. Failures are kept too.</summary>
    private static readonly WorldLocal<Dictionary<AccountKey, CacheEntry>> cache = new(static () => []);

    private AccountKey? shownAccount;
    private bool isFetching;
    private double checkAt, clickAfter;

    /// <summary>An answer is used for so long.</summary>
    public float refreshAfterSeconds { get; init; } = 60;

    public int? CreditPercent { get; private set; }

    /// <summary>A short code that says why there is no credit.</summary>
    public string? LastError { get; private set; }

    private static double Now => World.Current.Clock.RealTime;

    /// <summary>Null while there is nobody to ask for, or no server.</summary>
    private static AccountKey? Ready => Player.Code.Length > 0 && ServerAddress.Current.Length > 0 ? new(ServerAddress.Current, Player.Code) : null;

    public static void BindPelvariCreditHomeButton(Page page)
    {
        var percent = new Label("percent", "--", TextStyles.Counter with { Size = 31, Color = TextStyles.Title.Color }) { Offset = (38, -2) };
        var button = new Button("btn_credit", "name_plate")
        {
            Anchor = Anchor.Right, Size = (170, 64), ScalesWithHeight = true, SheetsToPreload = ["credit_frame_v2", "credit"],
            Children = [percent, new Image("crest", "credit_badge") { Offset = (-55, 0), Size = (104, 104), BlocksTouches = true }],
        };
        var badge = button.Add(new PelvariCreditHomeButton(page.Server, percent, () => OpenPelvariCredit(page)));
        button.Clicked.Add(badge.OpenCredit);
        page.PlaceInGarden(GardenPosition.Credit, button);
    }

    public static void ResetCache() => cache.Value.Clear();

    /// <summary>Asks again, unless it has just done so.</summary>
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

    protected override void OnDisabled() => CancelRequest();

    protected override void OnFocus(bool focused)
    {
        if (focused && IsActive) CheckAccount(refresh: true);
    }

    private static void OpenPelvariCredit(Page page)
    {
        switch (AccountSettings.Current.credit)
        {
            case CreditViewKind.Demo: PelvariCreditWindow.OpenDemo(page.Windows); break;
            case CreditViewKind.Panel: EtebarPelvariView.Open(page); break;
            default: PelvariCreditWindow.Open(page.Windows, page.Server); break;
        }
    }

    private void OpenCredit()
    {
        if (Now < clickAfter) return;
        clickAfter = Now + MinSecondsBetweenClicks;
        if (Ready == null) Log.Warning("Pelvari Credit: account/binding is not ready. Are there hosts in content/settings/Server.txt?");
        // The window tells the player what is missing.
        openWindow();
        RefreshCredit();
    }

    private void CheckAccount(bool refresh)
    {
        var changed = Ready != shownAccount;
        if (changed)
        {
            CancelRequest();
            shownAccount = Ready;
            ShowPercent(null, null);
        }
        if (refresh || changed) FetchOrCache(MathF.Max(refreshAfterSeconds, MinRefreshSeconds));
    }

    private void CancelRequest()
    {
        server.CancelRequest(this);
        isFetching = false;
        shownAccount = null;
    }

    private void FetchOrCache(float oldest)
    {
        if (isFetching || shownAccount is not { } asker) return;
        if (cache.Value.TryGetValue(asker, out var known) && Now - known.checkedAt < oldest) ShowPercent(known.percent, known.error);
        else if (ServerSettings.Current.secretKey2.Length == 0) ShowPercent(null, "signature_missing");
        else if (!ServerAddress.Exists) ShowPercent(null, "invalid_gateway");
        else Fetch(asker);
    }

    private void Fetch(AccountKey asker)
    {
        isFetching = true;
        Response.Request(server, this, "get", TimeoutSeconds, (reply, reason) =>
        {
            isFetching = false;
            if (Ready != asker) return;
            var entry = reply?.credit is { credit_percent: >= 0 and <= Credit.DefaultMaxPercent } credit
                ? new CacheEntry(Now, credit.credit_percent, null)
                : new CacheEntry(Now, null, reason.Length > 0 ? reason : UnavailableError);
            cache.Value[asker] = entry;
            ShowPercent(entry.percent, entry.error);
        });
    }

    private void ShowPercent(int? percent, string? error)
    {
        CreditPercent = percent;
        LastError = error;
        percentLabel.Text = percent is { } value ? CreditTexts.FormatPercent(value) : "--";
    }

    private readonly record struct AccountKey(string Gateway, string User);

    private sealed record CacheEntry(double checkedAt, int? percent, string? error);
}
