using Tarnvik.LevelUi;
using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>
/// The settings window, with switches for sound and vibration, the player's name and the invite code. Other features can add switches and buttons.
/// </summary>
public static class SettingsWindow
{
    private const float RowWidth = 592, FieldWidth = RowWidth - 92;

    /// <summary>If the rows need more space than this, the list can be scrolled.</summary>
    private const float MaxListHeight = 1040;

    public static void AddTo(MainPageController page) => page.TabSwitcher.Add(MainTab.Settings, () => Build(page));

    private static Window Build(MainPageController page)
    {
        var nameLabel = new Label("txt_username", "", TextStyles.ListRowTitle)
        {
            Anchor = Anchor.Right, Offset = (-92, -1), Size = (400, 50), HorizontalAlign = TextAlign.Right, MinFontSize = 20,
        };
        var inviteCodeLabel = new Label("txt_invite", "", TextStyles.ListRowTitle) { Offset = (-20, -1) };
        var registerButton = UiFactory.CreateIconButton("btn_sabtenam", Skin.RoundGreenButton, "edit", 76, () => RegistrationWindow.Open(page), iconSize: 48);
        var copyButton = UiFactory.CreateIconButton(
            "btn_copy", Skin.RoundBlueButton, "copy", 76, () => CopyTextToClipboard.CopyText(inviteCodeLabel), iconSize: 48);
        var rows = new Column("options")
        {
            Size = (RowWidth, Element.AutoSize), ChildSpacing = 12,
            Children =
            [
                CreateSwitchPanel(page.SettingsControls),
                CreateRow("name", registerButton, nameLabel, new Image("icon", "profile") { Anchor = Anchor.Right, Offset = (-16, 0), Size = (58, 58) }),
                CreateRow("invite", copyButton, inviteCodeLabel, new Label("کد دعوت", TextStyles.SecondaryText) { Anchor = Anchor.Right, Offset = (-24, -1) }),
                new Grid("buttons")
                {
                    ColumnCount = 2, CellSize = (290, 80), ChildSpacing = 8, IsRightToLeft = true, Children = [.. page.SettingsControls.CreatedButtons]
                },
                new Label("txt_town", "بازیکنهای دیگر ساختگیاند و در همین رایانه زندگی میکنند.", TextStyles.TextOnViolet with { FontSize = 22 })
                {
                    Active = ServerAddress.IsLocalServer, Size = (RowWidth, 32), MinFontSize = 18,
                },
                new Label($"نسخهٔ {OptionGen.this_vn / 100}.{OptionGen.this_vn % 100}", TextStyles.TextOnViolet),
            ],
        };
        var list = new ScrollView("list") { Anchor = Anchor.Top, Offset = (0, 84), Content = rows };
        var window = new Window("Scrol_myOption_and_disOption", Skin.WindowPanel)
        {
            BackKeyAction = page.Navigation.GoBack,
            Children = [WindowBuilder.CreateTitlePlaque("تنظیمات"), list, WindowParts.CreateCloseButton(() => page.TabSwitcher.PressTab(MainTab.Home))],
            Components = [new SettingsWindowUpdater(page, nameLabel, inviteCodeLabel, registerButton)],
        };
        window.Add(new ValueWatcher<float>(() => MathF.Min(rows.Height, MaxListHeight), height =>
        {
            list.Size = (RowWidth, height);
            window.Size = (WindowParts.DefaultWindowWidth, height + 124);
        }));
        return window;
    }

    private static Image CreateSwitchPanel(SettingsWindowControls settingsItems)
    {
        var rows = PauseMenu.AddSoundAndVibrationRows(
            new Column("rows") { Size = (RowWidth - 28, Element.AutoSize), ChildSpacing = 8, StretchesChildren = true })
            .WithChildren(settingsItems.CreatedSwitches);
        var switchPanel = new Image("fields", Skin.InnerPanel.SpriteName) { Size = (RowWidth, rows.Height + 28), Children = [rows] };
        switchPanel.Add(new ValueWatcher<float>(() => rows.Height, height => switchPanel.Size = (RowWidth, height + 28)));
        return switchPanel;
    }

    private static Row CreateRow(string name, Button button, params Element[] parts) => new(name)
    {
        Size = (RowWidth, 79), ChildSpacing = 12, IsRightToLeft = true, ChildAlignment = (1, 0.5f),
        Children = [new Image("field", Skin.Field.SpriteName) { Size = (FieldWidth, 74), Children = parts }, button],
    };

    /// <summary>Updates the texts of the settings window, and hides the currency bar and the tab bar while the window is open.</summary>
    private sealed class SettingsWindowUpdater(MainPageController page, Label nameLabel, Label inviteCodeLabel, Button registerButton) : Component, IUpdate
    {
        private readonly Element[] mainPageBarsToHide = [page.CurrencyBar, page.TabSwitcher.TabBar];

        protected override void OnEnabled() => Update();

        /// <summary>
        /// Hides the bars of the main page while the window is open. Updates the player's name, because the player can register during this time.
        /// </summary>
        public void Update()
        {
            // Only make the bars invisible. If they were deactivated, their running animations would stop.
            var isClosing = !((Element)Object).IsInteractable;
            foreach (var bar in mainPageBarsToHide) bar.FadeWithoutDeactivating(isClosing);
            // Coins that are flying to the currency bar must fade together with it.
            page.Rewards.BurstLayer.Alpha = page.CurrencyBar.Alpha;
            nameLabel.Text = Player.Name;
            inviteCodeLabel.Text = OptionGen.my_code_invite;
            if (registerButton.Active == group_mgr.CanRegisterPlayerName) return;
            registerButton.Active = group_mgr.CanRegisterPlayerName;
            ((Element)nameLabel.Parent!).Size = (registerButton.Active ? FieldWidth : RowWidth, 74);
        }

        protected override void OnDisabled()
        {
            foreach (var bar in mainPageBarsToHide) (bar.Alpha, bar.IsTouchable) = (1, true);
            page.Rewards.BurstLayer.Alpha = 1;
            World.Current.Storage.TrySave();
        }
    }
}
