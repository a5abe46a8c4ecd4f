using System.Net;

namespace Tarnvik.Server;

/// <summary>A battle between two groups of similar strength, or a cup in which each player competes alone. Both last a week.</summary>
public sealed record Battle(int Id, string First, string Second, long Start, long End)
{
    /// <summary>The three scores that each real player has sent, by player code.</summary>
    public Dictionary<string, int[]> Counts { get; set; } = [];

    /// <summary>
    /// The part of <see cref="Counts"/> that players had won before they left a group. Their games may still include it in later scores.
    /// </summary>
    public Dictionary<string, int[]> Earlier { get; set; } = [];

    public List<Legacy> Legacies { get; set; } = [];

    /// <summary>The simulated players in a cup. Null in a battle between groups.</summary>
    public Rivals? Rivals { get; set; }

    /// <summary>True once one of several real players has seen the final result. After that it no longer changes.</summary>
    public bool IsDecided { get; set; }

    public bool Has(string group) => group == First || group == Second;
}

/// <summary>The scores that a player had won for a group before leaving it.</summary>
public sealed record Legacy(string Side, long Time, int[] Counts);

/// <summary>
/// The weekly battles between groups, and the maker's cup for single players. Both begin on Saturday morning and end before Friday, the day
/// of the results.
/// </summary>
public sealed class BattleService : TownService
{
    private const int CountKinds = 3, IdsInWeek = 1000, CupResidents = 29, MinCupLevel = 100;

    /// <summary>The number of won levels from which a player can see the battles, even without a group.</summary>
    private const int UnlockLevel = 25;

    /// <summary>In seconds since 1970, which began on a Thursday.</summary>
    private const int FirstSaturday = 2 * Town.Day;

    private readonly BattleBook data;

    public BattleService(Town town) : base(town)
    {
        data = town.Data<BattleBook>();

        Answer(Endpoints.myGrpBattle_, asked =>
        {
            if (Town.GroupOf(asked["code_GRP"]) is not { } group) return "";
            var battle = BattleOf(group);
            return Row([.. HeaderFields(battle), battle.Start, DurationHours(battle), battle.End, 1]);
        });
        Receive(Endpoints.updateUserInGrpBattle, asked => RecordCounts(FindById(data.Battles, asked.Int("id_Battle")), asked, ""));
        Answer(Endpoints.displayResultMyGrpBattle, asked =>
        {
            var battle = FindById(data.Battles, asked.Int("id_Battle"));
            string[] sides = [battle.First, battle.Second];
            battle.IsDecided |= Now >= battle.End && Town.Citizens.Count(one => !one.IsResident && battle.Has(one.GroupCode)) > 1;
            return Rows(sides, code => [code, .. Totals(battle, code), CountFighters(battle, code)]);
        });
        Answer(Endpoints.displayUsersOfGrpBattle, asked =>
        {
            var kind = Math.Clamp(asked["metrix"].LastOrDefault('1') - '1', 0, CountKinds - 1);
            var members = Town.GroupOf(asked["code_GRP"]) is { } group ? Town.Members(group) : [];
            var battle = FindById(data.Battles, asked.Int("id_Battle"));
            return StandingRows(members.Select(member => (member.Code, CountsOf(battle, member)[kind])));
        });

        Answer(Endpoints.myTVKcup_, _ =>
        {
            var cup = FindOrCreate(data.Cups, ThisWeek, ThisWeek, static () => ("", ""));
            return Row(cup.Id, cup.Start, DurationHours(cup), cup.End, 1);
        });
        Receive(Endpoints.updateUserInTVKcup, asked => RecordCounts(FindById(data.Cups, asked.Int("id_TVK")), asked, "_TVK"));
        Answer(Endpoints.displayUsersOfTVKcup, asked =>
        {
            var cup = FindById(data.Cups, asked.Int("id_TVK"));
            var rivals = cup.Rivals ??= CreateRivals(cup);
            return StandingRows(cup.Counts.Select(static one => (one.Key, one.Value[0]))
                .Concat(rivals.Goals.Keys.Select(code => (code, rivals.StarsOf(Town, code, Now)))));
        });
    }

