/*
 * Shows the hearts stored in ReceivedHeartSlots and lets the player take them one at a time.
 * HeartInbox opens the window and does the fetching, while this class only reads the slots and
 * HeartInbox.IsLoading. Read_Inbox turns both into the greeting, the counter, the groups button
 * and the rows. It runs when the loading state changes and again after a heart is taken, so the
 * window follows the slots only at those moments.
 */
using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.Social;

/// <summary>The window with the hearts that the player has received but not used yet. Each heart has its own row.</summary>
public sealed class inboxList
{
    public const string WindowName = "Scrol_inbox";

    /// <summary>
    /// CreateHeartRow compares a slot's giver name with these kinds' names to tell a chest prize
    /// from a friend's gift.
    /// </summary>
    private static readonly ChestKind[] chestKinds = [ChestKind.Star, ChestKind.Level, TimedWinChest.Kind];

    private readonly LoadableListView list = new("rows", "", "mail");
    private readonly Label greetingLabel = new(
        "txt", "", TextStyles.ListRowTitle with { FontSize = 29 })
    { Offset = (0, -42), Size = (320, 44), MinFontSize = 20 };
    private readonly Label txt_tedad_heart_in_inbox = new("txt_tedad_heart_in_inbox", "", TextStyles.ListRowTitle with { Color = Color.FromHex("#C81E6E") });
    private readonly MainPageController page;
    private readonly HeartInbox inbox;
    private readonly Button Panel_freeLives;

    public inboxList(MainPageController page, HeartInbox inbox)
    {
        this.page = page;
        this.inbox = inbox;
        Panel_freeLives = new Button("Panel_freeLives", Skin.GreenButton, "گروهها") { Offset = (0, 150), Size = (260, 84), OnClicked = { OpenGroupsTab } };
        Window = WindowBuilder.CreateWindow(WindowName, "نامهها", (688, 1000), CreateGuideHeader(),
            WindowBuilder.CreateInnerPanel(288, 36, list, Panel_freeLives));
        Window.Offset = (0, -12);
        // Newly saved hearts get their rows through this watcher: IsLoading stays true for a
        // moment after they are saved, and its change to false redraws the list.
        Window.Add(new ValueWatcher<bool>(() => inbox.IsLoading, _ => Read_Inbox()));
        // Draw the header image first, so that the window's title is in front of it.
        Window.Find("stage")!.SiblingIndex = 0;
    }

    public Window Window { get; }

    /// <summary>
    /// Both labels in the bubble start empty and get their text in Read_Inbox. The negative X scale
    /// mirrors the guide.
    /// </summary>
    private Image CreateGuideHeader() => new("stage", "stage_news")
    {
        Anchor = Anchor.Top, Offset = (0, 42), Size = (624, 240),
        Children =
        [
            new Image("guide", "guide") { Offset = (216, 14), Size = (214, 214), KeepsAspectRatio = true, Scale = new Vector2(-1, 1) },
            new Image("bubble", Skin.SpeechBubble.SpriteName)
            {
                Offset = (-88, 0), Size = (364, 150),
                Children =
                [
                    greetingLabel,
                    new Row
                    {
                        Offset = (0, 6), IsRightToLeft = true, ChildSpacing = 10,
                        Children = [RowElementFactory.CreateInlineIcon("heart_life", 46), txt_tedad_heart_in_inbox],
                    },
                ],
            },
        ],
    };

    private void Read_Inbox()
    {
        // Keeps the slot numbers, which start at 1, and not just a count, because filled slots
        // needn't be adjacent. If only 1 and 3 are filled, the list is [1, 3], the counter shows
        // 2, and the second row still takes from slot 3.
        var slots = Enumerable.Range(1, ReceivedHeartSlots.Count).Where(ReceivedHeartSlots.IsSlotFilled).ToList();
        greetingLabel.Text = slots.Count > 0 ? "برایت قلب آوردهام!" : inbox.IsLoading ? "بگذار ببینم…" : "فعلاً نامهای نداری.";
        txt_tedad_heart_in_inbox.Text = $"{slots.Count} از {ReceivedHeartSlots.Count}";
        // Offered only when joining a group would help: no hearts, no fetch in progress, and no
        // group yet.
        Panel_freeLives.Active = slots.Count == 0 && !inbox.IsLoading && !Player.IsInGroup;
        list.EmptyListText = Player.IsInGroup
            ? "در گفتوگوی گروه از دوستانت قلب بخواه\nتا اینجا برایت بیاورم!"
            : "عضو یک گروه شو تا دوستانت برایت قلب رایگان بفرستند!";
        // Hearts already in the slots stay visible and usable during a fetch. The loading state
        // replaces the list only when there is nothing to show.
        if (slots.Count == 0 && inbox.IsLoading) list.ShowLoading();
        else list.Show(slots.ConvertAll(slot => new ListRow(107, () => CreateHeartRow(slot))));
    }

    private Panel CreateHeartRow(int slot)
    {
        const string PrizeText = "یک قلب جایزه گرفتی";
        // A slot stores just one name, so the source is found by comparison: first the chests,
        // then the daily cards. The last case matches any name and must stay last; it treats the
        // name as a friend's.
        var (spriteName, giverName, reasonText) = ReceivedHeartSlots.GetGiverName(slot) switch
        {
            var name when Array.Find(chestKinds, chest => chest.Name == name) is { } chest => (chest.OpenSpriteName, chest.Title, PrizeText),
            var name when name == DailyCards.Kind.Name => ("gift", DailyCards.Kind.Title, PrizeText),
            var name => ("mail", name, "برایت یک قلب فرستاد"),
        };
        var spawner = new tolid_delkhah_heart();
        var btn_get = RowElementFactory.CreateLeftAlignedButton("btn_get", "بگیر", () => get_heart_in_inbox(slot, spawner));
        btn_get.Label.Offset = (-24, -5);
        btn_get.Add(new Image("heart", "heart_life") { Offset = (28, -4), Size = (44, 44) });
        btn_get.Add(spawner);
        return RowElementFactory.CreateRowPanel($"heart_{slot}", isOwnRow: false, 104, onTouch: null,
            RowElementFactory.AlignRight(54, new Image("picture", spriteName) { Size = (86, 86), KeepsAspectRatio = true }),
            RowElementFactory.CreateTextLines(110,
                [PlayerWrittenTextFormatter.CreateSingleLineLabel("name_user_helped", giverName, RowElementFactory.GetNameStyle(isOwnRow: false), 280)],
                new Label(reasonText, RowElementFactory.GetSecondLineStyle(isOwnRow: false))),
            btn_get);
    }

    private void get_heart_in_inbox(int slot, tolid_delkhah_heart spawner)
    {
        if (!ReceivedHeartSlots.TryTakeHeart(slot))
        {
            Toast.ShowShort("anim_text_error_msg_in_inbox", "قلبهایت پر است. این یکی همینجا برایت میماند.");
            return;
        }
        // Start the heart from this row's button before Read_Inbox gives the list new rows, in
        // which the emptied slot no longer appears.
        spawner.tolidHeart();
        Read_Inbox();
    }

    private void OpenGroupsTab()
    {
        Window.Close();
        page.TabSwitcher.PressTab(MainTab.Friends);
    }
}
