using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>The chat of the player's group. The messages fill the parent element, and the text field for new messages is below it.</summary>
public sealed class chatList : Element
{
    /// <summary>The height of the row with the text field. The groups tab leaves this space free below the messages.</summary>
    private const float InputRowHeight = 84;

    /// <summary>The maximum number of new rows that are created in one frame. Creating a row is slow, because its text has to be measured.</summary>
    private const int MaxNewRowsPerFrame = 25;

    /// <summary>The text field is narrow while it is empty, to leave space for the button that requests hearts.</summary>
    private const float NarrowInputWidth = 310, WideInputWidth = 534;

    private const string AskForHeartsText = "قلب بخواه";

    private readonly LoadableListView list = new("chatList", "هنوز کسی چیزی ننوشته است.\nتو اول سلام کن!", "chat");
    private readonly Dictionary<ChatEntry, ListRow> rowsByEntry = [];
    private readonly GroupChat chat;
    private readonly ChatFeed feed;
    private readonly heartList heartRequests;
    private readonly ChatRowFactory rowFactory;
    private readonly TextField chat_Input;
    private readonly Button btn_Ask_lives;
    private int? displayedFeedRevision;
    private bool shouldScrollToEnd;
    private double wideInputEndTime;

    /// <param name="reserveBottomSpace">Leaves a space of this height free below the messages.</param>
    public chatList(GroupChat chat, ChatFeed feed, heartList heartRequests, ChatRowFactory rowFactory, Action<float> reserveBottomSpace) : base("Scrol_chat")
    {
        this.chat = chat;
        this.feed = feed;
        this.heartRequests = heartRequests;
        this.rowFactory = rowFactory;
        Anchor = Anchor.Stretch;
        // This component must be the first one. Otherwise, the chat would scroll to its end before the list gets its final height.
        Add(new VisibilityEvents { Opened = () => reserveBottomSpace(InputRowHeight), Closed = () => reserveBottomSpace(0) });
        chat_Input = new TextField("chat_Input", Skin.Field, "پیامت را بنویس…")
        {
            Size = (NarrowInputWidth, 68), KeepsFocusAfterReturn = true, OnSubmitted = { _ => SendMessage() },
        };
        btn_Ask_lives = new Button("btn_Ask_lives", Skin.OrangeButton with { TextStyle = Skin.OrangeButton.TextStyle with { FontSize = 26 } }, AskForHeartsText)
        {
            Size = (216, 72), OnClicked = { RequestHearts },
            Children = [new Image("heart", "heart_life") { Anchor = Anchor.Right, Offset = (-24, -4), Size = (44, 44) }],
        };
        btn_Ask_lives.Label.Offset = (-22, -5);
        btn_Ask_lives.Add(new ValueWatcher<long?>(
            () => heartRequests.SecondsUntilNextRequest, secondsLeft => btn_Ask_lives.Label.ShowTime(secondsLeft, AskForHeartsText)));
        Add(new ValueWatcher<bool>(() => chat_Input.Text.Length > 0 || World.Current.Clock.RealTime < wideInputEndTime, ResizeInput));
        var sendButton = UiFactory.CreateIconButton("btn_send", Skin.RoundBlueButton, "send", 72, OnSendButtonPressed, iconSize: 45);
        Add(list);
        Add(new Row("line")
        {
            Anchor = Anchor.Bottom, Offset = (0, InputRowHeight - 4), IsRightToLeft = true, ChildSpacing = 8,
            Children = [chat_Input, sendButton, btn_Ask_lives],
        });
        Add(new VisibilityEvents { Opened = ScrollToEnd });
        Add(new FrameAction(UpdateEachFrame));
        Add(new ValueWatcher<(bool, bool)>(() => (JoinedGroup.IsPlayerAdmin, chat.IsLoaded), _ => displayedFeedRevision = null));
    }

    private void ScrollToEnd()
    {
        // Update the rows even if the chat hasn't changed. Otherwise, the list would only scroll when the next message arrives.
        displayedFeedRevision = null;
        shouldScrollToEnd = true;
    }

    private void ResizeInput(bool isWriting)
    {
        btn_Ask_lives.Active = !isWriting;
        chat_Input.Size = (isWriting ? WideInputWidth : NarrowInputWidth, 68);
    }

    private void SendMessage()
    {
        chat.startCreateChat(chat_Input.Text);
        chat_Input.Text = "";
        ScrollToEnd();
    }

    private void OnSendButtonPressed()
    {
        // Keep the heart button hidden for another second. Otherwise, the second click of a double click on the send button would press the heart button.
        if (chat_Input.Text.Length > 0) wideInputEndTime = World.Current.Clock.RealTime + 1;
        SendMessage();
        // The click on the send button has taken the focus from the text field. Return the focus, so that the player can write the next message.
        chat_Input.Focus();
    }

    private void RequestHearts()
    {
        heartRequests.startCreateHeart_Req();
        ScrollToEnd();
    }

    private void UpdateEachFrame()
    {
        btn_Ask_lives.IsInteractable = heartRequests.SecondsUntilNextRequest == null && !heartRequests.IsSendingRequest;
        if (displayedFeedRevision != feed.Revision) UpdateRows();
    }

    private void UpdateRows()
    {
        var entries = rowFactory.FilterVisibleEntries(feed.Entries);
        var unmeasured = entries.FindAll(entry => !rowsByEntry.ContainsKey(entry));
        foreach (var entry in unmeasured.Take(MaxNewRowsPerFrame)) rowsByEntry[entry] = rowFactory.CreateRow(entry, this);
        if (unmeasured.Count > MaxNewRowsPerFrame) return;
        displayedFeedRevision = feed.Revision;
        // Scroll to new messages only if the player was at the end of the chat. Otherwise, they are reading older messages.
        shouldScrollToEnd |= list.Rows.IsAtEnd;
        if (entries.Count > 0 || chat.IsLoaded && feed.HasLoadedHeartRequests) list.Show(entries.ConvertAll(entry => rowsByEntry[entry]));
        else if (chat.IsLoading || chat.IsLoaded) list.ShowLoading();
        else list.ShowFailure(chat.start_chatOfGroup);
        if (shouldScrollToEnd) list.Rows.ScrollToEnd();
        shouldScrollToEnd = false;
    }
}
