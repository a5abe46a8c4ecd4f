/*
 * Records what players buy, win and play, and sends it as news lists for the whole town or one
 * group, together with announcements composed for the asking player. Entries come from the game's
 * reports, from callers of the public methods and from the hourly simulation, and all pass through
 * one of the two Report overloads, which append to NewsBook and then call KeepLast. Simulated
 * entries carry past times, so the readers sort at each request. Simulated challenge wins also
 * raise the counts in Citizen.Honors.
 */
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

/// <summary>The news about what players have done, for everybody and for each group, and the announcements.</summary>
public sealed class NewsService : TownService
{
    /// <summary>
    /// ReportHonor accepts CupStep, but Latest leaves it out of group lists. It drops NationalCup,
    /// which is neither a cup step nor a daily challenge.
    /// </summary>
    public const string CupStep = "Cup_Step", NationalCup = "IranCup";

    private const int MaxSentItems = 7, MaxSentMatches = 6, MaxStoredItems = 400, MaxStoredMatches = 60;

    /// <summary>
    /// Honor has no entry, because simulated honours go through AddChallengeWin or ReportHonor;
    /// looking it up here would throw. The order of the packs matters, as the digit of a product ID
    /// is their index. The football players are 6 times 3 clubs, so 18 entries from
    /// "bazikon1;BazikonE" to "bazikon6;BazikonT".
    /// </summary>
    private static readonly Dictionary<NewsKind, string[]> itemsByKind = new()
    {
        [NewsKind.Pack] = ["baste_ebtedaei", "baste_jazab", "baste_khafan", "baste_zur", "baste_Herfeiha", "baste_tarnviki"],
        [NewsKind.Hero] = [.. Enumerable.Range(1, 6).SelectMany(static hero => "EPT".Select(club => $"bazikon{hero};Bazikon{club}"))],
        [NewsKind.Booster] = ["ExtraMoves", "Stripes", "Bomb", "ExplodeArea", "FreeMove", "MulticolorCandy", "Marmalade", "Packages", "ExtraTime"],
    };

    private readonly NewsBook data;

    public NewsService(Town town) : base(town)
    {
        data = town.Data<NewsBook>();

        // The order of these lists is the order of the sections in the combined answer.
        AnswerLists(Endpoints.displayTV_Total,
            (Endpoints.displayTopGrpBattle, _ => BattleRows()),
            (Endpoints.displayHonorLater, _ =>
                Rows(Latest(NewsKind.Honor), static one => [one.Code, one.Name, one.What, "", one.GroupName, one.Time])),
            (Endpoints.displayKharidBazikonLater, _ => PurchaseRows(Latest(NewsKind.Hero))),
            (Endpoints.displayKharidPackLater, _ => PurchaseRows(Latest(NewsKind.Pack))));
        AnswerLists(Endpoints.displayTV_Total_Grp,
            (Endpoints.displayMyGrpOnlineResult, MatchRows),
            (Endpoints.displayHonorGrpLater, asked =>
                Rows(Latest(NewsKind.Honor, asked), static one => [one.Code, one.Name, one.What, "", one.Time])),
            (Endpoints.displayKharidOptionGrpLater, asked => PurchaseRows(Latest(NewsKind.Booster, asked))),
            (Endpoints.displayKharidPackGrpLater, asked => PurchaseRows(Latest(NewsKind.Pack, asked))));
        // Numbers count the announcements that this player gets, starting at 1, so the same text
        // can have different numbers for different players.
        Answer(Endpoints.displayDeclaration, asked => Rows(Announcements(asked), static (text, number) => [number + 1, text]));

        Receive(Endpoints.addKharid_row, asked =>
        {
            // "Epack3" or "Epack3_shop" is the third pack.
            if (asked["product_id"] is not ['E', 'p', 'a', 'c', 'k', >= '1' and <= '6' and var number, ..]) return;
            // "Epack3" gives '3' - '1' = 2, the third entry. The pattern admits only 1 to 6, which
            // must agree with the number of packs in the table.
            Report(NewsKind.Pack, PlayerOf(asked), itemsByKind[NewsKind.Pack][number - '1'], Now);
        });
        Receive(Endpoints.addKharidEverything, asked =>
        {
            // A purchase that is neither a booster, an option card nor a known pair of football
            // player and club is left out of the news. For example, "bazikon2" with the category
            // "BazikonP" is looked up as "bazikon2;BazikonP".
            var (category, item) = (asked["kharidCategory"], asked["kharid_type"]);
            if (itemsByKind[NewsKind.Booster].Contains(item) || OptionCard.FindByNewsName(item) != null) Report(NewsKind.Booster, PlayerOf(asked), item, Now);
            // For a football player, the category is the club.
            else if (itemsByKind[NewsKind.Hero].Contains($"{item};{category}")) Report(NewsKind.Hero, PlayerOf(asked), $"{item};{category}", Now);
        });
        Receive(Endpoints.addOnlineResult, asked =>
        {
            // The suffix 1 or 2 in the value names tells the sides apart; side 1 becomes the home
            // side.
            Side Of(int side) => new(
                asked[$"code_user{side}"], asked[$"name_user{side}"],
                asked[$"code_GRP{side}"], asked[$"name_GRP{side}"], asked.Int($"tedadGoal{side}"));
            Report(new Match(Of(1), Of(2), Now));
        });
    }

