using Tarnvik.Football;

namespace Tarnvik.Server;

public enum NewsKind
{
    Honor,
    Pack,

    /// <summary>A football player was bought.</summary>
    Hero,

    Booster,
}

/// <summary>
/// Sends news to the game: what players have won or bought, and announcements. Each group also has its own news about its members.
/// </summary>
public sealed class NewsService : LocalServerService
{
    public const string CupRoundTrophyKey = "Cup_Step", NationalCupTrophyKey = "IranCup";

    private const int MaxNewsItemsPerResponse = 7, MaxSentMatches = 6, MaxStoredItems = 400, MaxStoredMatches = 60;

    /// <summary>Each side has this number of kicks in a football match, and so can't score more goals.</summary>
    private const int KicksPerSideInFootballMatch = 3;

    private static readonly Dictionary<NewsKind, string[]> itemNamesForPurchaseNews = new()
    {
        [NewsKind.Pack] = ["baste_ebtedaei", "baste_jazab", "baste_khafan", "baste_zur", "baste_Herfeiha", "baste_tarnviki"],
        [NewsKind.Hero] = [.. Enumerable.Range(1, 6).SelectMany(static hero => "EPT".Select(club => $"bazikon{hero};Bazikon{club}"))],
        [NewsKind.Booster] = ["ExtraMoves", "Stripes", "Bomb", "ExplodeArea", "FreeMove", "MulticolorCandy", "Marmalade", "Packages", "ExtraTime"],
    };

    private readonly NewsBook data;

    public NewsService(ServerState state) : base(state)
    {
        data = state.GetOrCreateData<NewsBook>();

        AddNewsListHandlers(Endpoints.displayTV_Total,
            (Endpoints.displayTopGrpBattle, _ => FormatGroupBattles()),
            (Endpoints.displayHonorLater, _ =>
                FormatRecords(FindLatestNews(NewsKind.Honor),
                    static candidate => [candidate.Code, candidate.Name, candidate.What, "", candidate.GroupName, candidate.Time])),
            (Endpoints.displayKharidBazikonLater, _ => FormatPurchaseNews(FindLatestNews(NewsKind.Hero))),
            (Endpoints.displayKharidPackLater, _ => FormatPurchaseNews(FindLatestNews(NewsKind.Pack))));
        AddNewsListHandlers(Endpoints.displayTV_Total_Grp,
            (Endpoints.displayMyGrpOnlineResult, FormatFootballMatches),
            (Endpoints.displayHonorGrpLater, request =>
                FormatRecords(FindLatestNews(NewsKind.Honor, request),
                    static candidate => [candidate.Code, candidate.Name, candidate.What, "", candidate.Time])),
            (Endpoints.displayKharidOptionGrpLater, request => FormatPurchaseNews(FindLatestNews(NewsKind.Booster, request))),
            (Endpoints.displayKharidPackGrpLater, request => FormatPurchaseNews(FindLatestNews(NewsKind.Pack, request))));
        AddRequestHandler(Endpoints.displayDeclaration, request => FormatRecords(CreateAnnouncements(request), static (text, number) => [number + 1, text]));

        AddHandlerWithoutResponse(Endpoints.addKharid_row, request =>
        {
            // The product IDs "Epack3" and "Epack3_shop" both stand for the third pack in the shop.
            if (request["product_id"] is not ['E', 'p', 'a', 'c', 'k', >= '1' and <= '6' and var number, ..]) return;
            AddNews(NewsKind.Pack, GetPlayer(request), itemNamesForPurchaseNews[NewsKind.Pack][number - '1'], Now);
        });
        AddHandlerWithoutResponse(Endpoints.addKharidEverything, request =>
        {
            var (category, item) = (request["kharidCategory"], request["kharid_type"]);
            if (itemNamesForPurchaseNews[NewsKind.Booster].Contains(item) || FootballCard.FindByItemCode(item) != null)
                AddNews(NewsKind.Booster, GetPlayer(request), item, Now);
            // If a football player was bought, the request's category is the club of that football player.
            else if (itemNamesForPurchaseNews[NewsKind.Hero].Contains($"{item};{category}"))
                AddNews(NewsKind.Hero, GetPlayer(request), $"{item};{category}", Now);
        });
        AddHandlerWithoutResponse(Endpoints.addOnlineResult, request =>
        {
            MatchSide CreateMatchSide(int side) => new(
                request[$"code_user{side}"], request[$"name_user{side}"],
                request[$"code_GRP{side}"], request[$"name_GRP{side}"], request.ReadInt($"tedadGoal{side}"));
            AddNews(new FootballMatch(CreateMatchSide(1), CreateMatchSide(2), Now));
        });
    }

