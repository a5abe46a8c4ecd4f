using System.Net;
using Tarnvik.Common;

namespace Tarnvik.Server;

/// <summary>A weekly battle for stars between two groups of similar strength, or a weekly cup in which each player competes alone.</summary>
public sealed record Battle(int Id, string First, string Second, long Start, long End)
{
    /// <summary>Maps each real player's code to the three scores that the player's game has sent: stars, won matches and won challenges.</summary>
    public Dictionary<string, int[]> Counts { get; set; } = [];

    /// <summary>Maps player codes to the scores that don't count for the player's current group, because the player won them before joining it.</summary>
    public Dictionary<string, int[]> Earlier { get; set; } = [];

    /// <summary>The scores of players who have left their group. These scores still count for the group that the player left.</summary>
    public List<FormerMemberScores> Legacies { get; set; } = [];

    /// <summary>The scores of the simulated players in a cup. Null in a battle between groups.</summary>
    public SimulatedCupScores? Rivals { get; set; }

    /// <summary>True if the result is final. Scores that arrive later are ignored.</summary>
    public bool IsDecided { get; set; }

    public bool HasGroup(string groupCode) => groupCode == First || groupCode == Second;
}

/// <summary>The scores that a player had won for a group before leaving it. They still count for the group.</summary>
public sealed record FormerMemberScores(string Side, long Time, int[] Counts);

/// <summary>Runs the weekly battles between groups, and a weekly cup for single players.</summary>
public sealed class BattleService : LocalServerService
{
    private const int ScoreKindCount = 3, BattleIdsPerWeek = 1000, SimulatedCupPlayerCount = 29, MinCupLevel = 100;

    /// <summary>The number of levels that a player must have won to see the battles.</summary>
    private const int RequiredLevel = 25;

    /// <summary>The start of the first Saturday in 1970, in seconds since 1970-01-01, which was a Thursday.</summary>
    private const int FirstSaturdayOf1970UnixSeconds = 2 * ServerState.SecondsPerDay;

    private readonly BattleBook data;

    public BattleService(ServerState state) : base(state)
    {
        data = state.GetOrCreateData<BattleBook>();

        AddRequestHandler(Endpoints.myGrpBattle_, request =>
        {
            if (State.FindGroup(request["code_GRP"]) is not { } group) return "";
            var battle = GetBattle(group);
            return FormatRecord([.. GetBattleIdAndGroups(battle), battle.Start, GetDurationHours(battle), battle.End, 1]);
        });
        AddHandlerWithoutResponse(
            Endpoints.updateUserInGrpBattle, request => SaveSentScores(FindBattleById(data.Battles, request.ReadInt("id_Battle")), request, ""));
        AddRequestHandler(Endpoints.displayResultMyGrpBattle, request =>
        {
            var battle = FindBattleById(data.Battles, request.ReadInt("id_Battle"));
            string[] sides = [battle.First, battle.Second];
            // Several real players may request this result. Make it final at the first request after the battle, so that they all get the same result.
            battle.IsDecided |= Now >= battle.End && State.AllPlayers.Count(player => !player.IsSimulated && battle.HasGroup(player.GroupCode)) > 1;
            return FormatRecords(sides, code => [code, .. GetGroupScores(battle, code), CountBattleMembers(battle, code)]);
        });
        AddRequestHandler(Endpoints.displayUsersOfGrpBattle, request =>
        {
            var kind = Math.Clamp(request["metrix"].LastOrDefault('1') - '1', 0, ScoreKindCount - 1);
            var members = State.FindGroup(request["code_GRP"]) is { } group ? State.GetMembers(group) : [];
            var battle = FindBattleById(data.Battles, request.ReadInt("id_Battle"));
            return FormatStandings(members.Select(member => (member.Code, GetMemberScores(battle, member)[kind])));
        });

        AddRequestHandler(Endpoints.myTVKcup_, _ =>
        {
            // This request can also arrive in other weeks, for example if the player's computer was asleep when the last cup ended.
            if (!PersianDate.IsInFirstWeekOfMonth(DateTime.UnixEpoch.AddSeconds(Now))) return "";
            var cup = FindOrCreateBattle(data.Cups, CurrentWeekNumber, CurrentWeekNumber, static () => ("", ""));
            return FormatRecord(cup.Id, cup.Start, GetDurationHours(cup), cup.End, 1);
        });
        AddHandlerWithoutResponse(
            Endpoints.updateUserInTVKcup, request => SaveSentScores(FindBattleById(data.Cups, request.ReadInt("id_TVK")), request, "_TVK"));
        AddRequestHandler(Endpoints.displayUsersOfTVKcup, request =>
        {
            var cup = FindBattleById(data.Cups, request.ReadInt("id_TVK"));
            var rivals = cup.Rivals ??= CreateSimulatedCupScores(cup);
            return FormatStandings(cup.Counts.Select(static count => (count.Key, count.Value[0]))
                .Concat(rivals.Goals.Keys.Select(code => (code, rivals.GetStars(State, code, Now)))));
        });
    }

