using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The news of all players, behind an icon of the page.</summary>
public sealed class tv_mgr(Page page) : NewsFeed(page, "panel_TV", "خبرها", NewsKind.OfEverybody, Endpoints.displayTV_Total, "last_Seen_TV")
{
    private const int OpensAfter = 15;

    private bool hasServer;

    private bool IsOpen => hasServer && Player.HighestLevel >= OpensAfter;

    public static void AddTo(Page page, OwnGroup group, Profiles profiles)
    {
        var banner = massageUP_TV.AddTo(page, group);
        var news = page.Add(new tv_mgr(page) { Touched = profiles.Open });
        page.Add(new PageIcon("btn_news", IconPlace.News, "news", "خبرها", insatiate_TV_Total_item0)
        {
            Needs = ["stage_news", "guide"],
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