    public void AddNews(NewsKind kind, ServerPlayer player, string itemName, long time)
    {
        AddIfNew(data.Items, new NewsItem(kind, player.Code, player.Name, player.GroupCode, State.GetGroupName(player), itemName, time));
        KeepLastItems(data.Items, MaxStoredItems);
    }

    /// <summary>Returns the key in <see cref="ServerPlayer.Honors"/> that counts the daily challenges won on this weekday.</summary>
    public static string GetDailyChallengeTrophyKey(DayOfWeek day) => $"Chalesh_{day}1";

    /// <summary>Adds a news item about a won cup round or daily challenge. Ignores other trophies, because the game's news can't show them.</summary>
    public void AddTrophyNews(ServerPlayer player, string trophyKey, long time)
    {
        // The game's news can't show the trophy for Friday's challenge.
        var isDaily = Enum.GetValues<DayOfWeek>().Any(day => day != DayOfWeek.Friday && GetDailyChallengeTrophyKey(day) == trophyKey);
        if (isDaily || trophyKey == CupRoundTrophyKey) AddNews(NewsKind.Honor, player, trophyKey, time);
    }

    /// <summary>
    /// Adds news about simulated players for each hour, such as purchases and won challenges. Each group that has a real player also gets its own news item.
    /// </summary>
    protected internal override void SimulatePlayers(TimeRange timeRange)
    {
        foreach (var hour in timeRange.GetMultiplesOf(ServerState.SecondsPerHour))
        {
            var random = State.CreateRandom("news", hour);
            var simulatedPlayers = State.SimulatedPlayers.ToArray();
            foreach (var kind in itemNamesForPurchaseNews.Keys)
                AddNews(kind, PickRandom(random, simulatedPlayers), PickRandom(random, itemNamesForPurchaseNews[kind]),
                    hour - random.Next(ServerState.SecondsPerHour));
            AddSimulatedChallengeWin(PickRandom(random, simulatedPlayers), hour - random.Next(ServerState.SecondsPerHour));
            if (random.Next(2) == 0 && Array.FindAll(simulatedPlayers, static player => player.Cup > 0) is { Length: > 0 } champions)
            {
                AddTrophyNews(PickRandom(random, champions), CupRoundTrophyKey, hour - random.Next(ServerState.SecondsPerHour));
            }
            foreach (var group in State.GroupsWithRealPlayers) AddSimulatedNews(group, random, hour - random.Next(ServerState.SecondsPerHour));
        }
    }

    public void AddSimulatedNews(PlayerGroup group, Random random, long time)
    {
        var simulatedPlayers = State.SimulatedPlayers.ToLookup(simulatedPlayer => simulatedPlayer.GroupCode == group.Code);
        if (!simulatedPlayers[true].Any()) return;
        var player = PickRandom(random, [.. simulatedPlayers[true]]);
        var kind = PickRandom(random, Enum.GetValues<NewsKind>());
        MatchSide CreateMatchSide(ServerPlayer candidate) =>
            new(candidate.Code, candidate.Name, candidate.GroupCode, State.GetGroupName(candidate), random.Next(KicksPerSideInFootballMatch + 1));
        // The kind Hero stands for the purchase of a football player. A group's news doesn't show these purchases, so add a football match instead.
        if (kind == NewsKind.Hero) AddNews(new FootballMatch(CreateMatchSide(player), CreateMatchSide(PickRandom(random, [.. simulatedPlayers[false]])), time));
        else if (kind == NewsKind.Honor) AddSimulatedChallengeWin(player, time);
        else AddNews(kind, player, PickRandom(random, itemNamesForPurchaseNews[kind]), time);
    }

    private void AddSimulatedChallengeWin(ServerPlayer simulatedPlayer, long time)
    {
        var trophyKey = GetDailyChallengeTrophyKey(DateTime.UnixEpoch.AddSeconds(time).DayOfWeek);
        // A player can win the daily challenge only once a day.
        if (data.Items.Exists(item => item.Code == simulatedPlayer.Code && item.What == trophyKey && Math.Abs(time - item.Time) < ServerState.SecondsPerDay))
            return;
        simulatedPlayer.Honors[trophyKey] = simulatedPlayer.Honors.GetValueOrDefault(trophyKey) + 1;
        AddTrophyNews(simulatedPlayer, trophyKey, time);
    }

