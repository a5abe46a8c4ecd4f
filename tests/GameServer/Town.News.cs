/*
 * Reports what has happened in the town: honours, packs, heroes, cards, battles and online
 * matches. AddNews first fills the four lists with made-up entries for up to a hundred players, so
 * the residents have to be settled before it runs, and then registers the answers. Tell puts new
 * entries at the front, and the pages take the first few. The same local functions serve the
 * single pages and the combined ones, which join their parts with '|'.
 */
using Tarnvik.Net;

namespace Tarnvik.GameServer;

public sealed partial class Town
{
    private const int Shown = 7, ShownMatches = 6;

    /// <summary>
    /// The order must match the packs in Products.All, since addKharid_row turns a purchase into an
    /// index here.
    /// </summary>
    private static readonly string[] packNames = ["baste_ebtedaei", "baste_jazab", "baste_khafan", "baste_zur", "baste_Herfeiha", "baste_tarnviki"];
    private static readonly string[] days = ["Saturday", "Sunday", "Monday", "Tuesday", "Wednesday", "Thursday"];
    private static readonly string[] boosters = ["ExtraMoves", "Stripes", "Bomb", "ExplodeArea", "FreeMove", "MulticolorCandy", "Marmalade"];

    private static readonly string[] announcements = ["به ترنویک خوش آمدی!", "با دوستانت گروه بساز و قلب بگیرید."];

    /// <summary>What has happened, the latest first.</summary>
    private readonly List<(Player Player, string What, long Time)> honors = [], packs = [], heroes = [], cards = [];

    private void Tell(List<(Player Player, string What, long Time)> news, Player player, string what) => news.Insert(0, (player, what, Now));

    private void AddNews()
    {
        foreach (var player in players.Values.OrderBy(_ => random.Next()).Take(100))
        {
            // The count before Tell is the running number: entries 0, 7 and 14 become Cup_Step,
            // while entry 8 gives 8 % 6 = 2 and so Chalesh_Monday1.
            var number = honors.Count;
            Tell(honors, player, number % 7 == 0 ? "Cup_Step" : $"Chalesh_{days[number % days.Length]}1");
            Tell(packs, player, packNames[number % packNames.Length]);
            // Two fields in one text, which Heroes splits again at the semicolon: number 4 gives
            // bazikon5 and BazikonP.
            Tell(heroes, player, $"bazikon{number % 6 + 1};Bazikon{"EPT"[number % 3]}");
            Tell(cards, player, boosters[number % boosters.Length]);
        }

        // Neighbours such as 1 and 2 share a battle, so taking the odd numbers shows it once.
        // BattleOf makes those that do not exist yet.
        string Battles() => Rows(groups.Values.Where(static group => group.Number % 2 == 1).Take(Shown).Select(BattleOf).Select(battle => (object[])
        [
            battle.Id, battle.First.Code, battle.Second.Code, battle.First.Name, battle.Second.Name, .. Totals(battle, battle.First), .. Totals(battle, battle.Second),
        ]));
        string Honors() => Rows(honors.Take(Shown).Select(static one => (object[])[one.Player.Code, one.Player.Name, one.What, "", one.Player.Group?.Name ?? "....", one.Time]));
        string Heroes() => Rows(heroes.Take(Shown).Select(static one => (object[])[one.Player.Code, one.Player.Name, "", one.Player.Group?.Name ?? "....", .. one.What.Split(';'), one.Time]));
        string Packs() => Rows(packs.Take(Shown).Select(static one => (object[])[one.Player.Code, one.Player.Name, "", one.Player.Group?.Name ?? "....", one.What, one.Time]));
        Answer(Endpoints.displayTopGrpBattle, _ => Battles());
        Answer(Endpoints.displayHonorLater, _ => Honors());
        Answer(Endpoints.displayKharidBazikonLater, _ => Heroes());
        Answer(Endpoints.displayKharidPackLater, _ => Packs());
        Answer(Endpoints.displayTV_Total, _ => string.Join('|', Battles(), Honors(), Heroes(), Packs()));

        // A group counts on either side of the match; as `matches` has the newest first, Take
        // keeps the latest six.
        string Matches(Asked asked) => Rows(matches.Where(match => match.Result["code_GRP1"] == asked["code_GRP"] || match.Result["code_GRP2"] == asked["code_GRP"]).Take(ShownMatches).Select(static match => (object[])
        [
            .. new[] { "code_user1", "name_user1", "code_user2", "name_user2", "code_GRP1", "name_GRP1", "code_GRP2", "name_GRP2", "tedadGoal1", "tedadGoal2" }.Select(name => match.Result[name]), match.Time,
        ]));
        // The group is the one the player is in now, so news moves along when a player changes
        // groups.
        string Own(Asked asked, List<(Player Player, string What, long Time)> news) => Rows(news.Where(one => one.Player.Group?.Code == asked["code_GRP"]).Take(Shown)
            .Select(static one => (object[])[one.Player.Code, one.Player.Name, "", "", one.What, one.Time]));
        string OwnHonors(Asked asked) => Rows(honors.Where(one => one.Player.Group?.Code == asked["code_GRP"]).Take(Shown)
            .Select(static one => (object[])[one.Player.Code, one.Player.Name, one.What, "", one.Time]));
        Answer(Endpoints.displayMyGrpOnlineResult, Matches);
        Answer(Endpoints.displayHonorGrpLater, OwnHonors);
        Answer(Endpoints.displayKharidOptionGrpLater, asked => Own(asked, cards));
        Answer(Endpoints.displayKharidPackGrpLater, asked => Own(asked, packs));
        Answer(Endpoints.displayTV_Total_Grp, asked => string.Join('|', Matches(asked), OwnHonors(asked), Own(asked, cards), Own(asked, packs)));

        Answer(Endpoints.displayDeclaration, static _ => Rows(announcements.Select(static (text, number) => (object[])[number + 1, text])));
        // Dividing and multiplying cuts the time down to the start of the day: 200000 gives
        // 172800, and the next day begins at 259200.
        Answer(Endpoints.displayUserPackAndStatus, asked => !players.ContainsKey(asked["code_user"]) ? "user_not_found" : Row(
            Now / Day * Day, (Now / Day + 1) * Day, 24, 0, "", "", 8, "Epack3", "پیشنهاد امروز", 99_000, 79_000, 20, 850, 0, 1, 1, 0, 1, "gradian_green_img", "Img_mix_khafan_3", 1, Now));
    }

    /// <summary>
    /// Three sums, one for each kind, which the battle row spreads out for the first group and then
    /// for the second.
    /// </summary>
    private IEnumerable<object> Totals(Battle battle, Group group) => Enumerable.Range(0, Kinds).Select(kind => (object)Members(group).Sum(member => CountOf(battle, member)[kind]));
}
