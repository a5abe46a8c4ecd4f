/*
 * Builds the options window as a column of rows in a scroll view, and registers its factory with
 * the page's views. Build creates the labels empty and hands them to ContentUpdater, which refills
 * them on each update while the window is enabled. Heights flow outwards through ValueWatchers:
 * the switch rows size their panel, and the whole column sizes the list and the window.
 * ContentUpdater also fades the page's bars, and brings them back when it is disabled.
 */
using Tarnvik.LevelUi;
using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>Music, sounds, vibrations, who the player is, and the ways out of the puzzle.</summary>
public static class SettingsView
{
    /// <summary>
    /// The 92 leaves room for the button of 76 and the gap of 12 beside the field, with 4 to spare.
    /// </summary>
    private const float RowWidth = 592, FieldWidth = RowWidth - 92;

    /// <summary>More rows than fit are scrolled.</summary>
    private const float MaxListHeight = 1040;

    /// <summary>
    /// Only the factory is stored here. Build reads page.Options when it runs, so a switch or
    /// button added after that is missing from the window.
    /// </summary>
    public static void AddTo(Page page) => page.Views.Add(MainTab.Options, () => Build(page));

    private static Window Build(Page page)
    {
        var name = new Label("txt_username", "", TextStyles.Name)
        {
            Anchor = Anchor.Right, Offset = (-92, -1), Size = (400, 50), Align = TextAlign.Right, MinFontSize = 20,
        };
        var invite = new Label("txt_invite", "", TextStyles.Name) { Offset = (-20, -1) };
        var register = UiParts.IconButton("btn_sabtenam", Skin.RoundGreenButton, "edit", 76, () => RegistrationWindow.Open(page), sign: 48);
        // Takes the label, not its text, which is still empty at this point.
        var copy = UiParts.IconButton("btn_copy", Skin.RoundBlueButton, "copy", 76, () => CopyTextToClipboard.CopyText(invite), sign: 48);
        var rows = new Column("options")
        {
            Size = (RowWidth, Element.Auto), Gap = 12,
            Children =
            [
                CreateSwitchPanel(page.Options),
                CreateRow("name", register, name, new Image("icon", "profile") { Anchor = Anchor.Right, Offset = (-16, 0), Size = (58, 58) }),
                CreateRow("invite", copy, invite, new Label("کد دعوت", TextStyles.Secondary) { Anchor = Anchor.Right, Offset = (-24, -1) }),
                new Grid("buttons") { Columns = 2, Cell = (290, 80), Gap = 8, FromRight = true, Children = [.. page.Options.Buttons] },
                new Label("txt_town", "بازیکنهای دیگر ساختگیاند و در همین رایانه زندگی میکنند.", TextStyles.Pale with { Size = 22 })
                {
                    // Read once while building, so a later change of IsLocal doesn't show or hide
                    // the line.
                    Active = ServerAddress.IsLocal, Size = (RowWidth, 32), MinFontSize = 18,
                },
                new Label($"نسخهٔ {OptionGen.this_vn / 100}.{OptionGen.this_vn % 100}", TextStyles.Pale),
            ],
        };
        var list = new ScrollView("list") { Anchor = Anchor.Top, Offset = (0, 84), Content = rows };
        var window = new Window("Scrol_myOption_and_disOption", Skin.WindowPanel)
        {
            Back = page.Navigation.GoBack, Children = [Panels.Plaque("تنظیمات"), list, MenuParts.CloseButton(() => page.Views.Press(MainTab.Main))],
            Components = [new ContentUpdater(page, name, invite, register)],
        };
        // A column 700 high gives a list of 700 and a window of 824; one of 1500 stops at 1040 and
        // 1164. The 124 is the list's offset of 84 plus 40 below it.
        window.Add(new ValueWatcher<float>(() => MathF.Min(rows.Height, MaxListHeight), height =>
        {
            list.Size = (RowWidth, height);
            window.Size = (MenuParts.Width, height + 124);
        }));
        return window;
    }

    private static Image CreateSwitchPanel(SettingsItems options)
    {
        var rows = SettingsMenu.AddSoundRows(new Column("rows") { Size = (RowWidth - 28, Element.Auto), Gap = 8, Fill = true }).With(options.Switches);
        var fields = new Image("fields", Skin.InnerPanel.SpriteName) { Size = (RowWidth, rows.Height + 28), Children = [rows] };
        // Keeps the panel 28 higher than its rows when their height changes after the first
        // sizing.
        fields.Add(new ValueWatcher<float>(() => rows.Height, height => fields.Size = (RowWidth, height + 28)));
        return fields;
    }

    /// <summary>A field with a button at its left.</summary>
    private static Row CreateRow(string name, Button button, params Element[] parts) => new(name)
    {
        Size = (RowWidth, 79), Gap = 12, FromRight = true, Align = (1, 0.5f),
        Children = [new Image("field", Skin.Field.SpriteName) { Size = (FieldWidth, 74), Children = parts }, button],
    };

    /// <summary>The counters and the bar step aside for the window.</summary>
    private sealed class ContentUpdater(Page page, Label name, Label invite, Button register) : Component, IUpdate
    {
        private readonly Element[] pageBars = [page.CurrencyBar, page.Views.Bar];

        /// <summary>
        /// Fills the labels at once, without waiting for the next update.
        /// </summary>
        protected override void OnEnabled() => Update();

        /// <summary>The player may register meanwhile.</summary>
        public void Update()
        {
            // Unseen, but not off: their counts and presses go on to their ends.
            var isLeft = !((Element)Object).Interactable;
            foreach (var part in pageBars) part.FadeKeepingActive(isLeft);
            // What is in the air has nowhere to fly to.
            page.Rewards.BurstLayer.Alpha = page.CurrencyBar.Alpha;
            name.Text = Player.Name;
            invite.Text = OptionGen.my_code_invite;
            // Leaves when nothing changed, so work needed on every update must stand above this
            // line. Hiding the button widens the name field from 500 to 592.
            if (register.Active == group_mgr.CanRegister) return;
            register.Active = group_mgr.CanRegister;
            ((Element)name.Parent!).Size = (register.Active ? FieldWidth : RowWidth, 74);
        }

        /// <summary>
        /// Sets the end values directly, because Update no longer steers the bars from here on and
        /// they would stay faded out.
        /// </summary>
        protected override void OnDisabled()
        {
            foreach (var part in pageBars) (part.Alpha, part.Touchable) = (1, true);
            page.Rewards.BurstLayer.Alpha = 1;
            World.Current.Store.TrySave();
        }
    }
}
