/*
 * Connects the news about all players to the main page. AddTo creates the announcement strip, the
 * feed and the icon, whose callbacks ask the feed for its state whenever they are called. OnStart
 * then decides whether news is fetched.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The news about all players. It opens from an icon on the main page.</summary>
public sealed class tv_mgr(MainPageController page) : NewsFeed(page, "panel_TV", "خبرها", NewsKind.GlobalNewsKinds, Endpoints.displayTV_Total, "last_Seen_TV")
{
    private const int UnlockLevel = 15;

    /// <summary>
    /// False until OnStart has run, so the news counts as unavailable before that.
    /// </summary>
    private bool hasServer;

    private bool IsNewsAvailable => hasServer && Player.HighestLevel >= UnlockLevel;

    public static void AddTo(MainPageController page, JoinedGroup group, PlayerProfileUi profiles)
    {
        var banner = massageUP_TV.AddTo(page, group);
        var news = page.Add(new tv_mgr(page) { OnPlayerRowTouched = profiles.Open });
        page.Add(new MainPageIcon("btn_news", IconSlot.News, "news", "خبرها", insatiate_TV_Total_item0)
        {
            SpriteSheetsToPreload = ["stage_news", "guide"],
            IsAvailable = () => news.IsNewsAvailable,
            GetBadgeCount = () => news.HasUnseenNews ? NotificationBadge.SpecialCountForExclamationMark : 0,
        });

        // Also requests the announcements again. The strip skips those it already contains, but
        // its text starts scrolling from the beginning.
        void insatiate_TV_Total_item0()
        {
            news.ShowTV();
            banner.insatiate_TV_Total_item();
        }
    }

    protected override void OnStart()
    {
        hasServer = ServerAddress.HasServer;
        if (IsNewsAvailable) FetchNews();
    }
}
