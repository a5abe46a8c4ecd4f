using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.Social;

/// <summary>The window with the hearts that wait, one in each row.</summary>
public sealed class inboxList
{
    public const string Name = "Scrol_inbox";

    private static readonly ChestKind[] chests = [ChestKind.Star, ChestKind.Level, WinChest.Kind];

    private readonly ServerList list = new("rows", "", "mail");
    private readonly Label greeting = new("txt", "", Type.Name with { Size = 29 }) { Offset = (0, -42), Size = (320, 44), SmallestSize = 20 };
    private readonly Label txt_tedad_heart_in_inbox = new("txt_tedad_heart_in_inbox", "", Type.Name with { Color = Color.Hex("#C81E6E") });
    private readonly Page page;
    private readonly Inbox inbox;
    private readonly Button Panel_freeLives;

    public inboxList(Page page, Inbox inbox)
    {
        this.page = page;
        this.inbox = inbox;
        Panel_freeLives = new Button("Panel_freeLives", Skin.Green, "گروهها") { Offset = (0, 150), Size = (260, 84), Click = { GoToGroups } };
        Window = Panels.Window(Name, "نامهها", (688, 1000), Stage(),
            Panels.Field(288, 36, list, Panel_freeLives));
        Window.Offset = (0, -12);
        Window.Add(new Following<bool>(() => inbox.IsLooking, _ => Read_Inbox()));
        // The plaque stands in front of the stage.
        Window.Find("stage")!.SiblingIndex = 0;
    }

    public Window Window { get; }

    private Image Stage() => new("stage", "stage_news")
    {
        Anchor = Anchor.Top, Offset = (0, 42), Size = (624, 240),
        Children =
        [
            new Image("guide", "guide") { Offset = (216, 14), Size = (214, 214), KeepAspect = true, Scale = new Vector2(-1, 1) },
            new Image("bubble", Skin.Bubble.Picture)
            {
                Offset = (-88, 0), Size = (364, 150),
                Children =
                [
                    greeting,
                    new Row
                    {
                        Offset = (0, 6), FromRight = true, Gap = 10, Children = [RowParts.Icon("heart_life", 46), txt_tedad_heart_in_inbox],
                    },
                ],
            },
        ],
    };

    private void Read_Inbox()
    {
        var slots = Enumerable.Range(1, HeartSlots.Count).Where(HeartSlots.IsFull).ToList();
        greeting.Text = slots.Count > 0 ? "برایت قلب آوردهام!" : inbox.IsLooking ? "بگذار ببینم…" : "فعلاً نامهای نداری.";
        txt_tedad_heart_in_inbox.Text = $"{slots.Count} از {HeartSlots.Count}";
        Panel_freeLives.Active = slots.Count == 0 && !inbox.IsLooking && !Player.IsInGroup;
        list.Nothing = Player.IsInGroup
            ? "در گفتوگوی گروه از دوستانت قلب بخواه\nتا اینجا برایت بیاورم!"
            : "عضو یک گروه شو تا دوستانت برایت قلب رایگان بفرستند!";
        if (slots.Count == 0 && inbox.IsLooking) list.ShowWaiting();
        else list.Show(slots.ConvertAll(slot => new ListRow(107, () => Row(slot))));
    }

    private Panel Row(int slot)
    {
        const string Won = "یک قلب جایزه گرفتی";
        var (picture, giver, how) = HeartSlots.GiverOf(slot) switch
        {
            var name when Array.Find(chests, chest => chest.Name == name) is { } chest => (chest.Open, chest.Title, Won),
            var name when name == DailyCards.Kind.Name => ("gift", DailyCards.Kind.Title, Won),
            var name => ("mail", name, "برایت یک قلب فرستاد"),
        };
        var spawner = new tolid_delkhah_heart();
        var btn_get = RowParts.EndButton("btn_get", "بگیر", () => get_heart_in_inbox(slot, spawner));
        btn_get.Label.Offset = (-24, -5);
        btn_get.Add(new Image("heart", "heart_life") { Offset = (28, -4), Size = (44, 44) });
        btn_get.Add(spawner);
        return RowParts.Ground($"heart_{slot}", mine: false, 104, touched: null,
            RowParts.AtRight(54, new Image("picture", picture) { Size = (86, 86), KeepAspect = true }),
            RowParts.Lines(110,
                [OthersText.Line("name_user_helped", giver, RowParts.NameStyle(mine: false), 280)],
                new Label(how, RowParts.SecondStyle(mine: false))),
            btn_get);
    }

    private void get_heart_in_inbox(int slot, tolid_delkhah_heart spawner)
    {
        if (!HeartSlots.TryUse(slot))
        {
            Toast.Remark("anim_text_error_msg_in_inbox", "قلبهایت پر است. این یکی همینجا برایت میماند.");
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
