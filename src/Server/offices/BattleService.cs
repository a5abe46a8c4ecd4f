using System.Net;

namespace Tarnvik.Server;

/// <summary>A group against one of about its size, for a week.</summary>
public sealed record Battle(int Id, string First, string Second, long Start, long End)
{
    /// <summary>The three counts that each real player has sent.</summary>
    public Dictionary<string, int[]> Counts { get; set; } = [];

    /// <summary>What of these had been won when the player left a side. It stays there, and a game may still count on from it.</summary>
    public Dictionary<string, int[]> Earlier { get; set; } = [];

    public List<Legacy> Legacies { get; set; } = [];

    /// <summary>Of a cup, in which each fights alone.</summary>
    public Rivals? Rivals { get; set; }

    /// <summary>One of several players has heard the result: nothing changes it any more.</summary>
    public bool IsDecided { get; set; }

    public bool Has(string group) => group == First || group == Second;
}

/// <summary>What somebody had gathered for their side when they left it.</summary>
public sealed record Legacy(string Side, long Time, int[] Counts);

/// <summary>The battles of the groups and the maker's cup. Both begin on Saturday morning and leave Friday for the result.</summary>
public sealed class BattleService : TownService
{
    private const int CountKinds = 3, IdsInWeek = 1000, CupResidents = 29, MinCupLevel = 100;

    /// <summary>Won levels from which the battles can be seen, also by who may join a group only later on the same day.</summary>
    private const int UnlockLevel = 25;

    /// <summary>1970 began on a Thursday.</summary>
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

    /// <summary>That of this week. Both sides have the same.</summary>
    public Battle BattleOf(TownGroup group) => BattleOf(group, ThisWeek);

    /// <summary>The last of which there is something to tell: on its first day a battle stands at nothing.</summary>
    public Battle BattleForNews(TownGroup group) =>
        BattleOf(group, Now < SaturdayOf(ThisWeek) + Town.Day ? ThisWeek - 1 : ThisWeek);

    private Battle BattleOf(TownGroup group, int week) => FindBattle(group, week)
        ?? FindOrCreate(data.Battles, week, week * IdsInWeek + group.Number % IdsInWeek, () => (group.Code, ChooseRival(group, week).Code));

    private static long SaturdayOf(int week) => (long)week * Town.Week + FirstSaturday;

    /// <summary>How every record of a battle begins: its number, the codes of both groups, and their names.</summary>
    public object[] HeaderFields(Battle battle) =>
        [battle.Id, battle.First, battle.Second, Town.RequireGroup(battle.First).Name, Town.RequireGroup(battle.Second).Name];

    /// <summary>The three counts of one side: those of its members, and of who has left it since the battle began.</summary>
    /// <param name="time">Null for now. Until when a resident has gathered; of the players only the last counts are known.</param>
    public int[] Totals(Battle battle, string group, long? time = null)
    {
        var counts = Town.Members(Town.RequireGroup(group)).Select(member => CountsOf(battle, member, time))
            .Concat(battle.Legacies.Where(legacy => legacy.Side == group).Select(static legacy => legacy.Counts)).ToArray();
        return [.. Enumerable.Range(0, CountKinds).Select(kind => counts.Sum(count => count[kind]))];
    }

    /// <summary>By how many stars a group led at some moment, and whom it fought; null when no battle ran that anybody has asked for.</summary>
    public (int Lead, string Rival)? StandingOf(TownGroup group, long time)
    {
        var running = data.Battles.Where(battle => battle.Has(group.Code) && time >= battle.Start && time < battle.End);
        if (running.MaxBy(battle => battle.First == group.Code) is not { } battle) return null;
        var rival = Town.RequireGroup(battle.First == group.Code ? battle.Second : battle.First);
        return (Totals(battle, group.Code, time)[0] - Totals(battle, rival.Code, time)[0], rival.Name);
    }

    /// <summary>Somebody is about to leave their group. What they have gathered for it stays there.</summary>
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

    /// <summary>How many fight for a side, or did at the end.</summary>
    private int CountFighters(Battle battle, string group) =>
        Town.Members(Town.RequireGroup(group)).Count(member => member.Joined < battle.End)
        + battle.Legacies.Count(legacy => legacy.Side == group && legacy.Time >= battle.End);

    private Battle FindOrCreate(List<Battle> battles, int week, int id, Func<(string First, string Second)> sides)
    {
        if (battles.Find(battle => battle.Id == id) is { } known) return known;
        var saturday = SaturdayOf(week);
        var (first, second) = sides();
        // Who has taken part may come back for the result much later, on whichever side they were.
        string[] watched = [.. Town.GroupsWithPlayers.Select(static group => group.Code)];
        battles.RemoveAll(old => old.End < saturday - (old.Counts.Count > 0 || watched.Any(old.Has) ? 52 : 2) * Town.Week);
        battles.Add(new Battle(id, first, second, saturday + 8 * Town.Hour, saturday + 6 * Town.Day));
        return battles[^1];
    }

    /// <summary>
    /// One of the three whose residents play most like the group's own, so that the players' stars decide. A group that has a player,
    /// too, may differ a little more. Only where all are fighting already does one get a second battle, of which no player sees the first.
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

    /// <summary>What has been counted stays: a game whose clock was set back begins at 0 again.</summary>
    private static void RecordCounts(Battle battle, Request asked, string ending)
    {
        if (battle.IsDecided) return;
        var code = asked["code_user"];
        int[] sent = [.. Enumerable.Range(1, CountKinds).Select(kind => asked.Int($"metrix{kind}{ending}"))];
        // A game that has been in another battle since has forgotten what it had counted for this one.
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
    /// For the group in which somebody is now. Players send theirs; a resident gathers by the hour, some weeks more than others.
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
