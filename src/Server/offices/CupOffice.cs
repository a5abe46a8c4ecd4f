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
public sealed class CupOffice : Office
{
    private const int Opponents = 40, FirstNumber = 8000, FewStars = 15;

    private static readonly PersianCalendar calendar = new();

    private readonly CupBook book;

    public CupOffice(Town town) : base(town)
    {
        book = town.Book<CupBook>();

        Answer(Endpoints.displayUsersForTur, _ =>
        {
            var names = Settlers.Names.ToArray();
            Town.Dice("opponents", Now).Shuffle(names);
            return string.Concat(names.Take(Opponents).Select(static name => name + ";"));
        });

        Answer(Endpoints.addIranCup_users, asked =>
        {
            var player = Asker(asked);
            player.CupStars = asked.Int("result1");
            // No number comes back: each is the receipt of its prize.
            if (player.CupNumber == 0)
            {
                var highest = Town.Citizens.Max(static one => one.CupNumber);
                player.CupNumber = book.LastNumber = Math.Max(Math.Max(FirstNumber, book.LastNumber), highest) + 1;
            }
            return Text(player.CupNumber);
        });
        Answer(Endpoints.updateIranCup_users, asked =>
        {
            var (player, number) = (Asker(asked), asked.Int("username1"));
            if (number > 0 && number == player.EndedCupNumber) return CupVerdict.Write(player.EndedCupPlace);
            player.CupStars = asked.Int("result1");
            // A town that was begun anew learns the number from its bearer.
            if (player.CupNumber == 0) player.CupNumber = number;
            return "";
        });
        Answer(Endpoints.displayIranCup_users, asked => Rows(
            asked.Values.TryGetValue("code_user", out var code) ? Champions.Where(player => player.Code == code) : Champions.Take(Board),
            static (player, place) => [player.Code, player.Name, "", player.CupNumber, player.CupStars, player.Level, Shoe(place)]));
        Answer(Endpoints.myRank_IranCup, asked => Asker(asked) is { CupNumber: > 0 } player
            ? Row(Rank(Champions, player), "", player.Name, player.CupNumber, player.Level, player.CupStars)
            : "");

        Answer(Endpoints.displayUsersForOnline, asked =>
        {
            var others = Town.Residents.Where(one => one.GroupCode != TownGroup.None && one.GroupCode != asked["code_GRP"]);
            var opponent = Pick(Town.Dice("opponent", Now), [.. others]);
            return Row(opponent.Code, opponent.Name, opponent.GroupCode, Town.GroupName(opponent));
        });
    }

    private IEnumerable<Citizen> Champions => Town.Citizens.Where(static player => player.CupNumber > 0)
        .OrderByDescending(static player => player.CupStars).ThenBy(static player => player.CupNumber);

    /// <summary>Who has won last month's cup; null after the first week of a month.</summary>
    public string? Champion => Now >= book.EndedAt && Now < book.EndedAt + Town.Week ? book.Champion : null;

    /// <summary>A resident has won a level, or a round after the last.</summary>
    public static void CountWin(Citizen resident, int stars)
    {
        if (resident.CupNumber > 0) resident.CupStars += stars;
    }

    protected internal override void Live(Stretch time)
    {
        var date = DateTime.UnixEpoch.AddSeconds(time.To);
        var month = calendar.GetYear(date) * 12 + calendar.GetMonth(date);
        if (month == book.Month) return;
        if (month < book.Month)
        {
            // A clock was ahead. The cup that runs must not last until then.
            book.Month = month;
            return;
        }
        if (book.Month > 0 || Champions.Any(static player => !player.IsResident)) End(time.To);
        else
        {
            // The residents have played since the month began, and a level gives two stars or so.
            var days = calendar.GetDayOfMonth(date) - 1;
            foreach (var resident in Champions)
            {
                resident.CupStars = Math.Min(resident.CupStars % FewStars + resident.Zeal * days, 2 * resident.Level);
            }
        }
        book.Month = month;
    }

    private void End(long now)
    {
        Citizen[] ranked = [.. Champions];
        if (ranked is [{ CupStars: > 0 } best, ..])
        {
            (book.Champion, book.EndedAt) = (best.Name, now);
            Town.Office<NewsOffice>().Tell(NewsKind.Honor, best, NewsOffice.NationalCup, now);
        }
        foreach (var (index, player) in ranked.Index())
        {
            player.CupStars = 0;
            if (player.IsResident) continue;
            (player.EndedCupNumber, player.EndedCupPlace, player.CupNumber) = (player.CupNumber, index + 1, 0);
            book.LastNumber = Math.Max(book.LastNumber, player.EndedCupNumber);
        }
    }

    internal sealed class CupBook
    {
        /// <summary>In which the cup that runs began, counted from the first of the Persian calendar.</summary>
        public int Month { get; set; }

        public int LastNumber { get; set; }
        public string? Champion { get; set; }
        public long EndedAt { get; set; }
    }
}
