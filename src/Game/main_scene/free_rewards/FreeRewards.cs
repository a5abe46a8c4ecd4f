namespace Tarnvik.MainPage;

/// <summary>Something that costs nothing, and the way to it.</summary>
/// <param name="When">Says when there is more, while there is nothing.</param>
public sealed record FreeReward(string Name, string Picture, string Title, Func<string> When, Func<bool> IsReady, Action Go);

/// <summary>A window in the options that lists what the player can have for nothing.</summary>
public static class FreeRewards
{
    private const float RowHeight = 124, Gap = 8;

    public static void AddTo(Page page, params FreeReward[] rewards) =>
        page.Options.AddButton("btn_free_rewards", Skin.Orange, "gift", "جایزهٔ رایگان", () => show_panel_free_rewards(page, rewards));

    private static void show_panel_free_rewards(Page page, FreeReward[] rewards)
    {
        var rows = new Column("rows") { Anchor = Anchor.Top, Offset = (0, 92), Gap = Gap };
        var window = Panels.Window("panel_free_rewards", "جایزهٔ رایگان", (MenuParts.Width, 132 + rewards.Length * (RowHeight + Gap)), rows);
        foreach (var reward in rewards) rows.Add(Row(reward, Leave));
        page.Windows.Open(window);

        // What is won flies to the counters, which the options hide.
        void Leave()
        {
            window.Close();
            page.Views.Press(MainTab.Main);
        }
    }

    private static Image Row(FreeReward reward, Action leave) => new(reward.Name, Skin.Row.Picture)
    {
        Size = (592, RowHeight),
        Children =
        [
            new Image("icon", reward.Picture) { Anchor = Anchor.Right, Offset = (-18, -4), Size = (88, 88), KeepAspect = true },
            new Label(reward.Title, Type.Name) { Anchor = Anchor.Right, Offset = (-120, -24) },
            new Label("txt", reward.IsReady() ? "آماده است" : reward.When(), Type.Second) { Anchor = Anchor.Right, Offset = (-120, 18) },
            new Button("btn_go", Skin.Green, "برویم")
            {
                Anchor = Anchor.Left, Offset = (18, -3), Size = (160, 76), Interactable = reward.IsReady(), Click = { leave, reward.Go },
            },
        ],
    };
}
