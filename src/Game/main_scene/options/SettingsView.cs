using Tarnvik.LevelUi;
using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>Music, sounds, vibrations, who the player is, and the ways out of the puzzle.</summary>
public static class SettingsView
{
    private const float Wide = 592, BesideButton = Wide - 92;

    /// <summary>More rows than fit are scrolled.</summary>
    private const float Highest = 1040;

    public static void AddTo(Page page) => page.Views.Add(MainTab.Options, () => Build(page));

    private static Window Build(Page page)
    {
        var name = new Label("txt_username", "", Type.Name)
        {
            Anchor = Anchor.Right, Offset = (-92, -1), Size = (400, 50), Align = TextAlign.Right, SmallestSize = 20,
        };
        var invite = new Label("txt_invite", "", Type.Name) { Offset = (-20, -1) };
        var register = Parts.Round("btn_sabtenam", Skin.RoundGreen, "edit", 76, () => RegistrationWindow.Open(page), sign: 48);
        var copy = Parts.Round("btn_copy", Skin.RoundBlue, "copy", 76, () => CopyTextToClipboard.CopyText(invite), sign: 48);
        var rows = new Column("options")
        {
            Size = (Wide, Element.Auto), Gap = 12,
            Children =
            [
                Switches(page.Options),
                Line("name", register, name, new Image("icon", "profile") { Anchor = Anchor.Right, Offset = (-16, 0), Size = (58, 58) }),
                Line("invite", copy, invite, new Label("کد دعوت", Type.Second) { Anchor = Anchor.Right, Offset = (-24, -1) }),
                new Grid("buttons") { Columns = 2, Cell = (290, 80), Gap = 8, FromRight = true, Children = [.. page.Options.Buttons] },
                new Label("txt_town", "بازیکنهای دیگر ساختگیاند و در همین رایانه زندگی میکنند.", Type.Pale with { Size = 22 })
                {
                    Active = ServerAddress.IsLocal, Size = (Wide, 32), SmallestSize = 18,
                },
                new Label($"نسخهٔ {OptionGen.this_vn / 100}.{OptionGen.this_vn % 100}", Type.Pale),
            ],
        };
        var list = new ScrollView("list") { Anchor = Anchor.Top, Offset = (0, 84), Content = rows };
        var window = new Window("Scrol_myOption_and_disOption", Skin.Window)
        {
            Back = page.Hub.Back, Children = [Panels.Plaque("تنظیمات"), list, MenuParts.CloseButton(() => page.Views.Press(MainTab.Main))],
            Components = [new Frame(page, name, invite, register)],
        };
        window.Add(new Following<float>(() => MathF.Min(rows.Height, Highest), height =>
        {
            list.Size = (Wide, height);
            window.Size = (MenuParts.Width, height + 124);
        }));
        return window;
    }

    private static Image Switches(OptionRows options)
    {
        var rows = SettingsMenu.SoundRows(new Column("rows") { Size = (Wide - 28, Element.Auto), Gap = 8, Fill = true }).With(options.Switches);
        var fields = new Image("fields", Skin.Inner.Picture) { Size = (Wide, rows.Height + 28), Children = [rows] };
        fields.Add(new Following<float>(() => rows.Height, height => fields.Size = (Wide, height + 28)));
        return fields;
    }

    /// <summary>A field with a button at its left.</summary>
    private static Row Line(string name, Button button, params Element[] parts) => new(name)
    {
        Size = (Wide, 79), Gap = 12, FromRight = true, Align = (1, 0.5f),
        Children = [new Image("field", Skin.Field.Picture) { Size = (BesideButton, 74), Children = parts }, button],
    };

    /// <summary>The counters and the bar step aside for the window.</summary>
    private sealed class Frame(Page page, Label name, Label invite, Button register) : Component, IUpdate
    {
        private readonly Element[] around = [page.Counters, page.Views.Bar];

        protected override void OnEnabled() => Update();

        /// <summary>The player may register meanwhile.</summary>
        public void Update()
        {
            // Unseen, but not off: their counts and presses go on to their ends.
            var isLeft = !((Element)Object).Interactable;
            foreach (var part in around) part.Fade(isLeft);
            // What is in the air has nowhere to fly to.
            page.Rewards.Bursts.Alpha = page.Counters.Alpha;
            name.Text = Player.Name;
            invite.Text = OptionGen.my_code_invite;
            if (register.Active == group_mgr.CanRegister) return;
            register.Active = group_mgr.CanRegister;
            ((Element)name.Parent!).Size = (register.Active ? BesideButton : Wide, 74);
        }

        protected override void OnDisabled()
        {
            foreach (var part in around) (part.Alpha, part.Touchable) = (1, true);
            page.Rewards.Bursts.Alpha = 1;
            World.Current.Store.TrySave();
        }
    }
}
