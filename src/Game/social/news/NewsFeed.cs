using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Four kinds of news as the server last told them, and whether the player has seen the newest.</summary>
/// <param name="together">Answers all four kinds at once.</param>
public abstract class NewsFeed(Page page, string screen, string title, NewsKind[] kinds, Endpoint together, string seenKey) : Component
{
    private readonly Dictionary<NewsKind, List<NewsItem>> items = [];
    private readonly int motionNumber = World.Current.Decoration.Range(1, motion_tv_event.Motions + 1);
    private long newest_event_time;
    private int asked;

    /// <summary>For the icon, which blinks then.</summary>
    public bool HasUnseen { get; private set; }

    /// <summary>What a touch on a player's row does.</summary>
    public Action<Somebody>? Touched { get; init; }

    public IReadOnlyList<NewsKind> Kinds => kinds;

    private bool Read_TV_done => items.Count > 0;

    public IReadOnlyList<NewsItem> Of(NewsKind kind) => items.GetValueOrDefault(kind) ?? [];

    /// <summary>How old news is, in the largest unit of which it has one; null for what lies ahead.</summary>
    public static string? show_time_Tab_TV(long seconds) => Age.Told(seconds) is { } age ? "آپدیت: " + age : null;

    /// <summary>Asks for each kind anew, and plays the news: at once if there is any, otherwise when the answers are there.</summary>
    public void ShowTV()
    {
        if (asked == 0) AskEach();
        if (Read_TV_done) showAkhbar();
        else Run(ShowWhenAnswered());
    }

    /// <summary>Looks quietly whether anything has happened since the player last watched.</summary>
    protected void LookForNews() => page.Server.Ask(new(together)
    {
        For = this,
        Sectioned = sections =>
        {
            foreach (var (kind, records) in kinds.Zip(sections)) Take(kind, records);
            Later(0.5f, Blink);
        },
    });

    protected void Forget()
    {
        items.Clear();
        newest_event_time = 0;
        HasUnseen = false;
    }

    private void AskEach()
    {
        asked = kinds.Length;
        foreach (var kind in kinds)
        {
            page.Server.Ask(new(kind.Endpoint) { Waits = !Read_TV_done, Listed = records => Take(kind, records), Ended = () => asked-- });
        }
    }

    private IEnumerator ShowWhenAnswered()
    {
        yield return Wait.Until(() => asked == 0);
        if (Read_TV_done) showAkhbar();
        else ServerWords.ShowNoNetwork(page);
    }

    private void Take(NewsKind kind, Record[] records)
    {
        if (records.Length > kind.Slots) Log.Warning($"{records.Length - kind.Slots} records of {kind.Endpoint.Name} have no room.");
        items[kind] = records.Take(kind.Slots).Readable(kind.Read);
        newest_event_time = Math.Max(newest_event_time, items[kind].Max(static item => item.Time <= DeviceClock.Now ? item.Time : null) ?? 0);
        if (page.Windows.IsOpen(screen)) setLastSeenTv();
    }

    private void Blink()
    {
        var seen = DeviceClock.Noted(seenKey);
        // Who has watched by a clock that was ahead has not seen what is new by this one.
        if (World.Current.Store.Has(seenKey)) HasUnseen = seen < newest_event_time || seen > DeviceClock.Now;
        else DeviceClock.Note(seenKey, 0);
    }

    private void showAkhbar()
    {
        page.Windows.OpenOnce(items.Values.Any(static some => some.Count > 0)
            ? new NewsWindow(screen, title, this, motionNumber)
            : Panels.Tell("Panel_no_news", title, "هنوز خبری نیست. بعداً دوباره سر بزن."));
        setLastSeenTv();
    }

    private void setLastSeenTv()
    {
        HasUnseen = false;
        DeviceClock.Note(seenKey, newest_event_time);
        World.Current.Store.TrySave();
    }
}
