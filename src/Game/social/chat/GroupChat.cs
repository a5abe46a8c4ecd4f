using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Loads the chat of the player's group, and sends new messages to the server.</summary>
public sealed class GroupChat(group_mgr server, JoinedGroup group, ChatFeed feed, heartList heartRequests) : Component
{
    private const float ShowSavedChatDelaySeconds = 0.5f, RequestDelaySeconds = 1.5f, ShowRowsDelaySeconds = 0.2f;

    /// <summary>Each refresh also fetches the 24 hours before the latest message again, because messages can arrive late or with a wrong time.</summary>
    private const int RefetchedHistorySeconds = 24 * 3600;

    private readonly HashSet<MsgClass> shownMessages = [];

    /// <summary>The send times of the player's own messages. The game recognises the server's copies by these times, because their text may differ.</summary>
    private readonly HashSet<string> ownMessageSendTimes = [];

    private long time_payam_akhar;

    /// <summary>
    /// Messages from before this time aren't fetched again. The device may have deleted them to save space, so they would look like new messages. 0 means no
    /// limit.
    /// </summary>
    private long oldestSavedMessageTime;

    private bool shouldMergeWithLastSavedResponse;
    private Coroutine? fetchCoroutine;

    /// <summary>True while the chat is being loaded for the first time.</summary>
    public bool IsLoading { get; private set; }

    /// <summary>True if the current group's messages have been loaded successfully since the page was opened.</summary>
    public bool IsLoaded => server.IsListLoaded(Endpoints.chatGroupURL2);

    /// <summary>Shows the stored messages, then fetches newer messages and the requests for hearts. Does nothing if the chat is already loaded.</summary>
    public void start_chatOfGroup()
    {
        if (IsLoaded) return;
        clear_chat();
        IsLoading = true;
        fetchCoroutine = RunCoroutine(Fetch());
    }

    public Coroutine? Refresh() =>
        IsLoading ? null : server.SendRequest(
            // The device may have already deleted messages older than oldestSavedMessageTime. Don't fetch them again, because they would appear as new.
            CreateRequestForMessagesSince(Math.Max(oldestSavedMessageTime, Math.Min(time_payam_akhar, DeviceClock.Now) - RefetchedHistorySeconds)) with
            {
                IsSentOncePerScene = !IsLoaded,
                HidesErrorMessage = true,
                RecordsReceived = records =>
                {
                    if (SaveAndShowMessages(records).Exists(static message => message.IsNotice)) RefreshMembership();
                    // On a slow connection, the previous request may still be running. A new one would cancel it.
                    if (!server.IsRequestRunning(heartRequests)) heartRequests.start_heartOfGroup();
                },
            });

    /// <summary>Sends a message and shows it in the chat. The message stays visible even if sending fails.</summary>
    public void startCreateChat(string typedText)
    {
        if (string.IsNullOrWhiteSpace(typedText)) return;
        var filteredText = BadWordFilter.FilterWords(typedText);
        var message = PostMessage(Player.Id, Player.Name, MsgClass.ToSendableText(filteredText));
        ownMessageSendTimes.Add(message.Time);
        feed.Add(message with { TextAsTyped = filteredText });
    }

    public void startCreateChat_joinGRP() => PostMessage(Player.Id, Player.Name, MsgClass.JoinedNoticeMarker);

    public void startCreateChat_joinGRP_private(heartClass entryRequest) => PostMessage(entryRequest.Code, entryRequest.Name, MsgClass.JoinedNoticeMarker);

    public void startCreateChat_leftGRP() => PostMessage(Player.Id, Player.Name, MsgClass.LeftNoticeMarker);

    protected override void OnCreated() => group.Changed.Add(clear_chat);

    private void clear_chat()
    {
        StopCoroutine(fetchCoroutine);
        server.CancelRequest(this);
        shownMessages.Clear();
        ownMessageSendTimes.Clear();
        feed.Clear();
        time_payam_akhar = oldestSavedMessageTime = 0;
        shouldMergeWithLastSavedResponse = IsLoading = false;
    }

    /// <summary>
    /// Fetches the members again after somebody has joined or left the group. Also fetches the player's role, because the player may have become the admin.
    /// </summary>
    private void RefreshMembership()
    {
        group.RefreshMembers();
        if (!JoinedGroup.IsPlayerAdmin) server.FetchPlayerGroup();
    }

