using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>How each entry of the chat looks, and what its buttons do.</summary>
public sealed class ChatRows(heartList hearts, GroupAdmin admin, PlayerPanel players)
{
    private const int LongestMessage = 400;
    private const float Gap = 4, LineHeight = 36, WordsWidth = 400, OtherWordsWidth = 448;

    private static readonly TextStyle words = Type.Body with { Size = 27, LineHeight = LineHeight / 27 }, small = Type.Second with { Size = 23 };
    private static readonly Color pink = Color.Hex("#C81E6E"), blue = Color.Hex("#1560C8"), amber = Color.Hex("#B85408");
    private static readonly Color green = Color.Hex("#12862E"), red = Color.Hex("#C8143C");

    /// <summary>All but messages that are too old, or by somebody who was reported.</summary>
    public List<ChatEntry> Shown(IEnumerable<ChatEntry> entries)
    {
        var now = DeviceClock.Now;
        return [.. entries.Where(entry => entry is not MsgClass message || !players.Hides(message.Code) && message.IsShownAt(now))];
    }

    /// <summary>Measures the words, which takes its time.</summary>
    /// <param name="purse">From where the coin for a help flies off.</param>
    public ListRow Of(ChatEntry entry, Element purse) =>
        entry is MsgClass message ? set_radifha_msg_in_chat(message) : set_radifha_heart_in_chat((heartClass)entry, purse);

    private ListRow set_radifha_heart_in_chat(heartClass request, Element purse) => request switch
    {
        { IsMine: true } => new(104 + Gap, () => show_myReqHeart_in_radifChat(request)),
        { IsForEntry: true } => new(116 + Gap, () => JoinRequest(request)),
        _ => new(116 + Gap, () => OthersRequest(request, purse)),
    };

    private static Element Notice(MsgClass notice)
    {
        var (deed, colour) = notice.Text switch
        {
            MsgClass.Joined => ("به گروه پیوست", green),
            MsgClass.Left => ("از گروه رفت", amber),
            _ => ("از گروه اخراج شد", red),
        };
        var line = Sentence(OthersText.Line("txt_UserName", notice.Name, small with { Color = colour }, 300), new Label("txt", deed, small));
        var chip = new Image("chip", "chip") { Size = (line.Natural(Element.Auto).X + 44, 36), KeepsHeight = true, Children = [line] };
        return new Element("chat_notice") { Size = (Element.Auto, 36), Children = [chip] };
    }

    private ListRow set_radifha_msg_in_chat(MsgClass message)
    {
        if (message.IsNotice) return new(36 + Gap, () => Notice(message));
        var text = OthersText.Plain(message.Typed ?? message.Text, LongestMessage);
        var width = message.IsMine ? WordsWidth : OtherWordsWidth;
        var height = 68 + MathF.Round(TextLayout.Of(text, TextMode.Persian, words.Size, words.LineHeight, width).Size.Y);
        return new(height + Gap, () => Bubble(message, text, (width, height)));
    }

    private Element Bubble(MsgClass message, string text, Point size)
    {
        var mine = message.IsMine;
        var (left, right) = mine ? (36, 24) : (24, 36);
        var name = OthersText.Line("txt_UserName", message.Name, small with { Color = mine ? amber : pink }, size.X - 150);
        var bubble = new Image("bubble", mine ? "chat_bubble_me" : "chat_bubble_other")
        {
            Anchor = mine ? Anchor.Left : Anchor.Right, Size = (size.X + left + right, size.Y),
            Children =
            [
                name.TopRight(right, 10),
                AgeOf(message).TopLeft(left, 10),
                new Label("txt_Msg", text, mine ? words with { Color = Palette.Brown } : words)
                {
                    Size = (size.X, size.Y - 68), Wraps = true, Align = TextAlign.Right,
                }.TopRight(right, 46),
            ],
        };
        return new Element(mine ? "chat_me" : "chat_other")
        {
            Size = (Element.Auto, size.Y), Children = mine ? [bubble] : [bubble, ReportButton(message)],
        };
    }

    private static Label AgeOf(MsgClass message)
    {
        var label = new Label("txt_MsgTime", "", RowParts.SecondStyle(message.IsMine));
        if (message.Seconds is not { } written) return label;
        var least = message.Typed == null ? 0 : 1;
        label.Add(new Following<long>(static () => DeviceClock.Now, now => label.Text = Age.Told(Math.Max(least, now - written)) ?? ""));
        return label;
    }

