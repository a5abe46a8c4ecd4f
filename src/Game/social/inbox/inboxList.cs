using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.Social;

/// <summary>The window with the hearts that wait, one in each row.</summary>
public sealed class inboxList
{
    public const string WindowName = "Scrol_inbox";

    private static readonly ChestKind[] chests = [ChestKind.Star, ChestKind.Level, WinChest.Kind];

    private readonly ServerList list = new("rows", "", "mail");
    private readonly Label greeting = new("txt", "", TextStyles.Name with { Size = 29 }) { Offset = (0, -42), Size = (320, 44), MinFontSize = 20 };
    private readonly Label txt_tedad_heart_in_inbox = new("txt_tedad_heart_in_inbox", "", TextStyles.Name with { Color = Color.Hex("#C81E6E") });
    private readonly Page page;
    private readonly HeartInbox inbox;
    private readonly Button Panel_freeLives;

    public inboxList(Page page, HeartInbox inbox)
    {
        this.page = page;
        this.inbox = inbox;
        Panel_freeLives = new Button("Panel_freeLives", Skin.GreenButton, "گروهها") { Offset = (0, 150), Size = (260, 84), Clicked = { GoToGroups } };
        Window = Panels.Window(WindowName, "نامهها", (688, 1000), GuideStage(),
            Panels.Field(288, 36, list, Panel_freeLives));
        Window.Offset = (0, -12);
        Window.Add(new ValueWatcher<bool>(() => inbox.IsLoading, _ => Read_Inbox()));
        // The plaque stands in front of the stage.
        Window.Find("stage")!.SiblingIndex = 0;
    }

    public Window Window { get; }

    private Image GuideStage() => new("stage", "stage_news")
    {
        Anchor = Anchor.Top, Offset = (0, 42), Size = (624, 240),
        Children =
        [
            new Image("guide", "guide") { Offset = (216, 14), Size = (214, 214), KeepAspect = true, Scale = new Vector2(-1, 1) },
            new Image("bubble", Skin.Bubble.SpriteName)
            {
                Offset = (-88, 0), Size = (364, 150),
                Children =
                [
                    greeting,
                    new Row
                    {
                        Offset = (0, 6), FromRight = true, Gap = 10, Children = [RowParts.InlineIcon("heart_life", 46), txt_tedad_heart_in_inbox],
                    },
                ],
            },
        ],
    };

    private void Read_Inbox()
    {
        var slots = Enumerable.Range(1, HeartSlots.Count).Where(HeartSlots.IsFull).ToList();
        greeting.Text = slots.Count > 0 ? "برایت قلب آوردهام!" : inbox.IsLoading ? "بگذار ببینم…" : "فعلاً نامهای نداری.";
        txt_tedad_heart_in_inbox.Text = $"{slots.Count} از {HeartSlots.Count}";
        Panel_freeLives.Active = slots.Count == 0 && !inbox.IsLoading && !Player.IsInGroup;
        list.EmptyText = Player.IsInGroup
            ? "در گفتوگوی گروه از دوستانت قلب بخواه\nتا اینجا برایت بیاورم!"
            : "عضو یک گروه شو تا دوستانت برایت قلب رایگان بفرستند!";
        if (slots.Count == 0 && inbox.IsLoading) list.ShowWaiting();
        else list.Show(slots.ConvertAll(slot => new ListRow(107, () => HeartRow(slot))));
    }

    private Panel HeartRow(int slot)
    {
        const string Won = "یک قلب جایزه گرفتی";
        var (picture, giver, how) = HeartSlots.GiverOf(slot) switch
        {
            var name when Array.Find(chests, chest => chest.Name == name) is { } chest => (chest.OpenSprite, chest.Title, Won),
            var name when name == DailyCards.Kind.Name => ("gift", DailyCards.Kind.Title, Won),
            var name => ("mail", name, "برایت یک قلب فرستاد"),
        };
        var spawner = new tolid_delkhah_heart();
        var btn_get = RowParts.LeftEndButton("btn_get", "بگیر", () => get_heart_in_inbox(slot, spawner));
        btn_get.Label.Offset = (-24, -5);
        btn_get.Add(new Image("heart", "heart_life") { Offset = (28, -4), Size = (44, 44) });
        btn_get.Add(spawner);
        return RowParts.RowPanel($"heart_{slot}", mine: false, 104, touched: null,
            RowParts.AtRight(54, new Image("picture", picture) { Size = (86, 86), KeepAspect = true }),
            RowParts.TextRows(110,
                [UntrustedText.Line("name_user_helped", giver, RowParts.NameStyle(mine: false), 280)],
                new Label(how, RowParts.SecondLineStyle(mine: false))),
            btn_get);
    }

    private void get_heart_in_inbox(int slot, tolid_delkhah_heart spawner)
    {
        if (!HeartSlots.TryUse(slot))
        {
            Toast.ShowShort("anim_text_error_msg_in_inbox", "قلبهایت پر است. این یکی همینجا برایت میماند.");
            return;
        }
        spawner.tolidHeart();
        Read_Inbox();
    }

    private void GoToGroups()
    {
        Window.Close();
        page.Views.Press(MainTab.Friends);
    }
}
