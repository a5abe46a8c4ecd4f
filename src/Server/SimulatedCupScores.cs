namespace Tarnvik.Server;

/// <summary>The stars of the simulated players in a cup. Each player's final number of stars is decided in advance.</summary>
public sealed record SimulatedCupScores(long Start, long End)
{
    /// <summary>Each simulated player's number of stars at the end of the cup, by player code.</summary>
    public Dictionary<string, int> Goals { get; set; } = [];

    /// <summary>The code of the player who will have the most stars at the end.</summary>
    public string BestPlayerCode => Goals.Keys.MaxBy(code => Goals[code]) ?? "";

    public static SimulatedCupScores Create(ServerState state, IEnumerable<ServerPlayer> players, long start, long end)
    {
        var random = state.CreateRandom("rivals", start);
        // Simulated players who have won many levels usually get the most stars. It would look wrong if a beginner won the cup.
        ServerPlayer[] playersByStrength = [.. players.OrderByDescending(player => player.Points * (1 + random.NextDouble()))];
        var days = Math.Ceiling((double)(end - start) / ServerState.SecondsPerDay);
        // The simulated players' final stars don't depend on the real players' stars. So real players can always improve their rank by playing more.
        return new SimulatedCupScores(start, end)
        {
            Goals = playersByStrength.Index()
                .ToDictionary(static candidate => candidate.Item.Code,
                    candidate => (int)(CalculateStarsPerDay(candidate.Index, playersByStrength.Length) * days)),
        };
    }

    /// <summary>Creates the scores for a cup that has already begun, based on the stars that the simulated players have now.</summary>
    public static SimulatedCupScores CreateFromCurrentStars(ServerState state, IEnumerable<ServerPlayer> players, long start, long end)
    {
        const double MinWonFraction = 0.03;
        var scores = new SimulatedCupScores(start, end);
        scores.Goals = players.ToDictionary(
            static player => player.Code,
            player => (int)Math.Ceiling(player.CupStars / Math.Max(MinWonFraction, scores.CalculateFractionOfFinalStars(state, player.Code, state.Now))));
        return scores;
    }

    public int GetStars(ServerState state, string playerCode, long time) =>
        Goals.TryGetValue(playerCode, out var finalStars) ? (int)(finalStars * CalculateFractionOfFinalStars(state, playerCode, time)) : 0;

    /// <summary>
    /// Returns the average number of stars per day for a rank. The number falls gradually from rank to rank, so that everybody has close rivals.
    /// </summary>
    private static double CalculateStarsPerDay(int rankIndex, int playerCount) =>
        24 * Math.Exp(-rankIndex / 3.0) + 19 * Math.Pow(1 - (double)rankIndex / playerCount, 1.5);

    /// <summary>Returns how much of their final star total a simulated player has won by the given time, from 0 (nothing) to 1 (all).</summary>
    private double CalculateFractionOfFinalStars(ServerState state, string playerCode, long time)
    {
        var random = state.CreateRandom("days", playerCode, Start);
        var (wonStars, allStars) = (0.0, 0.0);
        for (var day = Start; day < End; day += ServerState.SecondsPerDay)
        {
            var stars = 0.5 + random.NextDouble();
            wonStars += stars * Math.Clamp((double)(time - day) / Math.Min(ServerState.SecondsPerDay, End - day), 0, 1);
            allStars += stars;
        }
        return wonStars / allStars;
    }
}