    /// <summary>It takes touches a little beyond its picture.</summary>
    private Button ReportButton(MsgClass message) => RowParts.AtLeft(44, new Button("btn_report", Skin.RoundGrey)
    {
        Sprite = null, Size = (72, 72),
        Children =
        [
            new Image("plate", Skin.RoundGrey.Picture) { Size = (56, 58) },
            new Image("icon", "report") { Size = (34, 34), Offset = (0, -2) },
        ],
        Click = { () => btn_report_shod(message) },
    });

    private void btn_report_shod(MsgClass message) =>
        players.OpenForMessage(new(message.Code, message.Name, message.Text), admin.KickOf(message.Code, message.Name));

    private static Element show_myReqHeart_in_radifChat(heartClass request) => new("chat_heart_me")
    {
        Size = (Element.Auto, 104),
        Children =
        [
            new Image("bubble", "chat_bubble_me")
            {
                Anchor = Anchor.Left, Size = (460, 104),
                Children =
                [
                    RowParts.AtRight(56, new Image("heart", "heart_life") { Size = (72, 72) }),
                    new Label(request.Helps > 0 ? "قلبهایت را از نامهها بگیر" : "درخواست قلب تو", small with { Color = Palette.Brown }).TopRight(102, 10),
                    Progress(request, 266, Palette.Brown).TopRight(100, 48),
                ],
            },
        ],
    };

    private Image OthersRequest(heartClass request, Element purse)
    {
        var help = RowParts.EndButton("btn_Help", "کمک", () => btn_Help_click(request, purse));
        help.Interactable = hearts.CanHelp(request);
        if (HelpedRing.aya_ghablan_help_behesh_shode(request.Stamp)) help.Text = "فرستادی";
        return Card("chat_heart", "chat_card_heart", "heart_life",
            Sentence(Asker(request, pink, 160), new Label("قلب میخواهد", words with { Size = 25 })).TopRight(102, 12),
            Progress(request, 236, words.Color).TopRight(100, 54),
            help);
    }

    private void btn_Help_click(heartClass request, Element purse) => hearts.startHelp_Req_new(request, paid: () =>
    {
        if (purse.Exists() && purse.ActiveInHierarchy) CurrencyFlyer.Launch(new get_one_coin(), purse);
    });

    private Image JoinRequest(heartClass request)
    {
        Button Answer(string name, Look look, string text, float left, Action<heartClass> answer) =>
            RowParts.AtLeft(left, new Button(name, look with { Text = look.Text with { Size = 27 } }, text)
            {
                Size = (116, 72), Interactable = OwnGroup.IsAdmin && !hearts.IsUnderWay(request), Click = { () => answer(request) },
            });

        return Card("chat_join", "chat_card_join", "profile",
            Asker(request, blue, 230).TopRight(102, 14),
            new Label("میخواهد عضو شود", words with { Size = 25 }).TopRight(102, 54),
            Answer("btn_allow_join", Skin.Green, "قبول", 194, btn_yes_allow_join_click),
            Answer("btn_reject_join", Skin.Red, "رد", 74, btn_no_reject_join_click));
    }

    private void btn_yes_allow_join_click(heartClass request) => admin.startUserJoinGroup_new_private(request);

    private void btn_no_reject_join_click(heartClass request) => admin.startReject_req_ozviat_byAdmin_GRP_private(request);

    private static Image Card(string name, string ground, string icon, params Element[] parts) => new(name, ground)
    {
        Size = (Element.Auto, 116), Children = [RowParts.AtRight(52, new Image("icon", icon) { Size = (76, 76) }), .. parts],
    };

    private static Label Asker(heartClass request, Color colour, float width) =>
        OthersText.Line("txt_UserName", request.Name, words with { Size = 25, Color = colour }, width);

    private static Row Progress(heartClass request, float width, Color colour)
    {
        var helps = Math.Clamp(request.Helps, 0, heartClass.Enough);
        var bar = new Bar("Progress_Bar", Skin.PinkBar) { Size = (width, 36), Value = helps / (float)heartClass.Enough };
        for (var step = 1; step < heartClass.Enough; step++)
        {
            var fromMiddle = step / (float)heartClass.Enough - 0.5f;
            bar.Add(new Image("notch", "progress_notch") { Size = (8, 26), Offset = ((width - 14) * fromMiddle, 0) });
        }
        return Sentence(bar, new Label("txt_help_Req_counter", $"{helps}/{heartClass.Enough}", small with { Size = 25, Color = colour }));
    }

    private static Row Sentence(params Element[] parts) => new() { FromRight = true, Gap = 8, Children = parts };
}
