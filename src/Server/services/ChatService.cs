using System.Net;
using Tarnvik.Social;

namespace Tarnvik.Server;

public sealed partial class ServerPlayer
{
    /// <summary>The number of hearts that the player has given to others.</summary>
    public int Helps { get; set; }

    /// <summary>
    /// The names of the players who have sent the hearts in this player's inbox. The game has already fetched the first <see cref="HeartsFetched"/> of them.
    /// </summary>
    public List<string> Hearts { get; } = [];
    public int HeartsFetched { get; set; }

    /// <summary>How many hearts have been removed from the inbox. The IDs of later hearts start after this number, so that no ID is used twice.</summary>
    public int HeartsCleared { get; set; }
}

public sealed partial class PlayerGroup
{
    /// <summary>The number of hearts that the members have given each other.</summary>
    public int Helps { get; set; }

    /// <summary>The week of the Persian year in which a real player last gave a heart in this group.</summary>
    public int HelpWeek { get; set; }

    public List<ChatLine> Chat { get; } = [];

    /// <summary>The open requests for hearts and for joining the group.</summary>
    public List<HeartOrJoinRequest> Wishes { get; } = [];
}

public sealed record ChatLine(string Code, string Name, string Text, long Time);

/// <summary>A request that a group's members can fulfil: to give the player hearts, or to admit the player to the group.</summary>
public sealed record HeartOrJoinRequest(string Code, string Name, bool IsForEntry, long Time)
{
    public HashSet<string> Helpers { get; set; } = [];
}

/// <summary>Handles the chat of a group, and the hearts that its members give each other.</summary>
public sealed class ChatService : LocalServerService
{
    private const int MaxChatLinesPerResponse = 50, MaxStoredLines = 200, MaxLineLength = 1000;

    public ChatService(ServerState state) : base(state)
    {
        AddRequestHandler(Endpoints.chatGroupURL2, FormatChatLines);
        AddHandlerWithoutResponse(Endpoints.addChat_row, PostMessage);

        AddRequestHandler(Endpoints.heartGroupURL, request => FormatRecords(State.FindGroup(request["code_GRP"])?.Wishes ?? [], static groupRequest =>
            [groupRequest.Code, groupRequest.Name, groupRequest.IsForEntry ? heartClass.JoinRequestHelpCount : groupRequest.Helpers.Count,
                groupRequest.Time]));
        AddHandlerWithoutResponse(Endpoints.addHeart_Req_row, request => AddHeartOrJoinRequest(request, isJoinRequest: false));
        AddRequestHandler(Endpoints.addHeart_Req_row_GRP_private, HandleJoinRequest);
        AddHandlerWithoutResponse(Endpoints.help_Req_4func, request =>
        {
            var group = GetGroupOfSender(request);
            if (GiveHeart(group, request["code_user_req_dahande"], GetPlayer(request), request["name_user_helped"]))
                group.HelpWeek = request.ReadInt("week_num_help");
        });

        AddRequestHandler(Endpoints.displayInbox, request =>
        {
            var player = GetPlayer(request);
            player.HeartsFetched = player.Hearts.Count;
            return FormatRecords(player.Hearts, (name, number) => [player.HeartsCleared + number + 1, name]);
        });
        AddHandlerWithoutResponse(Endpoints.empty_Inbox, request =>
        {
            var player = GetPlayer(request);
            // Remove only the hearts that the game has already fetched. Hearts that arrived later stay in the inbox.
            player.Hearts.RemoveRange(0, player.HeartsFetched);
            player.HeartsCleared += player.HeartsFetched;
            player.HeartsFetched = 0;
        });
    }

    /// <summary>Adds a line to a group's chat. Ignores a repeated line, because the game may send it twice.</summary>
    public static void AddChatLine(PlayerGroup group, ChatLine line)
    {
        if (!group.Chat.Contains(line)) group.Chat.Add(line);
        KeepLastItems(group.Chat, MaxStoredLines);
    }

