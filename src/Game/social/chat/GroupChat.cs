using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Reads and writes the chat of the player's group.</summary>
public sealed class GroupChat(group_mgr server, OwnGroup group, ChatFeed feed, heartList heartRequests) : Component
{
    private const float SavedChatDelaySeconds = 0.5f, RequestDelaySeconds = 1.5f, RowsDelaySeconds = 0.2f;

    /// <summary>A refresh looks back a day: what was slow on its way, or written by a clock that is behind, is older than the mark.</summary>
    private const int RefetchOverlapSeconds = 24 * 3600;

    private readonly HashSet<MsgClass> shownMessages = [];

    /// <summary>The times of what the player has written on this visit: each has its own. The server may send it back with other letters.</summary>
    private readonly HashSet<string> ownMessageTimes = [];

    private long time_payam_akhar;

    /// <summary>The device may have forgotten what is older, so it is no news when the server sends it again.</summary>
    private long oldestSavedMessageTime;

    private bool hasSavedMessagesThisVisit;
    private Coroutine? fetchCoroutine;

    /// <summary>The first answer is still to come.</summary>
    public bool IsLoading { get; private set; }

    /// <summary>The last question has been answered.</summary>
    public bool IsLoaded => server.IsListLoaded(Endpoints.chatGroupURL2);

    /// <summary>Shows what was saved, then what is newer, then who asks for hearts. Once on each visit, unless it fails.</summary>
    public void start_chatOfGroup()
    {
        if (IsLoaded) return;
        clear_chat();
        IsLoading = true;
        fetchCoroutine = RunCoroutine(Fetch());
    }

    /// <summary>Looks for what has come since, or for all of it where the first question has failed.</summary>
    /// <returns>To be waited for: the next question would take its place, and a slow server would never be heard.</returns>
    public Coroutine? Refresh() => IsLoading ? null : server.SendRequest(CreateRequestForMessagesSince(Math.Max(oldestSavedMessageTime, Math.Min(time_payam_akhar, DeviceClock.Now) - RefetchOverlapSeconds)) with
    {
        IsOncePerScene = !IsLoaded,
        HidesFailure = true,
        RecordsReceived = records =>
        {
            if (SaveAndShowMessages(records).Exists(static message => message.IsNotice)) RefreshMembership();
            heartRequests.start_heartOfGroup();
        },
    });

    /// <summary>Shows the message at once, whatever becomes of it.</summary>
    public void startCreateChat(string typedText)
    {
        if (string.IsNullOrWhiteSpace(typedText)) return;
        var filteredText = BadWordFilter.FilterWords(typedText);
        var message = PostMessage(Player.Code, Player.Name, MsgClass.ToSendableText(filteredText));
        ownMessageTimes.Add(message.Time);
        feed.Add(message with { TextAsTyped = filteredText });
    }

    public void startCreateChat_joinGRP() => PostMessage(Player.Code, Player.Name, MsgClass.JoinedNoticeMarker);

    public void startCreateChat_joinGRP_private(heartClass entryRequest) => PostMessage(entryRequest.Code, entryRequest.Name, MsgClass.JoinedNoticeMarker);

    public void startCreateChat_leftGRP() => PostMessage(Player.Code, Player.Name, MsgClass.LeftNoticeMarker);

    protected override void OnCreated() => group.Changed.Add(clear_chat);

    private void clear_chat()
    {
        StopCoroutine(fetchCoroutine);
        server.CancelRequest(this);
        shownMessages.Clear();
        ownMessageTimes.Clear();
        feed.Clear();
        time_payam_akhar = oldestSavedMessageTime = 0;
        hasSavedMessagesThisVisit = IsLoading = false;
    }

    /// <summary>Somebody has come or gone, and may have left the player the lead.</summary>
    private void RefreshMembership()
    {
        group.RefreshMembers();
        if (!OwnGroup.IsAdmin) server.FetchPlayerGroup();
    }