    private MsgClass PostMessage(string playerCode, string playerName, string messageText)
    {
        // Give each message a different time. Otherwise, the same text sent twice within a second would look like a single message.
        var time = DeviceClock.Now;
        while (ownMessageSendTimes.Contains($"{time}")) time++;
        var message = new MsgClass(playerCode, playerName, messageText, $"{time}");
        server.SendRequest(new(Endpoints.addChat_row, ("code_user", playerCode), ("name_user", playerName), ("payam", messageText),
            ("time_payam", message.Time)));
        return message;
    }

    private ServerRequest CreateRequestForMessagesSince(long time) => new(Endpoints.chatGroupURL2, ("time_payam_akhar", time)) { CancellationKey = this };

    private IEnumerator Fetch()
    {
        yield return Wait.Seconds(ShowSavedChatDelaySeconds);
        var savedMessages = ParseMessages(SavedChatResponses.MessageRecords).ToList();
        AddNewMessagesToFeed(savedMessages);
        if (SavedChatResponses.IsFull)
            oldestSavedMessageTime = savedMessages.Find(static message => message.SentTimeSeconds <= DeviceClock.Now)?.SentTimeSeconds ?? 0;
        yield return Wait.Seconds(RequestDelaySeconds - ShowSavedChatDelaySeconds);
        ServerResponseRecord[] receivedRecords = [];
        yield return server.SendRequest(
            CreateRequestForMessagesSince(time_payam_akhar) with { IsSentOncePerScene = true, RecordsReceived = records => receivedRecords = records });
        yield return Wait.Seconds(ShowRowsDelaySeconds);
        SaveAndShowMessages(receivedRecords);
        IsLoading = false;
        feed.MarkChanged();
        heartRequests.start_heartOfGroup();
    }

    /// <summary>Returns the messages oldest first. The server sends them newest first.</summary>
    private static IEnumerable<MsgClass> ParseMessages(ServerResponseRecord[] records) => records.ParseValidRecords(MsgClass.Parse).AsEnumerable().Reverse();

    /// <returns>Only the messages that the chat didn't show before.</returns>
    private List<MsgClass> SaveAndShowMessages(ServerResponseRecord[] records)
    {
        // The device may have deleted some of the shown messages to save space. Don't save them again, or the next visit would show them below newer ones.
        var newRecords = records.ParseValidRecords(static record => (Text: record.RecordText + '~', Message: MsgClass.Parse(record)))
            .FindAll(record => !shownMessages.Contains(record.Message));
        if (newRecords.Count == 0) return [];
        SavedChatResponses.save_chat(string.Concat(newRecords.Select(static record => record.Text)), mergesWithLast: shouldMergeWithLastSavedResponse);
        shouldMergeWithLastSavedResponse = true;
        return AddNewMessagesToFeed(newRecords.Select(static record => record.Message).Reverse());
    }

    private List<MsgClass> AddNewMessagesToFeed(IEnumerable<MsgClass> messages)
    {
        var newMessages = new List<MsgClass>();
        foreach (var message in messages)
        {
            // Ignore times in the future, which come from a sender whose clock is ahead. Otherwise, the next request would skip newer messages.
            if (message.SentTimeSeconds is { } time && time <= DeviceClock.Now) time_payam_akhar = Math.Max(time_payam_akhar, time);
            if (!shownMessages.Add(message) || message is { IsFromPlayer: true, IsNotice: false } && ownMessageSendTimes.Contains(message.Time)) continue;
            newMessages.Add(message);
        }
        var removalNotices = newMessages.FindAll(static message => message is { IsFromPlayer: true, Text: MsgClass.RemovedNoticeMarker });
        foreach (var message in newMessages.Except(removalNotices))
        {
            if (IsLoading) feed.AddInitialMessage(message);
            else feed.Add(message);
        }
        // If a removal notice was sent after the player joined the group, assume that the notice is about this membership. Otherwise, the notice may be old, so
        // ask the server whether the player is still a member.
        if (removalNotices.Exists(static notice => notice.SentTimeSeconds > JoinedGroup.JoinTime && notice.SentTimeSeconds <= DeviceClock.Now))
            group.ApplyRemovalByAdmin();
        else if (removalNotices.Count > 0) group.VerifyMembership();
        return newMessages;
    }
}
