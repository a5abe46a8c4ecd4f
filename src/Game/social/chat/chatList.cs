using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>The chat of a group with the line to write in, which hangs under the field that it fills.</summary>
public sealed class chatList : Element
{
    /// <summary>What the line needs under the field.</summary>
    public const float Foot = 84;

    /// <summary>So many new rows are measured in one frame.</summary>
    private const int Batch = 25;

    /// <summary>The line takes the room of the button for hearts while something stands in it.</summary>
    private const float ShortLine = 310, LongLine = 534;

    private const string AskWords = "قلب بخواه";

    private readonly ServerList list = new("chatList", "هنوز کسی چیزی ننوشته است.\nتو اول سلام کن!", "chat");
    private readonly Dictionary<ChatEntry, ListRow> measured = [];
    private readonly GroupChat chat;
    private readonly ChatFeed feed;
    private readonly heartList hearts;
    private readonly ChatRows rows;
    private readonly TextField chat_Input;
    private readonly Button btn_Ask_lives;
    private int? drawn;
    private bool goesToEnd;
    private double longUntil;

    public chatList(GroupChat chat, ChatFeed feed, heartList hearts, ChatRows rows) : base("Scrol_chat")
    {
        this.chat = chat;
        this.feed = feed;
        this.hearts = hearts;
        this.rows = rows;
        Anchor = Anchor.Stretch;
        chat_Input = new TextField("chat_Input", Skin.Field, "پیامت را بنویس…")
        {
            Size = (ShortLine, 68), KeepsFocus = true, Entered = { _ => Send() },
        };
        btn_Ask_lives = new Button("btn_Ask_lives", Skin.Orange with { Text = Skin.Orange.Text with { Size = 26 } }, AskWords)
        {
            Size = (216, 72), Click = { Ask },
            Children = [new Image("heart", "heart_life") { Anchor = Anchor.Right, Offset = (-24, -4), Size = (44, 44) }],
        };
        btn_Ask_lives.Label.Offset = (-22, -5);
        btn_Ask_lives.Add(new Following<long?>(() => hearts.SecondsToWait, wait => btn_Ask_lives.Label.WriteTime(wait, AskWords)));
        Add(new Following<bool>(() => chat_Input.Text.Length > 0 || World.Current.Clock.RealTime < longUntil, MakeRoom));
        var send = Parts.Round("btn_send", Skin.RoundBlue, "send", 72, SendByButton, sign: 45);
        Add(list);
        Add(new Row("line")
        {
            Anchor = Anchor.Bottom, Offset = (0, Foot - 4), FromRight = true, Gap = 8, Children = [chat_Input, send, btn_Ask_lives],
        });
        Add(new Watch { Opened = Open });
        Add(new EachFrame(Follow));
        Add(new Following<(bool, bool)>(() => (OwnGroup.IsAdmin, chat.IsRead), _ => drawn = null));
    }

    private void Open()
    {
        drawn = null;
        goesToEnd = true;
    }

    private void MakeRoom(bool isWriting)
    {
        btn_Ask_lives.Active = !isWriting;
        chat_Input.Size = (isWriting ? LongLine : ShortLine, 68);
    }

    private void Send()
    {
        chat.startCreateChat(chat_Input.Text);
        chat_Input.Text = "";
        goesToEnd = true;
    }

    /// <summary>The button for hearts comes back under the pointer, and must not get the second half of a double click.</summary>
    private void SendByButton()
    {
        if (chat_Input.Text.Length > 0) longUntil = World.Current.Clock.RealTime + 1;
        Send();
        // The press has taken the cursor out of the field, but the next line may follow.
        chat_Input.Focus();
    }

    private void Ask()
    {
        hearts.startCreateHeart_Req();
        goesToEnd = true;
    }

    private void Follow()
    {
        btn_Ask_lives.Interactable = hearts.SecondsToWait == null && !hearts.IsAsking;
        if (drawn != feed.Revision) Draw();
    }

    private void Draw()
    {
        var entries = rows.Shown(feed.Entries);
        var unmeasured = entries.FindAll(entry => !measured.ContainsKey(entry));
        foreach (var entry in unmeasured.Take(Batch)) measured[entry] = rows.Of(entry, this);
        if (unmeasured.Count > Batch) return;
        drawn = feed.Revision;
        // Who reads what was written earlier is left there.
        goesToEnd |= list.Rows.IsAtEnd;
        if (entries.Count > 0 || chat.IsRead && feed.KnowsRequests) list.Show(entries.ConvertAll(entry => measured[entry]));
        else if (chat.IsLoading || chat.IsRead) list.ShowWaiting();
        else list.ShowFailed(chat.start_chatOfGroup);
        if (goesToEnd) list.Rows.ScrollToEnd();
        goesToEnd = false;
    }
}