    private IEnumerable<string> CreateAnnouncements(Request request)
    {
        const int MinGroupLevel = 20;
        if (request.ReadInt("level") < MinGroupLevel)
        {
            yield return "به ترنویک خوش آمدی!";
            yield break;
        }
        if (State.GetService<NationalCupService>().LastChampionName is { } champion) yield return $"{champion} قهرمان ماه در جام قهرمانان شد!";
        if (request["code_GRP"] == PlayerGroup.None) yield return "عضو یک گروه شو و از دوستانت قلب بگیر.";
        var leaderboards = State.GetService<LeaderboardService>();
        yield return $"گروه «{State.Groups.MaxBy(leaderboards.GetGroupScore)!.Name}» در صدر جدول است.";
        if (FindLatestNews(NewsKind.Honor).FirstOrDefault() is { } latestNews) yield return $"آفرین به {latestNews.Name} برای افتخار تازه!";
    }

    private void AddNews(FootballMatch match)
    {
        AddIfNew(data.Matches, match);
        KeepLastItems(data.Matches, MaxStoredMatches);
    }

    /// <summary>Ignores repeated news. After the clock was set back, the same hours are simulated again, with the same results.</summary>
    private static void AddIfNew<T>(List<T> news, T item)
    {
        if (!news.Contains(item)) news.Add(item);
    }

    /// <summary>Registers handlers for lists that the game can request one by one, or all in one response.</summary>
    private void AddNewsListHandlers(Endpoint combinedEndpoint, params (Endpoint Endpoint, Func<Request, string> FormatRecords)[] lists)
    {
        foreach (var (endpoint, formatRecords) in lists) AddRequestHandler(endpoint, formatRecords);
        AddRequestHandler(combinedEndpoint, request => string.Join('|', lists.Select(list => list.FormatRecords(request))));
    }

    private IEnumerable<NewsItem> FindLatestNews(NewsKind kind, Request? groupRequest = null) => OrderByNewest(
        data.Items.Where(item => item.Kind == kind && (groupRequest == null || item.Group == groupRequest["code_GRP"] && item.What != CupRoundTrophyKey)),
        static item => item.Time).Take(MaxNewsItemsPerResponse);

    private IOrderedEnumerable<T> OrderByNewest<T>(IEnumerable<T> news, Func<T, long> getTime) =>
        // Put items with a future time last. They come from a wrong clock and would otherwise stay at the top.
        news.OrderByDescending(element => getTime(element) <= Now).ThenByDescending(getTime);

    private static string FormatPurchaseNews(IEnumerable<NewsItem> newsItems) =>
        FormatRecords(newsItems, static item => [item.Code, item.Name, "", item.GroupName, .. item.What.Split(';'), item.Time]);

    private string FormatGroupBattles()
    {
        var battleService = State.GetService<BattleService>();
        // A group may be in several battles, but the news names it only once.
        var listedGroupCodes = new HashSet<string>();
        var battles = State.GroupsWithRealPlayers.Concat(State.Groups).Select(battleService.GetBattleToShowInNews)
            .Where(battle => !listedGroupCodes.Contains(battle.Second) && listedGroupCodes.Add(battle.First) && listedGroupCodes.Add(battle.Second));
        return FormatRecords(battles.Take(MaxNewsItemsPerResponse), battle =>
            [.. battleService.GetBattleIdAndGroups(battle), .. battleService.GetGroupScores(battle, battle.First),
                .. battleService.GetGroupScores(battle, battle.Second)]);
    }

    private string FormatFootballMatches(Request request) => FormatRecords(
        OrderByNewest(
            data.Matches.Where(match => match.Home.Group == request["code_GRP"] || match.Away.Group == request["code_GRP"]),
            static match => match.Time).Take(MaxSentMatches),
        static match =>
        [
            match.Home.Code, match.Home.Name, match.Away.Code, match.Away.Name,
            match.Home.Group, match.Home.GroupName, match.Away.Group, match.Away.GroupName,
            match.Home.Goals, match.Away.Goals, match.Time,
        ]);

    internal sealed record NewsItem(NewsKind Kind, string Code, string Name, string Group, string GroupName, string What, long Time);

    internal sealed record MatchSide(string Code, string Name, string Group, string GroupName, int Goals);

    internal sealed record FootballMatch(MatchSide Home, MatchSide Away, long Time);

    internal sealed class NewsBook
    {
        public List<NewsItem> Items { get; } = [];
        public List<FootballMatch> Matches { get; } = [];
    }
}
