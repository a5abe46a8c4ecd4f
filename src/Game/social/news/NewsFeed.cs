using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Fetches four kinds of news from the server, and remembers whether the player has seen the latest news.</summary>
/// <param name="allNewsEndpoint">Returns all four kinds in a single response.</param>
public abstract class NewsFeed(MainPageController page, string windowName, string title, NewsKind[] kinds, Endpoint allNewsEndpoint, string lastSeenTimeKey)
    : Component
{
    private readonly Dictionary<NewsKind, List<NewsItem>> items = [];
    private readonly int windowAnimationId = World.Current.EffectsRandom.NextInRange(1, motion_tv_event.AnimationCount + 1);
    private long newestItemTime;
    private int pendingRequestCount;

    public bool HasUnseenNews { get; private set; }

    public Action<PlayerInfo>? OnPlayerRowTouched { get; init; }

    public IReadOnlyList<NewsKind> NewsKinds => kinds;

    private bool Read_TV_done => items.Count > 0;

    public IReadOnlyList<NewsItem> GetNewsItems(NewsKind kind) => items.GetValueOrDefault(kind) ?? [];

    /// <summary>Returns a text such as "updated: 3 hours ago". Null if the age isn't positive, for example because of a wrong clock.</summary>
    public static string? show_time_Tab_TV(long seconds) => AgeText.Format(seconds) is { } age ? "آپدیت: " + age : null;

    /// <summary>Updates the news and opens the news window. If no news has arrived yet, the window opens only after the news has arrived.</summary>
    public void ShowTV()
    {
        if (pendingRequestCount == 0) FetchNewsForEachKind();
        if (Read_TV_done) showAkhbar();
        else RunCoroutine(ShowNewsWhenReceived());
    }

    protected void FetchNews() => page.ServerClient.SendRequest(new(allNewsEndpoint)
    {
        CancellationKey = this,
        RecordListsReceived = sections =>
        {
            foreach (var (kind, records) in kinds.Zip(sections)) SetNewsItems(kind, records);
            CallAfter(0.5f, UpdateHasUnseenNews);
        },
    });

    protected void Clear()
    {
        items.Clear();
        newestItemTime = 0;
        HasUnseenNews = false;
    }

    private void FetchNewsForEachKind()
    {
        pendingRequestCount = kinds.Length;
        foreach (var kind in kinds)
        {
            page.ServerClient.SendRequest(new(
                kind.Endpoint)
            {
                ShowsWaitIndicator = !Read_TV_done, RecordsReceived = records => SetNewsItems(kind, records), RequestEnded = () => pendingRequestCount--
            });
        }
    }

    private IEnumerator ShowNewsWhenReceived()
    {
        yield return Wait.Until(() => pendingRequestCount == 0);
        if (Read_TV_done) showAkhbar();
        else ServerConnectionNotices.ShowNoNetworkWindow(page);
    }

    private void SetNewsItems(NewsKind kind, ServerResponseRecord[] records)
    {
        if (records.Length > kind.MaxItems)
            Log.Warning($"{records.Length - kind.MaxItems} records of {kind.Endpoint.Name} were skipped, because there are too many.");
        items[kind] = records.Take(kind.MaxItems).ParseValidRecords(kind.ParseItem);
        newestItemTime = Math.Max(newestItemTime, items[kind].Max(static item => item.Time <= DeviceClock.Now ? item.Time : null) ?? 0);
        if (page.Windows.IsOpen(windowName)) setLastSeenTv();
    }

    private void UpdateHasUnseenNews()
    {
        var lastSeenTime = DeviceClock.ReadStoredTime(lastSeenTimeKey);
        // If lastSeenTime is later than now, the device's clock was wrong when the time was stored. Then assume that there is unseen news.
        if (World.Current.Storage.HasKey(lastSeenTimeKey)) HasUnseenNews = lastSeenTime < newestItemTime || lastSeenTime > DeviceClock.Now;
        else DeviceClock.StoreTime(lastSeenTimeKey, 0);
    }

    private void showAkhbar()
    {
        page.Windows.OpenIfNotOpen(items.Values.Any(static kindItems => kindItems.Count > 0)
            ? new NewsWindow(windowName, title, this, windowAnimationId)
            : WindowBuilder.CreateMessageWindow("Panel_no_news", title, "هنوز خبری نیست. بعداً دوباره سر بزن."));
        setLastSeenTv();
    }

    private void setLastSeenTv()
    {
        HasUnseenNews = false;
        DeviceClock.StoreTime(lastSeenTimeKey, newestItemTime);
        World.Current.Storage.TrySave();
    }
}
