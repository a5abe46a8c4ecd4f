/*
 * Keeps one book of the town's news items and match results and answers the game's list requests
 * from it. Entries come from the game's own reports, from the hourly run in Live, and from
 * MakeNews, which other offices may call too. Both Tell overloads append an entry and then pass
 * the list to KeepLast. Made-up entries carry times in the past, so the book is not in time order,
 * and the readers filter, sort and cut it anew for each request.
 */
namespace Tarnvik.Server;

public enum NewsKind
{
    Honor,
    Pack,

    /// <summary>A football player was bought.</summary>
    Hero,

    Booster,
}

/// <summary>Who did what: the news of the town and of each group, and the announcements.</summary>
public sealed class NewsOffice : Office
{
    /// <summary>
    /// The shown limits cut a single answer after sorting. The kept limits cover the whole town, so
    /// all kinds and groups share the same 400 items.
    /// </summary>
    private const int Shown = 7, ShownMatches = 6, Kept = 400, KeptMatches = 60;

    /// <summary>
    /// Live and MakeNews draw their kinds from these keys, so a kind without an entry is never made
    /// up. The order of the packs matters, because the digit of a product ID is their index. A
    /// football player is two values joined by ';', which Purchases sends as two columns.
    /// </summary>
    private static readonly Dictionary<NewsKind, string[]> subjects = new()
    {
        [NewsKind.Honor] =
        [
            "Cup_Step", "setare1", "Chalesh_Saturday1", "Chalesh_Sunday1", "Chalesh_Monday1", "Chalesh_Tuesday1", "Chalesh_Wednesday1",
            "Chalesh_Thursday1",
        ],
        [NewsKind.Pack] = ["baste_ebtedaei", "baste_jazab", "baste_khafan", "baste_zur", "baste_Herfeiha", "baste_tarnviki"],
        [NewsKind.Hero] = ["bazikon1;BazikonE", "bazikon2;BazikonP", "bazikon3;BazikonT", "bazikon4;BazikonE", "bazikon5;BazikonP"],
        [NewsKind.Booster] = ["ExtraMoves", "Stripes", "Bomb", "ExplodeArea", "FreeMove", "MulticolorCandy", "Marmalade"],
    };

    private static readonly string[] announcements = ["به ترنویک خوش آمدی!", "با دوستانت گروه بساز و قلب بگیرید."];

    private readonly NewsBook book;

    public NewsOffice(Town town) : base(town)
    {
        book = town.Book<NewsBook>();

        // The order of these lists is the order of the sections in the combined answer, so moving
        // one changes what the game reads at that place.
        Feed(Endpoints.displayTV_Total,
            (Endpoints.displayTopGrpBattle, _ => Battles()),
            (Endpoints.displayHonorLater, _ =>
                Rows(Latest(NewsKind.Honor), static one => [one.Code, one.Name, one.What, "", one.GroupName, one.Time])),
            (Endpoints.displayKharidBazikonLater, _ => Purchases(Latest(NewsKind.Hero))),
            (Endpoints.displayKharidPackLater, _ => Purchases(Latest(NewsKind.Pack))));
        Feed(Endpoints.displayTV_Total_Grp,
            (Endpoints.displayMyGrpOnlineResult, Matches),
            (Endpoints.displayHonorGrpLater, asked =>
                Rows(Latest(NewsKind.Honor, asked), static one => [one.Code, one.Name, one.What, "", one.Time])),
            (Endpoints.displayKharidOptionGrpLater, asked => Purchases(Latest(NewsKind.Booster, asked))),
            (Endpoints.displayKharidPackGrpLater, asked => Purchases(Latest(NewsKind.Pack, asked))));
        // The index starts at 0 and the sent number at 1.
        Answer(Endpoints.displayDeclaration, static _ => Rows(announcements, static (text, number) => [number + 1, text]));

        Take(Endpoints.addKharid_row, asked =>
        {
            // "Epack3" or "Epack3_shop" is the third pack.
            if (asked["product_id"] is not ['E', 'p', 'a', 'c', 'k', >= '1' and <= '6' and var number, ..]) return;
            // For "Epack3", '3' - '1' is 2, which picks "baste_khafan". The pattern lets only 1 to
            // 6 through, which must agree with the number of packs in the table.
            Tell(NewsKind.Pack, Asker(asked), subjects[NewsKind.Pack][number - '1'], Now);
        });
        Take(Endpoints.addKharidEverything, static _ => { });
        Take(Endpoints.addOnlineResult, asked =>
        {
            // The request numbers its two sides by a suffix: "code_user1" and "tedadGoal1" belong
            // to the home side, those with 2 to the away side.
            Side Of(int side) => new(
                asked[$"code_user{side}"], asked[$"name_user{side}"],
                asked[$"code_GRP{side}"], asked[$"name_GRP{side}"], asked.Int($"tedadGoal{side}"));
            Tell(new Match(Of(1), Of(2), Now));
        });
    }

