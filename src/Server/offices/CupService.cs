using System.Globalization;
using Tarnvik.Social;

namespace Tarnvik.Server;

public sealed partial class Citizen
{
    /// <summary>In the national cup; 0 for who has not joined.</summary>
    public int CupNumber { get; set; }
    public int CupStars { get; set; }

    /// <summary>The last cup that a real player has come to the end of: their number there, and their place.</summary>
    public int EndedCupNumber { get; set; }
    public int EndedCupPlace { get; set; }
}

/// <summary>The national cup, which lasts a month, and the opponents of tournaments and of football.</summary>
public sealed class CupService : TownService
{
    private const int OpponentCount = 40, MinCupNumber = 8000, MonthsInYear = 12;

    /// <summary>Won levels from which the national cup can be seen.</summary>
    private const int UnlockLevel = 37;

    private static readonly PersianCalendar calendar = new();

    private readonly CupBook data;

    public CupService(Town town) : base(town)
    {
        data = town.Data<CupBook>();

        Answer(Endpoints.displayUsersForTur, _ =>
        {
            var names = ResidentGenerator.FirstNames.ToArray();
            Town.RandomFor("opponents", Now).Shuffle(names);
            return string.Concat(names.Take(OpponentCount).Select(static name => name + ";"));
        });

        Answer(Endpoints.addIranCup_users, asked =>
        {
            var player = PlayerOf(asked);
            player.CupStars = asked.Int("result1");
            // No number comes back: each is the receipt of its prize.
            if (player.CupNumber == 0)
            {
                var highest = Town.Citizens.Max(static one => one.CupNumber);
                player.CupNumber = data.LastNumber = Math.Max(Math.Max(MinCupNumber, data.LastNumber), highest) + 1;
            }
            return Text(player.CupNumber);
        });
        Answer(Endpoints.updateIranCup_users, asked =>
        {
            var (player, number) = (PlayerOf(asked), asked.Int("username1"));
            if (number > 0 && number == player.EndedCupNumber) return CupResult.FormatPlace(FinalPlaceOf(player, asked.Int("result1")));
            player.CupStars = asked.Int("result1");
            // A town that was begun anew learns the number from its bearer.
            if (player.CupNumber == 0) player.CupNumber = number;
            return "";
        });
        Answer(Endpoints.displayIranCup_users, asked => Rows(
            asked.Values.TryGetValue("code_user", out var code) ? RankedEntrants.Where(player => player.Code == code) : RankedEntrants.Take(LeaderboardRows),
            (player, place) => [player.Code, player.Name, "", player.CupNumber, StarsOf(player), player.Level, Shoe(place)]));
        Answer(Endpoints.myRank_IranCup, asked => PlayerOf(asked) is { CupNumber: > 0 } player
            ? Row(Rank(RankedEntrants, player), "", player.Name, player.CupNumber, player.Level, player.CupStars)
            : "");

        Answer(Endpoints.displayUsersForOnline, asked =>
        {
            var others = Town.Residents.Where(one => one.GroupCode != TownGroup.None && one.GroupCode != asked["code_GRP"]);
            var opponent = Pick(Town.RandomFor("opponent", Now), [.. others]);
            return Row(opponent.Code, opponent.Name, opponent.GroupCode, Town.GroupName(opponent));
        });
    }

    /// <summary>Whoever has joined, or has a result to hear, goes on seeing it.</summary>
    public static bool IsOpenFor(Citizen player) => player.Level >= UnlockLevel || player.CupNumber > 0 || player.EndedCupNumber > 0;

    private IEnumerable<Citizen> RankedEntrants => Town.Citizens.Where(static player => player.CupNumber > 0)
        .OrderByDescending(StarsOf).ThenBy(static player => player.CupNumber);

    /// <summary>Who has won last month's cup; null after the first week of a month.</summary>
    public string? LastChampion => Now >= data.EndedAt && Now < data.EndedAt + Town.Week ? data.Champion : null;

