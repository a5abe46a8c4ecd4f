using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Reads and writes the chat of the player's group.</summary>
public sealed class GroupChat(group_mgr server, OwnGroup group, ChatFeed feed, heartList hearts) : Component
{
    private const float SavedChatDelaySeconds = 0.5f, RequestDelaySeconds = 1.5f, RowsDelaySeconds = 0.2f;

    /// <summary>A refresh looks back a day: what was slow on its way, or written by a clock that is behind, is older than the mark.</summary>
    private const int OverlapSeconds = 24 * 3600;

    private readonly HashSet<MsgClass> shownMessages = [];

    /// <summary>The times of what the player has written on this visit: each has its own. The server may send it back with other letters.</summary>
    private readonly HashSet<string> ownMessageTimes = [];

    private long time_payam_akhar;

    /// <summary>The device may have forgotten what is older, so it is no news when the server sends it again.</summary>
    private long oldestSavedTime;

    private bool hasSavedThisVisit;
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
    public Coroutine? Refresh() => IsLoading ? null : server.SendRequest(RequestSince(Math.Max(oldestSavedTime, Math.Min(time_payam_akhar, DeviceClock.Now) - OverlapSeconds)) with
    {
        IsOncePerScene = !IsLoaded,
        HidesFailure = true,
        RecordsReceived = records =>
        {
            if (SaveAndShow(records).Exists(static message => message.IsNotice)) OnMembersChanged();
            hearts.start_heartOfGroup();
        },
    });

    /// <summary>Shows the message at once, whatever becomes of it.</summary>
    public void startCreateChat(string typed)
    {
        if (string.IsNullOrWhiteSpace(typed)) return;
        var words = WordFilter.FilterWords(typed);
        var message = PostMessage(Player.Code, Player.Name, MsgClass.ToSendableText(words));
        ownMessageTimes.Add(message.Time);
        feed.Add(message with { TypedText = words });
    }

    public void startCreateChat_joinGRP() => PostMessage(Player.Code, Player.Name, MsgClass.JoinedNotice);

    public void startCreateChat_joinGRP_private(heartClass admitted) => PostMessage(admitted.Code, admitted.Name, MsgClass.JoinedNotice);

    public void startCreateChat_leftGRP() => PostMessage(Player.Code, Player.Name, MsgClass.LeftNotice);

    protected override void OnCreated() => group.Changed.Add(clear_chat);

    private void clear_chat()
    {
        Stop(fetchCoroutine);
        server.CancelRequest(this);
        shownMessages.Clear();
        ownMessageTimes.Clear();
        feed.Clear();
        time_payam_akhar = oldestSavedTime = 0;
        hasSavedThisVisit = IsLoading = false;
    }

    /// <summary>Somebody has come or gone, and may have left the player the lead.</summary>
    private void OnMembersChanged()
    {
        group.RefreshMembers();
        if (!OwnGroup.IsAdmin) server.FetchPlayerRecord();
    }

    private MsgClass PostMessage(string code, string name, string payam)
    {
        // The same words twice in one second would be taken for a message that was sent again.
        var time = DeviceClock.Now;
        while (ownMessageTimes.Contains($"{time}")) time++;
        var message = new MsgClass(code, name, payam, $"{time}");
        server.SendRequest(new(Endpoints.addChat_row, ("code_user", code), ("name_user", name), ("payam", payam), ("time_payam", message.Time)));
        return message;
    }

    private ServerRequest RequestSince(long than) => new(Endpoints.chatGroupURL2, ("time_payam_akhar", than)) { ReplacementKey = this };

    private IEnumerator Fetch()
    {
        yield return Wait.Seconds(SavedChatDelaySeconds);
        var saved = ParseMessages(SavedChat.Records).ToList();
        AddToFeed(saved);
        if (SavedChat.IsFull) oldestSavedTime = saved.Find(static message => message.TimeInSeconds <= DeviceClock.Now)?.TimeInSeconds ?? 0;
        yield return Wait.Seconds(RequestDelaySeconds - SavedChatDelaySeconds);
        ServerRecord[] answer = [];
        yield return server.SendRequest(RequestSince(time_payam_akhar) with { IsOncePerScene = true, RecordsReceived = records => answer = records });
        yield return Wait.Seconds(RowsDelaySeconds);
        SaveAndShow(answer);
        IsLoading = false;
        feed.MarkChanged();
        hearts.start_heartOfGroup();
    }

    /// <summary>The server sends the newest first.</summary>
    private static IEnumerable<MsgClass> ParseMessages(ServerRecord[] records) => records.ParseValid(MsgClass.Of).AsEnumerable().Reverse();

    /// <summary>Saves and shows what is new of an answer.</summary>
    private List<MsgClass> SaveAndShow(ServerRecord[] records)
    {
        var messages = ParseMessages(records).ToList();
        if (messages.TrueForAll(shownMessages.Contains)) return [];
        var saved = SavedChat.Records.Select(static record => record.RawText).ToHashSet();
        var fresh = string.Concat(records.Where(record => !saved.Contains(record.RawText)).Select(static record => record.RawText + '~'));
        if (fresh.Length > 0)
        {
            SavedChat.save_chat(fresh, followsLast: hasSavedThisVisit);
            hasSavedThisVisit = true;
        }
        return AddToFeed(messages);
    }

    private List<MsgClass> AddToFeed(IEnumerable<MsgClass> messages)
    {
        var fresh = new List<MsgClass>();
        foreach (var message in messages)
        {
            // A writer whose clock is ahead must not hide what others write until then.
            if (message.TimeInSeconds is { } time && time <= DeviceClock.Now) time_payam_akhar = Math.Max(time_payam_akhar, time);
            if (!shownMessages.Add(message) || message is { IsMine: true, IsNotice: false } && ownMessageTimes.Contains(message.Time)) continue;
            fresh.Add(message);
        }
        var removals = fresh.FindAll(static message => message is { IsMine: true, Text: MsgClass.RemovedNotice });
        foreach (var message in fresh.Except(removals))
        {
            if (IsLoading) feed.AddOlderMessage(message);
            else feed.Add(message);
        }
        // One from before the membership, or by a clock that is ahead, may be of an earlier time in this group.
        if (removals.Exists(static removal => removal.TimeInSeconds > OwnGroup.JoinTime && removal.TimeInSeconds <= DeviceClock.Now)) group.OnRemovedFromGroup();
        else if (removals.Count > 0) group.VerifyMembership();
        return fresh;
    }
}
