using System.Globalization;
using Tarnvik.Social;

namespace Tarnvik.Server;

public sealed partial class Citizen
{
    /// <summary>The player's number in the national cup. 0 if they haven't joined.</summary>
    public int CupNumber { get; set; }
    public int CupStars { get; set; }

    /// <summary>A real player's number and final place in their last cup that has ended.</summary>
    public int EndedCupNumber { get; set; }
    public int EndedCupPlace { get; set; }
}

/// <summary>The national cup, which lasts a month. Also chooses opponents for tournaments and football matches.</summary>
public sealed class CupService : TownService
{
    private const int OpponentCount = 40, MinCupNumber = 8000, MonthsInYear = 12;

    /// <summary>The number of won levels from which a player can see the national cup.</summary>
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
            // Never reuse a number, as the prize of an ended cup is claimed with it.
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
            // If the server has lost its data, it takes the player's number from the game.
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

    /// <summary>Players who have joined or still have a result to see keep their access.</summary>
    public static bool IsOpenFor(Citizen player) => player.Level >= UnlockLevel || player.CupNumber > 0 || player.EndedCupNumber > 0;

    private IEnumerable<Citizen> RankedEntrants => Town.Citizens.Where(static player => player.CupNumber > 0)
        .OrderByDescending(StarsOf).ThenBy(static player => player.CupNumber);

    /// <summary>The winner of the last cup. Null from a week after the cup's end.</summary>
    public string? LastChampion => Now >= data.EndedAt && Now < data.EndedAt + Town.Week ? data.Champion : null;

    private int StarsOf(Citizen player) => player.IsResident && data.Rivals is { } rivals ? rivals.StarsOf(Town, player.Code, Now) : player.CupStars;

    /// <summary>Ends the cup at the first request of a new month, however late that comes.</summary>
    protected internal override void Simulate(TimeRange time)
    {
        var date = DateTime.UnixEpoch.AddSeconds(time.To);
        var month = calendar.GetYear(date) * MonthsInYear + calendar.GetMonth(date);
        var residents = Town.Residents.Where(static resident => resident.CupNumber > 0);
        // Data from an older version contains the current stars of the simulated players, but not their goals.
        if (data is { Rivals: null, Month: > 0 }) data.Rivals = Rivals.FromCurrentStars(Town, residents, StartOf(data.Month), StartOf(data.Month + 1));
        if (month == data.Month) return;
        // If the saved month is in the future, a clock was ahead. Then no cup has ended, but the current one must start again in the right month.
        if (month > data.Month && data.Rivals is { } rivals) EndCup(new Cup(rivals));
        data.Month = month;
        data.Rivals = Rivals.Create(Town, residents, StartOf(month), StartOf(month + 1));
    }

    /// <param name="month">Year × 12 + month of the Persian calendar.</param>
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

    /// <summary>The player's final place. Includes stars that the game could only send after the cup had ended.</summary>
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

    /// <summary>A cup that has ended.</summary>
    internal sealed record Cup(Rivals Rivals)
    {
        /// <summary>The stars of the real players, by player code.</summary>
        public Dictionary<string, int> Players { get; set; } = [];

        public int PlaceOf(string player) =>
            1 + Rivals.Goals.Values.Count(stars => stars >= Players[player]) + Players.Values.Count(stars => stars > Players[player]);
    }

    internal sealed class CupBook
    {
        /// <summary>The month of the current cup, as year × 12 + month of the Persian calendar.</summary>
        public int Month { get; set; }

        public Rivals? Rivals { get; set; }

        /// <summary>The cups of the last year, as players may ask for their results much later.</summary>
        public List<Cup> Ended { get; } = [];

        public int LastNumber { get; set; }
        public string? Champion { get; set; }
        public long EndedAt { get; set; }
    }
}