    public static bool IsOpenFor(Citizen player) => player.Level >= UnlockLevel;

    private int ThisWeek => (int)((Now - FirstSaturday) / Town.Week);

    /// <summary>The group's battle of this week. Both groups in it share the same object.</summary>
    public Battle BattleOf(TownGroup group) => BattleOf(group, ThisWeek);

    /// <summary>This week's battle, or last week's on a Saturday, when the new scores are still zero.</summary>
    public Battle BattleForNews(TownGroup group) =>
        BattleOf(group, Now < SaturdayOf(ThisWeek) + Town.Day ? ThisWeek - 1 : ThisWeek);

    private Battle BattleOf(TownGroup group, int week) => FindBattle(group, week)
        ?? FindOrCreate(data.Battles, week, week * IdsInWeek + group.Number % IdsInWeek, () => (group.Code, ChooseRival(group, week).Code));

    private static long SaturdayOf(int week) => (long)week * Town.Week + FirstSaturday;

    /// <summary>The first fields of every battle record: its ID, and the codes and names of both groups.</summary>
    public object[] HeaderFields(Battle battle) =>
        [battle.Id, battle.First, battle.Second, Town.RequireGroup(battle.First).Name, Town.RequireGroup(battle.Second).Name];

    /// <summary>The three scores of one side, including those of players who have left it since the battle began.</summary>
    /// <param name="time">Up to when simulated players are counted, or null for now. Real players always count with their latest scores.</param>
    public int[] Totals(Battle battle, string group, long? time = null)
    {
        var counts = Town.Members(Town.RequireGroup(group)).Select(member => CountsOf(battle, member, time))
            .Concat(battle.Legacies.Where(legacy => legacy.Side == group).Select(static legacy => legacy.Counts)).ToArray();
        return [.. Enumerable.Range(0, CountKinds).Select(kind => counts.Sum(count => count[kind]))];
    }

    /// <summary>The group's lead in stars at this time, and its rival's name. Null if there was no battle, or no game has requested it yet.</summary>
    public (int Lead, string Rival)? StandingOf(TownGroup group, long time)
    {
        var running = data.Battles.Where(battle => battle.Has(group.Code) && time >= battle.Start && time < battle.End);
        if (running.MaxBy(battle => battle.First == group.Code) is not { } battle) return null;
        var rival = Town.RequireGroup(battle.First == group.Code ? battle.Second : battle.First);
        return (Totals(battle, group.Code, time)[0] - Totals(battle, rival.Code, time)[0], rival.Name);
    }

    /// <summary>Call this before a player leaves a group, so that the group keeps the player's scores.</summary>
    public void SaveLeaverCounts(Citizen leaver, long time)
    {
        foreach (var battle in data.Battles.Where(battle => battle.Has(leaver.GroupCode) && leaver.Joined < battle.End && time > battle.Start))
        {
            battle.Legacies.Add(new(leaver.GroupCode, time, CountsOf(battle, leaver)));
            if (battle.Counts.TryGetValue(leaver.Code, out var counts)) battle.Earlier[leaver.Code] = counts;
        }
    }

    private Battle? FindBattle(TownGroup group, int week) =>
        data.Battles.Where(battle => battle.Id / IdsInWeek == week && battle.Has(group.Code)).MaxBy(battle => battle.First == group.Code);

    /// <summary>The number of members who fight for this side, or did when the battle ended.</summary>
    private int CountFighters(Battle battle, string group) =>
        Town.Members(Town.RequireGroup(group)).Count(member => member.Joined < battle.End)
        + battle.Legacies.Count(legacy => legacy.Side == group && legacy.Time >= battle.End);

    private Battle FindOrCreate(List<Battle> battles, int week, int id, Func<(string First, string Second)> sides)
    {
        if (battles.Find(battle => battle.Id == id) is { } known) return known;
        var saturday = SaturdayOf(week);
        var (first, second) = sides();
        // Real players may request a result much later, so their battles are kept for a year, and all others for two weeks.
        string[] watched = [.. Town.GroupsWithPlayers.Select(static group => group.Code)];
        battles.RemoveAll(old => old.End < saturday - (old.Counts.Count > 0 || watched.Any(old.Has) ? 52 : 2) * Town.Week);
        battles.Add(new Battle(id, first, second, saturday + 8 * Town.Hour, saturday + 6 * Town.Day));
        return battles[^1];
    }

