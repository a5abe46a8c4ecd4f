using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The news about the player's group. It is fetched each time the button that opens the news becomes visible.</summary>
public sealed class tvGroup_mgr(MainPageController page, Func<string, AcquiredItem?> findFootballCard)
    : NewsFeed(page, "panel_TVG", "خبرهای گروه", NewsKind.CreateGroupNewsKinds(findFootballCard), Endpoints.displayTV_Total_Grp, "last_Seen_TV_Grp"),
        ILateUpdate
{
    private string group = "";

    public NotificationBadge Icon_TV_anim_Grp { get; } = new() { Offset = (26, -26) };

    /// <summary>Creates the button above the group's chat that opens the news about the group.</summary>
    /// <param name="onPlayerRowTouched">Called when the player touches a member's row in the news.</param>
    public static Button CreateNewsButton(MainPageController page, Func<string, AcquiredItem?> findFootballCard, Action<PlayerInfo> onPlayerRowTouched)
    {
        var news = new tvGroup_mgr(page, findFootballCard) { OnPlayerRowTouched = player => onPlayerRowTouched(player with { GroupName = JoinedGroup.Name }) };
        var button = UiFactory.CreateIconButton("btn_news_group", Skin.RoundVioletButton, "news", 72, news.ShowTV, iconSize: 48);
        button.Add(news);
        return button.WithChildren(news.Icon_TV_anim_Grp);
    }

    public void LateUpdate() => Icon_TV_anim_Grp.Count = HasUnseenNews ? NotificationBadge.SpecialCountForExclamationMark : 0;

    protected override void OnEnabled()
    {
        if (group != JoinedGroup.Code) Clear();
        group = JoinedGroup.Code;
        if (Player.IsInGroup) FetchNews();
    }
}