    private MsgClass PostMessage(string playerCode, string playerName, string payam)
    {
        // The same words twice in one second would be taken for a message that was sent again.
        var time = DeviceClock.Now;
        while (ownMessageTimes.Contains($"{time}")) time++;
        var message = new MsgClass(playerCode, playerName, payam, $"{time}");
        server.SendRequest(new(Endpoints.addChat_row, ("code_user", playerCode), ("name_user", playerName), ("payam", payam), ("time_payam", message.Time)));
        return message;
    }

    private ServerRequest CreateRequestForMessagesSince(long time) => new(Endpoints.chatGroupURL2, ("time_payam_akhar", time)) { ReplacementKey = this };

    private IEnumerator Fetch()
    {
        yield return Wait.Seconds(SavedChatDelaySeconds);
        var savedMessages = ParseMessages(SavedChat.Records).ToList();
        AddNewMessagesToFeed(savedMessages);
        if (SavedChat.AreAllSlotsFull) oldestSavedMessageTime = savedMessages.Find(static message => message.SentTimeSeconds <= DeviceClock.Now)?.SentTimeSeconds ?? 0;
        yield return Wait.Seconds(RequestDelaySeconds - SavedChatDelaySeconds);
        ServerRecord[] receivedRecords = [];
        yield return server.SendRequest(CreateRequestForMessagesSince(time_payam_akhar) with { IsOncePerScene = true, RecordsReceived = records => receivedRecords = records });
        yield return Wait.Seconds(RowsDelaySeconds);
        SaveAndShowMessages(receivedRecords);
        IsLoading = false;
        feed.MarkChanged();
        heartRequests.start_heartOfGroup();
    }

    /// <summary>The server sends the newest first.</summary>
    private static IEnumerable<MsgClass> ParseMessages(ServerRecord[] records) => records.ParseValidRecords(MsgClass.Parse).AsEnumerable().Reverse();

    /// <summary>Saves and shows what is new of an answer.</summary>
    private List<MsgClass> SaveAndShowMessages(ServerRecord[] records)
    {
        var messages = ParseMessages(records).ToList();
        if (messages.TrueForAll(shownMessages.Contains)) return [];
        var savedTexts = SavedChat.Records.Select(static record => record.RecordText).ToHashSet();
        var newRecordsText = string.Concat(records.Where(record => !savedTexts.Contains(record.RecordText)).Select(static record => record.RecordText + '~'));
        if (newRecordsText.Length > 0)
        {
            SavedChat.save_chat(newRecordsText, mergesWithLast: hasSavedMessagesThisVisit);
            hasSavedMessagesThisVisit = true;
        }
        return AddNewMessagesToFeed(messages);
    }

    private List<MsgClass> AddNewMessagesToFeed(IEnumerable<MsgClass> messages)
    {
        var newMessages = new List<MsgClass>();
        foreach (var message in messages)
        {
            // A writer whose clock is ahead must not hide what others write until then.
            if (message.SentTimeSeconds is { } time && time <= DeviceClock.Now) time_payam_akhar = Math.Max(time_payam_akhar, time);
            if (!shownMessages.Add(message) || message is { IsFromPlayer: true, IsNotice: false } && ownMessageTimes.Contains(message.Time)) continue;
            newMessages.Add(message);
        }
        var removalNotices = newMessages.FindAll(static message => message is { IsFromPlayer: true, Text: MsgClass.RemovedNoticeMarker });
        foreach (var message in newMessages.Except(removalNotices))
        {
            if (IsLoading) feed.AddOlderMessage(message);
            else feed.Add(message);
        }
        // One from before the membership, or by a clock that is ahead, may be of an earlier time in this group.
        if (removalNotices.Exists(static notice => notice.SentTimeSeconds > OwnGroup.JoinTime && notice.SentTimeSeconds <= DeviceClock.Now)) group.HandleRemovalByServer();
        else if (removalNotices.Count > 0) group.VerifyMembership();
        return newMessages;
    }
}