    /// <summary>
    /// Chooses a group whose simulated players are about as strong, so that the real players' stars decide. A group with a real player is
    /// preferred, even if it is a little less similar. If all groups have a battle this week, one without real players gets a second
    /// battle.
    /// </summary>
    private TownGroup ChooseRival(TownGroup group, int week)
    {
        const int Near = 3, NearForPlayers = 9;
        int Zeal(TownGroup one) => Town.Citizens.Sum(citizen => citizen.GroupCode == one.Code ? citizen.Zeal : 0);
        var own = Zeal(group);
        var others = Town.Groups.Where(other => other != group && Zeal(other) > 0).ToLookup(other => FindBattle(other, week) == null);
        var areFree = others[true].Any();
        var near = others[areFree].OrderBy(other => Math.Abs(Zeal(other) - own)).Take(NearForPlayers).ToLookup(Town.GroupsWithPlayers.Contains);
        return areFree && near[true].Any() || !near[false].Any()
            ? near[true].First()
            : Pick(Town.RandomFor("rival", group.Code, week), [.. near[false].Take(Near)]);
    }

    private static Battle FindById(List<Battle> battles, int id) =>
        battles.Find(battle => battle.Id == id) ?? throw new RequestException(HttpStatusCode.NotFound, "no such battle");

    private static long DurationHours(Battle battle) => (battle.End - battle.Start) / Town.Hour;

    /// <summary>Scores never decrease here, as a game counts from 0 again if its clock was set back.</summary>
    private static void RecordCounts(Battle battle, Request asked, string ending)
    {
        if (battle.IsDecided) return;
        var code = asked["code_user"];
        int[] sent = [.. Enumerable.Range(1, CountKinds).Select(kind => asked.Int($"metrix{kind}{ending}"))];
        // The player's game has taken part in another battle since, and counts from 0 again for this one.
        if (battle.Earlier.TryGetValue(code, out var earlier) && sent[0] < earlier[0])
        {
            battle.Earlier.Remove(code);
            battle.Counts.Remove(code);
        }
        battle.Counts[code] = [.. battle.Counts.GetValueOrDefault(code, new int[CountKinds]).Zip(sent, Math.Max)];
    }

    private string StandingRows(IEnumerable<(string Code, int Count)> some) =>
        Rows(some.OrderByDescending(static one => one.Count), one => [one.Code, Town.FindOrAdd(one.Code).Name, one.Count]);

    private Rivals CreateRivals(Battle cup)
    {
        Citizen[] able = [.. Town.Residents.Where(static resident => resident.Level >= MinCupLevel)];
        Town.RandomFor("cup", cup.Id).Shuffle(able);
        return Rivals.Create(Town, able.Take(CupResidents), cup.Start, cup.End);
    }

    /// <summary>
    /// A member's scores for their current group. Real players send theirs. Those of simulated players grow steadily, at a different pace
    /// each week.
    /// </summary>
    private int[] CountsOf(Battle battle, Citizen member, long? time = null)
    {
        if (battle.Counts.TryGetValue(member.Code, out var counts))
        {
            return [.. counts.Zip(battle.Earlier.GetValueOrDefault(member.Code, new int[CountKinds]), static (all, earlier) => all - earlier)];
        }
        var days = (double)(Math.Clamp(time ?? Now, battle.Start, battle.End) - Math.Clamp(member.Joined, battle.Start, battle.End)) / Town.Day;
        var dice = Town.RandomFor("form", member.Code, battle.Start);
        int Gathered(double pace) => (int)(member.Zeal * pace * days);
        return [Gathered(0.6 + dice.NextDouble()), Gathered(0.3 * dice.NextDouble()), Gathered(0.2 * dice.NextDouble())];
    }

    internal sealed class BattleBook
    {
        public List<Battle> Battles { get; } = [];
        public List<Battle> Cups { get; } = [];
    }
}
