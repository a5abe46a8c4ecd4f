using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Four kinds of news as the server last told them, and whether the player has seen the newest.</summary>
/// <param name="allNewsEndpoint">Answers all four kinds at once.</param>
public abstract class NewsFeed(Page page, string windowName, string title, NewsKind[] kinds, Endpoint allNewsEndpoint, string lastSeenTimeKey) : Component
{
    private readonly Dictionary<NewsKind, List<NewsItem>> items = [];
    private readonly int openingAnimationNumber = World.Current.EffectsRandom.NextInRange(1, motion_tv_event.AnimationCount + 1);
    private long newest_event_time;
    private int openRequestCount;

    /// <summary>For the icon, which blinks then.</summary>
    public bool HasUnseenNews { get; private set; }

    /// <summary>What a touch on a player's row does.</summary>
    public Action<PlayerInfo>? OnPlayerTouch { get; init; }

    public IReadOnlyList<NewsKind> NewsKinds => kinds;

    private bool Read_TV_done => items.Count > 0;

    public IReadOnlyList<NewsItem> GetNewsItems(NewsKind kind) => items.GetValueOrDefault(kind) ?? [];

    /// <summary>How old news is, in the largest unit of which it has one; null for what lies ahead.</summary>
    public static string? show_time_Tab_TV(long seconds) => AgeText.Format(seconds) is { } age ? "آپدیت: " + age : null;

    /// <summary>Asks for each kind anew, and plays the news: at once if there is any, otherwise when the answers are there.</summary>
    public void ShowTV()
    {
        if (openRequestCount == 0) FetchAllNewsKinds();
        if (Read_TV_done) showAkhbar();
        else RunCoroutine(ShowNewsWhenReceived());
    }

    /// <summary>Looks quietly whether anything has happened since the player last watched.</summary>
    protected void FetchNews() => page.Server.SendRequest(new(allNewsEndpoint)
    {
        ReplacementKey = this,
        SectionsReceived = sections =>
        {
            foreach (var (kind, records) in kinds.Zip(sections)) SetNewsItems(kind, records);
            CallAfter(0.5f, UpdateHasUnseenNews);
        },
    });

    protected void Clear()
    {
        items.Clear();
        newest_event_time = 0;
        HasUnseenNews = false;
    }

    private void FetchAllNewsKinds()
    {
        openRequestCount = kinds.Length;
        foreach (var kind in kinds)
        {
            page.Server.SendRequest(new(kind.Endpoint) { ShowsWaitIndicator = !Read_TV_done, RecordsReceived = records => SetNewsItems(kind, records), RequestEnded = () => openRequestCount-- });
        }
    }

    private IEnumerator ShowNewsWhenReceived()
    {
        yield return Wait.Until(() => openRequestCount == 0);
        if (Read_TV_done) showAkhbar();
        else ServerMessages.ShowNoNetwork(page);
    }

    private void SetNewsItems(NewsKind kind, ServerRecord[] records)
    {
        if (records.Length > kind.MaxItems) Log.Warning($"{records.Length - kind.MaxItems} records of {kind.Endpoint.Name} have no room.");
        items[kind] = records.Take(kind.MaxItems).ParseValidRecords(kind.ParseItem);
        newest_event_time = Math.Max(newest_event_time, items[kind].Max(static item => item.Time <= DeviceClock.Now ? item.Time : null) ?? 0);
        if (page.Windows.IsOpen(windowName)) setLastSeenTv();
    }

    private void UpdateHasUnseenNews()
    {
        var lastSeenTime = DeviceClock.ReadStoredTime(lastSeenTimeKey);
        // Who has watched by a clock that was ahead has not seen what is new by this one.
        if (World.Current.Store.HasKey(lastSeenTimeKey)) HasUnseenNews = lastSeenTime < newest_event_time || lastSeenTime > DeviceClock.Now;
        else DeviceClock.StoreTime(lastSeenTimeKey, 0);
    }

    private void showAkhbar()
    {
        page.Windows.OpenIfNotOpen(items.Values.Any(static kindItems => kindItems.Count > 0)
            ? new NewsWindow(windowName, title, this, openingAnimationNumber)
            : WindowBuilder.CreateMessageWindow("Panel_no_news", title, "هنوز خبری نیست. بعداً دوباره سر بزن."));
        setLastSeenTv();
    }

    private void setLastSeenTv()
    {
        HasUnseenNews = false;
        DeviceClock.StoreTime(lastSeenTimeKey, newest_event_time);
        World.Current.Store.TrySave();
    }
}