    /// <summary>
    /// Stores the group's code and name as they are now, so the item stays with that group even if
    /// the player changes groups later.
    /// </summary>
    public void Tell(NewsKind kind, Citizen who, string what, long time)
    {
        book.Items.Add(new Item(kind, who.Code, who.Name, who.GroupCode, Town.GroupName(who), what, time));
        KeepLast(book.Items, Kept);
    }

    /// <summary>Every hour something of each kind happens in the town, and one thing in each group that a player watches.</summary>
    protected internal override void Live(Stretch time)
    {
        foreach (var hour in time.Every(Town.Hour))
        {
            var dice = Town.Dice("news", hour);
            var residents = Town.Residents.ToArray();
            // Next never reaches its upper bound, so the time lies within the hour that ends at
            // this moment, and never after it.
            foreach (var kind in subjects.Keys) Tell(kind, Pick(dice, residents), Pick(dice, subjects[kind]), hour - dice.Next(Town.Hour));
            foreach (var group in Town.Watched) MakeNews(group, dice, hour - dice.Next(Town.Hour));
        }
    }

    /// <summary>Something that a resident of this group has done.</summary>
    public void MakeNews(TownGroup group, Random dice, long time)
    {
        // Splits the residents in two: true holds those of this group, false all others, who serve
        // as opponents in a match.
        var residents = Town.Residents.ToLookup(resident => resident.GroupCode == group.Code);
        if (!residents[true].Any()) return;
        var who = Pick(dice, [.. residents[true]]);
        var kind = Pick(dice, [.. subjects.Keys]);
        // Each side scores 0 to 4 goals.
        Side Of(Citizen one) => new(one.Code, one.Name, one.GroupCode, Town.GroupName(one), dice.Next(5));
        // A group's news has matches in the place of football players.
        if (kind == NewsKind.Hero) Tell(new Match(Of(who), Of(Pick(dice, [.. residents[false]])), time));
        else Tell(kind, who, Pick(dice, subjects[kind]), time);
    }

    private void Tell(Match match)
    {
        book.Matches.Add(match);
        KeepLast(book.Matches, KeptMatches);
    }

    /// <summary>Lists that can be asked for one by one, or all in one answer.</summary>
    private void Feed(Endpoint all, params (Endpoint Endpoint, Func<Asked, string> Rows)[] lists)
    {
        // Each list is registered alone, and the combined answer runs the same functions, so both
        // forms stay alike.
        foreach (var (endpoint, rows) in lists) Answer(endpoint, rows);
        Answer(all, asked => string.Join('|', lists.Select(list => list.Rows(asked))));
    }

    /// <summary>
    /// Without a request the news is the whole town's; with one, only that of the group it names.
    /// Sorting has to come before the cut, or late entries with old times would take the places.
    /// </summary>
    private IEnumerable<Item> Latest(NewsKind kind, Asked? ofGroup = null) => book.Items
        .Where(item => item.Kind == kind && (ofGroup == null || item.Group == ofGroup["code_GRP"]))
        .OrderByDescending(static item => item.Time).Take(Shown);

    /// <summary>
    /// Splitting gives a football player two columns and so a row of seven fields, while packs and
    /// boosters have six.
    /// </summary>
    private static string Purchases(IEnumerable<Item> some) =>
        Rows(some, static one => [one.Code, one.Name, "", one.GroupName, .. one.What.Split(';'), one.Time]);

    private string Battles()
    {
        var office = Town.Office<BattleOffice>();
        return Rows(Town.Groups.Take(Shown).Select(office.BattleOf), battle =>
            [.. office.Heading(battle), .. office.Totals(battle, battle.First), .. office.Totals(battle, battle.Second)]);
    }

    /// <summary>
    /// A match shows up for the groups of both sides. The home side comes first in the row,
    /// whichever group asks.
    /// </summary>
    private string Matches(Asked asked) => Rows(
        book.Matches.Where(match => match.Home.Group == asked["code_GRP"] || match.Away.Group == asked["code_GRP"])
            .OrderByDescending(static match => match.Time).Take(ShownMatches),
        static match =>
        [
            match.Home.Code, match.Home.Name, match.Away.Code, match.Away.Name,
            match.Home.Group, match.Home.GroupName, match.Away.Group, match.Away.GroupName,
            match.Home.Goals, match.Away.Goals, match.Time,
        ]);

    private sealed record Item(NewsKind Kind, string Code, string Name, string Group, string GroupName, string What, long Time);

    private sealed record Side(string Code, string Name, string Group, string GroupName, int Goals);

    private sealed record Match(Side Home, Side Away, long Time);

    private sealed class NewsBook
    {
        public List<Item> Items { get; } = [];
        public List<Match> Matches { get; } = [];
    }
}
