/*
 * Builds the list rows for chat messages, notices and requests, and connects their buttons to the
 * actions behind them. CreateRow chooses by the type of the entry and returns a height together
 * with a delegate for the element, so the height has to be right before the element exists.
 * FilterVisible is a separate step that CreateRow doesn't repeat. Nothing changeable is stored
 * here: buttons take their state from hearts and OwnGroup when a card is built, so a later change
 * needs a new card.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>How each entry of the chat looks, and what its buttons do.</summary>
public sealed class ChatRows(heartList hearts, GroupAdmin admin, PlayerMenu players)
{
    private const int MaxMessageLength = 400;
    /// <summary>
    /// Each row is RowGap taller than its element, which keeps neighbours apart. The widths are for
    /// the text alone; the bubble adds 60 of padding.
    /// </summary>
    private const float RowGap = 4, LineHeight = 36, OwnTextWidth = 400, OtherTextWidth = 448;

    /// <summary>
    /// The division yields 1.33 because LineHeight is a float. CreateRow measures with this style
    /// and MessageBubble draws with it, so a change must reach both.
    /// </summary>
    private static readonly TextStyle textStyle = TextStyles.Body with { Size = 27, LineHeight = LineHeight / 27 }, smallStyle = TextStyles.Secondary with { Size = 23 };
    private static readonly Color pink = Color.Hex("#C81E6E"), blue = Color.Hex("#1560C8"), amber = Color.Hex("#B85408");
    private static readonly Color green = Color.Hex("#12862E"), red = Color.Hex("#C8143C");

    /// <summary>All but messages that are too old, or by somebody who was reported.</summary>
    public List<ChatEntry> FilterVisible(IEnumerable<ChatEntry> entries)
    {
        // One reading of the clock serves the whole list, so two messages of the same age are
        // treated alike.
        var now = DeviceClock.Now;
        // Requests are let through by the first condition alone. A message must come from a sender
        // who isn't hidden and must also be recent enough; one without a readable time counts as
        // recent.
        return [.. entries.Where(entry => entry is not MsgClass message || !players.IsHidden(message.Code) && message.IsShownAt(now))];
    }

    /// <summary>Measures the words, which takes its time.</summary>
    /// <param name="purse">From where the coin for a help flies off.</param>
    public ListRow CreateRow(ChatEntry entry, Element purse) =>
        entry is MsgClass message ? set_radifha_msg_in_chat(message) : set_radifha_heart_in_chat((heartClass)entry, purse);

    /// <summary>
    /// The player's own requests must be matched before the others, since the last case accepts
    /// everything and adds a help button. Each height is repeated in the method that builds the
    /// card, and the two must agree.
    /// </summary>
    private ListRow set_radifha_heart_in_chat(heartClass request, Element purse) => request switch
    {
        { IsMine: true } => new(104 + RowGap, () => show_myReqHeart_in_radifChat(request)),
        { IsEntryRequest: true } => new(116 + RowGap, () => EntryRequestCard(request)),
        _ => new(116 + RowGap, () => HeartRequestCard(request, purse)),
    };

    private static Element MemberNotice(MsgClass notice)
    {
        // The caller has already checked that this is a notice, so the default case stands for a
        // removed member.
        var (deed, colour) = notice.Text switch
        {
            MsgClass.JoinedNotice => ("به گروه پیوست", green),
            MsgClass.LeftNotice => ("از گروه رفت", amber),
            _ => ("از گروه اخراج شد", red),
        };
        var line = TextRow(UntrustedText.Line("txt_UserName", notice.Name, smallStyle with { Color = colour }, 300), new Label("txt", deed, smallStyle));
        // The line is measured to find the chip's width, so the chip fits long and short names.
        // The additional 44 is space at its ends.
        var chip = new Image("chip", "chip") { Size = (line.NaturalSize(Element.Auto).X + 44, 36), ScalesWithHeight = true, Children = [line] };
        return new Element("chat_notice") { Size = (Element.Auto, 36), Children = [chip] };
    }

    /// <summary>
    /// Notices leave early with a fixed height. For other messages the text is prepared and
    /// measured here, and the delegate reuses the same text and size, so that the row and its
    /// bubble can't differ.
    /// </summary>
    private ListRow set_radifha_msg_in_chat(MsgClass message)
    {
        if (message.IsNotice) return new(36 + RowGap, () => MemberNotice(message));
        // The typed text is preferred because the sent text may have had characters replaced.
        var text = UntrustedText.Sanitize(message.TypedText ?? message.Text, MaxMessageLength);
        var width = message.IsMine ? OwnTextWidth : OtherTextWidth;
        // Adds 46 for the line with name and age and 22 below the text. One line that measures 36
        // gives 104, and the row becomes 108 high.
        var height = 68 + MathF.Round(TextLayout.Of(text, TextMode.Persian, textStyle.Size, textStyle.LineHeight, width).Size.Y);
        return new(height + RowGap, () => MessageBubble(message, text, (width, height)));
    }

    private Element MessageBubble(MsgClass message, string text, Point size)
    {
        var mine = message.IsMine;
        // The side at the edge of the chat gets 36 and the other 24, mirrored for the player's own
        // messages.
        var (left, right) = mine ? (36, 24) : (24, 36);
        // Leaves 150 for the age: the name gets 250 in the player's own bubble and 298 in others.
        var name = UntrustedText.Line("txt_UserName", message.Name, smallStyle with { Color = mine ? amber : pink }, size.X - 150);
        var bubble = new Image("bubble", mine ? "chat_bubble_me" : "chat_bubble_other")
        {
            Anchor = mine ? Anchor.Left : Anchor.Right, Size = (size.X + left + right, size.Y),
            Children =
            [
                name.TopRight(right, 10),
                AgeLabel(message).TopLeft(left, 10),
                new Label("txt_Msg", text, mine ? textStyle with { Color = Palette.Brown } : textStyle)
                {
                    // The inverse of the height calculation in set_radifha_msg_in_chat, so the
                    // label is exactly as high as the measured text.
                    Size = (size.X, size.Y - 68), Wraps = true, Align = TextAlign.Right,
                }.TopRight(right, 46),
            ],
        };
        return new Element(mine ? "chat_me" : "chat_other")
        {
            Size = (Element.Auto, size.Y), Children = mine ? [bubble] : [bubble, ReportButton(message)],
        };
    }

    private static Label AgeLabel(MsgClass message)
    {
        var label = new Label("txt_MsgTime", "", RowParts.SecondLineStyle(message.IsMine));
        // Without a valid time there is nothing to count, so the label stays empty and gets no
        // watcher.
        if (message.TimeInSeconds is not { } written) return label;
        // Clocks of sender and reader can differ, so the age may come out negative. It is raised
        // to 0, or to 1 if the message has a typed text.
        var least = message.TypedText == null ? 0 : 1;
        label.Add(new ValueWatcher<long>(static () => DeviceClock.Now, now => label.Text = AgeText.Format(Math.Max(least, now - written)) ?? ""));
        return label;
    }

    /// <summary>It takes touches a little beyond its picture.</summary>
    private Button ReportButton(MsgClass message) => RowParts.AtLeft(44, new Button("btn_report", Skin.RoundGreyButton)
    {
        Sprite = null, Size = (72, 72),
        Children =
        [
            new Image("plate", Skin.RoundGreyButton.SpriteName) { Size = (56, 58) },
            new Image("icon", "report") { Size = (34, 34), Offset = (0, -2) },
        ],
        Clicked = { () => btn_report_shod(message) },
    });

    /// <summary>
    /// The menu receives the unsanitized Text. KickAction is called at each click, so its result
    /// isn't kept in the row.
    /// </summary>
    private void btn_report_shod(MsgClass message) =>
        players.OpenForMessage(new(message.Code, message.Name, message.Text), admin.KickAction(message.Code, message.Name));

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
                    new Label(request.HelpCount > 0 ? "قلبهایت را از نامهها بگیر" : "درخواست قلب تو", smallStyle with { Color = Palette.Brown }).TopRight(102, 10),
                    HelpProgress(request, 266, Palette.Brown).TopRight(100, 48),
                ],
            },
        ],
    };

    private Image HeartRequestCard(heartClass request, Element purse)
    {
        var help = RowParts.LeftEndButton("btn_Help", "کمک", () => btn_Help_click(request, purse));
        // Evaluated while the card is built. The button doesn't follow later changes by itself.
        help.Interactable = hearts.CanHelp(request);
        if (HelpedRequests.aya_ghablan_help_behesh_shode(request.RequestTime)) help.Text = "فرستادی";
        return RequestCard("chat_heart", "chat_card_heart", "heart_life",
            TextRow(RequesterName(request, pink, 160), new Label("قلب میخواهد", textStyle with { Size = 25 })).TopRight(102, 12),
            HelpProgress(request, 236, textStyle.Color).TopRight(100, 54),
            help);
    }

    private void btn_Help_click(heartClass request, Element purse) => hearts.startHelp_Req_new(request, paid: () =>
    {
        // The payment may be confirmed after the chat was closed, so the purse is checked first.
        // Without it no coin flies, and nothing else depends on this check.
        if (purse.Exists() && purse.ActiveInHierarchy) FlyingCurrency.Launch(new get_one_coin(), purse);
    });

    private Image EntryRequestCard(heartClass request)
    {
        // Both answers share this look and differ in name, colour, text, position and action. At
        // 116 wide and 120 apart, they have a gap of 4.
        Button Answer(string name, PanelStyle look, string text, float left, Action<heartClass> answer) =>
            RowParts.AtLeft(left, new Button(name, look with { TextStyle = look.TextStyle with { Size = 27 } }, text)
            {
                // Members who aren't admins see the buttons but can't use them. The same holds for
                // an admin while this request is in progress.
                Size = (116, 72), Interactable = OwnGroup.IsAdmin && !hearts.IsInProgress(request), Clicked = { () => answer(request) },
            });

        return RequestCard("chat_join", "chat_card_join", "profile",
            RequesterName(request, blue, 230).TopRight(102, 14),
            new Label("میخواهد عضو شود", textStyle with { Size = 25 }).TopRight(102, 54),
            Answer("btn_allow_join", Skin.GreenButton, "قبول", 194, btn_yes_allow_join_click),
            Answer("btn_reject_join", Skin.RedButton, "رد", 74, btn_no_reject_join_click));
    }

    private void btn_yes_allow_join_click(heartClass request) => admin.startUserJoinGroup_new_private(request);

    private void btn_no_reject_join_click(heartClass request) => admin.startReject_req_ozviat_byAdmin_GRP_private(request);

    /// <summary>
    /// The icon is placed on the right and the callers add the rest, so their offsets from the
    /// right, 100 and more, have to clear it.
    /// </summary>
    private static Image RequestCard(string name, string ground, string icon, params Element[] parts) => new(name, ground)
    {
        Size = (Element.Auto, 116), Children = [RowParts.AtRight(52, new Image("icon", icon) { Size = (76, 76) }), .. parts],
    };

    private static Label RequesterName(heartClass request, Color colour, float width) =>
        UntrustedText.Line("txt_UserName", request.Name, textStyle with { Size = 25, Color = colour }, width);

    private static Row HelpProgress(heartClass request, float width, Color colour)
    {
        // Keeps the bar and the counter within 0 and HelpsNeeded, even if the request carries a
        // negative or larger number.
        var helps = Math.Clamp(request.HelpCount, 0, heartClass.HelpsNeeded);
        var bar = new ProgressBar("Progress_Bar", Skin.PinkBar) { Size = (width, 36), Value = helps / (float)heartClass.HelpsNeeded };
        // Draws one notch fewer than there are steps, because the ends of the bar need none.
        for (var step = 1; step < heartClass.HelpsNeeded; step++)
        {
            // Turns a step into a distance from the centre, as a fraction of the width. If
            // HelpsNeeded is 5, step 1 gives 0.2 - 0.5 = -0.3, which is -66.6 in a bar 236 wide.
            // The 14 taken off the width moves the notches slightly inwards.
            var fromMiddle = step / (float)heartClass.HelpsNeeded - 0.5f;
            bar.Add(new Image("notch", "progress_notch") { Size = (8, 26), Offset = ((width - 14) * fromMiddle, 0) });
        }
        return TextRow(bar, new Label("txt_help_Req_counter", $"{helps}/{heartClass.HelpsNeeded}", smallStyle with { Size = 25, Color = colour }));
    }

    /// <summary>
    /// The first part is placed furthest right, so the order of the arguments is the order of
    /// reading.
    /// </summary>
    private static Row TextRow(params Element[] parts) => new() { FromRight = true, Gap = 8, Children = parts };
}
