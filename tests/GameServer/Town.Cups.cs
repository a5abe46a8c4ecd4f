/*
 * Keeps the players' cup and the results of online matches. Entering and updating both go through
 * Champion, which takes over name and stars; Champions then ranks whoever has a cup number, and
 * zero means not entered. Results are stored as the whole request, newest first, and the news
 * pages read their fields later by name.
 */
using System.Globalization;
using Tarnvik.Net;

namespace Tarnvik.GameServer;

public sealed partial class Town
{
    private readonly List<(Asked Result, long Time)> matches = [];

    /// <summary>
    /// On equal stars the lower number is ahead, which puts the residents, numbered from 1000,
    /// before players who entered here from 8000 on.
    /// </summary>
    private IEnumerable<Player> Champions => players.Values.Where(static player => player.CupNumber > 0).OrderByDescending(static player => player.CupStars).ThenBy(static player => player.CupNumber);

    private void AddCups()
    {
        const int FirstNumber = 8000;
        Answer(Endpoints.addIranCup_users, asked =>
        {
            var player = Champion(asked);
            // Given once: a player who enters again keeps the number.
            if (player.CupNumber == 0) player.CupNumber = FirstNumber + players.Count;
            return player.CupNumber.ToString(CultureInfo.InvariantCulture);
        });
        Take(Endpoints.updateIranCup_users, asked => Champion(asked));
        Answer(Endpoints.displayIranCup_users, asked => Rows((asked.Values.TryGetValue("code_user", out var code) ? Champions.Where(player => player.Code == code) : Champions.Take(Board))
            .Select(static (player, place) => (object[])[player.Code, player.Name, "", player.CupNumber, player.CupStars, player.Level, Shoe(place)])));
        Answer(Endpoints.myRank_IranCup, asked =>
        {
            var player = Of(asked["code_user"]);
            return player.CupNumber == 0 ? "" : Row(Rank(Champions, player), "", player.Name, player.CupNumber, player.Level, player.CupStars);
        });

        Answer(Endpoints.displayUsersForOnline, asked =>
        {
            // The filter on Group also lets the row below read it without a null check.
            var others = players.Values.Where(player => player.Group != null && player.Group.Code != asked["code_GRP"]).ToArray();
            var player = others[random.Next(others.Length)];
            return Row(player.Code, player.Name, player.Group!.Code, player.Group.Name);
        });
        Take(Endpoints.addOnlineResult, asked => matches.Insert(0, (asked, Now)));
    }

    private Player Champion(Asked asked)
    {
        var player = Of(asked["code_user"]);
        (player.Name, player.CupStars) = (asked["name_user"], asked.Int("result1"));
        return player;
    }
}
