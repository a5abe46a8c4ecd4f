namespace Tarnvik.MainPage;

/// <summary>Adds buttons to the settings window. Each opens a web page, such as the support page. A link without an address has no button.</summary>
public static class CafeIntent
{
    /// <summary>The name of the button that opens the store's rating page. A player who has pressed it is never asked for a rating again.</summary>
    private const string RatingButtonName = "Like";

    public static void AddLinkButtons(MainPageController page)
    {
        var links = WebLinks.Current;
        (string Name, PanelStyle Style, string Icon, string Text, string Address)[] linkButtons =
        [
            ("OpenTelegram_user_support", Skin.BlueButton, "chat", "پشتیبانی", links.Support),
            ("OpenAPP", Skin.VioletButton, "share", "صفحهٔ بازی", links.Store),
            (RatingButtonName, Skin.OrangeButton, "star", "امتیاز بده", links.RatingUrl),
            ("OpenTelegramChanel", Skin.BlueButton, "send", "کانال ما", links.Channel),
            ("OpenBaleChannel", Skin.BlueButton, "send", "کانال دوم", links.SecondChannel),
            ("OpenInstagramPage", Skin.VioletButton, "link", "صفحهٔ ما", links.SocialPage),
            ("OpenDeveloperWeb", Skin.VioletButton, "shop", "بازیهای دیگر", links.Developer),
        ];
        foreach (var linkButton in linkButtons.Where(static linkButton => linkButton.Address.Length > 0))
        {
            Action openLink = linkButton.Name == RatingButtonName ? static () => RatingPrompt.Like() : () => WebLinks.Open(linkButton.Address);
            page.SettingsControls.AddButton(linkButton.Name, linkButton.Style, linkButton.Icon, linkButton.Text, openLink);
        }
    }
}
