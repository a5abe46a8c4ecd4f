/*
 * Carries what the members of a group say to one another: messages, wishes for hearts or for
 * entry, and the inbox where hearts arrive. A wish made through Ask lies with its group, and each
 * help puts a heart into the asker's inbox until enough have helped and the wish is taken away.
 * The inbox is emptied in two steps, displayInbox and then empty_Inbox, tied together by
 * HeartsFetched.
 */
using Tarnvik.Net;

namespace Tarnvik.GameServer;

public sealed partial class Town
{
    private const int EnoughHelps = 5, ForEntry = -10, LastMessages = 50;

    private void AddChat()
    {
        Answer(Endpoints.chatGroupURL2, asked =>
        {
            var since = asked.Seconds("time_payam_akhar");
            // Strictly later than the time sent, so a message of exactly that time is not sent
            // again.
            return GroupOf(asked["code_GRP"]) is not { } group ? "" : Rows(group.Chat.Where(message => message.Time > since).OrderByDescending(static message => message.Time).Take(LastMessages)
                .Select(static message => (object[])[message.Code, message.Name, message.Text, message.Time]));
        });
        Take(Endpoints.addChat_row, asked => Known(asked["code_GRP"]).Chat.Add(new(asked["code_user"], asked["name_user"], asked["payam"], asked.Seconds("time_payam"))));

        Answer(Endpoints.heartGroupURL, asked => GroupOf(asked["code_GRP"]) is not { } group ? "" : Rows(group.Wishes
            .Select(static wish => (object[])[wish.Code, wish.Name, wish.IsForEntry ? ForEntry : wish.Helpers.Count, wish.Time])));
        Take(Endpoints.addHeart_Req_row, asked => Ask(asked, entry: false));
        Answer(Endpoints.addHeart_Req_row_GRP_private, asked => Known(asked["code_GRP"]).Barred.Contains(asked["code_user"]) ? Barred : Ask(asked, entry: true));
        Take(Endpoints.help_Req_4func, asked =>
        {
            var group = Known(asked["code_GRP"]);
            var wish = group.Wishes.Find(wish => !wish.IsForEntry && wish.Code == asked["code_user_req_dahande"]);
            // A second help from the same player changes nothing, since Add returns false for one
            // who is in already; nor does help for a wish that is gone.
            if (wish == null || !wish.Helpers.Add(asked["code_user"])) return;
            if (wish.Helpers.Count == EnoughHelps) group.Wishes.Remove(wish);
            Of(wish.Code).Hearts.Add(asked["name_user_helped"]);
            Of(asked["code_user"]).Helps++;
            (group.Helps, group.HelpWeek) = (group.Helps + 1, asked.Int("week_num_help"));
        });

        Answer(Endpoints.displayInbox, asked =>
        {
            var player = Of(asked["code_user"]);
            // With three hearts shown and a fourth arriving before empty_Inbox, only the first
            // three are removed.
            player.HeartsFetched = player.Hearts.Count;
            return Rows(player.Hearts.Select(static (name, number) => (object[])[number + 1, name]));
        });
        Take(Endpoints.empty_Inbox, asked =>
        {
            var player = Of(asked["code_user"]);
            // What came after the game has looked is still to be fetched.
            player.Hearts.RemoveRange(0, player.HeartsFetched);
            // Back to zero, or a repeated empty_Inbox would reach for hearts that were not shown
            // yet.
            player.HeartsFetched = 0;
        });
    }

    /// <summary>A new wish takes the place of the player's last.</summary>
    private string Ask(Asked asked, bool entry)
    {
        var wishes = Known(asked["code_GRP"]).Wishes;
        // Wishes for hearts and for entry are kept apart: a player can have one of each in a
        // group.
        wishes.RemoveAll(wish => wish.IsForEntry == entry && wish.Code == asked["code_user"]);
        wishes.Add(new Wish(asked["code_user"], asked["name_user"], entry, asked.Seconds("time_heart")));
        return "";
    }
}