    /// <summary>Gives a heart to a player. Returns false if the player hasn't asked for one, or already has one from this helper.</summary>
    public bool GiveHeart(PlayerGroup group, string receiverCode, ServerPlayer helper, string helperName)
    {
        var groupRequest = group.Wishes.Find(groupRequest => !groupRequest.IsForEntry && groupRequest.Code == receiverCode);
        if (groupRequest == null || helper.Code == receiverCode || !groupRequest.Helpers.Add(helper.Code)) return false;
        if (groupRequest.Helpers.Count == heartClass.MaxHelpCount) group.Wishes.Remove(groupRequest);
        if (State.FindOrAddPlayer(receiverCode) is { IsSimulated: false } player) player.Hearts.Add(helperName);
        helper.Helps++;
        group.Helps++;
        return true;
    }

    private PlayerGroup GetGroupOfSender(Request request)
    {
        var group = State.GetExistingGroup(request["code_GRP"]);
        return GetPlayer(request).GroupCode == group.Code
            ? group
            : throw new RequestRefusedException(HttpStatusCode.Forbidden, "only members of the group may do this");
    }

    /// <summary>Returns the latest chat lines, the newest first. A player who was removed from the group gets only the notice about the removal.</summary>
    private string FormatChatLines(Request request)
    {
        var reader = GetPlayer(request);
        var lastReadTime = request.ReadSeconds("time_payam_akhar");
        var chat = State.FindGroup(request["code_GRP"])?.Chat ?? [];
        var lines = reader.GroupCode == request["code_GRP"]
            ? chat.Where(line => line.Time > lastReadTime)
            : chat.Where(line => line.Code == reader.Code && line.Text == MsgClass.RemovedNoticeMarker);
        // Don't sort by time. If a player's clock is fast, their line would stay at the top.
        return FormatRecords(lines.Reverse().Take(MaxChatLinesPerResponse), static line => [line.Code, line.Name, line.Text, line.Time]);
    }

    private void PostMessage(Request request)
    {
        var text = request["payam"];
        // Ignore the client's notice that a player has left the group. The server adds its own notice.
        if (text == MsgClass.LeftNoticeMarker) return;
        if (text == MsgClass.RemovedNoticeMarker) throw new RequestRefusedException(HttpStatusCode.Forbidden, "only the server may send this notice");
        var group = GetGroupOfSender(request);
        var line = new ChatLine(request["code_user"], request["name_user"], text[..Math.Min(text.Length, MaxLineLength)], request.ReadSeconds("time_payam"));
        AddChatLine(group, line);
        if (text != MsgClass.JoinedNoticeMarker) State.GetService<SimulatedPlayerService>().ReplyToChatLine(group, line);
    }

    private string HandleJoinRequest(Request request)
    {
        var (player, group) = (GetPlayer(request), State.GetExistingGroup(request["code_GRP"]));
        if (group.Barred.Contains(player.Code)) return GroupRecord.PlayerBlockedResponse;
        if (player.GroupCode != group.Code) return AddHeartOrJoinRequest(request, isJoinRequest: true);
        // The player is already a member, but their game doesn't know it yet. The role Admitted tells the game to save the new group.
        if (player.Role == GroupRole.Member) player.Role = GroupRole.Admitted;
        return "";
    }

    private string AddHeartOrJoinRequest(Request request, bool isJoinRequest)
    {
        var group = isJoinRequest ? State.GetExistingGroup(request["code_GRP"]) : GetGroupOfSender(request);
        var groupRequest = new HeartOrJoinRequest(request["code_user"], request["name_user"], isJoinRequest, request.ReadSeconds("time_heart"));
        group.Wishes.RemoveAll(other => other.IsForEntry == isJoinRequest && other.Code == groupRequest.Code);
        group.Wishes.Add(groupRequest);
        State.GetService<SimulatedPlayerService>().RespondToGroupRequest(group, groupRequest);
        return "";
    }
}