    public static bool CanSeeBattles(ServerPlayer player) => player.Level >= RequiredLevel;

    private int CurrentWeekNumber => (int)((Now - FirstSaturdayOf1970UnixSeconds) / ServerState.SecondsPerWeek);

    /// <summary>Returns the group's battle of this week. If the group has none yet, chooses a rival group and creates the battle.</summary>
    public Battle GetBattle(PlayerGroup group) => GetBattle(group, CurrentWeekNumber);

    /// <summary>
    /// Returns the group's battle to show in the news. On Saturday, the first day of the week, this is last week's battle, because the new one has hardly
    /// begun.
    /// </summary>
    public Battle GetBattleToShowInNews(PlayerGroup group) =>
        GetBattle(group, Now < GetWeekStartTime(CurrentWeekNumber) + ServerState.SecondsPerDay ? CurrentWeekNumber - 1 : CurrentWeekNumber);

    private Battle GetBattle(PlayerGroup group, int weekNumber) => FindBattle(group, weekNumber)
        ?? FindOrCreateBattle(data.Battles, weekNumber, weekNumber * BattleIdsPerWeek + group.Number % BattleIdsPerWeek,
            () => (group.Code, ChooseRivalGroup(group, weekNumber).Code));

    private static long GetWeekStartTime(int weekNumber) => (long)weekNumber * ServerState.SecondsPerWeek + FirstSaturdayOf1970UnixSeconds;

    /// <summary>Returns the battle's ID, and the codes and names of both groups. In responses, a battle's record begins with these fields.</summary>
    public object[] GetBattleIdAndGroups(Battle battle) =>
        [battle.Id, battle.First, battle.Second, State.GetExistingGroup(battle.First).Name, State.GetExistingGroup(battle.Second).Name];

    /// <summary>
    /// Returns a group's total stars, won matches and won challenges in a battle. The scores that former members won for the group still count.
    /// </summary>
    /// <param name="time">The scores of simulated players are calculated for this time, or for the current time if this is null. For real players, the latest
    /// scores always count.</param>
    public int[] GetGroupScores(Battle battle, string groupCode, long? time = null)
    {
        var memberScores = State.GetMembers(State.GetExistingGroup(groupCode)).Select(member => GetMemberScores(battle, member, time))
            .Concat(battle.Legacies.Where(formerMember => formerMember.Side == groupCode).Select(static formerMember => formerMember.Counts)).ToArray();
        return [.. Enumerable.Range(0, ScoreKindCount).Select(kind => memberScores.Sum(count => count[kind]))];
    }

