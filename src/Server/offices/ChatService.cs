using System.Net;
using Tarnvik.Social;

namespace Tarnvik.Server;

public sealed partial class Citizen
{
    public int Helps { get; set; }

    /// <summary>The senders of the hearts in the inbox, and the number of these hearts that the game has already fetched.</summary>
    public List<string> Hearts { get; } = [];
    public int HeartsFetched { get; set; }

    /// <summary>How many hearts were removed from the inbox so far. Later hearts are numbered from there, so that no number is used twice.</summary>
    public int HeartsCleared { get; set; }
}

public sealed partial class TownGroup
{
    public int Helps { get; set; }
    public int HelpWeek { get; set; }

    public List<ChatLine> Chat { get; } = [];
    public List<Wish> Wishes { get; } = [];
}

public sealed record ChatLine(string Code, string Name, string Text, long Time);

/// <summary>A request to a group, either for hearts or to join it.</summary>
public sealed record Wish(string Code, string Name, bool IsForEntry, long Time)
{
    public HashSet<string> Helpers { get; set; } = [];
}

/// <summary>The chat of a group, and the hearts that its members give each other.</summary>
public sealed class ChatService : TownService
{
    private const int MaxSentLines = 50, MaxStoredLines = 200, MaxLineLength = 1000;

    public ChatService(Town town) : base(town)
    {
        Answer(Endpoints.chatGroupURL2, ChatRows);
        Receive(Endpoints.addChat_row, PostMessage);

        Answer(Endpoints.heartGroupURL, asked => Rows(Town.GroupOf(asked["code_GRP"])?.Wishes ?? [], static wish =>
            [wish.Code, wish.Name, wish.IsForEntry ? heartClass.EntryRequestMarker : wish.Helpers.Count, wish.Time]));
        Receive(Endpoints.addHeart_Req_row, asked => AddWish(asked, entry: false));
        Answer(Endpoints.addHeart_Req_row_GRP_private, RequestEntry);
        Receive(Endpoints.help_Req_4func, asked =>
        {
            var group = RequireOwnGroup(asked);
            if (GiveHeart(group, asked["code_user_req_dahande"], PlayerOf(asked), asked["name_user_helped"])) group.HelpWeek = asked.Int("week_num_help");
        });

        Answer(Endpoints.displayInbox, asked =>
        {
            var player = PlayerOf(asked);
            player.HeartsFetched = player.Hearts.Count;
            return Rows(player.Hearts, (name, number) => [player.HeartsCleared + number + 1, name]);
        });
        Receive(Endpoints.empty_Inbox, asked =>
        {
            var player = PlayerOf(asked);
            // Hearts that arrived after the last fetch stay in the inbox.
            player.Hearts.RemoveRange(0, player.HeartsFetched);
            player.HeartsCleared += player.HeartsFetched;
            player.HeartsFetched = 0;
        });
    }

    /// <summary>Adds a line unless it is already there: the game sends a line again if it got no answer.</summary>
    public static void Post(TownGroup group, ChatLine line)
    {
        if (!group.Chat.Contains(line)) group.Chat.Add(line);
        KeepLast(group.Chat, MaxStoredLines);
    }

    /// <summary>False if the player hasn't asked for hearts, or has already got one from this helper.</summary>
    public bool GiveHeart(TownGroup group, string asker, Citizen helper, string helperName)
    {
        var wish = group.Wishes.Find(wish => !wish.IsForEntry && wish.Code == asker);
        if (wish == null || helper.Code == asker || !wish.Helpers.Add(helper.Code)) return false;
        if (wish.Helpers.Count == heartClass.HelpsNeeded) group.Wishes.Remove(wish);
        if (Town.FindOrAdd(asker) is { IsResident: false } player) player.Hearts.Add(helperName);
        helper.Helps++;
        group.Helps++;
        return true;
    }

    private TownGroup RequireOwnGroup(Request asked)
    {
        var group = Town.RequireGroup(asked["code_GRP"]);
        return PlayerOf(asked).GroupCode == group.Code ? group : throw new RequestException(HttpStatusCode.Forbidden, "only its members may");
    }

    /// <summary>
    /// The latest lines first, in the order in which they arrived. If they were sorted by time, a line from a clock that is ahead would
    /// hide all later ones. A player outside the group only gets the notice that they were removed.
    /// </summary>
    private string ChatRows(Request asked)
    {
        var reader = PlayerOf(asked);
        var since = asked.Seconds("time_payam_akhar");
        var chat = Town.GroupOf(asked["code_GRP"])?.Chat ?? [];
        var lines = reader.GroupCode == asked["code_GRP"]
            ? chat.Where(line => line.Time > since)
            : chat.Where(line => line.Code == reader.Code && line.Text == MsgClass.RemovedNotice);
        return Rows(lines.Reverse().Take(MaxSentLines), static line => [line.Code, line.Name, line.Text, line.Time]);
    }

    /// <summary>
    /// Adds a chat message. The notice of a member who leaves is ignored here: the server adds it itself, as the member's game may miss the
    /// answer.
    /// </summary>
    private void PostMessage(Request asked)
    {
        var text = asked["payam"];
        if (text == MsgClass.LeftNotice) return;
        if (text == MsgClass.RemovedNotice) throw new RequestException(HttpStatusCode.Forbidden, "nobody was removed");
        var group = RequireOwnGroup(asked);
        var line = new ChatLine(asked["code_user"], asked["name_user"], text[..Math.Min(text.Length, MaxLineLength)], asked.Seconds("time_payam"));
        Post(group, line);
        if (text != MsgClass.JoinedNotice) Town.Service<ResidentActions>().HandleChatLine(group, line);
    }

    /// <summary>
    /// Asks to join a private group. If the player is already a member, their game doesn't know it yet and learns it from
    /// <see cref="GroupRole.Admitted"/>.
    /// </summary>
    private string RequestEntry(Request asked)
    {
        var (player, group) = (PlayerOf(asked), Town.RequireGroup(asked["code_GRP"]));
        if (group.Barred.Contains(player.Code)) return GroupRecord.BarredAnswer;
        if (player.GroupCode != group.Code) return AddWish(asked, entry: true);
        if (player.Role == GroupRole.Member) player.Role = GroupRole.Admitted;
        return "";
    }

    /// <summary>Replaces an earlier request of the same kind by this player.</summary>
    private string AddWish(Request asked, bool entry)
    {
        var group = entry ? Town.RequireGroup(asked["code_GRP"]) : RequireOwnGroup(asked);
        var wish = new Wish(asked["code_user"], asked["name_user"], entry, asked.Seconds("time_heart"));
        group.Wishes.RemoveAll(other => other.IsForEntry == entry && other.Code == wish.Code);
        group.Wishes.Add(wish);
        Town.Service<ResidentActions>().HandleWish(group, wish);
        return "";
    }
}
