namespace Tarnvik.Server;

public sealed partial class Citizen
{
    /// <summary>In the national cup; 0 for who has not joined.</summary>
    public int CupNumber { get; set; }
    public int CupStars { get; set; }
}

/// <summary>The national cup, and the opponents of tournaments and of football.</summary>
public sealed class CupOffice : Office
{
    private const int Opponents = 40, FirstNumber = 8000;

    public CupOffice(Town town) : base(town)
    {
        Answer(Endpoints.displayUsersForTur, _ =>
        {
            var names = Settlers.Names.ToArray();
            Town.Dice("opponents", Now).Shuffle(names);
            return string.Concat(names.Take(Opponents).Select(static name => name + ";"));
        });

        Answer(Endpoints.addIranCup_users, asked =>
        {
            var player = Champion(asked);
            if (player.CupNumber == 0) player.CupNumber = Math.Max(FirstNumber, Town.Citizens.Max(static one => one.CupNumber)) + 1;
            return Text(player.CupNumber);
        });
        Take(Endpoints.updateIranCup_users, asked =>
        {
            // A town that was begun anew learns the number from its bearer.
            if (Champion(asked) is { CupNumber: 0 } player) player.CupNumber = asked.Int("username1");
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

    protected internal override void Live(Stretch time)
    {
        foreach (var moment in time.Every(4 * Town.Hour))
        {
            var dice = Town.Dice("cup", moment);
            foreach (var resident in Town.Residents.Where(one => one.CupNumber > 0 && dice.Next(12) < one.Zeal))
            {
                resident.CupStars += dice.Next(1, 4);
            }
        }
    }

    private Citizen Champion(Asked asked)
    {
        var player = Asker(asked);
        player.CupStars = asked.Int("result1");
        return player;
    }
}
