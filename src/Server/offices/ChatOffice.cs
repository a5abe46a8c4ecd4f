using System.Net;
using Tarnvik.Social;

namespace Tarnvik.Server;

public sealed partial class Citizen
{
    public int Helps { get; set; }

    /// <summary>Who has sent the hearts that wait in the inbox, and how many of them the game has fetched.</summary>
    public List<string> Hearts { get; } = [];
    public int HeartsFetched { get; set; }

    /// <summary>So many have been cleared away: no two hearts get the same number.</summary>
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

/// <summary>Somebody who asks for a heart, or to be let in.</summary>
public sealed record Wish(string Code, string Name, bool IsForEntry, long Time)
{
    public HashSet<string> Helpers { get; set; } = [];
}

/// <summary>What the members of a group send each other: words and hearts.</summary>
public sealed class ChatOffice : Office
{
    private const int LinesSent = 50, LinesKept = 200, LongestLine = 1000;

    public ChatOffice(Town town) : base(town)
    {
        Answer(Endpoints.chatGroupURL2, Read);
        Take(Endpoints.addChat_row, Write);

        Answer(Endpoints.heartGroupURL, asked => Rows(Town.GroupOf(asked["code_GRP"])?.Wishes ?? [], static wish =>
            [wish.Code, wish.Name, wish.IsForEntry ? heartClass.ForEntry : wish.Helpers.Count, wish.Time]));
        Take(Endpoints.addHeart_Req_row, asked => Ask(asked, entry: false));
        Answer(Endpoints.addHeart_Req_row_GRP_private, AskForEntry);
        Take(Endpoints.help_Req_4func, asked =>
        {
            var group = OwnGroup(asked);
            if (Help(group, asked["code_user_req_dahande"], Asker(asked), asked["name_user_helped"])) group.HelpWeek = asked.Int("week_num_help");
        });

        Answer(Endpoints.displayInbox, asked =>
        {
            var player = Asker(asked);
            player.HeartsFetched = player.Hearts.Count;
            return Rows(player.Hearts, (name, number) => [player.HeartsCleared + number + 1, name]);
        });
        Take(Endpoints.empty_Inbox, asked =>
        {
            var player = Asker(asked);
            // What came after the game has looked is still to be fetched.
            player.Hearts.RemoveRange(0, player.HeartsFetched);
            player.HeartsCleared += player.HeartsFetched;
            player.HeartsFetched = 0;
        });
    }

    /// <summary>The game posts again when an answer was lost; the line stands there once.</summary>
    public static void Post(TownGroup group, ChatLine line)
    {
        if (!group.Chat.Contains(line)) group.Chat.Add(line);
        KeepLast(group.Chat, LinesKept);
    }

    /// <summary>False when there is no such wish, or this helper has given a heart for it already.</summary>
    public bool Help(TownGroup group, string asker, Citizen helper, string helperName)
    {
        var wish = group.Wishes.Find(wish => !wish.IsForEntry && wish.Code == asker);
        if (wish == null || helper.Code == asker || !wish.Helpers.Add(helper.Code)) return false;
        if (wish.Helpers.Count == heartClass.Enough) group.Wishes.Remove(wish);
        if (Town.Of(asker) is { IsResident: false } player) player.Hearts.Add(helperName);
        helper.Helps++;
        group.Helps++;
        return true;
    }

    /// <exception cref="Refusal">Who asks is no member of the group that is named.</exception>
    private TownGroup OwnGroup(Asked asked)
    {
        var group = Town.Known(asked["code_GRP"]);
        return Asker(asked).GroupCode == group.Code ? group : throw new Refusal(HttpStatusCode.Forbidden, "only its members may");
    }

    /// <summary>
    /// The last first, as they came: by their times, what was written by a clock that was ahead would hide all answers until then.
    /// Who is no member reads only of their own removal.
    /// </summary>
    private string Read(Asked asked)
    {
        var reader = Asker(asked);
        var since = asked.Seconds("time_payam_akhar");
        var chat = Town.GroupOf(asked["code_GRP"])?.Chat ?? [];
        var lines = reader.GroupCode == asked["code_GRP"]
            ? chat.Where(line => line.Time > since)
            : chat.Where(line => line.Code == reader.Code && line.Text == MsgClass.Removed);
        return Rows(lines.Reverse().Take(LinesSent), static line => [line.Code, line.Name, line.Text, line.Time]);
    }

    /// <summary>The town itself tells of who has gone: their game may not have heard that they have.</summary>
    private void Write(Asked asked)
    {
        var text = asked["payam"];
        if (text == MsgClass.Left) return;
        if (text == MsgClass.Removed) throw new Refusal(HttpStatusCode.Forbidden, "nobody was removed");
        var group = OwnGroup(asked);
        var line = new ChatLine(asked["code_user"], asked["name_user"], text[..Math.Min(text.Length, LongestLine)], asked.Seconds("time_payam"));
        Post(group, line);
        if (text != MsgClass.Joined) Town.Office<NeighbourOffice>().HearWords(group, line);
    }

    /// <summary>A member whose game hasn't heard of it yet needs no answer but that.</summary>
    private string AskForEntry(Asked asked)
    {
        var (player, group) = (Asker(asked), Town.Known(asked["code_GRP"]));
        if (group.Barred.Contains(player.Code)) return GroupRecord.Barred;
        if (player.GroupCode != group.Code) return Ask(asked, entry: true);
        if (player.Role == Role.Member) player.Role = Role.Admitted;
        return "";
    }

    /// <summary>A new wish takes the place of the player's last.</summary>
    private string Ask(Asked asked, bool entry)
    {
        var group = entry ? Town.Known(asked["code_GRP"]) : OwnGroup(asked);
        var wish = new Wish(asked["code_user"], asked["name_user"], entry, asked.Seconds("time_heart"));
        group.Wishes.RemoveAll(other => other.IsForEntry == entry && other.Code == wish.Code);
        group.Wishes.Add(wish);
        Town.Office<NeighbourOffice>().HearWish(group, wish);
        return "";
    }
}
