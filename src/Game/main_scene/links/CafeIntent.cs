namespace Tarnvik.MainPage;

/// <summary>The ways out of the game, in the options. A link without an address has no button.</summary>
public static class CafeIntent
{
    /// <summary>Who has gone this way by themselves is not asked to any more.</summary>
    private const string RatingLinkName = "Like";

    public static void AddTo(Page page)
    {
        var links = Links.Current;
        (string Name, PanelStyle Look, string Icon, string Text, string Address)[] ways =
        [
            ("OpenTelegram_user_support", Skin.BlueButton, "chat", "پشتیبانی", links.Support),
            ("OpenAPP", Skin.VioletButton, "share", "صفحهٔ بازی", links.Store),
            (RatingLinkName, Skin.OrangeButton, "star", "امتیاز بده", links.Rating),
            ("OpenTelegramChanel", Skin.BlueButton, "send", "کانال ما", links.Channel),
            ("OpenBaleChannel", Skin.BlueButton, "send", "کانال دوم", links.SecondChannel),
            ("OpenInstagramPage", Skin.VioletButton, "link", "صفحهٔ ما", links.SocialPage),
            ("OpenDeveloperWeb", Skin.VioletButton, "shop", "بازیهای دیگر", links.Developer),
        ];
        foreach (var way in ways.Where(static way => way.Address.Length > 0))
        {
            Action go = way.Name == RatingLinkName ? static () => RatingPrompt.Like() : () => Links.Open(way.Address);
            page.Options.AddButton(way.Name, way.Look, way.Icon, way.Text, go);
        }
    }
}
