using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Reads and writes the chat of the player's group.</summary>
public sealed class GroupChat(group_mgr server, OwnGroup group, ChatFeed feed, heartList hearts) : Component
{
    private const float SavedAfter = 0.5f, AskedAfter = 1.5f, RowsAfter = 0.2f;

    /// <summary>A refresh looks back a day: what was slow on its way, or written by a clock that is behind, is older than the mark.</summary>
    private const int Overlap = 24 * 3600;

    private readonly HashSet<MsgClass> known = [];

    /// <summary>The times of what the player has written on this visit: each has its own. The server may send it back with other letters.</summary>
    private readonly HashSet<string> written = [];

    private long time_payam_akhar;

    /// <summary>The device may have forgotten what is older, so it is no news when the server sends it again.</summary>
    private long forgottenUntil;

    private bool hasSaved;
    private Routine? fetching;

    /// <summary>The first answer is still to come.</summary>
    public bool IsLoading { get; private set; }

    /// <summary>The last question has been answered.</summary>
    public bool IsRead => server.IsRead(Endpoints.chatGroupURL2);

    /// <summary>Shows what was saved, then what is newer, then who asks for hearts. Once on each visit, unless it fails.</summary>
    public void start_chatOfGroup()
    {
        if (IsRead) return;
        clear_chat();
        IsLoading = true;
        fetching = Run(Fetch());
    }

    /// <summary>Looks for what has come since, or for all of it where the first question has failed.</summary>
    /// <returns>To be waited for: the next question would take its place, and a slow server would never be heard.</returns>
    public Routine? Refresh() => IsLoading ? null : server.Ask(Newer(Math.Max(forgottenUntil, Math.Min(time_payam_akhar, DeviceClock.Now) - Overlap)) with
    {
        Once = !IsRead,
        Quiet = true,
        Listed = records =>
        {
            if (Take(records).Exists(static message => message.IsNotice)) HearOfMembers();
            hearts.start_heartOfGroup();
        },
    });

    /// <summary>Shows the message at once, whatever becomes of it.</summary>
    public void startCreateChat(string typed)
    {
        if (string.IsNullOrWhiteSpace(typed)) return;
        var words = WordFilter.FilterWords(typed);
        var message = Post(Player.Code, Player.Name, MsgClass.ForSending(words));
        written.Add(message.Time);
        feed.Add(message with { Typed = words });
    }

    public void startCreateChat_joinGRP() => Post(Player.Code, Player.Name, MsgClass.Joined);

    public void startCreateChat_joinGRP_private(heartClass admitted) => Post(admitted.Code, admitted.Name, MsgClass.Joined);

    public void startCreateChat_leftGRP() => Post(Player.Code, Player.Name, MsgClass.Left);

    protected override void OnCreated() => group.Changed.Add(clear_chat);

    private void clear_chat()
    {
        Stop(fetching);
        server.Drop(this);
        known.Clear();
        written.Clear();
        feed.Clear();
        time_payam_akhar = forgottenUntil = 0;
        hasSaved = IsLoading = false;
    }

    /// <summary>Somebody has come or gone, and may have left the player the lead.</summary>
    private void HearOfMembers()
    {
        group.Recount();
        if (!OwnGroup.IsAdmin) server.AskOwnRecord();
    }

    private MsgClass Post(string code, string name, string payam)
    {
        // The same words twice in one second would be taken for a message that was sent again.
        var time = DeviceClock.Now;
        while (written.Contains($"{time}")) time++;
        var message = new MsgClass(code, name, payam, $"{time}");
        server.Ask(new(Endpoints.addChat_row, ("code_user", code), ("name_user", name), ("payam", payam), ("time_payam", message.Time)));
        return message;
    }

    private Question Newer(long than) => new(Endpoints.chatGroupURL2, ("time_payam_akhar", than)) { For = this };

    private IEnumerator Fetch()
    {
        yield return Wait.Seconds(SavedAfter);
        var saved = Messages(SavedChat.Records).ToList();
        Show(saved);
        if (SavedChat.IsFull) forgottenUntil = saved.Find(static message => message.Seconds <= DeviceClock.Now)?.Seconds ?? 0;
        yield return Wait.Seconds(AskedAfter - SavedAfter);
        Record[] answer = [];
        yield return server.Ask(Newer(time_payam_akhar) with { Once = true, Listed = records => answer = records });
        yield return Wait.Seconds(RowsAfter);
        Take(answer);
        IsLoading = false;
        feed.Touch();
        hearts.start_heartOfGroup();
    }

    /// <summary>The server sends the newest first.</summary>
    private static IEnumerable<MsgClass> Messages(Record[] records) => records.Readable(MsgClass.Of).AsEnumerable().Reverse();

    /// <summary>Saves and shows what is new of an answer.</summary>
    private List<MsgClass> Take(Record[] records)
    {
        var messages = Messages(records).ToList();
        if (messages.TrueForAll(known.Contains)) return [];
        var saved = SavedChat.Records.Select(static record => record.Whole).ToHashSet();
        var fresh = string.Concat(records.Where(record => !saved.Contains(record.Whole)).Select(static record => record.Whole + '~'));
        if (fresh.Length > 0)
        {
            SavedChat.save_chat(fresh, followsLast: hasSaved);
            hasSaved = true;
        }
        return Show(messages);
    }

    private List<MsgClass> Show(IEnumerable<MsgClass> messages)
    {
        var fresh = new List<MsgClass>();
        foreach (var message in messages)
        {
            // A writer whose clock is ahead must not hide what others write until then.
            if (message.Seconds is { } time && time <= DeviceClock.Now) time_payam_akhar = Math.Max(time_payam_akhar, time);
            if (!known.Add(message) || message is { IsMine: true, IsNotice: false } && written.Contains(message.Time)) continue;
            fresh.Add(message);
        }
        var removals = fresh.FindAll(static message => message is { IsMine: true, Text: MsgClass.Removed });
        foreach (var message in fresh.Except(removals))
        {
            if (IsLoading) feed.AddHistory(message);
            else feed.Add(message);
        }
        // One from before the membership, or by a clock that is ahead, may be of an earlier time in this group.
        if (removals.Exists(static removal => removal.Seconds > OwnGroup.JoinedAt && removal.Seconds <= DeviceClock.Now)) group.Lose();
        else if (removals.Count > 0) group.Doubt();
        return fresh;
    }
}