    /// <summary>
    /// Does not check whether the news can show an honour, so honours should come through
    /// ReportHonor. The group is stored as it is now and does not follow the player into another
    /// group.
    /// </summary>
    public void Report(NewsKind kind, Citizen who, string what, long time)
    {
        data.Items.Add(new Item(kind, who.Code, who.Name, who.GroupCode, Town.GroupName(who), what, time));
        KeepLast(data.Items, MaxStoredItems);
    }

    /// <summary>The name under which <see cref="Citizen.Honors"/> counts the wins in this weekday's challenge.</summary>
    public static string ChallengeHonor(DayOfWeek day) => $"Chalesh_{day}1";

    /// <summary>Ignores honours for which the news has no image. It has one for cup steps, and for the daily challenges except Friday's.</summary>
    public void ReportHonor(Citizen who, string honor, long time)
    {
        // Compares with the six names from "Chalesh_Saturday1" to "Chalesh_Thursday1";
        // ChallengeHonor must stay the source of these names, since the wins are counted under
        // them too.
        var isDaily = Enum.GetValues<DayOfWeek>().Any(day => day != DayOfWeek.Friday && ChallengeHonor(day) == honor);
        if (isDaily || honor == CupStep) Report(NewsKind.Honor, who, honor, time);
    }

    /// <summary>Adds one news item of each kind every hour, and one for each group that has a real player.</summary>
    protected internal override void Simulate(TimeRange time)
    {
        foreach (var hour in time.Every(Town.Hour))
        {
            var dice = Town.RandomFor("news", hour);
            var residents = Town.Residents.ToArray();
            // The drawn time lies within the hour that ends at this moment. The keys lack Honor,
            // hence the separate challenge win below.
            foreach (var kind in itemsByKind.Keys) Report(kind, Pick(dice, residents), Pick(dice, itemsByKind[kind]), hour - dice.Next(Town.Hour));
            AddChallengeWin(Pick(dice, residents), hour - dice.Next(Town.Hour));
            // Happens in about half of the hours, and only if some resident has a cup step to
            // show. The length check keeps Pick from drawing from an empty array.
            if (dice.Next(2) == 0 && Array.FindAll(residents, static one => one.Cup > 0) is { Length: > 0 } champions)
            {
                ReportHonor(Pick(dice, champions), CupStep, hour - dice.Next(Town.Hour));
            }
            foreach (var group in Town.GroupsWithPlayers) AddResidentNews(group, dice, hour - dice.Next(Town.Hour));
        }
    }

    /// <summary>Adds a random news item about a simulated player of this group.</summary>
    public void AddResidentNews(TownGroup group, Random dice, long time)
    {
        // True holds the residents of this group, false all others, who serve as opponents in a
        // match.
        var residents = Town.Residents.ToLookup(resident => resident.GroupCode == group.Code);
        if (!residents[true].Any()) return;
        var who = Pick(dice, [.. residents[true]]);
        // Draws from all four kinds, so Hero and Honor must branch off before the table is read:
        // Honor is missing there, and Hero becomes a match.
        var kind = Pick(dice, Enum.GetValues<NewsKind>());
        Side Of(Citizen one) => new(one.Code, one.Name, one.GroupCode, Town.GroupName(one), dice.Next(5));
        // The news of a group shows football matches instead of bought football players.
        if (kind == NewsKind.Hero) Report(new Match(Of(who), Of(Pick(dice, [.. residents[false]])), time));
        else if (kind == NewsKind.Honor) AddChallengeWin(who, time);
        else Report(kind, who, Pick(dice, itemsByKind[kind]), time);
    }

    /// <summary>Also counts the win in the simulated player's profile, so that it agrees with the news.</summary>
    private void AddChallengeWin(Citizen resident, long time)
    {
        // The weekday is that of the news item in UTC, not of the present moment, so an item dated
        // before midnight counts for the day before. Time 0 gives "Chalesh_Thursday1".
        var honor = ChallengeHonor(DateTime.UnixEpoch.AddSeconds(time).DayOfWeek);
        // A first win starts from 0 and is stored as 1. Friday's wins are counted here as well,
        // though ReportHonor then drops their news.
        resident.Honors[honor] = resident.Honors.GetValueOrDefault(honor) + 1;
        ReportHonor(resident, honor, time);
    }