    /// <summary>Returns the group's lead in stars and the rival group's name. Null if no battle is running.</summary>
    public (int Lead, string Rival)? FindBattleStanding(PlayerGroup group, long time)
    {
        var runningBattles = data.Battles.Where(battle => battle.HasGroup(group.Code) && time >= battle.Start && time < battle.End);
        // The server creates a battle only when a client first requests it, so this group may have no battle yet.
        if (runningBattles.MaxBy(battle => battle.First == group.Code) is not { } battle) return null;
        var rival = State.GetExistingGroup(battle.First == group.Code ? battle.Second : battle.First);
        return (GetGroupScores(battle, group.Code, time)[0] - GetGroupScores(battle, rival.Code, time)[0], rival.Name);
    }

    /// <summary>
    /// Lets a player's scores still count for the group that the player is about to leave. Call this before removing the player from the group.
    /// </summary>
    public void SaveScoresOfLeavingMember(ServerPlayer leaver, long time)
    {
        foreach (var battle in data.Battles.Where(battle => battle.HasGroup(leaver.GroupCode) && leaver.Joined < battle.End && time > battle.Start))
        {
            battle.Legacies.Add(new(leaver.GroupCode, time, GetMemberScores(battle, leaver)));
            if (battle.Counts.TryGetValue(leaver.Code, out var scores)) battle.Earlier[leaver.Code] = scores;
        }
    }

    private Battle? FindBattle(PlayerGroup group, int weekNumber) =>
        data.Battles.Where(battle => battle.Id / BattleIdsPerWeek == weekNumber && battle.HasGroup(group.Code)).MaxBy(battle => battle.First == group.Code);

    /// <summary>Returns how many members the group had at the end of the battle, including those who have left since.</summary>
    private int CountBattleMembers(Battle battle, string groupCode) =>
        State.GetMembers(State.GetExistingGroup(groupCode)).Count(member => member.Joined < battle.End)
        + battle.Legacies.Count(formerMember => formerMember.Side == groupCode && formerMember.Time >= battle.End);

    private Battle FindOrCreateBattle(List<Battle> battles, int weekNumber, int id, Func<(string First, string Second)> chooseGroups)
    {
        if (battles.Find(battle => battle.Id == id) is { } existingBattle) return existingBattle;
        var saturday = GetWeekStartTime(weekNumber);
        var (first, second) = chooseGroups();
        // Real players may request a result much later. So keep the cups and the battles of real players' groups for a year, and all other battles for two
        // weeks. Even keep cups without scores, because a game may send its scores only when it requests the result.
        string[] realPlayerGroupCodes = [.. State.GroupsWithRealPlayers.Select(static group => group.Code)];
        battles.RemoveAll(oldBattle => oldBattle.End < saturday
            - (battles == data.Cups || oldBattle.Counts.Count > 0 || realPlayerGroupCodes.Any(oldBattle.HasGroup) ? 52 : 2) * ServerState.SecondsPerWeek);
        // The battle lasts from Saturday morning to the end of Thursday, so that the result can be shown on Friday.
        battles.Add(new Battle(id, first, second, saturday + 8 * ServerState.SecondsPerHour, saturday + 6 * ServerState.SecondsPerDay));
        return battles[^1];
    }

    /// <summary>
    /// Chooses a rival group whose simulated players are about as strong as this group's. Their scores nearly cancel out, so the real players decide the
    /// battle.
    /// </summary>
    private PlayerGroup ChooseRivalGroup(PlayerGroup group, int weekNumber)
    {
        const int SimilarGroupCount = 3, SimilarPlayerGroupCount = 9;
        int GetStrength(PlayerGroup candidate) => State.AllPlayers.Sum(player => player.GroupCode == candidate.Code ? player.Zeal : 0);
        var ownStrength = GetStrength(group);
        var groupsByAvailability = State.Groups.Where(other => other != group && GetStrength(other) > 0)
            .ToLookup(other => FindBattle(other, weekNumber) == null);
        var hasFreeGroups = groupsByAvailability[true].Any();
        var similarGroups = groupsByAvailability[hasFreeGroups].OrderBy(other => Math.Abs(GetStrength(other) - ownStrength)).Take(SimilarPlayerGroupCount)
            .ToLookup(State.GroupsWithRealPlayers.Contains);
        // Prefer a rival group with real players. If all groups already have a battle, prefer one without real players, because nobody there notices a second
        // battle.
        return hasFreeGroups && similarGroups[true].Any() || !similarGroups[false].Any()
            ? similarGroups[true].First()
            : PickRandom(State.CreateRandom("rival", group.Code, weekNumber), [.. similarGroups[false].Take(SimilarGroupCount)]);
    }

