namespace Tarnvik.Server;

/// <summary>
/// The residents who take part in a cup. Each plays at a pace of their own, whatever the player does: so who plays more climbs, and
/// everybody has somebody just before and just behind.
/// </summary>
public sealed record Rivals(long Start, long End)
{
    /// <summary>How many stars each has won when the cup ends.</summary>
    public Dictionary<string, int> Goals { get; set; } = [];

    /// <summary>Who has won the most at the end.</summary>
    public string Best => Goals.Keys.MaxBy(code => Goals[code]) ?? "";

    public static Rivals Create(Town town, IEnumerable<Citizen> some, long start, long end)
    {
        var dice = town.RandomFor("rivals", start);
        // Who has come far is keen, and nobody gets more stars than their levels can have given.
        Citizen[] keenest = [.. some.OrderByDescending(one => one.Points * (1 + dice.NextDouble()))];
        var days = Math.Ceiling((double)(end - start) / Town.Day);
        return new Rivals(start, end)
        {
            Goals = keenest.Index().ToDictionary(static one => one.Item.Code, one => (int)(StarsPerDay(one.Index, keenest.Length) * days)),
        };
    }

    /// <summary>They go on from the stars that they have.</summary>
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

    /// <summary>Stars a day. A few play for an hour, more for half of one, and most now and then.</summary>
    private static double StarsPerDay(int place, int count) => 24 * Math.Exp(-place / 3.0) + 19 * Math.Pow(1 - (double)place / count, 1.5);

    /// <summary>Of all that somebody will win. Some days are better than others.</summary>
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