    private IEnumerable<string> Announcements(Request asked)
    {
        const int GroupsOpen = 20;
        // A player at level 19 gets only the welcome; from level 20 on, the lines below apply.
        if (asked.Int("level") < GroupsOpen)
        {
            yield return "به ترنویک خوش آمدی!";
            yield break;
        }
        if (Town.Service<CupService>().LastChampion is { } champion) yield return $"{champion} قهرمان ماه در جام قهرمانان شد!";
        if (asked["code_GRP"] == TownGroup.None) yield return "عضو یک گروه شو و از دوستانت قلب بگیر.";
        var ranks = Town.Service<LeaderboardService>();
        // Needs at least one group in the town, because MaxBy returns null for an empty sequence.
        // Between equal scores the first group wins.
        yield return $"گروه «{Town.Groups.MaxBy(ranks.Score)!.Name}» در صدر جدول است.";
        if (Latest(NewsKind.Honor).FirstOrDefault() is { } last) yield return $"آفرین به {last.Name} برای افتخار تازه!";
    }

    private void Report(Match match)
    {
        data.Matches.Add(match);
        KeepLast(data.Matches, MaxStoredMatches);
    }

    /// <summary>Registers lists that can be requested one by one, or all in one answer.</summary>
    private void AnswerLists(Endpoint all, params (Endpoint Endpoint, Func<Request, string> Rows)[] lists)
    {
        // The combined answer runs the same functions as the single lists, so both forms stay
        // alike.
        foreach (var (endpoint, rows) in lists) Answer(endpoint, rows);
        Answer(all, asked => string.Join('|', lists.Select(list => list.Rows(asked))));
    }

    /// <summary>
    /// &amp;&amp; binds tighter than ||, so cup steps are left out only when a group is asked for;
    /// the list for everybody keeps them.
    /// </summary>
    private IEnumerable<Item> Latest(NewsKind kind, Request? ofGroup = null) => NewestFirst(
        data.Items.Where(item => item.Kind == kind && (ofGroup == null || item.Group == ofGroup["code_GRP"] && item.What != CupStep)),
        static item => item.Time).Take(MaxSentItems);

    /// <summary>Items with a time in the future come last. They were sent while a clock was ahead, and would hide all others.</summary>
    private IOrderedEnumerable<T> NewestFirst<T>(IEnumerable<T> news, Func<T, long> time) =>
        news.OrderByDescending(one => time(one) <= Now).ThenByDescending(time);

    /// <summary>
    /// Splitting at ';' sends player and club as two columns, so such a row has seven fields
    /// instead of six.
    /// </summary>
    private static string PurchaseRows(IEnumerable<Item> some) =>
        Rows(some, static one => [one.Code, one.Name, "", one.GroupName, .. one.What.Split(';'), one.Time]);

    private string BattleRows()
    {
        var office = Town.Service<BattleService>();
        // A group may be in several battles, but the news names it only once.
        var named = new HashSet<string>();
        // Groups with real players go first, so their battles get a place before the limit is
        // reached. The second side is checked before the first is added, so a refused battle names
        // no new group: after A against B, both B against C and C against B are refused, and C
        // remains free for a battle with D. The filter changes the set as it runs, so this query
        // may be enumerated only once.
        var battles = Town.GroupsWithPlayers.Concat(Town.Groups).Select(office.BattleForNews)
            .Where(battle => !named.Contains(battle.Second) && named.Add(battle.First) && named.Add(battle.Second));
        return Rows(battles.Take(MaxSentItems), battle =>
            [.. office.HeaderFields(battle), .. office.Totals(battle, battle.First), .. office.Totals(battle, battle.Second)]);
    }

    /// <summary>
    /// A match is listed for the groups of both sides, and the home side comes first in the row
    /// whichever group asks.
    /// </summary>
    private string MatchRows(Request asked) => Rows(
        NewestFirst(
            data.Matches.Where(match => match.Home.Group == asked["code_GRP"] || match.Away.Group == asked["code_GRP"]),
            static match => match.Time).Take(MaxSentMatches),
        static match =>
        [
            match.Home.Code, match.Home.Name, match.Away.Code, match.Away.Name,
            match.Home.Group, match.Home.GroupName, match.Away.Group, match.Away.GroupName,
            match.Home.Goals, match.Away.Goals, match.Time,
        ]);

    /// <summary>
    /// What holds an honour, a pack or a booster by name, or a football player and club joined by
    /// ';'.
    /// </summary>
    internal sealed record Item(NewsKind Kind, string Code, string Name, string Group, string GroupName, string What, long Time);

    internal sealed record Side(string Code, string Name, string Group, string GroupName, int Goals);

    internal sealed record Match(Side Home, Side Away, long Time);

    internal sealed class NewsBook
    {
        public List<Item> Items { get; } = [];
        public List<Match> Matches { get; } = [];
    }
}
