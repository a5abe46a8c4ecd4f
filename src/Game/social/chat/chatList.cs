using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>The chat of a group with the line to write in, which hangs under the field that it fills.</summary>
public sealed class chatList : Element
{
    /// <summary>What the line needs under the field.</summary>
    public const float InputLineHeight = 84;

    /// <summary>So many new rows are measured in one frame.</summary>
    private const int MaxNewRowsPerFrame = 25;

    /// <summary>The line takes the room of the button for hearts while something stands in it.</summary>
    private const float NarrowInputWidth = 310, WideInputWidth = 534;

    private const string AskForHeartsText = "قلب بخواه";

    private readonly ServerList list = new("chatList", "هنوز کسی چیزی ننوشته است.\nتو اول سلام کن!", "chat");
    private readonly Dictionary<ChatEntry, ListRow> measuredRows = [];
    private readonly GroupChat chat;
    private readonly ChatFeed feed;
    private readonly heartList hearts;
    private readonly ChatRows rows;
    private readonly TextField chat_Input;
    private readonly Button btn_Ask_lives;
    private int? drawnRevision;
    private bool scrollsToEnd;
    private double wideInputUntil;

    public chatList(GroupChat chat, ChatFeed feed, heartList hearts, ChatRows rows) : base("Scrol_chat")
    {
        this.chat = chat;
        this.feed = feed;
        this.hearts = hearts;
        this.rows = rows;
        Anchor = Anchor.Stretch;
        chat_Input = new TextField("chat_Input", Skin.Field, "پیامت را بنویس…")
        {
            Size = (NarrowInputWidth, 68), KeepsFocus = true, Submitted = { _ => SendMessage() },
        };
        btn_Ask_lives = new Button("btn_Ask_lives", Skin.OrangeButton with { TextStyle = Skin.OrangeButton.TextStyle with { Size = 26 } }, AskForHeartsText)
        {
            Size = (216, 72), Clicked = { AskForHearts },
            Children = [new Image("heart", "heart_life") { Anchor = Anchor.Right, Offset = (-24, -4), Size = (44, 44) }],
        };
        btn_Ask_lives.Label.Offset = (-22, -5);
        btn_Ask_lives.Add(new ValueWatcher<long?>(() => hearts.SecondsUntilNextRequest, wait => btn_Ask_lives.Label.WriteTime(wait, AskForHeartsText)));
        Add(new ValueWatcher<bool>(() => chat_Input.Text.Length > 0 || World.Current.Clock.RealTime < wideInputUntil, ResizeInput));
        var send = UiParts.IconButton("btn_send", Skin.RoundBlueButton, "send", 72, SendByButton, sign: 45);
        Add(list);
        Add(new Row("line")
        {
            Anchor = Anchor.Bottom, Offset = (0, InputLineHeight - 4), FromRight = true, Gap = 8, Children = [chat_Input, send, btn_Ask_lives],
        });
        Add(new VisibilityEvents { Opened = OnOpened });
        Add(new EachFrame(OnFrame));
        Add(new ValueWatcher<(bool, bool)>(() => (OwnGroup.IsAdmin, chat.IsLoaded), _ => drawnRevision = null));
    }

    private void OnOpened()
    {
        drawnRevision = null;
        scrollsToEnd = true;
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
        scrollsToEnd = true;
    }

    /// <summary>The button for hearts comes back under the pointer, and must not get the second half of a double click.</summary>
    private void SendByButton()
    {
        if (chat_Input.Text.Length > 0) wideInputUntil = World.Current.Clock.RealTime + 1;
        SendMessage();
        // The press has taken the cursor out of the field, but the next line may follow.
        chat_Input.Focus();
    }

    private void AskForHearts()
    {
        hearts.startCreateHeart_Req();
        scrollsToEnd = true;
    }

    private void OnFrame()
    {
        btn_Ask_lives.Interactable = hearts.SecondsUntilNextRequest == null && !hearts.IsSendingRequest;
        if (drawnRevision != feed.Revision) UpdateRows();
    }

    private void UpdateRows()
    {
        var entries = rows.FilterVisible(feed.Entries);
        var unmeasured = entries.FindAll(entry => !measuredRows.ContainsKey(entry));
        foreach (var entry in unmeasured.Take(MaxNewRowsPerFrame)) measuredRows[entry] = rows.CreateRow(entry, this);
        if (unmeasured.Count > MaxNewRowsPerFrame) return;
        drawnRevision = feed.Revision;
        // Who reads what was written earlier is left there.
        scrollsToEnd |= list.Rows.IsAtEnd;
        if (entries.Count > 0 || chat.IsLoaded && feed.HasLoadedRequests) list.Show(entries.ConvertAll(entry => measuredRows[entry]));
        else if (chat.IsLoading || chat.IsLoaded) list.ShowWaiting();
        else list.ShowFailed(chat.start_chatOfGroup);
        if (scrollsToEnd) list.Rows.ScrollToEnd();
        scrollsToEnd = false;
    }
}
