namespace Tarnvik.Social;

/// <summary>One of the three scores that a battle counts: stars, won matches and won challenges. Only the stars decide who wins.</summary>
public sealed record ContestMetric(int ServerNumber, string DisplayName, string SpriteName)
{
    public static readonly ContestMetric
        Stars = new(1, "ستارهها", "star"), Matches = new(2, "بازی آنلاین", "battle_online"), Challenges = new(3, "چالشها", "challenge_daily");

    public static readonly ContestMetric[] AllMetrics = [Stars, Matches, Challenges];

    public string ServerParameterName => $"metrix{ServerNumber}";
}
