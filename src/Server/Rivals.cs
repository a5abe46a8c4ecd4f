namespace Tarnvik.Server;

/// <summary>
/// The simulated players in a cup. The number of stars that each will win is fixed at the start, whatever the real players do. So playing
/// more always improves the rank, and there is always somebody close ahead and close behind.
/// </summary>
public sealed record Rivals(long Start, long End)
{
    /// <summary>The number of stars at the end of the cup, by player code.</summary>
    public Dictionary<string, int> Goals { get; set; } = [];

    /// <summary>The code of the player who will have the most stars at the end.</summary>
    public string Best => Goals.Keys.MaxBy(code => Goals[code]) ?? "";

    public static Rivals Create(Town town, IEnumerable<Citizen> some, long start, long end)
    {
        var dice = town.RandomFor("rivals", start);
        // Players who have won many levels tend to get the most stars. A beginner couldn't have won that many.
        Citizen[] keenest = [.. some.OrderByDescending(one => one.Points * (1 + dice.NextDouble()))];
        var days = Math.Ceiling((double)(end - start) / Town.Day);
        return new Rivals(start, end)
        {
            Goals = keenest.Index().ToDictionary(static one => one.Item.Code, one => (int)(StarsPerDay(one.Index, keenest.Length) * days)),
        };
    }

    /// <summary>For a cup that has already begun. Chooses the goals so that all players keep the stars that they have.</summary>
    public static Rivals FromCurrentStars(Town town, IEnumerable<Citizen> some, long start, long end)
    {
        const double FirstDay = 0.03;
        var rivals = new Rivals(start, end);
        rivals.Goals = some.ToDictionary(
            static one => one.Code, one => (int)Math.Ceiling(one.CupStars / Math.Max(FirstDay, rivals.ShareWon(town, one.Code, town.Now))));
        return rivals;
    }

    public int StarsOf(Town town, string code, long time) =>
        Goals.TryGetValue(code, out var goal) ? (int)(goal * ShareWon(town, code, time)) : 0;

    /// <summary>A few players win many stars a day, as if they played for an hour, and most only a few.</summary>
    private static double StarsPerDay(int place, int count) => 24 * Math.Exp(-place / 3.0) + 19 * Math.Pow(1 - (double)place / count, 1.5);

    /// <summary>The part of their final stars that a player has won by this time, from 0 to 1. Some days bring more than others.</summary>
    private double ShareWon(Town town, string code, long time)
    {
        var dice = town.RandomFor("days", code, Start);
        var (won, all) = (0.0, 0.0);
        for (var day = Start; day < End; day += Town.Day)
        {
            var stars = 0.5 + dice.NextDouble();
            won += stars * Math.Clamp((double)(time - day) / Math.Min(Town.Day, End - day), 0, 1);
            all += stars;
        }
        return won / all;
    }
}
