namespace Tarnvik.MainPage;

/// <summary>The ways out of the game, in the options. A link without an address has no button.</summary>
public static class CafeIntent
{
    /// <summary>Who has gone this way by themselves is not asked to any more.</summary>
    private const string RatingWay = "Like";

    public static void AddTo(Page page)
    {
        var links = Links.Current;
        (string Name, Look Look, string Icon, string Text, string Address)[] ways =
        [
            ("OpenTelegram_user_support", Skin.Blue, "chat", "پشتیبانی", links.Support),
            ("OpenAPP", Skin.Violet, "share", "صفحهٔ بازی", links.Store),
            (RatingWay, Skin.Orange, "star", "امتیاز بده", links.Rating),
            ("OpenTelegramChanel", Skin.Blue, "send", "کانال ما", links.Channel),
            ("OpenBaleChannel", Skin.Blue, "send", "کانال دوم", links.SecondChannel),
            ("OpenInstagramPage", Skin.Violet, "link", "صفحهٔ ما", links.SocialPage),
            ("OpenDeveloperWeb", Skin.Violet, "shop", "بازیهای دیگر", links.Developer),
        ];
        foreach (var way in ways.Where(static way => way.Address.Length > 0))
        {
            Action go = way.Name == RatingWay ? static () => Rating.Like() : () => Links.Open(way.Address);
            page.Options.AddButton(way.Name, way.Look, way.Icon, way.Text, go);
        }
    }
}
