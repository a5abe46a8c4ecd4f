namespace Tarnvik.MainPage;

/// <summary>A reward that the player can get for free.</summary>
/// <param name="CreateWaitingText">Returns the text that is shown while the reward isn't ready, for example how often the player can get it.</param>
/// <param name="Open">Opens the screen where the player gets the reward.</param>
public sealed record FreeReward(string Name, string SpriteName, string Title, Func<string> CreateWaitingText, Func<bool> IsReady, Action Open);

public static class FreeRewardsWindow
{
    private const float RowHeight = 124, Gap = 8;

    public static void AddButtonToSettings(MainPageController page, params FreeReward[] rewards) =>
        page.SettingsControls.AddButton("btn_free_rewards", Skin.OrangeButton, "gift", "جایزهٔ رایگان", () => show_panel_free_rewards(page, rewards));

    private static void show_panel_free_rewards(MainPageController page, FreeReward[] rewards)
    {
        var rows = new Column("rows") { Anchor = Anchor.Top, Offset = (0, 92), ChildSpacing = Gap };
        var window = WindowBuilder.CreateWindow(
            "panel_free_rewards", "جایزهٔ رایگان", (WindowParts.DefaultWindowWidth, 132 + rewards.Length * (RowHeight + Gap)), rows);
        foreach (var reward in rewards) rows.Add(CreateRewardRow(reward, Leave));
        page.Windows.Open(window);

        // Open the home tab, so that the player sees the reward being added. The settings tab hides the counters for coins, gems and hearts.
        void Leave()
        {
            window.Close();
            page.TabSwitcher.PressTab(MainTab.Home);
        }
    }

    private static Image CreateRewardRow(FreeReward reward, Action closeWindow) => new(reward.Name, Skin.Row.SpriteName)
    {
        Size = (592, RowHeight),
        Children =
        [
            new Image("icon", reward.SpriteName) { Anchor = Anchor.Right, Offset = (-18, -4), Size = (88, 88), KeepsAspectRatio = true },
            new Label(reward.Title, TextStyles.ListRowTitle) { Anchor = Anchor.Right, Offset = (-120, -24) },
            new Label("txt", reward.IsReady() ? "آماده است" : reward.CreateWaitingText(), TextStyles.SecondaryText)
            {
                Anchor = Anchor.Right, Offset = (-120, 18)
            },
            new Button("btn_go", Skin.GreenButton, "برویم")
            {
                Anchor = Anchor.Left, Offset = (18, -3), Size = (160, 76), IsInteractable = reward.IsReady(), OnClicked = { closeWindow, reward.Open },
            },
        ],
    };
}