    private int StarsOf(Citizen player) => player.IsResident && data.Rivals is { } rivals ? rivals.StarsOf(Town, player.Code, Now) : player.CupStars;

    /// <summary>However late the town hears that a month is over, its cup has ended with it.</summary>
    protected internal override void Simulate(TimeRange time)
    {
        var date = DateTime.UnixEpoch.AddSeconds(time.To);
        var month = calendar.GetYear(date) * MonthsInYear + calendar.GetMonth(date);
        var residents = Town.Residents.Where(static resident => resident.CupNumber > 0);
        // A town of earlier days has noted the stars of its residents one by one.
        if (data is { Rivals: null, Month: > 0 }) data.Rivals = Rivals.FromCurrentStars(Town, residents, StartOf(data.Month), StartOf(data.Month + 1));
        if (month == data.Month) return;
        // Where a clock was ahead nothing has ended, but the cup that runs must not last until then.
        if (month > data.Month && data.Rivals is { } rivals) EndCup(new Cup(rivals));
        data.Month = month;
        data.Rivals = Rivals.Create(Town, residents, StartOf(month), StartOf(month + 1));
    }

    /// <param name="month">Counted from the first of the Persian calendar.</param>
    private static long StartOf(int month)
    {
        var (year, index) = Math.DivRem(month - 1, MonthsInYear);
        return (long)(calendar.ToDateTime(year, index + 1, 1, 0, 0, 0, 0) - DateTime.UnixEpoch).TotalSeconds;
    }

    private void EndCup(Cup cup)
    {
        Citizen[] players = [.. RankedEntrants.Where(static player => !player.IsResident)];
        foreach (var player in players) cup.Players[player.Code] = player.CupStars;
        foreach (var player in players)
        {
            (player.EndedCupNumber, player.EndedCupPlace) = (player.CupNumber, cup.PlaceOf(player.Code));
            (player.CupNumber, player.CupStars) = (0, 0);
            data.LastNumber = Math.Max(data.LastNumber, player.EndedCupNumber);
        }
        data.Ended.Add(cup);
        KeepLast(data.Ended, MonthsInYear);
        data.EndedAt = Now;
        if ((players.FirstOrDefault(static player => player.EndedCupPlace == 1) ?? Town.Find(cup.Rivals.Best)) is { } best) RecordChampion(best);
    }

    /// <summary>The last stars may have stayed in a game that was closed before it could send them.</summary>
    private int FinalPlaceOf(Citizen player, int stars)
    {
        if (data.Ended.FindLast(cup => cup.Players.ContainsKey(player.Code)) is { } cup && stars > cup.Players[player.Code])
        {
            cup.Players[player.Code] = stars;
            var place = cup.PlaceOf(player.Code);
            if (place == 1 && player.EndedCupPlace > 1 && cup == data.Ended[^1]) RecordChampion(player);
            player.EndedCupPlace = place;
        }
        return player.EndedCupPlace;
    }

    private void RecordChampion(Citizen best)
    {
        data.Champion = best.Name;
        Town.Service<NewsService>().Report(NewsKind.Honor, best, NewsService.NationalCup, Now);
    }

    /// <summary>One that is over.</summary>
    internal sealed record Cup(Rivals Rivals)
    {
        /// <summary>The stars of the real players.</summary>
        public Dictionary<string, int> Players { get; set; } = [];

        public int PlaceOf(string player) =>
            1 + Rivals.Goals.Values.Count(stars => stars >= Players[player]) + Players.Values.Count(stars => stars > Players[player]);
    }

    internal sealed class CupBook
    {
        /// <summary>In which the cup that runs began, counted from the first of the Persian calendar.</summary>
        public int Month { get; set; }

        public Rivals? Rivals { get; set; }

        /// <summary>Those of the last year: a player may come back for the result much later.</summary>
        public List<Cup> Ended { get; } = [];

        public int LastNumber { get; set; }
        public string? Champion { get; set; }
        public long EndedAt { get; set; }
    }
}
