namespace Tarnvik.Social;

/// <summary>One of the three things that a race counts: stars, won matches and won challenges. Only the first decides it.</summary>
public sealed record ContestMetric(int ServerNumber, string DisplayName, string SpriteName)
{
    public static readonly ContestMetric
        Stars = new(1, "ستارهها", "star"), Matches = new(2, "بازی آنلاین", "battle_online"), Challenges = new(3, "چالشها", "challenge_daily");

    public static readonly ContestMetric[] AllMetrics = [Stars, Matches, Challenges];

    public string ServerKey => $"metrix{ServerNumber}";
}
