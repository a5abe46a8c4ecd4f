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
        newest_event_time = Math.Max(newest_event_time, items[kind].Max(static item => item.Time) ?? 0);
        if (page.Windows.IsOpen(screen)) setLastSeenTv();
    }

    private void Blink()
    {
        if (World.Current.Store.Has(seenKey)) HasUnseen = DeviceClock.Noted(seenKey) < newest_event_time;
        else DeviceClock.Note(seenKey, 0);
    }

    private void showAkhbar()
    {
        page.Windows.OpenOnce(items.Values.Any(static some => some.Count > 0)
            ? new NewsWindow(screen, title, this, motionNumber)
            : Panels.Tell("Panel_no_news", title, "هنوز خبری نیست. بعد دوباره سر بزن."));
        setLastSeenTv();
    }

    private void setLastSeenTv()
    {
        HasUnseen = false;
        DeviceClock.Note(seenKey, newest_event_time);
        World.Current.Store.TrySave();
    }
}

/// <summary>The news of all players, behind an icon of the page.</summary>
public sealed class tv_mgr(Page page) : NewsFeed(page, "panel_TV", "خبرها", NewsKind.OfEverybody, Endpoints.displayTV_Total, "last_Seen_TV")
{
    private const int OpensAfter = 15;

    private bool hasServer;

    private bool IsOpen => hasServer && Player.HighestLevel >= OpensAfter;

    public static void AddTo(Page page, Profiles profiles)
    {
        var banner = massageUP_TV.AddTo(page);
        var news = page.Add(new tv_mgr(page) { Touched = profiles.Open });
        page.Add(new PageIcon("btn_news", IconPlace.News, "news", "خبرها", insatiate_TV_Total_item0)
        {
            IsOpen = () => news.IsOpen,
            Count = () => news.HasUnseen ? RedBadge.Mark : 0,
        });

        void insatiate_TV_Total_item0()
        {
            news.ShowTV();
            banner.insatiate_TV_Total_item();
        }
    }

    protected override void OnStart()
    {
        hasServer = ServerAddress.Exists;
        if (IsOpen) LookForNews();
    }
}

/// <summary>The news of the player's group. It is looked for whenever its button comes into sight.</summary>
public sealed class tvGroup_mgr(Page page)
    : NewsFeed(page, "panel_TVG", "خبرهای گروه", NewsKind.OfGroup, Endpoints.displayTV_Total_Grp, "last_Seen_TV_Grp"), ILateUpdate
{
    private string group = "";

    public RedBadge Icon_TV_anim_Grp { get; } = new() { Offset = (26, -26) };

    public void LateUpdate() => Icon_TV_anim_Grp.Count = HasUnseen ? RedBadge.Mark : 0;

    protected override void OnEnabled()
    {
        if (group != OwnGroup.Code) Forget();
        group = OwnGroup.Code;
        if (Player.IsInGroup) LookForNews();
    }
}

public static class GroupNews
{
    /// <summary>The way to the news of the player's group, for the head of its chat.</summary>
    public static Button Button(Page page)
    {
        var news = new tvGroup_mgr(page);
        var button = Parts.Round("btn_news_group", Skin.RoundViolet, "news", 72, news.ShowTV, sign: 48);
        button.Add(news);
        return button.With(news.Icon_TV_anim_Grp);
    }
}
