/*
 * Stages the weekly contests: battles between two groups and a cup in which players stand alone.
 * BattleOf makes a group's battle the first time it is needed in a week and keeps it in `battles`.
 * Later requests name it by id and go through BattleBy, so a battle has to be asked for before
 * counts can be sent to it. CountOf supplies each member's count, and totals are summed anew on
 * request from the members the groups have at that moment.
 */
using System.Net;
using Tarnvik.Net;

namespace Tarnvik.GameServer;

public sealed partial class Town
{
    private const int Day = 86_400, Week = 7 * Day, Kinds = 3, Opponents = 40;

    private readonly Dictionary<int, Battle> battles = [];
    private readonly Dictionary<(long Week, string Player), int[]> cupCounts = [];

    private sealed record Battle(int Id, Group First, Group Second, long Start, long End)
    {
        public Dictionary<string, int[]> Counts { get; } = [];
    }

    private void AddBattles()
    {
        Answer(Endpoints.displayUsersForTur, _ => string.Concat(Enumerable.Range(0, Opponents).Select(i => names[(int)((i + Now / Day) % names.Length)] + ";")));
        Answer(Endpoints.myGrpBattle_, asked =>
        {
            if (GroupOf(asked["code_GRP"]) is not { } group) return "";
            var battle = BattleOf(group);
            return Row(battle.Id, battle.First.Code, battle.Second.Code, battle.First.Name, battle.Second.Name, battle.Start, (battle.End - battle.Start) / 3600, battle.End, 1);
        });
        // The counts sent replace the earlier ones and are not added, so a repeated request does
        // not count twice.
        Take(Endpoints.updateUserInGrpBattle, asked => BattleBy(asked).Counts[asked["code_user"]] = [asked.Int("metrix1"), asked.Int("metrix2"), asked.Int("metrix3")]);
        Answer(Endpoints.displayResultMyGrpBattle, asked =>
        {
            var battle = BattleBy(asked);
            return Rows(new[] { battle.First, battle.Second }.Select(group =>
                (object[])[group.Code, .. Enumerable.Range(0, Kinds).Select(kind => (object)Members(group).Sum(member => CountOf(battle, member)[kind])), Members(group).Count()]));
        });
        Answer(Endpoints.displayUsersOfGrpBattle, asked =>
        {
            // The last character picks the kind: a value ending in 2 gives index 1. An empty value
            // counts as 1, and anything outside 1 to 3 is clamped, so the index fits the three
            // counts.
            var (battle, kind) = (BattleBy(asked), Math.Clamp(asked["metrix"].LastOrDefault('1') - '1', 0, Kinds - 1));
            return GroupOf(asked["code_GRP"]) is not { } group ? "" : Rows(Members(group).Select(member => (Member: member, Count: CountOf(battle, member)[kind]))
                .OrderByDescending(static one => one.Count).Select(static one => (object[])[one.Member.Code, one.Member.Name, one.Count]));
        });

        Answer(Endpoints.myTVKcup_, _ => Row(Now / Week, Now / Week * Week, Week / 3600, (Now / Week + 1) * Week, 1));
        Take(Endpoints.updateUserInTVKcup, asked => cupCounts[(asked.Seconds("id_TVK"), asked["code_user"])] = [asked.Int("metrix1_TVK"), asked.Int("metrix2_TVK"), asked.Int("metrix3_TVK")]);
        Answer(Endpoints.displayUsersOfTVKcup, asked => Rows(cupCounts.Where(count => count.Key.Week == asked.Seconds("id_TVK")).OrderByDescending(static count => count.Value[0])
            .Select(count => (object[])[count.Key.Player, Of(count.Key.Player).Name, count.Value[0]])));
    }

    /// <summary>Six days of seven; the groups of the town meet in pairs, the players' groups all meet the same rival.</summary>
    private Battle BattleOf(Group group)
    {
        const int Numbers = 1000;
        // Flipping the lowest bit of the number counted from zero pairs 1 with 2, 3 with 4 and so
        // on.
        var (week, second) = (Now / Week, group.Number > founded.Length ? rival : groups.Values.First(other => other.Number == ((group.Number - 1) ^ 1) + 1));
        // Both sides must arrive at the same id, hence the lower number of the pair: groups 3 and
        // 4 in week 2900 both get 2900003. A group facing the rival uses its own number and so has
        // a battle of its own. Numbers have to stay below 1000, or the ids of one week would run
        // into the next.
        var id = (int)(week * Numbers + Math.Min(group.Number, second == rival ? int.MaxValue : second.Number));
        if (!battles.TryGetValue(id, out var battle)) battle = battles[id] = new Battle(id, group, second, week * Week, week * Week + 6 * Day);
        return battle;
    }

    private Battle BattleBy(Asked asked) => battles.GetValueOrDefault(asked.Int("id_Battle")) ?? throw new Refusal(HttpStatusCode.NotFound, "no such battle");

    /// <summary>Players send theirs; who has lived here always earns a little every day.</summary>
    private int[] CountOf(Battle battle, Player member)
    {
        if (battle.Counts.TryGetValue(member.Code, out var counts)) return counts;
        var days = (int)((Math.Min(Now, battle.End) - battle.Start) / Day);
        // Full days only, and at most six: a resident of level 7 has 3 * 2 = 6 after two and a
        // half days, one whose level divides by four has nothing.
        return member.Code.StartsWith("bot", StringComparison.Ordinal) ? [member.Level % 4 * days, 0, 0] : new int[Kinds];
    }
}
