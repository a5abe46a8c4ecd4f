using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Four kinds of news as the server last told them, and whether the player has seen the newest.</summary>
/// <param name="together">Answers all four kinds at once.</param>
public abstract class NewsFeed(Page page, string screen, string title, NewsKind[] kinds, Endpoint together, string seenKey) : Component
{
    private readonly Dictionary<NewsKind, List<NewsItem>> items = [];
    private readonly int motionNumber = World.Current.CosmeticRandom.Range(1, motion_tv_event.MotionCount + 1);
    private long newest_event_time;
    private int openRequestCount;

    /// <summary>For the icon, which blinks then.</summary>
    public bool HasUnseen { get; private set; }

    /// <summary>What a touch on a player's row does.</summary>
    public Action<PlayerInfo>? PlayerTouched { get; init; }

    public IReadOnlyList<NewsKind> Kinds => kinds;

    private bool Read_TV_done => items.Count > 0;

    public IReadOnlyList<NewsItem> ItemsOf(NewsKind kind) => items.GetValueOrDefault(kind) ?? [];

    /// <summary>How old news is, in the largest unit of which it has one; null for what lies ahead.</summary>
    public static string? show_time_Tab_TV(long seconds) => AgeText.Format(seconds) is { } age ? "آپدیت: " + age : null;

    /// <summary>Asks for each kind anew, and plays the news: at once if there is any, otherwise when the answers are there.</summary>
    public void ShowTV()
    {
        if (openRequestCount == 0) FetchAllKinds();
        if (Read_TV_done) showAkhbar();
        else RunCoroutine(ShowWhenAnswered());
    }

    /// <summary>Looks quietly whether anything has happened since the player last watched.</summary>
    protected void LookForNews() => page.Server.SendRequest(new(together)
    {
        ReplacementKey = this,
        SectionsReceived = sections =>
        {
            foreach (var (kind, records) in kinds.Zip(sections)) SetItems(kind, records);
            CallAfter(0.5f, UpdateHasUnseen);
        },
    });

    protected void Clear()
    {
        items.Clear();
        newest_event_time = 0;
        HasUnseen = false;
    }

    private void FetchAllKinds()
    {
        openRequestCount = kinds.Length;
        foreach (var kind in kinds)
        {
            page.Server.SendRequest(new(kind.Endpoint) { ShowsWaiting = !Read_TV_done, RecordsReceived = records => SetItems(kind, records), Ended = () => openRequestCount-- });
        }
    }

    private IEnumerator ShowWhenAnswered()
    {
        yield return Wait.Until(() => openRequestCount == 0);
        if (Read_TV_done) showAkhbar();
        else ServerMessages.ShowNoNetwork(page);
    }

    private void SetItems(NewsKind kind, ServerRecord[] records)
    {
        if (records.Length > kind.MaxItems) Log.Warning($"{records.Length - kind.MaxItems} records of {kind.Endpoint.Name} have no room.");
        items[kind] = records.Take(kind.MaxItems).ParseValid(kind.ParseItem);
        newest_event_time = Math.Max(newest_event_time, items[kind].Max(static item => item.Time <= DeviceClock.Now ? item.Time : null) ?? 0);
        if (page.Windows.IsOpen(screen)) setLastSeenTv();
    }

    private void UpdateHasUnseen()
    {
        var seen = DeviceClock.ReadStoredTime(seenKey);
        // Who has watched by a clock that was ahead has not seen what is new by this one.
        if (World.Current.Store.Has(seenKey)) HasUnseen = seen < newest_event_time || seen > DeviceClock.Now;
        else DeviceClock.StoreTime(seenKey, 0);
    }

    private void showAkhbar()
    {
        page.Windows.OpenOnce(items.Values.Any(static some => some.Count > 0)
            ? new NewsWindow(screen, title, this, motionNumber)
            : Panels.MessageWindow("Panel_no_news", title, "هنوز خبری نیست. بعداً دوباره سر بزن."));
        setLastSeenTv();
    }

    private void setLastSeenTv()
    {
        HasUnseen = false;
        DeviceClock.StoreTime(seenKey, newest_event_time);
        World.Current.Store.TrySave();
    }
}
