using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Who a player is, what they have won, and how they stand in the club.</summary>
internal sealed class ProfileWindow : Window
{
    private static readonly TextStyle lineStyle = TextStyles.Heading with { Size = 23, Color = TextStyles.Pale.Color, Outline = 3 };

    private readonly TabbedPanel tabPanel;
    private readonly TabbedPanel.Tab[] tabs;

    public ProfileWindow(Page page, PlayerInfo who, Endpoint honours, Element portrait, Func<string, Element> club)
        : base("panel_profileKarbar", Skin.WindowPanel)
    {
        Size = (688, 1200);
        Offset = (0, 16);
        tabs =
        [
            new("btn_eftekharat", "افتخارها", () => HonourList(page.Server, new(honours, ("code_user", who.Code)))),
            new("btn_eftekharat_epelvariClub", "باشگاه", () => club(who.Code)),
        ];
        tabPanel = new TabbedPanel("tabs", tabs) { Anchor = Anchor.Top, Offset = (0, 194), Size = (624, 976) };
        portrait.Anchored(Anchor.TopRight, (-40, 46));

        Add(Panels.Plaque("پروفایل", 320));
        Add(portrait);
        Add(NameAndGroup(page, who));
        Add(LevelPlate(who.Level));
        Add(tabPanel);
        Add(MenuParts.CloseButton(Close));
    }

    public void SetCover(Element cover) =>
        Add(new Element("head") { Anchor = Anchor.Top, Offset = (0, 24), Size = (640, 244), Children = [cover] }).SiblingIndex = 0;

    public void show_eftekharat_pelvariClub() => tabPanel.SelectTab(tabs[^1]);

    private static ServerList HonourList(group_mgr server, ServerRequest question)
    {
        var list = new ServerList("scrol_eftekharat_box", "");
        list.LoadRows(server, question, static records => [new ListRow(profile_mgr.FullHeight, () => new profile_mgr(new PlayerHonours(records)))]);
        return list;
    }

    private static Column NameAndGroup(Page page, PlayerInfo who)
    {
        var name = UntrustedText.Line("txt_UserName_in_profile", who.Name, TextStyles.Heading with { Size = 38 }, 300);
        var group = UntrustedText.Line("txt_GRPname_in_profile", who.Group, lineStyle with { Color = Color.White }, 256);
        var words = new Column("words")
        {
            Anchor = Anchor.TopRight, Offset = (-194, 56), Size = (300, 136), Gap = 3, Align = (1, 0.5f), Children = [name],
        };
        if (who.Group is not (Player.NoGroup or ""))
        {
            words.Add(new Row("group") { Gap = 8, FromRight = true, Children = [new Image("icon", "group") { Size = (36, 36) }, group] });
        }
        if (!who.IsMe) return words;
        name.Size = (300, 50);
        name.Align = TextAlign.Right;
        name.MinFontSize = 12;
        name.Add(new ValueWatcher<string>(static () => Player.Name, own => name.Text = own));
        words.Add(new AccountLines(() => RegistrationWindow.Open(page)));
        return words;
    }

    private static Image LevelPlate(int level) => new("level", Skin.Tray.SpriteName)
    {
        Active = level > 0, Anchor = Anchor.TopLeft, Offset = (38, 66), Size = (144, 110),
        Children =
        [
            new Label("مرحله", lineStyle) { Offset = (0, -26) },
            new Label("txt_level_in_profile", $"{level}", TextStyles.Amount with { Size = 42, Outline = 4 }) { Offset = (0, 16) },
        ],
    };

    /// <summary>What only its owner sees of a profile: the access code, and as a guest the way to a name.</summary>
    private sealed class AccountLines(Action register) : Component, ILateUpdate
    {
        private readonly Label txt_pelvariCode = new("txt_pelvariCode", "", lineStyle with { Color = TextStyles.Title.Color });
        private readonly Row code_pelvari_user = new("code_pelvari_user") { Gap = 8, FromRight = true };
        private readonly Button btn_sabtenam = new("btn_sabtenam", Skin.GreenButton, "ثبتنام") { Size = (170, 52), Clicked = { register } };

        protected override void OnCreated()
        {
            btn_sabtenam.Label.Style = btn_sabtenam.Label.Style with { Size = 24 };
            code_pelvari_user.Add(new Label("کد دسترسی:", lineStyle));
            code_pelvari_user.Add(txt_pelvariCode);
            Object.Add(code_pelvari_user);
            Object.Add(btn_sabtenam);
            LateUpdate();
        }

        public void LateUpdate()
        {
            txt_pelvariCode.Text = UserCtrlAccountIdentity.AccessCode;
            code_pelvari_user.Active = txt_pelvariCode.Text.Length > 0;
            btn_sabtenam.Active = group_mgr.CanRegister;
        }
    }
}
