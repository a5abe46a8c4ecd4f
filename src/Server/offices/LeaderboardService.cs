namespace Tarnvik.Server;

public sealed partial class Citizen
{
    /// <summary>How often the player has won each honour, by its name.</summary>
    public Dictionary<string, int> Honors { get; } = [];
}

/// <summary>Leaderboards, honours and profiles. Also lets simulated players win levels every day.</summary>
public sealed class LeaderboardService : TownService
{
    /// <summary>From this level on, simulated players win cups instead of levels.</summary>
    public const int LastLevel = Progression.Main_marhaleHA.number_start_marhaleCup;

    private const string BigChallenge = "ch_big2";

    /// <summary>The number of cup steps that win the next level cup. After the last level cup, the first one comes again.</summary>
    private const int StepsPerLevelCup = 5, LevelCupCount = 12;

    private readonly ResultBook results;

    public LeaderboardService(Town town) : base(town)
    {
        results = town.Data<ResultBook>();

        Answer(Endpoints.displayUsersLeader, _ => Rows(RankedPlayers.Take(LeaderboardRows), (player, place) =>
            [player.Code, player.Name, "", Town.GroupName(player), player.Cup, player.Level, Shoe(place)]));
        Answer(Endpoints.displayGroupsLeader, _ => Rows(RankedGroups.Take(LeaderboardRows), group => [group.Code, group.Name, Score(group)]));
        Answer(Endpoints.myRankCupStep_, asked =>
        {
            var player = PlayerOf(asked);
            return Row(RankOf(player), player.Code, player.Cup);
        });
        Answer(Endpoints.myRank_, asked =>
        {
            var player = PlayerOf(asked);
            return Row(RankOf(player), "", player.Name, Town.GroupName(player), player.Level, player.Cup);
        });
        Answer(Endpoints.myRankGRP_, asked => Town.GroupOf(asked["code_GRP"]) is { } group
            ? Row(Rank(RankedGroups, group), "", group.Name, Score(group))
            : Row(0, "", TownGroup.None, 0));

        Answer(Endpoints.displayHonor, HonorRows);
        Answer(Endpoints.displayHonor_LeaderBoard, HonorRows);
        Answer(Endpoints.displayProfile, asked => Row(asked["code_user"], PlayerOf(asked).AccessCode));
        Answer(Endpoints.addProfile, static _ => "SUCCESS");
        Receive(Endpoints.addTur_Chalesh_Result, SaveResult);
    }

    private IEnumerable<Citizen> RankedPlayers => Citizen.OrderByPoints(Town.Citizens.Where(static citizen => !citizen.IsStranger));

    private IEnumerable<TownGroup> RankedGroups => Town.Groups.OrderByDescending(Score).ThenBy(static group => group.Number);

    /// <summary>0 if the player isn't registered.</summary>
    private int RankOf(Citizen player) => player.IsStranger ? 0 : Rank(RankedPlayers, player);

    public int Score(TownGroup group) => Town.Citizens.Sum(citizen => citizen.GroupCode == group.Code ? citizen.Points : 0);

    /// <summary>The keenest simulated players win two or three levels a day, so that a real player who plays daily can overtake them.</summary>
    protected internal override void Simulate(TimeRange time)
    {
        foreach (var moment in time.Every(4 * Town.Hour))
        {
            var dice = Town.RandomFor("levels", moment);
            foreach (var resident in Town.Residents.Where(resident => dice.Next(12) < resident.Zeal))
            {
                if (resident.Level < LastLevel) resident.Level++;
                else resident.Cup++;
            }
        }
    }

    private string HonorRows(Request asked)
    {
        if (Town.Find(asked["code_user"]) is not { } player) return "";
        var honors = new Dictionary<string, int>(player.Honors);
        // The best step of all seasons, as players keep it when they start again from the bottom.
        honors[BigChallenge] = player.Climbs.Values.Append(player.Step).Append(honors.GetValueOrDefault(BigChallenge)).Max();
        for (var cup = 1; cup <= LevelCupCount; cup++) honors[$"cup_marhaleCup_{cup}"] = (player.Cup / StepsPerLevelCup + LevelCupCount - cup) / LevelCupCount;
        if (player.IsResident) AddPastHonors(player, honors);
        return Rows(honors.Where(static honor => honor.Value > 0), static honor => [honor.Key, honor.Value]);
    }

    /// <summary>Adds random honours that a simulated player seems to have won in the past.</summary>
    private void AddPastHonors(Citizen resident, Dictionary<string, int> honors)
    {
        var dice = Town.RandomFor("honors", resident.Code);
        var best = resident.IsVeteran ? 10 : 9;
        foreach (var season in (string[])["ch_big3", "ch_big4"]) honors[season] = Math.Min(dice.Next(-4, 7 + resident.Zeal), best);
        if (resident.IsVeteran) honors[BigChallenge] = best;
        foreach (var day in Enum.GetValues<DayOfWeek>().Select(NewsService.ChallengeHonor))
        {
            honors[day] = honors.GetValueOrDefault(day) + Math.Max(0, dice.Next(-2, 3 * resident.Zeal));
        }
    }

    private void SaveResult(Request asked)
    {
        if (!results.Counted.Add(asked["fc_event_id"])) return;
        var player = PlayerOf(asked);
        var honor = asked["name_Tur_Chalesh"] + asked["rank_Tur_Chalesh"];
        player.Honors[honor] = asked.Int("Statue_tedad");
        Town.Service<NewsService>().ReportHonor(player, honor, Now);
    }

    internal sealed class ResultBook
    {
        /// <summary>The event IDs of all counted results, as the game may send a result twice.</summary>
        public HashSet<string> Counted { get; } = [];
    }
}