    private static Battle FindBattleById(List<Battle> battles, int id) =>
        battles.Find(battle => battle.Id == id) ?? throw new RequestRefusedException(HttpStatusCode.NotFound, "no such battle");

    private static long GetDurationHours(Battle battle) => (battle.End - battle.Start) / ServerState.SecondsPerHour;

    private static void SaveSentScores(Battle battle, Request request, string parameterSuffix)
    {
        if (battle.IsDecided) return;
        var playerCode = request["code_user"];
        int[] sentScores = [.. Enumerable.Range(1, ScoreKindCount).Select(kind => request.ReadInt($"metrix{kind}{parameterSuffix}"))];
        // Earlier holds the player's scores from before joining the current group. A lower score means that the game has started counting from 0 again.
        if (battle.Earlier.TryGetValue(playerCode, out var earlier) && sentScores[0] < earlier[0])
        {
            battle.Earlier.Remove(playerCode);
            battle.Counts.Remove(playerCode);
        }
        // Keep the higher value of each score. The game may send lower scores after the battle has ended or the device's clock has changed.
        battle.Counts[playerCode] = [.. battle.Counts.GetValueOrDefault(playerCode, new int[ScoreKindCount]).Zip(sentScores, Math.Max)];
    }

    private string FormatStandings(IEnumerable<(string Code, int Count)> scores) =>
        FormatRecords(scores.OrderByDescending(static score => score.Count),
            candidate => [candidate.Code, State.FindOrAddPlayer(candidate.Code).Name, candidate.Count]);

    private SimulatedCupScores CreateSimulatedCupScores(Battle cup)
    {
        ServerPlayer[] simulatedPlayers = [.. State.SimulatedPlayers.Where(static simulatedPlayer => simulatedPlayer.Level >= MinCupLevel)];
        State.CreateRandom("cup", cup.Id).Shuffle(simulatedPlayers);
        return SimulatedCupScores.Create(State, simulatedPlayers.Take(SimulatedCupPlayerCount), cup.Start, cup.End);
    }

    /// <summary>Returns the three scores that a member has won for their current group.</summary>
    private int[] GetMemberScores(Battle battle, ServerPlayer member, long? time = null)
    {
        if (battle.Counts.TryGetValue(member.Code, out var sentScores))
        {
            return [.. sentScores.Zip(battle.Earlier.GetValueOrDefault(member.Code, new int[ScoreKindCount]), static (all, earlier) => all - earlier)];
        }
        // The scores of simulated players grow steadily, at a different pace each week.
        var days = (double)(Math.Clamp(time ?? Now, battle.Start, battle.End) - Math.Clamp(member.Joined, battle.Start, battle.End))
            / ServerState.SecondsPerDay;
        var random = State.CreateRandom("form", member.Code, battle.Start);
        int CalculateScore(double scorePerDay) => (int)(member.Zeal * scorePerDay * days);
        return [CalculateScore(0.6 + random.NextDouble()), CalculateScore(0.3 * random.NextDouble()), CalculateScore(0.2 * random.NextDouble())];
    }

    internal sealed class BattleBook
    {
        public List<Battle> Battles { get; } = [];
        public List<Battle> Cups { get; } = [];
    }
}
