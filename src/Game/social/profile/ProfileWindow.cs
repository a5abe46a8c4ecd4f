/*
 * Builds the window for one player's profile and keeps it current while it is open. The
 * constructor lays out the title, portrait, name, level badge and tabs from the given PlayerInfo,
 * and the first tab loads trophies from the endpoint that the caller chose. The response goes
 * through PlayerHonours into a profile_mgr, which draws the shelves. For the player of this
 * device, the name and the account details are also refreshed from static state, because both can
 * change while the window is open.
 */
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The window with a player's profile. One tab shows the player's trophies, and the other shows their achievements in the club.</summary>
internal sealed class ProfileWindow : Window
{
    private static readonly TextStyle detailTextStyle = TextStyles.Heading with { FontSize = 23, Color = TextStyles.TextOnViolet.Color, OutlineWidth = 3 };

    /// <summary>
    /// Kept together with the tab objects, because SelectTab takes one of the same Tab instances
    /// that the panel was built with.
    /// </summary>
    private readonly TabbedPanel tabPanel;
    private readonly TabbedPanel.Tab[] tabs;

    public ProfileWindow(MainPageController page, PlayerInfo player, Endpoint honoursEndpoint, Element portrait, Func<string, Element> createClubTab)
        : base("panel_profileKarbar", Skin.WindowPanel)
    {
        Size = (688, 1200);
        Offset = (0, 16);
        // The club tab must stay last, because show_eftekharat_pelvariClub selects it by position.
        // Both delegates capture this player's code, so their content belongs to the player that
        // the window was opened for.
        tabs =
        [
            new("btn_eftekharat", "افتخارها", () => CreateTrophyList(page.ServerClient, new(honoursEndpoint, ("code_user", player.Code)))),
            new("btn_eftekharat_epelvariClub", "باشگاه", () => createClubTab(player.Code)),
        ];
        // The panel ends at 194 + 976 = 1170, which leaves 30 of the window's height of 1200 free
        // below it.
        tabPanel = new TabbedPanel("tabs", tabs) { Anchor = Anchor.Top, Offset = (0, 194), Size = (624, 976) };
        portrait.WithAnchor(Anchor.TopRight, (-40, 46));

        Add(WindowBuilder.CreateTitlePlaque("پروفایل", 320));
        Add(portrait);
        Add(CreateNameAndGroup(page, player));
        Add(CreateLevelBadge(player.Level));
        Add(tabPanel);
        Add(WindowParts.CreateCloseButton(Close));
    }

    /// <summary>
    /// Called after the constructor has added everything else, so the image would end up on top of
    /// the title, portrait and name. Sibling index 0 moves it behind them. It reaches down to 24 +
    /// 244 = 268 and so lies under the top 74 units of the tab panel, which starts at 194.
    /// </summary>
    public void AddCoverImage(Element coverImage) =>
        Add(new Element("head") { Anchor = Anchor.Top, Offset = (0, 24), Size = (640, 244), Children = [coverImage] }).SiblingIndex = 0;

    public void show_eftekharat_pelvariClub() => tabPanel.SelectTab(tabs[^1]);

    /// <summary>
    /// All records of the response go into a single row, because the shelves need the honours as a
    /// whole. The row's height is given up front as FullHeight, so it must match the layout in
    /// profile_mgr.
    /// </summary>
    private static LoadableListView CreateTrophyList(group_mgr server, ServerRequest request)
    {
        var list = new LoadableListView("scrol_eftekharat_box", "");
        list.LoadRows(server, request, static records => [new ListRow(profile_mgr.FullHeight, () => new profile_mgr(new PlayerHonours(records)))]);
        return list;
    }

    private static Column CreateNameAndGroup(MainPageController page, PlayerInfo player)
    {
        var nameLabel = PlayerWrittenTextFormatter.CreateSingleLineLabel(
            "txt_UserName_in_profile", player.Name, TextStyles.Heading with { FontSize = 38 }, 300);
        var groupLabel = PlayerWrittenTextFormatter.CreateSingleLineLabel(
            "txt_GRPname_in_profile", player.GroupName, detailTextStyle with { Color = Color.White }, 256);
        var column = new Column("words")
        {
            Anchor = Anchor.TopRight, Offset = (-194, 56), Size = (300, 136), ChildSpacing = 3, ChildAlignment = (1, 0.5f), Children = [nameLabel],
        };
        // A player without a group has either the placeholder or an empty name. In both cases the
        // row is left out, icon included.
        if (player.GroupName is not (Player.NoGroupPlaceholder or ""))
        {
            column.Add(new Row("group") { ChildSpacing = 8, IsRightToLeft = true, Children = [new Image("icon", "group") { Size = (36, 36) }, groupLabel] });
        }
        // Other players keep the name from their PlayerInfo and get no account details. The
        // player's own label is bound to Player.Name instead, so that a name registered from this
        // window shows up here. It gets a fixed size and a minimum font size, since the new name
        // may be longer than the first one.
        if (!player.IsMe) return column;
        nameLabel.Size = (300, 50);
        nameLabel.HorizontalAlign = TextAlign.Right;
        nameLabel.MinFontSize = 12;
        nameLabel.Add(new ValueWatcher<string>(static () => Player.Name, playerName => nameLabel.Text = playerName));
        column.Add(new AccountDetails(() => RegistrationWindow.Open(page)));
        return column;
    }

    /// <summary>
    /// A level of 0 or less hides the whole badge, so an unknown level can be passed as 0.
    /// </summary>
    private static Image CreateLevelBadge(int level) => new("level", Skin.GoalBackground.SpriteName)
    {
        Active = level > 0, Anchor = Anchor.TopLeft, Offset = (38, 66), Size = (144, 110),
        Children =
        [
            new Label("مرحله", detailTextStyle) { Offset = (0, -26) },
            new Label("txt_level_in_profile", $"{level}", TextStyles.LargeAmount with { FontSize = 42, OutlineWidth = 4 }) { Offset = (0, 16) },
        ],
    };

    /// <summary>The part of the profile that only its owner can see: the access code and, for guests, a button for registering a name.</summary>
    private sealed class AccountDetails(Action openRegistration) : Component, ILateUpdate
    {
        private readonly Label txt_pelvariCode = new("txt_pelvariCode", "", detailTextStyle with { Color = TextStyles.Title.Color });
        private readonly Row code_pelvari_user = new("code_pelvari_user") { ChildSpacing = 8, IsRightToLeft = true };
        private readonly Button btn_sabtenam = new("btn_sabtenam", Skin.GreenButton, "ثبتنام") { Size = (170, 52), OnClicked = { openRegistration } };

        protected override void OnCreated()
        {
            btn_sabtenam.Label.Style = btn_sabtenam.Label.Style with { FontSize = 24 };
            code_pelvari_user.Add(new Label("کد دسترسی:", detailTextStyle));
            code_pelvari_user.Add(txt_pelvariCode);
            Object.Add(code_pelvari_user);
            Object.Add(btn_sabtenam);
            // Sets the texts and visibility at once, so that the empty code row or an unneeded
            // button isn't visible before the first regular update.
            LateUpdate();
        }

        /// <summary>
        /// Polls static state instead of waiting for an event, so the access code appears when it
        /// arrives after the window was opened, and the button disappears once registration is no
        /// longer possible. An empty code hides its row together with the caption.
        /// </summary>
        public void LateUpdate()
        {
            txt_pelvariCode.Text = UserCtrlAccountIdentity.AccessCode;
            code_pelvari_user.Active = txt_pelvariCode.Text.Length > 0;
            btn_sabtenam.Active = group_mgr.CanRegisterPlayerName;
        }
    }
}
