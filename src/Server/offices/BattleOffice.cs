using System.Net;

namespace Tarnvik.Server;

/// <summary>A group against one of about its size, for a week.</summary>
public sealed record Battle(int Id, string First, string Second, long Start, long End)
{
    /// <summary>The three counts that each real player has sent.</summary>
    public Dictionary<string, int[]> Counts { get; set; } = [];
}

/// <summary>The battles of the groups and the maker's cup. Both begin on Saturday morning and leave Friday for the result.</summary>
public sealed class BattleOffice : Office
{
    private const int Kinds = 3, IdsInWeek = 1000, CupResidents = 29;

    /// <summary>1970 began on a Thursday.</summary>
    private const int FirstSaturday = 2 * Town.Day;

    private readonly BattleBook book;

    public BattleOffice(Town town) : base(town)
    {
        book = town.Book<BattleBook>();

        Answer(Endpoints.myGrpBattle_, asked =>
        {
            if (Town.GroupOf(asked["code_GRP"]) is not { } group) return "";
            var battle = BattleOf(group);
            return Row([.. Heading(battle), battle.Start, Hours(battle), battle.End, 1]);
        });
        Take(Endpoints.updateUserInGrpBattle, asked => Count(By(book.Battles, asked.Int("id_Battle")), asked, ""));
        Answer(Endpoints.displayResultMyGrpBattle, asked =>
        {
            var battle = By(book.Battles, asked.Int("id_Battle"));
            return Rows([battle.First, battle.Second], code => [code, .. Totals(battle, code), Town.Members(Town.Known(code)).Length]);
        });
        Answer(Endpoints.displayUsersOfGrpBattle, asked =>
        {
            var kind = Math.Clamp(asked["metrix"].LastOrDefault('1') - '1', 0, Kinds - 1);
            var members = Town.GroupOf(asked["code_GRP"]) is { } group ? Town.Members(group) : [];
            return Standings(By(book.Battles, asked.Int("id_Battle")), members, kind);
        });

        Answer(Endpoints.myTVKcup_, _ =>
        {
            var cup = Open(book.Cups, ThisWeek, static () => ("", ""));
            return Row(cup.Id, cup.Start, Hours(cup), cup.End, 1);
        });
        Take(Endpoints.updateUserInTVKcup, asked => Count(By(book.Cups, asked.Int("id_TVK")), asked, "_TVK"));
        Answer(Endpoints.displayUsersOfTVKcup, asked =>
        {
            var cup = By(book.Cups, asked.Int("id_TVK"));
            return Standings(cup, cup.Counts.Keys.Select(Town.Of).Concat(Town.Residents.Take(CupResidents)), kind: 0);
        });
    }

    private int ThisWeek => (int)((Now - FirstSaturday) / Town.Week);

    /// <summary>That of this week.</summary>
    public Battle BattleOf(TownGroup group) =>
        Open(book.Battles, ThisWeek * IdsInWeek + group.Number % IdsInWeek, () => (group.Code, RivalOf(group).Code));

    /// <summary>How every record of a battle begins: its number, the codes of both groups, and their names.</summary>
    public object[] Heading(Battle battle) =>
        [battle.Id, battle.First, battle.Second, Town.Known(battle.First).Name, Town.Known(battle.Second).Name];

    /// <summary>The three counts of one side.</summary>
    public object[] Totals(Battle battle, string group)
    {
        var counts = Array.ConvertAll(Town.Members(Town.Known(group)), member => CountOf(battle, member));
        return [.. Enumerable.Range(0, Kinds).Select(kind => counts.Sum(count => count[kind]))];
    }

    private Battle Open(List<Battle> battles, int id, Func<(string First, string Second)> sides)
    {
        if (battles.Find(battle => battle.Id == id) is { } known) return known;
        var saturday = (long)ThisWeek * Town.Week + FirstSaturday;
        var (first, second) = sides();
        // Who has taken part may come back for the result much later.
        string[] watched = [.. Town.Watched.Select(static group => group.Code)];
        battles.RemoveAll(old => old.End < saturday - (watched.Contains(old.First) ? 52 : 2) * Town.Week);
        battles.Add(new Battle(id, first, second, saturday + 8 * Town.Hour, saturday + 6 * Town.Day));
        return battles[^1];
    }

    /// <summary>One of the three whose residents play most like the group's own, so that the player's stars decide.</summary>
    private TownGroup RivalOf(TownGroup group)
    {
        int Zeal(TownGroup one) => Town.Citizens.Sum(citizen => citizen.GroupCode == one.Code ? citizen.Zeal : 0);
        var own = Zeal(group);
        var near = Town.Groups.Where(other => other != group && Zeal(other) > 0).OrderBy(other => Math.Abs(Zeal(other) - own)).Take(3);
        return Pick(Town.Dice("rival", group.Code, ThisWeek), [.. near]);
    }

    private static Battle By(List<Battle> battles, int id) =>
        battles.Find(battle => battle.Id == id) ?? throw new Refusal(HttpStatusCode.NotFound, "no such battle");

    private static long Hours(Battle battle) => (battle.End - battle.Start) / Town.Hour;

    /// <summary>What has been counted stays: a game whose clock was set back begins at 0 again.</summary>
    private static void Count(Battle battle, Asked asked, string ending)
    {
        var known = battle.Counts.GetValueOrDefault(asked["code_user"], new int[Kinds]);
        battle.Counts[asked["code_user"]] = [.. known.Select((count, kind) => Math.Max(count, asked.Int($"metrix{kind + 1}{ending}")))];
    }

    private string Standings(Battle battle, IEnumerable<Citizen> some, int kind) => Rows(
        some.Select(one => (one.Code, one.Name, Count: CountOf(battle, one)[kind])).OrderByDescending(static one => one.Count),
        static one => [one.Code, one.Name, one.Count]);

    /// <summary>Players send theirs. A resident gathers by the hour, some weeks more than others.</summary>
    private int[] CountOf(Battle battle, Citizen member)
    {
        if (battle.Counts.TryGetValue(member.Code, out var counts)) return counts;
        var days = (double)(Math.Clamp(Now, battle.Start, battle.End) - battle.Start) / Town.Day;
        var dice = Town.Dice("form", member.Code, battle.Start);
        int Gathered(double pace) => (int)(member.Zeal * pace * days);
        return [Gathered(0.6 + dice.NextDouble()), Gathered(0.3 * dice.NextDouble()), Gathered(0.2 * dice.NextDouble())];
    }

    internal sealed class BattleBook
    {
        public List<Battle> Battles { get; } = [];
        public List<Battle> Cups { get; } = [];
    }
}
