/*
 * Turns the entries of the group's chat into rows for a list. FilterVisibleEntries picks the
 * entries to show, and CreateRow, which doesn't filter, maps each one to a ListRow made of a
 * height and a delegate that builds the element. Heights must therefore be known before anything
 * is built: notices and requests use constants, and messages are measured. Cards read the state of
 * their buttons while they are being built, and clicks are passed on to the objects given to the
 * constructor.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>Creates the rows of a group's chat and handles clicks on their buttons.</summary>
public sealed class ChatRowFactory(heartList heartRequests, GroupAdminActions admin, PlayerMenu playerMenu)
{
    private const int MaxMessageLength = 400;
    /// <summary>
    /// RowGap is added to the height of each row but not to the element in it, so it becomes the
    /// space between rows. The text widths exclude the bubble's padding of 36 + 24, so message
    /// bubbles are 460 or 508 wide.
    /// </summary>
    private const float RowGap = 4, LineHeight = 36, OwnTextWidth = 400, OtherPlayersTextWidth = 448;

    /// <summary>
    /// LineHeight is a float, so the ratio is 36 / 27 = 1.33 and not the integer 1. Measuring and
    /// drawing must both use this style, or the text won't fit its bubble.
    /// </summary>
    private static readonly TextStyle messageTextStyle = TextStyles.BodyText with { FontSize = 27, LineHeightRatio = LineHeight / 27 },
        smallTextStyle = TextStyles.SecondaryText with { FontSize = 23 };
    private static readonly Color pink = Color.FromHex("#C81E6E"), blue = Color.FromHex("#1560C8"), amber = Color.FromHex("#B85408");
    private static readonly Color green = Color.FromHex("#12862E"), red = Color.FromHex("#C8143C");

    /// <summary>Leaves out messages that are too old, and messages whose sender the player has reported.</summary>
    public List<ChatEntry> FilterVisibleEntries(IEnumerable<ChatEntry> entries)
    {
        // The clock is read once, so that all messages are compared with the same moment.
        var now = DeviceClock.Now;
        // Because && binds tighter than ||, requests pass at once and only messages must meet both
        // conditions. Notices are messages too, so those of a reported player are hidden as well.
        // A notice disappears after 21 * 60 = 1260 seconds, other messages after four days.
        return [.. entries.Where(entry => entry is not MsgClass message || !playerMenu.IsPlayerReported(message.Code) && message.IsShownAt(now))];
    }

    /// <summary>Creates the row for an entry of the chat. This is slow, because the text has to be measured.</summary>
    /// <param name="coinFlightStart">The element from which a coin flies to the coin counter after the player has helped another member.</param>
    public ListRow CreateRow(ChatEntry entry, Element coinFlightStart) =>
        entry is MsgClass message ? set_radifha_msg_in_chat(message) : set_radifha_heart_in_chat((heartClass)entry, coinFlightStart);

    /// <summary>
    /// The order of the cases matters: the player's own requests are taken out first, so they don't
    /// get a card with buttons for answering them. The heights 104 and 116 must match the sizes set
    /// where the cards are built.
    /// </summary>
    private ListRow set_radifha_heart_in_chat(heartClass request, Element coinFlightStart) => request switch
    {
        { IsFromPlayer: true } => new(104 + RowGap, () => show_myReqHeart_in_radifChat(request)),
        { IsGroupJoinRequest: true } => new(116 + RowGap, () => CreateJoinRequestCard(request)),
        _ => new(116 + RowGap, () => CreateHeartRequestCard(request, coinFlightStart)),
    };

    private static Element CreateMemberNotice(MsgClass notice)
    {
        // The last case needs no check of its own: this method is called only for notices, and
        // RemovedNoticeMarker is the one marker left.
        var (actionText, color) = notice.Text switch
        {
            MsgClass.JoinedNoticeMarker => ("به گروه پیوست", green),
            MsgClass.LeftNoticeMarker => ("از گروه رفت", amber),
            _ => ("از گروه اخراج شد", red),
        };
        var textLine = CreateTextRow(
            PlayerWrittenTextFormatter.CreateSingleLineLabel("txt_UserName", notice.Name, smallTextStyle with { Color = color }, 300),
            new Label("txt", actionText, smallTextStyle));
        // The chip follows the measured width of its content, plus 44 for the ends. The text line
        // must exist before this, because it is measured here.
        var chip = new Image("chip", "chip")
        {
            Size = (textLine.MeasureContent(Element.AutoSize).X + 44, 36), ScalesBordersWithHeight = true, Children = [textLine]
        };
        return new Element("chat_notice") { Size = (Element.AutoSize, 36), Children = [chip] };
    }

    /// <summary>
    /// Measures the text at once, but leaves creating the bubble to the delegate. The text and size
    /// are captured, so the bubble shows exactly what was measured.
    /// </summary>
    private ListRow set_radifha_msg_in_chat(MsgClass message)
    {
        if (message.IsNotice) return new(36 + RowGap, () => CreateMemberNotice(message));
        // Players see their own message as they typed it, even if characters were replaced for
        // sending. Without a typed text, the text from the server is used.
        var text = PlayerWrittenTextFormatter.Sanitize(message.TextAsTyped ?? message.Text, MaxMessageLength);
        var width = message.IsFromPlayer ? OwnTextWidth : OtherPlayersTextWidth;
        // The 68 consists of the 46 above the text, where the name and age are, and 22 below it.
        // Text that measures 72 high gives a bubble of 140 and a row of 144.
        var height = 68 + MathF.Round(
            TextLayout.GetOrCreate(text, TextMode.Persian, messageTextStyle.FontSize, messageTextStyle.LineHeightRatio, width).Size.Y);
        return new(height + RowGap, () => CreateMessageBubble(message, text, (width, height)));
    }

    private Element CreateMessageBubble(MsgClass message, string text, Point size)
    {
        var isFromPlayer = message.IsFromPlayer;
        // The wider padding is on the side to which the bubble is anchored. Both variants add up
        // to 60, so the side doesn't affect the bubble's width.
        var (left, right) = isFromPlayer ? (36, 24) : (24, 36);
        // The name gets 150 less than the text width, which leaves room for the age at the other
        // end of the line.
        var name = PlayerWrittenTextFormatter.CreateSingleLineLabel(
            "txt_UserName", message.Name, smallTextStyle with { Color = isFromPlayer ? amber : pink }, size.X - 150);
        var bubble = new Image("bubble", isFromPlayer ? "chat_bubble_me" : "chat_bubble_other")
        {
            Anchor = isFromPlayer ? Anchor.Left : Anchor.Right, Size = (size.X + left + right, size.Y),
            Children =
            [
                name.WithTopRightAt(right, 10),
                CreateMessageAgeLabel(message).WithTopLeftAt(left, 10),
                new Label("txt_Msg", text, isFromPlayer ? messageTextStyle with { Color = Palette.Brown } : messageTextStyle)
                {
                    // Subtracting the same 68 that was added when measuring gives back the height
                    // of the text. Change both together with the offset of 46.
                    Size = (size.X, size.Y - 68), WrapsLines = true, HorizontalAlign = TextAlign.Right,
                }.WithTopRightAt(right, 46),
            ],
        };
        return new Element(isFromPlayer ? "chat_me" : "chat_other")
        {
            Size = (Element.AutoSize, size.Y), Children = isFromPlayer ? [bubble] : [bubble, CreateReportButton(message)],
        };
    }

    /// <summary>
    /// Returns an empty label if the message has no valid time. Otherwise the watcher renews the
    /// text when the clock's value changes, so the age stays current without a new row.
    /// </summary>
    private static Label CreateMessageAgeLabel(MsgClass message)
    {
        var label = new Label("txt_MsgTime", "", RowElementFactory.GetSecondLineStyle(message.IsFromPlayer));
        if (message.SentTimeSeconds is not { } sentTime) return label;
        // The time comes from the sender's clock, which can be ahead of this device. An age of -30
        // seconds is then raised to 0, or to 1 for a message that the player typed.
        var minAgeSeconds = message.TextAsTyped == null ? 0 : 1;
        label.Add(new ValueWatcher<long>(static () => DeviceClock.Now, now => label.Text = AgeText.Format(Math.Max(minAgeSeconds, now - sentTime)) ?? ""));
        return label;
    }

    /// <summary>Creates the button for reporting a message. It also reacts to touches slightly outside its visible image.</summary>
    private Button CreateReportButton(MsgClass message) => RowElementFactory.AlignLeft(44, new Button("btn_report", Skin.RoundGreyButton)
    {
        Sprite = null, Size = (72, 72),
        Children =
        [
            new Image("plate", Skin.RoundGreyButton.SpriteName) { Size = (56, 58) },
            new Image("icon", "report") { Size = (34, 34), Offset = (0, -2) },
        ],
        OnClicked = { () => btn_report_shod(message) },
    });

    /// <summary>
    /// Hands over the message's Text and not the sanitized text in the bubble. The kick action is
    /// requested at the click, not when the row is built.
    /// </summary>
    private void btn_report_shod(MsgClass message) =>
        playerMenu.OpenForChatMessage(new(message.Code, message.Name, message.Text), admin.GetKickAction(message.Code, message.Name));

    private static Element show_myReqHeart_in_radifChat(heartClass request) => new("chat_heart_me")
    {
        Size = (Element.AutoSize, 104),
        Children =
        [
            new Image("bubble", "chat_bubble_me")
            {
                // The width equals that of the player's message bubbles, 400 + 60, so that both
                // kinds line up.
                Anchor = Anchor.Left, Size = (460, 104),
                Children =
                [
                    RowElementFactory.AlignRight(56, new Image("heart", "heart_life") { Size = (72, 72) }),
                    new Label(request.HelpCount > 0 ? "قلبهایت را از نامهها بگیر" : "درخواست قلب تو", smallTextStyle with { Color = Palette.Brown })
                        .WithTopRightAt(102, 10),
                    CreateHelpProgressRow(request, 266, Palette.Brown).WithTopRightAt(100, 48),
                ],
            },
        ],
    };

    private Image CreateHeartRequestCard(heartClass request, Element coinFlightStart)
    {
        var helpButton = RowElementFactory.CreateLeftAlignedButton("btn_Help", "کمک", () => btn_Help_click(request, coinFlightStart));
        // This state is read once per card. If it changes later, the row has to be built again to
        // show it.
        helpButton.IsInteractable = heartRequests.CanHelpWithRequest(request);
        // Only the last ten answered requests are remembered, so this text can change back for an
        // older one.
        if (AnsweredHeartRequests.aya_ghablan_help_behesh_shode(request.RequestTime)) helpButton.Text = "فرستادی";
        return CreateRequestCard("chat_heart", "chat_card_heart", "heart_life",
            CreateTextRow(CreateRequesterNameLabel(request, pink, 160), new Label("قلب میخواهد", messageTextStyle with { FontSize = 25 }))
                .WithTopRightAt(102, 12),
            CreateHelpProgressRow(request, 236, messageTextStyle.Color).WithTopRightAt(100, 54),
            helpButton);
    }

    private void btn_Help_click(heartClass request, Element coinFlightStart) => heartRequests.startHelp_Req_new(request, onPaid: () =>
    {
        // The callback can run some time after the click, when the start element may be gone or
        // hidden. Only the animation is skipped then.
        if (coinFlightStart.Exists() && coinFlightStart.IsActiveInHierarchy) FlyingCurrency.Launch(new get_one_coin(), coinFlightStart);
    });

    private Image CreateJoinRequestCard(heartClass request)
    {
        // Creates one of the two answer buttons. Their positions, 194 and 74, are 120 apart, which
        // leaves a gap of 4 between buttons that are 116 wide.
        Button CreateAnswerButton(string name, PanelStyle panelStyle, string text, float left, Action<heartClass> onClick) =>
            RowElementFactory.AlignLeft(left, new Button(name, panelStyle with { TextStyle = panelStyle.TextStyle with { FontSize = 27 } }, text)
            {
                // Both buttons depend on the same request, so an answer in progress disables the
                // pair in a newly built card.
                Size = (116, 72), IsInteractable = JoinedGroup.IsPlayerAdmin && !heartRequests.IsRequestInProgress(request),
                OnClicked = { () => onClick(request) },
            });

        return CreateRequestCard("chat_join", "chat_card_join", "profile",
            CreateRequesterNameLabel(request, blue, 230).WithTopRightAt(102, 14),
            new Label("میخواهد عضو شود", messageTextStyle with { FontSize = 25 }).WithTopRightAt(102, 54),
            CreateAnswerButton("btn_allow_join", Skin.GreenButton, "قبول", 194, btn_yes_allow_join_click),
            CreateAnswerButton("btn_reject_join", Skin.RedButton, "رد", 74, btn_no_reject_join_click));
    }

    private void btn_yes_allow_join_click(heartClass request) => admin.startUserJoinGroup_new_private(request);

    private void btn_no_reject_join_click(heartClass request) => admin.startReject_req_ozviat_byAdmin_GRP_private(request);

    /// <summary>
    /// Common frame of the cards for other players' requests. Its height of 116 is also used for
    /// their rows, so change both together.
    /// </summary>
    private static Image CreateRequestCard(string name, string backgroundName, string iconName, params Element[] parts) => new(name, backgroundName)
    {
        Size = (Element.AutoSize, 116), Children = [RowElementFactory.AlignRight(52, new Image("icon", iconName) { Size = (76, 76) }), .. parts],
    };

    private static Label CreateRequesterNameLabel(heartClass request, Color color, float width) =>
        PlayerWrittenTextFormatter.CreateSingleLineLabel("txt_UserName", request.Name, messageTextStyle with { FontSize = 25, Color = color }, width);

    private static Row CreateHelpProgressRow(heartClass request, float width, Color color)
    {
        // The count comes from the server and is -10 for join requests, so it is limited to the
        // range of the bar. A count of 7 gives 5, a full bar and the text 5/5.
        var helpCount = Math.Clamp(request.HelpCount, 0, heartClass.MaxHelpCount);
        var bar = new ProgressBar("Progress_Bar", Skin.PinkBar) { Size = (width, 36), Progress = helpCount / (float)heartClass.MaxHelpCount };
        // Starts at 1 and stops before the maximum, so that notches mark the four inner borders
        // between five steps and not the ends of the bar.
        for (var step = 1; step < heartClass.MaxHelpCount; step++)
        {
            // The offset is measured from the middle of the bar. The four steps give -0.3, -0.1,
            // 0.1 and 0.3. With a width of 266 the first notch is at 252 * -0.3 = -75.6. Without
            // the cast, the integer division would give 0 for each step.
            var fromMiddle = step / (float)heartClass.MaxHelpCount - 0.5f;
            bar.Add(new Image("notch", "progress_notch") { Size = (8, 26), Offset = ((width - 14) * fromMiddle, 0) });
        }
        return CreateTextRow(bar,
            new Label("txt_help_Req_counter", $"{helpCount}/{heartClass.MaxHelpCount}", smallTextStyle with { FontSize = 25, Color = color }));
    }

    /// <summary>
    /// Parts are laid out from the right, so callers pass them in Persian reading order: the name
    /// first, then what it says about that person.
    /// </summary>
    private static Row CreateTextRow(params Element[] parts) => new() { IsRightToLeft = true, ChildSpacing = 8, Children = parts };
}
